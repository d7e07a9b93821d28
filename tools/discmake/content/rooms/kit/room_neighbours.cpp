/*
 * Answers what lies behind a room's ways in from one constant table, with nothing to set up first.
 * The position of a name in its row is the number of the way in, counted from 1. Night in the
 * desert town falls back on the rows of the day where it has none of its own. planBehind asks here
 * about doors whose plans leave the target open, and _entryFrom then searches the row of the room
 * behind to learn at which of its ways one comes out.
 */
#include "discmake/content/rooms/kit/room_neighbours.h"
#include "stages/areas.h"

#include <algorithm>
#include <iterator>

namespace {

using namespace area;

// Holds the position of a way that leads to no room, so that the names after it still count right:
// in the dilapidated house it stands second, which makes the back street way 3. A row with nothing
// else is still needed. It makes the room a listed one, whose ways planBehind can leave without a
// target, while a door of an unlisted room would lead back into that same room.
constexpr Neighbour NO_ROOM;

// The rooms behind have no stage of their own. They belong to the stage that was asked for, which
// is why a row of the day can serve the night as well: its names are then looked up among the
// night's rooms.
struct NeighbourRow {
    u8 stage, area;
    // A row holds up to eight ways, and a ninth name would not compile; the longest so far is the
    // main street's with seven. Places that a row leaves out become default neighbours with area
    // 0, so way 5 of a room with two doors reads just like NO_ROOM.
    Neighbour behind[8]; // no room behind the last one
};
// As long as no plan tells otherwise, way 2 of the main street leads to the parking lot, whose row
// has the main street first: one comes out at its way 1. Going back through that way, the parking
// lot stands second in the main street's row, hence way 2. So moving a name within one row also
// changes where the doors of other rooms come out. The garbage incinerator needs its 4 written
// out, because the control room's row doesn't name the incinerator and a search there would end at
// way 1.
constexpr NeighbourRow _gRows[] = {
    // The desert town, by day and by night
    {STAGE_SALTREACH, SaltreachGasStation, {NO_ROOM, SaltreachMainStreet, SaltreachGeneralStore}},
    {STAGE_SALTREACH,
     SaltreachMainStreet,
     {SaltreachGasStation, SaltreachParkingLot, SaltreachDriveway, SaltreachMotelRoom1, SaltreachMotelRoom2,
      SaltreachMotelRoom3, SaltreachMotelRoom4}},
    {STAGE_SALTREACH, SaltreachGeneralStore, {SaltreachGasStation, SaltreachUnderpass}},
    {STAGE_SALTREACH,
     SaltreachBackStreet,
     {SaltreachCellar, SaltreachWarehouse, SaltreachDilapidatedHouse, SaltreachSouvenirShop}},
    {STAGE_SALTREACH, SaltreachSouvenirShop, {SaltreachBackStreet}},
    {STAGE_SALTREACH, SaltreachWarehouse, {SaltreachBackStreet, SaltreachDilapidatedHouse}},
    {STAGE_SALTREACH, SaltreachR08, {NO_ROOM}},
    {STAGE_SALTREACH, SaltreachDilapidatedHouse, {SaltreachWarehouse, NO_ROOM, SaltreachBackStreet}},
    {STAGE_SALTREACH, SaltreachMotelRoom1, {SaltreachMainStreet}},
    {STAGE_SALTREACH, SaltreachMotelRoom2, {SaltreachMainStreet}},
    {STAGE_SALTREACH, SaltreachMotelRoom3, {SaltreachMainStreet}},
    {STAGE_SALTREACH, SaltreachMotelRoom4, {SaltreachMainStreet}},
    {STAGE_SALTREACH,
     SaltreachParkingLot,
     {SaltreachMainStreet, SaltreachMotelLobby, SaltreachToilet, SaltreachSaloonGR, SaltreachMotelBalcony}},
    {STAGE_SALTREACH, SaltreachToilet, {SaltreachParkingLot}},
    {STAGE_SALTREACH, SaltreachMotelLobby, {SaltreachParkingLot}},
    {STAGE_SALTREACH, SaltreachSaloonGR, {SaltreachParkingLot, SaltreachGRKitchen}},
    {STAGE_SALTREACH, SaltreachGRKitchen, {SaltreachSaloonGR, SaltreachWaterTower}},
    {STAGE_SALTREACH,
     SaltreachWaterTower,
     {SaltreachMotelRoom6, SaltreachGRKitchen, SaltreachWaterTank, SaltreachBreezeway}},
    {STAGE_SALTREACH, SaltreachWaterTank, {SaltreachWaterTower}},
    {STAGE_SALTREACH, SaltreachBreezeway, {SaltreachWaterTower, SaltreachFactory}},
    {STAGE_SALTREACH, SaltreachFactory, {SaltreachBreezeway, SaltreachDriveway, SaltreachGarage}},
    {STAGE_SALTREACH, SaltreachGarage, {SaltreachFactory, SaltreachJunkYard}},
    {STAGE_SALTREACH, SaltreachDriveway, {SaltreachMainStreet, SaltreachWaterHole, SaltreachFactory}},
    {STAGE_SALTREACH, SaltreachJunkYard, {SaltreachGarage, SaltreachTrailerCoach}},
    {STAGE_SALTREACH, SaltreachTrailerCoach, {SaltreachJunkYard}},
    {STAGE_SALTREACH, SaltreachMotelRoom5, {SaltreachMotelBalcony}},
    {STAGE_SALTREACH,
     SaltreachMotelBalcony,
     {SaltreachMotelRoom6, SaltreachMotelRoom5, SaltreachMotelLoft, SaltreachParkingLot}},
    {STAGE_SALTREACH, SaltreachMotelLoft, {SaltreachMotelBalcony}},
    {STAGE_SALTREACH, SaltreachCellar, {SaltreachUnderpass, SaltreachBackStreet}},
    {STAGE_SALTREACH, SaltreachUnderpass, {SaltreachWaterHole, SaltreachCellar, SaltreachGeneralStore}},
    // Only by night: the door to the motel is bolted.
    {STAGE_SALTREACH_NIGHT,
     SaltreachWaterTower,
     {NO_ROOM, SaltreachGRKitchen, SaltreachWaterTank, SaltreachBreezeway}},
    // The mine and the shelter's basements
    {STAGE_SHELTER, MineCavern, {MineGorge, MineSecretPassage}},
    {STAGE_SHELTER, MineTunnelEntrance, {MineMesa, MineForkedTunnel, MineTunnel}},
    {STAGE_SHELTER, MineTunnel, {MineTunnelEntrance, MineGorge}},
    {STAGE_SHELTER, MineGorge, {MineTunnel, MineRefuge, MineCavern}},
    {STAGE_SHELTER, MineRefuge, {MineGorge}},
    {STAGE_SHELTER, MineForkedTunnel, {MineTunnelEntrance}},
    {STAGE_SHELTER, MineSecretPassage, {MineCavern, ShelterB1ElevatorHall}},
    {STAGE_SHELTER, ShelterB1SouthMaintenanceWalkway, {ShelterB1ElevatorHall, ShelterB1Storeroom}},
    {STAGE_SHELTER,
     ShelterB1Storeroom,
     {ShelterB1SouthMaintenanceWalkway, ShelterB1NorthMaintenanceWalkway, ShelterB1Armory}},
    {STAGE_SHELTER, ShelterB1NorthMaintenanceWalkway, {ShelterB1Storeroom, ShelterB1SleepingQuarters}},
    {STAGE_SHELTER, ShelterB1Armory, {ShelterB1Storeroom, ShelterB1MainCorridor}},
    {STAGE_SHELTER, ShelterB1SleepingQuarters, {ShelterB1NorthMaintenanceWalkway, ShelterB1MainCorridor}},
    {STAGE_SHELTER,
     ShelterB1MainCorridor,
     {ShelterB1ElevatorHall, ShelterB1ControlRoomAccessTunnel, ShelterB1Armory, ShelterB1TransferTunnel,
      ShelterB1SleepingQuarters, ShelterB1SterilizationRoom}},
    {STAGE_SHELTER, ShelterB1SterilizationRoom, {ShelterB1MainCorridor, ShelterB1PodAccessTunnel}},
    {STAGE_SHELTER, ShelterB1PodAccessTunnel, {ShelterB1SterilizationRoom, ShelterR47}},
    {STAGE_SHELTER, ShelterB1ControlRoom, {ShelterB1ControlRoomAccessTunnel, ShelterB1AccessTunnel}},
    {STAGE_SHELTER,
     ShelterB1AccessTunnel,
     {ShelterB1TransferTunnel, ShelterB1UndergroundParking, ShelterB1GolemFreezer1, ShelterB1ControlRoom}},
    {STAGE_SHELTER, ShelterB1UndergroundParking, {ShelterB1AccessTunnel}},
    {STAGE_SHELTER, ShelterB1GolemFreezer1, {ShelterB1AccessTunnel}},
    {STAGE_SHELTER, ShelterB2PodBottom, {NO_ROOM}},
    {STAGE_SHELTER, ShelterB1TransferTunnel, {ShelterB1MainCorridor, ShelterB1AccessTunnel}},
    {STAGE_SHELTER, ShelterB1ControlRoomAccessTunnel, {ShelterB1MainCorridor, ShelterB1ControlRoom}},
    {STAGE_SHELTER, ShelterB2Elevator, {ShelterB2ElevatorHall}},
    {STAGE_SHELTER,
     ShelterB2ElevatorHall,
     {ShelterB2MainCorridor, ShelterB2Elevator, ShelterB2SouthMaintenanceWalkway}},
    {STAGE_SHELTER,
     ShelterB2OperatingRoom,
     {ShelterB2SouthMaintenanceWalkway, ShelterB2NorthMaintenanceWalkway, ShelterB2Laboratory}},
    {STAGE_SHELTER, ShelterB2Laboratory, {ShelterB2MainCorridor, ShelterB2OperatingRoom}},
    {STAGE_SHELTER, ShelterB2BreedingRoom, {ShelterB2MainCorridor, ShelterB2NorthMaintenanceWalkway}},
    {STAGE_SHELTER, ShelterB2SepticTank, {ShelterB2MainCorridor, ShelterB2PodAccessTunnel}},
    {STAGE_SHELTER, ShelterB2PodAccessTunnel, {ShelterB2SepticTank, ShelterR48}},
    {STAGE_SHELTER, ShelterR36, {NO_ROOM}},
    {STAGE_SHELTER, ShelterR37, {NO_ROOM}},
    {STAGE_SHELTER, Shelter1fHeliportS4, {NO_ROOM}},
    {STAGE_SHELTER,
     ShelterB3GarbageIncinerator,
     {NO_ROOM, {ShelterB3IncineratorControlRoom, 4}, ShelterB3DumpingHole}},
    {STAGE_SHELTER, ShelterB3IncineratorControlRoom, {NO_ROOM, ShelterB4LowerSewer, ShelterB3ElevatorHall}},
    {STAGE_SHELTER,
     ShelterB3ElevatorHall,
     {ShelterB3IncineratorControlRoom, ShelterB4LowerSewer, ShelterB2Elevator}},
    {STAGE_SHELTER,
     ShelterB4LowerSewer,
     {ShelterB3IncineratorControlRoom, ShelterB4Reservoir, ShelterB3ElevatorHall, ShelterB4UpperSewer}},
    {STAGE_SHELTER, ShelterB4UpperSewer, {ShelterB4LowerSewer, ShelterB4Reservoir, ShelterB4WaterSupply}},
    {STAGE_SHELTER, ShelterB4Reservoir, {ShelterB4LowerSewer, ShelterB4UpperSewer}},
    {STAGE_SHELTER, ShelterB4WaterSupply, {ShelterB4UpperSewer}},
    {STAGE_SHELTER, ShelterR47, {ShelterB1PodAccessTunnel}},
    {STAGE_SHELTER, ShelterR48, {ShelterB2PodAccessTunnel}},
    {STAGE_SHELTER, ShelterR49, {NO_ROOM}},
    // The shelter's first floor, the park island and the sixth basement
    {STAGE_VERDANCE, Shelter1fParkingGarage, {NO_ROOM, Shelter1fAirlock}},
    {STAGE_VERDANCE, Shelter1fVehicularAirlock, {Shelter1fAirlock, Shelter1fGuardroom, Shelter1fBulwark}},
    {STAGE_VERDANCE, Shelter1fBulwark, {Shelter1fVehicularAirlock, Shelter1fHeliport}},
    {STAGE_VERDANCE, Shelter1fHeliport, {Shelter1fBulwark, Shelter1fTent}},
    {STAGE_VERDANCE, Shelter1fAirlock, {Shelter1fParkingGarage, Shelter1fVehicularAirlock}},
    {STAGE_VERDANCE, Shelter1fGuardroom, {Shelter1fVehicularAirlock}},
    {STAGE_VERDANCE, VerdanceObservatory, {NO_ROOM, VerdanceNorthPromenade, VerdanceSouthPromenade}},
    {STAGE_VERDANCE, VerdanceYrelAccessTunnel, {NO_ROOM, VerdanceYrelElevator}},
    {STAGE_VERDANCE, VerdanceYrelElevator, {{ShelterB6Corridor, 1}}},
    {STAGE_VERDANCE, VerdanceNorthPromenade, {VerdanceObservatory, VerdanceForestZone}},
    {STAGE_VERDANCE,
     VerdanceForestZone,
     {VerdanceNorthPromenade, VerdanceWoodlandPath, VerdanceSubmarineTunnel}},
    {STAGE_VERDANCE, VerdanceSubmarineTunnel, {VerdanceForestZone, VerdancePavilion}},
    {STAGE_VERDANCE, VerdancePavilion, {VerdanceSubmarineTunnel, VerdanceBridge, VerdanceIsland}},
    {STAGE_VERDANCE, VerdanceIsland, {VerdancePavilion, VerdanceSubmarineGallery}},
    {STAGE_VERDANCE, VerdanceGarden, {VerdanceBridge, VerdanceSubstation}},
    {STAGE_VERDANCE, VerdancePowerPlant2, {VerdanceSubstation}},
    {STAGE_VERDANCE, VerdancePowerPlant1, {VerdanceShrine}},
    {STAGE_VERDANCE, VerdanceSavannaZone, {VerdanceSouthPromenade, VerdanceShrine}},
    {STAGE_VERDANCE, VerdanceSouthPromenade, {VerdanceObservatory, VerdanceSavannaZone}},
    {STAGE_VERDANCE, VerdanceAltar, {VerdancePyramid}},
    {STAGE_VERDANCE, VerdanceShrine, {VerdanceSavannaZone, VerdancePowerPlant1}},
    {STAGE_VERDANCE, ShelterB6Corridor, {VerdanceYrelElevator, ShelterB6TrainingRoom}},
    {STAGE_VERDANCE, ShelterB6TrainingRoom, {NO_ROOM}},
    {STAGE_VERDANCE, VerdanceR26, {NO_ROOM}},
    {STAGE_VERDANCE, VerdanceBridge, {VerdancePavilion, VerdanceGarden}},
    {STAGE_VERDANCE, Shelter1fTent, {Shelter1fHeliport}},
    {STAGE_VERDANCE, VerdanceWoodlandPath, {VerdanceForestZone, VerdancePyramid}},
    {STAGE_VERDANCE, VerdanceSubmarineGallery, {VerdanceIsland}},
    {STAGE_VERDANCE, VerdanceR31, {NO_ROOM}},
    {STAGE_VERDANCE, VerdancePyramid, {VerdanceWoodlandPath, VerdanceAltar}},
    {STAGE_VERDANCE, VerdanceSubstation, {VerdanceGarden, VerdancePowerPlant2}},
};

// Finds the row for exactly this stage and area, or null. The fallback from night to day is left
// to roomNeighbours, so that a row of the night's own is seen before the day's.
const NeighbourRow* _rowOf(u8 stage, u8 area) {
    const auto row = std::ranges::find_if(
        _gRows, [=](const NeighbourRow& each) { return each.stage == stage && each.area == area; });
    return row == std::end(_gRows) ? nullptr : row;
}

} // namespace

// Way n is element n - 1 of the result. Whoever asks must start from 1 and compare with the length
// first, as planBehind does, because the span itself checks nothing. The rows are constant and
// last for the whole run, so the span may be kept.
std::span<const Neighbour> roomNeighbours(u8 stage, u8 area) {
    const NeighbourRow* row = _rowOf(stage, area);
    // A row of the night replaces the day's as a whole; the two are not merged. The water tower
    // therefore names all four of its ways again for the night, although only the first differs.
    // The parking lot has no night row and gets the day's.
    if (!row && stage == STAGE_SALTREACH_NIGHT) {
        row = _rowOf(STAGE_SALTREACH, area);
    }
    // A listed room always gives all eight places, however few of them are filled, so the length
    // doesn't tell how many ways in the room has. An empty span means one thing only, that the
    // room isn't listed, and planBehind relies on that difference.
    return row ? std::span<const Neighbour>(row->behind) : std::span<const Neighbour>();
}
