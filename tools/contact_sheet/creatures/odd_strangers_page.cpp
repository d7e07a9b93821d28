// Where the second odd stranger waits for her, as it is played.
#include "contact_sheet/played_show.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/meridane/meridane_areas.h"

namespace {

// Plays four meetings with the stranger as a player would, each from a new game: it enters the
// place, walks or shoots, and takes pictures while the stranger comes. Nothing forces the
// stranger's state; the timing rests on where she goes and how long buttons are held. Each page at
// the bottom pairs one of the methods with its names by position, so a look() more or less means a
// name more or less.
class OddStrangersShow : public PlayedShow<> {
public:
    /// Bent in its corner, until it has straightened.
    void playToilet() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachToilet, {.view = 2}));
        goTo(-1660, 300);
        // Both must hold: the battle is on and no event is running any more. The frames of the
        // pictures count from here: 15, 45, then 57, 69 and 81.
        pressUntil(PAD_START, [] { return sceneIsBattleActive() && !gGameSession->eventState; });
        hold(0, 15);
        look();
        hold(0, 30);
        look();
        lookOn(3, 12);
    }
    /// She comes from the square, and shoots at a rat.
    void playRoad() {
        begin();
        enter(placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.warp = 3, .variant = 3}));
        look();
        hold(PAD_SQUARE, 40); // the battle begins meanwhile
        hold(0, 20);
        // Comes after the shot has brought on the battle and 20 idle frames; the seven pictures
        // after it follow the stranger until it has her.
        hold(PAD_R1, 12);
        lookOn(7, 14);
    }
    void playPatio() {
        begin();
        // Set before entering, so that the patio is entered with this progress already in place.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 4);
        enter(placeIn(STAGE_MERIDANE, area::MeridanePatio, {.roomState = 3, .warp = 3, .variant = 4}));
        // Walking has to wait until she is free to move, or goTo would begin too early.
        holdUntil(0, mayWalk);
        look();
        goTo(-4300, 200);
        lookOn(5, 30);
    }
    void playObservatory() {
        begin();
        enter(placeIn(STAGE_MERIDANE, area::MeridaneObservatory, {.view = 2, .warp = 2, .variant = 11}));
        holdUntil(0, mayWalk);
        // Walks in two legs, through a corner point, instead of straight to the end.
        goTo(-1500, -1748);
        goTo(-300, -4600);
        look();
        lookOn(5, 30);
    }

private:
    void begin() {
        startProgram();
        newGame();
    }
    // Waits before each picture, so the first one comes a full interval after the call.
    void lookOn(s32 times, s32 frames) {
        for (s32 i = 0; i != times; i++) {
            hold(0, frames);
            look();
        }
    }
};

const ContactPage _gToilet("odd_toilet", playedShots({"bent over", "it straightens", "it turns to her",
                                                      "it comes", "it is there"},
                                                     &OddStrangersShow::playToilet));
// Eight names for one look() and the seven of lookOn.
const ContactPage _gRoad("odd_road", playedShots({"rats", "she shoots", "it roars", "it comes", "it runs",
                                                  "it is there", "it reaches out", "it has her"},
                                                 &OddStrangersShow::playRoad));
const ContactPage _gPatio("odd_patio", playedShots({"moths", "she is there", "on its round", "it notices her",
                                                    "it runs", "it is there"},
                                                   &OddStrangersShow::playPatio));
const ContactPage _gObservatory("odd_observatory",
                                playedShots({"by the telescope", "it reaches out", "it has her", "it strikes",
                                             "it lets go", "it roars"},
                                            &OddStrangersShow::playObservatory));

} // namespace
