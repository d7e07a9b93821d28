/*
 * Drives the key item menu through the pad, from a new game, and checks when the map counts as
 * opened. Reading the first item leaves the answer at 0 and reading the map makes it 1. Opening
 * the menu again with `retainSelection` keeps that answer, and opening it without clears it.
 */
#include "stages/meridane/stage_key_items.h"

#include "main/tasks/session.h"
#include "tour/player_fixture.h"

namespace {

class KeyItemMenu : public PlayerTest {
protected:
    KeyItemMenu() {
        startProgram();
        newGame();
    }
    void open(s32 retains) {
        EXPECT_EQ(meridaneStageOpenKeyItemMenu(0, retains), 1);
        ASSERT_TRUE(holdUntil(0, [] { return gGameSession->uiOpen != 0; }));
        hold(0, 20);
    }
    // Also waits until she may walk, so that the next opening starts from ordinary play.
    bool close() {
        return pressUntil(PAD_CIRCLE, [] { return !gGameSession->uiOpen; }) && holdUntil(0, mayWalk);
    }
};

TEST_F(KeyItemMenu, RemembersWhetherSheHasOpenedTheMap) {
    open(0);
    press(PAD_CROSS);
    hold(0, 30);
    press(PAD_CIRCLE); // the first one's page
    hold(0, 30);
    EXPECT_TRUE(gGameSession->uiOpen);
    ASSERT_TRUE(close());
    EXPECT_EQ(meridaneStageWasSaltreachMapSelected(), 0);

    open(0);
    press(PAD_UP); // from the first to the last
    press(PAD_CROSS);
    hold(0, 30);
    ASSERT_TRUE(close());
    EXPECT_EQ(meridaneStageWasSaltreachMapSelected(), 1);
    open(1);
    ASSERT_TRUE(close());
    EXPECT_EQ(meridaneStageWasSaltreachMapSelected(), 1) << "it is kept";
    open(0);
    ASSERT_TRUE(close());
    EXPECT_EQ(meridaneStageWasSaltreachMapSelected(), 0);
}

} // namespace
