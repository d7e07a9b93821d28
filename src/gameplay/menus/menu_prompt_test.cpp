/*
 * Drives the prompt and its screens with button presses and reads the text drawn. The tests cover
 * changing to another screen and back, an answer without a screen behind it, and the ways of
 * closing the menu.
 */
#include "gameplay/menus/menu_prompt.h"

#include "gameplay/menus/menu_fixture.h"

namespace {

class MenuPrompt : public MenuTest {
protected:
    static constexpr s32 CHANGE_FRAMES = 45;

    // The member prompt is initialised before this body runs, so these frames pass with the menu
    // already open.
    MenuPrompt() { step(CHANGE_FRAMES); }

    /// The prompt follows the cursor two frames later.
    bool shows(const char* text) { return read(2).find(text) != std::string::npos; }

    /// With the cursor on the first row.
    UiObject* openPrompt() {
        gMcSaveData[0].state.cursorMode = 1;
        return open(ITEM_MENU_PANEL_PROMPT);
    }

    UiObject* prompt = openPrompt();
};

TEST_F(MenuPrompt, PutsOneScreenInThePlaceOfAnother) {
    EXPECT_TRUE(shows("USE\nKEY ITEM\nC.ENERGY\nMAP\nOPTION\nEXIT\n"));
    EXPECT_TRUE(shows("Use and attach items."));
    // The list wraps: the first press goes from USE to EXIT, the second to OPTION.
    press(PAD_UP);
    press(PAD_UP);
    EXPECT_TRUE(shows("Customize game settings."));
    press(PAD_CROSS);
    EXPECT_EQ(soundsStarted, std::vector<s32>{ITEM_MENU_SOUND_CONFIRM});
    step(CHANGE_FRAMES);
    EXPECT_TRUE(shows("Vibration"));
    EXPECT_FALSE(shows("KEY ITEM"));
    press(PAD_CIRCLE);
    step(CHANGE_FRAMES);
    EXPECT_TRUE(shows("KEY ITEM"));
    EXPECT_EQ(prompt->result, 0);
}

TEST_F(MenuPrompt, ClosesTheMenuWhenTheScreenIsMissing) {
    // Stands for a table row that has no panel to open. The answer is written straight into the
    // screen, and the menu may close only after the countdown of 16 frames.
    constexpr s16 FREE_ROW = 2;
    UiObject* const screen = uiObjectOf(prompt->owner->firstChild);
    screen->result = UI_RESULT_CONFIRMED;
    screen->resultValue = FREE_ROW;
    s32 frames = 0;
    for (; !prompt->result && frames != 60; frames++) {
        step();
    }
    EXPECT_EQ(prompt->result, UI_RESULT_CANCELLED);
    EXPECT_GE(frames, 16);
}

TEST_F(MenuPrompt, ExitAndCancelCloseTheMenu) {
    press(PAD_CIRCLE);
    step();
    EXPECT_EQ(prompt->result, UI_RESULT_CANCELLED);
    step();
    press(PAD_UP);
    press(PAD_CROSS);
    step();
    EXPECT_EQ(prompt->result, UI_RESULT_CANCELLED);
}

} // namespace
