// The frame around what emitters do, the rear part, and the bases of the chains.
#include "actors/actor_503500/emitter.h"

#include "actors/actor_503500/emitter_kind.h"
#include "actors/actor_503500/shot.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/sound/sound.h"
#include "vantic/libgpu.h"

#include <algorithm>
#include <iterator>

namespace actor_503500 {

namespace {

void _spawn(Enemy* enemy, Task* task, const EmitterKind& kind) {
    Emitter* const emitter = allocPart<Emitter>(enemy, task);
    // Leaves task->state at 0, so emitterStep doesn't go on to _update without an emitter.
    if (!emitter) {
        return;
    }
    PartTraits traits = kind.right;
    // The kinds are told for the right side; a part on the left gets its middle mirrored.
    traits.middle.vx = static_cast<s16>(isLeft(slotOf(task)) ? -traits.middle.vx : traits.middle.vx);
    beginPart(enemy, task, emitter->body, emitter->hits, traits);
    emitter->state = kind.begins;
    // A covered part counts as busy until _open frees it.
    setBusy(slotOf(task), kind.begins == EMITTER_IS_COVERED);
    task->state = 1;
}

void _takeHits(Enemy* enemy, Task* task, Emitter& emitter, s32 reach) {
    takePartHits(enemy, emitter.hits, emitter.body, reach, [&](const PartHit& hit) {
        applyHit(enemy, hit);
        // Comes before the state is looked at in _update, so a deadly hit starts the dying within
        // the same frame.
        if (enemy->hp < 1) {
            emitterEnter(task, emitter, EMITTER_DIES);
        }
        startReaction(enemy, hit);
    });
}

void _update(Enemy* enemy, Task* task, const EmitterKind& kind) {
    Emitter& emitter = workOf<Emitter>(task);
    if (!partRuns(enemy, task)) {
        return;
    }
    ignoreReactions(enemy);
    _takeHits(enemy, task, emitter, kind.reach);
    switch (emitter.state) {
    case EMITTER_IS_COVERED:
        // Unchecked, so a kind that begins covered has to bring a rest function. One that only
        // rests may do without.
        return kind.rest(enemy, task, emitter);
    case EMITTER_RESTS:
        if (kind.rest) {
            kind.rest(enemy, task, emitter);
        }
        // Resting may just have closed the base, hence the second look at the state. The order is
        // asked for last, so it is left alone when the part can't follow it.
        if (kind.attack && emitter.state == EMITTER_RESTS && takeOrder(task, ORDER_ATTACK)) {
            emitterEnter(task, emitter, EMITTER_ATTACKS);
        }
        return;
    case EMITTER_ATTACKS:
        if (isInterrupted()) {
            // The attack may have effects reserved for this slot, and once interrupted it no
            // longer gets to give them back.
            releaseEffects(slotOf(task));
            emitterEnter(task, emitter, EMITTER_RESTS);
        } else if (!kind.attack(task, emitter)) {
            emitterEnter(task, emitter, EMITTER_RESTS);
        }
        return;
    case EMITTER_DIES:
        // Called each frame until it gives false; only then is the part destroyed.
        if (!kind.die(enemy, task, emitter)) {
            enemyDestroy(enemy, task);
        }
        return;
    }
}

} // namespace

// The state is 0 until _spawn has succeeded, so the first call sets up and the later ones update.
void emitterStep(Task* task, const EmitterKind& kind) {
    (task->state ? _update : _spawn)(enemyOf(task), task, kind);
}

// Each change starts the step and the frames from 0, which the attacks and deaths count on, and
// drops an order that still waits. Only a resting part isn't busy.
void emitterEnter(Task* task, Emitter& emitter, EmitterState state) {
    emitter.state = state;
    emitter.step = 0;
    emitter.frames = 0;
    dropOrder(task);
    setBusy(slotOf(task), state != EMITTER_RESTS);
}

// --- Deaths

bool emitterSprays(Enemy* enemy, Task* task, Emitter& emitter, const SprayingDeath& death) {
    constexpr s32 FADES_FOR = 45;
    // The first call only begins the death; the spraying starts with the next one, at frame 0.
    if (emitter.step == 0) {
        partDies(enemy, task, emitter);
        soundFrom(SOUND_DIES, rootOf(task));
        emitter.step = 1;
        return true;
    }
    const bool sprays = emitter.frames < death.frames;
    if (sprays) {
        death.spray(task, emitter);
    }
    emitter.frames++;
    // Equal rather than greater, so that the fading is asked for just once.
    if (emitter.frames == death.frames) {
        sndEvtRequestScriptStop(SOUND_DIES, FADES_FOR);
    }
    // With frames at 6 and last at 31, as for a chain base, it sprays 6 times, then stays until
    // the count reaches 31 and gives false.
    return sprays || emitter.frames < death.last;
}

// Gives one of 18 scattered points around the part's middle, mirrored on the left. Larger numbers
// wrap, 20 to the third point; a negative one would index before the table.
SVECTOR emitterPoint(const Task* task, s32 number) {
    constexpr SVECTOR POINTS[] = {
        {0, -560, 0, 0},      {420, 80, -300, 0},   {-380, 260, 240, 0}, {120, 480, 260, 0},
        {-500, -160, -60, 0}, {260, -380, 340, 0},  {40, 120, -540, 0},  {540, -120, 120, 0},
        {-240, -300, 400, 0}, {-160, 520, -120, 0}, {340, 300, 320, 0},  {-420, 60, -380, 0},
        {200, -500, -180, 0}, {-60, 40, 580, 0},    {460, 340, -80, 0},  {-300, -460, 100, 0},
        {80, 380, -420, 0},   {-540, 180, 80, 0},
    };
    const VECTOR3& middle = enemyOf(task)->bodyPos;
    const SVECTOR& point = POINTS[number % std::ssize(POINTS)];
    return shortVector(middle.vx + (isLeft(slotOf(task)) ? -point.vx : point.vx), middle.vy + point.vy,
                       middle.vz + point.vz);
}

void emitterRepaint(const RECT& burnt, s32 x, s32 y) {
    // MoveImage takes a pointer to a RECT that isn't const, so it gets a copy.
    RECT from = burnt;
    MoveImage(&from, x, y);
}

// --- The rear part only hangs there. It shrivels as it dies.

namespace {

void _shrivel(const Task* task, Emitter& rear) {
    constexpr s16 AT_FIRST = 128, SLOWER = 4;
    constexpr s32 JOINT = 16, PUFF = 0x1001900, SMALL_PUFF = 0x1001700, DRIFTS = 0x1404600;
    // emitterEnter has set the count to 0, so this happens once for each death.
    if (rear.frames == 0) {
        rear.length = ONE;
        rear.shrinking = AT_FIRST;
    }
    // When there is no room for effects only the puffs are left out; the shrinking below goes on.
    if (reserveEffects(SLOT_REAR_PART, 5)) {
        constexpr struct {
            s32 effect, argument;
        } SPRAY[] = {{EFFECT_HIT_PUFF, PUFF},
                     {EFFECT_HIT_PUFF, SMALL_PUFF},
                     {EFFECT_SHELTER_R48_DRIFT_SPRITE, DRIFTS}};
        for (const auto& one : SPRAY) {
            const SVECTOR at = emitterPoint(task, randomNext());
            effectSpawn(one.effect, &rootOf(task), one.argument, &at);
        }
    }
    scaleTorsoJoint(JOINT, {ONE, ONE, rear.length, 0});
    // Shrinks by 128, then 124, and so on, slowing down to 0 after 32 frames with 1984 of 4096
    // left. The 32 frames of _gRearPart fit that; with more, the part would grow again.
    rear.length -= rear.shrinking;
    rear.shrinking -= SLOWER;
}

// Has neither a rest nor an attack, so _update does nothing for it but take hits until it dies.
constexpr EmitterKind _gRearPart = {
    .right = {.middle = {0, 500, -1500, 0}, .radius = 1000, .isTarget = true, .isHittable = true},
    .reach = 1400,
    .die = [](Enemy* enemy, Task* task, Emitter& rear) {
        return emitterSprays(enemy, task, rear, {.frames = 32, .spray = _shrivel});
    }};

// --- The base of a side's chains lies open when they are gone, and throws something itself. After a while
// thin chains grow from it again.

struct ChainSlots {
    Slot large, thin[2];
};
const ChainSlots& _chainsOf(const Task* base) {
    static constexpr ChainSlots RIGHT = {SLOT_LARGE_CHAIN_RIGHT,
                                         {SLOT_LUNGING_CHAIN_RIGHT_1, SLOT_LUNGING_CHAIN_RIGHT_2}},
                                LEFT = {SLOT_LARGE_CHAIN_LEFT,
                                        {SLOT_LUNGING_CHAIN_LEFT_1, SLOT_LUNGING_CHAIN_LEFT_2}};
    return isLeft(slotOf(base)) ? LEFT : RIGHT;
}

// Doesn't go through emitterEnter, as that would drop the waiting order.
void _open(Enemy* enemy, Task* task, Emitter& base) {
    base.state = EMITTER_RESTS; // what it was ordered meanwhile still counts
    setBusy(slotOf(task), false);
    setPartTarget(enemy, base.body, true);
}

void _close(Enemy* enemy, Task* task, Emitter& base) {
    constexpr s32 SHARE = 5;
    const ChainSlots& chains = _chainsOf(task);
    // Nothing grows while the side still has its large chain; the base is covered all the same.
    if (isSlotEmpty(chains.large)) {
        for (const Slot slot : chains.thin) {
            if (Enemy* const chain = spawnPart(slot)) {
                // The order and the hit points are set before the new chain first runs, since its
                // _spawn reads both.
                chain->task->killCountdown = ORDER_REGROW;
                // 300 left gives each chain 60. Below 5 the share would be 0, so it gets at least
                // 1.
                chain->hp = std::max<s16>(enemy->hp / SHARE, 1);
            }
        }
    }
    // _open doesn't reset this, so it has to be 0 before the base is covered again.
    base.openFrames = 0;
    base.hits.cooldown = 0;
    emitterEnter(task, base, EMITTER_IS_COVERED);
    setPartTarget(enemy, base.body, false);
}

void _restBase(Enemy* enemy, Task* task, Emitter& base) {
    constexpr s16 STAYS_OPEN = 600;
    if (base.state == EMITTER_RESTS) {
        // Closes on the 601st resting frame. Attacks don't count, because _update doesn't call
        // this during them.
        if (++base.openFrames > STAYS_OPEN) {
            _close(enemy, task, base);
        }
        return;
    }
    const ChainSlots& chains = _chainsOf(task);
    // Both thin chains and the large one must be gone. One that is left keeps the base covered.
    if (isSlotEmpty(chains.large) && isSlotEmpty(chains.thin[0]) && isSlotEmpty(chains.thin[1])) {
        _open(enemy, task, base);
    }
}

bool _throwFromBase(Task* task, Emitter& base) {
    constexpr s16 LEAVES_AFTER = 19;
    constexpr s32 SPEED = 192 << 16;
    constexpr Launch FROM = {.at = {1300, -1468, -2700, 0}, .turn = {500, 1700, 0, 0}};
    enum Step : u8 { BEGINS, SWINGS, HAS_THROWN };
    switch (base.step) {
    case BEGINS:
        playTorso(TORSO_CHAIN_BASES);
        base.step = SWINGS;
        return true;
    case SWINGS:
        // The shot leaves on the 20th frame of the swing, to fit the torso's movement.
        if (++base.frames > LEAVES_AFTER) {
            launchShot(spawnAttack(ATTACK_LINGERING_SHOT, LINGERING_SHOT_OF_CHAIN_BASE, SPEED), rootOf(task),
                       isLeft(slotOf(task)) ? mirrored(FROM) : FROM);
            base.step = HAS_THROWN;
        }
        return true;
    default:
        // After the throw it stays in its attack, and so busy, until the torso's clip is over.
        return !isTorsoClipOver(TORSO_CHAIN_BASES);
    }
}

void _sprayBase(const Task* task, Emitter& base) {
    constexpr SVECTOR STUMP[] = {{1300, -1468, -2700, 0}, {1700, -1668, -2900, 0}, {2100, -1868, -3100, 0}};
    constexpr s32 PUFF = 0x1001C00, DRIFTS[] = {0x4404600, 0x5404600, 0x6404600}, LAST = 5;
    // Takes the point by value, so that mirroring it for the left side leaves the table as it is.
    const auto spawn = [task](s32 effect, s32 argument, SVECTOR at) {
        at.vx = static_cast<s16>(isLeft(slotOf(task)) ? -at.vx : at.vx);
        effectSpawn(effect, &rootOf(task), argument, &at);
    };
    if (reserveEffects(slotOf(task), 2)) {
        // The frames go round the three points, so that over six frames each has its turn twice.
        spawn(EFFECT_HIT_PUFF, PUFF, STUMP[base.frames % std::ssize(STUMP)]);
    }
    // The sixth and last frame that emitterSprays gives it, as _gChainBase asks for 6. Fewer there
    // and these clouds would never come.
    if (base.frames == LAST && reserveEffects(slotOf(task), 6)) {
        for (s32 i = 0; i != std::ssize(STUMP); i++) {
            spawn(EFFECT_SHELTER_R48_DRIFT_SPRITE, DRIFTS[i], STUMP[i]);
        }
    }
}

constexpr EmitterKind _gChainBase = {.right = {.middle = {1300, -1468, -2800, 0}, .radius = 400},
                                     .reach = 200,
                                     .begins = EMITTER_IS_COVERED,
                                     .rest = _restBase,
                                     .attack = _throwFromBase,
                                     .die = [](Enemy* enemy, Task* task, Emitter& base) {
                                         return emitterSprays(enemy, task, base,
                                                              {.frames = 6, .last = 31, .spray = _sprayBase});
                                     }};

} // namespace

void rearPartTask(Task* task) {
    emitterStep(task, _gRearPart);
}
void chainBaseTask(Task* task) {
    emitterStep(task, _gChainBase);
}

} // namespace actor_503500
