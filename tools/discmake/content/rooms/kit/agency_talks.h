// What Tobrin and Kesra say in the agency's rooms.
#pragma once

#include "discmake/content/texts/told_texts.h"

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

} // namespace agency_talks
