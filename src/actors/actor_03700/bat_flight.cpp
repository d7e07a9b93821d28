// How the bat flies about, leaves its perch, dives at the heroine, and backs off.
#include "actors/actor_03700/actor_03700.h"

#include "main/memory/random.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>
#include <span>

namespace actor_03700 {

namespace {

// --- Its numbers. Angles have 4096 to the turn, times are in frames, speeds in units a frame.

constexpr u8 _gTurnRates[] = {16, 20, 24, 28, 36, 44, 48, 48}; // by the row of its placement
// Sixteen entries for a random number from 0 to 15; the same goes for the hover times.
constexpr u8 _gBackFrames[] = {10, 12, 14, 16, 18, 20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 30};
constexpr s16 _gHoverFrames[] = {245, 250, 255, 260, 265, 270, 275, 280,
                                 285, 290, 295, 300, 295, 300, 305, 310};

constexpr s32 BOB_FRAMES = 15;
// Two waves of 15 frames, the second twice as high. Each adds up to 0, so a full wave brings the
// bat back to its height.
constexpr s8 _gBob[] = {0, 10, 19, 24, 25, 22, 15, 5,  -5,  -15, -22, -25, -24, -19, -10,
                        0, 20, 38, 48, 50, 44, 30, 10, -10, -30, -44, -50, -48, -38, -20};
/// A wave of height 4096.
constexpr s16 _gSway[] = {4096,  3742,  2741,  1267, -426, -2046, -3312, -4006,
                          -4007, -3316, -2052, -433, 1261, 2737,  3739};

constexpr s32 NOTICE_RANGE = 1800;
constexpr s32 OVER_HER = 800;
constexpr s16 CLIMB = 30;
constexpr s16 WING_PERIOD = 16;
// Used as masks on a random number, so they must be one less than a power of two.
constexpr s32 DIVE_HEIGHTS = 1023, CIRCLE_HEIGHTS = 511;

/// Up to `lastFrame` it goes so far down and ahead in so many frames.
struct TakeoffStep {
    // Frames of the clip, not of the game. Down and ahead are totals for the row, and a negative
    // ahead goes against its heading.
    s16 lastFrame, frames, down, ahead;
};
constexpr TakeoffStep _gDropOff[] = {{20, 21, 0, 0},   {23, 3, 45, 5},   {26, 3, 170, 47}, {30, 4, 105, 189},
                                     {35, 5, -60, 70}, {40, 5, -10, 50}, {50, 10, 0, 0}};
constexpr TakeoffStep _gPushOff[] = {{10, 11, 0, 0},   {17, 7, 0, -20},   {22, 5, 4, -276},
                                     {27, 5, 88, -97}, {32, 5, -48, -47}, {37, 5, 16, -26},
                                     {40, 3, -42, -7}, {45, 5, -19, -5},  {50, 5, 0, 0}};

// Once a battle is on or one bat is alert, distance no longer matters. A true result has already
// engaged the battle and made the sound, so callers must change their step or action on it, or
// both would repeat in each frame.
bool _notices(const Enemy* enemy, const GfxCoord& root) {
    const bool isAlarmed =
        gSceneCombatState.signals.parts.battlePhase || gSceneCombatState.actor03700Flags & BATS_ARE_ALERT;
    if (!isAlarmed && groundDistanceToHer(root) >= NOTICE_RANGE) {
        return false;
    }
    sceneEngageBattle();
    enemySound(enemy, BAT_SOUND_NOTICES, root);
    return true;
}

void _alert(BatWork& bat) {
    bat.become(BAT_CHASES);
    gSceneCombatState.actor03700Flags |= BATS_ARE_ALERT;
}

// --- From its perch

enum PerchStep : s16 { PERCH_RESTS, PERCH_WAITS, PERCH_TAKES_OFF };

void _takeOff(GfxCoord& root, BatWork& bat, std::span<const TakeoffStep> path) {
    const s16 frame = bat.rig.frame;
    const auto step =
        std::ranges::find_if(path, [frame](const TakeoffStep& row) { return frame <= row.lastFrame; });
    if (step != path.end()) {
        // Whole numbers only: 170 down in 3 frames makes 56 a frame, so 168 in all, and 4 in 5
        // frames makes none.
        const s32 ahead = step->ahead / step->frames;
        moveBy(root.coord, rsin(bat.gait.yaw) * ahead >> 12, step->down / step->frames,
               rcos(bat.gait.yaw) * ahead >> 12);
    }
    // The last row decides the end, so a path must reach to where its clip should give way to
    // flying.
    if (frame >= path.back().lastFrame) {
        bat.rig.clip = BAT_CLIP_FLY;
        _alert(bat);
    }
}

void _perched(const Enemy* enemy, GfxCoord& root, BatWork& bat, BatClip takesOff,
              std::span<const TakeoffStep> path) {
    switch (bat.step) {
    case PERCH_RESTS:
        if (_notices(enemy, root)) {
            // Set before the wait, so that other bats are alarmed while this one still sits on its
            // perch.
            gSceneCombatState.actor03700Flags |= BATS_ARE_ALERT;
            // Up to 63 frames, so that bats alarmed together don't leave their perches together.
            bat.timer = randomNext() & 63;
            bat.step = PERCH_WAITS;
        }
        return;
    case PERCH_WAITS:
        if (--bat.timer <= 0) {
            bat.step = PERCH_TAKES_OFF;
            bat.rig.clip = takesOff;
        }
        return;
    case PERCH_TAKES_OFF:
        return _takeOff(root, bat, path);
    }
}

} // namespace

// --- Replays count the random numbers: each is drawn only where it stands.

void batBeatWings(const Enemy* enemy, const GfxCoord& root, BatWork& bat) {
    if (++bat.wingTimer == WING_PERIOD) {
        bat.wingTimer = 0;
        enemySound(enemy, BAT_SOUND_WINGS, root);
    }
}

void batBob(GfxCoord& root, BatWork& bat, s32 strength, s32 period) {
    if (++bat.bobPhase > period) {
        bat.bobPhase = 0;
    }
    // Strength 1 at phase 4 reads entry 19, which is 50. With strength 0 and the period of 21 used
    // for hovering, the phase runs on into the higher wave. The limit keeps any sum within the
    // table.
    root.coord.t[1] += _gBob[std::min<size_t>(strength * BOB_FRAMES + bat.bobPhase, std::size(_gBob) - 1)];
}

// Moves it along its own side axis. The width is drawn only when a wave begins anew, so a changed
// `least` waits until then; 20 gives 20 to 83 units at the crest.
void batSway(GfxCoord& root, BatWork& bat, s32 least) {
    if (++bat.swayPhase >= static_cast<s32>(std::size(_gSway))) {
        bat.swayPhase = 0;
        bat.sway = static_cast<s16>((randomNext() & 63) + least);
    }
    const s32 aside = _gSway[bat.swayPhase] * bat.sway >> 12;
    root.coord.t[0] += root.coord.m[0][0] * aside >> 12;
    root.coord.t[2] += root.coord.m[2][0] * aside >> 12;
}

void batAimAtHer(BatWork& bat, s32 heights) {
    bat.target = playerActorPlace();
    // Heights grow downwards, so this aims above her: 800 to 1823 units with DIVE_HEIGHTS, up to
    // 1311 with CIRCLE_HEIGHTS.
    bat.target.vy -= (randomNext() & heights) + OVER_HER;
}

void batSetTurnRate(const Enemy* enemy, BatWork& bat) {
    // The row must be 0 to 7. A rate other than 0 also makes batFly steer at the target.
    bat.gait.turnRate = _gTurnRates[placementRow(enemy)];
}

s16 batDiveSpeed() {
    // Even speeds from 30 to 60. Never 0, which chase relies on when it divides by the speed.
    return static_cast<s16>(30 + 2 * (randomNext() & 15));
}

// Runs after the action, on the target, speed and turn rate it has left. Without a turn rate the
// bat keeps its heading, and without speed it doesn't climb or sink here either.
void batFly(GfxCoord& root, BatWork& bat) {
    CreatureGait& gait = bat.gait;
    if (gait.turnRate) {
        gait.targetYaw = yawTo(root, bat.target);
        turnToward(root, gait.yaw, gait.targetYaw, gait.turnRate);
    }
    if (gait.speed) {
        // A smaller height is higher up, so above its target the bat goes 30 down, and otherwise
        // 30 up. It therefore swings about that height instead of resting at it.
        stepGround(root, gait.speed, gait.previousPosition, root.coord.t[1] < bat.target.vy ? CLIMB : -CLIMB);
    }
    root.composeStamp = 0;
}

void batPerch(GfxCoord& root, BatWork& bat, BatAction where) {
    bat.become(where);
    if (where == BAT_HANGS) {
        bat.rig.clip = BAT_CLIP_HANG;
        root.coord.t[1] += 80;
    } else {
        bat.rig.clip = BAT_CLIP_CLING;
        // Along z of the room, whichever way the bat faces.
        root.coord.t[2] -= 85;
    }
}

// --- What it does

void wander(Enemy* enemy, Task* task, BatWork& bat) {
    enum Step : s16 { CHOOSES, FLIES };
    GfxCoord& root = rootOf(task);
    if (bat.step == CHOOSES) {
        bat.gait.speed = static_cast<s16>((randomNext() & 15) + 20);
        batSetTurnRate(enemy, bat);
        // Each draw has its own statement to fix the order: as arguments of a single call they
        // could be evaluated in any order.
        const s32 yaw = randomNext() & YAW_MASK;
        const s32 distance = randomNext() & 511;
        const s32 below = randomNext() & 511;
        bat.target = alongYaw(bat.home, yaw, distance);
        // Added, so it flies level with its home or up to 511 units below it, not above.
        bat.target.vy += below;
        bat.step = FLIES;
    } else if (groundDistanceTo(root, bat.target) < 120) {
        bat.step = CHOOSES;
    }
    batBob(root, bat, 0, 14);
    batSway(root, bat, 20);
    if (_notices(enemy, root)) {
        _alert(bat);
    }
    batBeatWings(enemy, root, bat);
}

void hang(Enemy* enemy, Task* task, BatWork& bat) {
    _perched(enemy, rootOf(task), bat, BAT_CLIP_DROP_OFF, _gDropOff);
}

void cling(Enemy* enemy, Task* task, BatWork& bat) {
    _perched(enemy, rootOf(task), bat, BAT_CLIP_PUSH_OFF, _gPushOff);
}

void chase(Enemy* enemy, Task* task, BatWork& bat) {
    enum Step : s16 { AIMS, DIVES };
    GfxCoord& root = rootOf(task);
    if (bat.step == AIMS) {
        batAimAtHer(bat, DIVE_HEIGHTS);
        // After a dive it stands still for one frame, as the flag is cleared at once, and then
        // creeps on at 5.
        bat.gait.speed = bat.hasDived ? 0 : 5;
        bat.hasDived = false;
        batSetTurnRate(enemy, bat);
        batSway(root, bat, 20);
        // Both yaws come from the last batFly, so it dives only after it has fully turned to the
        // target of the frame before.
        if (bat.gait.yaw == bat.gait.targetYaw) {
            bat.step = DIVES;
            bat.gait.speed = batDiveSpeed();
            // Just long enough to reach the target, which stays fixed during the dive: 1200 units
            // at speed 40 make 30 frames.
            bat.timer = static_cast<s16>(distanceTo(root, bat.target) / bat.gait.speed);
            bat.rig.setRate(static_cast<s8>((randomNext() & 3) + 17));
            enemySound(enemy, BAT_SOUND_DIVES, root);
        }
    } else {
        batSway(root, bat, 40);
        if (--bat.timer <= 0) {
            bat.step = AIMS;
            bat.hasDived = true;
        }
    }
    // Asked before the touch, so no other bat can latch on while one is leaving her.
    if (gSceneCombatState.actor03700Flags & BATS_KEEP_OFF) {
        bat.become(BAT_RETREATS);
    } else if (bat.touchesHer) {
        batLatch(task, bat);
    }
    batBob(root, bat, 0, 14);
    batBeatWings(enemy, root, bat);
}

void retreat(Enemy* enemy, Task* task, BatWork& bat) {
    GfxCoord& root = rootOf(task);
    CreatureGait& gait = bat.gait;
    switch (bat.step) {
    case RETREAT_BEGIN:
        bat.step = RETREAT_BACK;
        bat.timer = 30;
        bat.backTimer = _gBackFrames[randomNext() & 15];
        // Each hold ends in a retreat that begins here, so the next one counts its bites from 0.
        bat.bites = 0;
        bat.rig.setRate(static_cast<s8>((randomNext() & 3) + 10));
        break;
    case RETREAT_BACK:
        batAimAtHer(bat, DIVE_HEIGHTS);
        batSetTurnRate(enemy, bat);
        // Counted down before the test, so a draw of 10 backs off for 9 frames, or 450 units. For
        // the rest of the 30 frames it stays in place and sways.
        gait.speed = --bat.backTimer > 0 ? s16{-50} : s16{0};
        batSway(root, bat, 20);
        if (--bat.timer <= 0) {
            bat.step = RETREAT_CIRCLE;
        }
        break;
    case RETREAT_CIRCLE:
        batAimAtHer(bat, CIRCLE_HEIGHTS);
        batSetTurnRate(enemy, bat);
        gait.speed = 5;
        batSway(root, bat, 20);
        // Counts up from the 0 that RETREAT_BACK has left, so it circles for 91 frames before it
        // chases again.
        if (++bat.timer > 90) {
            bat.become(BAT_CHASES);
        }
        break;
    case RETREAT_DRIVEN_OFF:
        bat.timer = _gHoverFrames[randomNext() & 15];
        bat.backTimer = 15;
        // Keeps its heading while it hovers, instead of turning to her.
        gait.turnRate = 0;
        enemySound(enemy, BAT_SOUND_SQUEAKS, root);
        bat.step = RETREAT_HOVER;
        break;
    case RETREAT_HOVER:
        // From 15 down to 2 makes 14 frames at 125, so it is flung back about 1750 units and then
        // hangs there until the timer ends.
        gait.speed = bat.backTimer >= 2 ? s16{-125} : s16{0};
        bat.backTimer--;
        if (--bat.timer <= 0) {
            bat.become(BAT_CHASES);
        }
        batSway(root, bat, 80);
        break;
    }
    // Reads the step after the switch, so the frame that drives it off already uses the longer
    // period.
    batBob(root, bat, 0, bat.step == RETREAT_HOVER ? 21 : 14);
    batBeatWings(enemy, root, bat);
}

} // namespace actor_03700
