// Dunmo's garage by night. He lies under a car until she brings him fuel (fuel.cpp), sells what he has, and
// in the end Darro waits there to leave with her.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "mapui/room_variants.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/companion_waits.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/saltreach_garage/fuel.h"
#include "rooms/saltreach_garage/garage.h"
#include "shared/companion/moves.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

// Its second state is that of a town to which she comes back: the car is gone.
#define ROOM_NAME SaltreachNightGarage
#define ROOM_MODULE "saltreach_night_garage"
// The early grid belongs to the first state and the late one to the state without the car, named
// in ROOM_STATES below.
#define ROOM_MESHES(mesh) mesh(EarlyRoomCollisionGrid, "03B04") mesh(LateRoomCollisionGrid, "04A38")
// The late action triggers are 16, as many as ROOM_ACTION_TRIGGERS in garage_tables.h gives the
// first state.
#define ROOM_TABLES(table)                                                                                   \
    table(u8, LateRoomViewMap, 15) table(WorldCollisionTrigger, LateRoomActionTriggers, 16)
// The second state names a mesh, action triggers and a view map of its own, because without the
// car she can walk, act and be seen from other places. The order matters: the first entry is the
// town before she comes back.
#define ROOM_STATES(same)                                                                                    \
    same, STATE(.mesh = &OWN(LateRoomCollisionGrid), .actions = OWN(LateRoomActionTriggers),                 \
                .views = OWN(LateRoomViewMap))
#define ROOM_THINGS 3 // What the day has left there
#include "rooms/saltreach_garage/garage_tables.h"

namespace {

// These are the numbers of the rows in ROOM_VARIANTS at the end, and of the variants that _start
// and _act compare with. All three places have to change together.
constexpr u8 VARIANT_WITH_DUNMO = 2, VARIANT_WITH_DARRO = 3;

// --- Barriers: Dunmo's legs, as long as he lies under the car, or Darro, who leans on the wall

WorldCollisionGrid _gDunmosLegs, _gDarroAtWall;
// Loading the two patches blocks nothing yet. Each takes effect when gridPatchApplyBox puts it
// into the room: the legs through saltreachNightGaragePlaceLowCollisionBox, Darro's in
// _beginWithDarro.
CY_COLLISION("saltreach_night_garage_collision_02E10", _gDunmosLegs);
CY_COLLISION("saltreach_night_garage_collision_02F48", _gDarroAtWall);

// --- Darro

/// He stays as he stood.
EvsCommand _gRevisitScript[] = {
    scriptAt(GAME_TASK_SLOT_COMPANION, &gActor136300CompanionGaragePlacement),
    heAtOnce(COMPANION_CLIP_IDLE),
    scriptWait(1),
    scriptEnd(),
};

// Places Darro and his barrier on each visit in his variant, but tells his story once. Later
// visits run the short revisit script and keep the HUD; the first one hides it, restores his
// health and can be skipped.
void _beginWithDarro(Task* darro) {
    companionWaits(gActor136300CompanionGaragePlacement, COMPANION_CLIP_IDLE);
    gridPatchApplyBox(_gDarroAtWall, {});
    companionRemoveEquipment(darro);
    if (gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_DARRO_SCENE_SEEN)) {
        evsStartScript(_gRevisitScript, EVENT_SCRIPT_HUD_KEEP);
        return;
    }
    companionRestoreFullHp();
    // Set before the script starts, not at its end, so a story that she skips counts as seen too.
    gameFlagSetNibble(GAME_FLAG_NIGHT_GARAGE_DARRO_SCENE_SEEN, 1);
    evsStartScriptWithSkip(gActor136300GarageCompanionSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor136300GarageCompanionSceneSkipScript);
}

// --- The room's task

void _start(Task*) {
    const u8 variant = gGameSession->location.variant;
    Task* const darro = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
    // Dunmo starts out under the car in whatever variant this is. The fuel check below moves him
    // afterwards, so this call has to come first.
    garage::moveDunmosPlace(false);
    // The companion's slot can be empty even in his variant, and the scene needs his task.
    if (variant == VARIANT_WITH_DARRO && darro) {
        _beginWithDarro(darro);
    }
    // Any progress but 0 becomes 2. The talk that brings the fuel sets 1, so she has to leave and
    // come back before he treats it as an earlier visit.
    if (variant == VARIANT_WITH_DUNMO && gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS)) {
        gameFlagSetNibble(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS, garage::FUEL_BROUGHT_BEFORE);
        garage::moveDunmosPlace(true);
    }
}

/// Nobody opens the factory's barrier by night: its first state has none.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // Starting from a copy keeps in the reply whatever the mapping doesn't change.
    reply = request;
    mapSaltreachFullResolveRoomVariant(&request, &reply);
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

// The flag chooses between two captions: at 0 caption 54, which holds the actors, and otherwise
// caption 20, which is played with a display transition.
void _lookAtCar() {
    constexpr s32 CAPTION_CAR = 54, CAPTION_CAR_LATER = 20;
    if (gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_CAR_TEXT)) {
        captionPlay(CAPTION_CAR_LATER, CAP_PLAYBACK_DISPLAY_TRANSITION, 0);
    } else {
        captionSay(CAPTION_CAR, CAPTION_HOLDS_ACTORS);
    }
}

// The triggers for Dunmo and Darro are there in other variants too, so an action counts only
// together with the variant in which he is present. What doesn't match is passed over in silence.
// Darro's number is 2, as it follows ACTION_CAR.
s32 _act(const DirectionActionRequest& action) {
    enum Action : u8 { ACTION_CAR = 1, ACTION_DARRO, ACTION_DUNMO = 6 };
    constexpr s32 ROW_DEPARTURE = 1;
    const u8 variant = gGameSession->location.variant;
    if (action.actionId == ACTION_CAR) {
        _lookAtCar();
    } else if (action.actionId == ACTION_DUNMO && variant == VARIANT_WITH_DUNMO) {
        garage::talkToDunmo();
    } else if (action.actionId == ACTION_DARRO && variant == VARIANT_WITH_DARRO &&
               gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) {
        // Row 1 of his scene's task table is the departure. The table comes with the file that
        // variant 3 names in _gDarroResources.
        taskSpawnFromTable(gActor136300TaskTable, ROW_DEPARTURE, 0, 0);
    }
    return 0;
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .sound = onMessage<playCue<garage::SOUNDS>>,
                              .start = _start};

// --- Its movies: what Darro tells, and how they leave

constexpr RoomMovie _gMovies[] = {{.view = 100, .viewOnSecondDisc = 101},
                                  {.view = 102, .viewOnSecondDisc = 103}};

// The spawn argument picks the row: 0 is the first movie, anything else the second, so no argument
// reads past the table. On the second disc the same movies have the view numbers 101 and 103.
void _movieTask(Task* task) {
    roomMoviePlay(_gMovies[task->spawnArg1.value ? 1 : 0]);
    taskKill(task);
}

// --- Its lamps

constexpr SVECTOR _gTubePoints[] = {
    {1950, -3260, 6199, 0}, {1950, -3260, 5142, 0}, {4034, -3260, 6199, 0}, {4034, -3260, 5142, 0},
    {1950, -3260, 2714, 0}, {1950, -3260, 1662, 0}, {4034, -3260, 2714, 0}, {4034, -3260, 1662, 0},
    {6940, -3260, 2714, 0}, {6940, -3260, 1662, 0},
};
// A tube is a pair of points that follow one another, its two ends, and .point names the first.
// Tube 3 starts at 2 * 3 = 6 and so runs from z 2714 to z 1662 at x 4034. New points have to be
// added in pairs.
constexpr GlowRow _tube(u8 tube, ViewSet views, s16 angle = 0) {
    return {.views = views,
            .shape = GLOW_GREY_CAPSULE,
            .point = static_cast<u8>(2 * tube),
            .scale = 512,
            .angle = angle};
}
// Tube 3 has two rows because view 11 sees it turned by 2048, half of a full turn of 4096. Tube 4
// is the last that the ten points allow: it uses points 8 and 9.
constexpr GlowRow _gTubes[] = {
    _tube(0, viewSet(3, 7, 14, 15)), _tube(1, viewSet(3, 15)),    _tube(2, viewSet(3, 15)),
    _tube(3, viewSet(3, 15)),        _tube(3, viewSet(11), 2048), _tube(4, viewSet(11), 2048),
};
constexpr RoomEffects _gEffects = {
    .glows = _gTubes, .points = _gTubePoints, .glowViews = GLOWS_BY_VIEW_NUMBER};

// --- Who is here, by variant

auto _gScavengerPlacements = placements(
    {{.entryId = 16, .x = 7300, .z = 3200, .yaw = 3072}, {.entryId = 16, .x = 3300, .z = 5600, .yaw = 2048}});

// The ids tie a placement to its resources, so both tables must use the same ones. Dunmo and Brask
// share one file but bring different tasks.
constexpr u8 DUNMO = 54, BRASK = 55;
constexpr s16 FILE_OF_DUNMO_AND_BRASK = 354, FILE_OF_SCENE = 363;
auto _gDunmoPlacements = placements({{.entryId = DUNMO, .x = 5700, .y = -150, .z = 5900},
                                     {.entryId = BRASK, .x = 2850, .z = 3250, .yaw = 900}});
auto _gDunmoResources = resources(
    {{.entryId = DUNMO, .fileNumber = FILE_OF_DUNMO_AND_BRASK, .taskTable = gActor135400DunmoHesketTasks},
     {.entryId = BRASK, .fileNumber = FILE_OF_DUNMO_AND_BRASK, .taskTable = &gActor135400BraskTaskDesc}});
/// He himself comes as her companion.
auto _gDarroResources = resources(
    {{.entryId = AREA_ENTRY_SCENES, .fileNumber = FILE_OF_SCENE, .taskTable = gActor136300TaskTable}});
auto _gZebraStalkerPlacements = placements({{.entryId = 6, .mode = 1, .x = 6900, .z = 3200, .yaw = 3072},
                                            {.entryId = 6, .mode = 1, .x = 3000, .z = 5400, .yaw = 1024}});

} // namespace

// Moves the barrier of the legs along z: 0 lays it under the car at 5900, another value puts it at
// 10000, far from where people stand here (z 3200 to 5900), so it no longer stops her.
void saltreachNightGaragePlaceLowCollisionBox(s32 useFarPosition) {
    constexpr s16 UNDER_CAR = 5900, OUTSIDE = 10000;
    gridPatchApplyBox(_gDunmosLegs, {4715, -132, useFarPosition ? OUTSIDE : UNDER_CAR, 0});
}

// The movie task is row 0. TASK_ROW_END has to stay last, as it closes the table.
TaskDesc gSaltreachNightGarageMovieTasks[] = {taskRow(TASK_PRIORITY_CONTROLLER, _movieTask), TASK_ROW_END};

ROOM_LOGIC(saltreachNightGarageRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightGarageDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightGarageAreaVariants, {1, _gScavengerPlacements, gFilesOf<SCAVENGER>},
              {2, _gDunmoPlacements, _gDunmoResources}, {3, gNobody, _gDarroResources},
              {4, _gZebraStalkerPlacements, gFilesOf<ZEBRA_STALKER>});
