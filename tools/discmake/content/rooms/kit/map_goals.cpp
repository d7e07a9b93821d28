// Where the map's star is, by goal. A goal in another stage, or on a page that she can't turn to, also has
// one where the way there begins.
#include "discmake/content/rooms/kit/map_marks.h"

#include "main/memory/objectives.h"
#include "main/memory/stages.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"

namespace {

// Each row joins an objective to a stage and one of its areas. An objective may have several rows,
// which stand together here: OBJECTIVE_POWER_PLANT_2_CLEARED has two in STAGE_VERDANCE and one in
// STAGE_SHELTER. The stage can't be told from the area's name. SaltreachGarage is a goal both by
// day and in STAGE_SALTREACH_NIGHT, and ShelterB6Nursery is listed under STAGE_VERDANCE. When a
// goal moves, check all rows of its objective, and give the stage whose map is to show it.
constexpr MapGoal _gGoals[] = {
    {0, STAGE_MERIDANE, area::MeridaneHallway},
    {OBJECTIVE_BRIN_SHOOTING_GALLERY_START, STAGE_MERIDANE, area::BrinShootingGallery},
    {OBJECTIVE_BRIN_SHOOTING_GALLERY_BRIEFED, STAGE_MERIDANE, area::BrinParking},
    {OBJECTIVE_MERIDANE_TOWER_ENTERED, STAGE_MERIDANE, area::MeridaneEastElevatorHall},
    {OBJECTIVE_MERIDANE_CAFETERIA_KEY_RECEIVED, STAGE_MERIDANE, area::MeridaneCafeteria},
    {OBJECTIVE_MERIDANE_CAFETERIA_BATTLE_WON, STAGE_MERIDANE, area::MeridaneCafeteria},
    {OBJECTIVE_MERIDANE_JOURNAL_READ, STAGE_MERIDANE, area::MeridaneSquare},
    {OBJECTIVE_MERIDANE_CALL_MADE, STAGE_MERIDANE, area::MeridaneSecurityRoom},
    {OBJECTIVE_MERIDANE_SANCTUARY_ENTERED, STAGE_MERIDANE, area::MeridaneRoofGarden},
    {OBJECTIVE_MERIDANE_BOMB_REPORTED, STAGE_MERIDANE, area::MeridaneHelicopterLandingPad},
    {OBJECTIVE_MERIDANE_OSTRANE_DEFEATED, STAGE_MERIDANE, area::MeridaneHelicopterLandingPad},
    {OBJECTIVE_BRIN_PARKING_BRIEFED, STAGE_MERIDANE, area::BrinParking},

    {OBJECTIVE_SALTREACH_REACHED, STAGE_SALTREACH, area::SaltreachFactory},
    {OBJECTIVE_FACTORY_LOOKED_AT, STAGE_SALTREACH, area::SaltreachGarage},
    {OBJECTIVE_GARAGE_DUNMO_MET, STAGE_SALTREACH, area::SaltreachMotelRoom6},
    {OBJECTIVE_MOTEL_ROOM_6_OPENED, STAGE_SALTREACH, area::SaltreachWaterTower},
    {OBJECTIVE_MOTEL_ROOM_6_DARRO_SEEN, STAGE_SALTREACH, area::SaltreachWaterTank},
    {OBJECTIVE_WATER_TANK_REACHED, STAGE_SALTREACH, area::SaltreachBreezeway},
    {OBJECTIVE_BREEZEWAY_FACTORY_DOOR_OPENED, STAGE_SALTREACH, area::SaltreachJunkYard},
    {OBJECTIVE_TRAILER_COACH_STORY_HEARD, STAGE_SALTREACH, area::SaltreachDriveway},
    {OBJECTIVE_DRIVEWAY_BLACKOUT, STAGE_SALTREACH, area::SaltreachWarehouse},

    {OBJECTIVE_NIGHT_DARRO_JOINED, STAGE_SALTREACH_NIGHT, area::SaltreachGasStation},
    {OBJECTIVE_NIGHT_GAS_STATION_REACHED, STAGE_SALTREACH_NIGHT, area::SaltreachTrailerCoach},
    {OBJECTIVE_NIGHT_TRAILER_COACH_STORY_HEARD, STAGE_SALTREACH_NIGHT, area::SaltreachMotelLobby},
    {OBJECTIVE_NIGHT_MASTER_KEY_TAKEN, STAGE_SALTREACH_NIGHT, area::SaltreachMotelLoft},
    {OBJECTIVE_NIGHT_FUEL_CAN_TAKEN, STAGE_SALTREACH_NIGHT, area::SaltreachGasStation},
    {OBJECTIVE_NIGHT_FUEL_CAN_FILLED, STAGE_SALTREACH_NIGHT, area::SaltreachGarage},
    {OBJECTIVE_NIGHT_FUEL_BROUGHT, STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom6},
    {OBJECTIVE_NIGHT_BURNER_MET, STAGE_SALTREACH_NIGHT, area::SaltreachGarage},
    {OBJECTIVE_NIGHT_MAIN_STREET_SEEN, STAGE_SALTREACH_NIGHT, area::SaltreachGarage},

    {OBJECTIVE_MINE_MESA_REACHED, STAGE_SHELTER, area::MineMesa},
    {OBJECTIVE_MINE_MESA_BATTLE_STARTED, STAGE_SHELTER, area::MineCavern},
    {OBJECTIVE_MINE_CAVERN_EVENT_OVER, STAGE_SHELTER, area::MineSecretPassage},

    {OBJECTIVE_B1_ELEVATOR_HALL_REACHED, STAGE_SHELTER, area::ShelterB1PodAccessTunnel},
    {OBJECTIVE_B1_POD_TUNNEL_REACHED, STAGE_SHELTER, area::ShelterB2BreedingRoom},
    {OBJECTIVE_B2_BREEDING_ROOM_REACHED, STAGE_SHELTER, area::ShelterB2NorthMaintenanceWalkway},
    {OBJECTIVE_B2_WALKWAY_SCENE_SEEN, STAGE_SHELTER, area::ShelterB1SterilizationRoom},
    {OBJECTIVE_B3_DUMPING_HOLE_REACHED, STAGE_SHELTER, area::ShelterB3DumpingHole},
    {OBJECTIVE_B3_INCINERATOR_ESCAPED, STAGE_SHELTER, area::ShelterB3ElevatorHall},
    {OBJECTIVE_ELEVATOR_DARRO_PARTED, STAGE_SHELTER, area::ShelterB2OperatingRoom},
    {OBJECTIVE_WATER_HOLE_DARRO_PARTED, STAGE_SALTREACH_NIGHT, area::SaltreachWaterTank},
    {OBJECTIVE_WATER_HOLE_DARRO_PARTED, STAGE_SHELTER, area::ShelterB2ElevatorHall},
    {OBJECTIVE_NIGHT_TRAILER_COACH_AGAIN, STAGE_SALTREACH_NIGHT, area::SaltreachWaterTank},
    {OBJECTIVE_B2_LABORATORY_QUESTIONS_ANSWERED, STAGE_SHELTER, area::ShelterB2Laboratory},
    {OBJECTIVE_B2_LABORATORY_DONE_WITH_TOBRIN, STAGE_SHELTER, area::ShelterR47},
    {OBJECTIVE_B2_LABORATORY_DONE_WITH_DARRO, STAGE_SHELTER, area::ShelterR47},
    {OBJECTIVE_TERMINAL_ROOM_DARRO_MET, STAGE_SHELTER, area::ShelterB2MainCorridor},
    {OBJECTIVE_TERMINAL_ROOM_TOBRIN_MET, STAGE_SHELTER, area::ShelterB2MainCorridor},

    {OBJECTIVE_OBSERVATORY_REACHED, STAGE_VERDANCE, area::VerdancePowerPlant1},
    {OBJECTIVE_OBSERVATORY_REACHED, STAGE_VERDANCE, area::VerdancePowerPlant2},
    {OBJECTIVE_OBSERVATORY_REACHED_WITH_DARRO, STAGE_VERDANCE, area::VerdancePowerPlant1},
    {OBJECTIVE_OBSERVATORY_REACHED_WITH_DARRO, STAGE_VERDANCE, area::VerdancePowerPlant2},
    {OBJECTIVE_POWER_PLANT_2_CLEARED, STAGE_VERDANCE, area::VerdanceObservatory},
    {OBJECTIVE_POWER_PLANT_2_CLEARED, STAGE_SHELTER, area::ShelterB2MainCorridor},
    {OBJECTIVE_POWER_PLANT_2_CLEARED, STAGE_VERDANCE, area::VerdanceYrelElevator},
    {OBJECTIVE_B6_CORRIDOR_YREL_BEATEN, STAGE_VERDANCE, area::ShelterB6TrainingRoom},
    {OBJECTIVE_B6_NURSERY_REACHED, STAGE_VERDANCE, area::ShelterB6Nursery},
    {OBJECTIVE_B6_NURSERY_HAS_TELEPHONED, STAGE_VERDANCE, area::ShelterB6Nursery},
    {OBJECTIVE_B6_NURSERY_HAS_TALKED, STAGE_VERDANCE, area::ShelterB6Nursery},
    {OBJECTIVE_B6_GROWTH_ROOM_REACHED, STAGE_VERDANCE, area::ShelterB6GrowthRoom},
    {OBJECTIVE_GARDEN_REACHED, STAGE_VERDANCE, area::VerdanceBridge},
    {OBJECTIVE_YREL_LOST, STAGE_VERDANCE, area::VerdanceObservatory},
    {OBJECTIVE_YREL_LOST, STAGE_SHELTER, area::ShelterB1UndergroundParking},
    {OBJECTIVE_YREL_LOST, STAGE_VERDANCE, area::Shelter1fHeliport},
    {OBJECTIVE_TENT_REACHED, STAGE_VERDANCE, area::Shelter1fParkingGarage},
    {OBJECTIVE_TENT_REACHED, STAGE_SHELTER, area::ShelterB1PodAccessTunnel},
    {OBJECTIVE_POD_GANTRY_SEEN, STAGE_SHELTER, area::ShelterR48},
};

} // namespace

// Gives the rows of all stages unfiltered, so a caller has to compare both the objective and the
// stage. It mustn't stop at the first match either: for OBJECTIVE_OBSERVATORY_REACHED that would
// find VerdancePowerPlant1 and miss VerdancePowerPlant2. An objective without a row simply has no
// match. The table is local to its namespace here, which makes this the way to reach it from
// elsewhere.
std::span<const MapGoal> mapGoals() {
    // The span takes its length from the array, so a new row needs no count to be changed. It
    // copies nothing and stays valid while the program runs, because the table is a constant at
    // namespace level.
    return _gGoals;
}
