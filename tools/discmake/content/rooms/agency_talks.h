// What Tobrin and Kesra say in the agency's rooms, and how a scene goes along with it.
#pragma once

#include "discmake/content/texts/caption_file.h"

#include <string_view>
#include <vector>

namespace agency_talks {

using Texts = std::vector<CaptionText>;

inline CaptionText tobrin(std::string_view text) {
    return {.text = text, .speaker = CAPTION_TOBRIN};
}
inline CaptionText kesra(std::string_view text) {
    return {.text = text, .speaker = CAPTION_KESRA};
}

/// The scene goes on with each text but the first, and when the last one is read.
inline Texts told(Texts texts) {
    texts.push_back({.text = ""});
    for (size_t i = 1; i != texts.size(); i++) {
        texts[i].cue = 1;
    }
    return texts;
}

} // namespace agency_talks
