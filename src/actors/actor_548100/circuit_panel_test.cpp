// The mine refuge's circuit panel, worked with the pad alone.
#include "actors/shelter_scenes.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/panels/panel_fixture.h"

namespace {

// The item the battery test carries: having its bit collected means there is one to put into a
// socket.
constexpr s32 PLUG = INVENTORY_COLLECTION_ID_JUMPER_PLUG;
// Indexed by socket number less one, so socket 2 is at (-64, -68).
constexpr s32 SOCKET_X[] = {-77, -64, -77, -64}, SOCKET_Y[] = {-80, -68, -56, -44};

class CircuitPanel : public PanelTest {
protected:
    // Captions are numbered 0 to 12. Number 5 is the question that throwSwitch answers, and number
    // 6 has one text for each key from 0 to 5.
    CircuitPanel() {
        std::vector<CaptionCommand> commands(13, {.texts = {{.text = "Text"}}});
        commands[5] = {.texts = {{.text = "[11:On]\n[21:Off]"}}};
        commands[6].texts.clear();
        for (u8 key = 0; key != 6; key++) {
            commands[6].texts.push_back({.text = "Text", .key = key});
        }
        read({commands});
    }
    ~CircuitPanel() override { inventoryClearCollectedBits(); }

    // Sockets count from 1 here, and their nibbles lie one after the other: socket 4 is SOCKET_1 +
    // 3.
    static s32 batteryIn(s32 socket) {
        return gameFlagGetNibble(GAME_FLAG_MINE_POWER_PANEL_SOCKET_1 + socket - 1);
    }
    bool examineSocket(s32 socket) { return choose(SOCKET_X[socket - 1], SOCKET_Y[socket - 1]) && readOn(); }
    bool throwSwitch(s32 answer) { return choose(-112, 40) && readOn(answer); }
};
// In the order of the answers in caption 5, since the value goes to readOn as the choice.
enum SwitchAnswer : s32 { ON, OFF };

/// What each set of batteries feeds, in the first wiring and in the second.
TEST_F(CircuitPanel, FeedsWhatItsWiresLeadTo) {
    // The column is a bit mask with socket 1 as bit 0. Column 3 of the first wiring has batteries
    // 1 and 2, whose wires meet at (78, -72): the door gets nothing, while the feed still powers
    // the passage. With three batteries even the feed is dead.
    constexpr struct {
        bool door, passage;
    } FED[2][16] = {
        // none, 1, 2, 1+2, 3, 1+3, 2+3, 1+2+3, 4, 1+4, 2+4, 1+2+4, 3+4 and the others
        {{false, true},
         {false, true},
         {true, true},
         {false, true},
         {false, true},
         {false, true},
         {true, true},
         {},
         {false, true},
         {false, true},
         {true, true},
         {},
         {false, true},
         {},
         {},
         {}},
        {{}, {true, false}, {}, {}, {}, {}, {}, {}, {false, true}, {true, true}, {}, {}, {}, {}, {}, {}}};
    gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE, 1);
    gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_SWITCHED_ON, 1);
    open(gActor548100PanelTaskDesc[0]);
    for (s32 wiring = 1; wiring <= 2; wiring++) {
        gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE, wiring);
        for (s32 batteries = 0; batteries != 16; batteries++) {
            SCOPED_TRACE(testing::Message() << "wiring " << wiring << ", batteries " << batteries);
            for (s32 socket = 0; socket != 4; socket++) {
                gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_SOCKET_1 + socket, batteries >> socket & 1);
            }
            // The flags were written behind the panel's back, so it has to run before its outputs
            // are read.
            hold(0);
            const auto& [door, passage] = FED[wiring - 1][batteries];
            EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED), door);
            // The passage's state also tells the wiring: 2 when the first one feeds it, 3 for the
            // second, 0 without current.
            EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_STATE), passage ? wiring + 1 : 0);
        }
    }
}

TEST_F(CircuitPanel, TakesABatteryAndLetsItRun) {
    inventorySetCollectedBit(PLUG);
    open(gActor548100PanelTaskDesc[0]);
    EXPECT_EQ(batteryIn(4), 1) << "there is one already";
    ASSERT_TRUE(useItem(SOCKET_X[3], SOCKET_Y[3]) && readOn());
    EXPECT_TRUE(inventoryHasCollectedBit(PLUG)) << "a socket takes one";

    ASSERT_TRUE(useItem(SOCKET_X[1], SOCKET_Y[1]));
    EXPECT_EQ(batteryIn(2), 1);
    EXPECT_FALSE(inventoryHasCollectedBit(PLUG));

    // Sockets 2 and 4 are full now, mask 10, which feeds the door in the first wiring.
    ASSERT_TRUE(throwSwitch(ON));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED), 0) << "the current is on its way";
    ASSERT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; })) << "the door opens";
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED), 1);
    ASSERT_TRUE(readOn());

    ASSERT_TRUE(examineSocket(2));
    EXPECT_EQ(batteryIn(2), 1) << "not while it is on";
    ASSERT_TRUE(throwSwitch(OFF));
    hold(0, 2);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED), 0);
    ASSERT_TRUE(leave());
}

TEST_F(CircuitPanel, ABatteryThatIsLeftStaysInItsSocketAlone) {
    constexpr s32 THING = 4;
    open(gActor548100PanelTaskDesc[0]);
    // The battery has to be left in the first pass, or there would be none to take in the second.
    for (const bool isTaken : {false, true}) {
        ASSERT_TRUE(choose(SOCKET_X[3], SOCKET_Y[3]));
        EXPECT_EQ(areaGetCurrentObjectState(THING), AREA_OBJECT_PRESENT);
        if (isTaken) {
            areaSetCurrentObjectState(THING, AREA_OBJECT_TAKEN);
        }
        ASSERT_TRUE(readOn());
        hold(0, 4);
        EXPECT_EQ(batteryIn(4), !isTaken);
        // A battery that was left is put away again with state 0, while a taken one keeps its
        // state, so it can't be picked up twice.
        EXPECT_EQ(areaGetCurrentObjectState(THING), isTaken ? AREA_OBJECT_TAKEN : 0);
    }
}

} // namespace
