// The refuge: its telephone, and when its panel can be opened.
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

constexpr s32 PLUG = INVENTORY_COLLECTION_ID_JUMPER_PLUG;
constexpr u8 ACTION_PANEL = 1, VIEW_PANEL = 4;

// The base class gets the room's task, so these rules run against _start and the message handlers
// without the played room around them.
class RefugeRules : public RoomRulesTest {
protected:
    RefugeRules() : RoomRulesTest(mineRefugeRoomTask) {}
};

TEST_F(RefugeRules, ThePanelStaysShutOnceTheFarDoorIsOpen) {
    EXPECT_EQ(tryDoor(area::MineGorge), Passage{});
    // _start leaves _gCircuitPanelTask null, and _useKeyItem refuses whatever is used as long as
    // no panel task is there to take it.
    EXPECT_EQ(tell(ROOM_MESSAGE_USE_KEY_ITEM, PLUG), ROOM_KEY_ITEM_USE_REFUSED) << "no panel is open";
    // The 1 is a marker: _act sets this flag to 0 just before it spawns the panel, so a 1 that is
    // still there proves that it returned earlier.
    gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_FAR_DOOR_TRIED, 1);
    gameFlagSetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_STATE, 1);
    act(ACTION_PANEL);
    EXPECT_EQ(read(), "Caption 10");
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_FAR_DOOR_TRIED), 1) << "it hasn't been opened";
}

class Refuge : public PanelPad<Guide> {
protected:
    Refuge() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::MineRefuge, {.view = 2}));
    }
    static u8 view() { return gMcSaveData[0].state.location.view; }
    // The panel is recognised by its picture: while it is up, the saved location names view 4.
    static bool isPanelOpen() { return view() == VIEW_PANEL; }
    static bool isMenuOpen() { return gGameSession->uiOpen != 0; }
};

TEST_F(Refuge, SheCallsAndSaves) {
    constexpr s32 TELEPHONE = 1;
    // 15 is the index at which _call takes caption slot 14 of file 0; with any other it takes the
    // story's call from file 1.
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 15);
    ASSERT_TRUE(useCaption(TELEPHONE));
    const u8 before = 2;
    ASSERT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; }));
    EXPECT_EQ(view(), 6);
    hold(0, 60);
    // Down moves to the refusal, so the prompt flag must still be 0 and the view back at 2.
    press(PAD_DOWN);
    ASSERT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "not now";
    EXPECT_EQ(view(), before);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_REFUGE_PROMPT_ACCEPTED), 0);

    // The first call passes through the question and hands _call the view as -2, since the
    // close-up is already shown; the second finds the flag set and passes 6. Both must come back
    // to view 2.
    for (s32 calls = 0; calls != 2; calls++) { // the second time she isn't asked any more
        SCOPED_TRACE(calls);
        ASSERT_TRUE(useCaption(TELEPHONE));
        ASSERT_TRUE(pressUntil(PAD_CROSS, isMenuOpen));
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_REFUGE_PROMPT_ACCEPTED), 1);
        ASSERT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
        EXPECT_EQ(view(), before);
    }
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 3);
    ASSERT_TRUE(useCaption(TELEPHONE));
    EXPECT_TRUE(pressUntil(PAD_CROSS, isMenuOpen)) << "later, with another file's texts";
    ASSERT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
}

TEST_F(Refuge, ThePanelTellsOfTheLostPowerOnce) {
    // 1 is the state in which the panel's first step says caption 15; that step also moves it to
    // 2, so the second round opens without a word.
    gameFlagSetNibble(GAME_FLAG_MINE_REFUGE_SCENE_STATE, 1);
    for (const bool isTold : {false, true}) {
        ASSERT_TRUE(useAction(ACTION_PANEL));
        EXPECT_EQ(capIsBusy() == 0, isTold);
        // The panel's task waits while the caption is busy, so the first round needs Cross to end
        // it. The second must open with no button pressed.
        ASSERT_TRUE(pressUntil(isTold ? u16{0} : u16{PAD_CROSS}, isPanelOpen));
        hold(0, 60);
        EXPECT_TRUE(isPanelOpen());
        ASSERT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_REFUGE_SCENE_STATE), 2);
        // She was placed in view 2, but closing the panel leaves her in view 3, not in the panel's
        // own 4.
        EXPECT_EQ(view(), 3);
    }
}

} // namespace
