// A colour over the room's whole picture, for scenes that keep it longer than a script's own fades do:
//
//     constexpr RoomFade _gFromBlack = {.from = 255, .to = 0, .step = 8};
//     constexpr RoomFade _gToRed = {.from = 0, .to = {80, 0, 0}, .step = 10, .isLight = true};
//
//     roomFadeStart(_gFromBlack, 900); // until roomFadeGoOn(), or for 900 frames
#pragma once

#include "main/tasks/task_types.h"

/// A number is a grey.
struct FadeColor {
    s16 red, green, blue;

    constexpr FadeColor(s16 shade = 0) : red(shade), green(shade), blue(shade) {}
    constexpr FadeColor(s16 r, s16 g, s16 b) : red(r), green(g), blue(b) {}
    constexpr bool operator==(const FadeColor&) const = default;
};

struct RoomFade {
    FadeColor from, to; // 255 is black, with `isLight` white
    s16 step;           // in a frame
    s16 frames;         // in place of the step: how many it takes
    bool isLight;       // is added to the picture, else taken from it
};

/// The record has to outlive the fade. `from` is seen from this frame on. One at a time: it takes the place
/// of the last one. One that doesn't end at 0 stays until roomFadeEnd().
void roomFadeStart(const RoomFade& fade, s32 holdFrames);
void roomFadeGoOn(); // the hold is over
void roomFadeEnd();
/// It has come to its last colour, or there is none.
bool roomFadeIsOver();
