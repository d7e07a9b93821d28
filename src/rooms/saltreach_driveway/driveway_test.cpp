/*
 * Sets story flags, puts a door or key-item question to the driveway's room task, and compares the
 * answer, the caption and the flags that follow. The day fixture places her in the room, and the
 * night one reuses it with another stage and another task. Flags, collected bits and the list of
 * action triggers are global, so a test that changes the list has to put it back. Within a test
 * the checks build on each other: a flag set for one step stays set for the next.
 */
#include "gameplay/collision/collision.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "rooms/saltreach_driveway/driveway.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

#include <tuple>
#include <utility>

namespace {

using namespace driveway;

// Comparing a whole Passage checks the room state handed on as well as the answer. Where a test
// compares .answer alone, the rest is left open.
constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};

class Driveway : public RoomRulesTest {
protected:
    explicit Driveway(u8 stage = STAGE_SALTREACH, TaskFunc task = saltreachDrivewayRoomTask)
        : RoomRulesTest(task) {
        standAt({.view = 4, .area = area::SaltreachDriveway, .stage = stage, .variant = 1});
    }
    // Collected bits outlive the fixture. Without this, a rope picked up in one test would still
    // be in her bag in the next.
    ~Driveway() override { inventoryClearCollectedBits(); }
    static s32 brask() { return gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE); }
    /// She reads it to its end.
    std::string hear() {
        // The text is taken before the button is pressed, because the press sends the caption on.
        const std::string text = read();
        press(PAD_CROSS);
        step(4);
        return text;
    }
};

TEST_F(Driveway, TheFactorysDoorIsFirstOpenThenBolted) {
    // While the barrier flag is 0 the room handles the door itself, and leave() then follows her
    // to the factory and collects the sounds on the way.
    EXPECT_EQ(tryDoor(area::SaltreachFactory), HANDLED);
    std::vector<s32> heard;
    EXPECT_EQ(leave(&heard).area, area::SaltreachFactory);
    EXPECT_EQ(heard, std::vector<s32>{0x52190003});
    gameFlagSetNibble(GAME_FLAG_FACTORY_BARRIER_CLEARED, 1);
    EXPECT_EQ(tryDoor(area::SaltreachFactory), (Passage{.roomState = 2})) << "the scene comes once";

    // The barrier flag is still 1 here, so this also shows that the bolt wins over the open way.
    gameFlagSetNibble(GAME_FLAG_DRIVEWAY_FACTORY_DOOR_LOCKED, 1);
    EXPECT_EQ(tryDoor(area::SaltreachFactory).answer, ROOM_VARIANT_TRANSITION_HANDLED);
    EXPECT_EQ(hear(), "Caption 2");
}

TEST_F(Driveway, TheShaftWantsARopeAndTheDogStaysAbove) {
    gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_FACTORY_TO_JUNK_YARD);
    gameFlagSetNibble(GAME_FLAG_UNDERPASS_SWITCH_1, 1);
    for (const s32 progress : {NOTHING_KNOWN, KNOWS_OF_ROPE}) {
        gameFlagSetNibble(GAME_FLAG_DRIVEWAY_PROGRESS, progress);
        EXPECT_EQ(tryDoor(area::SaltreachWaterHole), REFUSED);
        EXPECT_EQ(hear(), "Caption 1");
    }
    // Checked before the rope hangs: being turned away twice must leave Brask's schedule alone. It
    // changes to 2 when she really goes down.
    EXPECT_EQ(brask(), BRASK_FACTORY_TO_JUNK_YARD);
    gameFlagSetNibble(GAME_FLAG_DRIVEWAY_PROGRESS, ROPE_HANGS);
    EXPECT_EQ(tryDoor(area::SaltreachWaterHole), OPEN);
    EXPECT_EQ(brask(), 2);
}

TEST_F(Driveway, TheRopeIsUsedOnceAndAtItsPlace) {
    constexpr s32 ROPE = INVENTORY_COLLECTION_ID_WIRE_ROPE;
    WorldCollisionTrigger spot = {.control = DIRECTION_ACTION_ROOM, .parameter0 = 255, .parameter1 = 255};
    // The room now finds this one spot at the head of the list, and its hit field says whether she
    // stands there. The spot is a local, so the old head must be back before the test returns.
    WorldCollisionTrigger* const before = std::exchange(gWorldCollisionActionTriggerListHead, &spot);
    const auto use = [this](s32 item) { return tell(ROOM_MESSAGE_USE_KEY_ITEM, item); };
    inventorySetCollectedBit(ROPE);
    spot.hit = 1;
    EXPECT_EQ(use(ROPE), ROOM_KEY_ITEM_USE_REFUSED) << "nobody has told her";
    // Knowledge, place and item are each wrong once while the other two are right, so every
    // refusal has a single cause.
    gameFlagSetNibble(GAME_FLAG_DRIVEWAY_PROGRESS, KNOWS_OF_ROPE);
    spot.hit = 0;
    EXPECT_EQ(use(ROPE), ROOM_KEY_ITEM_USE_REFUSED) << "she stands elsewhere";
    spot.hit = 1;
    EXPECT_EQ(use(INVENTORY_COLLECTION_ID_MONKEY_WRENCH), ROOM_KEY_ITEM_USE_REFUSED);

    EXPECT_EQ(use(ROPE), ROOM_KEY_ITEM_USE_SHOW_USED_NOTICE);
    // The room state changes at once, while the rope leaves her bag and the progress moves on a
    // few frames later.
    EXPECT_EQ(gMcSaveData[0].state.location.roomState, 2);
    EXPECT_TRUE(inventoryHasCollectedBit(ROPE)) << "the menu still shows it";
    step(3);
    EXPECT_FALSE(inventoryHasCollectedBit(ROPE));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_DRIVEWAY_PROGRESS), ROPE_HANGS);
    gWorldCollisionActionTriggerListHead = before;
}

class DrivewayByNight : public Driveway {
protected:
    DrivewayByNight() : Driveway(STAGE_SALTREACH_NIGHT, saltreachNightDrivewayRoomTask) {}
};

TEST_F(DrivewayByNight, NobodyGetsThroughTheFire) {
    EXPECT_EQ(tryDoor(area::SaltreachMainStreet), OPEN);
    gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1);
    EXPECT_EQ(tryDoor(area::SaltreachMainStreet).answer, ROOM_VARIANT_TRANSITION_HANDLED);
    EXPECT_EQ(hear(), "Caption 6");
}

/// Two switches below choose the state of the water hole.
TEST_F(DrivewayByNight, TheShaftStandsOpen) {
    gameFlagSetNibble(GAME_FLAG_DRIVEWAY_PROGRESS, ROPE_HANGS);
    // The state is 1, plus 1 if the first switch is off, plus 2 if the store's switch is on. Unlit
    // and green gives 1 + 1 + 2 = 4.
    for (const auto& [isLit, isGreen, state] : {std::tuple{1, 0, 1}, {0, 0, 2}, {1, 1, 3}, {0, 1, 4}}) {
        gameFlagSetNibble(GAME_FLAG_UNDERPASS_SWITCH_1, isLit);
        gameFlagSetNibble(GAME_FLAG_GENERAL_STORE_SWITCH, isGreen);
        EXPECT_EQ(tryDoor(area::SaltreachWaterHole), (Passage{.roomState = state}));
    }
}

} // namespace
