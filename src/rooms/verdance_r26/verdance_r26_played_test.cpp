#include "gameplay/doors/leave_room.h"
#include "gameplay/scripts/script.h"
#include "gameplay/tour/player_fixture.h"
#include "main/memory/place_in.h"
#include "main/tasks/session.h"

namespace {

class PresidentsOffice : public PlayerTest {};

/// Who watches and who skips it are in the tent afterwards: scenes_fixture.cpp has the row.
TEST_F(PresidentsOffice, StaysSilentInADemonstration) {
    constexpr s8 DEMONSTRATION = 9;
    startProgramWithBothDiscs();
    newGame();
    gMcSaveData[0].state.demoScene = DEMONSTRATION;
    roomLeaveByDoor(placeIn(STAGE_VERDANCE, area::VerdanceR26)); // scenes lead nowhere then
    const auto isHere = [] { return gGameSession->location.area == area::VerdanceR26 && mayWalk(); };
    ASSERT_TRUE(holdUntil(0, isHere));
    hold(0, 90);
    EXPECT_FALSE(evsIsScriptRunning());
    EXPECT_TRUE(isHere());
}

} // namespace
