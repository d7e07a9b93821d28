// The agency's car park: each view, Tobrin's sign and the tailgate, and the long talk as it is read.
#include "contact_sheet/played_show.h"
#include "gameplay/scripts/cap_player.h"
#include "main/disc/cdqueue.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/meridane/meridane_areas.h"

namespace {

// Three runs with 10, 12 and 6 pictures, in the order of the names on the pages below. Flags are
// set after newGame() and, where a scene depends on them, before the room is entered again.
class CarParkShow : public PlayedShow<> {
public:
    void showViews() {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 6}));
        gameFlagSetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 1);
        for (const u8 view : {1, 5, 6, 7, 8, 9, 12, 13}) {
            showView(view);
        }
        // Views 2 and 4 are shown in another state of the room, which takes a new entry; changing
        // the view alone would keep the old state.
        enter(placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 2, .roomState = 2, .warp = 4}));
        for (const u8 view : {2, 4}) {
            showView(view);
        }
    }
    void playArrival() {
        startProgram();
        newGame();
        gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_TOWER);
        gameFlagSetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 1);
        enter(
            placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 5, .roomState = 3, .warp = 3, .variant = 2}));
        // One picture for each of the twelve names. The talk goes on only by the two presses after
        // a picture, so a text is shot before it is dismissed.
        for (s32 i = 0; i != 12; i++) {
            hold(0, 75);
            look();
            press(PAD_CROSS);
            hold(0, 8);
            press(PAD_CROSS);
        }
    }

    /// To the tower, then to the desert.
    void playDrives() {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 5, .warp = 3}));
        gameFlagSetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 1);
        drive();
        enter(
            placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 5, .roomState = 3, .warp = 3, .variant = 2}));
        gameFlagSetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE, 3);
        pressUntil(PAD_START, mayWalk);
        // Set again, so that drive() finds 3 here whatever the skipped scene has left.
        gameFlagSetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE, 3);
        drive();
    }

private:
    // Takes three pictures: the question, then two of the movie. It leaves the room's state to the
    // caller, which is why playDrives() can use it for both journeys.
    void drive() {
        goTo(-900, 1400);
        turnTo(1024);
        // Presses until the talk has really begun, for the answer below would otherwise go
        // nowhere.
        pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; });
        hold(0, 100);
        look();
        press(PAD_RIGHT);
        hold(0, 10);
        press(PAD_CROSS);
        hold(0, 100);
        press(PAD_CROSS);
        // The movie starts some time after the answer. Its step is 0 while none plays, so this
        // waits for the start and the next wait for the end.
        holdUntil(0, [] { return gCdCmdQueue.movieStep != 0; });
        for (s32 i = 0; i != 2; i++) {
            hold(0, 80);
            look();
        }
        holdUntil(
            0, [] { return gCdCmdQueue.movieStep == 0; }, 2000);
        // Leaves time for what follows the movie before the next journey begins.
        hold(0, 600);
    }
    void showView(u8 view) {
        // Writes the view straight into the current location, so she needn't walk to where it
        // would show; the 40 frames let the room change over.
        gMcSaveData[0].state.location.view = view;
        hold(0, 40);
        look();
    }
};

const ContactPage _gViews("car park", playedShots({"the tailgate", "east", "west", "the telephone", "both",
                                                   "a call", "Kesra", "Tobrin", "the shutter", "Pell"},
                                                  &CarParkShow::showViews));
const ContactPage _gArrival("car park arrival",
                            playedShots({"1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11", "12"},
                                        &CarParkShow::playArrival));
const ContactPage _gDrives("car park drives", playedShots({"where to?", "to the tower", "2", "where to now?",
                                                           "to the desert", "2"},
                                                          &CarParkShow::playDrives));

} // namespace
