// The landing pad: the way round it, Ostrane's arrival and his end, and the departure with the helicopter.
#include "contact_sheet/played_show.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"

namespace {

// Plays the landing pad three times for three pages: round its edge, through Ostrane's scenes, and
// away by helicopter. Each run goes through begin, and what happens then depends on
// landing_pad::gPhase, a global that lasts from one run to the next. The fight and the way to the
// departure are left out by setting the phase, ending his task or calling askToLeave. The methods
// take as many pictures as their pages have names: 13, 12 and 27.
constexpr u8 VIEW_OF_FLIGHT = 24;

class LandingPadShow : public PlayedShow<> {
public:
    void walkRound() {
        begin();
        look();
        constexpr s32 WAY[][2] = {{0, -6600},    {3500, -6600}, {6600, -6500},  {6600, 0},
                                  {6600, 4500},  {4500, 6600},  {0, 6600},      {-4500, 6600},
                                  {-6500, 4500}, {-6300, 1500}, {-6300, -2000}, {-6300, -5500}};
        // Set before the walk, as the round leads along the east side, where meetOstrane goes to
        // meet him while the phase is still WAITS.
        landing_pad::gPhase = landing_pad::FIGHT_IS_OVER;
        for (const auto& [x, z] : WAY) {
            goTo(x, z);
            look();
        }
    }

    void meetOstrane() {
        begin();
        goTo(6600, -6500);
        goTo(6600, -3300);
        for (const s32 frames : {50, 220, 30, 50, 50, 50}) { // with the second text he shows what he holds
            hold(0, frames);
            look();
            press(PAD_CROSS);
            press(PAD_CROSS);
        }
        // Waits no longer than 200 frames; the pictures go on even if she may not walk by then.
        holdUntil(0, mayWalk, 200);
        look();
        hold(0, 40);
        look();
        // His task is ended in place of a fight, and the four pictures after it show what follows.
        taskCallExit(sceneFindPlacedActor(landing_pad::OSTRANE));
        hold(0, 60);
        look();
        for (s32 text = 0; text != 3; text++) {
            press(PAD_CROSS);
            press(PAD_CROSS);
            hold(0, 60);
            look();
        }
    }

    void flyHome() {
        begin();
        landing_pad::gPhase = landing_pad::FIGHT_IS_OVER;
        landing_pad::askToLeave();
        hold(0, 40);
        look();
        press(PAD_CROSS);
        // Five pictures without a button, then eleven with a press after each: 640 frames in all
        // before the wait for the view of the flight.
        for (s32 i = 0; i != 5; i++) {
            hold(0, 40);
            look();
        }
        for (s32 i = 0; i != 11; i++) {
            hold(0, 40);
            look();
            press(PAD_CROSS);
        }
        holdUntil(
            0, [] { return gGameSession->location.view == VIEW_OF_FLIGHT; }, 900);
        // The pauses add up from the moment the view is seen to change: 30, 60, 86, 89, 92 and
        // 117, so three pictures lie close around the light.
        for (const s32 frames : {30, 30, 26, 3, 3, 25}) { // the searchlight dazzles in frame 89
            hold(0, frames);
            look();
        }
        hold(0, 60);
        press(PAD_CROSS);
        for (s32 i = 0; i != 4; i++) {
            hold(0, 50);
            look();
        }
    }

private:
    void begin() {
        // Written before the program starts, so that nothing in the new run sees the phase of the
        // one before.
        landing_pad::gPhase = landing_pad::WAITS; // the last run has left it
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 2}));
    }
};

const ContactPage _gWay("landing pad",
                        playedShots({"at the stairs", "the south", "the south-east", "a corner", "the east",
                                     "the north-east", "another corner", "the north", "the north-west",
                                     "a third one", "the west", "under the lift", "the south-west"},
                                    &LandingPadShow::walkRound));
const ContactPage _gOstrane("landing pad scenes",
                            playedShots({"put it down", "it has done its work", "nobody needs it", "stay",
                                         "the same to you", "he comes", "he strikes", "a fight", "is it over",
                                         "the lift", "it comes down", "won"},
                                        &LandingPadShow::meetOstrane));
const ContactPage _gFlight("landing pad departure",
                           playedShots({"a question",       "the lift rises", "it rises on",   "up there",
                                        "behind her",       "Ostrane",        "he crouches",   "he gets up",
                                        "he leaps, a shot", "a bomb",         "more than one", "it begins",
                                        "the tower shakes", "they wait",      "still",         "for a while",
                                        "a last jolt",      "a helicopter",   "nearer",        "its rotors",
                                        "its searchlight",  "frame 89",       "there it is",   "the movie",
                                        "far away",         "the tower",      "the agency"},
                                       &LandingPadShow::flyHome));

} // namespace
