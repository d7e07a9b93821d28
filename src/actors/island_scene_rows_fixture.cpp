// The scenes of the island, and of the floors that lie above and below it.
#include "actors/park_scenes.h"
#include "actors/scene_rows_fixture.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "rooms/shelter_b1_underground_parking/underground_parking.h"
#include "rooms/verdance_power_plants/plant_scenes.h"
#include "shared/figures/figure.h"
#include "shared/scene/heroine.h"
#include "stages/areas.h"

namespace {

/// She has run up to them.
void _goToYrel() {
    // The view that the scene is to start from; TUNNEL_WITH_YREL brings her in at view 5, so it
    // has to be changed by hand.
    constexpr u8 VIEW = 3;
    // Static, because the message carries only its address: the place stays valid even after this
    // function has returned.
    static constexpr ActorTransform THERE = {{-900, 3001, 0, 0}, {0, 1024, 0, 0}};
    // The view and her place are both set before the room's action runs, as a player would have
    // reached the spot before the scene sets in. Acting first would start it from where she
    // entered.
    gMcSaveData[0].state.location.view = VIEW;
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &THERE);
    sceneActInRoom<1>();
}

/// He only listens when she stands beside him.
void _talkToDarro() {
    // NURSERY lets her in at view 3, from where the action wouldn't reach him. Only the view is
    // changed; she herself isn't moved.
    constexpr u8 BESIDE_HIM = 4;
    gMcSaveData[0].state.location.view = BESIDE_HIM;
    sceneActInRoom<1>();
}

// The heliport differs by its variant alone: 2 is the one with Orsk, and the key below leaves it
// out to get the one with Pell. The rows for the soldiers and the dog use the same two keys, so a
// change here reaches them too.
constexpr GameLocationKey HELIPORT_WITH_ORSK =
    placeIn(STAGE_VERDANCE, area::Shelter1fHeliport, {.view = 3, .warp = 2, .variant = 2});
// Same view and warp as above. Both conversations end at view 4 with her at z 6180, so a row with
// the wrong key would differ mostly in the actor's clip: 1 for Orsk, 4 for Pell.
constexpr GameLocationKey HELIPORT_WITH_PELL =
    placeIn(STAGE_VERDANCE, area::Shelter1fHeliport, {.view = 3, .warp = 2});
// Shared by the observatory's scenes except the one at the gate, which needs another view, a room
// state and a warp and so spells out its own key.
constexpr GameLocationKey OBSERVATORY = placeIn(STAGE_VERDANCE, area::VerdanceObservatory, {.view = 12});
// For the two scenes with her in the tunnel. The scene of the diver enters the same area at view 2
// with no variant, and mustn't use this key.
constexpr GameLocationKey TUNNEL_WITH_YREL =
    placeIn(STAGE_VERDANCE, area::VerdanceSubmarineTunnel, {.view = 5, .warp = 2, .variant = 3});
// All four nursery scenes start here; what tells them apart is their flags and the action that
// starts them.
constexpr GameLocationKey NURSERY = placeIn(STAGE_VERDANCE, area::ShelterB6Nursery, {.view = 3});

} // namespace

// Each row gives a scene the place and flags it needs, how it is started, and what must be so when
// it is over. A row without a start has a scene that begins as she enters. A flag in braces comes
// with its value, such as nursery progress 2; one that stands alone has none given. The fields
// must keep this order, name, start, room, flags, expected, whenSkipped, canBeSkipped, since
// designated initializers have to follow the declaration.
std::vector<SceneRow> islandSceneRows() {
    // Rows often share a room and an action, and only the flags choose the scene. Action 1 in the
    // observatory ends at view 3 with her at x 8000 if Darro is scheduled there, but at view 2 and
    // x 10000 if the flag for the water tank is set. The tent works alike: flag 341 ends at 10, or
    // at 11 once the memo call is made. So a flag dropped from a row doesn't merely weaken it, but
    // plays another scene.
    return {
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
                 // Begins with the same function as the first row. This object's state and the
                 // progress flag below are what turn the talk into a reminder, so the state must
                 // be set before the conversation starts and reads it.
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
                 // Both are set before the task is spawned, because it takes over from the menu
                 // and expects the HUD hidden and an event under way from its first frame.
                 gGameSession->hideHud = gGameSession->eventState = 1; // as the menu leaves it
                 // This scene is run by a task of its own, so it is spawned from its descriptor
                 // where the other rows call a function.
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
         .start = sceneActInRoom<2>,
         .room = NURSERY,
         .flags = {GAME_FLAG_COMPANION_3_SCHEDULE, {GAME_FLAG_B6_NURSERY_PROGRESS, 2}},
         .expected = {{"companion's clip", 52}},
         .canBeSkipped = false},
        {.name = "NurseryShooting",
         .start = sceneActInRoom<3>,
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
         .start = sceneActInRoom<1>,
         .room = placeIn(STAGE_VERDANCE, area::ShelterB6GrowthRoom, {.view = 2}),
         .flags = {GAME_FLAG_COMPANION_3_SCHEDULE},
         .expected = {{"companion", 1}},
         .whenSkipped = {{"companion's clip", SCENE_ANYTHING}}, // she may just change it
         .canBeSkipped = false},
        {.name = "ForestAmbush",
         .start = sceneActInRoom<1>,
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
        {.name = "GardenArrival",
         .room = placeIn(STAGE_VERDANCE, area::VerdanceGarden, {.view = 3, .warp = 3, .variant = 2}),
         .expected = {{"view", 3}, {"actor 0 is hidden", 1}, {"Kesra x", -6300}}},
        {.name = "ObservatoryWithDarro",
         .start = sceneActInRoom<1>,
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
         .start = sceneActInRoom<1>,
         .room = OBSERVATORY,
         .flags = {GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND},
         .expected = {{"view", 2}, {"Kesra x", 10000}}},
        {.name = "ObservatoryLight",
         .start = sceneActInRoom<2>,
         .room = OBSERVATORY,
         .expected = {{"view", 8}, {"room state", 2}, {"Kesra x", 880}, {"event", 21}}},
        {.name = "ObservatoryGate",
         .start = sceneActInRoom<4>,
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
         .start = sceneActInRoom<2>,
         .room = placeIn(STAGE_VERDANCE, area::VerdanceSubmarineTunnel, {.view = 2}),
         .expected = {{"view", 2}, {"Kesra x", 4544}},
         .whenSkipped = {{"actor 0 x", SCENE_ANYTHING},
                         {"actor 0 y", SCENE_ANYTHING},
                         {"actor 0 z", SCENE_ANYTHING},
                         {"actor 0's clip", SCENE_ANYTHING}},
         .canBeSkipped = false},
        {.name = "TunnelEntry",
         .start = sceneActInRoom<3>,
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
    };
}
