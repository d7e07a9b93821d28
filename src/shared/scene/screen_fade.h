// Fades that a scene's own tasks lay over the picture:
//
//     screenFadeStart(screenFadeOutTask, 16); // dark in 16 frames
//     scriptFade<screenFadeInTask>(8),        // in a script
//
// One that keeps the picture dark by itself is roomFadeStart().
#pragma once

#include "gameplay/scripts/script_rows.h"

/// `step` is that of a frame, out of 256. Tasks of modes that own the screen may call it, too.
Task* screenFadeStart(TaskFunc fade, s32 step);
template <TaskFunc FADE> constexpr EvsCommand scriptFade(s32 step) {
    return scriptRun([](s32 given) { screenFadeStart(FADE, given); }, step);
}

/// Ends just short of black: the scene has to keep it dark then.
void screenFadeOutTask(Task* task);
void screenFadeInTask(Task* task);

/// Fades out, then switches the display off.
void screenFadeOutAndOffTask(Task* task);
/// Switches the display on under three frames of black, then fades in.
void screenFadeInFromOffTask(Task* task);
/// As screenFadeInFromOffTask(), without that black: the display is on when the picture has begun to clear.
void screenFadeInAndOnTask(Task* task);
