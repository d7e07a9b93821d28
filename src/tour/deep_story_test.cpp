// The sixth basement by itself: watched and skipped, and by both ways through the story.
#include "gameplay/items/placed_objects.h"
#include "main/memory/place_in.h"
#include "stages/shelter/memo.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/deep_chapter.h"

namespace {

class DeepStory : public DeepChapter, public testing::WithParamInterface<std::tuple<bool, s32>> {
protected:
    DeepStory() {
        s32 flagOfWay = 0;
        std::tie(skips, flagOfWay) = GetParam();
        EXPECT_TRUE(continueGame("Yrel's lift"));
        storyGoOnFrom({{flagOfWay, 1}, {GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND}});
    }
};

TEST_P(DeepStory, LeadsFromYrelsLiftToTheGarden) {
    play();
    // Tobrin has left something at the telephone from which he has heard her.
    enter(placeIn(STAGE_SHELTER, area::ShelterR47, {.view = 2}));
    EXPECT_EQ(areaGetCurrentObjectState(THING_TOBRINS_MEMO) == AREA_OBJECT_PRESENT,
              flag(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND) != 0);
}
INSTANTIATE_TEST_SUITE_P(All, DeepStory,
                         testing::Combine(testing::Bool(),
                                          testing::Values(GAME_FLAG_TERMINAL_ROOM_DARRO_SCENE_SEEN,
                                                          GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND)));

} // namespace
