// The second basement's septic tank: a walk between two pools. On her first way through it she sees divers
// pass below her, and in the middle of the walk they come up.
#include "rooms/shelter_b2_septic_tank/septic_tank.h"

#include "actors/actor_00400/diver_room.h"
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "main/tasks/session.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/water/pool.h"
#include "rooms/kit/who_is_there.h"
#include "shared/moves/steering.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB2SepticTank
#define ROOM_MODULE "shelter_b2_septic_tank"
#define ROOM_MESH "0684C"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 4
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) silent(WaterSurface, 1) heard(FloorSurface, FootstepSounds, 2)
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9)
#include "rooms/kit/room_tables.h"

namespace {

// --- Who lives here, by variant

constexpr u8 VARIANT_WITH_SCENES = 1;
constexpr s32 FIRST_DIVER = 0; // its placement

// Entry ids tie the tables together: a placement with entryId 4 needs DIVER among its variant's
// resources, one with 21 needs WATCHER.
constexpr AreaResource DIVER = {.entryId = 4, .fileNumber = 4, .taskTable = gActor100400Tasks};
constexpr AreaResource WATCHER = {.entryId = 21, .fileNumber = 21, .taskTable = &gActor02100WatcherTaskDesc};

// Row order counts here. FIRST_DIVER is index 0, so she turns to the diver at z -7000; a row put
// in front of it would make her face something else.
auto _gScenePlacements = placements({
    {.entryId = 4, .mode = 4, .x = -1952, .y = 3000, .z = -7000},
    {.entryId = 4, .mode = 5, .x = 1792, .y = 3000, .z = -11872},
});
auto _gDiverPlacements =
    placements({{.entryId = 4, .mode = 0x01, .x = 1700, .y = 1500, .z = -3900, .yaw = 2500},
                {.entryId = 4, .mode = 0x11, .x = -1700, .y = 3000, .z = -5500, .yaw = 2048}});
auto _gDiverResources = resources({DIVER});

constexpr AreaPlacement DIVER_IN_SOUTH = {
    .entryId = 4, .mode = 0x21, .x = -1700, .y = 2200, .z = -12000, .rowIndex = 4};
auto _gMossbackPlacements =
    placements({DIVER_IN_SOUTH, {.entryId = 49, .variant = 1, .x = 300, .z = -5500, .yaw = 2200}});
auto _gMossbackResources = resources(
    {DIVER, {.entryId = 49, .fileNumber = 11, .fileGroupIndex = 1, .taskTable = gActor201100Tasks}});
auto _gLoneDiverPlacements = placements({DIVER_IN_SOUTH});

/// Over one of the doors
constexpr AreaPlacement _watcher(s16 x, s16 z, s16 yaw) {
    return {.entryId = 21, .variant = 4, .x = x, .y = -2400, .z = z, .yaw = yaw, .rowIndex = 5};
}
auto _gWatchedPlacements = placements({
    _watcher(-700, 300, 2048),
    _watcher(700, 300, 2048),
    {.entryId = 4, .mode = 7, .x = 1700, .z = -8300},
    {.entryId = 4, .mode = 7, .x = -1800, .z = -8000, .yaw = 1600},
});
auto _gWatchedResources = resources({WATCHER, DIVER});
auto _gGolemPlacements = placements({
    _watcher(-700, -12800, 0),
    _watcher(700, -12800, 0),
    {.entryId = 20, .variant = 9, .mode = 1, .z = -10000},
});
auto _gGolemResources =
    resources({WATCHER, {.entryId = 20, .fileNumber = 20, .taskTable = gActor02000PawnGolemTasks}});

// --- Where divers make their rounds

constexpr SVECTOR _gRounds[][DIVER_WAYPOINTS] = {
    {{-1700, 1500, -6500, 0},
     {1700, 1500, -9000, 0},
     {-1700, 1500, -9000, 0},
     {-1700, 1500, -3900, 0},
     {1700, 1500, -6500, 0},
     {-1700, 1500, -9000, 0},
     {1700, 1500, -9000, 0},
     {1700, 1500, -3900, 0}},
    {{1700, 3000, -8000, 0},
     {-1700, 3000, -5500, 0},
     {-1700, 3000, -11000, 0},
     {1700, 3000, -5500, 0},
     {-1700, 3000, -5500, 0},
     {1700, 3000, -11000, 0},
     {-1700, 3000, -8000, 0},
     {1700, 3000, -5500, 0}},
    {{-1700, 2200, -7200, 0},
     {1700, 2200, -7200, 0},
     {1700, 2200, -3000, 0},
     {-1700, 2200, -3000, 0},
     {-1700, 2200, -7200, 0},
     {1700, 2200, -7200, 0},
     {1700, 2200, -10000, 0},
     {-1700, 2200, -10000, 0}},
};

// --- The scenes

enum Caption : s32 { CAPTION_DIVERS_PASS = 1, CAPTION_DIVERS_RISE, CAPTION_TO_CORRIDOR };
// Kept in the game flags and so in saves: renumbering would give a saved phase another meaning. It
// is 0 until the intro script reaches its end, 1 until the combat script does, then 2.
enum EncounterPhase : s32 { DIVERS_UNSEEN, DIVERS_HAVE_PASSED, DIVERS_FIGHT };
constexpr s32 VIEW_OF_MIDDLE = 4, VIEW_OF_FIGHT = 3;

CY_CLIP_FLAT("shelter_b2_septic_tank_animation_05958", _gShelterB2SepticTankAnimation05958, KESRA_PARTS);
AnimationSet* const _gEncounterAnimationSets[] = {nullptr, &_gShelterB2SepticTankAnimation05958};
enum SceneClip : s32 { SHE_STANDS = 1, SHE_LOOKS_DOWN = 47 };
constexpr AnimationBankCopyRequest _gEncounterClips =
    scriptClipBank(_gEncounterAnimationSets, SHE_LOOKS_DOWN);

constexpr const ActorCommand* SWIM_IN = &gScriptCommand<STAGE_SHELTER, area::ShelterB2SepticTank, 3>;
constexpr const ActorCommand* SURFACE = &gScriptCommand<STAGE_SHELTER, area::ShelterB2SepticTank, 4>;
constexpr const ActorCommand* FIGHT = &gScriptCommand<STAGE_SHELTER, area::ShelterB2SepticTank, 5>;

// Not constant: _prepareEncounterFacing fills in the yaw during the scene, and the turn command
// after it reads it by address.
ActorTransform _gEncounterFacingRequest; // to the first diver
constexpr ActorTransform _gCombatPlayerPlacement = {{256, 0, -6802, 0}, {0, -1536, 0, 0}};

// Works out the yaw from her frame to the diver's and stores nothing else. If either can't be
// found, the request keeps its last yaw, at first 0, and the script still goes on to turn her.
void _prepareEncounterFacing() {
    const Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (const Task* const diver = sceneFindPlacedActor(FIRST_DIVER); diver && heroine) {
        const s32* const place = modelObjectFrameOf(diver)->coord.t;
        _gEncounterFacingRequest.rot.vy = yawTo(*modelObjectFrameOf(heroine), {place[0], place[1], place[2]});
    }
}
// Lets a script set the phase as one of its steps. The flag comes back with a saved game;
// _gEncounterSceneStage is a plain variable and starts afresh.
void _setEncounterPhase(s32 phase) {
    gameFlagSetNibble(GAME_FLAG_SEPTIC_TANK_ENCOUNTER_PHASE, phase);
}

// clang-format off
EvsCommand _gEncounterIntroScript[] = {
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gEncounterClips), scriptCaptions(CAPTION_DIVERS_PASS),
    scriptPlayerPlays(&gScriptRequest<SHE_LOOKS_DOWN, 8, true>),
    {EVENT_SCRIPT_OPCODE_SET_CAP_DIRECT_VIEW_IDS, 1},
    scriptPause(), sceneTellActors(SWIM_IN), scriptPause(),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, 1), scriptWait(3),
    scriptRun(_setEncounterPhase, DIVERS_HAVE_PASSED), scriptEnd(),
};
// The yaw has to be worked out before the turn command uses it, and the script waits for her to
// finish turning before the divers surface. The battle is engaged before FIGHT goes out to them.
// The phase changes last, so it reads DIVERS_HAVE_PASSED for as long as the scene runs.
EvsCommand _gCombatSetupScript[] = {
    scriptPlayerPlays(&gScriptRequest<SHE_STANDS, 8, true>), scriptCaptions(CAPTION_DIVERS_RISE),
    scriptRun(_prepareEncounterFacing),
    scriptTurnTo(GAME_TASK_SLOT_PLAYER, &_gEncounterFacingRequest),
    scriptWait(0), scriptWaitFor(GAME_TASK_SLOT_PLAYER),
    scriptPause(), sceneTellActors(SURFACE), scriptPause(),
    scriptRun(sceneEngageBattle), scriptWait(0), scriptView(VIEW_OF_FIGHT), sceneTellActors(FIGHT),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gCombatPlayerPlacement), scriptLetGo(),
    scriptWait(3), scriptRun(_setEncounterPhase, DIVERS_FIGHT), scriptEnd(),
};
// clang-format on

/// It outlives her visits: who has seen the divers pass meets them at once when she comes again.
enum EncounterSceneStage : u8 { SCENE_AHEAD, SCENE_ARMED, SCENE_OVER };
// The room's logic moves it only forward: _monitorEncounterIntro to SCENE_ARMED, with or without
// the first scene, and _act to SCENE_OVER. After a restart it can lag behind the saved phase,
// until the monitor arms it.
u8 _gEncounterSceneStage;

// The room's update. It waits for view 4 in variant 1 with the room quiet, acts once, and from
// then on returns at the first test because the stage has left SCENE_AHEAD.
void _monitorEncounterIntro(Task*) {
    const GameLocationKey& here = gGameSession->location;
    if (_gEncounterSceneStage != SCENE_AHEAD || here.view != VIEW_OF_MIDDLE ||
        here.variant != VARIANT_WITH_SCENES || !roomIsQuiet()) {
        return;
    }
    // Phase 0 plays the first scene. Phase 1, as after loading a save made between the scenes,
    // only makes the second one ready. Phase 2 arms the stage as well, but _act asks for exactly
    // 1, so nothing follows.
    if (gameFlagGetNibble(GAME_FLAG_SEPTIC_TANK_ENCOUNTER_PHASE) == DIVERS_UNSEEN) {
        septic_tank::playDiversPass();
    } else {
        _gEncounterSceneStage = SCENE_ARMED;
    }
}

// Both tests are needed. The stage is SCENE_ARMED as soon as the first scene starts, but the phase
// stays 0 until that script's end, which keeps the second scene from cutting in. Once the second
// has begun, the phase is still 1 and SCENE_OVER prevents a repeat. The answer is 0 either way.
s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_MIDDLE = 2;
    if (action.actionId == ACTION_MIDDLE && _gEncounterSceneStage == SCENE_ARMED &&
        gameFlagGetNibble(GAME_FLAG_SEPTIC_TANK_ENCOUNTER_PHASE) == DIVERS_HAVE_PASSED) {
        septic_tank::playDiversRise();
    }
    return 0;
}

// --- The room's task

constexpr StagedDoor _gStagedDoors[] = {{.area = area::ShelterB2MainCorridor,
                                         .seenFlag = GAME_FLAG_B2_SEPTIC_TANK_TO_CORRIDOR_SCENE,
                                         .caption = CAPTION_TO_CORRIDOR,
                                         .sound = 0x54220001}};

constexpr WaterSurface _surface(s16 x, s16 z, s16 width) {
    return {.x = x, .z = z, .width = width, .depth = 7000, .strips = 16, .axis = WATER_ALONG_Z, .bands = 2};
}
// Two surfaces lie end to end in each pool: -13500 + 7000 = -6500, where the next one begins, and
// that one ends at 500. Across, they cover -3500 to -1000 and 1100 to 3500, which leaves the walk
// free.
constexpr WaterSurface _gWaterWaveSurfaces[] = {_surface(-3500, -13500, 2500), _surface(1100, -13500, 2400),
                                                _surface(-3500, -6500, 2500), _surface(1100, -6500, 2400)};
/// Brown, and in each pool darkest on one side
constexpr WaterBand _gWaterBand = {.near = {0, 64, 128}, .far = {0, 16, 32}};
// The height has to be bound to the variable itself, since a constexpr object can't take its value
// from a global that may change.
constexpr Pool _gPool = {.surfaces = _gWaterWaveSurfaces,
                         .look = {.bands = {_gWaterBand, _gWaterBand}, .swing = 128},
                         .height = gShelterB2SepticTankWaterY};

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter, _gStagedDoors>>,
                              .action = onMessage<_act>,
                              .start = [](Task*) { poolFill(_gPool); },
                              .update = _monitorEncounterIntro};

// --- Lamps: along the walk, under the ceiling, over the sluices and the door, and three signals

#define TUBE_ALONG_Z(x, y, from, to)                                                                         \
    {x, y, from, 0}, {                                                                                       \
        x, y, to, 0                                                                                          \
    }
#define TUBES_BESIDE_WALK(x)                                                                                 \
    TUBE_ALONG_Z(x, -33, -12796, -12322), TUBE_ALONG_Z(x, -33, -10668, -10202),                              \
        TUBE_ALONG_Z(x, -33, -8572, -8114), TUBE_ALONG_Z(x, -33, -6503, -6051),                              \
        TUBE_ALONG_Z(x, -33, -4335, -3968), TUBE_ALONG_Z(x, -33, -2372, -1929)
#define TUBES_UNDER_CEILING(x)                                                                               \
    TUBE_ALONG_Z(x, -3345, -12977, -12173), TUBE_ALONG_Z(x, -3345, -11513, -10709),                          \
        TUBE_ALONG_Z(x, -3345, -9590, -8678), TUBE_ALONG_Z(x, -3345, -7933, -7018),                          \
        TUBE_ALONG_Z(x, -3345, -5910, -5104), TUBE_ALONG_Z(x, -3345, -4443, -3639),                          \
        TUBE_ALONG_Z(x, -3345, -2527, -1613), TUBE_ALONG_Z(x, -3345, -868, 42)
// Tube n uses points 2n and 2n + 1, so the order here is the lamps' numbering. Tubes 0 to 6 have
// negative x and 7 to 13 positive; 14 to 21 and 22 to 29 hang under the ceiling; 30 and 31 are in
// the south, 32 to 34 in the north. That makes 70 points, and the signals follow.
constexpr SVECTOR _gGlowPoints[] = {
    TUBES_BESIDE_WALK(-813),
    TUBE_ALONG_Z(-1941, -33, -404, 38),
    TUBES_BESIDE_WALK(813),
    TUBE_ALONG_Z(1962, -33, -404, 38),
    TUBES_UNDER_CEILING(-3238),
    TUBES_UNDER_CEILING(3238),
    {-2971, -2126, -13613, 0},
    {-2223, -2126, -13613, 0},
    {2153, -2126, -13613, 0},
    {2891, -2126, -13613, 0},
    {-2739, -2387, 577, 0},
    {-1999, -2387, 577, 0},
    {1527, -2387, 577, 0},
    {2265, -2387, 577, 0},
    {-368, -2420, -105, 0},
    {370, -2420, -105, 0},
    // Signals
    {29, -3157, -13544, 0},
    {407, -4428, -13544, 0},
    {-2557, -2725, -13544, 0},
};
#undef TUBES_UNDER_CEILING
#undef TUBES_BESIDE_WALK
#undef TUBE_ALONG_Z

// One hex digit for each colour channel, so WHITE has all three at 1.
constexpr u16 WHITE = 0x111, RED = 0x100, GREEN = 0x010;
constexpr GlowRow _tube(ViewSet views, u8 number, s16 angle, u16 color = WHITE) {
    return beamTube(views, 2 * number, angle, color);
}
// FIRST is 35 tubes times two points and isn't derived from the table. A tube added before the
// signals must raise it by 2, or signal 0 would land on a tube's end.
constexpr GlowRow _signal(ViewSet views, u8 number, u16 color) {
    constexpr u8 FIRST = 70;
    return {.views = views,
            .shape = GLOW_FACTOR_DISC,
            .point = static_cast<u8>(FIRST + number),
            .scale = 768,
            .color = color};
}
constexpr ViewSet TO_SOUTH = viewSet(2, 3, 6), TO_NORTH = viewSet(4, 5);
// Each row names the views its lamp glows in. Tube 3 needs two rows because its angle depends on
// the side: 1024 in view 3, -1024 in view 4.
constexpr GlowRow _gLamps[] = {
    // To the south
    _tube(TO_SOUTH, 0, 1024),
    _tube(TO_SOUTH, 1, 1024),
    _tube(viewSet(3, 6), 2, 1024),
    _tube(viewSet(3), 3, 1024),
    _tube(TO_SOUTH, 7, 0),
    _tube(viewSet(2, 3), 8, 0),
    _tube(viewSet(3), 9, 0),
    _tube(viewSet(3), 10, 0),
    _tube(viewSet(3, 6), 14, 2048),
    _tube(viewSet(3, 6), 15, 2048),
    _tube(viewSet(3), 22, 0),
    _tube(viewSet(3), 23, 0),
    _tube(viewSet(3), 24, 0),
    _tube(TO_SOUTH, 30, 0),
    _tube(TO_SOUTH, 31, 0),
    _signal(TO_SOUTH, 0, GREEN),
    _signal(viewSet(3, 6), 1, RED),
    _signal(TO_SOUTH, 2, RED),
    // To the north
    _tube(viewSet(4), 3, -1024),
    _tube(viewSet(4), 4, -1024),
    _tube(viewSet(4), 5, -1024),
    _tube(TO_NORTH, 6, -1024),
    _tube(viewSet(4), 10, 0),
    _tube(viewSet(4), 11, 0),
    _tube(viewSet(4), 12, 0),
    _tube(TO_NORTH, 13, 0),
    _tube(viewSet(4), 20, 2048),
    _tube(viewSet(4), 21, 2048),
    _tube(viewSet(4), 27, 0),
    _tube(viewSet(4), 28, 0),
    _tube(viewSet(4), 29, 0),
    _tube(TO_NORTH, 32, 2048),
    _tube(TO_NORTH, 33, 2048),
    _tube(TO_NORTH, 34, 2048, RED),
};

constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS | WATER_EFFECTS, .glows = _gLamps, .points = _gGlowPoints};

} // namespace

// The stage is set before the script starts, so the next update doesn't start it again. View,
// variant and phase are for the caller to check, as _monitorEncounterIntro does.
void septic_tank::playDiversPass() {
    _gEncounterSceneStage = SCENE_ARMED;
    evsStartScript(_gEncounterIntroScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
void septic_tank::playDiversRise() {
    _gEncounterSceneStage = SCENE_OVER;
    evsStartScript(_gCombatSetupScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}

ROOM_LOGIC(shelterB2SepticTankRoomTask, _gRoom);

ROOM_EFFECTS(shelterB2SepticTankGlowTask, _gEffects);

// Y grows downwards: the water stands 150 below the walk at 0, and the divers' rounds at 1500 to
// 3000 run beneath it.
s16 gShelterB2SepticTankWaterY = 150;
// Four rings from three tables, the last repeating the second. Rings 0, 1 and 2 lie at 1500, 3000
// and 2200, the heights where divers of modes 0x01, 0x11 and 0x21 are placed.
DiverRounds gShelterB2SepticTankDiverPatrolRings = {_gRounds[0], _gRounds[1], _gRounds[2], _gRounds[1]};
// The row with DIVER_SPOTS_END in its pad closes the list, so new spots go before it. Index 0 is
// blank; from 1 on, odd spots are in the pool at x -1700 and even ones at 1700.
const SVECTOR gShelterB2SepticTankDiverSurfaceSpots[] = {
    {},
    {-1700, 0, -3900, 0},
    {1700, 0, -3900, 0},
    {-1700, 0, -6000, 0},
    {1700, 0, -6000, 0},
    {-1700, 0, -8000, 0},
    {1700, 0, -8000, 0},
    {-1700, 0, -10500, 0},
    {1700, 0, -10500, 0},
    {-1700, 0, -12200, 0},
    {1700, 0, -12200, 0},
    {.pad = DIVER_SPOTS_END},
};

// --- What the stage's tables name

// From the main corridor and the pod's tunnel
DirectionWarpEntry gShelterB2SepticTankWarpEntries[2] = {
    {.player = {.x = -89, .z = -13205},
     .companion = {.yaw = 3840, .x = 400, .z = -12550},
     .arrivalSound = 0x54220002,
     .departureSound = 0x54220001,
     .initialView = 2},
    {.player = {.yaw = 2048, .x = -89, .z = -112},
     .companion = {.yaw = 2560, .x = 800, .z = -300},
     .arrivalSound = 0x54220004,
     .departureSound = 0x54220003,
     .initialView = 5},
};
CY_LOCATION_TABLE(gShelterB2SepticTankWarpEntries);
// Variant number, placements, resources. Variants 1, 2 and 4 share a resource list because they
// place nothing but entry 4; another kind of actor in one of them would need a list of its own.
ROOM_VARIANTS(gShelterB2SepticTankAreaVariants, {1, _gScenePlacements, _gDiverResources},
              {2, _gDiverPlacements, _gDiverResources}, {3, _gMossbackPlacements, _gMossbackResources},
              {4, _gLoneDiverPlacements, _gDiverResources}, {11, _gWatchedPlacements, _gWatchedResources},
              {21, _gGolemPlacements, _gGolemResources});
