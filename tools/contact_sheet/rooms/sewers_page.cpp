// From the incinerator's control room to the lift, played: Darro waits, the reservoir runs dry, its water
// stands in the sewers, a hatch opens.
#include "contact_sheet/played_show.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/guide_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Plays three stretches of the way through the shelter and photographs them. Arrival and sewers
// build their state from a new game and flags, while the reservoir continues a game by name.
// Places are photographed through lookFrom and conversations through watch, with single looks
// between them. The pages repeat one caption, so their counts have to be worked out from the
// scripts: a further lookFrom is one picture more, a watch as many as its second argument says.
class SewersShow : public PlayedShow<Guide> {
public:
    void playArrival() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 7, .warp = 4, .variant = 5}));
        // The schedule is set between the new game and the entrance: the new game comes first so
        // that it cannot undo the flag, and the room finds it on entry.
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_LIFT_AND_SEWERS);
        enter(placeIn(STAGE_SHELTER, area::ShelterB3IncineratorControlRoom, {.view = 6, .warp = 4}));
        // Seven pictures, and one more after she is free: the eight of the page.
        watch(45, 7);
        beFree();
        look();
    }

    void playReservoir() {
        enum Caption { CONTROLS = 3 };
        continueGame("the reservoir");
        hold(0, 40);
        look();
        lookFrom(-2000, 0);
        lookFrom(-1500, 4200);
        useCaption(CONTROLS);
        hold(0, 60);
        look();
        press(PAD_CROSS);
        // Eighteen of the page's 27 pictures come from here; four are taken before and five after.
        watch(38, 18);
        beFree();
        look();
        lookFrom(-2000, 0);
        lookFrom(0, 0);
        lookFrom(500, -4500);
        lookFrom(4500, -3000);
    }

    void playSewers() {
        enum Caption { HATCH = 1 };
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::ShelterB4LowerSewer, {.view = 5, .warp = 3, .variant = 5}));
        gameFlagSetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE, 1);
        // The same room, view and warp as in the new game, but entered again as variant 2 now that
        // the reservoir's flag is set.
        enter(placeIn(STAGE_SHELTER, area::ShelterB4LowerSewer, {.view = 5, .warp = 3, .variant = 2}));
        hold(0, 40);
        look();
        for (const s32 x : {-9000, -5000, 0, 4000, 8000, 13500}) {
            lookFrom(x, -900);
        }
        // She goes through the door by play instead of being set down behind it, so the upper
        // sewer is reached from the lower one with its state carried along.
        goThroughDoor(area::ShelterB4UpperSewer);
        look();
        lookFrom(-4000, 9000);
        lookFrom(2000, 9000);
        lookFrom(2800, 3500);
        lookFrom(2800, 0);
        useCaption(HATCH);
        hold(0, 60);
        look();
        press(PAD_CROSS);
        watch(40, 3);
    }

private:
    void lookFrom(s32 x, s32 z) {
        // Any spot within a square of 500 around the point will do, so she need not reach it
        // exactly.
        walkInto({.middle = {static_cast<float>(x), static_cast<float>(z)}, .width = 500, .depth = 500});
        hold(0, 40);
        look();
    }
    void watch(s32 every, s32 times) {
        for (s32 i = 0; i != times; i++) {
            // Waits first, looks, then presses Cross, so a text has had its time to appear before
            // the picture and is moved on only afterwards. The last press comes after the last
            // picture.
            hold(0, every);
            look();
            press(PAD_CROSS);
        }
    }
};

const ContactPage _gPages[] = {
    {"control room", playedShots(std::vector<std::string>(8, "Darro waits"), &SewersShow::playArrival)},
    {"reservoir", playedShots(std::vector<std::string>(27, "the water"), &SewersShow::playReservoir)},
    {"sewers", playedShots(std::vector<std::string>(16, "flooded"), &SewersShow::playSewers)},
};

} // namespace
