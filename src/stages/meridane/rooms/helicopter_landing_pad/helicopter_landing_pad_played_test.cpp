// The landing pad as it is played: the stairs, the scenes round the fight, and the way home.
#include "gameplay/items/item_inventory.h"
#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/helicopter_landing_pad/landing_pad_fixture.h"

namespace {

using namespace landing_pad;

constexpr s32 NORTH = 0, STAIRS_X = -4000;

// The parameter says whether the scenes are skipped, so each test is run both ways and must come
// to the same end. The constructor leaves a new game standing on the pad, in view 2.
class LandingPadPlayed : public LandingPadPlayer, public testing::WithParamInterface<bool> {
protected:
    LandingPadPlayed() {
        skips = GetParam();
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 2}));
    }

    /// The drive has so much to do that the file for her departure comes late.
    void readElsewhere(s32 frames) {
        constexpr FsFileLoadKey KEY = {.fileGroup = 51};
        constexpr CdCmdFileLoadArgs ARGS = {.fileIdHundreds = 10};
        for (; frames > 0; frames--) {
            // A new load is queued only once the last is done, so the drive stays busy without its
            // queue filling up.
            if (cdCmdIsIdle()) {
                cdCmdEnqueue(CD_CMD_LOAD_FILE, &KEY, &ARGS);
            }
            hold(0);
        }
    }
};

} // namespace

TEST_P(LandingPadPlayed, SheMeetsOstraneRefusesAFlightAndTakesTheNext) {
    ASSERT_NO_FATAL_FAILURE(meetOstrane());
    EXPECT_EQ(gSceneCombatState.battleRefs, 1) << "only he keeps it going";
    ASSERT_NO_FATAL_FAILURE(shootOstrane());
    EXPECT_EQ(objectiveNow(), OBJECTIVE_MERIDANE_OSTRANE_DEFEATED);
    // These two bits and the low health are set only to be undone: the checks at the end show that
    // the way home clears the bits and heals her.
    inventorySetCollectedBit(257);
    inventorySetCollectedBit(258);
    gPlayerStatus.hp = 7;

    ASSERT_NO_FATAL_FAILURE(goToLift());
    // Refusing must leave the phase as it was, so that the offer can still be accepted afterwards.
    answer(false);
    ASSERT_TRUE(goOnUntil(mayWalk));
    EXPECT_EQ(gPhase, FIGHT_IS_OVER);
    answer(true);
    // Only the watched run is held up, for 600 frames; the skipped one goes straight on.
    readElsewhere(skips ? 0 : 600);
    ASSERT_TRUE(holdUntil(0, [] { return gPhase == IS_FETCHED; }));
    ASSERT_TRUE(goOnUntil([] { return isAt(area::BrinR18); }));
    EXPECT_EQ(gPlayerStatus.hp, gPlayerStatus.hpMax);
    EXPECT_FALSE(inventoryHasCollectedBit(257) || inventoryHasCollectedBit(258));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 7);
    EXPECT_EQ(gDisplayState.shakeY, 0);
    EXPECT_FALSE(sceneIsBattleActive());
}
TEST_P(LandingPadPlayed, TheStairsLeadBackDown) {
    ASSERT_TRUE(goTo(STAIRS_X, -6250));
    ASSERT_TRUE(turnTo(NORTH));
    press(PAD_CROSS);
    ASSERT_TRUE(holdUntil(0, [] { return isIn(area::MeridaneFireEscape) && mayWalk(); }));
    EXPECT_NEAR(place()[0], 3550, 100) << "by the door below";
}
/// However he goes.
TEST_P(LandingPadPlayed, TheBattleEndsWithoutHim) {
    ASSERT_NO_FATAL_FAILURE(meetOstrane());
    // Ends his task without a shot, so the battle has to close through the path in which no
    // Ostrane is found.
    taskCallExit(sceneFindPlacedActor(OSTRANE));
    ASSERT_TRUE(goOnUntil([] { return gPhase == FIGHT_IS_OVER && !evsIsScriptRunning() && mayWalk(); }));
    EXPECT_FALSE(sceneIsBattleActive());
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
}
TEST_P(LandingPadPlayed, SheDoesntWinWhenBothFall) {
    ASSERT_NO_FATAL_FAILURE(meetOstrane());
    // Both are gone before another frame runs. Her death has to win: the phase stays in the fight,
    // and no ending script starts.
    taskCallExit(sceneFindPlacedActor(OSTRANE));
    gPlayerStatus.hp = 0;
    EXPECT_TRUE(holdUntil(0, [] { return gGameSession->deathVariant != 0; }));
    EXPECT_EQ(gPhase, FIGHT_IS_ON);
    EXPECT_FALSE(evsIsScriptRunning());
}
// testing::Bool() gives false and true; the names tell the two runs apart in the results.
INSTANTIATE_TEST_SUITE_P(All, LandingPadPlayed, testing::Bool(),
                         [](const testing::TestParamInfo<bool>& skips) {
                             return skips.param ? "Skipped" : "Watched";
                         });
