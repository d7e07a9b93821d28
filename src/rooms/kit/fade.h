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
};

/// Black from this frame on. One at a time: it takes the place of the last one.
void roomFadeStart(const RoomFade& fade, s32 holdFrames);
void roomFadeGoOn(); // the hold is over
void roomFadeEnd();
