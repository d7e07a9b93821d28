/*
 * Runs the power panel by pad presses and checks prices, focus movement, buying and refusal. The
 * fixture first opens a bare prompt object, and the focused power shows up as a text id in that
 * prompt's owner, where the tests read it. Levels, EXP and MP are globals, so the tests set them
 * directly and look there for what a purchase changed.
 */
#include "gameplay/menus/power_menu.h"

#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/equipment.h"
#include "gameplay/menus/menu_fixture.h"
#include "main/text/panel_row.h"

namespace {

class PowerMenu : public MenuTest {
protected:
    PowerMenu() {
        game.cursorMode = 1; // begins at the first row
        equipmentRecalculateMaxMp();
        // A low value, so that the refill checked after a purchase can't pass by itself.
        gPlayerStatus.mp = 5;
        // Its task does nothing; the object is there for its owner, which carries the selected id.
        prompt = open(uiPanelRow(0, {-144, 66, 288, 38}, 768, [](Task*) {}));
        gUiPromptObject = prompt;
    }
    void enter() { screen = open(ITEM_MENU_PANEL_POWERS); }
    s32 selected() const { return prompt->owner->spawnArg1.value; }

    McSaveState& game = gMcSaveData[0].state;
    UiObject *prompt, *screen = nullptr;
};

TEST_F(PowerMenu, LaterGamesSellThePowersCheaper) {
    const auto cost = [this](s8 gameMode, s8 clearCount) {
        game.gameMode = gameMode;
        game.clearCount = clearCount;
        return attachmentGetPackedLevelValue(attachmentAbilityId(ATTACHMENT_INDEX_INFERNO, 1),
                                             ATTACHMENT_COLUMN_EXP_COST);
    };
    // Of the full 3000, 1200 is 40 percent and 2400 is 80 percent.
    EXPECT_EQ(cost(0, 0), 3000);
    EXPECT_EQ(cost(0, 2), 1200);
    EXPECT_EQ(cost(1, 2), 2400);
}

TEST_F(PowerMenu, TheFocusGoesFromElementToElement) {
    enter();
    struct Case {
        u16 button;
        s32 power;
    };
    // Each case starts where the one before left the focus. Button 0 checks the first position,
    // and a power named twice in a row checks that the focus stops at the edge.
    for (const Case& c : {Case{0, ATTACHMENT_INDEX_PYROKINESIS},
                          {PAD_DOWN, ATTACHMENT_INDEX_COMBUSTION},
                          {PAD_DOWN, ATTACHMENT_INDEX_INFERNO},
                          {PAD_DOWN, ATTACHMENT_INDEX_NECROSIS},
                          {PAD_UP, ATTACHMENT_INDEX_INFERNO},
                          {PAD_DOWN, ATTACHMENT_INDEX_NECROSIS},
                          {PAD_DOWN, ATTACHMENT_INDEX_PLASMA},
                          {PAD_DOWN, ATTACHMENT_INDEX_APOBIOSIS},
                          {PAD_DOWN, ATTACHMENT_INDEX_APOBIOSIS},
                          {PAD_RIGHT, ATTACHMENT_INDEX_ENERGYBALL},
                          {PAD_RIGHT, ATTACHMENT_INDEX_ENERGYBALL},
                          {PAD_UP, ATTACHMENT_INDEX_ENERGYSHOT},
                          {PAD_UP, ATTACHMENT_INDEX_ANTIBODY},
                          {PAD_UP, ATTACHMENT_INDEX_LIFEDRAIN},
                          {PAD_LEFT, ATTACHMENT_INDEX_INFERNO}}) {
        choose({c.button});
        // Nothing is learned here, so the level part is 0: power 4 would be the first id + 16 + 4.
        EXPECT_EQ(selected(), attachmentAbilityId(c.power, 0));
    }
    press(PAD_CIRCLE);
    step();
    EXPECT_EQ(screen->result, UI_RESULT_CONFIRMED);
    EXPECT_EQ(screen->resultValue, ITEM_MENU_PANEL_MAIN);
}

TEST_F(PowerMenu, ExpRevivesAndStrengthensOnce) {
    const s16 mpMax = gPlayerStatus.mpMax;
    enter();
    choose({PAD_CROSS});
    EXPECT_TRUE(shows("Revive"));
    choose({PAD_CROSS, PAD_CROSS}); // the first level costs nothing
    EXPECT_EQ(game.attachLevels[0], 1);

    gPlayerStatus.exp = 4321;
    choose({PAD_CROSS});
    EXPECT_TRUE(shows("Strengthen"));
    choose({PAD_CROSS});
    EXPECT_TRUE(shows("1250"));
    // Showing the price charges nothing yet; the next confirmation does.
    EXPECT_EQ(game.attachLevels[0], 1);
    choose({PAD_CROSS});
    EXPECT_EQ(game.attachLevels[0], 2);
    EXPECT_EQ(gPlayerStatus.exp, 4321 - 1250);
    EXPECT_EQ(gPlayerStatus.mpMax, mpMax + 1);
    EXPECT_EQ(gPlayerStatus.mp, gPlayerStatus.mpMax);
    // The HUD keeps its own copy of the MP, which has to follow the refill.
    EXPECT_EQ(gHudDisplayedVitals.mp, gPlayerStatus.mp);

    choose({PAD_CROSS, PAD_CROSS, PAD_DOWN, PAD_CROSS}); // "No"
    EXPECT_EQ(game.attachLevels[0], 2);
    choose({PAD_DOWN});
    EXPECT_EQ(selected(), attachmentAbilityId(ATTACHMENT_INDEX_COMBUSTION, 0))
        << "the list has the focus again";
}

TEST_F(PowerMenu, RefusesWithoutExpAndAboveTheLastLevel) {
    game.attachLevels[0] = 2;
    gPlayerStatus.exp = 2999;
    enter();
    choose({PAD_CROSS, PAD_CROSS, PAD_CROSS});
    EXPECT_TRUE(shows("Insufficient EXP."));
    choose({PAD_CROSS});
    EXPECT_EQ(game.attachLevels[0], 2);
    EXPECT_EQ(gPlayerStatus.exp, 2999);

    // Changed while the panel is open, so the panel must read the level anew.
    game.attachLevels[0] = 3;
    choose({PAD_CROSS, PAD_CROSS});
    EXPECT_TRUE(shows("Max level."));
    choose({PAD_CROSS});
    EXPECT_EQ(game.attachLevels[0], 3);
    press(PAD_START);
    step(4);
    EXPECT_EQ(screen->result, 0) << "an answer is there for one frame";
}

} // namespace
