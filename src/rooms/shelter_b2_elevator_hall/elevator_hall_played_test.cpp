// The second basement's lift hall as it is played: who finds the card on the guard's desk has the key to the
// operating room, and the other two doors lead on and back.
#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/place_in.h"
#include "stages/areas.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class SecondElevatorHallPlayed : public Guide {};

TEST_F(SecondElevatorHallPlayed, HaskelsCardLiesThereAndTheDoorsLeadOn) {
    using namespace area;
    constexpr s32 NOBODY = 5;
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SHELTER, area::ShelterB2ElevatorHall, {.view = 5, .warp = 2, .variant = 5}));
    EXPECT_TRUE(take(INVENTORY_COLLECTION_ID_HASKELS_CARD));
    EXPECT_TRUE(isShut(ShelterB2Elevator)) << "nobody has switched it on";
    EXPECT_TRUE(isShut(ShelterB2SouthMaintenanceWalkway)) << "it wants Stiller's card";
    EXPECT_TRUE(goThroughDoor(ShelterB2MainCorridor));
    EXPECT_TRUE(goThroughDoor(ShelterB2ElevatorHall));
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_STILLERS_CARD);
    const GameLocationKey walkway = placeIn(STAGE_SHELTER, ShelterB2SouthMaintenanceWalkway);
    areaSetPlacementVariant(&walkway, NOBODY, 1);
    EXPECT_TRUE(goThroughDoor(ShelterB2SouthMaintenanceWalkway));
    EXPECT_TRUE(goThroughDoor(ShelterB2ElevatorHall));
}

} // namespace
