// How a suckler comes in a scene: it leaps down from a wall, slides on, turns over and stands.
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "shared/creatures/suckler/suckler.h"
#include "shared/kit/joints.h"
#include "shared/moves/contact.h"

#include <algorithm>
#include <iterator>

namespace suckler {

namespace {

constexpr s16 WAITING_RATE = 32, HURRIED_RATE = 64;
// Bounds the loop in sucklerBeginDropIn should the clip never report its end.
constexpr s32 CLIP_FRAMES_MAX = 256;

constexpr struct {
    // The timer starts here. At -10 it goes through ten calls in SUCKLER_WALK before it leaps; at
    // 0 it leaps in the first call.
    s16 timer, fallSpeed;
    s16 turnedOver; // frames after it has landed
} _gPlaces[] = {{-10, 180, 37}, {0, 190, 30}, {60, 70, 30}};

/// Over its own length, with its legs in the air for a moment.
void _tumble(GfxCoord& root, GfxCoord& trunk, s32 frame, SucklerDropPlace place) {
    const SucklerRoll roll = sucklerRoll(frame, place == SUCKLER_ON_LEFT_WALL);
    root.coord.t[0] += roll.aside;
    // Sinks by 11 a frame from the height that _land has lifted it to, and stops at 1.
    root.coord.t[1] = std::min(root.coord.t[1] + 11, 1);
    gfxRotMatrixX(&trunk.coord, -HALF_TURN, 0);
    gfxRotMatrixZ(&trunk.coord, roll.angle, 0);
}

/// False when it has turned over.
bool _land(Task* task, const SucklerWork& suckler, const SucklerDropIn& how) {
    // Runs after sucklerAnimate, so that the turns given to the trunk here replace those of the
    // clip.
    GfxCoord& root = rootOf(task);
    GfxCoord& trunk = partOf(task, SUCKLER_TRUNK);
    const s32 frame = suckler.timer;
    if (frame >= _gPlaces[how.place].turnedOver) {
        root.coord.t[1] = 0;
        faceYaw(root, headingOf(root.coord) + HALF_TURN);
        return false;
    }
    if (frame <= 10) {
        stepForward(root, 35);
    }
    if (frame >= 14) {
        _tumble(root, trunk, frame, how.place);
    } else if (frame >= 5) {
        // Frames 5 to 13 lift it by 9 * 20 = 180.
        root.coord.t[1] -= 20;
        // Pitches from -204 at frame 5 to -1836 at frame 13. The next step would be -2040, so the
        // half turn in _tumble follows without a jump.
        gfxRotMatrixX(&trunk.coord, 816 - frame * 204, 0);
    }
    trunk.composeStamp = 0;
    return true;
}

} // namespace

void sucklerFall(GfxCoord& root, s32 frame, s32 speed, bool isFromWall) {
    constexpr s32 PUSHES_OFF = 19, HAS_FLOWN = 50;
    if (isFromWall && frame >= PUSHES_OFF && frame < HAS_FLOWN) {
        stepForward(root, frame < SUCKLER_FALLS ? 10 : 22);
    }
    if (const s32 falling = frame - SUCKLER_FALLS; falling >= 0) {
        // Falls unevenly: with a speed of 180 and 20 frames of falling, three frames out of five
        // drop 190 and the other two 175.
        root.coord.t[1] += frame % 5 >= 2 ? speed + (falling >> 1) : speed - (falling >> 2);
        // Stops at 1 and not at 0, because the caller takes a height above 0 as the landing.
        root.coord.t[1] = std::min(root.coord.t[1], 1);
    }
}

// The angle comes close to a half turn of 2048 when _land ends: 120 a frame gives 2040 at frame
// 30, the struggling 85 a frame gives 2040 at frame 37. A jerk back is 110 behind: 60 at frame 15
// instead of 170.
SucklerRoll sucklerRoll(s32 frame, bool struggles) {
    constexpr s32 JERKS_BACK[] = {15, 16, 18, 19, 20, 22, 24};
    if (!struggles) {
        return {.aside = -29, .angle = frame * 120 - 1560};
    }
    const bool isBack = std::ranges::find(JERKS_BACK, frame) != std::end(JERKS_BACK);
    return {.aside = isBack ? 29 : -29, .angle = frame * 85 - (isBack ? 1215 : 1105)};
}

void sucklerBeginDropIn(SucklerWork& suckler, const SucklerDropIn& how) {
    suckler.timer = _gPlaces[how.place].timer;
    if (how.place == SUCKLER_ABOVE_FLOOR) { // it is in the air already
        suckler.rate = HURRIED_RATE;
        sucklerPlay(suckler, how.leap);
        // Plays the whole leap within this one call, so that it begins in the pose of the clip's
        // end.
        for (s32 frame = 0; frame < CLIP_FRAMES_MAX && !suckler.hasEnded(); frame++) {
            sucklerAnimate(suckler);
        }
    }
}

// Call once a frame after sucklerBeginDropIn, until it returns true.
bool sucklerDropsIn(Task* task, SucklerWork& suckler, const SucklerDropIn& how) {
    GfxCoord& root = rootOf(task);
    if (suckler.timer == 0 && suckler.clips.clip == SUCKLER_WALK) {
        sucklerPlay(suckler, how.leap);
    }
    const bool waits = suckler.clips.clip == SUCKLER_WALK;
    suckler.rate = waits ? WAITING_RATE : s16{ANIMATION_RATE_ONE};
    sucklerAnimate(suckler);
    if (suckler.clips.clip == how.leap) {
        sucklerFall(root, suckler.timer, _gPlaces[how.place].fallSpeed, how.place != SUCKLER_ABOVE_FLOOR);
        if (root.coord.t[1] > 0) {
            // The increment below makes 1 the first frame that _land sees.
            suckler.timer = 0;
            sucklerPlay(suckler, how.land);
        }
    } else if (suckler.clips.clip == how.land && !_land(task, suckler, how)) {
        return true;
    }
    suckler.timer++;
    root.composeStamp = 0;
    return false;
}

} // namespace suckler
