// Texts beside the game: a notice that goes by itself, and those that count a room's last minutes. They hold
// nobody, and give way to all other captions.
//
//     timedCaptionShow(22, 0, 60); // of the room's caption 22 the text with the key 0, for two seconds
#pragma once

#include "vantic/types.h"

struct Task;

/// Shows one text at a time, out of the room's first file.
void timedCaptionShow(s32 caption, s32 text, s32 frames);

/// A row of the room's: counts gGameSession->sceneClock down, in frames. Caption 16 says how many minutes
/// are left, caption 17 how many seconds, by their keys. The clock stands still while everybody does. The
/// argument is the line of the screen on which the texts end: CAP_CAPTION_DEFAULT_BOTTOM_BASELINE_Y.
void timedCaptionClockTask(Task* task);
