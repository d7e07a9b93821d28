// The scenes of the mine and of the shelter.
#include "actors/actor_503500/scenes.h"
#include "actors/park_scenes.h"
#include "actors/scene_rows_fixture.h"
#include "actors/shelter_scenes.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "rooms/mine_cavern/mine_cavern.h"
#include "rooms/mine_forked_tunnel/mine_forked_tunnel.h"
#include "rooms/mine_gorge/mine_gorge.h"
#include "rooms/mine_mesa/mesa_fixture.h"
#include "rooms/mine_mesa/mine_mesa.h"
#include "rooms/shelter_b1_sterilization_room/sterilization_room.h"
#include "rooms/shelter_b1_underground_parking/underground_parking.h"
#include "rooms/shelter_b2_main_corridor/main_corridor_b2.h"
#include "rooms/shelter_b2_septic_tank/septic_tank.h"
#include "rooms/shelter_b4_reservoir/reservoir.h"
#include "shared/figures/figure.h"
#include "shared/scene/heroine.h"
#include "stages/areas.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

/// As Oskvar does when he has lost enough, and when he is beaten. She can bear what he does next.
void _tellBossChamber() {
    // The assignment runs from right to left: the maximum becomes 999 first and her hit points
    // take the same value, so they stand level. It comes before the message, so that she has them
    // when he begins his next move.
    gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    // Both arguments are zero, so the message doesn't say which scene is due. The row's flags
    // settle that: with the card state at 1 and the step at OSKVAR_SCENE_INTRO the row expects
    // OSKVAR_SCENE_PHASE, and with 2 and OSKVAR_SCENE_PHASE it expects OSKVAR_SCENE_DEFEAT. A row
    // that uses this function has to set both flags itself.
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, 0, 0);
}

/// Inner doors lead there, and no way in.
template <void (*DO)()> void _inSterilizationChamber() {
    // STERILIZATION_ROOM lets her in at view 9, but the rows for the trap and for the talk expect
    // view 5 at the end, so the view is changed here before their scenes begin.
    constexpr u8 VIEW = 5;
    // It is static because its address goes out with a message: the transform stays valid after
    // this function has returned. The trap's scene moves her on from here, from x 5300 and z 9300
    // to the 5540 and 8600 that its row expects.
    static constexpr ActorTransform THERE = {{5300, 0, 9300, 0}, {0, 2048, 0, 0}};
    // The view is written straight into the running game's state, without a walk through a door,
    // so no room is entered anew and the row's flags and room state stay as they were set.
    gMcSaveData[0].state.location.view = VIEW;
    // She has to stand in the chamber before DO runs, for the scene takes her up from wherever she
    // is. In the other order it would begin with her at the entrance.
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &THERE);
    // DO is a template argument and not a parameter, so each instance is a plain function without
    // arguments, which a row can name as its .start. The rows use it with a room action, a message
    // to the room and leaveByHatch.
    DO();
}

/// She has come up to the screens.
void _tourRoom47() {
    // TERMINAL_ROOM begins in view 2, and this is the view in which the tour opens.
    constexpr u8 VIEW = 5;
    // The row expects her at x 15600 when all is over, the very figure given here: the tour leaves
    // her where she was put. Whoever changes this x must change the row TourOfRoom47 with it.
    static constexpr ActorTransform THERE = {{15600, -1000, 8000, 0}, {0, 2048, 0, 0}};
    // View and place are set one after the other with no frame between them, so the scene never
    // sees her in the new place under the old view.
    gMcSaveData[0].state.location.view = VIEW;
    // The placing comes before the scene starts, since the script doesn't bring her to the screens
    // and the row checks her x at the end.
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &THERE);
    // The first script is the scene and the second is the one to which Start skips. A scene
    // without such a second script goes through sceneStartAlone instead, as PowerPlantNews does,
    // and its row says that it can't be skipped.
    sceneStart<gActor443500TourOpeningScript, gActor443500TourOpeningSkipScript>();
}

/// The garbage heaves.
void _goFarIntoHole() {
    // She is put at x 14200, and the row DumpingHoleWreckage expects her at 10510 afterwards, so
    // the scene itself carries her 3690 back along x. An end at 14200 would mean that it hasn't
    // played.
    static constexpr ActorTransform THERE = {{14200, 0, -6000, 0}, {0, 1024, 0, 0}};
    // Nothing is started here, unlike in _tourRoom47: her new place is all that the room is given,
    // and the room has to begin the scene from it. The row sets the flag for the arrival as seen,
    // or that scene would come first.
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &THERE);
}

// Stands in for the glutton's own report, so that the collapse can be played without a fight. It
// serves the dumping hole alone; the incinerator's room is told by _fellGlutton, which also says
// how the glutton died.
void _fellHolesGlutton() {
    // The message goes to whatever task holds the room's slot, so the row has to name DUMPING_HOLE
    // as its room. Another room would get the same event and take it in its own way.
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, 0, 0);
}

/// Its glutton has told the incinerator's room.
template <IncineratorEvent EVENT> void _fellGlutton() {
    // EVENT travels as the first argument, which tells the room on what ground the glutton died.
    // Both kinds of death end alike in the rows: room state 4, four minutes left and no battle.
    // Being a template argument, it needs no lambda in the row.
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, EVENT, 0);
}

// Three rows begin here: the pit that shuts and the two deaths. GluttonComesIn has the same area,
// view and warp but no variant, and there the entrance plays by itself; variant 3 is what sets
// these rows apart from it.
constexpr GameLocationKey INCINERATOR =
    placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator, {.view = 2, .warp = 3, .variant = 3});
// The arrival ends in view 24, where it began, while the wreckage and the collapse both end in
// view 3. Only the arrival's row leaves the flag for its scene unset.
constexpr GameLocationKey DUMPING_HOLE =
    placeIn(STAGE_SHELTER, area::ShelterB3DumpingHole, {.view = 24, .warp = 3, .variant = 1});
// Two rows share this, and only the schedule of the first companion differs between them. Either
// way she ends in view 5 at x -5900, with the companion counted as 1 or as 0.
constexpr GameLocationKey CONTROL_ROOM_ARRIVAL =
    placeIn(STAGE_SHELTER, area::ShelterB3IncineratorControlRoom, {.view = 6, .warp = 4});
// His three scenes share this key, and the flags alone decide which of them plays. Without flags
// he rises as soon as she comes in.
constexpr GameLocationKey BOSS_CHAMBER = placeIn(STAGE_SHELTER, area::ShelterR48, {.view = 2});
// Four rows begin here, and each sets the tour's progress to 5, since at a lower step the room
// would open something of its own over the scene. The row Room47 is the same area with variant 2
// and has a key of its own.
constexpr GameLocationKey TERMINAL_ROOM = placeIn(STAGE_SHELTER, area::ShelterR47, {.view = 2});
// The three rows about the trap begin here and are then moved into the chamber by
// _inSterilizationChamber, so this view and warp hold only until their .start runs.
constexpr GameLocationKey STERILIZATION_ROOM =
    placeIn(STAGE_SHELTER, area::ShelterB1SterilizationRoom, {.view = 9, .warp = 2});
// Room state 3 and variant 5 make the scene play on entry, so its two rows have no .start. They
// differ by the companion's schedule: alone, room 420 ends with variant 21; with the companion,
// room 416 ends with variant 6.
constexpr GameLocationKey STERILIZATION_WITH_SOLDIER =
    placeIn(STAGE_SHELTER, area::ShelterB1SterilizationRoom, {.view = 2, .roomState = 3, .variant = 5});
// The cavern's three scenes follow one another through the flags: none are set for the intro, the
// seen intro and the event's progress for the first defeat, and progress 2 for the second. The
// battles go from 1 to 0 only in the last.
constexpr GameLocationKey CAVERN = placeIn(STAGE_SHELTER, area::MineCavern, {.view = 2});
// Both divers' scenes begin here. The first leaves flag 235 at 1 and no battle; the second is
// given the encounter's phase beforehand and leaves the flag at 2 with a battle on.
constexpr GameLocationKey SEPTIC_TANK =
    placeIn(STAGE_SHELTER, area::ShelterB2SepticTank, {.view = 5, .warp = 2});

} // namespace

std::vector<SceneRow> shelterSceneRows() {
    // He goes on with the fight, as chance will have it.
    static const SceneEnds HE_FIGHTS = {{"actor 0 x", SCENE_ANYTHING},       {"actor 0 z", SCENE_ANYTHING},
                                        {"actor 0's clip", SCENE_ANYTHING},  {"tasks", SCENE_ANYTHING},
                                        {"hit points lost", SCENE_ANYTHING}, {"her clip", SCENE_ANYTHING}};
    // Divers, as chance will have it
    static const SceneEnds THEY_SWIM = {
        {"actor 0 x", SCENE_ANYTHING},      {"actor 0 y", SCENE_ANYTHING},      {"actor 0 z", SCENE_ANYTHING},
        {"actor 1 x", SCENE_ANYTHING},      {"actor 1 y", SCENE_ANYTHING},      {"actor 1 z", SCENE_ANYTHING},
        {"actor 0's clip", SCENE_ANYTHING}, {"actor 1's clip", SCENE_ANYTHING}, {"tasks", SCENE_ANYTHING}};
    // A row without .start relies on the room to begin its scene on entry, so a flag that marks
    // the scene as seen would leave nothing to test. Later scenes need such flags, and a chain
    // shows in them: OskvarRises ends at OSKVAR_SCENE_INTRO, which the next row sets as its
    // beginning. Designated initializers must keep the order of the members, so .start stands
    // before .room and .flags before .expected.
    return {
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
         .start = _inSterilizationChamber<sceneActInRoom<1>>,
         .room = STERILIZATION_ROOM,
         .flags = {GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN},
         .expected = {{"view", 5}, {"room state", 2}, {"Kesra x", 5540}, {"Kesra z", 8600}}},
        {.name = "TalkInTheTrap",
         .start = _inSterilizationChamber<sceneTellRoom<14>>,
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
         .start = sceneStart<gActor143000CompletionScript, gActor143000CompletionSkipScript>,
         .room = placeIn(STAGE_SHELTER, area::ShelterB2Laboratory, {.view = 15}),
         .expected = {{"view", 15}}},
        {.name = "Observatory", // in which she is after the movie
         .room = placeIn(STAGE_SHELTER, area::ShelterR49),
         .expected = {{"room", 507}, {"event", 20}, {"weapon", 2}}},
        {.name = "PodBottom",
         .room = placeIn(STAGE_SHELTER, area::ShelterB2PodBottom, {.view = 2}),
         .expected = {{"view", 10}, {"actors", 1}, {"battle", 1}, {"actor 0 is hidden", 0}},
         .whenSkipped = {{"her clip", SCENE_ANYTHING}}}, // she takes aim at another time
        {.name = "GluttonComesIn",
         .room = placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator, {.view = 2, .warp = 3}),
         .expected = {{"event", 12}, {"battle", 1}, {"Kesra x", 4000}, {"flag 285", 2}},
         .whenSkipped = {{"actor 0 x", SCENE_ANYTHING}}}, // it comes on
        {.name = "IncineratorsPitShuts",
         .start =
             [] {
                 // EXIT_SWITCH has to be constexpr, as it becomes a template argument below.
                 // LIFT_IS_SUNK is a phase of the descent and not an action, though both are small
                 // numbers.
                 constexpr u8 EXIT_SWITCH = 2, LIFT_IS_SUNK = 3;
                 // The row begins without the ride down, so the phase that the ride would have
                 // left is written by hand.
                 gGameSession->incineratorDescentPhase = LIFT_IS_SUNK;
                 // Both are cleared whatever entering the room has put there, so the exit begins
                 // at its first phase and its intro isn't passed over.
                 gGameSession->incineratorExitPhase = gGameSession->skipEventIntro = 0;
                 // The action comes last, because it works from the phases set above. The row then
                 // expects room state 7, where the glutton's deaths leave 4.
                 sceneActInRoom<EXIT_SWITCH>();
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
         .start = sceneActInRoom<1>,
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
         .start = sceneStart<gActor443500ConsoleFollowupScript, gActor443500ConsoleFollowupSkipScript>,
         .room = TERMINAL_ROOM,
         .flags = {GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND,
                   {GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 5}}, // else the maps open
         .expected = {{"event", 15}, {"Kesra x", 16300}, {"actor 0 is hidden", 1}}},
        {.name = "MapOfThePark",
         .start = sceneStart<gActor443500MapFollowupScript, gActor443500MapFollowupSkipScript>,
         .room = TERMINAL_ROOM,
         .flags = {GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND,
                   {GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 5}}, // else the next scene follows
         .expected = {{"view", 5}, {"Kesra x", 16300}}},
        {.name = "PowerPlantNews",
         .start = sceneStartAlone<gActor443500PowerPlantProgressDialogueScript>,
         .room = TERMINAL_ROOM,
         .flags = {GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND,
                   {GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 5},
                   GAME_FLAG_POWER_PLANT_2_CLEARED},
         .canBeSkipped = false},
        {.name = "Freezer",
         .room = placeIn(STAGE_SHELTER, area::ShelterB1ControlRoom, {.view = 2, .warp = 3, .variant = 11}),
         .expected = {{"room", 433}, {"room state", 1}, {"warp", 4}, {"variant of room 418", 12}}},
        {.name = "Walkway",
         .start = sceneStart<gActor341300WalkwaySceneScript, gActor341300WalkwaySceneSkipScript>,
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
         .start = sceneActInRoom<b2_main_corridor::ACTION_BEFORE_PLATFORM>,
         .room = placeIn(STAGE_SHELTER, area::ShelterB2MainCorridor, {.view = 7, .warp = 6, .variant = 4}),
         .flags = {{GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 2}},
         .expected = {{"view", 7}, {"flag 174", 1}},
         .canBeSkipped = false},
    };
}
