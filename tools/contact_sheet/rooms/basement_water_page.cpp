// The second basement's flooded rooms, played: the corridor over deep water, the septic tank with what swims
// there, and the pod's lower station.
#include "contact_sheet/played_show.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "tour/guide_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Each play function is one visit, and its looks have to match the names in _gPages in number and
// order: 8 in the corridor, 10 in the tank, 3 at the pod.
class BasementWaterShow : public PlayedShow<Guide> {
public:
    void playCorridor() {
        continueGame("the main corridor: a platform with power");
        hold(0, 40);
        look();
        // She walks on from where the last look left her, so the order of these points is a route:
        // down the corridor, then to the platforms at its sides.
        lookFrom(300, -4200);
        lookFrom(300, -9900);
        lookFrom(300, -12000);
        lookFrom(-2600, -10000);
        lookFrom(-4700, -10000);
        lookFrom(-2600, -2000);
        lookFrom(2600, -2000);
    }
    void playTank() {
        continueGame("the septic tank");
        hold(0, 40);
        look();
        goTo(0, -2400);
        // The scene runs by itself here; the pictures follow waits of 60, 40 and 40 frames.
        for (const s32 frames : {60, 40, 40}) {
            hold(0, frames);
            look();
        }
        beFree();
        look();
        // Walking into this field brings on the second scene, which the next four pictures follow.
        walkInto({.middle = {0, -6080}, .width = 600, .depth = 400});
        for (const s32 frames : {60, 30, 40, 40}) {
            hold(0, frames);
            look();
        }
        // The fight is shot only when the event is over, and 90 frames later, when things have
        // begun to move.
        pressUntil(PAD_CROSS, [] { return !gGameSession->eventState; });
        hold(0, 90);
        look();
    }
    void playPod() {
        // The shelter is on the second disc, so this start needs both.
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::ShelterB2PodAccessTunnel, {.view = 4, .warp = 3, .variant = 5}));
        look();
        lookFrom(1700, -1800);
        lookFrom(1700, -9000);
    }

private:
    void lookFrom(s32 x, s32 z) {
        // The casts are needed because braces refuse to narrow an s32 to a float.
        walkInto({.middle = {static_cast<float>(x), static_cast<float>(z)}, .width = 500, .depth = 500});
        // Gives the view 40 frames to change and settle before the picture.
        hold(0, 40);
        look();
    }
};

const ContactPage _gPages[] = {
    {"flooded corridor", playedShots({"from the tank", "its middle", "the laboratory's door", "to the lift",
                                      "a platform", "on the platform", "the other one", "the breeding room"},
                                     &BasementWaterShow::playCorridor)},
    {"septic tank", playedShots({"the door", "something swims", "it passes", "it knows", "she is free",
                                 "they turn round", "one comes up", "it roars", "it threatens", "the fight"},
                                &BasementWaterShow::playTank)},
    {"lower station", playedShots({"the pod", "the bend", "the tunnel"}, &BasementWaterShow::playPod)},
};

} // namespace
