#include "gameplay/doors/leave_room.h"
#include "gameplay/scripts/script.h"
#include "main/memory/place_in.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/player_fixture.h"

namespace {

class PresidentsOffice : public PlayerTest {};

/// Who watches and who skips it are in the tent afterwards: island_scene_rows_fixture.cpp has the row.
TEST_F(PresidentsOffice, StaysSilentInADemonstration) {
    startProgramWithBothDiscs();
    newGame();
    gMcSaveData[0].state.demoScene = DEMO_SCENE_ALONE;
    roomLeaveByDoor(placeIn(STAGE_VERDANCE, area::VerdanceR26)); // scenes lead nowhere then
    const auto isHere = [] { return isIn(area::VerdanceR26); };
    ASSERT_TRUE(holdUntil(0, isHere));
    hold(0, 90);
    EXPECT_FALSE(evsIsScriptRunning());
    EXPECT_TRUE(isHere());
}

} // namespace
