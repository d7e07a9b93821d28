/*
 * Checks the rules of the breezeway without playing it: what the factory's gate answers, and what
 * she knows of its key. The tests set flags and collected items, send the room's task a door or a
 * command, step it on, and then read the caption and the progress flag. Items and flags are shared
 * by the whole program, so the fixture clears the items when a test ends. The night fixture runs
 * the same place with the night stage and task.
 */
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "rooms/saltreach_breezeway/breezeway.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

using namespace breezeway;

constexpr s32 COMMAND_GATE = 1, COMMAND_GRATING = 3;
constexpr s32 KEY = INVENTORY_COLLECTION_ID_FACTORY_KEY, MAGNET = INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET;

class Breezeway : public RoomRulesTest {
protected:
    explicit Breezeway(u8 stage = STAGE_SALTREACH, TaskFunc task = saltreachBreezewayMessageTask)
        : RoomRulesTest(task) {
        standAt({.view = 4, .area = area::SaltreachBreezeway, .stage = stage, .variant = 2});
    }
    // The collected items are global, so a key left over from one test would open the gate in the
    // next.
    ~Breezeway() override { inventoryClearCollectedBits(); }
    static s32 progress() { return gameFlagGetNibble(GAME_FLAG_BREEZEWAY_FACTORY_DOOR_PROGRESS); }
};
class BreezewayByNight : public Breezeway {
protected:
    BreezewayByNight() : Breezeway(STAGE_SALTREACH_NIGHT, saltreachNightBreezewayRoomTask) {}
};

TEST_F(Breezeway, TheGateWantsItsKey) {
    EXPECT_EQ(tryDoor(area::SaltreachWaterTower), Passage{});
    EXPECT_EQ(tryDoor(area::SaltreachFactory), (Passage{ROOM_VARIANT_TRANSITION_REFUSED}));
    EXPECT_EQ(read(), "Caption 2");
    inventorySetCollectedBit(KEY);
    // Handled, not direct: the room takes over the opening, and she leaves only afterwards, which
    // is why leave() is asked for the area and the sounds.
    EXPECT_EQ(tryDoor(area::SaltreachFactory), (Passage{ROOM_VARIANT_TRANSITION_HANDLED}));
    std::vector<s32> heard;
    EXPECT_EQ(leave(&heard).area, area::SaltreachFactory);
    // The order counts as well as the sounds themselves, since the lists are compared element by
    // element.
    EXPECT_EQ(heard, (std::vector<s32>{0x52160006, 0x52160003}));
    EXPECT_EQ(progress(), GATE_OPEN);
    EXPECT_EQ(objectiveNow(), OBJECTIVE_BREEZEWAY_FACTORY_DOOR_OPENED);
    gameFlagSetNibble(GAME_FLAG_FACTORY_BARRIER_CLEARED, 1);
    // The gate was opened above, so the door no longer has to be handled. The barrier's flag adds
    // room state 2.
    EXPECT_EQ(tryDoor(area::SaltreachFactory), (Passage{.roomState = 2}));
}

TEST_F(BreezewayByNight, TheGateStandsOpen) {
    // No key was given and no progress set, yet by night the factory's door is a plain passage.
    EXPECT_EQ(tryDoor(area::SaltreachFactory), Passage{});
    EXPECT_EQ(tryDoor(area::SaltreachWaterTower), Passage{});
}

// Progress doesn't only rise. Without a magnet KEY_SEEN, 2, becomes MAGNET_WANTED_STILL, 6; once
// she carries one, the same look takes 6 back to 2. An open gate stays open, even with the key
// still on her.
TEST_F(Breezeway, SheKnowsOfTheKeyWhatSheHasSeen) {
    constexpr struct {
        KeyProgress before;
        bool hasLooked;
        s32 carries;
        KeyProgress after; // when she has read of it
    } ROWS[] = {
        {KEY_UNKNOWN, false, 0, KEY_UNKNOWN},
        {KEY_OF_SOMEBODY, false, MAGNET, KEY_OF_SOMEBODY},
        {KEY_SEEN, true, 0, MAGNET_WANTED_STILL},
        {MAGNET_WANTED_STILL, true, 0, MAGNET_WANTED_STILL},
        {MAGNET_WANTED_STILL, true, MAGNET, KEY_SEEN},
        {KEY_SEEN, true, KEY, KEY_TAKEN},
        {GATE_OPEN, true, KEY, GATE_OPEN},
    };
    // The rows mustn't affect one another, so each clears the items and sets both flags anew. A
    // carries of 0 means that she has nothing.
    for (const auto& [before, hasLooked, carries, after] : ROWS) {
        inventoryClearCollectedBits();
        if (carries) {
            inventorySetCollectedBit(carries);
        }
        gameFlagSetNibble(GAME_FLAG_BREEZEWAY_FACTORY_DOOR_PROGRESS, before);
        gameFlagSetNibble(GAME_FLAG_BREEZEWAY_KEY_SEEN, hasLooked);
        tell(ROOM_MESSAGE_COMMAND, COMMAND_GATE);
        step(2);
        read();
        press(PAD_CROSS);
        step(4);
        // The unary plus makes an int of the enum, which is based on u8 and would otherwise print
        // as a character.
        EXPECT_EQ(progress(), after) << "from " << +before << " with " << carries;
    }
}

TEST_F(Breezeway, TheGratingTellsOfTheKeyFirst) {
    load({{}, {.texts = {{.text = "Well?\n[12:Leave it][11:Look closer]"}}}});
    tell(ROOM_MESSAGE_COMMAND, COMMAND_GRATING);
    step(2);
    read();
    // The choice starts on the first entry, "Leave it", so one step to the right is needed before
    // the cross picks "Look closer".
    press(PAD_RIGHT);
    press(PAD_CROSS);
    step(4);
    EXPECT_EQ(progress(), KEY_SEEN);
    EXPECT_EQ(tell(ROOM_MESSAGE_USE_KEY_ITEM, MAGNET), ROOM_KEY_ITEM_USE_REFUSED) << "from so far away";
}

} // namespace
