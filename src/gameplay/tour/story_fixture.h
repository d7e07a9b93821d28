// What stories have in common that a test plays: their steps, and what they have come to.
#pragma once

#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"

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

/// All flags that have a value. The objective is one, though it takes two.
using StoryFlags = std::map<s32, s32>;
inline StoryFlags storyFlags() {
    constexpr s32 FLAGS = 504;
    StoryFlags flags;
    for (s32 flag = 0; flag != FLAGS; flag++) {
        if (const s32 value = gameFlagGetNibble(flag)) {
            flags[flag] = value;
        }
    }
    flags.erase(GAME_FLAG_CURRENT_OBJECTIVE + 1);
    flags[GAME_FLAG_CURRENT_OBJECTIVE] = gameFlagGetPackedByte(GAME_FLAG_CURRENT_OBJECTIVE);
    return flags;
}

// The first chapter is played in three tests: each begins with what the one before has come to.
inline const StoryFlags STORY_ON_PLAZA = {
    {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_BRIN_SHOOTING_GALLERY_BRIEFED},
    {GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 1},
    {GAME_FLAG_BRIN_SHOOTING_GALLERY_CONTROL_ROOM_SCENE_SEEN, 1},
    {GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN, 1},
    {GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST, 2}};
inline const StoryFlags STORY_ON_FIRE_ESCAPE = {
    {GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 5},
    {GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 5},
    {GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 3},
    {GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 1},
    {GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT, 1},
    {GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, 1},
    {GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, 3},
    {GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 3},
    {GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE, 4},
    {GAME_FLAG_MERIDANE_BRIDGE_FIRE_ESCAPE_DOOR_SCENE_SEEN, 1},
    {GAME_FLAG_MERIDANE_FOUNTAIN_ROAD_PASSED, 1},
    {GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN, 1},
    {GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 4},
    {GAME_FLAG_MERIDANE_OBSERVATORY_FORKED_ROAD_RIDE_SEEN, 1},
    {GAME_FLAG_MERIDANE_PATIO_AMBUSH_SEEN, 1},
    {GAME_FLAG_STORY_CHAPTER, CHAPTER_TOWER},
    {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_MERIDANE_SANCTUARY_ENTERED},
    {GAME_FLAG_MERIDANE_OBSERVATORY_BAT_AMBUSH_SEEN, 1},
    {GAME_FLAG_MERIDANE_ROOF_GARDEN_ENEMY_DROP_STATE, 2},
    {GAME_FLAG_MERIDANE_FORKED_ROAD_AMBUSH_SEEN, 1},
    {GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 1},
    {GAME_FLAG_BRIN_SHOOTING_GALLERY_CONTROL_ROOM_SCENE_SEEN, 1},
    {GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN, 1},
    {GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST, 2},
    {GAME_FLAG_STORY_DIALOGUE_INDEX, 5},
    {GAME_FLAG_MERIDANE_FIRE_ESCAPE_TELEPHONE_INSPECTED, 1}};
inline void storyGoOnFrom(const StoryFlags& flags) {
    for (const auto& [number, value] : flags) {
        (number == GAME_FLAG_CURRENT_OBJECTIVE ? gameFlagSetPackedByte : gameFlagSetNibble)(number, value);
    }
}
