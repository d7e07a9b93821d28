// The scenes of the town, by day and by night.
#include "actors/scene_rows_fixture.h"
#include "actors/town_scenes.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "rooms/saltreach_breezeway/breezeway.h"
#include "rooms/saltreach_dilapidated_house/encounter.h"
#include "rooms/saltreach_driveway/driveway.h"
#include "rooms/saltreach_garage/fuel.h"
#include "rooms/saltreach_gas_station/night_scenes.h"
#include "rooms/saltreach_main_street/main_street.h"
#include "rooms/saltreach_motel_room_6/motel_room_6.h"
#include "rooms/saltreach_motel_rooms/motel_rooms.h"
#include "rooms/saltreach_toilet/toilet.h"
#include "rooms/saltreach_warehouse/warehouse.h"
#include "rooms/saltreach_water_tank/water_tank.h"
#include "rooms/saltreach_water_tower/run.h"
#include "shared/figures/figure.h"
#include "shared/scene/heroine.h"
#include "stages/areas.h"

namespace {

// Used by GarageByNight, which also sets his schedule to DARRO_GARAGE and then expects him as the
// companion. FuelForDunmo plays in the same garage with variant 2 and no schedule.
constexpr GameLocationKey GARAGE_WITH_DARRO =
    placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGarage, {.variant = 3});
// Where both ends of the fight on the balcony begin. Room state and variant are 2 here, so the 3
// and the 4 that BurnerRetreats expects are changes made by the scene itself. BurnerDies lists the
// room state alone.
constexpr GameLocationKey BALCONY_WITH_BURNER = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony,
                                                        {.view = 5, .roomState = 2, .warp = 5, .variant = 2});
// Two rows share this place and his schedule, and differ in one flag. With
// GAME_FLAG_BURNER_DEFEATED he is still her companion at the end and a script is running; without
// it the companion is expected to be 0.
constexpr GameLocationKey WATER_HOLE_BY_NIGHT =
    placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, {.warp = 3, .variant = 10});
// For the chasers at the entrance. That scene ends in view 4, where it began, so it is the battle
// that shows it has run.
constexpr GameLocationKey WATER_TOWER = placeIn(STAGE_SALTREACH, area::SaltreachWaterTower, {.view = 4});
// The same tower with variant 3, for the four scenes of the run and its end. Each of them also
// sets GAME_FLAG_WATER_TOWER_PROGRESS. They start in view 4 and end in 7, 9, 4 and 9, in the order
// of the rows.
constexpr GameLocationKey WATER_TOWER_LATER =
    placeIn(STAGE_SALTREACH, area::SaltreachWaterTower, {.view = 4, .variant = 3});
// The tank by day, for the shot, for Darro and for the opening of the court. The night scenes use
// the same area under STAGE_SALTREACH_NIGHT with variant 11, so the stage has to be right as well
// as the area.
constexpr GameLocationKey WATER_TANK = placeIn(STAGE_SALTREACH, area::SaltreachWaterTank);

} // namespace

// Day and night are mixed here, and each row brings its own room and flags, so none leans on a row
// above it. Scenes start in one of four ways: on entering the room, when there is no .start;
// through a function of the room; through sceneActInRoom with the number of the act; or from
// scripts named as template arguments. sceneStart takes a script and the one for skipping it,
// while sceneStartAlone takes the script only, and the rows that use it are marked as not
// skippable.
std::vector<SceneRow> townSceneRows() {
    // Shared by the two junk yard scenes after which Brask goes on running. How far he has come
    // depends on how long the scene lasted, so his place and his clip are left open after a skip.
    // That he is there at all is still checked, through the companion in .expected. It is static,
    // so it is built once, on the first call.
    static const SceneEnds HE_RUNS_ON = {{"companion x", SCENE_ANYTHING},
                                         {"companion z", SCENE_ANYTHING},
                                         {"companion's clip", SCENE_ANYTHING}};
    // A key in .whenSkipped need not appear in .expected. CarBurnsByNight frees the places and
    // clips of those who run on, ten values in all, while view 3, the battle and the companion
    // must hold in both runs. A key may also stand in both: in MainStreetFirstVisit she must be
    // held when the scene is played to its end, but not necessarily after a skip, because the blow
    // comes later then. Before adding SCENE_ANYTHING, make sure that something really goes on
    // moving or waiting after the scene; otherwise it hides a difference between the two runs.
    return {
        {.name = "GarageMeeting",
         .room = placeIn(STAGE_SALTREACH, area::SaltreachGarage),
         .expected = {{"view", 2}, {"event", 2}, {"actor 0's clip", 8}}},
        {.name = "GarageTalk",
         .start = [] { actor120300TalkToDunmo(1); },
         .room = placeIn(STAGE_SALTREACH, area::SaltreachGarage),
         .flags = {GAME_FLAG_GARAGE_DUNMO_MET},
         .canBeSkipped = false},
        {.name = "WomanInTheHouse",
         .start = dilapidated_house::playIntro,
         .room = placeIn(STAGE_SALTREACH, area::SaltreachDilapidatedHouse, {.view = 2}),
         .expected = {{"view", 3}, {"battle", 1}},
         // It comes at once.
         .whenSkipped = {{"actor 0 x", SCENE_ANYTHING},
                         {"actor 0 z", SCENE_ANYTHING},
                         {"actor 0's clip", SCENE_ANYTHING},
                         {"actor 0 y", SCENE_ANYTHING}}},
        {.name = "GolemInHerHead",
         .start = dilapidated_house::playClosing,
         .room = placeIn(STAGE_SALTREACH, area::SaltreachDilapidatedHouse, {.view = 2}),
         // She leaves when it is over.
         .whenSkipped = {{"view", SCENE_ANYTHING}, {"music", SCENE_ANYTHING}, {"Kesra x", SCENE_ANYTHING}}},
        {.name = "DarroInTheMoonlight",
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachDilapidatedHouse, {.view = 5, .warp = 3}),
         .flags = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT}},
         .expected = {{"view", 5}, {"companion", 1}}},
        {.name = "CarBurnsByNight",
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGasStation, {.view = 6, .warp = 3}),
         .flags = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT}},
         .expected = {{"view", 3}, {"battle", 1}, {"companion", 1}},
         // They run on.
         .whenSkipped = {{"actor 0 x", SCENE_ANYTHING},
                         {"actor 0 z", SCENE_ANYTHING},
                         {"actor 0's clip", SCENE_ANYTHING},
                         {"actor 1 x", SCENE_ANYTHING},
                         {"actor 1 z", SCENE_ANYTHING},
                         {"actor 4 x", SCENE_ANYTHING},
                         {"actor 4 z", SCENE_ANYTHING},
                         {"companion x", SCENE_ANYTHING},
                         {"companion z", SCENE_ANYTHING},
                         {"companion's clip", SCENE_ANYTHING}}},
        {.name = "DarroKeepsTheRoad",
         .start = gas_station::playTalkAfterFight,
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGasStation, {.view = 2}),
         .flags = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_GAS_STATION},
                   GAME_FLAG_NIGHT_GAS_STATION_ENTERED,
                   {GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, 2}},
         .expected = {{"view", 2}, {"companion x", 13770}, {"companion z", -298}}},
        {.name = "YrelUnderTheLamps",
         .room = placeIn(STAGE_SALTREACH, area::SaltreachR08, {.view = 2}),
         .expected = {{"room", 309}, {"warp", 3}}},
        {.name = "BurnerRetreats",
         .start = sceneStartAlone<gActor335800BurnerRetreatSceneScript>,
         .room = BALCONY_WITH_BURNER,
         .flags = {GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN},
         .expected = {{"event", 7}, {"room state", 3}, {"variant", 4}},
         .canBeSkipped = false},
        {.name = "BurnerDies",
         .start = sceneStartAlone<gActor335800BurnerDefeatSceneScript>,
         .room = BALCONY_WITH_BURNER,
         .flags = {GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN},
         .expected = {{"room state", 3}},
         .canBeSkipped = false},
        {.name = "GolemsInTheCorridor",
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachR08, {.view = 3}),
         .expected = {{"room", 329}, {"room state", 2}, {"warp", 5}, {"event", 6}}},
        {.name = "WaterTank",
         .start = sceneStart<gActor146300WaterTankEventScript, gActor146300WaterTankEventSkipScript>,
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterTank, {.variant = 11}),
         .expected = {{"view", 2}, {"actor 0's clip", 12}, {"Kesra x", 1650}}},
        {.name = "IceForTobrin",
         .start =
             [] {
                 // The state of an object is no story flag, so it cannot go into .flags and is set
                 // here, just before the act. It is set for the night stage, the same one that the
                 // row's room belongs to.
                 areaSetObjectState(31, AREA_OBJECT_PRESENT,
                                    STAGE_SALTREACH_NIGHT); // she has heard his thanks
                 // The number of the act is a template argument. Where nothing has to be prepared,
                 // the function itself can serve as .start, as DarroAtTheBar does with act 7; here
                 // the lambda is needed for the line above.
                 sceneActInRoom<5>();
             },
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterTank, {.variant = 11}),
         .flags = {{GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS, 3}},
         .canBeSkipped = false},
        {.name = "GarageByNight",
         .room = GARAGE_WITH_DARRO,
         .flags = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_GARAGE}},
         .expected = {{"view", 2}, {"event", 7}, {"companion", 1}, {"companion's clip", 50}}},
        {.name = "FuelForDunmo",
         .start =
             [] {
                 // What she has collected is kept in the inventory and not among the story flags,
                 // so the row's .flags cannot give it to her. Both things have to be hers before
                 // the talk begins.
                 inventorySetCollectedBit(INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY);
                 inventorySetCollectedBit(INVENTORY_COLLECTION_ID_GASOLINE);
                 // The same call as when she speaks to him in the room, not a direct start of the
                 // scene. The end is the proof that the right talk was chosen: view 3, event 5,
                 // and actor 1 hidden.
                 garage::talkToDunmo();
             },
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGarage, {.variant = 2}),
         .expected = {{"view", 3}, {"event", 5}, {"actor 0's clip", 4}, {"actor 1 is hidden", 1}},
         .whenSkipped = {{"light on her", SCENE_ANYTHING}}}, // it follows her slowly
        {.name = "RopeInTheDriveway",
         .start = [] { driveway::playRope(); },
         .room = placeIn(STAGE_SALTREACH, area::SaltreachDriveway,
                         {.view = 4, .roomState = 2, .warp = 2, .variant = 2})},
        {.name = "BraskInTheDriveway",
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachDriveway,
                         {.view = 4, .roomState = 2, .warp = 4, .variant = 10}),
         .flags = {{GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_DESERT_BY_NIGHT}},
         .expected = {{"view", 4}},
         .whenSkipped = {{"companion x", SCENE_ANYTHING}, {"companion z", SCENE_ANYTHING}}}, // he is free
        {.name = "BraskRunsAhead",
         .start = sceneActInRoom<1>,
         .room = placeIn(STAGE_SALTREACH, area::SaltreachJunkYard, {.view = 5}),
         .flags = {{GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_JUNK_YARD}},
         .expected = {{"view", 5}, {"companion", 1}},
         .whenSkipped = HE_RUNS_ON},
        {.name = "BraskShowsTheRope",
         .room = placeIn(STAGE_SALTREACH, area::SaltreachJunkYard, {.view = 3, .warp = 2}),
         .flags = {{GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_FACTORY_TO_JUNK_YARD},
                   {GAME_FLAG_JUNK_YARD_PROGRESS, 2},
                   {GAME_FLAG_TRAILER_COACH_PROGRESS, 2}},
         .expected = {{"view", 3}, {"companion", 1}},
         .whenSkipped = HE_RUNS_ON},
        {.name = "DunmoAtHome",
         .room = placeIn(STAGE_SALTREACH, area::SaltreachTrailerCoach, {.view = 2, .warp = 2}),
         .flags = {{GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_TRAILER_COACH}},
         .expected = {{"view", 3}, {"companion", 1}},
         .whenSkipped = {{"companion z", SCENE_ANYTHING}}}, // he makes room for her
        {.name = "DunmoByNight",
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachTrailerCoach, {.view = 2, .warp = 2}),
         .expected = {{"view", 3}}},
        {.name = "DunmoAfterTheFire",
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachTrailerCoach, {.view = 2, .warp = 3}),
         .expected = {{"view", 3}}},
        {.name = "DarroAtTheBar",
         .start = sceneActInRoom<7>,
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachSaloonGR, {.view = 2}),
         .expected = {{"view", 4}, {"room state", 2}}},
        {.name = "ChaserInTheBreezeway",
         .start = breezeway::startAmbush,
         .room = placeIn(STAGE_SALTREACH, area::SaltreachBreezeway, {.view = 4}),
         .flags = {GAME_FLAG_BREEZEWAY_EVENT_SEEN}, // as the room sets it
         .expected = {{"view", 4}, {"battles", 1}, {"actor 0 is hidden", 1}}},
        {.name = "MainStreetFirstVisit",
         .start = main_street::playFirstVisit,
         .room = placeIn(STAGE_SALTREACH, area::SaltreachMainStreet, {.view = 2}),
         .flags = {GAME_FLAG_MAIN_STREET_SCENE_SEEN}, // as the room sets it
         .expected = {{"view", 2},
                      {"battles", 1},
                      {"actor 0 is hidden", 1},
                      {"she is held", 1}},                // the chaser has thrown her over
         .whenSkipped = {{"she is held", SCENE_ANYTHING}, // it comes a little later
                         {"tasks", SCENE_ANYTHING},
                         {"Kesra x", SCENE_ANYTHING},
                         {"Kesra z", SCENE_ANYTHING},
                         {"her clip", SCENE_ANYTHING},
                         {"hit points lost", SCENE_ANYTHING},
                         {"actor 1 x", SCENE_ANYTHING},
                         {"actor 1 z", SCENE_ANYTHING}}},
        {.name = "MainStreetDunmo",
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMainStreet,
                         {.view = 6, .roomState = 2, .warp = 2, .variant = 2}),
         .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT}, GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN},
         .expected = {{"view", 6}, {"actor 0 is hidden", 1}, {"flag 124", 1}}},
        {.name = "TowersChasers",
         .start = water_tower::playEntrance,
         .room = WATER_TOWER,
         .expected = {{"view", 4}, {"battle", 1}},
         .whenSkipped = {{"actor 0 x", SCENE_ANYTHING}, // the fight has begun
                         {"actor 0 z", SCENE_ANYTHING},
                         {"actor 1 x", SCENE_ANYTHING},
                         {"actor 1 z", SCENE_ANYTHING}}},
        {.name = "TowerOpens",
         .start =
             [] {
                 // Static because its address goes out in a message: it stays valid after this
                 // lambda has returned. The first group is her place and the second her rotation,
                 // where 1024 is a quarter turn about the upright axis.
                 static constexpr ActorTransform AT_LEVER = {{-3750, 0, 2000, 0}, {0, 1024, 0, 0}};
                 // The run begins from the lever, and no earlier scene has brought her there in
                 // this row, so she is put there by hand.
                 tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &AT_LEVER);
                 // After the placing and before the run: she is out of the scripted mode when
                 // startRun() takes over.
                 tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED);
                 water_tower::startRun();
             },
         .room = WATER_TOWER_LATER,
         .flags = {GAME_FLAG_WATER_TOWER_PROGRESS},
         .expected = {{"view", 7}}},
        {.name = "TowerShutsBehindHer",
         .start = [] { water_tower::endRun(true); },
         .room = WATER_TOWER_LATER,
         .flags = {GAME_FLAG_WATER_TOWER_PROGRESS},
         // Nobody is there for a last fight, so the cap comes down at once.
         .expected = {{"view", 9}, {"a script runs", 1}, {"an event runs", 1}, {"HUD is hidden", 1}}},
        {.name = "TowerShutsBeforeHer",
         .start = [] { water_tower::endRun(false); },
         .room = WATER_TOWER_LATER,
         .flags = {GAME_FLAG_WATER_TOWER_PROGRESS},
         .expected = {{"view", 4}}},
        {.name = "TowerLosesItsCap",
         .start = water_tower::playClosing,
         .room = WATER_TOWER_LATER,
         .flags = {GAME_FLAG_WATER_TOWER_PROGRESS},
         .expected = {{"view", 9}},
         .whenSkipped = {{"her clip", SCENE_ANYTHING}}}, // she has waited longer, and looks round
        {.name = "ShotOnTheTank",
         .start = water_tank::playShot,
         .room = WATER_TANK,
         .expected = {{"view", 5}, {"Kesra x", 2600}, {"Kesra z", -450}}},
        {.name = "DarroOnTheTank",
         .start = water_tank::playDarro,
         .room = WATER_TANK,
         .expected = {{"view", 2}, {"Kesra x", 760}, {"actor 0 is hidden", 1}}},
        {.name = "TankOpensTheCourt",
         .start = water_tank::openCourt,
         .room = WATER_TANK,
         .expected = {{"view", 3}}},
        {.name = "MotelBreakfast",
         .start = motel_rooms::startAmbush,
         .room = placeIn(STAGE_SALTREACH, area::SaltreachMotelRoom1, {.view = 5, .variant = 3}),
         .expected = {{"view", 5}, {"battles", 2}, {"actor 2 is hidden", 0}, {"actor 3 is hidden", 0}},
         .whenSkipped = {{"actor 2 x", SCENE_ANYTHING}, // for a moment the fight had begun
                         {"actor 2 z", SCENE_ANYTHING},
                         {"actor 3 x", SCENE_ANYTHING},
                         {"actor 3 z", SCENE_ANYTHING}}},
        {.name = "ToiletAmbush",
         .start = toilet::startAmbush,
         .room = placeIn(STAGE_SALTREACH, area::SaltreachToilet, {.view = 2}),
         .expected = {{"view", 3}, {"battles", 1}, {"actor 0 is hidden", 1}, {"Kesra z", 135}},
         .whenSkipped = {{"actor 1 x", SCENE_ANYTHING}, // the fight has begun, and it seizes her
                         {"actor 1 z", SCENE_ANYTHING},
                         {"her clip", SCENE_ANYTHING},
                         {"she is held", SCENE_ANYTHING},
                         {"tasks", SCENE_ANYTHING}}},
        {.name = "GeneralStoreAmbush",
         .start =
             [] {
                 // Both acts are started in one call, with no frame between them, and the first
                 // has to come first. The values in .expected, among them three battles, are those
                 // after the pair, not after either act alone.
                 sceneActInRoom<1>();
                 sceneActInRoom<2>();
             },
         .room = placeIn(STAGE_SALTREACH, area::SaltreachGeneralStore, {.view = 2, .warp = 2}),
         .expected = {{"view", 3}, {"battles", 3}, {"Kesra x", 1700}},
         .canBeSkipped = false},
        {.name = "WarehouseRepair",
         .start = [] { warehouse::playRepair(); },
         .room = placeIn(STAGE_SALTREACH, area::SaltreachWarehouse, {.view = 4}),
         .expected = {{"view", 4}, {"room state", 2}}},
        {.name = "MotelCall",
         .start = motel_room_6::telephone,
         .room = placeIn(STAGE_SALTREACH, area::SaltreachMotelRoom6),
         .canBeSkipped = false},
        {.name = "MotelDarro",
         .start = sceneActInRoom<0>,
         .room = placeIn(STAGE_SALTREACH, area::SaltreachMotelRoom6),
         .expected = {{"view", 5}}},
        {.name = "WaterHoleTalk",
         .room = WATER_HOLE_BY_NIGHT,
         .flags = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_SEWERS_AND_WATER_HOLE},
                   GAME_FLAG_UNDERPASS_SWITCH_1,
                   GAME_FLAG_BURNER_DEFEATED}, // Darro comes with her, and leaves; then Brask finds her
         .expected = {{"companion", 1},
                      {"variant of room 321", 10},
                      {"a script runs", 1},
                      {"an event runs", 1},
                      {"she is held", 1},
                      {"HUD is hidden", 1}}},
        {.name = "WaterHoleAfterBurner",
         .room = WATER_HOLE_BY_NIGHT,
         .flags = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_SEWERS_AND_WATER_HOLE},
                   GAME_FLAG_UNDERPASS_SWITCH_1},
         .expected = {{"companion", 0}, {"variant of room 321", 10}}},
        {.name = "GasStationArrival",
         .room = placeIn(STAGE_SALTREACH, area::SaltreachGasStation, {.view = 2}),
         .expected = {{"view", 2}, {"Kesra x", 14158}, {"Kesra z", -2380}}},
    };
}
