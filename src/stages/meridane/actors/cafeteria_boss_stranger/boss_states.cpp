// What the cafeteria's stranger does: it walks its line, notices the heroine, stamps after her and strikes.
// At half its strength it rages. Its end is told by scenes.
#include "gameplay/combat/damage.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/random.h"
#include "shared/hits/death.h"
#include "shared/kit/joints.h"
#include "shared/moves/senses.h"
#include "stages/meridane/actors/cafeteria_boss_stranger/boss.h"

#include <cstdlib>

namespace cafeteria_boss {

namespace {

// --- What states begin with

void _hold(Enemy* enemy, Work& boss, bool canBeAimedAt) {
    // Each state's first frame comes through here, so a blow that a stun or the rage cuts short
    // can't go on hurting, and frames counts from 0.
    setLockable(enemy, canBeAimedAt);
    setBodyOn(boss.strike.body, false);
    boss.frames = 0;
}

// The counterpart of the states that take the feet off the grid: whatever walks or fights needs
// them on it again, for walls and floor.
void _appear(Enemy* enemy, Work& boss, s32 rate, bool canBeAimedAt = true) {
    _hold(enemy, boss, canBeAimedAt);
    setGridOn(boss.feet.body, true);
    boss.clips.rate = static_cast<s8>(rate);
}

void _lookAhead(Work& boss) {
    boss.clips.look = boss.clips.lookTarget = 0;
}

/// Gives how far it has to turn to her.
s32 _lookAtHer(const Task* task, Work& boss) {
    const s32 turn = turnToHer(rootOf(task));
    boss.clips.lookTarget = static_cast<s16>(turn);
    return turn;
}

/// Whether she is nearer than this, to the unit: square roots aren't that exact.
bool _isNear(const Task* task, s32 distance) {
    const VECTOR3 heroine = playerActorPlace();
    // In 64 bits, since the square of a difference above 46340 no longer fits 32. Height doesn't
    // count.
    const s64 x = heroine.vx - rootOf(task).coord.t[0], z = heroine.vz - rootOf(task).coord.t[2];
    return x * x + z * z < s64{distance} * distance;
}

/// Half as fast as before; from the slowest on it goes the other way.
void _rock(Work& boss, s32 back, s32 forth) {
    // With 12 and 8 the rate goes -12, -6, -3, 8, 4, 2 and then -12 again, as -3 / 2 is -1 and 2 /
    // 2 is 1. Both must be 2 or more: a rate of 1 halves to 0 and stays there.
    const s32 rate = boss.clips.rate / 2;
    boss.clips.rate = static_cast<s8>(rate == 1 ? -back : rate == -1 ? forth : rate);
}

// --- It waits

void _hide(Enemy* enemy, Task* task, Work& boss) {
    // Once is enough: _isRunning() doesn't clear the flag in this state.
    if (boss.isNew) {
        _hold(enemy, boss, false);
        setGridOn(boss.feet.body, false);
        task->extra.tmd->flags |= TMD_HIDDEN;
    }
}

/// It lies as it lay when she left.
void _lie(Enemy* enemy, Task* task, Work& boss) {
    constexpr s32 LONGEST = 99;
    if (!boss.isNew) {
        return;
    }
    _hold(enemy, boss, false);
    setGridOn(boss.feet.body, false);
    boss.clips.restart(gSceneClips[0]);
    animate(enemy, task, boss);
    // 99 ticks in a single frame run the clip on towards its end. They bypass animate(), so no cue
    // sounds, and later frames do nothing.
    for (s32 frame = 0; frame != LONGEST; frame++) {
        clipRigTick(boss.clips.main);
    }
}

void _idle(Enemy* enemy, Task* task, Work& boss) {
    if (boss.isNew) {
        _appear(enemy, boss, boss.pace);
        boss.clips.blendTo(gSceneClips[1]);
        boss.walker.goal = ROUTE_STAYS;
        _lookAhead(boss);
    }
    walk(task, boss);
    animate(enemy, task, boss);
}

void _lurk(Enemy* enemy, Task* task, Work& boss) {
    constexpr s32 WAKES = 3000;
    if (boss.isNew) {
        _appear(enemy, boss, ANIMATION_RATE_ONE);
        boss.clips.restart(gSceneClips[0]);
        _lookAhead(boss);
    }
    animate(enemy, task, boss);
    if (_isNear(task, WAKES)) {
        boss.state = LEAPS_UP;
    }
}

void _patrol(Enemy* enemy, Task* task, Work& boss) {
    // 1000 of 4096 is about 88 degrees, so this covers nearly all of the half in front of it.
    constexpr s32 SIGHT = 1000; // to either side
    if (boss.isNew) {
        _appear(enemy, boss, boss.pace);
        boss.clips.restart(CLIP_WALKS);
        boss.walker.goal = ROUTE_ROUND;
        boss.walker.turnLimit = 16;
    }
    boss.walker.speed = boss.walkStep;
    walk(task, boss);
    const bool isAhead = std::abs(turnToHer(rootOf(task))) < SIGHT;
    // With the sight {3000, 500} it finds her within 500 units on any side, and within 3000 ahead.
    if (_isNear(task, boss.seesAround) || (isAhead && _isNear(task, boss.seesAhead))) {
        boss.state = NOTICES;
    }
    animate(enemy, task, boss);
}

// --- It fights

void _cry(Enemy* enemy, const Task* task, Work& boss) {
    _lookAtHer(task, boss);
    animate(enemy, task, boss);
    if (boss.clips.hasEnded()) {
        boss.state = CHASES;
    }
}

void _notice(Enemy* enemy, Task* task, Work& boss) {
    if (boss.isNew) {
        _appear(enemy, boss, boss.pace);
        boss.clips.blendTo(CLIP_NOTICES);
    }
    _cry(enemy, task, boss);
}

void _leapUp(Enemy* enemy, Task* task, Work& boss) {
    if (boss.isNew) {
        // She can't aim at it until the chase calls _appear() in its turn.
        _appear(enemy, boss, ANIMATION_RATE_ONE, false);
        boss.clips.blendTo(CLIP_NOTICES);
        boss.clips.look = 0;
    }
    _cry(enemy, task, boss);
}

/// It stops before it walks into her, and hardly moves while it flinches.
s16 _chaseStep(const Task* task, const Work& boss) {
    constexpr s32 REACH = 570, STOPS = 900;
    // While a flinch is mixed in, the step is isEnraged as a number: 0, or 1 in rage. Otherwise it
    // grows with the pace: a build that began at 20 takes steps about 2.8 times as long once the
    // rage has set 56.
    const s32 step = boss.clips.isMixing ? boss.isEnraged : boss.pace * boss.walkStep / ANIMATION_RATE_ONE;
    // 900 lies within the 1000 from which _chase() strikes, so it can strike from where it stops.
    const bool isWayFree = isOutOfReach(rootOf(task), step, REACH) && !_isNear(task, STOPS);
    return static_cast<s16>(isWayFree ? step : 0);
}

void _chase(Enemy* enemy, Task* task, Work& boss) {
    constexpr s32 STRIKES_WITHIN = 1000, TOO_NEAR = 500, AIM = 127;
    constexpr s16 AIMS = 25, STRIKES_ANYWAY = 91; // frames
    if (boss.isNew) {
        _appear(enemy, boss, boss.pace);
        boss.clips.blendTo(CLIP_WALKS);
        boss.walker.goal = ROUTE_TO_HER;
        boss.walker.turnLimit = 28;
    }
    boss.walker.speed = boss.walker.speedTarget = _chaseStep(task, boss);
    walk(task, boss);
    boss.frames++;
    const bool isAimed = std::abs(_lookAtHer(task, boss)) <= AIM && !_isNear(task, TOO_NEAR);
    // Between 500 and 1000 units, and turned to her within 127, about 11 degrees, it strikes after
    // 25 frames. Nearer than 500, or turned away, it waits for frame 91 and strikes all the same.
    if (_isNear(task, STRIKES_WITHIN) &&
        (boss.frames >= STRIKES_ANYWAY || (isAimed && boss.frames >= AIMS))) {
        boss.state = ATTACKS;
    }
    if (animate(enemy, task, boss) && !boss.floorShakes) {
        boss.floorShakes = 1;
    }
}

/// It hurts from one pose to another.
struct Blow {
    Clip clip;
    s8 rate;
    // The first pose counts, the last doesn't: 16 to 18 for the calm blow, 15 to 20 for the raging
    // one.
    s16 begins, ends;
    s32 attack;
};
constexpr Blow _gBlow = {CLIP_STRIKES, ANIMATION_RATE_ONE, 16, 19, 1},
               _gRagingBlow = {CLIP_STRIKES_IN_RAGE, 26, 15, 21, 0};

void _attack(Enemy* enemy, Task* task, Work& boss) {
    const Blow& blow = boss.isEnraged ? _gRagingBlow : _gBlow;
    if (boss.isNew) {
        _appear(enemy, boss, blow.rate);
        boss.strike.body.key = damagePackEnemyAttackKey(enemy, blow.attack);
        boss.hasStruck = false;
        boss.clips.blendTo(blow.clip);
        _lookAhead(boss);
    }
    animate(enemy, task, boss);
    // These are contacts made since the last frame, as _update() empties them at its end. One is
    // enough: hasStruck then keeps the strike off for the rest of the blow.
    if (worldCollisionCountContactsByKind(boss.strike.contacts, WORLD_COLLISION_KIND_PLAYER << 16)) {
        worldCoordPlaySound(&rootOf(task), SOUND_HITS_HER);
        boss.hasStruck = true;
    }
    const s32 pose = clipPose(boss.clips.main.context);
    const bool isDown = pose >= blow.begins && pose < blow.ends;
    setBodyOn(boss.strike.body, isDown && !boss.hasStruck && enemy->hp > 0 && gPlayerStatus.hp > 0);
    if (boss.clips.hasEnded()) {
        boss.state = CHASES;
    }
}

/// It shivers in the middle of a blow.
void _shiver(Enemy* enemy, Task* task, Work& boss) {
    if (boss.isNew) {
        _appear(enemy, boss, 3 * ANIMATION_RATE_ONE);
        boss.clips.restart(CLIP_STRIKES);
        // Two steps at triple rate bring it into the blow within one frame, and from there _rock()
        // takes over.
        animate(enemy, task, boss);
        animate(enemy, task, boss);
    }
    _rock(boss, ANIMATION_RATE_ONE, ANIMATION_RATE_ONE);
    animate(enemy, task, boss);
    if (isStunOver(enemy)) {
        boss.state = CHASES;
    }
}

/// It rocks back and forth, turns red, and is faster from then on.
void _rage(Enemy* enemy, Task* task, Work& boss) {
    constexpr s32 BOWS = 6, ROCKS = 4; // rate, pose
    constexpr s16 ROCKING_FRAMES = 53, REDDENS = 39;
    constexpr s8 PACE = 56;
    if (boss.isNew) {
        _appear(enemy, boss, BOWS);
        boss.clips.restart(CLIP_RAGES);
        boss.clips.look = 0;
        animate(enemy, task, boss);
    }
    // A hit while it rages would mix a flinch in; here it is dropped each frame.
    boss.clips.isMixing = false;
    // While frames is 0 it bows, until pose 4 or the clip's end. Then the rate turns round and
    // frames counts the rocking.
    if (!boss.frames) {
        animate(enemy, task, boss);
        if (clipPose(boss.clips.main.context) == ROCKS || boss.clips.hasEnded()) {
            boss.clips.rate = -ANIMATION_RATE_ONE;
            boss.frames = 1;
        }
        return;
    }
    _rock(boss, 12, 8);
    animate(enemy, task, boss);
    // 53 frames of 39 add up to 2067, which stays for the rest of the fight and which _redden()
    // takes off its light.
    boss.redness += REDDENS;
    if (boss.frames++ == ROCKING_FRAMES) {
        boss.pace = PACE;
        boss.state = CHASES;
    }
}

// --- Its scenes

/// What flies off when somebody else shoots it.
void _bleed(const Task* task, s32 joint, const SVECTOR& at) {
    constexpr s32 WOUND = 0x1001; // as by this attack
    EffectSpawnArg look = {.coord = &rootOf(task), .spawnArgLo = 256, .spawnArgHi = 3};
    effectSpawnHit(damageGetPlayerAttackEffectId(WOUND), &partOf(task, joint), &at, &look);
}

bool _wasTold(const Work& boss, Order number) {
    const ActorCommand command = order(number);
    // Orders are told apart by context and command together. An order it didn't obey counts too,
    // since _obey() notes it first.
    return boss.lastCommand.context.key == command.context.key && boss.lastCommand.command == command.command;
}

/// The last part of the clip is another one.
void _fallShot(const Task* task, Work& boss) {
    constexpr s32 BLEEDS = 4, FALLS = 11, SHOTS = 3; // poses
    const s32 pose = clipPose(boss.clips.main.context);
    // Three frames in pose 4 bleed at x -90, 0 and 90, with frames as the counter.
    if (pose == BLEEDS && boss.frames < SHOTS) {
        _bleed(task, JAW, {static_cast<s16>(90 * boss.frames - 90), 0, 100, 0});
        boss.frames++;
    } else if (pose == FALLS) {
        boss.clips.blendTo(CLIP_LIES);
    }
}

void _playScene(Enemy* enemy, Task* task, Work& boss) {
    if (boss.isNew) {
        _hold(enemy, boss, false);
        boss.clips.rate = ANIMATION_RATE_ONE;
        _lookAhead(boss);
        if (_wasTold(boss, ORDER_FLINCH_SHOT)) {
            const bool isArm = randomNext() & 1;
            _bleed(task, isArm ? LEFT_ARM : CHEST, {static_cast<s16>(isArm ? -14 : -25), 0, 0, 0});
        }
    }
    boss.clips.isMixing = false;
    animate(enemy, task, boss);
    // After the change to CLIP_LIES the poses are those of another clip, so they are no longer
    // read.
    if (_wasTold(boss, ORDER_FALL_SHOT) && boss.clips.main.clip != CLIP_LIES) {
        _fallShot(task, boss);
    }
}

/// The fight's first scene shows its cry backwards.
void _waitForFight(Enemy* enemy, Task* task, Work& boss) {
    constexpr s32 CRIES = 21; // frames
    if (boss.isNew) {
        _appear(enemy, boss, ANIMATION_RATE_ONE, false);
        boss.clips.restart(CLIP_NOTICES);
        boss.clips.isMixing = false;
        boss.clips.look = 0;
        // Runs 21 frames of the cry at once, so that it stands well into it and can go back from
        // there at half the rate.
        for (s32 frame = 0; frame != CRIES; frame++) {
            animate(enemy, task, boss);
        }
        boss.clips.rate = -ANIMATION_RATE_ONE / 2;
    }
    animate(enemy, task, boss);
}

/// It lies for a while before it catches fire, and sinks in it.
void _burn(Enemy* enemy, Task* task, Work& boss) {
    constexpr s16 FIRE = 200, GLOWS = 230, FIRE_AGAIN = 400, IS_ASHES = 600;
    constexpr s16 FLATTEST = 2048, SINKS = 8;
    if (boss.isNew) {
        _hold(enemy, boss, false);
        setGridOn(boss.feet.body, false);
        _lookAhead(boss);
        boss.burntHeight = boss.walker.scale;
    }
    // Frame 600 has hidden it, and _isRunning() doesn't show a burning one again, so nothing is
    // left to do.
    if (boss.frames == IS_ASHES) {
        return;
    }
    const s16 frame = ++boss.frames;
    if (frame == FIRE || frame == FIRE_AGAIN) {
        constexpr SVECTOR AT = {300, 0, 0, 0};
        effectSpawn(EFFECT_CORPSE_BURN, &partOf(task, NECK), 3, &AT);
    }
    if (frame > FIRE && boss.burntHeight > FLATTEST) {
        // Falls by 10 a frame, 8 from burntHeight and 2 from the frame. At scale 4096 it goes from
        // 4286 at frame 201 to 1736 at frame 456, after which burntHeight has reached 2048 and the
        // sinking stops.
        const s32 height = boss.burntHeight - 2 * frame + 592;
        faceScaled(rootOf(task), headingOf(rootOf(task).coord), boss.walker.scale, height);
        boss.burntHeight -= SINKS;
    }
    if (frame >= GLOWS) {
        task->extra.tmd->flags = frame < IS_ASHES ? TMD_SEMI_TRANSPARENT : TMD_HIDDEN;
        // A part of 4096: 2080 at frame 230 is about half, 604 at frame 599 about a seventh. It
        // doesn't go below 600, as the frames end there.
        const s32 light = 3000 - 4 * frame;
        MATRIX& colors = boss.light.colors;
        for (s32 row = 0; row != 3; row++) {
            for (s16& value : colors.m[row]) {
                value = static_cast<s16>(value * light >> 12);
            }
            colors.t[row] = colors.t[row] * light >> 12;
        }
    }
}

} // namespace

// Indexed by State, so the rows must keep the order of the enum.
void (*const gStates[STATES])(Enemy*, Task*, Work&) = {_hide,   _lie,    _patrol,       _chase,  _notice,
                                                       _attack, _idle,   _burn,         _shiver, _playScene,
                                                       _lurk,   _leapUp, _waitForFight, _rage};

} // namespace cafeteria_boss
