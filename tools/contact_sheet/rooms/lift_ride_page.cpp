// The first ride in the shelter's lift, with Darro, and where it ends.
#include "contact_sheet/played_show.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

// Plays the lift ride from a new game and takes twelve shots: one for each of the eleven texts and
// one once she can walk again. The shots and the page's names are paired by their order alone, so
// a look() added or removed needs its name changed too.
class LiftShow : public PlayedShow<> {
public:
    void play() {
        mayBeUnseen = true;
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 7, .warp = 4, .variant = 5}));
        // Set after newGame and before enter, so that the lift is entered with the schedule
        // already in place.
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_LIFT_AND_SEWERS);
        enter(placeIn(STAGE_SHELTER, area::ShelterB2Elevator, {.view = 2}));
        for (s32 i = 0; i != TEXTS; i++) {
            hold(0, 70);
            look();
            press(PAD_CROSS);
        }
        pressUntil(PAD_CROSS, mayWalk);
        hold(0, 60);
        look();
    }

    // Counts both the shots in the loop and the names built below, which keeps the two in step.
    static constexpr s32 TEXTS = 11;
};

std::vector<std::string> _names() {
    std::vector<std::string> names;
    for (s32 i = 1; i <= LiftShow::TEXTS; i++) {
        names.push_back("the ride " + std::to_string(i));
    }
    names.push_back("the second basement");
    return names;
}
const ContactPage _gRide("lift ride", playedShots(_names(), &LiftShow::play));

} // namespace
