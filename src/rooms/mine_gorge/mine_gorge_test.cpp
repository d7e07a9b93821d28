// The gorge's rules: its doors, the ambush, and where the oak board can be used.
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

#include <utility>

namespace {

constexpr s32 OAK_BOARD = 287;

class MineGorge : public RoomRulesTest {
protected:
    // Every test begins with the board in the bag. The destructor clears the collected bits again,
    // so that no item is carried over into the next test.
    MineGorge() : RoomRulesTest(mineGorgeRoomTask) { inventorySetCollectedBit(OAK_BOARD); }
    ~MineGorge() override { inventoryClearCollectedBits(); }
};

TEST_F(MineGorge, TheCavernsDoorNeedsPower) {
    EXPECT_EQ(tryDoor(area::MineTunnel), Passage{});
    EXPECT_EQ(tryDoor(area::MineCavern), Passage{ROOM_VARIANT_TRANSITION_REFUSED});
    EXPECT_EQ(read(), "Caption 3");
    gameFlagSetNibble(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED, 1);
    EXPECT_EQ(tryDoor(area::MineCavern), Passage{});
}

TEST_F(MineGorge, BatsComeOnceInTheirVariant) {
    // Variant 2 stays quiet even when unseen, and variant 1 stays quiet once seen. The row that
    // starts the event comes last: the loop has just written 0 to the flag, so the 1 read after it
    // can only come from the room.
    for (const auto& [variant, isSeen, comes] : {std::tuple{2, 0, 0}, {1, 1, 0}, {1, 0, 1}}) {
        SCOPED_TRACE(testing::Message() << variant << ", " << isSeen);
        gGameSession->location.variant = static_cast<u8>(variant);
        gameFlagSetNibble(GAME_FLAG_MINE_GORGE_CUTSCENE_SEEN, isSeen);
        act(1);
        EXPECT_EQ(gGameSession->eventState, comes);
    }
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_GORGE_CUTSCENE_SEEN), 1);
}

TEST_F(MineGorge, TheBoardIsLaidOnceAndAtItsPlace) {
    // The room looks for a trigger that is hit, and this is the only one in the list. It is a
    // local variable, so the old head has to be put back before the test returns.
    WorldCollisionTrigger spot = {.control = DIRECTION_ACTION_ROOM, .parameter0 = 255, .parameter1 = 255};
    WorldCollisionTrigger* const before = std::exchange(gWorldCollisionActionTriggerListHead, &spot);
    const auto use = [this](s32 item) { return tell(ROOM_MESSAGE_USE_KEY_ITEM, item); };
    EXPECT_EQ(use(OAK_BOARD), ROOM_KEY_ITEM_USE_REFUSED) << "she stands elsewhere";
    spot.hit = 1;
    // At the right spot, item 286 is still refused, and neither refusal may have set the flag.
    EXPECT_EQ(use(OAK_BOARD - 1), ROOM_KEY_ITEM_USE_REFUSED);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_GORGE_BOARD_LAID), 0);

    EXPECT_EQ(use(OAK_BOARD), ROOM_KEY_ITEM_USE_SHOW_USED_NOTICE);
    EXPECT_EQ(gGameSession->location.roomState, 2);
    EXPECT_EQ(gMcSaveData[0].state.location.roomState, 2);
    EXPECT_TRUE(inventoryHasCollectedBit(OAK_BOARD)) << "the menu still shows it";
    // The item goes in the steps after the use, not in the answer itself.
    step(3);
    EXPECT_FALSE(inventoryHasCollectedBit(OAK_BOARD));
    EXPECT_EQ(use(OAK_BOARD), ROOM_KEY_ITEM_USE_REFUSED);
    gWorldCollisionActionTriggerListHead = before;
}

} // namespace
