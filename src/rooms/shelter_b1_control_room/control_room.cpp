// The control room over the freezers. The first time she is brought here a golem walks past its pane, and a
// movie shows what lies behind it.
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/scenes/room_visuals.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/disc/cdqueue.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/reflections/reflection.h"
#include "rooms/kit/reflections/reflection_places.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b1_walkways/walkway_residents.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB1ControlRoom
// Read by room_tables.h below, which is why they are defined ahead of the include.
#define ROOM_MODULE "shelter_b1_control_room"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 9
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 6
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9) view(4) view(5) view(6, 160, 9)
#define ROOM_WAYS_IN 3
#include "rooms/kit/room_tables.h"

namespace {

using namespace b1_residents;

// The same number as the golem's row in the variants at the end. Both have to change together.
constexpr u8 VARIANT_SCENE = 11;

// Shut from this side until the flag is set. The access tunnel lists the same flag for its gated
// door here.
constexpr ShutDoor _gShutDoors[] = {{.area = area::ShelterB1AccessTunnel,
                                     .openFlag = GAME_FLAG_B1_CONTROL_ROOM_TUNNEL_DOOR_UNLOCKED,
                                     .caption = 1}};

// --- Messages

constexpr RoomCaption _gCaptions[] = {
    {.command = 3, .caption = 6, .flag = GAME_FLAG_CONTROL_ROOM_RETURN_TAKEN},    {.command = 3},
    {.command = 4, .caption = 7, .flag = GAME_FLAG_CONTROL_ROOM_RETURN_TAKEN},    {.command = 4},
    {.command = 5, .caption = 8, .flag = GAME_FLAG_CONTROL_ROOM_RETURN_TAKEN},    {.command = 5},
    {.command = 9, .flag = GAME_FLAG_STORY_CHAPTER, .flagFrom = CHAPTER_WAY_OUT},
};

// --- The scene, its movie, and the golem in the pane

void _begin(Task*) {
    // In the other variants the room starts without a scene. In this one the sliding models are
    // spawned in any case, but the script starts only if the scene isn't being shown alone.
    if (gGameSession->location.variant != VARIANT_SCENE) {
        return;
    }
    actor150400SpawnSlidingModels();
    if (!sceneIsShownAlone()) {
        evsStartScriptWithSkip(gActor150400FreezerSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gActor150400FreezerSceneSkipScript);
    }
}

// Of the captions, commands 3 to 5 have a flagged row followed by a plain one to fall back on.
// Command 9 has a single row, bound to the chapter from CHAPTER_WAY_OUT on, and no fallback.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter, _gShutDoors>>,
                              .command = onMessage<sayCaption<_gCaptions>>,
                              .start = _begin};

constexpr RoomMovie _gFreezerMovie = {.view = 100, .after = 61};
/// The drive can't bring the scene's sound and a movie.
void _startMovieTask(Task* task) {
    // The scene's disc commands are cancelled before the movie is started, not after. The task
    // does both in one run and then ends itself.
    cdCmdCancelScene();
    roomMoviePlay(_gFreezerMovie);
    taskKill(task);
}

/// Nobody in other variants: then there is no reflection.
Task* _golemOfScene() {
    constexpr s32 GOLEM = 0; // his placement
    // The variant has to be checked first: placement 0 exists in the other variants too, but there
    // it is a watcher, which would then be the one reflected.
    return gMcSaveData[0].state.location.variant == VARIANT_SCENE ? sceneFindPlacedActor(GOLEM) : nullptr;
}
// The pane is the plane z = -2750. Its normal points along negative z and has the length 4096,
// which stands for 1.0 in the GTE's numbers. With x and y of the normal at 0, only the z of the
// point matters.
constexpr MirrorPlace _gPane[] = {
    {.views = viewSet(1, 4), .normal = {0, 0, -4096, 0}, .point = {0, 0, -2750, 0}}};
constexpr RoomReflections _gReflections = {
    .mirrors = _gPane, .pictureX = 320, .subject = _golemOfScene, .hasMirrorsOnly = true};
ROOM_REFLECTIONS(STAGE_SHELTER, area::ShelterB1ControlRoom, _gReflections);

void _mirrorTask(Task* task) {
    planarReflectionRun(task);
}

// --- Who lives here, by variant

constexpr AreaPlacement _watcher(u8 variant, s16 x, s16 y, s16 z, s16 yaw = 1024) {
    // The variant given here is the watcher's own, not the room's. Yaw counts 4096 to a full turn,
    // so the default 1024 and the 3072 of the one at x = 10900 face opposite ways.
    return {.entryId = 21, .variant = variant, .x = x, .y = y, .z = z, .yaw = yaw};
}
auto _gAmoebaPlacements = placements({
    _watcher(3, -350, -3000, -3800),
    _watcher(3, -350, -3000, -4800),
    _watcher(1, -350, -2200, -3000),
    _watcher(1, -350, -2200, -5600),
    {.entryId = 24, .x = 3500, .z = -3400, .yaw = 2000},
    {.entryId = 24, .x = 3400, .z = -5100, .yaw = 2450},
    {.entryId = 24, .x = 2800, .z = -4300, .yaw = 1024},
});
// Must cover both entry ids placed above, 21 and 24.
auto _gAmoebaResources = resources({WATCHER, OTHER_AMOEBA});
// Used by the room's variants 2 and 3 alike, so a change here shows in both.
auto _gWatcherPlacements = placements({
    _watcher(0, -600, -2000, -3500),
    _watcher(0, -600, -2000, -5000),
    _watcher(0, 10900, -2300, -4800, 3072),
});
// The six stand in pairs around z = -4300: -3800 with -4800, -2900 with -5700, -3600 with -5000.
auto _gManyWatcherPlacements = placements({
    _watcher(2, -350, -3000, -3800),
    _watcher(2, -350, -3000, -4800),
    _watcher(1, -350, -2200, -2900),
    _watcher(1, -350, -2200, -5700),
    _watcher(1, -350, -2200, -3600),
    _watcher(1, -350, -2200, -5000),
});
auto _gWatcherResources = resources({WATCHER});
// He has to stay the first placement, because the reflection looks him up by the number 0.
auto _gGolemPlacements = placements({{.entryId = 34, .x = 4258, .z = 2700}});
auto _gGolemResources =
    resources({{.entryId = 34, .fileNumber = 504, .taskTable = gActor150400OstraneGolemTaskDescriptors}});

// --- Lamps

constexpr u8 POINT_OVER_DOOR = 12, POINTS_ON_DESK = 13;
constexpr SVECTOR _gGlowPoints[] = {
    {8480, -3330, -2490, 0},  {9080, -3330, -2490, 0},  {9280, -3330, -2490, 0},  {9880, -3330, -2490, 0},
    {10090, -3330, -2490, 0}, {10680, -3330, -2490, 0}, {8480, -3330, -6090, 0},  {9080, -3330, -6090, 0},
    {9280, -3330, -6090, 0},  {9880, -3330, -6090, 0},  {10090, -3330, -6090, 0}, {10680, -3330, -6090, 0},
    {10970, -3000, -3040, 0}, {1180, -850, -2530, 0},   {2180, -850, -2530, 0},   {3180, -850, -2530, 0},
    {4180, -850, -2530, 0},   {5180, -850, -2530, 0},
};

// Takes the index of the tube's first point, which is why the table below counts in steps of two.
constexpr GlowRow _tube(u8 point) {
    return {.views = viewSet(2, 3), .shape = GLOW_CAPSULE, .point = point, .scale = 256, .color = 0x243};
}
// The number runs from 0 to 4, for points 13 to 17; a 5 would reach past the end of the points.
constexpr GlowRow _onDesk(u8 number, ViewSet views) {
    return discLamp(views, POINTS_ON_DESK + number, 512, 0x023);
}
// A desk lamp is listed just for the views given in its row: view 3 has numbers 1 to 4, view 4 has
// 0 to 2, and view 6 has 0 to 3.
constexpr GlowRow _gLamps[] = {
    _tube(0),
    _tube(2),
    _tube(4),
    _tube(6),
    _tube(8),
    _tube(10),
    {.views = viewSet(2, 3), .shape = GLOW_DISC, .point = POINT_OVER_DOOR, .scale = 384, .color = 0x421},
    _onDesk(0, viewSet(4, 6)),
    _onDesk(1, viewSet(3, 4, 6)),
    _onDesk(2, viewSet(3, 4, 6)),
    _onDesk(3, viewSet(3, 6)),
    _onDesk(4, viewSet(3)),
};
constexpr RoomEffects _gEffects = {.has = FIREBALL_EFFECTS, .glows = _gLamps, .points = _gGlowPoints};

} // namespace

ROOM_LOGIC(shelterB1ControlRoomRoomTask, _gRoom);

ROOM_EFFECTS(shelterB1ControlRoomDrawGlowsTask, _gEffects);

// Outside the unnamed namespace, so that other files can name these tables. TASK_ROW_END closes
// the list.
TaskDesc gShelterB1ControlRoomMovieTaskDescs[] = {taskRow(TASK_PRIORITY_CONTROLLER, _startMovieTask),
                                                  TASK_ROW_END};
TaskDesc gShelterB1ControlRoomMirrorTaskDesc[] = {planarReflectionRow(_mirrorTask), TASK_ROW_END};

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1ControlRoomAreaVariants, {1, _gAmoebaPlacements, _gAmoebaResources},
              {2, _gWatcherPlacements, _gWatcherResources}, {3, _gWatcherPlacements, _gWatcherResources},
              {11, _gGolemPlacements, _gGolemResources}, {13, _gManyWatcherPlacements, _gWatcherResources});
