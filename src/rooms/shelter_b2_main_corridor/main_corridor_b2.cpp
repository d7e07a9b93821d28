// The second basement's main corridor: a walkway over deep water, in which divers live. Each door shows
// something when she first uses it. Two platforms lead out to the park island, once the terminal room has
// given them power.
#include "rooms/shelter_b2_main_corridor/main_corridor_b2.h"
#include "actors/actor_00400/diver_room.h"
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/water/pool.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b1_main_corridor/corridor_lamps.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "stages/verdance/verdance_areas.h"

// --- Its tables

#define ROOM_NAME ShelterB2MainCorridor
// These settings have to stand before room_tables.h, which builds the room's tables from them at
// its include.
#define ROOM_MODULE "shelter_b2_main_corridor"
#define ROOM_MESH "06E80"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 18
#define ROOM_ACTION_TRIGGERS 7
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) silent(WaterSurface, 1) heard(FloorSurface, FootstepSounds, 4)
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9) view(12) view(13)
#include "rooms/kit/room_tables.h"

namespace {

using namespace b2_main_corridor;

// --- Who lives here, by variant

constexpr AreaResource DIVER = {.entryId = 4, .fileNumber = 4, .taskTable = gActor100400Tasks};
constexpr AreaResource WATCHER = {.entryId = 21, .fileNumber = 21, .taskTable = &gActor02100WatcherTaskDesc};

// The high digit of mode counts 0, 1, 2, and each diver starts on a point of the patrol route with
// the same number. The second one, for example, starts at (1700, 3000, -13500), the first point of
// route 1. Move a route and its diver's start together.
auto _gDiverPlacements =
    placements({{.entryId = 4, .mode = 0x01, .x = 1700, .y = 1500, .z = -7400},
                {.entryId = 4, .mode = 0x11, .x = 1700, .y = 3000, .z = -13500, .yaw = 1024},
                {.entryId = 4, .mode = 0x21, .x = -1700, .y = 2200, .z = -12800}});
auto _gDiverResources = resources({DIVER});
auto _gMossbackPlacements =
    placements({{.entryId = 4, .mode = 0x01, .x = 1700, .y = 1500, .z = -7400, .rowIndex = 4},
                {.entryId = 49, .variant = 2, .z = -12000}});
// Placements and resources belong together by entryId: 4 is the diver and 49 the other one. A
// placement whose entryId has no row here would have no task table to run.
auto _gMossbackResources = resources(
    {DIVER, {.entryId = 49, .fileNumber = 11, .fileGroupIndex = 1, .taskTable = gActor201100Tasks}});
/// Above the walkway: one in the west, and one in the east.
constexpr AreaPlacement _watcher(u8 variant, u16 mode, s16 x, s16 yaw) {
    // Both share height and z, and y grows downward, so -1750 is overhead. A full turn is 4096:
    // the western one at x -3600 looks east with 1024, and the eastern one at x 3600 looks back
    // with 3072, so both face the walkway.
    return {.entryId = 21,
            .variant = variant,
            .mode = mode,
            .x = x,
            .y = -1750,
            .z = -7000,
            .yaw = yaw,
            .rowIndex = 7};
}
auto _gRookPlacements = placements({
    _watcher(20, 0x800, -3600, 1024),
    _watcher(20, 0, 3600, 3072),
    {.entryId = 23, .variant = 8, .mode = 1, .z = -2000, .yaw = 2048},
});
auto _gRookResources =
    resources({WATCHER, {.entryId = 23, .fileNumber = 23, .taskTable = gActor02300RookGolemTasks}});
// The same pair of watchers as in _gRookPlacements, but with variant 23, and entry 57 at z -6000
// in place of entry 23 at z -2000. Its resources have to name 57 as well.
auto _gSecondRookPlacements = placements({
    _watcher(23, 0x800, -3600, 1024),
    _watcher(23, 0, 3600, 3072),
    {.entryId = 57, .variant = 4, .mode = 1, .z = -6000},
});
auto _gSecondRookResources =
    resources({WATCHER, {.entryId = 57, .fileNumber = 57, .taskTable = gActor05700RookGolemTasks}});

// --- Where divers make their rounds

constexpr SVECTOR _gDiverPatrolWaypoints0[DIVER_WAYPOINTS] = {
    {1700, 1500, -4300, 0}, {-1700, 1500, -4300, 0}, {1700, 1500, -6700, 0},  {-1700, 1500, -6700, 0},
    {1700, 1500, -7400, 0}, {-1700, 1500, -7400, 0}, {-1700, 1500, -4300, 0}, {1700, 1500, -7400, 0},
};
// Within a route y stays the same, here 3000, so a diver on its round changes sides and z but not
// depth. The other two routes keep to 1500 and 2200, which holds the three divers apart in height.
constexpr SVECTOR _gDiverPatrolWaypoints1[DIVER_WAYPOINTS] = {
    {1700, 3000, -13500, 0}, {-1700, 3000, -13500, 0}, {1700, 3000, -7900, 0}, {-1700, 3000, -7900, 0},
    {1700, 3000, -12300, 0}, {-1700, 3000, -12300, 0}, {1700, 3000, -7900, 0}, {-1700, 3000, -13500, 0},
};
constexpr SVECTOR _gDiverPatrolWaypoints2[DIVER_WAYPOINTS] = {
    {-1700, 2200, -6200, 0},  {1700, 2200, -6200, 0},  {-1700, 2200, -4800, 0}, {1700, 2200, -4800, 0},
    {-1700, 2200, -12800, 0}, {1700, 2200, -12800, 0}, {1700, 2200, -4800, 0},  {-1700, 2200, -12800, 0},
};

// --- Doors

enum DarroProgress : s32 { DARRO_HAS_TALKED = 2, DARRO_HAS_BROKEN_DOWN };
// Also the departureSound of the four doors in gShelterB2MainCorridorWarpEntries, so a door sounds
// the same with its scene and without it. Change both together.
constexpr s32 SOUND_DOOR = 0x54210001;

// While openFlag is 0 the door is refused and its caption shown. _resolveDoor asks this table
// first, so a shut door wins over everything else that could happen at it.
constexpr ShutDoor _gShutDoors[] = {
    {.area = area::ShelterB2ElevatorHall,
     .openFlag = GAME_FLAG_B2_CORRIDOR_ELEVATOR_HALL_UNLOCKED,
     .caption = CAPTION_HALL_SHUT},
    {.area = area::ShelterB2Laboratory,
     .openFlag = GAME_FLAG_B2_LABORATORY_DOOR_UNLOCKED,
     .caption = CAPTION_LABORATORY_SHUT},
};
// The first passage is answered as handled: the caption runs, seenFlag is set, and she then leaves
// for the area. Later passages find the flag set and go straight through. The hall and the
// laboratory are in both tables, as they can be shut and also have a scene.
constexpr StagedDoor _gStagedDoors[] = {
    {.area = area::ShelterB2ElevatorHall,
     .seenFlag = GAME_FLAG_B2_CORRIDOR_TO_ELEVATOR_SCENE,
     .caption = CAPTION_HALL,
     .sound = SOUND_DOOR},
    {.area = area::ShelterB2Laboratory,
     .seenFlag = GAME_FLAG_B2_CORRIDOR_TO_LAB_SCENE,
     .caption = CAPTION_LABORATORY,
     .sound = SOUND_DOOR},
    {.area = area::ShelterB2BreedingRoom,
     .seenFlag = GAME_FLAG_B2_CORRIDOR_TO_BREEDING_SCENE,
     .caption = CAPTION_BREEDING_ROOM,
     .sound = SOUND_DOOR},
    {.area = area::ShelterB2SepticTank,
     .seenFlag = GAME_FLAG_B2_CORRIDOR_TO_SEPTIC_SCENE,
     .caption = CAPTION_SEPTIC_TANK,
     .sound = SOUND_DOOR},
};

/// She goes on without Darro: the observatory is as it was before him.
void _leaveDarro() {
    constexpr auto OBSERVATORY = areaChanges(STAGE_VERDANCE, {{area::VerdanceObservatory, 1}});
    // Both must hold: the schedule still places him in the observatory, and he has reached
    // DARRO_HAS_BROKEN_DOWN. At an earlier stage of his progress his place there is kept.
    if (gameFlagGetNibble(GAME_FLAG_COMPANION_1_SCHEDULE) == DARRO_OBSERVATORY &&
        gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PROGRESS) == DARRO_HAS_BROKEN_DOWN) {
        // With the schedule at 0 the test above fails from now on, so the saved changes are
        // applied once and not at each door she takes afterwards.
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, 0);
        areaApplySavedUpdates(OBSERVATORY);
    }
}

// Answers a request to go through a door, in a fixed order: find the place behind it, refuse if
// shut, turn her back if Darro is with her, settle his absence, then play the door's scene. With
// Darro at 2 and the laboratory still shut she hears CAPTION_LABORATORY_SHUT; once it is unlocked,
// CAPTION_NOT_THIS_WAY.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInShelter(request, reply);
    // Only a refusal ends it here. Any other answer has to go on, or the checks for Darro and the
    // staged doors would be skipped.
    if (passDoors(_gShutDoors, reply) == ROOM_VARIANT_TRANSITION_REFUSED) {
        return ROOM_VARIANT_TRANSITION_REFUSED;
    }
    const bool isWithDarro = gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PROGRESS) == DARRO_HAS_TALKED;
    // With him beside her the septic tank is the one door here that lets her pass.
    if (isWithDarro && request.areaId != area::ShelterB2SepticTank) {
        return sayWhyNot(CAPTION_NOT_THIS_WAY, reply);
    }
    // A query only asks what would happen, so it must not change the schedule or the saved areas.
    if (!reply.queryOnly) {
        _leaveDarro();
    }
    // Last, because it may mark a scene as seen. Before the checks above, it could use up a door's
    // scene although she is then turned back.
    return passDoors(_gStagedDoors, reply);
}

// --- Platforms. One leads to the observatory, and the first time through a place that she has to see; the
// other one to the tunnel below it.

constexpr s32 NO = 12;
// The number in .no is the one the caption's text gives to its No, as in [12:No]. If the two
// differ, her refusal isn't recognised as one.
constexpr RoomQuestion _gObservatoryQuestion = {.caption = CAPTION_TO_OBSERVATORY, .no = NO},
                       _gTunnelQuestion = {.caption = CAPTION_TO_TUNNEL, .no = NO},
                       _gLastTunnelQuestion = {.caption = CAPTION_TO_TUNNEL_ONCE, .no = NO};

// Sets the schedule only at DARRO_HAS_TALKED. In any other state the old value stays, so a later
// ride without him doesn't put him back in the observatory.
void _takeDarroAlong() {
    if (gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PROGRESS) == DARRO_HAS_TALKED) {
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_OBSERVATORY);
    }
}

// Leaves for warp 1 of the area. The answer starts as a copy of the request, so a place in the
// shelter keeps room state 1, while resolveInVerdance may put in another one. The observatory, for
// example, is entered in state 2 once its light scene has been seen.
void _depart(u8 stage, u8 area) {
    const RoomEventMsg way = {.areaId = area, .warp = 1, .roomState = 1};
    RoomEventMsg there = way;
    if (stage == STAGE_VERDANCE) {
        resolveInVerdance(way, there);
    }
    roomDepart({.stage = stage,
                .area = area,
                .warp = there.warp,
                .roomState = static_cast<u8>(there.roomState),
                .facing = WITHOUT_TURN});
}

void _observatoryTask(Task* task) {
    // No flag may change before this is true: it is false until she has said yes, so a ride she
    // turns down leaves no trace.
    if (!roomAsk(task, _gObservatoryQuestion)) {
        return;
    }
    _takeDarroAlong();
    // The first ride goes to ShelterR49 and opens the island chapter; the rides after it go to the
    // observatory.
    if (gameFlagGetNibble(GAME_FLAG_B2_CORRIDOR_PLATFORM_USED)) {
        _depart(STAGE_VERDANCE, area::VerdanceObservatory);
    } else {
        // Set before she leaves, since this flag alone keeps the next ride from going to
        // ShelterR49 and setting the chapter again.
        gameFlagSetNibble(GAME_FLAG_B2_CORRIDOR_PLATFORM_USED, 1);
        gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND);
        _depart(STAGE_SHELTER, area::ShelterR49);
    }
    // Without this the task would run again and could ask or depart a second time.
    taskKill(task);
}

/// After the second power plant it goes down once more, and never again.
void _tunnelTask(Task* task) {
    // Read anew on each run and used just to choose the question, so that she is told beforehand
    // that this ride is the last.
    const bool isLast = gameFlagGetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED) != 0;
    if (roomAsk(task, isLast ? _gLastTunnelQuestion : _gTunnelQuestion)) {
        if (gameFlagGetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED) == 1) {
            // Done only after her yes: if she declines the last ride, the platform stays open and
            // asks again. _useTunnelPlatform reads the flag when she next comes to it.
            gameFlagSetNibble(GAME_FLAG_B2_CORRIDOR_TUNNEL_PLATFORM_CLOSED, 1);
        }
        _depart(STAGE_VERDANCE, area::VerdanceYrelAccessTunnel);
        taskKill(task);
    }
}

TaskDesc _gObservatoryTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _observatoryTask),
         _gTunnelTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _tunnelTask);

// _givePower sets the access flag. Until then the attempt shows CAPTION_PLATFORM_DEAD and puts a
// mark of 2 on the map, which _givePower takes away again.
void _useObservatoryPlatform() {
    if (gameFlagGetNibble(GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS)) {
        roomChildSpawn(_gObservatoryTaskDesc, 0, 0);
    } else {
        sayWithoutPower(CAPTION_PLATFORM_DEAD, GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR);
    }
}

// Darro is checked first, so with him she hears that this is not the way even where the platform
// is already closed. The observatory platform has no such check, as that is where he is to go.
void _useTunnelPlatform() {
    if (gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PROGRESS) == DARRO_HAS_TALKED) {
        capRunCommandWithTransition(CAPTION_NOT_THIS_WAY);
    } else if (gameFlagGetNibble(GAME_FLAG_B2_CORRIDOR_TUNNEL_PLATFORM_CLOSED)) {
        sayWithoutPower(CAPTION_TUNNEL_CLOSED, GAME_FLAG_MAP_MARK_B2_CORRIDOR_TUNNEL_PLATFORM);
    } else {
        roomChildSpawn(_gTunnelTaskDesc, 0, 0);
    }
}

// --- With Tobrin's help the platform gets power while she stands before it.

CY_CLIP_FLAT("shelter_b2_main_corridor_animation_05620", _gShelterB2MainCorridorAnimation05620, KESRA_PARTS);
// The first place is empty, so the room's own set stands at index 1.
AnimationSet* const _gAccessSceneAnimationSets[] = {nullptr, &_gShelterB2MainCorridorAnimation05620};
enum SceneClip : s32 { SHE_STANDS = 1, SHE_LOOKS_UP = 47 };
constexpr AnimationBankCopyRequest _gAccessSceneClips =
    scriptClipBank(_gAccessSceneAnimationSets, SHE_LOOKS_UP);
constexpr ActorTransform _gEastward = {.rot = {.vy = 1024}};

// Its clips are added before one of them is asked for. She has to finish the turn to the east,
// which scriptWaitFor waits for, before she looks up, or the clip would play in the wrong
// direction. scriptLetGo gives her back just before the end.
EvsCommand _gAccessSceneScript[] = {
    scriptCaptions(CAPTION_POWER),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gAccessSceneClips),
    scriptPlayerPlays(&gScriptRequest<SHE_STANDS, 20, true>),
    scriptPause(),
    scriptTurnTo(GAME_TASK_SLOT_PLAYER, &_gEastward),
    scriptWait(0),
    scriptWaitFor(GAME_TASK_SLOT_PLAYER),
    scriptPause(),
    scriptPlayerPlays(&gScriptRequest<SHE_LOOKS_UP, 10, true>),
    scriptPause(),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};

void _givePower() {
    enum TourProgress : s32 { TOUR_AT_CONSOLE = 2 };
    // Below 2 Tobrin is not at the console yet and nothing happens, so she can come by as often as
    // she likes before that. From 2 on the scene runs once.
    if (gameFlagGetNibble(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS) < TOUR_AT_CONSOLE ||
        gameFlagGetNibble(GAME_FLAG_B2_CORRIDOR_ACCESS_SCENE_SEEN)) {
        return;
    }
    // The flags are set before the script starts. The trigger can fire again while she stands
    // there, and it then finds the scene seen and doesn't start it twice.
    gameFlagSetNibble(GAME_FLAG_B2_CORRIDOR_ACCESS_SCENE_SEEN, 1);
    gameFlagSetNibble(GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS, 1);
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR, 0);
    evsStartScript(_gAccessSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}

// Actions with other ids fall through and do nothing.
s32 _act(const DirectionActionRequest& action) {
    if (action.actionId == ACTION_BEFORE_PLATFORM) {
        _givePower();
    } else if (action.actionId == ACTION_PLATFORM) {
        // Whatever isn't PLATFORM_TO_OBSERVATORY counts as the tunnel, so a third platform would
        // need its own case here.
        action.argument == PLATFORM_TO_OBSERVATORY ? _useObservatoryPlatform() : _useTunnelPlatform();
    }
    return 0;
}

constexpr RoomSound _gSounds[] = {{.cue = 9, .sound = 0x54210009}};

// --- The water

constexpr s16 STRIPS = 16;
/// The wider picture shows a piece of it beside the walkway.
constexpr WaterEdge _gEdge = {.view = 5, .right = -1, .down = 6, .limit = 663};
// x and z are the corner with the lowest values, and width and depth run from there. Unless a
// surface is given an edge it has none.
constexpr WaterSurface _surface(s16 x, s16 z, s16 width, s16 depth, const WaterEdge* edge = nullptr) {
    return {x, z, width, depth, STRIPS, WATER_ALONG_Z, 2, edge};
}
// Two basins on each side, with the walkway between x -800 (-2400 + 1600) and 900. The last one
// covers x 900 to 2400 and z -8800 to -3200. The divers' routes and surface spots at x 1700 and
// -1700 lie within these bounds.
constexpr WaterSurface _gWaterWaveSurfaces[] = {
    _surface(-2400, -15500, 1600, 4400),
    _surface(900, -15500, 1500, 4500),
    _surface(-2400, -8800, 1600, 5600),
    _surface(900, -8800, 1500, 5600, &_gEdge),
};
/// Blue-green at the edges
constexpr Pool _gPool = {.surfaces = _gWaterWaveSurfaces,
                         .look = {.bands = {{.near = {128, 0, 0}, .far = {32, 32, 32}},
                                            {.near = {32, 32, 32}, .far = {128, 0, 0}}},
                                  .swing = 64},
                         .height = gShelterB2MainCorridorWaterY,
                         .hiddenIn = viewSet(10, 11)};

// The pool is filled once at the start, and every update then looks whether she has got into it.
// Both use the same _gPool, so the water that is drawn and the water she is kept out of can't
// drift apart.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = [](Task*) { poolFill(_gPool); },
                              .update = [](Task*) { poolKeepHerOut(_gPool); }};

// --- Lamps

using namespace main_corridor;

// The names are places in main_corridor::POINTS, which _gEffects passes along with this table.
// Rows for the platforms index another list of points and so can't be added here.
constexpr GlowRow _gLamps[] = {
    tube(viewSet(2), TUBE_ENTRY_EAST_SOUTH),
    tube(viewSet(2), TUBE_ENTRY_EAST_NORTH),
    tube(viewSet(4), TUBE_WEST_SOUTH),
    tube(viewSet(3, 6, 8), TUBE_WEST_NORTH),
    tube(viewSet(3, 5), TUBE_EAST_SOUTH),
    tube(viewSet(3, 6, 7, 9), TUBE_EAST_NORTH),
    tube(viewSet(3, 6, 7), TUBE_NORTH),
    lamp(viewSet(3), LAMPS_WEST, LAMPS_A_SIDE - 1),
    lamp(viewSet(3), LAMPS_EAST, LAMPS_A_SIDE - 1),
};

/// Around each platform, a tube from a point to the next one
constexpr SVECTOR _gPlatformLamps[] = {
    {-4243, -45, -10262, 0}, {-4243, -45, -9767, 0}, {-4243, -45, -2278, 0}, {-4243, -45, -1791, 0},
    {-4816, -45, -9098, 0},  {-5308, -45, -9098, 0}, {-4816, -45, -1115, 0}, {-5308, -45, -1115, 0},
    {-5847, -45, -10262, 0}, {-5847, -45, -9767, 0}, {-5847, -45, -2278, 0}, {-5847, -45, -1791, 0},
};
// The point is the first of a pair and therefore even: 4 draws from point 4 to point 5. An odd one
// would join the ends of two different tubes.
constexpr GlowRow _platformLamp(u8 view, u8 point, s16 angle) {
    return beamTube(viewSet(view), point, angle);
}
// Points 0, 4 and 8 surround the southern platform, seen in views 4 and 10; points 2, 6 and 10 the
// northern one, in views 8 and 11. The angle depends on the view as well: point 0 has 2048 in view
// 4 but 1024 in view 10.
constexpr GlowRow _gPlatformGlows[] = {
    _platformLamp(4, 0, 2048),  _platformLamp(4, 4, -1024), _platformLamp(4, 8, 2048),
    _platformLamp(8, 2, 2048),  _platformLamp(8, 6, -1024), _platformLamp(8, 10, 2048),
    _platformLamp(10, 0, 1024), _platformLamp(10, 4, 2048), _platformLamp(10, 8, 1024),
    _platformLamp(11, 2, 1024), _platformLamp(11, 6, 2048), _platformLamp(11, 10, 1024),
};
/// The desk of the northern one is dark until it has power.
constexpr SVECTOR _gDeskLamp[] = {{-4980, -1015, -2780, 0}};
// It names no point and so uses 0, the only one in _gDeskLamp.
constexpr GlowRow _gDeskGlow = {.view = 11, .shape = GLOW_DISC, .scale = 192, .color = 0x2A4, .nearer = 100};

// Runs as the update of the room's effects and draws the glows that have their own points. Rows
// for other views are passed over.
void _drawPlatformLamps(Task*) {
    for (const GlowRow& lamp : _gPlatformGlows) {
        if (isViewIn(lamp.views)) {
            glowDraw(lamp, _gPlatformLamps);
        }
    }
    // The flag is read at each drawing, so the desk lights up as soon as _givePower has run,
    // without the room being loaded again.
    if (isViewIn(viewSet(_gDeskGlow.view)) && gameFlagGetNibble(GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS)) {
        glowDraw(_gDeskGlow, _gDeskLamp);
    }
}

constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS | WATER_EFFECTS,
                                   .glows = _gLamps,
                                   .points = main_corridor::POINTS,
                                   .update = _drawPlatformLamps};

} // namespace

// Outside the unnamed namespace, since the stage and the tests refer to this task by name.
ROOM_LOGIC(shelterB2MainCorridorRoomTask, _gRoom);

ROOM_EFFECTS(shelterB2MainCorridorDrawViewGlowsTask, _gEffects);

// y grows downward, so the water stands 150 below the walkway at 0 and well above the divers, who
// swim at 1500 to 3000.
s16 gShelterB2MainCorridorWaterY = 150;
// Four places but three routes: the last one repeats route 1. The order matters, as the divers are
// placed to match it.
DiverRounds gShelterB2MainCorridorDiverPatrolWaypointSets = {
    _gDiverPatrolWaypoints0,
    _gDiverPatrolWaypoints1,
    _gDiverPatrolWaypoints2,
    _gDiverPatrolWaypoints1,
};
// The first entry is empty and the last carries DIVER_SPOTS_END in pad, which ends the list. New
// spots go between them, in pairs at x -1700 and 1700 and within the basins.
const SVECTOR gShelterB2MainCorridorDiverSurfaceSpots[] = {
    {},
    {-1700, 0, -3900, 0},
    {1700, 0, -3900, 0},
    {-1700, 0, -6000, 0},
    {1700, 0, -6000, 0},
    {-1700, 0, -8000, 0},
    {1700, 0, -8000, 0},
    {-1700, 0, -12200, 0},
    {1700, 0, -12200, 0},
    {-1700, 0, -14500, 0},
    {1700, 0, -14500, 0},
    {.pad = DIVER_SPOTS_END},
};

// --- What the stage's tables name

DirectionWarpEntry gShelterB2MainCorridorWarpEntries[6] = {
    {.player = {.x = -67, .y = -6, .z = -18697},
     .companion = {.x = -67, .y = -6, .z = -18697},
     .arrivalSound = 0x54210002,
     .departureSound = 0x54210001,
     .blockedSound = 0x5421000B,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_B2_CORRIDOR_ELEVATOR_HALL},
    {.player = {.yaw = 1024, .x = -4600, .z = -9900},
     .companion = {.yaw = 1024, .x = -4600, .z = -9900},
     .arrivalSound = 0x5421000A,
     .initialView = 10,
     .flags = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_B2_CORRIDOR_TUNNEL_PLATFORM},
    {.player = {.yaw = 3072, .x = 3448, .z = -9932},
     .companion = {.yaw = 3072, .x = 3448, .z = -9932},
     .arrivalSound = 0x54210002,
     .departureSound = 0x54210001,
     .blockedSound = 0x5421000B,
     .initialView = 5,
     .mapFlagId = GAME_FLAG_MAP_MARK_B2_CORRIDOR_LABORATORY},
    {.player = {.yaw = 1024, .x = -4900, .z = -1900},
     .companion = {.yaw = 1536, .x = -5450, .z = -1400},
     .arrivalSound = 0x5421000A,
     .initialView = 11,
     .flags = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR},
    {.player = {.yaw = 3072, .x = 3467, .z = -1983},
     .companion = {.yaw = 3072, .x = 3467, .z = -1983},
     .arrivalSound = 0x54210002,
     .departureSound = 0x54210001,
     .initialView = 9},
    {.player = {.yaw = 2048, .x = 31, .z = 72},
     .companion = {.yaw = 2304, .x = -1000, .z = -1400},
     .arrivalSound = 0x54210002,
     .departureSound = 0x54210001,
     .initialView = 7},
};
// The two platform entries have no departureSound, for a ride leaves through _depart and not
// through a door. Their map marks are the ones the platforms hand to sayWithoutPower.
CY_LOCATION_TABLE(gShelterB2MainCorridorWarpEntries);
// The first number is the variant of the room. Variants 1 and 2 share the divers, and a number
// without a row, such as 5, leaves the corridor empty.
ROOM_VARIANTS(gShelterB2MainCorridorAreaVariants, {1, _gDiverPlacements, _gDiverResources},
              {2, _gDiverPlacements, _gDiverResources}, {3, _gMossbackPlacements, _gMossbackResources},
              {11, _gRookPlacements, _gRookResources}, {21, _gSecondRookPlacements, _gSecondRookResources});
