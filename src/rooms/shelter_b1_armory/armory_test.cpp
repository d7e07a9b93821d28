// The armory: one card opens its inner room, another only buzzes; and its shop lets her go again.
#include "gameplay/areas/area.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/tasks/message_ids.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "tour/guide_fixture.h"
#include "tour/key_item_player_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// The three answers tryDoor can be compared with; an OPEN passage is simply a default one.
constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};

class ArmoryRules : public RoomRulesTest {
protected:
    ArmoryRules() : RoomRulesTest(shelterB1ArmoryRoomTask) {}
};

// The inner door depends on a flag that the test sets itself. The storeroom's door needs no such
// help: trying it and leaving is what opens it for good.
TEST_F(ArmoryRules, TwoDoorsOpenForGood) {
    EXPECT_EQ(tryDoor(area::ShelterB1MainCorridor), OPEN);
    EXPECT_EQ(tryDoor(area::ShelterB1Armory), REFUSED);
    EXPECT_EQ(read(), "Caption 13");
    gameFlagSetNibble(GAME_FLAG_ARMORY_INNER_DOOR_UNLOCKED, 1);
    EXPECT_EQ(tryDoor(area::ShelterB1Armory), OPEN);

    EXPECT_EQ(tryDoor(area::ShelterB1Storeroom), HANDLED);
    std::vector<s32> heard;
    EXPECT_EQ(leave(&heard).area, area::ShelterB1Storeroom);
    EXPECT_EQ(heard, (std::vector<s32>{0x540D0005, 0x540D0001}));
    EXPECT_EQ(tryDoor(area::ShelterB1Storeroom), OPEN);
}

// Even the right card is refused here, as she doesn't stand at the reader, and the door's flag
// must stay 0.
TEST_F(ArmoryRules, NoCardIsTakenAwayFromTheReader) {
    EXPECT_EQ(tell(ROOM_MESSAGE_USE_KEY_ITEM, INVENTORY_COLLECTION_ID_ARMORY_CARDKEY),
              ROOM_KEY_ITEM_USE_REFUSED);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_ARMORY_INNER_DOOR_UNLOCKED), 0);
}

class Armory : public KeyItemUser<Guide> {
protected:
    // EXPECT_TRUE and not ASSERT_TRUE, which returns from the function and so can't be used in a
    // constructor.
    Armory() { EXPECT_TRUE(continueGame("the armory")); }
    static bool isOpen() { return gameFlagGetNibble(GAME_FLAG_ARMORY_INNER_DOOR_UNLOCKED) != 0; }
};

TEST_F(Armory, OneCardBuzzesAndTheOtherOpensTheInnerRoom) {
    constexpr s32 READER = 12;
    ASSERT_TRUE(useCaption(READER) && beFree());
    // The wrong card goes first, while the door is shut. Once it is open, this card would no
    // longer buzz.
    useKeyItem(INVENTORY_COLLECTION_ID_STILLERS_CARD);
    ASSERT_TRUE(beFree());
    EXPECT_FALSE(isOpen());
    useKeyItem(INVENTORY_COLLECTION_ID_ARMORY_CARDKEY);
    // Checked before the scene is over, because the flag is set on use. The card is identified
    // only at the scene's end, so that check waits for beFree.
    EXPECT_TRUE(isOpen()) << "at once";
    ASSERT_TRUE(beFree());
    EXPECT_TRUE(itemIsIdentified(INVENTORY_COLLECTION_ID_ARMORY_CARDKEY));
    EXPECT_FALSE(gGameSession->hideHud);
    ASSERT_TRUE(tryDoor(area::ShelterB1Armory));
    // She counts as inside beyond x = 5400 and as outside again below 5300, so a position between
    // the two proves neither.
    ASSERT_TRUE(goOnUntil([] { return mayWalk() && place()[0] > 5400; })) << "she is in the inner room";
    hold(0, 20);
    ASSERT_TRUE(goTo(6300, -1600));
    turnTo(FACING_WEST);
    press(PAD_CROSS);
    EXPECT_TRUE(goOnUntil([] { return mayWalk() && place()[0] < 5300; })) << "and out again";
}

TEST_F(Armory, TheShopLetsHerGoAsOftenAsSheComes) {
    constexpr s32 SHOP = 1;
    // The second visit shows that the first one gave back her control.
    for (s32 visits = 0; visits != 2; visits++) {
        ASSERT_TRUE(useAction(SHOP));
        ASSERT_TRUE(goOnUntil([] { return gGameSession->uiOpen != 0; }));
        hold(0, 60);
        ASSERT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
        // 13 is the shop's own view; the save must not keep it once she has left.
        EXPECT_NE(gMcSaveData[0].state.location.view, 13);
    }
}

} // namespace
