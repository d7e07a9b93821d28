// The secret passage as it is played: from the cavern's door to the car, with a rest in the alcove.
#include "gameplay/items/placed_objects.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

namespace {

// The thing's number is a template argument so that isTaken<60> is a plain function without
// arguments, which pressUntil can call as its condition.
template <s32 THING> bool isTaken() {
    return areaGetCurrentObjectState(THING) == AREA_OBJECT_TAKEN;
}

class SecretPassagePlayed : public PlayerTest {};

TEST_F(SecretPassagePlayed, LeadsToTheShelter) {
    startProgramWithBothDiscs();
    // 20 is none of the room's variants 1, 2, 3 and 11, so no fight disturbs the walk.
    beginGame(placeIn(STAGE_SHELTER, area::MineSecretPassage, {.view = 2, .variant = 20})); // nobody is there
    // The first visit's caption holds her until Cross has ended it.
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    // The way bends here, so she walks it in two legs: first along z, then along x.
    EXPECT_TRUE(goTo(1500, 3400));
    EXPECT_TRUE(goTo(17050, 3400));

    EXPECT_TRUE(goTo(17250, 1650));
    EXPECT_TRUE(turnTo(FACING_SOUTH - 300));
    EXPECT_TRUE(pressUntil(PAD_CROSS, isTaken<60>)) << "rounds";
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_TRUE(goTo(16600, 1480));
    EXPECT_TRUE(turnTo(FACING_SOUTH));
    EXPECT_TRUE(pressUntil(PAD_CROSS, isTaken<61>)) << "medicine";
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));

    // Back out of the alcove to the point where she left the passage, and only then on to the car.
    EXPECT_TRUE(goTo(17050, 3400));
    EXPECT_TRUE(goTo(20300, 3800));
    EXPECT_TRUE(turnTo(FACING_EAST));
    // Cross has to bring up the car's question and then accept it; after a no the area would never
    // change.
    EXPECT_TRUE(pressUntil(PAD_CROSS,
                           [] { return gMcSaveData[0].state.location.area == area::ShelterB1ElevatorHall; }));
}

} // namespace
