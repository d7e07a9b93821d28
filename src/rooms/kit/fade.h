// Black over the room's whole picture, for scenes that keep it longer than a script's own fades do:
//
//     constexpr RoomFade _gFromBlack = {.from = 255, .to = 0, .step = 8};
//
//     roomFadeStart(_gFromBlack, 900); // until roomFadeGoOn(), or for 900 frames
#pragma once

#include "main/tasks/task_types.h"

struct RoomFade {
    s16 from, to; // 255 is black
    s16 step;     // in a frame
    s16 frames;   // in place of the step: how many it takes
};

/// The record has to outlive the fade. `from` is seen from this frame on. One at a time: it takes the place
/// of the last one. One that ends dark stays until roomFadeEnd().
void roomFadeStart(const RoomFade& fade, s32 holdFrames);
void roomFadeGoOn(); // the hold is over
void roomFadeEnd();
