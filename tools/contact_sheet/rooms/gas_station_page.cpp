// The gas station by night: the burning car, flashes, Darro's red line, and the talk after the fight.
#include "contact_sheet/played_show.h"
#include "gameplay/scenes/enemy.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// Plays the night gas station twice for two pages of pictures, each run starting afresh through
// comeIn. The encounter takes a picture every 18 frames, 36 of them in 648 frames. The talk first
// ends the fight by emptying the scavengers' life, then waits for the event that follows and pages
// through it. The same counts size the loops and the lists of names, so a page gets one picture
// for each name.
constexpr s32 STEP = 18, PICTURES = 36, TALKS = 18, LONG_STEP = 40;

class GasStationShow : public PlayedShow<> {
public:
    void encounter() {
        comeIn();
        for (s32 i = 0; i != PICTURES; i++) {
            hold(0, STEP);
            look();
        }
    }
    void talk() {
        comeIn();
        hold(0, 20);
        press(PAD_START);
        holdUntil(0, mayWalk);
        hold(0, 30);
        for (s32 i = 0; i != 5; i++) {
            // Places without an actor, and actors that are no enemies, are passed over.
            if (Task* const scavenger = sceneFindPlacedActor(i); scavenger && enemyOf(scavenger)) {
                enemyOf(scavenger)->hp = 0;
            }
        }
        holdUntil(0, [] { return gGameSession->eventState != 0; });
        for (s32 i = 0; i != TALKS; i++) {
            hold(0, LONG_STEP);
            look();
            press(PAD_CROSS);
        }
    }

private:
    void comeIn() {
        mayBeUnseen = true;
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachDilapidatedHouse, {.view = 2}));
        // Set after the new game and before the entry, so that the flag is already there when the
        // night station is set up.
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT);
        enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGasStation, {.view = 6, .warp = 3}));
    }
};

const ContactPage _gEncounter("gas station by night",
                              playedShots(contactFrameNames("a car burns, ", PICTURES, STEP),
                                          &GasStationShow::encounter),
                              6),
    _gTalk("gas station talk",
           playedShots(contactFrameNames("he stays, ", TALKS, LONG_STEP), &GasStationShow::talk), 6);

} // namespace
