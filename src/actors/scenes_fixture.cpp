#include "actors/scenes_fixture.h"

#include "actors/actor_303600/actor_303600.h"
#include "actors/actors.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/heroine.h"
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
#include "shared/actor/figure.h"
#include "shared/actor/walker.h"
#include "stages/meridane/rooms.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"
#include "stages/meridane/rooms/east_elevator_hall/east_elevator_hall.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"
#include "stages/meridane/rooms/patio/patio.h"
#include "stages/meridane/rooms/roof_garden/roof_garden.h"
#include "stages/meridane/rooms/square/square.h"
#include "stages/meridane/rooms/west_elevator_hall/west_elevator_hall.h"

#include <algorithm>

namespace {

template <EvsCommand* script, EvsCommand* skip> void _start() {
    evsStartScriptWithSkip(script, EVENT_SCRIPT_HUD_HIDE_RESTORE, skip);
}

template <EvsCommand* script> void _startAlone() {
    evsStartScript(script, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}

/// She comes to a place where the room acts.
template <u8 ACTION> void _actInRoom() {
    const DirectionActionRequest request = {.actionId = ACTION};
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), DIRECTION_MESSAGE_ROOM_ACTION,
                        taskMessageWord(&request), 0);
}

constexpr GameLocationKey PATIO = placeIn(STAGE_MERIDANE, area::MeridanePatio);
constexpr GameLocationKey GARAGE_WITH_DARRO =
    placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGarage, {.variant = 3});
constexpr GameLocationKey BALCONY_WITH_BURNER = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony,
                                                        {.view = 5, .roomState = 2, .warp = 5, .variant = 2});
constexpr GameLocationKey WATER_HOLE_BY_NIGHT =
    placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, {.warp = 3, .variant = 10});
constexpr GameLocationKey WATER_TOWER = placeIn(STAGE_SALTREACH, area::SaltreachWaterTower, {.view = 4});
constexpr GameLocationKey WATER_TOWER_LATER =
    placeIn(STAGE_SALTREACH, area::SaltreachWaterTower, {.view = 4, .variant = 2});
constexpr GameLocationKey WATER_TANK = placeIn(STAGE_SALTREACH, area::SaltreachWaterTank);
constexpr GameLocationKey LANDING_PAD =
    placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 2});
constexpr GameLocationKey LANDING_PAD_LATER =
    placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 18, .variant = 2});
constexpr GameLocationKey PATIO_LATER =
    placeIn(STAGE_MERIDANE, area::MeridanePatio, {.roomState = 3, .warp = 3, .variant = 2});

s32 _remember(Task* task, const ActorCommand& command) {
    task->extraState.value = command.command;
    return 0;
}
constexpr TaskMessageEntry _gStandInMessages[] = {
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceEuler>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<actorMsgSetDrawMode>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_remember>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
void _standInTask(Task* task) {
    task->msgTable = _gStandInMessages;
}

} // namespace

const std::vector<SceneRow>& sceneRows() {
    static const SceneEnds HE_RUNS_ON = {{"companion x", SCENE_ANYTHING},
                                         {"companion z", SCENE_ANYTHING},
                                         {"companion's clip", SCENE_ANYTHING}};
    static const std::vector<SceneRow> ROWS = {
        {.name = "Sterilization",
         .start = _start<gActor160600SceneWithoutCompanionScript, gActor160600SceneSkipScript>,
         .actors = {&gActor160600PlacedActorTask},
         .pauses = 33,
         .expected = {{"view", 6}, {"actor 0 is hidden", 1}}},
        {.name = "SterilizationWithCompanion",
         .start = _start<gActor160600SceneWithCompanionScript, gActor160600SceneSkipScript>,
         .actors = {&gActor160600PlacedActorTask},
         .companion = COMPANION_SOLDIER,
         .pauses = 35,
         .expected = {{"view", 6}, {"actor 0 is hidden", 1}, {"companion", 0}}},
        {.name = "LaboratoryResults",
         .start = _start<gActor143000CompletionScript, gActor143000CompletionSkipScript>,
         .pauses = 12,
         .expected = {{"view", 15}}},
        {.name = "Observatory",
         .start = _start<gActor143900ObservatoryEntryScript, gActor143900ObservatoryEntrySkipScript>,
         .actors = {&gActor143900ScriptedWalkerTaskDesc},
         .pauses = 7,
         .expected = {{"event", 20}, {"weapon", 2}},
         .whenSkipped = {{"actor 0's clip", SCENE_ANYTHING}, {"tasks", SCENE_ANYTHING}}}, // it stays dark
        {.name = "PodBottom",
         .start = _start<gActor361100PodSceneScript, gActor361100PodSceneSkipScript>,
         .actors = {nullptr, &gActor361100TentacleTaskDesc, &gActor361100YrelTaskDesc},
         .pauses = 15,
         .expected = {{"view", 10}, {"actors", 1}, {"actor 0's command", 7}, {"battle", 1}}},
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
        {.name = "BalconyEntry",
         .start = _start<gActor335800BalconyEntryScript, gActor335800BalconyEntrySkipScript>,
         .actors = {nullptr, gActor335800DunmoHesketTasks, &gActor335800BraskTaskDesc},
         // The room's next script lets her go.
         .expected = {{"view", 5}, {"she is held", 1}, {"actor 0's command", 65535}}},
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
         .start = [] { taskSpawnFromTable(&gActor146300IceBagHandoverTaskDesc, 0, 0, 0); },
         .actors = {gActor146300FigureTasks},
         .before = {.variant = 11,
                    .things = {{31, AREA_OBJECT_PRESENT}},
                    .arranges =
                        [] {
                            actor146300RestoreHandoverPose();
                            playerActorSetScriptedControl(false);
                        }},
         .flags = {{GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS, 3}},
         .pauses = 1,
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
         .actors = {gActor160700TobrinHallowayTasks},
         .pauses = 11,
         .expected = {{"view", 3}, {"actor 0's clip", 6}, {"Kesra x", 2250}}},
        {.name = "TobrinAgain",
         .start = actor160700StartMeetingScript,
         .actors = {gActor160700TobrinHallowayTasks},
         .before = {.variant = 21, .arranges = actor160700RestoreMeetingAnimation},
         .flags = {GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS},
         .pauses = 21,
         .expected = {{"view", 3}, {"actor 0's clip", 6}},
         .whenSkipped = {{"Kesra x", 2250}, {"Kesra z", SCENE_ANYTHING}}},
        {.name = "OrskAtTheHeliport",
         .start = actor260400StartHeliportConversation,
         .actors = {gActor260400OrskFenwrightTasks, gActor161500SoldierBTasks},
         .before = {.variant = 2, .arranges = actor260400RestoreHeliportPlacement},
         .pauses = 14,
         .expected = {{"view", 4}, {"actor 0's clip", 1}, {"Kesra z", 6180}}},
        {.name = "PellAtTheHeliport",
         .start = actor260500StartHeliportConversation,
         .actors = {&gActor260500PellTask, gActor161500SoldierBTasks},
         .before = {.arranges = actor260500RestoreHeliportPlacement},
         .pauses = 23,
         .expected = {{"view", 4}, {"actor 0's clip", 4}, {"Kesra z", 6180}}},
        {.name = "OrskRemindsHer",
         .start = actor260400StartHeliportConversation,
         .actors = {gActor260400OrskFenwrightTasks},
         .before = {.variant = 2, .things = {{4, AREA_OBJECT_PRESENT}}},
         .flags = {GAME_FLAG_HELIPORT_TALK_PROGRESS},
         .pauses = 1,
         .expected = {{"actor 0's clip", 1}},
         .canBeSkipped = false},
        {.name = "SoldierAtTheHeliport",
         .start = actor161500StartSoldierBTalkA,
         .actors = {&gActor260500PellTask, gActor161500SoldierBTasks, gActor161500SoldierBTasks},
         .pauses = 3,
         .canBeSkipped = false},
        {.name = "OtherSoldierAtTheHeliport",
         .start = actor161500StartSoldierBTalkB,
         .actors = {&gActor260500PellTask, gActor161500SoldierBTasks},
         .pauses = 3,
         .canBeSkipped = false},
        {.name = "TheDogBegs",
         .start = actor161500RestoreCompanionRequestScene,
         .actors = {&gActor260500PellTask, gActor161500SoldierBTasks},
         .companion = COMPANION_DOG,
         .pauses = 10,
         .expected = {{"view", 3}, {"companion's clip", 9}, {"companion x", 4224}}},
        {.name = "TheDogRemindsHer",
         .start = actor161500StartCompanionRequestReminder,
         .companion = COMPANION_DOG,
         .flags = {GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE},
         .pauses = 3,
         .canBeSkipped = false},
        {.name = "TheDogIsGivenIt",
         .start = [] { taskSpawnFromTable(&gActor161500CompleteCompanionRequestTaskDesc, 0, 0, 0); },
         .before = {.hidesHud = true},
         .companion = COMPANION_DOG,
         .flags = {{GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE, 1}},
         .pauses = 2,
         .canBeSkipped = false},
        {.name = "SoldierSellsAtTheHeliport",
         .start = actor161500StartSoldierBShopConversation,
         .actors = {&gActor260500PellTask, gActor161500SoldierBTasks, gActor161500SoldierBTasks,
                    gActor161500SoldierBTasks},
         .pauses = 4,
         .expected = {{"flag 261", 1}}, // next time he knows her
         .canBeSkipped = false},
        {.name = "SoldierSellsInTheParkingPlace",
         .start = actor161500StartSoldierBRemark,
         .actors = {gActor161500SoldierBTasks},
         .flags = {{GAME_FLAG_PARKING_SOLDIER_REMARK, 1}}, // she and her companion have been sterilized
         .pauses = 3,
         .canBeSkipped = false},
        {.name = "ElevatorRide",
         .start = _start<gActor142900ElevatorFirstVisitScript, gActor142900ElevatorFirstVisitSkipScript>,
         .companion = COMPANION_SOLDIER,
         .pauses = 16,
         .expected = {{"room state", 1}, {"warp", 2}, {"variant of room 444", 4}}},
        {.name = "Room47",
         .start = _start<gActor143400CompanionEntryScript, gActor143400CompanionEntrySkipScript>,
         .companion = COMPANION_SOLDIER,
         .pauses = 20,
         .expected = {{"event", 15}, {"Kesra x", 6800}},
         .whenSkipped = {{"companion's clip", SCENE_ANYTHING}}}, // he does as he likes again
        {.name = "Gantry",
         .start = [] { taskSpawnFromTable(gActor160900TaskDescriptors, 0, 0, 0); },
         .pauses = 15,
         // The room goes on in the dark, and places her itself.
         .expected = {{"event", 30}, {"she is held", 1}},
         .whenSkipped = {{"view", 43},
                         {"tasks", SCENE_ANYTHING},
                         {"Kesra x", SCENE_ANYTHING},
                         {"Kesra z", SCENE_ANYTHING},
                         {"her clip", SCENE_ANYTHING}}},
        {.name = "Chains",
         .start = [] { taskSpawnFromTable(gActor560800CutsceneTaskDescriptors, 0, 0, 0); },
         .pauses = 123,
         // Once, by Darro's shot. The room's movie follows in the dark.
         .expected = {{"hit points lost", 50}, {"she is held", 1}},
         .whenSkipped = {{"Kesra x", SCENE_ANYTHING}, {"Kesra z", SCENE_ANYTHING}}},
        {.name = "DownTheShaft",
         .start = [] { taskSpawnFromTable(gActor303600CutsceneFadeTaskDescriptors, 0, 0, 0); },
         .pauses = 11,
         .expected = {{"room", 531}, {"warp", 1}}},
        {.name = "TourOfRoom47",
         .start = _start<gActor443500TourOpeningScript, gActor443500TourOpeningSkipScript>,
         .actors = {gActor443500TobrinTaskDescs},
         .pauses = 13,
         .expected = {{"Kesra x", 15600}, {"actor 0 is hidden", 1}}},
        {.name = "MapTerminal",
         .start = _start<gActor443500ConsoleFollowupScript, gActor443500ConsoleFollowupSkipScript>,
         .actors = {gActor443500TobrinTaskDescs},
         .pauses = 16,
         .expected = {{"event", 15}, {"Kesra x", 16300}, {"actor 0 is hidden", 1}}},
        {.name = "MapOfThePark",
         .start = _start<gActor443500MapFollowupScript, gActor443500MapFollowupSkipScript>,
         .actors = {gActor443500TobrinTaskDescs},
         .flags = {GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND},
         .pauses = 9,
         .expected = {{"view", 5}, {"Kesra x", 16300}}},
        {.name = "PowerPlantNews",
         .start = _startAlone<gActor443500PowerPlantProgressDialogueScript>,
         .actors = {gActor443500TobrinTaskDescs},
         .flags = {GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND, GAME_FLAG_POWER_PLANT_2_CLEARED},
         .pauses = 1,
         .canBeSkipped = false},
        {.name = "Nursery",
         .start = _start<gActor450800NurseryIntroScript, gActor450800NurseryIntroSkipScript>,
         .actors = {gActor450800NurseryActorTasks, gActor450800PawnGolemTasks, gActor450800PawnGolemTasks,
                    gActor450800NurseryActorTasks + 3},
         .companion = COMPANION_GIRL,
         .pauses = 28,
         .expected = {{"event", 25}, {"view", 3}, {"actor 0's clip", 1}, {"companion's clip", 52}}},
        {.name = "NurseryTalk",
         .start = actor450800StartNurseryInteraction,
         .actors = {gActor450800NurseryActorTasks},
         .before = {.arranges =
                        [] {
                            gMcSaveData[0].state.location.view = 4;
                            taskMessageDispatch(sceneFindPlacedActor(0), ACTOR_MESSAGE_SET_MODEL_DRAW, 1, 0);
                            actor450800PrepareNurseryDarroCalder();
                        }},
         .companion = COMPANION_GIRL,
         .flags = {{GAME_FLAG_B6_NURSERY_PROGRESS, 2}},
         .pauses = 3,
         .whenSkipped = {{"companion's clip", SCENE_ANYTHING}}, // nobody has told her where to stand
         .canBeSkipped = false},
        {.name = "NurseryTalkWithYrel",
         .start = actor450800StartNurseryCompanionDialogue,
         .companion = COMPANION_GIRL,
         .pauses = 2,
         .whenSkipped = {{"companion's clip", SCENE_ANYTHING}},
         .canBeSkipped = false},
        {.name = "NurseryShooting",
         .start = _start<gActor450800NurseryShootingScript, gActor450800NurseryShootingSkipScript>,
         .actors = {gActor450800NurseryActorTasks, gActor450800PawnGolemTasks, gActor450800PawnGolemTasks,
                    gActor450800NurseryActorTasks + 3},
         .companion = COMPANION_GIRL,
         .pauses = 20,
         .expected = {{"room", 523}, {"warp", 1}}},
        {.name = "GrowthRoom",
         .start = _start<gActor450900EntryScript, gActor450900EntrySkipScript>,
         .companion = COMPANION_GIRL,
         .expected = {{"Kesra z", -2600}},
         .whenSkipped = {{"companion's clip", SCENE_ANYTHING}}}, // she is free
        {.name = "GrowthRoomTalk",
         .start = actor450900StartCompanionConversation,
         .companion = COMPANION_GIRL,
         .pauses = 2,
         .whenSkipped = {{"companion's clip", SCENE_ANYTHING}},
         .canBeSkipped = false},
        {.name = "Tent",
         .start = _start<gActor460200TentArrivalScript, gActor460200TentArrivalSkipScript>,
         .actors = {&gActor460200SoldierCTaskDesc, gActor460200SoldierBTasks, &gActor460200SoldierATaskDesc},
         .before = {.arranges = actor460200SetupTentSoldiers},
         .pauses = 30,
         .expected = {{"event", 28}, {"view", 2}, {"actor 1 is hidden", 1}}},
        {.name = "SoldierInTheTent",
         .start = actor460200TalkToSoldierC,
         .actors = {&gActor460200SoldierCTaskDesc},
         .before = {.arranges = actor460200SetupTentSoldiers},
         .pauses = 2,
         .expected = {{"actor 0's clip", 2}},
         .canBeSkipped = false},
        {.name = "OtherSoldierInTheTent",
         .start = actor460200TalkToSoldierA,
         .actors = {&gActor460200SoldierCTaskDesc, gActor460200SoldierBTasks, &gActor460200SoldierATaskDesc},
         .before = {.arranges = actor460200SetupTentSoldiers},
         .pauses = 2,
         .expected = {{"actor 2's clip", 13}},
         .canBeSkipped = false},
        {.name = "Freezer",
         .start =
             [] {
                 actor150400SpawnSlidingModels();
                 evsStartScriptWithSkip(gActor150400FreezerSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                                        gActor150400FreezerSceneSkipScript);
             },
         .actors = {gActor150400OstraneGolemTaskDescriptors},
         .before = {.variant = 11},
         .pauses = 7,
         .expected = {{"room", 433}, {"room state", 1}, {"warp", 4}, {"variant of room 418", 12}}},
        {.name = "GardenArrival",
         .start = _start<gActor151000GardenArrivalScript, gActor151000GardenArrivalSkipScript>,
         .actors = {&gActor151000WalkerTaskDesc},
         .before = {.variant = 2},
         .pauses = 6,
         .expected = {{"view", 3}, {"actor 0 is hidden", 1}, {"Kesra x", -6300}}},
        {.name = "ObservatoryWithDarro",
         .start = _start<gActor450200CompanionSceneScript, gActor450200CompanionSceneSkipScript>,
         .companion = COMPANION_SOLDIER,
         .pauses = 9,
         .expected = {{"view", 3}, {"Kesra x", 8000}, {"companion x", 9750}, {"companion's clip", 50}}},
        {.name = "ObservatoryTalk",
         .start = actor450200StartCompanionTalk,
         .companion = COMPANION_SOLDIER,
         .pauses = 2,
         .canBeSkipped = false},
        {.name = "ObservatoryAlone",
         .start = _start<gActor450200SoloSceneScript, gActor450200SoloSceneSkipScript>,
         .pauses = 3,
         .expected = {{"view", 2}, {"Kesra x", 10000}}},
        {.name = "ObservatoryLight",
         .start = _start<gActor450200RoomVariantSceneScript, gActor450200RoomVariantSceneSkipScript>,
         .pauses = 4,
         .expected = {{"view", 8}, {"room state", 2}, {"Kesra x", 880}}},
        {.name = "TunnelEntry",
         .start = _startAlone<gActor451100SubmarineTunnelEntryScript>,
         .pauses = 1,
         .canBeSkipped = false},
        {.name = "YrelInTheTunnel",
         .start = _start<gActor451100SubmarineTunnelSceneScript, gActor451100SubmarineTunnelSceneSkipScript>,
         .actors = {&gActor451100QuietWalkTaskDesc, gActor451100PairWalkTaskDescs},
         .before = {.variant = 3},
         .pauses = 5,
         .expected = {{"actor 0 is hidden", 1}, {"actor 1 is hidden", 1}}},
        {.name = "Dream",
         .start = _start<gActor461800VerdanceSceneScript, gActor461800VerdanceSceneSkipScript>,
         .actors = {gActor461800ScriptedWalkerTasks, &gActor461800FootstepWalkerTaskDesc},
         .flags = {GAME_FLAG_MEMO_CALL_MADE},
         .pauses = 12,
         .expected = {{"room", 436}, {"room state", 1}, {"warp", 1}}},
        {.name = "Walkway",
         .start = _start<gActor341300WalkwaySceneScript, gActor341300WalkwaySceneSkipScript>,
         .room = placeIn(STAGE_SHELTER, area::ShelterB2NorthMaintenanceWalkway, {.view = 5, .warp = 2}),
         .expected = {{"event", 12}, {"actors", 0}, {"view", 5}},
         .whenSkipped = {{"view", 4}}}, // who watches is back in the view from before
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
         .expected = {{"view", 2}, {"event", 6}, {"actor 0 is hidden", 1}, {"actor 1 is hidden", 0}}},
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
         .flags = {{GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN, 1}},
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

void sceneArrange(const SceneRoom& room) {
    gGameSession->location.variant = gMcSaveData[0].state.location.variant = room.variant;
    for (const auto& [thing, state] : room.things) {
        areaSetObjectState(thing, state, gGameSession->location.stage);
    }
    if (room.arranges) {
        room.arranges();
    }
    if (room.hidesHud) {
        gGameSession->hideHud = gGameSession->eventState = 1;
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

TaskDesc gSceneStandIn =
    taskRowWithModel(TASK_PRIORITY_PROP, _standInTask, gActor160600PlacedActorTask.data.model);

s32 sceneStandInCommand(const Task* actor) {
    return actor->callback == _standInTask ? actor->extraState.value : -1;
}
