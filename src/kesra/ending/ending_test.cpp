/*
 * Plays one won game from its credits to the first room of the next. The credits have to show a
 * picture and text at once, then Start leads to the panels and the save dialog, which are
 * confirmed until the game asks for a restart. The save data and the player's status are then
 * emptied before the load dialog runs, so the last checks look at what loading brought back.
 */
#include "kesra/ending/ending_fixture.h"

#include "gameplay/items/item_ids.h"
#include "kesra/ending/credits.h"
#include "main/flow/gameflow.h"
#include "main/frame/display.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"

#include <algorithm>

namespace {

class Ending : public EndingTest {
protected:
    // Each press is followed by up to 20 frames, fewer once the condition is met. It has to be met
    // after 99 presses at the latest, as a count of 100 means failure.
    template <typename Condition> bool pressUntil(Condition isMet) {
        s32 presses = 0;
        for (; !isMet() && presses != 100; presses++) {
            press(PAD_CROSS);
            runUntil(isMet, 20);
        }
        return presses != 100;
    }
    /// Whether something is seen in that part of a 640 x 480 picture.
    static bool isLit(s32 left, s32 top, s32 width, s32 height) {
        const std::vector<u16> picture = shown();
        for (s32 y = top; y != top + height; y++) {
            const u16* const row = &picture[static_cast<size_t>(y * 640 + left)];
            // Bit 15 is no part of the colour, so a pixel of 0x8000 still counts as black.
            if (std::any_of(row, row + width, [](u16 pixel) { return (pixel & 0x7FFF) != 0; })) {
                return true;
            }
        }
        return false;
    }
};

} // namespace

TEST_F(Ending, AWonGameRollsTheCreditsIsSavedAndBeginsAnew) {
    startGame();
    gPlayerStatus.bp = 5000;
    gPlayerStatus.exp = 70000;
    win();
    EXPECT_TRUE(runUntil([] { return gCdCmdQueue.sceneAudioStarted != 0; })) << "the music";
    EXPECT_TRUE(runUntil([] { return _gEndingCreditsPicturePhase == credits::ENDING_PICTURE_CROSS_FADING; }));
    run(credits::ENDING_PICTURE_CROSS_FADE_FRAMES);
    EXPECT_TRUE(isLit(100, 150, 100, 100)) << "a picture";
    EXPECT_TRUE(isLit(320, 0, 300, 480)) << "text";

    press(PAD_START);
    EXPECT_TRUE(runUntil([] { return gGameSession->uiOpen != 0; }));
    EXPECT_EQ(gDisplayState.height, 240);
    // Through all panels, and "Yes" to each question of the save dialog.
    EXPECT_TRUE(pressUntil([] { return gDisplayState.gameMode == DISPLAY_GAME_RESTART; }));
    run();
    taskResetDefaultList(); // what leads to the title

    gMcSaveData[0] = {};
    gPlayerStatus = {};
    spawn(gameFlowLoadDialogTask);
    EXPECT_TRUE(pressUntil([] { return gDisplayState.displayOwner != 0; })) << "how the next game is to be";
    EXPECT_NE(gGameSession->location.area, 0) << "she is asked that in its first room";
    const McSaveState& next = gMcSaveData[0].state;
    EXPECT_EQ(next.clearCount, 1);
    EXPECT_EQ(gPlayerStatus.exp, 70000);
    EXPECT_GE(gPlayerStatus.bp, 5000);
    EXPECT_EQ(next.itemRows[0].itemId, INVENTORY_ITEM_LEATHER_JACKET);
    EXPECT_EQ(next.itemRows[1].itemId, INVENTORY_ITEM_TONFA_BATON) << "a new game's things";
}
