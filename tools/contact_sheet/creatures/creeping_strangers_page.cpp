// Where creeping strangers lie in wait, as it is played: in the south walkway, and on the forked road.
#include "contact_sheet/played_show.h"
#include "main/memory/place_in.h"
#include "stages/meridane/meridane_areas.h"

namespace {

class CreepingStrangersShow : public PlayedShow<> {
public:
    /// Among mossbacks, from the operating room on.
    void playMossbacks() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway,
                        {.view = 5, .warp = 2, .variant = 2}));
        meet(2000, 3600);
    }
    /// Among a mad chaser and a skull stalker, from the lift on.
    void playChaser() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway, {.view = 2, .variant = 3}));
        meet(-700, -4100);
    }
    void playRoad() {
        startProgram();
        newGame();
        enter(placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.warp = 3, .variant = 22}));
        meet(-800, 600);
    }

private:
    /// She waits there for whoever comes.
    void meet(s32 x, s32 z) {
        constexpr s32 TIMES = 10, FRAMES = 45;
        holdUntil(0, mayWalk);
        look();
        goTo(x, z);
        for (s32 i = 0; i != TIMES; i++) {
            look();
            hold(0, FRAMES);
        }
        look();
    }
};

const std::vector<std::string> _gNames = {"she comes", "she waits", "", "", "", "", "", "", "", "", "", ""};
const ContactPage _gMossbacks("creeping_mossbacks",
                              playedShots(_gNames, &CreepingStrangersShow::playMossbacks));
const ContactPage _gChaser("creeping_chaser", playedShots(_gNames, &CreepingStrangersShow::playChaser));
const ContactPage _gRoad("creeping_road", playedShots(_gNames, &CreepingStrangersShow::playRoad));

} // namespace
