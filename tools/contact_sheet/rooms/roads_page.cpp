// The fountain, the forked road and the promenade as they are played: water, rides, and who waits there.
#include "contact_sheet/played_show.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/script.h"
#include "main/disc/cdqueue.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/meridane/meridane_areas.h"

namespace {

// Plays three scenes in Meridane, each from a new game and for a page of its own: the fountain
// from three points, the rides up and down, and the ambush at the forked road. Rides are films, so
// their shots are timed by the movie's frame through lookAt; the other shots use held frames or
// her regaining control. Looks and titles are paired by order.
class RoadsShow : public PlayedShow<> {
public:
    void playFountain() {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneFountain, {.view = 7, .warp = 5}));
        for (const auto& [x, z] : {std::pair{2600, -5100}, {4700, -5100}, {-600, -5100}}) {
            goTo(x, z);
            hold(0, 60);
            look();
        }
    }
    void playRides() {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad));
        look();
        // Set before she walks to the escalator, so the flag is in place when she presses the
        // button there.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 2);
        goTo(-1400, -1500);
        goTo(-900, -3000);
        look();
        turnTo(1024);
        press(PAD_CROSS);
        hold(0, 30);
        look();
        lookAt(30);
        lookAt(100);
        // The ride up must have ended in the observatory, with her in control, before the next
        // place is entered; the way down is started by entering the road through warp 2.
        holdUntil(
            0, [] { return gGameSession->location.area == area::MeridaneObservatory && mayWalk(); }, 1500);
        enter(placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.warp = 2}));
        lookAt(25);
        enter(placeIn(STAGE_MERIDANE, area::MeridanePromenade, {.warp = 4}));
        lookAt(15);
        lookAt(50);
        holdUntil(0, mayWalk, 900);
        look();
    }
    void playAmbush() {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad));
        // The flag comes before the second enter, so the road is entered anew with it set.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 3);
        enter(placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.roomState = 2, .variant = 8}));
        holdUntil(0, mayWalk);
        turnTo(1024);
        // She walks on with the stick's up button held until the script starts, and only then does
        // the count of frames for the shots begin.
        holdUntil(PAD_UP, [] { return evsIsScriptRunning(); });
        for (s32 i = 0; i != 4; i++) {
            hold(0, 40);
            look();
        }
    }

private:
    /// In this frame of a ride.
    void lookAt(s32 frame) {
        // The frame is compared with >=, so a film that has already passed the exact number still
        // ends the wait. A count is accepted only while a movie is ready. In playRides the numbers
        // must rise within one film, as with 30 and then 100.
        holdUntil(0, [frame] { return gCdCmdQueue.movieReady && gCdCmdQueue.movieFrame >= frame; });
        hold(0);
        look();
    }
};

const ContactPage _gFountain("fountain", playedShots({"the fountain", "from the west", "from the east"},
                                                     &RoadsShow::playFountain));
const ContactPage _gRides("rides", playedShots({"the forked road", "before the escalator", "she steps on",
                                                "she rides", "far up", "and down again",
                                                "the lift to the promenade", "it comes down", "she is there"},
                                               &RoadsShow::playRides));
const ContactPage _gAmbush("caterpillars leap in",
                           playedShots({"she turns about", "they leap in", "leaves fall", "the fight"},
                                       &RoadsShow::playAmbush));

} // namespace
