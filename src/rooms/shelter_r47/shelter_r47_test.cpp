// The terminal room, played: alone at console and maps, with Tobrin who shows them, with Darro, and the memo.
#include "gameplay/areas/area.h"
#include "gameplay/areas/saved_slots.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/panels/panel_fixture.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "rooms/shelter_r47/map_pages.h"
#include "rooms/shelter_r47/terminal_pad_fixture.h"
#include "rooms/shelter_r47/terminals.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

#include <map>
#include <set>
#include <vector>

namespace {

using namespace terminal_room;

// Plays the terminal room in whole scenes and compares the view, the flags and the objective with
// what her steps must have left behind. A test continues a named save, waits until she is free,
// opens console or maps, and clicks through the steps of TerminalPad. Those steps wait for the
// pointer themselves and return false on failure, so they are chained with && and the chain ends
// at the first that fails. Where a first click only explains, isTold() reads the text to its end
// before the click is repeated.
constexpr s32 ACTION_MAPS = 5, ACTION_CONSOLE = 6;

s32 _flag(s32 number) {
    return gameFlagGetNibble(number);
}
u8 _view() {
    return gMcSaveData[0].state.location.view;
}

class TerminalRoom : public TerminalPad<PanelPad<Guide>> {
protected:
    // The pointer has to be back first, since it is away while a caption runs. Circle is then
    // pressed until she may walk, so this fits only where nothing holds her at the panel.
    bool leave() { return waitForPointer() && pressUntil(PAD_CIRCLE, mayWalk); }
};

TEST_F(TerminalRoom, HerFirstClickExplainsAndTheNextOneSwitches) {
    ASSERT_TRUE(continueGame("the terminal room: a memo") && beFree());
    for (const s32 flag : {GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED, GAME_FLAG_TERMINAL_ROOM_SWITCH_2,
                           GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS, GAME_FLAG_TERMINAL_ROOM_SWITCH_4,
                           GAME_FLAG_SHELTER_WATCHERS_DISABLED}) {
        gameFlagSetNibble(flag, 0); // whoever comes that far has thrown them
    }
    ASSERT_TRUE(useAction(ACTION_CONSOLE));
    // The first click on a row is answered with a caption and leaves the view at the first switch.
    // The same click again, below, changes the view.
    ASSERT_TRUE(chooseRow(2) && isTold());
    EXPECT_EQ(_view(), VIEW_FIRST_SWITCH);
    EXPECT_EQ(_flag(GAME_FLAG_MAP_MARK_B1_TRANSFER_TUNNEL), 2);
    ASSERT_TRUE(chooseRow(2) && waitForPointer());
    EXPECT_EQ(_view(), VIEW_PLATFORM_SWITCH);
    EXPECT_EQ(_flag(GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR), 2);
    // The button explains itself once as well, apart from the rows: the mark stays at 2 after this
    // press and falls to 0 with the next.
    ASSERT_TRUE(pressButton() && isTold());
    EXPECT_EQ(_flag(GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR), 2);
    ASSERT_TRUE(pressButton() && waitForPointer());
    EXPECT_EQ(_flag(GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR), 0) << "the map knows at once";
    EXPECT_EQ(_flag(GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS), 0) << "the door only when she leaves";

    ASSERT_TRUE(chooseRow(1) && waitForPointer());
    EXPECT_EQ(_view(), VIEW_DEAD_CAMERA);
    EXPECT_FALSE(pressButton()) << "it has none";
    // These rows need no isTold(), because row and button have both been explained by now and a
    // single click acts. Row 0 comes last, since the console already opened on its view.
    constexpr struct {
        s32 row, flag;
        u8 view;
    } OTHERS[] = {{3, GAME_FLAG_TERMINAL_ROOM_SWITCH_4, VIEW_SKY},
                  {4, GAME_FLAG_SHELTER_WATCHERS_DISABLED, VIEW_WATCHERS},
                  {0, GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED, VIEW_FIRST_SWITCH}};
    for (const auto& [row, flag, view] : OTHERS) {
        ASSERT_TRUE(chooseRow(row) && waitForPointer()) << row;
        EXPECT_EQ(_view(), view);
        ASSERT_TRUE(pressButton() && waitForPointer()) << row;
    }
    ASSERT_TRUE(leave());
    EXPECT_EQ(_view(), VIEW_GALLERY);
    EXPECT_EQ(_flag(GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS), 1);
    for (const auto& [row, flag, view] : OTHERS) {
        EXPECT_EQ(_flag(flag), 1) << row;
    }
    // Row 1 shows the camera without a button, so its flag must still have the 0 from the start of
    // the test.
    EXPECT_EQ(_flag(GAME_FLAG_TERMINAL_ROOM_SWITCH_2), 0);
}

TEST_F(TerminalRoom, ItsMapsHaveFivePagesInARing) {
    ASSERT_TRUE(continueGame("the terminal room: a memo") && beFree());
    ASSERT_TRUE(useAction(ACTION_MAPS));
    // The first click back is only explained, so the view stays on page 0. The second wraps round
    // to the last page, VIEW_FIRST_MAP + 4.
    ASSERT_TRUE(turnBack() && isTold());
    EXPECT_EQ(_view(), VIEW_FIRST_MAP);
    ASSERT_TRUE(turnBack() && waitForPointer());
    EXPECT_EQ(_view(), VIEW_FIRST_MAP + 4);
    // Turning on has an explanation of its own, although turning back has had one. The maps
    // therefore still show page 4 here, and the first turn in the loop wraps to page 0.
    ASSERT_TRUE(turnOn() && isTold());
    for (s32 page = 0; page != 5; page++) {
        ASSERT_TRUE(turnOn() && waitForPointer()) << page;
        EXPECT_EQ(_view(), VIEW_FIRST_MAP + page);
    }
    ASSERT_TRUE(leave());
    EXPECT_EQ(_view(), VIEW_GALLERY);
}

/// Over a whole round of their light.
TEST_F(TerminalRoom, ItsMapsMarkWhereSomebodyIs) {
    watch();
    ASSERT_TRUE(continueGame("the terminal room: a memo") && beFree());
    const std::set<u8> marked = {area::ShelterB1Armory, area::ShelterB1Storeroom};
    // Sets or clears the bit for all marks of the page, so that what the save holds can't decide
    // the result. This comes before the maps are opened.
    for (const MapMark& mark : MAP_MARKS[PAGE_B1]) {
        u8& flags = areaSavedSlot(mark.stage, mark.area)->spawnFlags;
        flags = static_cast<u8>(marked.contains(mark.area) ? flags | AREA_SPAWN_MAP_MARK
                                                           : flags & ~AREA_SPAWN_MAP_MARK);
    }
    ASSERT_TRUE(useAction(ACTION_MAPS) && holdUntil(0, [] { return _view() == VIEW_FIRST_MAP; }));
    hold(0, 60); // until the map is whole
    // Collects the colors seen at the place of a mark, by area. A lit mark changes over the eight
    // looks and gives more than one color, while an unlit place keeps a single one.
    std::map<u8, std::set<u16>> colors;
    for (s32 look = 0; look != 8; look++) {
        hold(0, 8);
        const std::vector<u16> picture = shown();
        for (const MapMark& mark : MAP_MARKS[PAGE_B1]) {
            // Marks are placed from the middle of the screen, but the picture is a flat row of
            // pixels from the top left corner.
            const s32 x = DISPLAY_WIDTH / 2 + mark.x, y = DISPLAY_HEIGHT / 2 + mark.y;
            colors[mark.area].insert(picture[static_cast<size_t>(y * DISPLAY_WIDTH + x)]);
        }
    }
    for (const auto& [number, seen] : colors) {
        EXPECT_EQ(seen.size() > 1, marked.contains(number)) << "area " << +number;
    }
}

TEST_F(TerminalRoom, TobrinShowsHerOnlyWhatHeWants) {
    constexpr s32 ACTION_TOUR = 3;
    ASSERT_TRUE(continueGame("the terminal room: Tobrin") && beFree());
    ASSERT_TRUE(useAction(ACTION_TOUR));
    // Makes a condition for goOnUntil(): the tour is at exactly this step and the pointer is
    // there, so that a click will be taken.
    const auto comesTo = [](s32 step) {
        return [step] { return _flag(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS) == step && isPointerThere(); };
    };
    ASSERT_TRUE(goOnUntil(comesTo(2)));
    EXPECT_EQ(objectiveNow(), OBJECTIVE_TERMINAL_ROOM_TOBRIN_MET);
    // Row 3 is asked for out of turn. It is answered with a caption, and the view doesn't change.
    ASSERT_TRUE(chooseRow(3) && isTold());
    EXPECT_EQ(_view(), VIEW_FIRST_SWITCH) << "not yet";
    // leave() won't do here, as it would go on pressing until she may walk. One press and 20
    // frames show that the view stays.
    press(PAD_CIRCLE);
    hold(0, 20);
    EXPECT_EQ(_view(), VIEW_FIRST_SWITCH) << "she stays";
    for (s32 row = 1; row <= 3; row++) {
        ASSERT_TRUE(chooseRow(row)) << row;
        // Waits for the caption to start and reads it, without isTold(), which would also demand
        // the pointer back before the tour goes on.
        ASSERT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; }) && readOn()) << row;
    }
    ASSERT_TRUE(goOnUntil(comesTo(4)));
    ASSERT_TRUE(turnBack() && isTold());
    press(PAD_CIRCLE);
    hold(0, 20);
    // At the maps Circle is answered as well: isTold() holds only if a caption is running after
    // the press.
    ASSERT_TRUE(isTold()) << "she stays";
    for (s32 page = 1; page <= 3; page++) {
        ASSERT_TRUE(turnOn()) << page;
    }
    ASSERT_TRUE(beFree());
    EXPECT_EQ(_flag(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS), 5);
    EXPECT_EQ(_view(), VIEW_GALLERY);
    ASSERT_TRUE(goTo(15250, 5910) && turnTo(1024));
    press(PAD_CROSS);
    EXPECT_TRUE(holdUntil(
        0, [] { return capIsBusy() != 0; }, 60))
        << "he answers whoever stands beside him";
    EXPECT_TRUE(beFree());
    EXPECT_TRUE(goThroughDoor(area::ShelterB1PodAccessTunnel));
}

TEST_F(TerminalRoom, DarroComesInBehindHer) {
    ASSERT_TRUE(continueGame("the terminal room: Darro") && beFree());
    // The save may lie before or after the scene. It is played only if its flag is still clear,
    // and the checks below hold for both.
    if (!_flag(GAME_FLAG_TERMINAL_ROOM_DARRO_SCENE_SEEN)) {
        ASSERT_TRUE(useAction(1) && beFree());
    }
    EXPECT_EQ(_flag(GAME_FLAG_TERMINAL_ROOM_DARRO_SCENE_SEEN), 1);
    EXPECT_EQ(_flag(GAME_FLAG_SHELTER_DARRO_PROGRESS), 2);
    EXPECT_EQ(_flag(GAME_FLAG_COMPANION_1_SCHEDULE), DARRO_TERMINAL_ROOM_TO_CORRIDOR);
    EXPECT_EQ(objectiveNow(), OBJECTIVE_TERMINAL_ROOM_DARRO_MET);
    ASSERT_TRUE(useAction(ACTION_CONSOLE) && chooseRow(1));
    ASSERT_TRUE(isTold() && leave()) << "he doesn't keep her";
}

TEST_F(TerminalRoom, AMemoLiesAtTheTelephone) {
    constexpr s32 TELEPHONE = 1;
    ASSERT_TRUE(continueGame("the terminal room: a memo") && beFree());
    ASSERT_TRUE(useCaption(TELEPHONE) && beFree());
    EXPECT_TRUE(inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_TOBRIN_MEMO));
    gameFlagSetNibble(GAME_FLAG_MEMO_READ, 1); // as the menu does
    // The same telephone now gives the call instead of the memo, because the memo counts as read.
    ASSERT_TRUE(useCaption(TELEPHONE));
    EXPECT_TRUE(holdUntil(0, [] { return _view() == VIEW_CALL; }));
    ASSERT_TRUE(goOnUntil([] { return gGameSession->uiOpen != 0; }));
    ASSERT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
    EXPECT_EQ(_flag(GAME_FLAG_MEMO_CALL_MADE), 1);
}

TEST_F(TerminalRoom, BothAreLeftAHundredTimes) {
    ASSERT_TRUE(continueGame("the terminal room: a memo") && beFree());
    // Even rounds open the console and odd ones the maps, 50 each. They are opened directly,
    // without a walk to their places.
    for (s32 times = 0; times != 100; times++) {
        SCOPED_TRACE(times);
        (times & 1 ? openMaps : openConsole)(SHE_ALONE);
        hold(0, 10);
        ASSERT_TRUE(leave());
        // Whatever a panel takes for itself must be given back on closing, or she would be stuck
        // in a later round.
        ASSERT_FALSE(gGameSession->hideHud || gGameSession->cutsceneHold || gGameSession->eventState);
    }
}

} // namespace
