// The gantry over the pod, as she sees it: the scene with the chains, its movie, and what follows.
#include "contact_sheet/played_show.h"
#include "main/memory/place_in.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "stages/shelter/shelter_areas.h"

namespace {

constexpr s32 PICTURES = 48, COLUMNS = 6;

class GantryShow : public PlayedShow<> {
public:
    /// One every five seconds.
    void play() {
        constexpr s32 APART = 140;
        constexpr u8 TUNNEL = 17;
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 7, .warp = 4}));
        enter(placeIn(STAGE_SHELTER, area::ShelterB1PodServiceGantry));
        while (pictures.size() != PICTURES && gMcSaveData[0].state.location.area != TUNNEL) {
            hold(0, APART);
            look();
        }
    }
};

const ContactPage
    _gGantry("gantry", playedShots(std::vector<std::string>(PICTURES, "gantry"), &GantryShow::play), COLUMNS);

} // namespace
