// Dunmo by night: she may leave him without an answer, gets the lobby's key, even if she skips his story, and
// may use his telephone.
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class DunmoByNight : public Reader, public testing::WithParamInterface<bool> {
protected:
    void use(s32 x, s32 z, s32 yaw) {
        ASSERT_TRUE(goTo(x, z));
        ASSERT_TRUE(turnTo(yaw));
        press(PAD_CROSS);
    }
    // Takes the place in the list of choices, not the key behind it: 0 presses right not at all, 3
    // presses it three times. The pauses give his line and the list time to appear.
    void ask(s32 answer) {
        use(4050, -1350, 1250);
        hold(0, 30);
        press(PAD_CROSS); // she has called him
        hold(0, 60);
        for (s32 i = 0; i != answer; i++) {
            press(PAD_RIGHT);
        }
        press(PAD_CROSS);
        hold(0, 30);
    }
};

TEST_P(DunmoByNight, GivesHerTheKey) {
    enum { STORY, TRADE, DARRO, NOTHING };
    // The whole course runs twice, once listening and once skipping, and must give the same
    // results.
    skips = GetParam();
    startProgramWithBothDiscs();
    newGame();
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT);
    objectiveSet(OBJECTIVE_WATER_HOLE_DARRO_PARTED);
    enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachTrailerCoach, {.view = 3}));
    EXPECT_EQ(objectiveNow(), OBJECTIVE_NIGHT_TRAILER_COACH_AGAIN);
    // Declining starts no script, so this checks that _answer() itself releases her and brings the
    // HUD back.
    ask(NOTHING);
    EXPECT_TRUE(mayWalk());
    EXPECT_FALSE(gGameSession->hideHud);

    ask(STORY);
    EXPECT_FALSE(mayWalk());
    // The key must come in both runs. When she skips, it depends on the caption that the skip
    // script still plays.
    ASSERT_TRUE(goOnUntil([] { return inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_LOBBY_KEY); }));
    EXPECT_TRUE(goOnUntil(mayWalk));
    EXPECT_FALSE(gGameSession->hideHud);
    constexpr u8 VIEW_AFTER_TALKS = 3;
    // The story has been told by now, so STORY leads to the repeat. Both scripts must return to
    // view 3.
    for (const s32 question : {STORY, DARRO}) {
        ask(question); // he tells it again, if shorter
        EXPECT_TRUE(goOnUntil(mayWalk));
        EXPECT_EQ(gMcSaveData[0].state.location.view, VIEW_AFTER_TALKS) << question;
    }

    constexpr u8 VIEW_CALL = 8;
    use(500, -766, FACING_WEST);
    // The call has begun once its own view, 8, is set; then the save menu must open and close
    // again.
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return gMcSaveData[0].state.location.view == VIEW_CALL; }));
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->uiOpen != 0; }));
    EXPECT_TRUE(pressUntil(PAD_CIRCLE, mayWalk)); // she doesn't save
}
INSTANTIATE_TEST_SUITE_P(All, DunmoByNight, testing::Bool(),
                         [](const auto& skips) { return skips.param ? "SheSkips" : "SheListens"; });

} // namespace
