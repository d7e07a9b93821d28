// The main corridor's basins are too deep for her.
#include "main/memory/place_in.h"
#include "main/tasks/task.h"
#include "shared/kit/creature.h"
#include "shared/moves/steering.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

namespace {

class CorridorPlayed : public PlayerTest {};

TEST_F(CorridorPlayed, WhoIsThrownIntoTheWaterIsBackOnTheWalkway) {
    constexpr u8 NOBODY = 5;
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 7, .warp = 4, .variant = 5}));
    // Variant 5 has no row in the corridor's table, so nobody can disturb her.
    enter(placeIn(STAGE_SHELTER, area::ShelterB2MainCorridor, {.view = 3, .warp = 2, .variant = NOBODY}));
    ASSERT_TRUE(holdUntil(0, mayWalk));
    const VECTOR3 before = placeOf(rootOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)).coord);
    s32* const her = rootOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)).coord.t;
    // x 1600 and z -6000 lie over the south-eastern basin, which spans 900 to 2400 and -8800 to
    // -3200.
    her[0] = 1600;
    her[1] = -300; // over it, as she flies
    her[2] = -6000;
    // She is set back exactly where she stood, so x and z are compared without tolerance.
    ASSERT_TRUE(holdUntil(
        0, [&] { return her[0] == before.vx && her[2] == before.vz; }, 120));
    hold(0, 60);
    // Height gets some room, as she may still settle.
    EXPECT_NEAR(her[1], before.vy, 10);
    EXPECT_TRUE(mayWalk());
}

} // namespace
