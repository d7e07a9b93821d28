// How a suckler comes in a scene: it leaps down from a wall, slides on, turns over and stands.
#include "main/models/gfx.h"
#include "shared/actor/contact.h"
#include "shared/actor/joints.h"
#include "shared/creatures/suckler/suckler.h"

#include <algorithm>
#include <iterator>

namespace suckler {

namespace {

constexpr s32 HALF_TURN = 2048;
constexpr s16 WAITING_RATE = 32, HURRIED_RATE = 64;
constexpr s32 CLIP_FRAMES_MAX = 256;

constexpr struct {
    s16 timer, fallSpeed;
    s16 turnedOver; // frames after it has landed
} _gPlaces[] = {{-10, 180, 37}, {0, 190, 30}, {60, 70, 30}};

void _leap(GfxCoord& root, const SucklerWork& suckler, const SucklerDropIn& how) {
    const s32 frame = suckler.timer, falling = frame - 40;
    if (how.place != SUCKLER_ABOVE_FLOOR && frame >= 19 && frame < 50) {
        stepForward(root, frame < 40 ? 10 : 22);
    }
    if (falling >= 0) {
        const s32 speed = _gPlaces[how.place].fallSpeed;
        root.coord.t[1] += frame % 5 >= 2 ? speed + (falling >> 1) : speed - (falling >> 2);
        root.coord.t[1] = std::min(root.coord.t[1], 1);
    }
}

/// Over its own length, with its legs in the air for a moment.
void _tumble(GfxCoord& root, GfxCoord& trunk, s32 frame, SucklerDropPlace place) {
    constexpr s32 STUMBLES[] = {15, 16, 18, 19, 20, 22, 24};
    const bool isLeft = place == SUCKLER_ON_LEFT_WALL;
    const bool stumbles = isLeft && std::ranges::find(STUMBLES, frame) != std::end(STUMBLES);
    root.coord.t[0] += stumbles ? 29 : -29;
    root.coord.t[1] = std::min(root.coord.t[1] + 11, 1);
    gfxRotMatrixX(&trunk.coord, -HALF_TURN, 0);
    gfxRotMatrixZ(&trunk.coord, isLeft ? (stumbles ? -1215 : -1105) + frame * 85 : frame * 120 - 1560, 0);
}

/// False when it has turned over.
bool _land(Task* task, const SucklerWork& suckler, const SucklerDropIn& how) {
    GfxCoord& root = rootOf(task);
    GfxCoord& trunk = partOf(task, SUCKLER_TRUNK);
    const s32 frame = suckler.timer;
    if (frame >= _gPlaces[how.place].turnedOver) {
        root.coord.t[1] = 0;
        sucklerFace(root, headingOf(root.coord) + HALF_TURN);
        return false;
    }
    if (frame <= 10) {
        stepForward(root, 35);
    }
    if (frame >= 14) {
        _tumble(root, trunk, frame, how.place);
    } else if (frame >= 5) {
        root.coord.t[1] -= 20;
        gfxRotMatrixX(&trunk.coord, 816 - frame * 204, 0);
    }
    trunk.composeStamp = 0;
    return true;
}

} // namespace

void sucklerBeginDropIn(SucklerWork& suckler, const SucklerDropIn& how) {
    suckler.timer = _gPlaces[how.place].timer;
    if (how.place == SUCKLER_ABOVE_FLOOR) { // it is in the air already
        suckler.rate = HURRIED_RATE;
        sucklerPlay(suckler, how.leap);
        for (s32 frame = 0; frame < CLIP_FRAMES_MAX && !suckler.hasEnded(); frame++) {
            sucklerAnimate(suckler);
        }
    }
}

bool sucklerDropsIn(Task* task, SucklerWork& suckler, const SucklerDropIn& how) {
    GfxCoord& root = rootOf(task);
    if (suckler.timer == 0 && suckler.clips.clip == SUCKLER_WALK) {
        sucklerPlay(suckler, how.leap);
    }
    const bool waits = suckler.clips.clip == SUCKLER_WALK;
    suckler.rate = waits ? WAITING_RATE : s16{ANIMATION_RATE_ONE};
    sucklerAnimate(suckler);
    if (suckler.clips.clip == how.leap) {
        _leap(root, suckler, how);
        if (root.coord.t[1] > 0) {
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
