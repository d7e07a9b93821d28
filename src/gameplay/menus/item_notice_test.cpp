// Questions over a panel: in front of the room's, and within a menu's own ordering table.
#include "gameplay/menus/item_notice.h"

#include "gameplay/menus/menu_fixture.h"
#include "main/text/panel_row.h"

#include <algorithm>

namespace {

void _drawNothing(Task* task) {
    panelBegin(task);
}

// The parameter is the display owner: true for a menu, false for a room. The destructor puts it
// back to 0, so that no later test inherits it.
class Questions : public MenuTest, public testing::WithParamInterface<bool> {
protected:
    Questions() { gDisplayState.displayOwner = GetParam(); }
    ~Questions() override { gDisplayState.displayOwner = 0; }
};

TEST_P(Questions, StayInTheTableThatIsDrawn) {
    UiObject* const panel = open(uiPanelRow(UI_STYLE_TITLED, {-60, -30, 120, 60}, 8, _drawNothing));
    ASSERT_TRUE(panel && itemMenuSpawnYesNoMenu(panel));
    EXPECT_NE(read(OPENING_FRAMES).find("Yes"), std::string::npos);
    // The smallest entry belongs to the nearest primitive. It must be negative over a room, where
    // the dialog is seeded with -20, and must not be over a menu.
    const s32 nearest = std::ranges::min(drawn, {}, &DrawnPrim::entry).entry;
    EXPECT_EQ(nearest >= 0, GetParam()) << nearest;
}

INSTANTIATE_TEST_SUITE_P(All, Questions, testing::Bool(), [](const testing::TestParamInfo<bool>& isMenu) {
    return isMenu.param ? "OverAMenu" : "OverARoom";
});

} // namespace
