// Saltreach's factory, whose lift she moves from a panel, and the breezeway, where she fishes for its key.
#include "contact_sheet/played_show.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// Plays two places with a panel or a grating that is worked by a pointer, and photographs what
// comes of it. Each show walks through its first part, then sets by hand what the second part
// needs and enters the place anew in a later state. Waits on the view, on an event or on a busy
// script stand where a fixed number of frames would not be reliable. Captions follow the order of
// the looks, including the two that every move of the lift adds.
class FactoryShow : public PlayedShow<PanelPad<PlayerTest>> {
public:
    void play() {
        mayBeUnseen = true;
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachFactory, {.view = 9, .warp = 2}));
        goTo(4530, 2500);
        hold(0, 60);
        look();
        readOn();
        goTo(3850, 3500);
        turnTo(0);
        press(PAD_CROSS);
        hold(0, 60);
        look();
        readOn();
        hold(0, 70);
        look();
        readOn();
        goTo(5950, 2150);
        turnTo(FACING_EAST);
        press(PAD_CROSS);
        hold(0, 90);
        look();
        press(PAD_CROSS);
        hold(0, 30);
        look();
        readOn();
        goTo(900, 680);
        look();
        turnTo(FACING_WEST);
        press(PAD_CROSS);
        hold(0, 30);
        point(-60, -55);
        look();
        // The three buttons lie at one height and differ in their x. The order matters to the
        // captions: "it rises" and "up" come first, then the turn, then the way down.
        moveLift(-60, 160); // up
        moveLift(21, 200);  // turned
        moveLift(-19, 160); // down
        press(PAD_CIRCLE);
        hold(0, 30);
        // The flag is written before the factory is entered again with roomState 2, so the
        // pictures that follow come from a state set here and not from where the lift was left.
        gameFlagSetNibble(GAME_FLAG_FACTORY_BARRIER_CLEARED, 1);
        enter(placeIn(STAGE_SALTREACH, area::SaltreachFactory, {.view = 10, .roomState = 2}));
        hold(0, 4);
        look();
        goTo(1300, 6830);
        turnTo(FACING_EAST);
        press(PAD_CROSS);
        hold(0, 55);
        look();
        // Waits for the script to start, not to end; the picture is taken 60 frames into it.
        holdUntil(0, [] { return capIsBusy() != 0; });
        hold(0, 60);
        look();
    }

private:
    // Takes one picture halfway and one at the end, so 160 frames give pictures after 80 and 160.
    // The count should be even, since halving an odd one loses a frame.
    void moveLift(s32 button, s32 frames) {
        choose(button, -55);
        hold(0, frames / 2);
        look();
        hold(0, frames / 2);
        look();
        // The next button may be chosen once view 5 is on again, with 20 frames more to spare.
        // Without this wait the following call would point while another view is shown.
        holdUntil(0, [] { return gMcSaveData[0].state.location.view == 5; });
        hold(0, 20);
    }
};

// Walks the lane until an event stops her, then returns with the magnet in hand and fishes with it
// through the grating.
class BreezewayShow : public PlayedShow<PanelPad<PlayerTest>> {
public:
    void play() {
        mayBeUnseen = true;
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachBreezeway));
        look();
        goTo(10500, 2200);
        look();
        goTo(14200, 2200);
        look();
        holdUntil(PAD_UP, [] { return gGameSession->eventState != 0; });
        hold(0, 12);
        look();
        hold(0, 40);
        look();
        hold(0, 120);
        // Progress and magnet are both in place before the breezeway is entered again, so the room
        // starts with them and useKey() finds the item in her inventory.
        gameFlagSetNibble(GAME_FLAG_BREEZEWAY_FACTORY_DOOR_PROGRESS, 2);
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET);
        enter(placeIn(STAGE_SALTREACH, area::SaltreachBreezeway, {.view = 4, .warp = 2, .variant = 2}));
        look();
        goTo(17400, 3750);
        look();
        turnTo(FACING_EAST);
        press(PAD_CROSS);
        hold(0, 30);
        point(0, 40);
        look();
        useKey(0, 40, INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET);
        hold(0, 20);
        look();
        // The pointer goes from (0, 34) over (52, 4) to (100, -40), so what is drawn follows a
        // path instead of jumping to its end.
        point(0, 34);
        point(52, 4);
        look();
        point(100, -40);
        look();
        hold(0, 60);
        look();
    }
};

// Sixteen captions: seven looks before the lift, two for each of its three moves, and three after
// the room is entered again.
const ContactPage _gFactory("factory",
                            playedShots({"somebody hammers", "the mains", "a lamp, red", "the lever", "green",
                                         "the panel's corner", "the panel", "it rises", "up", "it turns",
                                         "turned", "it sinks", "down", "from the other side", "its hatch",
                                         "something is in it"},
                                        &FactoryShow::play));
const ContactPage _gBreezeway("breezeway",
                              playedShots({"from the tower", "the lane", "rubble", "over the wall",
                                           "a chaser", "the gate", "the grating", "the key", "the magnet",
                                           "she draws it", "at the gap", "she has it"},
                                          &BreezewayShow::play));

} // namespace
