#include "actors/scenes_fixture.h"

#include "actors/actor_503500/scenes.h"
#include "actors/park_scenes.h"
#include "actors/shelter_scenes.h"
#include "actors/town_scenes.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task_rows.h"
#include "rooms/mine_cavern/mine_cavern.h"
#include "rooms/mine_forked_tunnel/mine_forked_tunnel.h"
#include "rooms/mine_gorge/mine_gorge.h"
#include "rooms/mine_mesa/mesa_fixture.h"
#include "rooms/mine_mesa/mine_mesa.h"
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
#include "rooms/shelter_b1_sterilization_room/sterilization_room.h"
#include "rooms/shelter_b1_underground_parking/underground_parking.h"
#include "rooms/shelter_b2_main_corridor/main_corridor_b2.h"
#include "rooms/shelter_b2_septic_tank/septic_tank.h"
#include "rooms/shelter_b4_reservoir/reservoir.h"
#include "rooms/verdance_power_plants/plant_scenes.h"
#include "shared/figures/figure.h"
#include "shared/figures/walker.h"
#include "shared/scene/heroine.h"
#include "stages/areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"
#include "stages/meridane/rooms/east_elevator_hall/east_elevator_hall.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"
#include "stages/meridane/rooms/patio/patio.h"
#include "stages/meridane/rooms/roof_garden/roof_garden.h"
#include "stages/meridane/rooms/square/square.h"
#include "stages/meridane/rooms/west_elevator_hall/west_elevator_hall.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

namespace {

template <EvsCommand* script, EvsCommand* skip> void _start() {
    evsStartScriptWithSkip(script, EVENT_SCRIPT_HUD_HIDE_RESTORE, skip);
}

template <EvsCommand* script> void _startAlone() {
    evsStartScript(script, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}

/// As Oskvar does when he has lost enough, and when he is beaten. She can bear what he does next.
void _tellBossChamber() {
    gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, 0, 0);
}

/// She comes to a place where the room acts.
template <u8 ACTION> void _actInRoom() {
    const DirectionActionRequest request = {.actionId = ACTION};
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), DIRECTION_MESSAGE_ROOM_ACTION,
                        taskMessageWord(&request), 0);
}

/// She looks at something that the room answers.
template <s32 COMMAND> void _tellRoom() {
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_COMMAND, COMMAND, 0);
}

/// Inner doors lead there, and no way in.
template <void (*DO)()> void _inSterilizationChamber() {
    constexpr u8 VIEW = 5;
    static constexpr ActorTransform THERE = {{5300, 0, 9300, 0}, {0, 2048, 0, 0}};
    gMcSaveData[0].state.location.view = VIEW;
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &THERE);
    DO();
}

/// She has come up to the screens.
void _tourRoom47() {
    constexpr u8 VIEW = 5;
    static constexpr ActorTransform THERE = {{15600, -1000, 8000, 0}, {0, 2048, 0, 0}};
    gMcSaveData[0].state.location.view = VIEW;
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &THERE);
    _start<gActor443500TourOpeningScript, gActor443500TourOpeningSkipScript>();
}

/// The garbage heaves.
void _goFarIntoHole() {
    static constexpr ActorTransform THERE = {{14200, 0, -6000, 0}, {0, 1024, 0, 0}};
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &THERE);
}
void _fellHolesGlutton() {
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, 0, 0);
}

/// She has run up to them.
void _goToYrel() {
    constexpr u8 VIEW = 3;
    static constexpr ActorTransform THERE = {{-900, 3001, 0, 0}, {0, 1024, 0, 0}};
    gMcSaveData[0].state.location.view = VIEW;
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &THERE);
    _actInRoom<1>();
}

/// He only listens when she stands beside him.
void _talkToDarro() {
    constexpr u8 BESIDE_HIM = 4;
    gMcSaveData[0].state.location.view = BESIDE_HIM;
    _actInRoom<1>();
}

/// Its glutton has told the incinerator's room.
template <IncineratorEvent EVENT> void _fellGlutton() {
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, EVENT, 0);
}

constexpr GameLocationKey INCINERATOR =
    placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator, {.view = 2, .warp = 3, .variant = 3});
constexpr GameLocationKey DUMPING_HOLE =
    placeIn(STAGE_SHELTER, area::ShelterB3DumpingHole, {.view = 24, .warp = 3, .variant = 1});
constexpr GameLocationKey CONTROL_ROOM_ARRIVAL =
    placeIn(STAGE_SHELTER, area::ShelterB3IncineratorControlRoom, {.view = 6, .warp = 4});
constexpr GameLocationKey BOSS_CHAMBER = placeIn(STAGE_SHELTER, area::ShelterR48, {.view = 2});
constexpr GameLocationKey TERMINAL_ROOM = placeIn(STAGE_SHELTER, area::ShelterR47, {.view = 2});
constexpr GameLocationKey PATIO = placeIn(STAGE_MERIDANE, area::MeridanePatio);
constexpr GameLocationKey GARAGE_WITH_DARRO =
    placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGarage, {.variant = 3});
constexpr GameLocationKey BALCONY_WITH_BURNER = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony,
                                                        {.view = 5, .roomState = 2, .warp = 5, .variant = 2});
constexpr GameLocationKey WATER_HOLE_BY_NIGHT =
    placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, {.warp = 3, .variant = 10});
constexpr GameLocationKey WATER_TOWER = placeIn(STAGE_SALTREACH, area::SaltreachWaterTower, {.view = 4});
constexpr GameLocationKey WATER_TOWER_LATER =
    placeIn(STAGE_SALTREACH, area::SaltreachWaterTower, {.view = 4, .variant = 3});
constexpr GameLocationKey WATER_TANK = placeIn(STAGE_SALTREACH, area::SaltreachWaterTank);
constexpr GameLocationKey LANDING_PAD =
    placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 2});
constexpr GameLocationKey LANDING_PAD_LATER =
    placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 18, .variant = 2});
constexpr GameLocationKey STERILIZATION_ROOM =
    placeIn(STAGE_SHELTER, area::ShelterB1SterilizationRoom, {.view = 9, .warp = 2});
constexpr GameLocationKey STERILIZATION_WITH_SOLDIER =
    placeIn(STAGE_SHELTER, area::ShelterB1SterilizationRoom, {.view = 2, .roomState = 3, .variant = 5});
constexpr GameLocationKey CAVERN = placeIn(STAGE_SHELTER, area::MineCavern, {.view = 2});
constexpr GameLocationKey SEPTIC_TANK =
    placeIn(STAGE_SHELTER, area::ShelterB2SepticTank, {.view = 5, .warp = 2});
constexpr GameLocationKey HELIPORT_WITH_ORSK =
    placeIn(STAGE_VERDANCE, area::Shelter1fHeliport, {.view = 3, .warp = 2, .variant = 2});
constexpr GameLocationKey HELIPORT_WITH_PELL =
    placeIn(STAGE_VERDANCE, area::Shelter1fHeliport, {.view = 3, .warp = 2});
constexpr GameLocationKey OBSERVATORY = placeIn(STAGE_VERDANCE, area::VerdanceObservatory, {.view = 12});
constexpr GameLocationKey TUNNEL_WITH_YREL =
    placeIn(STAGE_VERDANCE, area::VerdanceSubmarineTunnel, {.view = 5, .warp = 2, .variant = 3});
constexpr GameLocationKey NURSERY = placeIn(STAGE_VERDANCE, area::ShelterB6Nursery, {.view = 3});
constexpr GameLocationKey PATIO_LATER =
    placeIn(STAGE_MERIDANE, area::MeridanePatio, {.roomState = 3, .warp = 3, .variant = 2});

} // namespace

const std::vector<SceneRow>& sceneRows() {
    static const SceneEnds HE_RUNS_ON = {{"companion x", SCENE_ANYTHING},
                                         {"companion z", SCENE_ANYTHING},
                                         {"companion's clip", SCENE_ANYTHING}};
    // He goes on with the fight, as chance will have it.
    static const SceneEnds HE_FIGHTS = {{"actor 0 x", SCENE_ANYTHING},       {"actor 0 z", SCENE_ANYTHING},
                                        {"actor 0's clip", SCENE_ANYTHING},  {"tasks", SCENE_ANYTHING},
                                        {"hit points lost", SCENE_ANYTHING}, {"her clip", SCENE_ANYTHING}};
    // Divers, as chance will have it
    static const SceneEnds THEY_SWIM = {
        {"actor 0 x", SCENE_ANYTHING},      {"actor 0 y", SCENE_ANYTHING},      {"actor 0 z", SCENE_ANYTHING},
        {"actor 1 x", SCENE_ANYTHING},      {"actor 1 y", SCENE_ANYTHING},      {"actor 1 z", SCENE_ANYTHING},
        {"actor 0's clip", SCENE_ANYTHING}, {"actor 1's clip", SCENE_ANYTHING}, {"tasks", SCENE_ANYTHING}};
    static const std::vector<SceneRow> ROWS = {
        {.name = "Sterilization",
         .room = STERILIZATION_WITH_SOLDIER,
         .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT}},
         .expected = {{"view", 6}, {"actor 0 is hidden", 1}, {"variant of room 420", 21}}},
        {.name = "SterilizationWithCompanion",
         .room = STERILIZATION_WITH_SOLDIER,
         .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT},
                   {GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_SHELTER_B1}},
         .expected = {{"view", 6}, {"actor 0 is hidden", 1}, {"companion", 0}, {"variant of room 416", 6}}},
        {.name = "SterilizationTrap",
         .start = _inSterilizationChamber<_actInRoom<1>>,
         .room = STERILIZATION_ROOM,
         .flags = {GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN},
         .expected = {{"view", 5}, {"room state", 2}, {"Kesra x", 5540}, {"Kesra z", 8600}}},
        {.name = "TalkInTheTrap",
         .start = _inSterilizationChamber<_tellRoom<14>>,
         .room = STERILIZATION_ROOM,
         .flags = {GAME_FLAG_STERILIZATION_TRAP_TRIGGERED},
         .expected = {{"view", 5}}},
        {.name = "OutOfTheTrap",
         .start = _inSterilizationChamber<sterilization_room::leaveByHatch>,
         .room = STERILIZATION_ROOM,
         .flags = {GAME_FLAG_STERILIZATION_TRAP_TRIGGERED, GAME_FLAG_DUMPING_HOLE_ARRIVAL_SEEN},
         .expected = {{"room", 439}, {"warp", 3}}},
        {.name = "AGirlInThePodTunnel",
         .room = placeIn(STAGE_SHELTER, area::ShelterB1PodAccessTunnel, {.view = 2}),
         .expected = {{"view", 2}, {"actor 0 is hidden", 1}, {"Kesra z", -5480}}},
        {.name = "LaboratoryResults",
         .start = _start<gActor143000CompletionScript, gActor143000CompletionSkipScript>,
         .room = placeIn(STAGE_SHELTER, area::ShelterB2Laboratory, {.view = 15}),
         .expected = {{"view", 15}}},
        {.name = "Observatory", // in which she is after the movie
         .room = placeIn(STAGE_SHELTER, area::ShelterR49),
         .expected = {{"room", 507}, {"event", 20}, {"weapon", 2}}},
        {.name = "PodBottom",
         .room = placeIn(STAGE_SHELTER, area::ShelterB2PodBottom, {.view = 2}),
         .expected = {{"view", 10}, {"actors", 1}, {"battle", 1}, {"actor 0 is hidden", 0}},
         .whenSkipped = {{"her clip", SCENE_ANYTHING}}}, // she takes aim at another time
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
         .start = _startAlone<gActor335800BurnerRetreatSceneScript>,
         .room = BALCONY_WITH_BURNER,
         .flags = {GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN},
         .expected = {{"event", 7}, {"room state", 3}, {"variant", 4}},
         .canBeSkipped = false},
        {.name = "BurnerDies",
         .start = _startAlone<gActor335800BurnerDefeatSceneScript>,
         .room = BALCONY_WITH_BURNER,
         .flags = {GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN},
         .expected = {{"room state", 3}},
         .canBeSkipped = false},
        {.name = "GolemsInTheCorridor",
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachR08, {.view = 3}),
         .expected = {{"room", 329}, {"room state", 2}, {"warp", 5}, {"event", 6}}},
        {.name = "WaterTank",
         .start = _start<gActor146300WaterTankEventScript, gActor146300WaterTankEventSkipScript>,
         .room = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterTank, {.variant = 11}),
         .expected = {{"view", 2}, {"actor 0's clip", 12}, {"Kesra x", 1650}}},
        {.name = "IceForTobrin",
         .start =
             [] {
                 areaSetObjectState(31, AREA_OBJECT_PRESENT,
                                    STAGE_SALTREACH_NIGHT); // she has heard his thanks
                 _actInRoom<5>();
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
                 inventorySetCollectedBit(INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY);
                 inventorySetCollectedBit(INVENTORY_COLLECTION_ID_GASOLINE);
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
         .start = _actInRoom<1>,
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
         .start = _actInRoom<7>,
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
        {.name = "GluttonComesIn",
         .room = placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator, {.view = 2, .warp = 3}),
         .expected = {{"event", 12}, {"battle", 1}, {"Kesra x", 4000}, {"flag 285", 2}},
         .whenSkipped = {{"actor 0 x", SCENE_ANYTHING}}}, // it comes on
        {.name = "IncineratorsPitShuts",
         .start =
             [] {
                 constexpr u8 EXIT_SWITCH = 2, LIFT_IS_SUNK = 3;
                 gGameSession->incineratorDescentPhase = LIFT_IS_SUNK;
                 gGameSession->incineratorExitPhase = gGameSession->skipEventIntro = 0;
                 _actInRoom<EXIT_SWITCH>();
             },
         .room = INCINERATOR,
         .expected = {{"room state", 7}, {"minutes left", 4}, {"battles", 0}}},
        {.name = "GluttonDiesOnItsWay",
         .start = _fellGlutton<GLUTTON_DIES_ON_ITS_WAY>,
         .room = INCINERATOR,
         .expected = {{"room state", 4}, {"minutes left", 4}, {"battles", 0}}},
        {.name = "GluttonDiesOnTheLift",
         .start = _fellGlutton<GLUTTON_DIES_ON_LIFT>,
         .room = INCINERATOR,
         .expected = {{"room state", 4}, {"minutes left", 4}, {"battles", 0}}},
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
                 static constexpr ActorTransform AT_LEVER = {{-3750, 0, 2000, 0}, {0, 1024, 0, 0}};
                 tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &AT_LEVER);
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
                 _actInRoom<1>();
                 _actInRoom<2>();
             },
         .room = placeIn(STAGE_SALTREACH, area::SaltreachGeneralStore, {.view = 2, .warp = 2}),
         .expected = {{"view", 3}, {"battles", 3}, {"Kesra x", 1700}},
         .canBeSkipped = false},
        {.name = "WarehouseRepair",
         .start = [] { warehouse::playRepair(); },
         .room = placeIn(STAGE_SALTREACH, area::SaltreachWarehouse, {.view = 4}),
         .expected = {{"view", 4}, {"room state", 2}}},
        {.name = "TobrinInTheFreezer",
         .start = actor160700StartMeetingScript,
         .room = placeIn(STAGE_SHELTER, area::ShelterB1GolemFreezer1, {.view = 3, .variant = 21}),
         .expected = {{"view", 3}, {"actor 0's clip", 6}, {"Kesra x", 2250}}},
        {.name = "TobrinAgain",
         .start = actor160700StartMeetingScript,
         .room = placeIn(STAGE_SHELTER, area::ShelterB1GolemFreezer1, {.view = 3, .variant = 21}),
         .flags = {GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS},
         .expected = {{"view", 3}, {"actor 0's clip", 6}},
         .whenSkipped = {{"Kesra x", 2250}, {"Kesra z", SCENE_ANYTHING}}},
        {.name = "OrskAtTheHeliport",
         .start = actor260400StartHeliportConversation,
         .room = HELIPORT_WITH_ORSK,
         .expected = {{"view", 4}, {"actor 0's clip", 1}, {"Kesra z", 6180}},
         .canBeSkipped = false}, // who skips it still has to take his gifts: see SurfaceChapter
        {.name = "PellAtTheHeliport",
         .start = actor260500StartHeliportConversation,
         .room = HELIPORT_WITH_PELL,
         .expected = {{"view", 4}, {"actor 0's clip", 4}, {"Kesra z", 6180}}},
        {.name = "OrskRemindsHer",
         .start =
             [] {
                 areaSetObjectState(4, AREA_OBJECT_PRESENT, STAGE_VERDANCE);
                 actor260400StartHeliportConversation();
             },
         .room = HELIPORT_WITH_ORSK,
         .flags = {GAME_FLAG_HELIPORT_TALK_PROGRESS},
         .canBeSkipped = false},
        {.name = "SoldierAtTheHeliport",
         .start = actor161500StartSoldierBTalkA,
         .room = HELIPORT_WITH_PELL,
         .canBeSkipped = false},
        {.name = "OtherSoldierAtTheHeliport",
         .start = actor161500StartSoldierBTalkB,
         .room = HELIPORT_WITH_ORSK,
         .canBeSkipped = false},
        {.name = "TheDogBegs",
         .room = HELIPORT_WITH_ORSK,
         .flags = {{GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_HELIPORT}},
         .expected = {{"view", 3}, {"companion's clip", 9}, {"companion x", 4224}},
         .canBeSkipped = false}, // who skips it is told in short what he wants
        {.name = "TheDogRemindsHer",
         .start = actor161500StartCompanionRequestReminder,
         .room = HELIPORT_WITH_ORSK,
         .flags = {{GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_HELIPORT},
                   GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE},
         .canBeSkipped = false},
        {.name = "TheDogIsGivenIt",
         .start =
             [] {
                 gGameSession->hideHud = gGameSession->eventState = 1; // as the menu leaves it
                 taskSpawnFromTable(&gActor161500CompleteCompanionRequestTaskDesc, 0, 0, 0);
             },
         .room = HELIPORT_WITH_ORSK,
         .flags = {{GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_HELIPORT},
                   GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE},
         .canBeSkipped = false},
        {.name = "SoldierSellsAtTheHeliport",
         .start = actor161500StartSoldierBShopConversation,
         .room = HELIPORT_WITH_PELL,
         .expected = {{"flag 261", 1}}, // next time he knows her
         .canBeSkipped = false},
        {.name = "SoldierSellsInTheParkingPlace",
         .start = actor161500StartSoldierBRemark,
         .room = placeIn(STAGE_SHELTER, area::ShelterB1UndergroundParking, {.view = 7, .variant = 21}),
         .flags = {{GAME_FLAG_PARKING_SOLDIER_REMARK, 1}}, // she and her companion have been sterilized
         .expected = {{"view", 7}, {"flag 278", 3}},
         .canBeSkipped = false},
        {.name = "CarWakes",
         .start = [] { underground_parking::wakeCar(); },
         .room = placeIn(STAGE_SHELTER, area::ShelterB1UndergroundParking,
                         {.view = 3, .roomState = 6, .warp = 2}),
         .expected = {{"view", 3}, {"room state", 7}, {"flag 244", 2}}},
        {.name = "ElevatorRide",
         .room = placeIn(STAGE_SHELTER, area::ShelterB2Elevator, {.view = 2}),
         .flags = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_LIFT_AND_SEWERS}},
         .expected = {{"room", 427}, {"warp", 2}, {"variant of room 444", 4}}},
        {.name = "Room47",
         .start = _actInRoom<1>,
         .room = placeIn(STAGE_SHELTER, area::ShelterR47, {.view = 2, .variant = 2}),
         .flags = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_TERMINAL_ROOM}, GAME_FLAG_SHELTER_DARRO_PROGRESS},
         .expected = {{"event", 15}, {"Kesra x", 6800}, {"companion", 1}, {"flag 209", 2}},
         .whenSkipped = {{"companion's clip", SCENE_ANYTHING}}},
        {.name = "OskvarRises",
         .room = BOSS_CHAMBER,
         .expected = {{"view", 2}, {"battle", 1}, {"actors", 2}, {"flag 298", OSKVAR_SCENE_INTRO}},
         .whenSkipped = HE_FIGHTS},
        {.name = "OskvarChangesHisPhase",
         .start = _tellBossChamber,
         .room = BOSS_CHAMBER,
         .flags = {{GAME_FLAG_BOSS_CHAMBER_CARD_STATE, 1}, // without his first scene
                   {GAME_FLAG_BOSS_CHAMBER_SCENE_STEP, OSKVAR_SCENE_INTRO}},
         .expected = {{"view", 2}, {"actors", 2}, {"flag 298", OSKVAR_SCENE_PHASE}},
         .whenSkipped = HE_FIGHTS,
         .canBeSkipped = false},
        {.name = "OskvarFalls",
         .start = _tellBossChamber,
         .room = BOSS_CHAMBER,
         .flags = {{GAME_FLAG_BOSS_CHAMBER_CARD_STATE, 2},
                   {GAME_FLAG_BOSS_CHAMBER_SCENE_STEP, OSKVAR_SCENE_PHASE}},
         .expected = {{"view", 2},
                      {"actors", 0},
                      {"battle", 0},
                      {"flag 256", 1},
                      {"flag 298", OSKVAR_SCENE_DEFEAT},
                      {"variant of room 448", 4}},
         // The clouds over the water thin out.
         .whenSkipped = {{"tasks", SCENE_ANYTHING}, {"light on her", SCENE_ANYTHING}}},
        {.name = "TourOfRoom47",
         .start = _tourRoom47,
         .room = TERMINAL_ROOM,
         // Else the console opens. Nor has she found him: he would go back to his work.
         .flags = {{GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 5}},
         .expected = {{"Kesra x", 15600}, {"actor 0 is hidden", 1}}},
        {.name = "MapTerminal",
         .start = _start<gActor443500ConsoleFollowupScript, gActor443500ConsoleFollowupSkipScript>,
         .room = TERMINAL_ROOM,
         .flags = {GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND,
                   {GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 5}}, // else the maps open
         .expected = {{"event", 15}, {"Kesra x", 16300}, {"actor 0 is hidden", 1}}},
        {.name = "MapOfThePark",
         .start = _start<gActor443500MapFollowupScript, gActor443500MapFollowupSkipScript>,
         .room = TERMINAL_ROOM,
         .flags = {GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND,
                   {GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 5}}, // else the next scene follows
         .expected = {{"view", 5}, {"Kesra x", 16300}}},
        {.name = "PowerPlantNews",
         .start = _startAlone<gActor443500PowerPlantProgressDialogueScript>,
         .room = TERMINAL_ROOM,
         .flags = {GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND,
                   {GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 5},
                   GAME_FLAG_POWER_PLANT_2_CLEARED},
         .canBeSkipped = false},
        {.name = "Nursery",
         .room = NURSERY,
         .flags = {GAME_FLAG_COMPANION_3_SCHEDULE},
         .expected = {{"event", 25}, {"view", 3}, {"actor 0's clip", 1}, {"companion's clip", 52}}},
        {.name = "NurseryTalk",
         .start = _talkToDarro,
         .room = NURSERY,
         .flags = {GAME_FLAG_COMPANION_3_SCHEDULE, {GAME_FLAG_B6_NURSERY_PROGRESS, 2}},
         .expected = {{"actor 0's clip", 12}, {"flag 200", 1}},
         .canBeSkipped = false},
        {.name = "NurseryTalkWithYrel",
         .start = _actInRoom<2>,
         .room = NURSERY,
         .flags = {GAME_FLAG_COMPANION_3_SCHEDULE, {GAME_FLAG_B6_NURSERY_PROGRESS, 2}},
         .expected = {{"companion's clip", 52}},
         .canBeSkipped = false},
        {.name = "NurseryShooting",
         .start = _actInRoom<3>,
         .room = NURSERY,
         .flags = {GAME_FLAG_COMPANION_3_SCHEDULE,
                   {GAME_FLAG_B6_NURSERY_PROGRESS, 2},
                   GAME_FLAG_B6_NURSERY_TALK_COUNT},
         .expected = {{"room", 523}, {"warp", 1}}},
        {.name = "GrowthRoom",
         .room = placeIn(STAGE_VERDANCE, area::ShelterB6GrowthRoom, {.view = 2}),
         .flags = {GAME_FLAG_COMPANION_3_SCHEDULE},
         .expected = {{"Kesra z", 8500}, {"variant of room 515", 2}, {"variant of room 512", 3}},
         .canBeSkipped = false}, // it is over at once
        {.name = "GrowthRoomTalk",
         .start = _actInRoom<1>,
         .room = placeIn(STAGE_VERDANCE, area::ShelterB6GrowthRoom, {.view = 2}),
         .flags = {GAME_FLAG_COMPANION_3_SCHEDULE},
         .expected = {{"companion", 1}},
         .whenSkipped = {{"companion's clip", SCENE_ANYTHING}}, // she may just change it
         .canBeSkipped = false},
        {.name = "ForestAmbush",
         .start = _actInRoom<1>,
         .room = placeIn(STAGE_VERDANCE, area::VerdanceForestZone, {.view = 2}),
         .expected = {{"view", 3}, {"battle", 1}, {"actor 2 is hidden", 1}},
         .canBeSkipped = false},
        {.name = "Tent",
         .room = placeIn(STAGE_VERDANCE, area::Shelter1fTent, {.view = 2}),
         .expected = {{"event", 28},
                      {"view", 2},
                      {"actor 1 is hidden", 1},
                      {"flag 341", 10},
                      {"variant of room 504", 2},    // Orsk
                      {"variant of room 516", 11}}}, // not that of hard games
        {.name = "TentAfterTheMemo",
         .room = placeIn(STAGE_VERDANCE, area::Shelter1fTent, {.view = 2}),
         .flags = {GAME_FLAG_MEMO_CALL_MADE},
         .expected = {{"event", 28}, {"flag 341", 11}, {"variant of room 421", 21}}},
        {.name = "SoldierInTheTent",
         .start = actor460200TalkToSoldierC,
         .room = placeIn(STAGE_VERDANCE, area::Shelter1fTent, {.view = 2}),
         .flags = {GAME_FLAG_SHELTER_1F_TENT_ARRIVED},
         .expected = {{"actor 0's clip", 2}},
         .canBeSkipped = false},
        {.name = "OtherSoldierInTheTent",
         .start = actor460200TalkToSoldierA,
         .room = placeIn(STAGE_VERDANCE, area::Shelter1fTent, {.view = 2}),
         .flags = {GAME_FLAG_SHELTER_1F_TENT_ARRIVED},
         .expected = {{"actor 2's clip", 13}},
         .canBeSkipped = false},
        {.name = "Freezer",
         .room = placeIn(STAGE_SHELTER, area::ShelterB1ControlRoom, {.view = 2, .warp = 3, .variant = 11}),
         .expected = {{"room", 433}, {"room state", 1}, {"warp", 4}, {"variant of room 418", 12}}},
        {.name = "GardenArrival",
         .room = placeIn(STAGE_VERDANCE, area::VerdanceGarden, {.view = 3, .warp = 3, .variant = 2}),
         .expected = {{"view", 3}, {"actor 0 is hidden", 1}, {"Kesra x", -6300}}},
        {.name = "ObservatoryWithDarro",
         .start = _actInRoom<1>,
         .room = OBSERVATORY,
         .flags = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_OBSERVATORY}},
         .expected = {{"view", 3},
                      {"Kesra x", 8000},
                      {"companion x", 9750},
                      {"companion's clip", 50},
                      {"flag 209", 3}}},
        {.name = "ObservatoryTalk",
         .start = actor450200StartCompanionTalk,
         .room = OBSERVATORY,
         .flags = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_OBSERVATORY}},
         .canBeSkipped = false},
        {.name = "ObservatoryAlone",
         .start = _actInRoom<1>,
         .room = OBSERVATORY,
         .flags = {GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND},
         .expected = {{"view", 2}, {"Kesra x", 10000}}},
        {.name = "ObservatoryLight",
         .start = _actInRoom<2>,
         .room = OBSERVATORY,
         .expected = {{"view", 8}, {"room state", 2}, {"Kesra x", 880}, {"event", 21}}},
        {.name = "ObservatoryGate",
         .start = _actInRoom<4>,
         .room = placeIn(STAGE_VERDANCE, area::VerdanceObservatory, {.view = 10, .roomState = 2, .warp = 3}),
         .flags = {GAME_FLAG_POWER_PLANT_1_CLEARED},
         .expected = {{"flag 366", 1}}},
        {.name = "FirstPowerPlant",
         .start = playPlant1Entered,
         .room = placeIn(STAGE_VERDANCE, area::VerdancePowerPlant1, {.view = 2}),
         .flags = {GAME_FLAG_POWER_PLANT_1_BATTLE_ENTERED},
         .expected = {{"view", 2}},
         .canBeSkipped = false},
        {.name = "FirstGeneratorSinks",
         .start = playPlant1Cleared,
         .room = placeIn(STAGE_VERDANCE, area::VerdancePowerPlant1, {.view = 2}),
         .flags = {GAME_FLAG_POWER_PLANT_1_BATTLE_ENTERED},
         .expected = {{"view", 2}}},
        {.name = "SecondGeneratorSinks",
         .start = playPlant2Cleared,
         .room = placeIn(STAGE_VERDANCE, area::VerdancePowerPlant2, {.view = 2}),
         .expected = {{"view", 2}}},
        {.name = "DiverOverTheTunnel",
         .start = _actInRoom<2>,
         .room = placeIn(STAGE_VERDANCE, area::VerdanceSubmarineTunnel, {.view = 2}),
         .expected = {{"view", 2}, {"Kesra x", 4544}},
         .whenSkipped = {{"actor 0 x", SCENE_ANYTHING},
                         {"actor 0 y", SCENE_ANYTHING},
                         {"actor 0 z", SCENE_ANYTHING},
                         {"actor 0's clip", SCENE_ANYTHING}},
         .canBeSkipped = false},
        {.name = "TunnelEntry",
         .start = _actInRoom<3>,
         .room = TUNNEL_WITH_YREL,
         .expected = {{"view", 5}, {"flag 255", 1}},
         .canBeSkipped = false},
        {.name = "YrelInTheTunnel",
         .start = _goToYrel,
         .room = TUNNEL_WITH_YREL,
         .flags = {GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS},
         .expected = {{"view", 3},
                      {"actor 0 is hidden", 1},
                      {"actor 1 is hidden", 1},
                      {"flag 255", 2},
                      {"event", 26}}},
        {.name = "PresidentsOffice", // after which she is in the tent
         .room = placeIn(STAGE_VERDANCE, area::VerdanceR26),
         .flags = {GAME_FLAG_SHELTER_1F_TENT_ARRIVED},
         .expected = {{"room", 528}, {"room state", 1}, {"warp", 1}}},
        {.name = "Dream",
         .room = placeIn(STAGE_VERDANCE, area::VerdanceR31),
         .flags = {GAME_FLAG_MEMO_CALL_MADE},
         // Where the next scene has her at once
         .expected = {{"room", 436},
                      {"room state", 1},
                      {"warp", 1},
                      {"a script runs", 1},
                      {"an event runs", 1},
                      {"she is held", 1},
                      {"HUD is hidden", 1}}},
        {.name = "Walkway",
         .start = _start<gActor341300WalkwaySceneScript, gActor341300WalkwaySceneSkipScript>,
         .room = placeIn(STAGE_SHELTER, area::ShelterB2NorthMaintenanceWalkway, {.view = 5, .warp = 2}),
         .expected = {{"event", 12}, {"actors", 0}, {"view", 5}},
         .whenSkipped = {{"view", 4}}}, // who watches is back in the view from before
        {.name = "CavernIntro",
         .room = CAVERN,
         .expected = {{"view", 3}, {"battles", 1}, {"Kesra z", 1680}},
         .whenSkipped = {{"Kesra x", 12710},            // to which she walks, but for her last step
                         {"actor 0 x", SCENE_ANYTHING}, // it hunts
                         {"actor 0 y", SCENE_ANYTHING},
                         {"actor 0 z", SCENE_ANYTHING}}},
        {.name = "CavernFirstDefeat",
         .start = mine_cavern::playFirstDefeat,
         .room = CAVERN,
         .flags = {GAME_FLAG_MINE_CAVERN_INTRO_SEEN, GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS},
         .expected = {{"view", 6}, {"battles", 1}, {"Kesra x", 3880}, {"event", 11}, {"variant", 4}},
         .whenSkipped = {{"tasks", SCENE_ANYTHING}, // she is told in short what she has missed
                         {"actor 0 x", SCENE_ANYTHING},
                         {"actor 0 y", SCENE_ANYTHING},
                         {"actor 0 z", SCENE_ANYTHING}}},
        {.name = "CavernSecondDefeat",
         .start = mine_cavern::playSecondDefeat,
         .room = CAVERN,
         .flags = {GAME_FLAG_MINE_CAVERN_INTRO_SEEN, {GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS, 2}},
         .expected = {{"view", 23}, {"battles", 0}, {"room state", 2}, {"variant of room 401", 2}}},
        {.name = "DumpingHoleArrival",
         .room = DUMPING_HOLE,
         .expected = {{"view", 24}, {"actor 0 is hidden", 1}, {"Kesra x", 8800}}},
        {.name = "DumpingHoleWreckage",
         .start = _goFarIntoHole,
         .room = DUMPING_HOLE,
         .flags = {GAME_FLAG_DUMPING_HOLE_ARRIVAL_SEEN},
         .expected = {{"view", 3}, {"battles", 1}, {"Kesra x", 10510}}},
        {.name = "DumpingHoleCollapse",
         .start = _fellHolesGlutton,
         .room = DUMPING_HOLE,
         .flags = {GAME_FLAG_DUMPING_HOLE_ARRIVAL_SEEN},
         .expected = {{"flag 285", 1}, {"view", 3}, {"sprites taken away", 0}}},
        {.name = "ControlRoomArrival",
         .room = CONTROL_ROOM_ARRIVAL,
         .flags = {{GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_LIFT_AND_SEWERS}},
         .expected = {{"view", 5}, {"companion", 1}, {"Kesra x", -5900}}},
        {.name = "ControlRoomArrivalAlone",
         .room = CONTROL_ROOM_ARRIVAL,
         .expected = {{"view", 5}, {"companion", 0}, {"Kesra x", -5900}}},
        {.name = "ReservoirRunsDry",
         .start = reservoir::letWaterOut,
         .room = placeIn(STAGE_SHELTER, area::ShelterB4Reservoir, {.view = 5, .warp = 2}),
         .expected = {{"view", 5}, {"room state", 2}, {"flag 183", 1}, {"actor 0 is hidden", 0}},
         .whenSkipped = {{"actor 0 x", SCENE_ANYTHING}, // it hunts
                         {"actor 0 z", SCENE_ANYTHING}}},
        {.name = "MesaArrival",
         .room = MESA,
         .companion = COMPANION_SOLDIER,
         .expected = {{"view", 8}, {"companion", 1}, {"companion's clip", 58}, {"Kesra x", 9550}}},
        {.name = "MesaFirstTalk",
         .start = mine_mesa::playFirstDialogue,
         .room = MESA,
         .companion = COMPANION_SOLDIER,
         .flags = {GAME_FLAG_MINE_MESA_ARRIVAL_SEEN},
         .expected = {{"view", 2}, {"companion's clip", 55}}},
        {.name = "MesaLaterTalk",
         .start = mine_mesa::playLaterDialogue,
         .room = MESA,
         .companion = COMPANION_SOLDIER,
         .flags = {GAME_FLAG_MINE_MESA_ARRIVAL_SEEN},
         .expected = {{"view", 2}, {"companion's clip", 55}}},
        {.name = "MotelCall",
         .start = motel_room_6::telephone,
         .room = placeIn(STAGE_SALTREACH, area::SaltreachMotelRoom6),
         .canBeSkipped = false},
        {.name = "MotelDarro",
         .start = _actInRoom<0>,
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
        {.name = "PatioOpening",
         .start = patio::playOpening,
         .room = PATIO,
         .expected = {{"view", 2}, {"actor 0 is hidden", 0}, {"actor 1 is hidden", 0}}},
        {.name = "PatioFollowUp",
         .start = patio::playFollowUp,
         .room = PATIO,
         .expected = {{"view", 2}, {"actor 0 is hidden", 0}}},
        {.name = "PatioCafeteriaDoor", .start = patio::playCafeteriaDoor, .room = PATIO},
        {.name = "PatioAmbush",
         .start = patio::playAmbush,
         .room = PATIO_LATER,
         .flags = {GAME_FLAG_MERIDANE_PATIO_AMBUSH_SEEN}, // as the room sets it
         .expected = {{"view", 1}, {"battles", 2}, {"actor 2 is hidden", 0}, {"actor 3 is hidden", 0}},
         .whenSkipped = {{"actor 2 x", SCENE_ANYTHING}, // the fight has begun
                         {"actor 2 z", SCENE_ANYTHING},
                         {"actor 3 x", SCENE_ANYTHING},
                         {"actor 3 z", SCENE_ANYTHING}}},
        {.name = "WestHallArrival",
         .start = west_elevator_hall::playArrival,
         .room = placeIn(STAGE_MERIDANE, area::MeridaneWestElevatorHall, {.view = 4, .warp = 2}),
         .expected = {{"view", 2}, {"Kesra z", 1100}}},
        {.name = "EastHallOpening",
         .start = east_elevator_hall::playOpening,
         .room = placeIn(STAGE_MERIDANE, area::MeridaneEastElevatorHall, {.view = 4}),
         .expected = {{"view", 2}, {"Kesra x", 300}, {"actor 0's clip", 4}},
         .canBeSkipped = false}, // who skips it still has to take the key: see SquarePlayed
        {.name = "SquareArrival",
         .start = square::playArrival,
         .room = placeIn(STAGE_MERIDANE, area::MeridaneSquare, {.view = 8, .warp = 4, .variant = 2}),
         .expected = {{"view", 13}}},
        {.name = "SquareTelephone",
         .start = [] { meridaneSquareStartTelephoneScene(0); },
         .room = placeIn(STAGE_MERIDANE, area::MeridaneSquare, {.view = 7, .variant = 2}),
         .expected = {{"view", 7}}},
        {.name = "SanctuaryArrival",
         .room = placeIn(STAGE_MERIDANE, area::MeridaneSanctuary, {.view = 2, .warp = 3}),
         .expected = {{"view", 2}, {"event", 6}, {"actor 0 is hidden", 1}, {"actor 1 is hidden", 0}},
         .whenSkipped = {{"sprites taken away", 0}}}, // the disc's script leaves the mosaic whole
        {.name = "RoofGardenArrival",
         .start = roof_garden::playArrival,
         .room = placeIn(STAGE_MERIDANE, area::MeridaneRoofGarden, {.view = 4}),
         .expected = {{"view", 5}, {"actor 0 is hidden", 1}}},
        {.name = "LandingPadIntro",
         .start = landing_pad::playIntro,
         .room = LANDING_PAD,
         .expected = {{"view", 5}, {"battles", 1}, {"actor 0 is hidden", 0}}},
        {.name = "LandingPadEnding",
         .start = [] { landing_pad::playEnding(false); },
         .room = LANDING_PAD,
         .expected = {{"view", 2}, {"battles", 0}, {"actor 0 is hidden", 1}}},
        {.name = "LandingPadDeparture",
         .start = landing_pad::playDeparture,
         .room = LANDING_PAD_LATER,
         // The agency's first scene follows at once.
         .expected = {{"room", 118},
                      {"event", 1},
                      {"a script runs", 1},
                      {"an event runs", 1},
                      {"she is held", 1},
                      {"HUD is hidden", 1}}},
        {.name = "TobrinsStory",
         .start = [] { gallery_scenes::play(gallery_scenes::STORY); },
         .room = placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.view = 3}),
         .flags = {{GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN, 1},
                   {GAME_FLAG_BRIN_SHOOTING_GALLERY_CONTROL_ROOM_SCENE_SEEN, 1}},
         .expected = {{"view", 2}},
         .whenSkipped = {{"light on her", SCENE_ANYTHING}}}, // she is put back a little later
        {.name = "FountainClimb",
         .start = [] { meridaneFountainStartClimb(0, 0); },
         .room = placeIn(STAGE_MERIDANE, area::MeridaneFountain),
         .canBeSkipped = false},
        {.name = "GasStationArrival",
         .room = placeIn(STAGE_SALTREACH, area::SaltreachGasStation, {.view = 2}),
         .expected = {{"view", 2}, {"Kesra x", 14158}, {"Kesra z", -2380}}},
        {.name = "CarParkArrival",
         .room =
             placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 5, .roomState = 3, .warp = 3, .variant = 2}),
         .flags = {GAME_FLAG_STORY_CHAPTER, GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT},
         .expected = {{"view", 5}, {"Kesra x", -900}, {"actor 0 is hidden", 0}, {"actor 0's clip", 1}}},
        {.name = "BoardOverTheGorge",
         .start = [] { mine_gorge::layBoard(); },
         .room = placeIn(STAGE_SHELTER, area::MineGorge, {.view = 3, .variant = 5}),
         .expected = {{"view", 2}, {"room state", 2}, {"flag 164", 1}}},
        {.name = "LoaderRollsDown",
         .start = mine_forked_tunnel::playSwitch,
         .room = placeIn(STAGE_SHELTER, area::MineForkedTunnel, {.view = 3}),
         .expected = {{"view", 3}, {"Kesra z", 9707}, {"flag 117", 1}}},
        {.name = "DiversPass",
         .start = septic_tank::playDiversPass,
         .room = SEPTIC_TANK,
         .expected = {{"view", 4}, {"battle", 0}, {"flag 235", 1}},
         .whenSkipped = THEY_SWIM,
         .canBeSkipped = false},
        {.name = "DiversComeUp",
         .start = septic_tank::playDiversRise,
         .room = SEPTIC_TANK,
         .flags = {GAME_FLAG_SEPTIC_TANK_ENCOUNTER_PHASE},
         .expected = {{"view", 3}, {"battle", 1}, {"Kesra z", -6802}, {"flag 235", 2}},
         .whenSkipped = THEY_SWIM,
         .canBeSkipped = false},
        {.name = "PlatformGetsPower",
         .start = _actInRoom<b2_main_corridor::ACTION_BEFORE_PLATFORM>,
         .room = placeIn(STAGE_SHELTER, area::ShelterB2MainCorridor, {.view = 7, .warp = 6, .variant = 4}),
         .flags = {{GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 2}},
         .expected = {{"view", 7}, {"flag 174", 1}},
         .canBeSkipped = false},
    };
    return ROWS;
}

const SceneRow& sceneNamed(const std::string& name) {
    return *std::ranges::find(sceneRows(), name, &SceneRow::name);
}

void scenePrepare(const SceneRow& scene) {
    std::ranges::fill(gGameFlagNibbleBanks, GameFlagNibbleBank{});
    sceneForEachRoom([](s32, AreaSavedState& room) { room = {}; });
    gMcSaveData[0].state.sceneEvent = 0;
    for (const auto& [flag, value] : scene.flags) {
        gameFlagSetNibble(flag, value);
    }
    gPlayerStatus.hp = gPlayerStatus.hpMax;
    if (scene.companion) {
        TestCompanion::join(scene.companion);
    }
}

s32 sceneClipOf(const Task* actor) {
    const auto answers = [actor](TaskMessageHandler handler) {
        const TaskMessageEntry* row = actor->msgTable;
        while (row && row->messageId != TASK_MESSAGE_TABLE_END && row->handler != handler) {
            row++;
        }
        return row && row->handler == handler;
    };
    return answers(onMessage<figurePlay>) ? workOf<FigureWork>(actor).rig.clip
           : answers(onMessage<walkerPlay>) || answers(onMessage<walkerPlaySuddenly>)
               ? workOf<WalkerWork>(actor).rig.clip
               : -1;
}
