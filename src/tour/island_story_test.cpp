// The park island: from the observatory to the last lift of all, with Darro or after Tobrin's tour, and much
// later back with Yrel. Once with all scenes watched, once with all skipped.
#include "tour/island_chapter.h"

namespace {

// --- What has happened below

const StoryFlags REACHED =
    storyAfter(STORY_IN_SHELTER, {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                                  {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_B2_LABORATORY_DONE_WITH_DARRO},
                                  {GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 1},
                                  {GAME_FLAG_SHELTER_DARRO_PARTED, 1},
                                  {GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, 3},
                                  {GAME_FLAG_LABORATORY_CONSOLE_FIRST_USE, 1},
                                  {GAME_FLAG_B2_LABORATORY_DOOR_UNLOCKED, 1},
                                  {GAME_FLAG_B2_CORRIDOR_ELEVATOR_HALL_UNLOCKED, 1},
                                  {GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS, 1},
                                  {GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED, 1},
                                  {GAME_FLAG_B2_CORRIDOR_PLATFORM_USED, 1}});
// Built on REACHED, which therefore has to stay above it: constants like these are set up in the
// order in which they stand in the file. The entries given here are laid over those of REACHED.
const StoryFlags WITH_DARRO = storyAfter(REACHED, {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_OBSERVATORY},
                                                   {GAME_FLAG_SHELTER_DARRO_PROGRESS, 2},
                                                   {GAME_FLAG_TERMINAL_ROOM_DARRO_SCENE_SEEN, 1}});
// The other way to the same place: Tobrin was found at the water tank, and nothing is set for
// Darro beyond what REACHED says of him.
const StoryFlags AFTER_TOUR = storyAfter(
    REACHED, {{GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND, 1}, {GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 5}});

/// And on the island.
const StoryFlags ISLAND = {{GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_POWER_PLANT_2_CLEARED},
                           {GAME_FLAG_STORY_DIALOGUE_INDEX, 7},
                           {GAME_FLAG_COMPANION_1_SCHEDULE, 0},
                           {GAME_FLAG_OBSERVATORY_COMPANION_SCENE_SEEN, 1},
                           {GAME_FLAG_OBSERVATORY_LIGHT_SCENE_SEEN, 1},
                           {GAME_FLAG_OBSERVATORY_ROOM_SCENE_SEEN, 1},
                           {GAME_FLAG_SAVANNA_TO_PROMENADE_SCENE, 1},
                           {GAME_FLAG_SAVANNA_TO_SHRINE_SCENE, 1},
                           {GAME_FLAG_SHRINE_POWER_PLANT_1_UNLOCKED, 1},
                           {GAME_FLAG_POWER_PLANT_1_BATTLE_ENTERED, 1},
                           {GAME_FLAG_POWER_PLANT_1_LIFE_SUPPORT_DOWN, 1},
                           {GAME_FLAG_POWER_PLANT_1_CLEARED, 1},
                           {GAME_FLAG_NORTH_PROMENADE_FOREST_OPEN, 1},
                           {GAME_FLAG_FOREST_AMBUSH_SEEN, 1},
                           {GAME_FLAG_FOREST_TO_WOODLAND_SCENE, 1},
                           {GAME_FLAG_PYRAMID_DISC_STEPS, 4},
                           {GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED, 1},
                           {GAME_FLAG_SUBMARINE_TUNNEL_EVENT_SEEN, 1},
                           {GAME_FLAG_PAVILION_TO_SUBMARINE_TUNNEL_SCENE, 1},
                           {GAME_FLAG_POWER_PLANT_2_LIFE_SUPPORT_DOWN, 1},
                           {GAME_FLAG_POWER_PLANT_2_CLEARED, 1},
                           {GAME_FLAG_CONTROL_ROOM_RETURN_TAKEN, 1},
                           {GAME_FLAG_CONTROL_ROOM_GOLEM_SCENE_SEEN, 1},
                           {GAME_FLAG_B2_CORRIDOR_TO_LAB_SCENE, 1},
                           {GAME_FLAG_B2_CORRIDOR_TUNNEL_PLATFORM_CLOSED, 1},
                           {GAME_FLAG_MAP_MARK_B2_CORRIDOR_TUNNEL_PLATFORM, 2},
                           {GAME_FLAG_YREL_ACCESS_TUNNEL_ELEVATOR_ENABLED, 1},
                           {GAME_FLAG_YREL_ACCESS_TUNNEL_PART_0_DOWN, 1},
                           {GAME_FLAG_YREL_ACCESS_TUNNEL_PART_1_DOWN, 1}};

// Each test runs once for each way. The steps are the same, and the parameter decides which flags
// she starts with, which are expected in the end, and whether scenes are skipped.
class IslandStory : public IslandChapter, public testing::WithParamInterface<StoryWay> {
protected:
    // Both are set here because the steps read them as soon as the test plays. The two choices are
    // tied together, so two runs cover both ways as well as watching and skipping, but not all
    // four pairs.
    IslandStory() {
        way = GetParam();
        skips = way == WAY_WITH_TOBRIN;
    }

    const StoryFlags& before() const { return way == WAY_WITH_DARRO ? WITH_DARRO : AFTER_TOUR; }
    // Three layers, of which the later one wins. With Darro, his progress is 2 in before(), isn't
    // touched by ISLAND and becomes 3 in the last layer, while his schedule goes from
    // DARRO_OBSERVATORY to 0 in the second.
    StoryFlags after() const {
        const StoryFlags flags = storyAfter(before(), ISLAND);
        return way == WAY_WITH_DARRO ? storyAfter(flags, {{GAME_FLAG_SHELTER_DARRO_PROGRESS, 3},
                                                          {GAME_FLAG_OBSERVATORY_DARRO_TALK_COUNT, 1}})
                                     : storyAfter(flags, {{GAME_FLAG_B2_CORRIDOR_ACCESS_SCENE_SEEN, 1}});
    }
};

TEST_P(IslandStory, LeadsFromTheObservatoryToTheLastLift) {
    // The save gives her place and her things. Its story flags are thrown away below.
    ASSERT_TRUE(continueGame(way == WAY_WITH_DARRO ? "the observatory" : "the observatory: alone"));
    for (const auto& [flag, value] : storyFlags()) {
        gameFlagSetNibble(flag, 0); // those below are all that count here
    }
    // This has to come after the clearing, or the flags it sets would be lost again.
    storyGoOnFrom(before());
    playIsland();
    StoryFlags flags = storyFlags();
    for (const s32 strangers : {GAME_FLAG_FOREST_ROAMERS_LEFT, GAME_FLAG_FOREST_ROAMERS_VARIANT,
                                GAME_FLAG_FOREST_ROAMERS_KILLED, GAME_FLAG_WOODLAND_ROAMERS_LEFT,
                                GAME_FLAG_WOODLAND_ROAMERS_VARIANT, GAME_FLAG_WOODLAND_ROAMERS_KILLED}) {
        // How the roamers fare depends on how she gets through the woods, and the lists above
        // don't name them, so they are taken out before the comparison.
        flags.erase(strangers);
    }
    // All the flags are compared at once, not just those that the steps check. If a scene on the
    // way sets a new one, it has to be added to ISLAND, or to the last layer of after() if it
    // belongs to one way only.
    EXPECT_EQ(flags, after());
}

TEST_P(IslandStory, LeadsBackWithoutYrel) {
    // Here the flags of the save stay as they are. The steps check what changes, and no list is
    // compared in the end.
    ASSERT_TRUE(continueGame("the garden: Yrel"));
    hold(0, 30); // until her scene begins
    playWayBack();
}

INSTANTIATE_TEST_SUITE_P(All, IslandStory, testing::Values(WAY_WITH_DARRO, WAY_WITH_TOBRIN),
                         [](const testing::TestParamInfo<StoryWay>& way) {
                             // The name becomes the end of the test's own, so it must differ for
                             // each way and may hold no spaces.
                             return way.param == WAY_WITH_DARRO ? "WatchedWithDarro" : "SkippedWithTobrin";
                         });

} // namespace
