// What Darro says, as kesraSays() has it for her.
#pragma once

#include "discmake/content/texts/told_texts.h"

inline CaptionText darroSays(std::string_view text, u8 view = 0) {
    return spoken(CAPTION_DARRO, text, view);
}
/// With the first cue, and for so many frames at least.
inline CaptionText darroSaysOnCue(std::string_view text, u8 frames = 0, u8 view = 0) {
    return {.text = text, .speaker = CAPTION_DARRO, .cue = 1, .view = view, .minFrames = frames};
}
