/*
 * Checks the rules of the garage by day and by night without playing the game: doors, actions and
 * commands go straight to the room's task, and the outcome is read from story flags, inventory
 * bits, captions and the session. Two fixtures choose the room task and put her in the matching
 * stage and variant. Story progress is made by setting flags and collected bits by hand, mostly
 * before the message that depends on them. Since a caption holds her, a few frames have to pass
 * between one message and the next.
 */
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

// Uses variant 1 of the day stage.
class GarageByDay : public RoomRulesTest {
protected:
    GarageByDay() : RoomRulesTest(saltreachGarageRoomTask) {
        standAt({.view = 1, .area = area::SaltreachGarage, .stage = STAGE_SALTREACH, .variant = 1});
    }
};

TEST_F(GarageByDay, DunmoShutsHisYardUntilHeGoesHome) {
    EXPECT_EQ(tryDoor(area::SaltreachFactory), Passage{});
    EXPECT_EQ(tryDoor(area::SaltreachJunkYard), Passage{ROOM_VARIANT_TRANSITION_HANDLED});
    // The door is answered at once, but the refusal itself needs frames to begin.
    step(2);
    EXPECT_TRUE(gGameSession->eventState) << "he says no";
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE), 0);

    // This flag opens the yard. The first passage also marks the door as passed and sends Brask
    // ahead.
    gameFlagSetNibble(GAME_FLAG_WATER_TANK_SCENE_SEEN, 1);
    EXPECT_EQ(tryDoor(area::SaltreachJunkYard), Passage{});
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_GARAGE_JUNK_YARD_DOOR_PASSED), 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE), BRASK_JUNK_YARD);
    // A later place in his schedule must outlast another passage: BRASK_TRAILER_COACH stays and
    // isn't set back to BRASK_JUNK_YARD.
    gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_TRAILER_COACH);
    EXPECT_EQ(tryDoor(area::SaltreachJunkYard), Passage{});
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE), BRASK_TRAILER_COACH) << "the dog leads once";
}

TEST_F(GarageByDay, SheTakesTheWrenchOnceSheKnowsWhatFor) {
    constexpr s32 TOOLS = 16;
    for (const auto& [isTold, text] : {std::pair{0, "Caption 16"}, {1, "Caption 22"}}) {
        gameFlagSetNibble(GAME_FLAG_TRAILER_COACH_WRENCH_TOLD, isTold);
        tell(ROOM_MESSAGE_COMMAND, TOOLS);
        EXPECT_EQ(read(), text);
        // Closes the caption before the next round, which otherwise would find the old text still
        // open.
        press(PAD_CROSS);
        step(4);
    }
}

// Uses variant 2, the one in which the room lets her talk to Dunmo.
class GarageByNight : public RoomRulesTest {
protected:
    static constexpr u8 CAR = 1, DUNMO = 6;

    GarageByNight() : RoomRulesTest(saltreachNightGarageRoomTask) {
        standAt({.view = 1, .area = area::SaltreachGarage, .stage = STAGE_SALTREACH_NIGHT, .variant = 2});
    }
    // Collected bits set by one test would change what Dunmo says in the next.
    ~GarageByNight() override { inventoryClearCollectedBits(); }
    /// Until she is let go.
    std::string hear(u8 action) {
        // Two frames bring the caption up, and six after Cross let her go, so calls can follow one
        // another. Where nothing is said the result is empty.
        act(action);
        step(2);
        const std::string text = read();
        press(PAD_CROSS);
        step(6);
        return text;
    }
};

// Goes through the errand's states: neither thing, the can alone, key and can, the key alone. The
// can changes nothing as long as the key is missing.
TEST_F(GarageByNight, DunmoSendsHerForTheFuel) {
    constexpr s32 KEY = INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY, CAN = INVENTORY_COLLECTION_ID_JERRY_CAN;
    EXPECT_EQ(hear(DUNMO), "Caption 6");
    inventorySetCollectedBit(CAN);
    EXPECT_EQ(hear(DUNMO), "Caption 6") << "first the key";
    inventorySetCollectedBit(KEY);
    EXPECT_EQ(hear(DUNMO), "Caption 8");
    inventoryClearCollectedBit(CAN);
    EXPECT_EQ(hear(DUNMO), "Caption 7");
    // The action is the same, but the room passes it on to Dunmo in variant 2 alone.
    gGameSession->location.variant = 1;
    EXPECT_EQ(hear(DUNMO), "") << "he isn't there";
}

TEST_F(GarageByNight, TheFuelChangesTheTown) {
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY);
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_GASOLINE);
    act(DUNMO);
    // He takes the gasoline from her at the moment of the talk, and progress is 1 until the room
    // next starts.
    EXPECT_FALSE(inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_GASOLINE));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS), 1);
    EXPECT_EQ(objectiveNow(), OBJECTIVE_NIGHT_FUEL_BROUGHT);
    EXPECT_TRUE(gGameSession->eventState);
}

/// From the room's own start on the shop greets her as an old customer.
TEST_F(GarageByNight, ItRemembersTheFuel) {
    for (const auto& [before, after] : {std::pair{0, 0}, {1, 2}, {2, 2}}) {
        gameFlagSetNibble(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS, before);
        spawn(saltreachNightGarageRoomTask);
        // One frame is enough for the new task to run its start, where 1 becomes 2; 0 and 2 stay
        // as they are.
        step();
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS), after);
    }
}

TEST_F(GarageByNight, TheCarIsWorthALookLater) {
    // The room asks for captions 54 and 20 by number, so the list needs 55 entries for the higher
    // one to exist.
    std::vector<CaptionCommand> captions(55);
    captions[54].texts = {{.text = "Dry"}};
    captions[20].texts = {{.text = "A way out"}};
    load(captions);
    EXPECT_EQ(hear(CAR), "Dry");
    gameFlagSetNibble(GAME_FLAG_NIGHT_GARAGE_CAR_TEXT, 1);
    EXPECT_EQ(hear(CAR), "A way out");
}

} // namespace
