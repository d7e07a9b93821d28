// The motel's telephone as it is played: a call, then she may save, and is back in the room.
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "tour/player_fixture.h"

namespace {

constexpr s32 VIEW_OF_BED = 3, VIEW_OF_TELEPHONE = 12;

class MotelPlayed : public PlayerTest {
protected:
    static s32 viewToSave() { return gMcSaveData[0].state.location.view; }
};

TEST_F(MotelPlayed, SheSavesAfterACall) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachMotelRoom6));
    goTo(900, 2500); // half way into the room a scene begins
    EXPECT_TRUE(holdUntil(0, [] { return !mayWalk(); }));
    EXPECT_TRUE(pressUntil(PAD_START, mayWalk));
    EXPECT_TRUE(goTo(100, 6700)) << "it leaves her in the bathroom";
    EXPECT_TRUE(goTo(-300, 6300));
    EXPECT_TRUE(goTo(-300, 4500));
    EXPECT_TRUE(goTo(350, 4500));
    EXPECT_TRUE(turnTo(0));
    press(PAD_CROSS);
    EXPECT_EQ(viewToSave(), VIEW_OF_TELEPHONE);

    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->uiOpen != 0; }));
    EXPECT_EQ(viewToSave(), VIEW_OF_BED) << "a saved game begins where she stands";
    EXPECT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
    EXPECT_EQ(gGameSession->location.view, VIEW_OF_BED);
}

} // namespace
