// The soldiers' tent beside the heliport. They take Kesra in when she comes up, and the story below the
// ground is no longer what it was.
#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/scripts/script.h"
#include "main/memory/flag_values.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME Shelter1fTent
// room_tables.h takes the room's tables from these macros, so they have to stand before its
// include.
#define ROOM_MODULE "shelter_1f_tent"
#define ROOM_MESH "04D30"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
#define ROOM_ACTION_TRIGGERS 17
#define ROOM_FLOOR_CLASS 1
#define ROOM_POINT_LIGHTS 3
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5) view(6) view(7, 160, 9) view(8) view(9)  \
        view(10)
#define ROOM_THINGS 4
#include "rooms/kit/room_tables.h"

namespace {

// --- Her arrival

constexpr AreaApplyRec _above(u8 area, u8 variant, u8 policy = 0) {
    return {.stage = STAGE_VERDANCE, .area = area, .variant = variant, .policy = policy};
}
// The counterpart of _above for the shelter's stage. An area id is only paired with the right
// stage by choosing the right helper, so an entry with a shelter area belongs in this one.
constexpr AreaApplyRec _below(u8 area, u8 variant, u8 policy = 0) {
    return {.stage = STAGE_SHELTER, .area = area, .variant = variant, .policy = policy};
}
// Ends each list of updates. The lists are of different lengths and are passed on as bare pointers
// where one of two is chosen, so no length goes along and a list without this row would be read
// past its end.
constexpr AreaApplyRec LAST_UPDATE = {.stage = 255};

/// Whoever lived on the island and in the shelter makes room for others.
constexpr AreaApplyRec _gFirstArrivalAreaUpdates[] = {
    _above(area::Shelter1fParkingGarage, 11),
    _above(area::Shelter1fVehicularAirlock, 11),
    _above(area::Shelter1fBulwark, 11),
    _above(area::Shelter1fAirlock, 11),
    _above(area::VerdanceNorthPromenade, 11, MARKS_MAP),
    _above(area::VerdanceForestZone, 11, MARKS_MAP),
    _above(area::VerdanceSubmarineTunnel, 11),
    _above(area::VerdancePavilion, 11, MARKS_MAP),
    _above(area::VerdanceIsland, 11, MARKS_MAP),
    _above(area::VerdanceGarden, 11),
    _above(area::VerdancePowerPlant2, 11, WITH_USUAL_CREATURES | MARKS_MAP),
    _above(area::VerdancePowerPlant2, 17, WITH_OTHER_CREATURES | MARKS_MAP),
    _above(area::VerdancePowerPlant1, 11, MARKS_MAP),
    _above(area::VerdanceSavannaZone, 11, MARKS_MAP),
    _above(area::VerdanceSouthPromenade, 11, MARKS_MAP),
    _above(area::VerdanceShrine, 11, MARKS_MAP),
    _above(area::VerdanceBridge, 11, MARKS_MAP),
    _above(area::VerdanceWoodlandPath, 11),
    _above(area::VerdanceSubmarineGallery, 11, MARKS_MAP),
    _above(area::VerdancePyramid, 11, MARKS_MAP),
    _below(area::MineMesa, 1),
    _below(area::MineCavern, 1),
    _below(area::MineTunnelEntrance, 1),
    _below(area::MineTunnel, 1),
    _below(area::MineGorge, 1),
    _below(area::MineForkedTunnel, 1),
    _below(area::MineSecretPassage, 1),
    _below(area::ShelterB1ElevatorHall, 1),
    _below(area::ShelterB1SouthMaintenanceWalkway, 1),
    _below(area::ShelterB1Storeroom, 21),
    _below(area::ShelterB1NorthMaintenanceWalkway, 1),
    _below(area::ShelterB1SleepingQuarters, 21),
    _below(area::ShelterB1MainCorridor, 21),
    _below(area::ShelterB1SterilizationRoom, 5),
    _below(area::ShelterB1PodAccessTunnel, 21, MARKS_MAP),
    _below(area::ShelterB1ControlRoom, 21),
    _below(area::ShelterB1AccessTunnel, 21),
    _below(area::ShelterB1GolemFreezer1, 22),
    _below(area::ShelterB1TransferTunnel, 21),
    _below(area::ShelterB1ControlRoomAccessTunnel, 21),
    _below(area::ShelterB2ElevatorHall, 21, MARKS_MAP),
    _below(area::ShelterB2SouthMaintenanceWalkway, 21, MARKS_MAP),
    _below(area::ShelterB2NorthMaintenanceWalkway, 21, MARKS_MAP),
    _below(area::ShelterB2BreedingRoom, 21, MARKS_MAP),
    _below(area::ShelterB2MainCorridor, 21, MARKS_MAP),
    _below(area::ShelterB2SepticTank, 21, MARKS_MAP),
    _below(area::ShelterB2PodAccessTunnel, 21, MARKS_MAP),
    _below(area::ShelterB3ElevatorHall, 1),
    _below(area::ShelterB4LowerSewer, 1),
    _below(area::ShelterB4UpperSewer, 1),
    _below(area::ShelterB4Reservoir, 1),
    _below(area::ShelterB4WaterSupply, 1),
    LAST_UPDATE,
};
// Decides who waits at the heliport: variant 2 if she doesn't know the memo, variant 1 if she
// does. Both lists are applied after the first arrival's updates and build on them.
constexpr AreaApplyRec _gOrskComes[] = {_above(area::Shelter1fHeliport, 2), LAST_UPDATE};
/// Who has read the memo to her can still be asked about it.
constexpr AreaApplyRec _gPellComes[] = {_above(area::Shelter1fHeliport, 1),
                                        _below(area::ShelterB1GolemFreezer1, 21), LAST_UPDATE};

// Turns the story over when she first enters the tent. It marks the arrival, shuts off ways below,
// restores her, applies the area updates, starts the scene, and then picks who is at the heliport
// by whether the memo call was made. _start calls it only while the arrival flag is unset, and it
// sets that flag itself, so it runs once.
void _arrive() {
    constexpr s32 CALL_OF_ORSK = 10, CALL_OF_PELL = 11;
    // The first value is the one that keeps _arrive from running again. The others shut places on
    // the map, and clear the pods', the elevator's and the telephone's flags, so that the
    // telephone's dialogue counter starts from 0.
    constexpr GameFlagValue CHANGES[] = {{GAME_FLAG_SHELTER_1F_TENT_ARRIVED, 1},
                                         {GAME_FLAG_MAP_MARK_SHELTER_1B3, MAP_MARK_SHUT},
                                         {GAME_FLAG_MAP_MARK_SHELTER_1B0, MAP_MARK_SHUT},
                                         {GAME_FLAG_MAP_MARK_SHELTER_1AE, MAP_MARK_SHUT},
                                         {GAME_FLAG_MAP_MARK_SHELTER_1CD, MAP_MARK_SHUT},
                                         {GAME_FLAG_SHELTER_PODS_OUT_OF_ORDER, 0},
                                         {GAME_FLAG_MAP_MARK_POD, 0},
                                         {GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 0},
                                         {GAME_FLAG_MAP_MARK_SHELTER_1BA, MAP_MARK_SHUT},
                                         {GAME_FLAG_MAP_MARK_SHELTER_1BB, MAP_MARK_SHUT},
                                         {GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0}};
    gameFlagsSet(CHANGES);
    objectiveSet(OBJECTIVE_TENT_REACHED);
    playerStateRestoreFullHpMp();
    // This has to come before the second list below. For the first golem freezer it sets variant
    // 22, which _gPellComes then replaces with 21; the other way round, 22 would win and the
    // memo's reader would lose that variant.
    areaApplySavedUpdates(_gFirstArrivalAreaUpdates);
    evsStartScriptWithSkip(gActor460200TentArrivalScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor460200TentArrivalSkipScript);
    // Any value but 0 counts as made.
    const bool knowsMemo = gameFlagGetNibble(GAME_FLAG_MEMO_CALL_MADE) != 0;
    areaApplySavedUpdates(knowsMemo ? _gPellComes : _gOrskComes);
    // The dialogue index goes with the list applied above: 11 with Pell's variant 1 of the
    // heliport, 10 with Orsk's variant 2. Both depend on the same test, so the call and the person
    // waiting outside agree.
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, knowsMemo ? CALL_OF_PELL : CALL_OF_ORSK);
    // Brask goes to the heliport only if Burner was defeated; otherwise his schedule keeps the
    // value it had.
    if (gameFlagGetNibble(GAME_FLAG_BURNER_DEFEATED)) {
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_HELIPORT);
    }
}

void _start(Task*) {
    // The soldiers stand here only in variant 1, and they are set up before _arrive so that they
    // are ready when its scene starts.
    if (gGameSession->location.variant == 1) {
        actor460200SetupTentSoldiers();
    }
    if (!gameFlagGetNibble(GAME_FLAG_SHELTER_1F_TENT_ARRIVED)) {
        _arrive();
        // The arrival has its own script, so the room's two sounds start only on later visits.
        return;
    }
    startSounds({0x551C0009, 0x551C000A});
}

// --- Messages

s32 _act(const DirectionActionRequest& request) {
    // ACTION_SOLDIER_A counts on to 2. Soldier B is placed in the tent as well, but has no action
    // in this list; an id that isn't listed does nothing.
    enum Action : u8 { ACTION_SOLDIER_C = 1, ACTION_SOLDIER_A };
    if (request.actionId == ACTION_SOLDIER_C) {
        actor460200TalkToSoldierC();
    } else if (request.actionId == ACTION_SOLDIER_A) {
        actor460200TalkToSoldierA();
    }
    return 0;
}

// View 5 is the telephone's close view, for which _gLamps has a separate light at POINT_TELEPHONE.
// If the view changes here, that lamp's view has to change with it.
constexpr RoomTelephone _gTelephone = {.call = {.view = 5,
                                                .capSlot = ROOM_CALL_OF_THE_STORY,
                                                .capFile = 1,
                                                .startSound = 0x551C0003,
                                                .endSound = 0x551C0006,
                                                .afterSceneSound = 0x551C0005,
                                                .sceneSound = 0x551C0004},
                                       .followUp = 12,
                                       .knownFlag = GAME_FLAG_TENT_FIRST_SCENE,
                                       .firstLook = 24};

// Only command 1 does something: it hands over to the telephone service with the table above.
// Other commands fall through, and the result is 0 either way.
s32 _obey(s32 command) {
    constexpr s32 COMMAND_TELEPHONE = 1;
    if (command == COMMAND_TELEPHONE) {
        telephoneUse(_gTelephone);
    }
    return 0;
}

// The doors have neither a shut nor a staged table, so they go by Verdance's resolver alone.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = _start};

// --- What shines: a tube under the roof, the radio's lamps, those of two tables, and the telephone's light

enum GlowPoint : u8 {
    // These are indices into _gGlowPoints, so both have to keep the same order. The tube takes
    // points 0 and 1, its two ends 640 apart in x, which is why the radio's green lamp is set to
    // 2; from there the names count on to 7 for the telephone.
    POINT_TUBE,
    POINT_RADIO_GREEN = 2,
    POINT_RADIO,
    POINT_MAP_TABLE,
    POINT_STORES,
    POINT_STORES_CYAN,
    POINT_TELEPHONE
};
constexpr SVECTOR _gGlowPoints[] = {
    {-2910, -3500, 6980, 0}, {-2270, -3500, 6980, 0}, {-4475, -1050, 8880, 0}, {-4015, -1050, 8880, 0},
    {-2830, -960, 5685, 0},  {-3125, -1110, 2950, 0}, {-2840, -965, 2485, 0},  {-3230, -1130, 8780, 0},
};

// One hex digit each for red, green and blue: 0x040 has green alone, 0x022 equal green and blue,
// and 0x444 all three alike.
constexpr u16 GREEN = 0x040, GREY = 0x444, CYAN = 0x022;
constexpr s16 LARGE = 640, SMALL = 384, PULSE = 96;
// The telephone has two rows at one point, a diamond for the views of the room and a disc for view
// 5. Their view sets don't overlap, so it is drawn once in a view, and both use PULSE so that it
// keeps the same rate when the view changes.
constexpr GlowRow _gLamps[] = {
    {.view = 2, .shape = GLOW_CAPSULE, .point = POINT_TUBE, .scale = 512, .color = 0x111},
    discLamp(viewSet(2, 3, 7), POINT_RADIO_GREEN, LARGE, GREEN),
    discLamp(viewSet(2, 3, 5, 7), POINT_RADIO, LARGE, GREY),
    discLamp(viewSet(2, 3, 7), POINT_MAP_TABLE, SMALL, CYAN),
    discLamp(viewSet(2, 4, 6), POINT_STORES, LARGE, GREY),
    discLamp(viewSet(2, 4, 6), POINT_STORES_CYAN, SMALL, CYAN),
    {.views = viewSet(2, 3, 7),
     .shape = GLOW_DIAMOND,
     .point = POINT_TELEPHONE,
     .scale = 192,
     .pulse = PULSE},
    {.view = 5, .shape = GLOW_PULSING_DISC, .point = POINT_TELEPHONE, .scale = 128, .pulse = PULSE},
};
constexpr RoomEffects _gEffects = {.glows = _gLamps, .points = _gGlowPoints};

// --- Who is here

auto _gTentPlacements = placements({
    {.entryId = 113, .x = -2000, .z = 4700, .yaw = 2048},
    {.entryId = 116, .x = -900, .z = 5350, .yaw = 2500},
    {.entryId = 117, .x = -4150, .z = 8050, .yaw = 1500},
});
// Each entryId has to match one in the placements above, since that is what joins a soldier's
// position to his files and task. Soldier B's tasks are an array and go in as they are, while the
// other two are single descriptions and need their address taken.
auto _gDefaultResources = resources(
    {{.entryId = 113, .fileNumber = 602, .fileGroupIndex = 3, .taskTable = &gActor460200SoldierCTaskDesc},
     {.entryId = 116, .fileNumber = 602, .fileGroupIndex = 5, .taskTable = gActor460200SoldierBTasks},
     {.entryId = 117, .fileNumber = 603, .fileGroupIndex = 5, .taskTable = &gActor460200SoldierATaskDesc}});

} // namespace

ROOM_LOGIC(shelter1fTentRoomTask, _gRoom);

ROOM_EFFECTS(shelter1fTentDrawViewGlowsTask, _gEffects);

// --- What the stage's tables name

DirectionWarpEntry gShelter1fTentWarpEntries[1] = {{.player = {.yaw = 3072, .x = -638, .z = 4300},
                                                    .companion = {.yaw = 3072, .x = -638, .z = 4300},
                                                    .initialView = 2}};
CY_LOCATION_TABLE(gShelter1fTentWarpEntries);
// The 1 is the variant that _start tests before it sets up the soldiers; the two have to stay
// equal, or the setup would run without them.
ROOM_VARIANTS(gShelter1fTentAreaVariants, {1, _gTentPlacements, _gDefaultResources});
