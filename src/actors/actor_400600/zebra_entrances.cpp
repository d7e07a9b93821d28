// How zebra stalkers come into a room that calls them: over a wall into the water, from above, or after
// another one. Until then nobody sees or touches them. When she was there before, her room tells where they
// wait instead.
#include "actors/actor_400600/actor_400600.h"
#include "gameplay/scripts/pad_script.h"
#include "main/memory/random.h"
#include "rooms/saltreach_junk_yard/junk_yard.h"
#include "shared/kit/relight_at.h"

namespace actor_400600 {

namespace {

// Of the junk yard's own bank
constexpr s32 SOUND_HITS_LEDGE = 0x531A0009, SOUND_HITS_GROUND = 0x531A000A;

/// Each begins with these two steps.
enum Step : s16 { STEP_HIDES, STEP_WAITS, STEP_COMES };

// Shared through the scene's combat state: the one that drops in writes it, and those that come
// after it read it.
enum GroupPhase : u8 { GROUP_WAITS, GROUP_FOLLOWS, GROUP_IS_THERE };

// --- Their frame

using StepFunc = void(Enemy* enemy, Task* task, Work& zebra);

// The frame common to each entrance. The first one that runs only takes the body out of collision,
// and the given step function has its turn from the next frame on. When the gate neither hides it
// nor lets it run, it is still lit and drawn where it stands.
void _live(Enemy* enemy, Task* task, StepFunc* step) {
    Work& zebra = workOf<Work>(task);
    const CreatureGate gate = modelGate(task, zebra.look);
    if (gate == CREATURE_HIDDEN) {
        attachedPartsSetFlags(task, TMD_HIDDEN);
        return;
    }
    if (gate == CREATURE_RUNS) {
        track(task, zebra);
        if (zebra.step == STEP_HIDES) {
            setBodyOn(zebra.hit.body, false);
            zebra.step = STEP_WAITS;
        } else {
            step(enemy, task, zebra);
        }
        changeCloak(enemy, task, zebra);
        animate(zebra);
        applyAngles(task, zebra);
        // Written after the step, so that a change of look made there shows in the same frame.
        task->extra.tmd->flags = zebra.look;
    }
    worldCollisionClearContacts(zebra.hit.contacts);
    worldCollisionClearContacts(zebra.probe.contacts);
    relightAt(enemy, partOf(task, HIPS));
    zebra.rules->draw(enemy, task, zebra);
}

void _place(const Task* task, Work& zebra, const VECTOR3& at, s16 yaw, s16 roll = 0) {
    placeAt(rootOf(task).coord, at);
    zebra.angles = {0, yaw, roll, 0};
    applyAngles(task, zebra);
}

/// From now on it can be touched, and stands on this ground.
void _join(Task* task, Work& zebra, Behavior next) {
    setBodyOn(zebra.hit.body, true);
    zebra.floorY = zebra.shadowY = static_cast<s16>(rootOf(task).coord.t[1]);
    zebra.isOnWall = false;
    zebra.enter(next);
    task->state = TASK_LIVES;
}
void _waitThere(Task* task, Work& zebra, const VECTOR3& at, s16 yaw) {
    _place(task, zebra, at, yaw);
    _join(task, zebra, WAITS);
}

/// It shows itself in the air.
void _leap(Enemy* enemy, Task* task, Work& zebra, const VECTOR3& from, s16 yaw) {
    _place(task, zebra, from, yaw);
    zebra.faster = zebra.speed = zebra.frames = 0;
    zebra.shadowY = 0;
    zebra.restart(CLIP_LEAP);
    show(enemy, task, zebra);
    zebra.step = STEP_COMES;
}

/// True when it has come down so far.
bool _comesDown(const Task* task, Work& zebra, s32 y, s8 landingRate = ANIMATION_RATE_ONE, s16 pull = 2) {
    fall(task, zebra, pull);
    // Heights grow downward, so anything below y in value is still above it. A frame that
    // overshoots, say from -40 to 50, is set back to y.
    if (rootOf(task).coord.t[1] < y) {
        return false;
    }
    rootOf(task).coord.t[1] = y;
    zebra.restart(CLIP_LAND, landingRate);
    zebra.frames = 0;
    // Moves on to the landing. With frames at 0, that step can tell its first frame from the
    // others.
    zebra.step++;
    return true;
}

// Covers a quarter of what is left in each frame: from x 16584 to 17252 the first step is 167. The
// shift rounds down, so coming from below it stops up to 3 short, while from above it arrives
// exactly.
void _easeTo(const Task* task, s32 x, s32 z) {
    s32(&at)[3] = rootOf(task).coord.t;
    at[0] += (x - at[0]) >> 2;
    at[2] += (z - at[2]) >> 2;
}

void _fightOnceLanded(const Enemy* enemy, Task* task, Work& zebra) {
    if (zebra.hasEnded()) {
        sound(enemy, task, zebra, SOUND_CRIES);
        _join(task, zebra, WALKS);
    }
}

// --- Over the wall of the water hole

struct WallWay {
    VECTOR3 from;
    s16 yaw;
    s16 leapsAfter; // frames
    s16 toX, toYaw;
    bool criesFirst; // else when it has landed
};
constexpr WallWay _gWallWays[] = {{{14000, -800, -2000}, 1024, 90, 17800, 3072, true},
                                  {{19000, -800, -4000}, 3072, 80, 15000, 1024, false}};
/// As on the floor, but it sounds like stone.
constexpr Gait CRAWL_ON_WALL = {.clip = CRAWL.clip,
                                .hands = {LEFT_HAND, RIGHT_HAND},
                                .firstUntil = CRAWL.firstUntil,
                                .otherFrom = CRAWL.otherFrom,
                                .otherUntil = CRAWL.otherUntil,
                                .sounds = {10, 11}};

void _obeyWaterHole(Task* task, Work& zebra) {
    constexpr s16 ON_SIDE = 1024;
    const u8 command = zebra.roomCommand;
    if (command == 1 || command == 2) {
        // The first two commands choose a row of the table. The other two skip the entrance and
        // have it wait in the water hole.
        zebra.way = command - 1;
        const WallWay& way = _gWallWays[zebra.way];
        _place(task, zebra, way.from, way.yaw, ON_SIDE);
        zebra.isOnWall = true;
        // On the wall the shadow lies against a plane of constant z, so shadowY holds a z here and
        // not a height, until _join clears isOnWall.
        zebra.shadowY = static_cast<s16>(way.from.vz);
        zebra.frames = 0;
        zebra.step = STEP_COMES;
    } else if (command == 3) {
        _waitThere(task, zebra, {11000, 0, -1000}, 3072);
    } else if (command == 4) {
        _waitThere(task, zebra, {15000, 0, -3000}, 1024);
    }
}

// It crawls along unseen for 38 frames, then shows itself while its shadow darkens by a sixteenth
// of the rest in each frame: from 0 to 15, then to 30.
void _crawlOnWall(Enemy* enemy, Task* task, Work& zebra, const WallWay& way) {
    constexpr s16 SHOWS = 38, RISES = -10;
    zebra.frames++;
    if (zebra.clips.clip != CLIP_WALK) {
        zebra.restart(CLIP_WALK);
        animate(zebra);
    }
    crawl(enemy, task, zebra, CRAWL_ON_WALL, zebra.rate, PINNED_ON_WALL);
    if (zebra.frames == SHOWS) {
        show(enemy, task, zebra);
    } else if (zebra.frames > SHOWS) {
        zebra.shade = eased(zebra.shade, SHADOW, 4);
    }
    if (zebra.frames == way.leapsAfter) {
        if (way.criesFirst) {
            sound(enemy, task, zebra, SOUND_CRIES);
        }
        zebra.frames = zebra.speed = 0;
        // Negative is upward, so the leap rises off the wall before it falls.
        zebra.faster = RISES;
        zebra.blendTo(CLIP_LEAP, 4);
        zebra.step++;
    }
}

void _leapIntoWater(const Enemy* enemy, Task* task, Work& zebra, const WallWay& way) {
    constexpr s16 LEAVES = 17, SPLASHES = 34, RIPPLES[] = {35, 37};
    constexpr s32 SMALL = 56, MIDDLE = -3000;
    // The leap's clip plays 16 frames while it still clings to the wall. Movement and fall begin
    // with the 17th.
    if (++zebra.frames < LEAVES) {
        return;
    }
    s32(&at)[3] = rootOf(task).coord.t;
    // Shade and roll fall towards 0 and reach it exactly, as the shift rounds down: a roll of 1024
    // goes to 896, then to 784. It leaves the wall's shadow behind and comes upright as it flies.
    zebra.shade = eased(zebra.shade, 0, 3);
    at[0] += (way.toX - at[0]) >> 2;
    at[2] += (MIDDLE - at[2]) >> 3;
    zebra.angles.vy = eased(zebra.angles.vy, way.toYaw, 2);
    zebra.angles.vz = eased(zebra.angles.vz, 0, 3);
    // Splash and ripples follow the count and not the height. The count ends when _comesDown
    // succeeds, which sets it back to 0 and leaves this step.
    if (zebra.frames == SPLASHES) {
        splash(task, 0);
    } else if (zebra.frames == RIPPLES[0] || zebra.frames == RIPPLES[1]) {
        ripple(task, SMALL, 0);
    }
    if (_comesDown(task, zebra, 0)) {
        sound(enemy, task, zebra, SOUND_LANDS);
    }
}

void _stepOverWall(Enemy* enemy, Task* task, Work& zebra) {
    const WallWay& way = _gWallWays[zebra.way];
    switch (zebra.step) {
    case STEP_WAITS:
        return _obeyWaterHole(task, zebra);
    case STEP_COMES:
        return _crawlOnWall(enemy, task, zebra, way);
    case STEP_COMES + 1:
        return _leapIntoWater(enemy, task, zebra, way);
    default:
        zebra.angles.vz = eased(zebra.angles.vz, 0, 3);
        if (zebra.hasEnded()) {
            // It cries once on either way: the first one has done so on the wall already.
            if (!way.criesFirst) {
                sound(enemy, task, zebra, SOUND_CRIES);
            }
            _join(task, zebra, WALKS);
            sceneEngageBattle();
        }
    }
}

// --- Into the loft, and those who come after it

void _stepIn(Enemy* enemy, Task* task, Work& zebra) {
    switch (zebra.step) {
    case STEP_WAITS:
        if (zebra.roomCommand == 1) {
            padScriptSpawnVariableMotorRamp(20, 255, 128);
            _leap(enemy, task, zebra, {3300, -3000, 0}, 3072);
        } else if (zebra.roomCommand == 2) {
            // Tells those who follow that there is no entrance to wait for, so they go straight to
            // waiting as well.
            gSceneCombatState.zebraStalkerGroupPhase = GROUP_IS_THERE;
            zebra.shade = SHADOW;
            _waitThere(task, zebra, {-1700, 0, -1300}, 1024);
        }
        return;
    case STEP_COMES:
        zebra.shade = eased(zebra.shade, SHADOW, 5);
        if (_comesDown(task, zebra, 0, ANIMATION_RATE_ONE, 1)) {
            sound(enemy, task, zebra, SOUND_LANDS);
        }
        return;
    default:
        // Shakes the pad only in the first frame on the ground, since _comesDown has set the count
        // to 0.
        if (zebra.frames++ == 0) {
            padScriptSpawnVariableMotorRamp(10, 255, 128);
        }
        // The same frame in which it joins the fight lets the others come. This step doesn't run
        // again after that, so the phase is set once.
        if (zebra.hasEnded()) {
            gSceneCombatState.zebraStalkerGroupPhase = GROUP_FOLLOWS;
        }
        _fightOnceLanded(enemy, task, zebra);
    }
}

void _stepAfterOther(Enemy* enemy, Task* task, Work& zebra) {
    // Asked before the phase, which stays at GROUP_FOLLOWS. Otherwise the delay would be drawn
    // anew in each frame and never run out.
    if (zebra.step == STEP_COMES) {
        if (--zebra.frames == 0) {
            sound(enemy, task, zebra, SOUND_LANDS);
            _join(task, zebra, WALKS);
        }
    } else if (gSceneCombatState.zebraStalkerGroupPhase == GROUP_IS_THERE) {
        _join(task, zebra, WAITS);
    } else if (gSceneCombatState.zebraStalkerGroupPhase == GROUP_FOLLOWS) {
        // 20 to 27 frames, so that several followers need not appear at the same moment. They
        // aren't placed here and join where they already are.
        zebra.frames = static_cast<s16>((randomNext() & 7) + 20);
        zebra.step = STEP_COMES;
    }
}

// --- Into the junk yard

void _leaveLedge(Task* task, Work& zebra) {
    constexpr s16 LEAVES = 5, AHEAD = 120;
    if (++zebra.frames < LEAVES) {
        return;
    }
    s32(&at)[3] = rootOf(task).coord.t;
    // x closes an eighth of the gap in each frame while z moves on by a fixed 120, so it drops in
    // an arc away from the ledge.
    at[0] += (16565 - at[0]) >> 3;
    at[2] += AHEAD;
    if (_comesDown(task, zebra, 0)) {
        padScriptSpawnVariableMotorRamp(16, 128, 32);
    }
}

// Two falls in a row: onto the ledge 1288 above the ground, and after that landing's clip has
// ended, from there to the ground.
void _stepOverLedge(Enemy* enemy, Task* task, Work& zebra) {
    constexpr s32 LEDGE = -1288;
    constexpr s8 FAST = 48;
    switch (zebra.step) {
    case STEP_WAITS:
        if (zebra.roomCommand == 1) {
            // The room's sprites show only from the leap until it hits the ledge.
            saltreachNightJunkYardSetEventSpriteBatchHidden(false);
            _leap(enemy, task, zebra, {16584, -1800, -1000}, 0);
        } else if (zebra.roomCommand == 3) {
            _waitThere(task, zebra, {12994, 0, 2400}, 3072);
        }
        return;
    case STEP_COMES:
        _easeTo(task, 17252, 1888);
        if (_comesDown(task, zebra, LEDGE, FAST)) {
            padScriptSpawnVariableMotorRamp(10, 192, 128);
            enemySound(enemy, SOUND_HITS_LEDGE, rootOf(task));
            saltreachNightJunkYardSetEventSpriteBatchHidden(true);
        }
        return;
    case STEP_COMES + 1:
        if (zebra.hasEnded()) {
            // The first fall has left its speed behind, and the second one has to begin from rest.
            zebra.faster = zebra.speed = zebra.frames = 0;
            zebra.restart(CLIP_DROPS_FROM_LEDGE);
            zebra.step++;
        }
        return;
    case STEP_COMES + 2:
        return _leaveLedge(task, zebra);
    default:
        if (zebra.frames++ == 0) {
            enemySound(enemy, SOUND_HITS_GROUND, rootOf(task));
        }
        _fightOnceLanded(enemy, task, zebra);
    }
}

// Answers command 2 where _stepOverLedge answers 1, so a room can call them one after the other.
// Command 3 makes either of them wait, each at a place of its own.
void _stepThroughRoof(Enemy* enemy, Task* task, Work& zebra) {
    switch (zebra.step) {
    case STEP_WAITS:
        if (zebra.roomCommand == 2) {
            _leap(enemy, task, zebra, {8157, -3640, 1486}, 1024);
        } else if (zebra.roomCommand == 3) {
            _waitThere(task, zebra, {1600, 0, 2170}, 1024);
        }
        return;
    case STEP_COMES:
        _easeTo(task, 7252, 3797);
        if (_comesDown(task, zebra, 0)) {
            padScriptSpawnVariableMotorRamp(16, 128, 64);
            enemySound(enemy, SOUND_HITS_GROUND, rootOf(task));
        }
        return;
    default:
        _fightOnceLanded(enemy, task, zebra);
    }
}

} // namespace

// Like the four after it, this runs once a frame until _join changes the task's state. Only the
// step function differs, and with it the meaning of the steps from STEP_COMES on.
void comeOverWall(Enemy* enemy, Task* task) {
    _live(enemy, task, _stepOverWall);
}
void dropIn(Enemy* enemy, Task* task) {
    _live(enemy, task, _stepIn);
}
void dropOverLedge(Enemy* enemy, Task* task) {
    _live(enemy, task, _stepOverLedge);
}
void dropThroughRoof(Enemy* enemy, Task* task) {
    _live(enemy, task, _stepThroughRoof);
}
void follow(Enemy* enemy, Task* task) {
    _live(enemy, task, _stepAfterOther);
}

} // namespace actor_400600
