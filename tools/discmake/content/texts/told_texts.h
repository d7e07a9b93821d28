// What is said in a scene, and how the scene goes along with it.
#pragma once

#include "discmake/content/texts/caption_file.h"

#include <algorithm>
#include <string_view>
#include <vector>

inline CaptionText spoken(CaptionSpeaker speaker, std::string_view text, u8 view = 0) {
    return {.text = text, .speaker = speaker, .view = view};
}
/// Nobody says anything for so long.
inline CaptionText quiet(u8 frames, u8 view = 0) {
    return {.text = "", .view = view, .minFrames = frames};
}

/// Before its first pause the script does what belongs to the first text. It goes on with each further one,
/// and when the last one is read.
inline std::vector<CaptionText> told(std::vector<CaptionText> texts) {
    texts.push_back({.text = ""});
    for (size_t i = 1; i != texts.size(); i++) {
        texts[i].cue = std::max(texts[i].cue, u8{1});
    }
    return texts;
}
