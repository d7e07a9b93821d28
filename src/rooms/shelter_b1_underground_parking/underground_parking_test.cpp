// The underground parking: its telephone, which lets nobody go, and the way from the panel to the first
// floor.
#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "tour/guide_fixture.h"
#include "tour/key_item_player_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

#include <bit>
#include <map>

namespace {

using area::ShelterB1AccessTunnel;

// The same numbers as RoomState in the room's header, which is not included here. Whoever
// renumbers the states there has to do it here too, or these tests compare with the wrong car.
constexpr s32 FIRST = 1, RIGHT_CAR = 5, AT_POST = 6, AWAKE = 7;
constexpr u8 ACTION_CAR = 12;

class ParkingRules : public RoomRulesTest {
protected:
    ParkingRules() : RoomRulesTest(shelterB1UndergroundParkingRoomTask) {}

    /// She comes in anew, in the last chapter.
    void enterWhileItRings() {
        // Chapter and state are set before the spawn because the room decides at its start whether
        // it rings. The one step lets that start run. AWAKE matters for the car: in that state it
        // would otherwise drive her up, so a refusal can only come from the telephone.
        gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT);
        gGameSession->location.roomState = AWAKE;
        spawn(shelterB1UndergroundParkingRoomTask);
        step();
    }
};

TEST_F(ParkingRules, NobodyLeavesWhileItRings) {
    EXPECT_EQ(tryDoor(ShelterB1AccessTunnel), Passage{});
    enterWhileItRings();
    // The flag is set as she comes in, not when the call is taken. That is why the second visit
    // below is quiet and its door open, though nobody answered during the first.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_UNDERGROUND_PARKING_TELEPHONE_RANG), 1);
    EXPECT_EQ(tryDoor(ShelterB1AccessTunnel), (Passage{ROOM_VARIANT_TRANSITION_HANDLED}));
    EXPECT_EQ(read(), "Caption 30");
    act(ACTION_CAR);
    EXPECT_EQ(read(), "Caption 30") << "nor by car";
    enterWhileItRings();
    EXPECT_EQ(tryDoor(ShelterB1AccessTunnel), Passage{}) << "it rings once";
}

// --- As it is played

constexpr s32 PANEL = 1, TELEPHONE = 13, COMMAND_POST = 4;

// The helpers answer with a bool, so that a test can chain them with && and stop at the first one
// that fails, before she acts in the wrong place.
class Parking : public PanelPad<KeyItemUser<Guide>> {
protected:
    static s32 flag(s32 number) { return gameFlagGetNibble(number); }
    static s32 state() { return gGameSession->location.roomState; }
    static u8 view() { return gMcSaveData[0].state.location.view; }
    static bool isPanelOpen() { return view() == 21; }

    /// She is there; the panel first repeats the note.
    bool openPanel() { return useCaption(PANEL) && holdUntil(0, isPanelOpen) && readOn(); }
    // A key is given by its bit number, 0 to 3, and this is not checked. Key 3 stands for the bit
    // 8 and is chosen at -70. The enter key lies in the same row of 85.
    bool pressKey(s32 key) {
        constexpr s32 KEYS[] = {11, -13, -40, -70}; // by the pattern's bits
        return choose(KEYS[key], 85);
    }
    bool enter() { return choose(54, 85); }
    bool isBack() { return holdUntil(0, mayWalk); }
};

// The panel keeps its keys between two openings, so each round presses only one and the test keeps
// its own copy in the pattern. The lowest set bit of the step gives the key: the patterns run 0,
// 1, 3, 2, 6 and so on, and each of the sixteen comes exactly once. The right one, 11, comes at
// step 13.
TEST_F(Parking, ThePanelCallsWhateverStandsInSixteenBays) {
    ASSERT_TRUE(continueGame("the underground parking"));
    std::map<s32, s32> came;
    s32 pattern = 0;
    for (s32 step = 0; step != 16; step++) {
        SCOPED_TRACE(step);
        ASSERT_TRUE(openPanel());
        // Step 0 enters the empty pattern. It must not get here, because the count for zero is 32
        // and would reach far beyond the four keys.
        if (step) { // one key a time, through all patterns
            const s32 key = std::countr_zero(static_cast<u32>(step));
            ASSERT_TRUE(pressKey(key));
            pattern ^= 1 << key;
        }
        ASSERT_TRUE(enter() && isBack());
        EXPECT_EQ(view(), 2);
        came[state()]++;
        EXPECT_EQ(state() == RIGHT_CAR, pattern == (8 | 2 | 1)) << "the note says red, blue, yellow";
    }
    // The counts add up to the sixteen patterns. State 1 is missing: once something has been
    // entered, the first state doesn't come back.
    EXPECT_EQ(came, (std::map<s32, s32>{{2, 4}, {3, 10}, {4, 1}, {5, 1}}));

    const s32 before = state();
    // No key is pressed, so the pattern is still the 8 of the last round. The panel then stays
    // open and has to be left with the circle.
    ASSERT_TRUE(openPanel() && enter());
    EXPECT_TRUE(isPanelOpen()) << "the same once more moves nothing";
    ASSERT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
    EXPECT_EQ(state(), before);
    EXPECT_EQ(view(), 2);
    // Leaving by the circle has to give back all that the panel took: the display, the hold on the
    // scene and the walking, which the last line tries out.
    EXPECT_FALSE(gGameSession->hideHud || gGameSession->cutsceneHold || gDisplayState.holdState < 0);
    EXPECT_TRUE(goTo(2200, 0));
}

TEST_F(Parking, TheRightCarTakesHerUp) {
    constexpr u8 ACTION_LIFT = 11;
    ASSERT_TRUE(continueGame("the underground parking"));
    ASSERT_TRUE(useCaption(COMMAND_POST) && beFree());
    useKeyItem(INVENTORY_COLLECTION_ID_HASKELS_CARD);
    EXPECT_EQ(state(), FIRST) << "there is no car at the post";
    ASSERT_TRUE(openPanel());
    // The bits 1, 2 and 8 make 11. This counts on a panel without any key pressed, as it is in a
    // room just entered.
    for (const s32 key : {0, 1, 3}) {
        ASSERT_TRUE(pressKey(key));
    }
    ASSERT_TRUE(enter() && isBack());
    ASSERT_EQ(state(), RIGHT_CAR);
    ASSERT_TRUE(useAction(ACTION_LIFT) && beFree());
    EXPECT_EQ(state(), AT_POST);
    EXPECT_EQ(flag(GAME_FLAG_UNDERGROUND_PARKING_STATE), 1);

    ASSERT_TRUE(useAction(ACTION_CAR) && beFree());
    EXPECT_EQ(state(), AT_POST) << "it sleeps";
    ASSERT_TRUE(useCaption(COMMAND_POST) && beFree());
    useKeyItem(INVENTORY_COLLECTION_ID_HASKELS_CARD);
    ASSERT_TRUE(beFree());
    EXPECT_EQ(state(), AWAKE);
    EXPECT_EQ(flag(GAME_FLAG_UNDERGROUND_PARKING_STATE), 2);

    // On foot she doesn't go up.
    ASSERT_TRUE(goTo(-4300, -700));
    EXPECT_TRUE(holdUntil(PAD_UP, [] { return capIsBusy() != 0; }))
        << "from " << place()[0] << ", " << place()[2];
    ASSERT_TRUE(beFree());

    // Set just before the ride, so that the change to the first floor can only come from the ride
    // itself.
    gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_SHELTER_B1);
    ASSERT_TRUE(useAction(ACTION_CAR));
    ASSERT_TRUE(goOnUntil([] { return flag(GAME_FLAG_COMPANION_2_SCHEDULE) == BRASK_SHELTER_1F; }));
    EXPECT_TRUE(beFree()) << "upstairs, or back where she came in";
}

TEST_F(Parking, SheReadsTheRulesUntilSheHasEnough) {
    constexpr s32 RULES = 22, ENOUGH = 3;
    ASSERT_TRUE(continueGame("the underground parking"));
    ASSERT_TRUE(useCaption(RULES));
    // Cross alone never gets her out: the first press leads to a rule, the second back to the
    // question. Each time she must still be held after the wait of 60.
    for (const char* const shown : {"a rule", "the question again"}) {
        hold(0, 120); // until all of it is there
        press(PAD_CROSS);
        EXPECT_FALSE(holdUntil(0, mayWalk, 60)) << shown;
    }
    hold(0, 120);
    ASSERT_TRUE(readOn(ENOUGH));
    EXPECT_TRUE(holdUntil(0, mayWalk));
}

TEST_F(Parking, PellCallsOnceAndLetsHerGo) {
    ASSERT_TRUE(continueGame("the parking: it rings"));
    EXPECT_TRUE(isShut(ShelterB1AccessTunnel));
    ASSERT_TRUE(useCaption(TELEPHONE));
    ASSERT_TRUE(goOnUntil([] { return gGameSession->uiOpen != 0; })) << "she is offered to save";
    // She declines to save, and the door opens all the same. The answered call is enough.
    ASSERT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
    EXPECT_NE(view(), 20);
    EXPECT_TRUE(goThroughDoor(ShelterB1AccessTunnel));
}

} // namespace
