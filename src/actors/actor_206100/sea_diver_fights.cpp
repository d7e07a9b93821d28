// The sea diver in the pool: it spits six balls of energy, dives, comes up again. Whoever stuns it has it lie
// on the water for a while.
#include "actors/actor_00400/diver_shot.h"
#include "actors/actor_00400/diver_water.h"
#include "actors/actor_206100/sea_diver.h"
#include "actors/beasts.h"
#include "gameplay/combat/object_fields.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "shared/kit/joints.h"

#include <algorithm>

namespace actor_206100 {

namespace {

constexpr s32 DROPS = 32;

// Turning and moving are split into these small helpers because each phase calls both at the end
// of its frame with rates of its own: 12 and 16 while it spits, 24 and 20 in the water.
void _turnToTarget(const Task* task, Work& diver, s16 rate, s32 deadBand) {
    turnTowards(task, diver, diver.target, rate, deadBand);
}

/// It stays in the middle of the pool.
void _advance(const Task* task, const Work& diver, s32 speed) {
    constexpr s32 REACH = 400;
    GfxCoord& root = rootOf(task);
    stepAlong(root, diver.angles.vy, speed);
    // A step that ends more than 400 from the room's origin is undone in x and z by going back to
    // `before`. The height is kept, so a dive or a rise isn't held up at the rim.
    if (groundDistanceTo(root, {}) > REACH) {
        placeAt(rootOf(task), {diver.before.vx, root.coord.t[1], diver.before.vz});
    }
}

// Starts both swings over and leaves the rest to stepSwings. The angles aren't reset, so a second
// hit carries on from where head and jaw are. Only the head's peak depends on the hit.
void _throwBack(Work& diver, s16 peak) {
    diver.headSwing.step = diver.jawSwing.step = Swing::BEGINS;
    diver.headSwing.peak = peak;
}

/// What a hit does to it. True when that is another phase.
bool _reacts(Work& diver) {
    constexpr s16 A_LITTLE = 309, FAR = 928;
    if (!diver.isHit) {
        return false;
    }
    switch (diver.reaction) {
    case NO_REACTION:
        return false;
    case LIGHT_HIT:
        _throwBack(diver, A_LITTLE);
        return false;
    case HEAVY_HIT:
        _throwBack(diver, FAR);
        return false;
    case STUN:
        diver.become(IS_STUNNED);
        break;
    case BLAST:
        _throwBack(diver, FAR);
        diver.become(RECOILS);
        break;
    }
    // A stun or blast can fall between the first and the last shot, and attack then returns before
    // it reaches its own stop.
    sndEvtRequestScriptStop(SOUND_SPITS, 1);
    return true;
}

enum Step : s16 { PHASE_BEGINS, SECOND_STEP, THIRD_STEP };

} // namespace

// --- Six shots. Its head rears up before them, and comes down as they leave.

void attack(Enemy*, Task* task, Work& diver) {
    constexpr s16 REARS_FROM = 40, REARS_TO = 76, REARED = 1024;
    constexpr s16 FIRST_SHOT = 83, LAST_SHOT = 118, PAUSE = 7;
    constexpr s8 SLOWLY = ANIMATION_RATE_ONE / 2;
    if (_reacts(diver)) {
        return;
    }
    if (diver.step == PHASE_BEGINS) {
        diver.timer = 0;
        diver.play(CLIP_SPIT, 8, SLOWLY);
        diver.step = SECOND_STEP;
    } else {
        // The count is read before it is raised, so the first frame after the setup is frame 0.
        const s16 frame = diver.timer++;
        if (frame == 0) {
            diver.crackles = 24;
        } else if (frame >= REARS_FROM && frame <= REARS_TO) {
            // A quarter of what is missing in each frame: from 0 it goes to 256, then 448, and so
            // on. The shift rounds down, so it comes to rest at 1021, just short of 1024.
            diver.lookUp = static_cast<s16>(diver.lookUp + ((REARED - diver.lookUp) >> 2));
        } else if (frame >= FIRST_SHOT && frame <= LAST_SHOT) {
            // True at frames 83, 90, 97, 104, 111 and 118, which makes the six shots, and false in
            // between. Changing one of the three numbers changes how many there are.
            diver.shoots = (frame - FIRST_SHOT) % PAUSE == 0;
        }
        if (frame == FIRST_SHOT) {
            sndEvtRequestScriptStart(SOUND_SPITS);
        }
        // The clip may end before the last shot is due, so either one silences the sound.
        if (frame == LAST_SHOT || diver.isClipOver()) {
            sndEvtRequestScriptStop(SOUND_SPITS, 1);
        }
        if (diver.isClipOver()) {
            diver.become(DIVES);
        }
    }
    _turnToTarget(task, diver, 12, 24);
    _advance(task, diver, 16);
}

// --- Down and up again

namespace {

void _moveInWater(const Task* task, Work& diver) {
    _turnToTarget(task, diver, 24, 40);
    _advance(task, diver, 20);
}

void _submerge(const Enemy* enemy, const Task* task, Work& diver) {
    constexpr s16 IS_UNDER = 30, DEPTH = 2800;
    if (++diver.timer < IS_UNDER) {
        // Half of the angle goes in each frame. The shift rounds down, so 5 goes to 2, 1 and 0,
        // while a negative angle stops at -1.
        diver.lookUp = static_cast<s16>(diver.lookUp + (-diver.lookUp >> 1));
        diver.lookAside = static_cast<s16>(diver.lookAside + (-diver.lookAside >> 1));
        return;
    }
    diverSplash(rootOf(task), DROPS, -100);
    sound(enemy, task, SOUND_DIVES);
    diver.timer = 0;
    // Y grows downwards, so adding the depth puts the goal below the surface. Only the goal
    // changes here, not the height itself.
    diver.goalY = diver.waterY + DEPTH;
    diver.step = THIRD_STEP;
}

/// One time in four it dives again at once.
void _surface(const Task* task, Work& diver) {
    constexpr s16 BREAKS_THROUGH = 7, IS_UP = 31;
    if (++diver.timer == BREAKS_THROUGH) {
        diverSplash(rootOf(task), DROPS, -1000);
    } else if (diver.timer == IS_UP) {
        // Zero comes up once in four draws. The number is drawn in the 31st frame alone, so the
        // choice is made once for each time it surfaces.
        if (randomNext() & 3) {
            diver.timer = 0;
            diver.step = THIRD_STEP;
        } else {
            diver.become(DIVES);
        }
    }
}

} // namespace

// _submerge takes 30 frames and ends with the splash, then the third step counts 91 more with the
// timer started afresh. It swims and turns in all of them, the setup frame included.
void dive(Enemy* enemy, Task* task, Work& diver) {
    constexpr s16 STAYS_DOWN_FOR = 91;
    if (_reacts(diver)) {
        return;
    }
    if (diver.step == PHASE_BEGINS) {
        diver.play(CLIP_AFLOAT, 10);
        diver.timer = 0;
        diver.step = SECOND_STEP;
    } else if (diver.step == SECOND_STEP) {
        _submerge(enemy, task, diver);
    } else if (++diver.timer == STAYS_DOWN_FOR) {
        diver.become(COMES_UP);
    }
    _moveInWater(task, diver);
}

// It needs 31 frames to surface, in _surface, and then 61 to look about before it attacks. The
// goal is set back to the water line in the first frame, which undoes what _submerge did.
void comeUp(Enemy* enemy, Task* task, Work& diver) {
    constexpr s16 LOOKS_FOR = 61;
    if (_reacts(diver)) {
        return;
    }
    if (diver.step == PHASE_BEGINS) {
        sound(enemy, task, SOUND_COMES_UP);
        diver.play(CLIP_AFLOAT, 10);
        diver.goalY = diver.waterY;
        diver.timer = 0;
        diver.step = SECOND_STEP;
    } else if (diver.step == SECOND_STEP) {
        _surface(task, diver);
    } else if (++diver.timer == LOOKS_FOR) {
        diver.become(ATTACKS);
    }
    _moveInWater(task, diver);
}

// --- After a hit

void recoil(Enemy* enemy, Task* task, Work& diver) {
    if (diver.step == PHASE_BEGINS) {
        diver.play(CLIP_FLINCH, 6);
        sound(enemy, task, SOUND_HURT);
        diver.step = SECOND_STEP;
    } else if (diver.isClipOver()) {
        diver.become(DIVES);
    }
}

// No turning, no advance and no _reacts here: it stays stunned until damageTickEnemyBuildup
// returns true, whatever hits it. The aim moves to the trunk after 31 frames and has to go back to
// the head on the way out, as attack doesn't set it.
void holdStill(Enemy* enemy, Task*, Work& diver) {
    constexpr s16 IS_OPEN = 31;
    constexpr s8 SLOWLY = ANIMATION_RATE_ONE / 2;
    if (diver.step == PHASE_BEGINS) {
        diver.play(CLIP_STUNNED, 8);
        diver.timer = 0;
        diver.goalY = diver.waterY;
        diver.step = SECOND_STEP;
        return;
    }
    if (++diver.timer == IS_OPEN) {
        diver.aim = TRUNK;
    }
    if (diver.isClipOver()) {
        // Once the first clip has ended, the jolt is played again and again at half speed until
        // the stun is over.
        diver.play(CLIP_JOLT, 8, SLOWLY);
    }
    if (damageTickEnemyBuildup(enemy)) {
        diver.aim = HEAD;
        diver.become(ATTACKS);
    }
}

namespace {

constexpr s16 NEARLY = 32;

// Takes off an eighth: 100 becomes 87. Positive angles reach 0, but from -7 to -1 the shift gives
// 0 and the angle stays.
s16 _calmed(s16 angle) {
    return static_cast<s16>(angle + (-angle >> 3));
}

} // namespace

// Head and jaw run through the same four steps, each at its own pace, and the head alone makes the
// sound, once for each hit.
void stepSwings(const Enemy* enemy, const Task* task, Work& diver) {
    Swing& head = diver.headSwing;
    switch (head.step) {
    case Swing::RESTS:
        head.angle = _calmed(head.angle);
        break;
    case Swing::BEGINS:
        sound(enemy, task, SOUND_HURT);
        head.step = Swing::RISES;
        break;
    case Swing::RISES:
        head.angle = static_cast<s16>(head.angle + ((head.peak - head.angle) >> 1));
        // Halving never quite arrives, so 32 short of the peak is enough. With a peak of 309 the
        // head goes to 154, 231, 270 and 289, and then sinks by 16 a frame.
        head.step = head.angle >= head.peak - NEARLY ? Swing::FALLS : Swing::RISES;
        break;
    case Swing::FALLS:
        head.angle = std::max<s16>(head.angle - 16, 0);
        head.step = head.angle ? Swing::FALLS : Swing::RESTS;
        break;
    }

    constexpr s16 OPEN = -768;
    Swing& jaw = diver.jawSwing;
    switch (jaw.step) {
    case Swing::RESTS:
        jaw.angle = _calmed(jaw.angle);
        break;
    case Swing::BEGINS:
        jaw.step = Swing::RISES;
        break;
    case Swing::RISES:
        jaw.angle = static_cast<s16>(jaw.angle + ((OPEN - jaw.angle) >> 2));
        // The jaw opens towards negative angles, so the comparison is turned round. From 0 it
        // takes eleven frames to reach -737, then closes by 28 a frame and may end a little above
        // 0, which RESTS evens out.
        jaw.step = jaw.angle <= OPEN + NEARLY ? Swing::FALLS : Swing::RISES;
        break;
    case Swing::FALLS:
        jaw.angle = static_cast<s16>(jaw.angle + 28);
        jaw.step = jaw.angle < 0 ? Swing::FALLS : Swing::RESTS;
        break;
    }
}

// --- The shot

namespace {

constexpr DamageAttack _gActor206100SeaDiverShotAttack = {.power = 26,
                                                          .reaction = GAME_ACTOR_REACTION_HIT_FLASHES};

// In flight the argument grows by 256 a frame and stays at its largest from frame 5 on.
void _showShot(GfxCoord& at, s16 frame, DiverBurst burst) {
    constexpr s32 LEAVING = 0x1102, FLYING = 0x2000, GROWTH = 256, LARGEST = 1536;
    diverBurst(at, 0, burst,
               burst == DIVER_BURST_LEAVES ? LEAVING : FLYING + std::min(GROWTH * (frame + 1), LARGEST));
}

constexpr DiverShotKind _gShot = {
    .strike = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
               .radius = 320,
               .attack = &_gActor206100SeaDiverShotAttack,
               .flags = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_GRID_ENABLED},
    .lifetime = 90,
    .show = _showShot,
    .isCalledOff = nullptr,
};

} // namespace

void shoot(const Task* task) {
    constexpr s32 ROW_SHOT = 1;
    constexpr s16 SPEED = 90, AHEAD = 350;
    const GfxCoord& head = partOf(task, HEAD); // whose frame is larger than the room's
    // The difference of two points in the head's frame leaves its direction and scale without its
    // place. At a head size of 7850 to 4096, 90 ahead becomes about 172 in the room. The velocity
    // is fixed as the shot leaves.
    const VECTOR3 from = jointPlace(head), to = jointPlace(head, {0, 0, SPEED, 0});
    diverShotSpawn(gActor206100SeaDiverTaskDescriptors, ROW_SHOT, jointPlace(head, {0, 0, AHEAD, 0}),
                   shortVector(to.vx - from.vx, to.vy - from.vy, to.vz - from.vz));
}

void shotTask(Task* task) {
    diverShotTask(task, _gShot);
}

} // namespace actor_206100
