/*
 * Checks the cellar's doors and its cabinet by sending the room's task what the game would send
 * and reading back the passage or the caption. Flags are set step by step within a test, so each
 * expectation builds on those before it.
 */
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

class Cellar : public RoomRulesTest {
protected:
    Cellar() : RoomRulesTest(saltreachCellarRoomTask) {
        standAt({.view = 2, .area = area::SaltreachCellar, .stage = STAGE_SALTREACH});
    }
    // The carried items outlive the fixture, so they are cleared lest the pistol reach the next
    // test.
    ~Cellar() override { inventoryClearItems(inventoryCarriedRange()); }
};

TEST_F(Cellar, TheUnderpassIsAsItsSwitchesAre) {
    EXPECT_EQ(tryDoor(area::SaltreachBackStreet), Passage{});
    EXPECT_EQ(tryDoor(area::SaltreachUnderpass), (Passage{.roomState = 6}));
    gameFlagSetNibble(GAME_FLAG_UNDERPASS_SWITCH_1, 1);
    EXPECT_EQ(tryDoor(area::SaltreachUnderpass), (Passage{.roomState = 5}));
    // Switch 1 is still on here, so this shows that the event outweighs it.
    gameFlagSetNibble(GAME_FLAG_UNDERPASS_EVENT_SEEN, 1);
    EXPECT_EQ(tryDoor(area::SaltreachUnderpass), Passage{});
}

TEST_F(Cellar, ThePistolsCabinetGivesWayInTheEnd) {
    constexpr s32 CABINET = 13;
    inventoryResetCarriedRange();
    const auto look = [this] {
        tell(ROOM_MESSAGE_COMMAND, CABINET);
        const std::string text = read();
        // Each caption is left before the next look, so that no text is still open.
        leave();
        return text;
    };
    EXPECT_EQ(look(), "Caption 13");
    gameFlagSetNibble(GAME_FLAG_CELLAR_P08_TEXT_COUNT, 2); // as the caption counts
    EXPECT_EQ(look(), "Caption 14");
    // One pistol is enough to reach the limit.
    inventoryGiveItem(inventoryCarriedRange(), INVENTORY_ITEM_P08, 1);
    EXPECT_EQ(look(), "Caption 4");
}

} // namespace
