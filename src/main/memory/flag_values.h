// Several of the story's flags at once: what a scene leaves behind.
//
//     constexpr GameFlagValue AFTERWARDS[] = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER}, {...}};
//
//     gameFlagsSet(AFTERWARDS);
#pragma once

#include "main/memory/gameflags.h"

struct GameFlagValue {
    s32 flag, value;
};

template <s32 COUNT> void gameFlagsSet(const GameFlagValue (&values)[COUNT]) {
    for (const GameFlagValue& row : values) {
        gameFlagSetNibble(row.flag, row.value);
    }
}
