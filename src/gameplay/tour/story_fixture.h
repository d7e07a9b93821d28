// What stories have in common that a test plays: their steps, and what they have come to.
#pragma once

#include "main/memory/gameflags.h"

#include <gtest/gtest.h>
#include <initializer_list>
#include <map>

template <typename Story> struct StoryStep {
    const char* name;
    void (Story::*play)();
};
/// One after the other, as far as the first that fails.
template <typename Story> void playStory(Story& story, std::initializer_list<StoryStep<Story>> steps) {
    for (const StoryStep<Story>& step : steps) {
        SCOPED_TRACE(step.name);
        (story.*step.play)();
        if (testing::Test::HasFatalFailure()) {
            return;
        }
    }
}

/// All flags that have a value, by their numbers.
using StoryFlags = std::map<s32, s32>;
inline StoryFlags storyFlags() {
    constexpr s32 FLAGS = 504;
    StoryFlags flags;
    for (s32 flag = 0; flag != FLAGS; flag++) {
        if (const s32 value = gameFlagGetNibble(flag)) {
            flags[flag] = value;
        }
    }
    return flags;
}

// The first chapter is played in three tests: each begins with what the one before has come to.
inline const StoryFlags STORY_ON_PLAZA = {{162, 3}, {163, 11}, {237, 1}, {262, 1}, {289, 1}, {293, 2}},
                        STORY_ON_FIRE_ESCAPE = {{0, 5},   {1, 5},   {2, 3},   {3, 1},   {6, 1},   {7, 1},
                                                {8, 3},   {9, 3},   {14, 4},  {16, 1},  {19, 1},  {31, 1},
                                                {33, 4},  {37, 1},  {38, 1},  {122, 1}, {163, 6}, {202, 1},
                                                {203, 2}, {204, 1}, {237, 1}, {262, 1}, {289, 1}, {293, 2},
                                                {341, 5}, {362, 1}};
inline void storyGoOnFrom(const StoryFlags& flags) {
    for (const auto& [number, value] : flags) {
        gameFlagSetNibble(number, value);
    }
}
