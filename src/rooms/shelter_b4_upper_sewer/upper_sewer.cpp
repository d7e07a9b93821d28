// The upper sewer in the shelter's fourth basement. Two of its doors are under water: she is asked before she
// swims. Once she opens a hatch here, water can run off to the desert town.
#include "rooms/shelter_b4_upper_sewer/upper_sewer.h"

#include "actors/actor_00400/diver_room.h"
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/direction.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/display.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/panels/close_up.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b4_reservoir/basement_water.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>
#include <iterator>

// --- Its tables

#define ROOM_NAME ShelterB4UpperSewer
// All of these settings have to be defined above the include of room_tables.h, since a macro that
// a header expands must exist by the time the header is read.
#define ROOM_MODULE "shelter_b4_upper_sewer"
#define ROOM_MESH "09938"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 18
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_OCCLUDERS 3
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 19
// Fourteen views, numbered from 1. The code below refers to them by these numbers: the lid is in
// 3, 8, 9 and 13, and 12 leaves out a water surface. A renumbered view has to be changed in those
// places and in the lamps' view sets too.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6) view(7) view(8, 160, 9)          \
        view(9, 160, 9) view(10, 160, 9) view(11, 160, 9) view(12) view(13, 160, 9) view(14)
#define ROOM_WAYS_IN 4
#define ROOM_THINGS 2
#include "rooms/kit/room_tables.h"

namespace {

using namespace upper_sewer;

// Kept as a variable of its own so that _start can hand it to b4_water::barSteps, together with
// whether this sewer holds water.
WorldCollisionGrid _gShelterB4UpperSewerStepsBarrier;
CY_COLLISION("shelter_b4_upper_sewer_collision_steps_barrier", _gShelterB4UpperSewerStepsBarrier);

// --- Who lives here, by variant. Those on the ledges stand 2000 above the channel

constexpr AreaResource DIVER = {.entryId = 4, .fileNumber = 4, .taskTable = gActor100400Tasks},
                       DIVER_BESIDE_OTHERS = {.entryId = 4,
                                              .fileNumber = 4,
                                              .fileGroupIndex = 1,
                                              .taskTable = gActor200400Tasks};
// Y grows downwards, so 1000 lies below the channel's level of 0 and the ledges' -2000 lies above
// it. Four variants share this placement and two share the northern one, so a change here moves
// the diver in each of them.
constexpr AreaPlacement SOUTHERN_DIVER = {.entryId = 4, .mode = 0x01, .x = 200, .y = 1000, .z = -3400},
                        NORTHERN_DIVER = {
                            .entryId = 4, .mode = 0x11, .x = 160, .y = 1000, .z = 6300, .yaw = 3072};

auto _gSlouchPlacements = placements({
    {.entryId = 70, .x = -1600, .z = 6900, .yaw = 3200},
    {.entryId = 70, .x = 300, .z = 500, .yaw = 4000},
    {.entryId = 71, .mode = 1, .x = 1350, .z = 4000, .yaw = 3300},
    {.entryId = 71, .mode = 1, .x = 1350, .z = 7300, .yaw = 2550},
});
// A placement finds its resource by entryId, not by file: 70 and 71 both come from file 70 and
// differ only in their task table.
auto _gSlouchResources =
    resources({{.entryId = 70, .fileNumber = 70, .taskTable = gActor107000SlouchTaskDescs},
               {.entryId = 71, .fileNumber = 70, .taskTable = gActor107000SucklercephTaskDescs}});
auto _gDiverPlacements = placements({SOUTHERN_DIVER});
// The file group and the task table change together. With index 0 a diver runs gActor100400Tasks,
// and with index 1, as beside the amoebas, it runs gActor200400Tasks. Changing one without the
// other would pair a group with the wrong table.
auto _gDiverResources = resources({DIVER});
auto _gAmoebaPlacements =
    placements({{.entryId = 24, .mode = 1, .x = -4350, .y = -2000, .z = 9300, .yaw = 2650},
                {.entryId = 24, .mode = 1, .x = 600, .y = -2000, .z = 8350, .yaw = 3400},
                SOUTHERN_DIVER,
                NORTHERN_DIVER});
auto _gAmoebaResources =
    resources({{.entryId = 24, .fileNumber = 24, .taskTable = gActor102400Tasks}, DIVER_BESIDE_OTHERS});
auto _gMossbackPlacements =
    placements({{.entryId = 49, .variant = 1, .x = -3400, .y = -2000, .z = 9200, .yaw = 2250},
                SOUTHERN_DIVER,
                NORTHERN_DIVER});
// The order of the rows need not follow the placements, and entryId need not equal fileNumber: the
// mossback is entry 49 from file 11.
auto _gMossbackResources =
    resources({DIVER, {.entryId = 49, .fileNumber = 11, .taskTable = gActor101100Tasks}});
auto _gRookInChannelPlacements =
    placements({{.entryId = 23, .variant = 3, .mode = 1, .x = -3000, .z = 6700, .yaw = 1024}});
// Shares _gRookResources with the rook in the channel. This one stands on the ledge at -2000, and
// its yaw is 2048 more, which is half a turn of 4096.
auto _gRookPlacements =
    placements({{.entryId = 23, .variant = 5, .mode = 1, .x = -3000, .y = -2000, .z = 9000, .yaw = 3072}});
auto _gRookResources =
    resources({{.entryId = 23, .fileNumber = 23, .taskTable = gActor102300RookGolemTasks}});
auto _gStingerPlacements =
    placements({{.entryId = 3, .x = 1000, .y = -2000, .z = 9000, .yaw = 3072}, SOUTHERN_DIVER});
auto _gStingerResources =
    resources({{.entryId = 3, .fileNumber = 3, .taskTable = gActor100300Tasks}, DIVER_BESIDE_OTHERS});

// --- Its water

/// The first one is the channel's western end.
constexpr WaterSurface _gWaterSurfaces[] = {
    b4_water::surface(-9700, 5600, 1720, 1800, 16, WATER_ALONG_X),
    b4_water::surface(-8000, 5000, 7120, 2900, 32, WATER_ALONG_X),
    b4_water::surface(-900, 3100, 2800, 4800, 32, WATER_ALONG_Z),
    b4_water::surface(-900, -5900, 1800, 9000, 32, WATER_ALONG_Z),
    b4_water::surface(900, -5900, 3000, 3800, 32, WATER_ALONG_Z),
};
// Near and far are equal, and _gWaterLook takes this band twice, so the water has one colour
// throughout.
constexpr WaterBand _gWaterBand = {.near = {0, 28, 113}, .far = {0, 28, 113}};
constexpr WaterLook _gWaterLook = {.bands = {_gWaterBand, _gWaterBand}, .setBack = 96};
// From this view the first entry of _gWaterSurfaces is not drawn, so the western end has to stay
// first in that array.
constexpr u8 VIEW_FROM_WESTERN_END = 12;

// Nothing here sets WATER_BEGINS, so the task counts on starting with state 0. The first value
// must stay the first step; the same goes for HATCH_ASKED.
enum WaterState : s32 { WATER_BEGINS, WATER_STANDS };

// Its first run only calls waterBegin, and drawing starts with the second. Every run copies the
// level to the session, so whatever changes gShelterB4UpperSewerWaterY reaches the session through
// this task, and only while the task lives.
void _waterTask(Task* task) {
    constexpr s16 HIGHEST = -1600;
    if (task->state == WATER_BEGINS) {
        waterBegin();
        task->state = WATER_STANDS;
    } else {
        // The level is held between -1600 and 0. The -1800 that _start sets is therefore cut to
        // -1600 on the second run. The zero is written as s16 because std::clamp needs all three
        // arguments to be of one type.
        gShelterB4UpperSewerWaterY = std::clamp(gShelterB4UpperSewerWaterY, HIGHEST, s16{0});
        // Serves as both an offset and a count. In view 12 it is 1, so drawing begins at the
        // second surface and covers 5 - 1 = 4 of them; in other views it is 0 and all five are
        // drawn.
        const s32 hidden = gGameSession->location.view == VIEW_FROM_WESTERN_END;
        waterDraw(_gWaterSurfaces + hidden, static_cast<s32>(std::size(_gWaterSurfaces)) - hidden,
                  _gWaterLook, gShelterB4UpperSewerWaterY, gDisplayState.animFrame);
    }
    gGameSession->waterY = gShelterB4UpperSewerWaterY;
}
TaskDesc _gWaterTaskDesc = taskRow(TASK_PRIORITY_CREATURE, _waterTask);

// --- The hatch

u8 _gSavedView;

// The lid is a separate sprite in each of four views, so all four are changed together. Otherwise
// it would be gone in one view and back after the next cut. sceneHideSprite is told what to hide,
// hence the negation.
void _showLid(bool isShown) {
    for (const View view : LID_VIEWS) {
        sceneHideSprite(view, LID, !isShown);
    }
}

// Runs as a step of _gWaterHoleScript and puts back the view that _obey stored before the
// close-up.
void _restoreSavedView() {
    wantedView() = _gSavedView;
}

// The view goes back before the companion and the player are shown, so that they do not appear in
// the close view. Both are let go only after a further wait of 3.
EvsCommand _gWaterHoleScript[] = {
    scriptCaptions(CAPTION_OPENS),
    scriptPause(),
    scriptWait(0),
    scriptSound(0x542C0005),
    scriptPause(),
    scriptRun(_restoreSavedView),
    scriptShow(GAME_TASK_SLOT_COMPANION),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    scriptWait(3),
    scriptLetGo(GAME_TASK_SLOT_COMPANION),
    scriptLetGo(),
    scriptEnd(),
};

enum HatchStep : s32 { HATCH_ASKED, HATCH_OPENS };

/// She goes on as soon as the scene is over.
void _openHatchTask(Task* task) {
    // A refusal ends the close-up through closeUpEnd. A yes does not take that way: the script
    // restores the view, and the task's last branch sets the actors running again.
    constexpr RoomQuestion OPEN = {.caption = CAPTION_HATCH,
                                   .no = 12,
                                   .isSideBySide = true,
                                   .playback = CAP_PLAYBACK_IN_PLACE,
                                   .rearmUpdates = REARM_UPDATES,
                                   .refused = closeUpEnd};
    // roomAsk is called on every run until it returns true. After that the state keeps the
    // question from being put again while the scene plays.
    if (task->state == HATCH_ASKED) {
        if (roomAsk(task, OPEN)) {
            evsStartScript(_gWaterHoleScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
            // Set as soon as she agrees, not when the scene ends. The water supply's valve reads
            // this flag, and so does _start when it decides whether to show the lid.
            gameFlagSetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN, 1);
            // Takes away the map mark that the water supply sets when its valve is tried while the
            // route is still shut.
            gameFlagSetNibble(GAME_FLAG_MAP_MARK_WATER, 0);
            task->state = HATCH_OPENS;
        }
    } else if (!gGameSession->eventState) {
        // Reached only once eventState is zero, so the scene no longer runs when the wait before
        // the next use is set and the actors are released.
        gDirectionInteractionRearmUpdates = REARM_UPDATES;
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
        taskKill(task);
    }
}
TaskDesc _gOpenHatchTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _openHatchTask);

// Command 1 is the hatch; any other is ignored. An open hatch gets only a caption, a closed one
// the close-up and the question. The result is 0 in each case.
s32 _obey(s32 command) {
    if (command != CAPTION_HATCH) {
        return 0;
    }
    if (gameFlagGetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN)) {
        capRunCommandWithTransition(CAPTION_IS_OPEN);
        return 0;
    }
    // Must come before closeUpBegin, which changes the view; stored later, it would be the
    // close-up that the script restores.
    _gSavedView = wantedView();
    // The close-up begins only if the task was spawned, for that task puts the question and ends
    // the close-up. Without it she would be left looking at the hatch.
    if (roomChildSpawn(_gOpenHatchTaskDesc, 0, 0)) {
        closeUpBegin(VIEW_OF_HATCH);
        _showLid(true);
    }
    return 0;
}

s32 _playSound(s32 cue) {
    if (cue == CUE_LID_FALLS) {
        // The lid vanishes on the same cue that starts its sound, so the two stay together. The
        // route's flag is already set by then, and a later visit finds the lid gone through
        // _start.
        _showLid(false);
        sndEvtRequestScriptStart(0x542C0004);
    }
    return 0;
}

// --- Doors

constexpr WayOut _swim(s32 caption) {
    // Both underwater doors share everything but the caption, so a change to the sound or the
    // quiet frames belongs here.
    return {.caption = caption,
            .sound = 0x542C0003,
            .quietFrames = 30,
            .rearmUpdates = REARM_UPDATES,
            .leaving = ROOM_LEAVING_KEEPS_SOUNDS};
}
constexpr WayOut _gToReservoir = _swim(CAPTION_TO_RESERVOIR),
                 _gToWaterSupply = _swim(CAPTION_TO_WATER_SUPPLY);

// The two underwater doors answer REFUSED even if she will swim: the direct passage is turned
// down, and wayOutAsk takes over with the reply that resolveInShelter has filled. So that call has
// to come first. Other doors answer DIRECT.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInShelter(request, reply);
    const bool isToReservoir = request.areaId == area::ShelterB4Reservoir;
    if (!isToReservoir && request.areaId != area::ShelterB4WaterSupply) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    // A mere query gets its answer without the question being put to her.
    if (!reply.queryOnly) {
        wayOutAsk(isToReservoir ? _gToReservoir : _gToWaterSupply, reply);
    }
    return ROOM_VARIANT_TRANSITION_REFUSED;
}

// --- The room's task

void _start(Task*) {
    constexpr s16 FLOODED = -1800;
    // This sewer holds water exactly when the reservoir is drained. The one value decides the
    // waders' sprites, the barrier at the steps, the level and the water task, so they cannot
    // disagree.
    const bool hasWater = b4_water::isReservoirDrained();
    b4_water::showOverWaders(gShelterB4UpperSewerViewCounts[0], hasWater);
    b4_water::barSteps(_gShelterB4UpperSewerStepsBarrier, hasWater);
    // The sprites are set from the saved flag on each start, so an opened hatch stays open on
    // later visits.
    _showLid(!gameFlagGetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN));
    gShelterB4UpperSewerWaterY = hasWater ? FLOODED : s16{0};
    // In a dry sewer no water task runs: nothing is drawn, and this room leaves the session's
    // waterY alone.
    if (hasWater) {
        roomChildSpawn(_gWaterTaskDesc, 0, 0);
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<_playSound>,
                              .start = _start};

// --- Lamps, two points a tube

constexpr SVECTOR _gGlowPoints[] = {
    {-7580, -5500, 9840, 0}, {-6420, -5500, 9840, 0}, // 0: under the ceiling
    {-3580, -5500, 9840, 0}, {-2420, -5500, 9840, 0}, //
    {420, -5500, 9840, 0},   {1580, -5500, 9840, 0},  //
    {3600, -5500, 7080, 0},  {3600, -5500, 5920, 0},  //
    {3600, -5500, 3080, 0},  {3600, -5500, 1920, 0},  //
    {3600, -5500, -920, 0},  {3600, -5500, -2080, 0}, //
    {2080, -3480, -5900, 0}, {910, -3480, -5900, 0},  // 6: over the channel
    {-600, -3480, -80, 0},   {-600, -3480, 1080, 0},  //
    {-2420, -3480, 5400, 0}, {-3580, -3480, 5400, 0}, //
    {-6420, -3480, 5400, 0}, {-7580, -3480, 5400, 0}, //
    {-8730, -4410, 5060, 0}, {-9280, -4410, 5060, 0}, // 10: over the western end, by a door, over the hatch
    {3930, -2500, 8490, 0},  {3930, -2500, 7790, 0},  //
    {3950, -3700, -210, 0},  {3950, -3700, -790, 0},  //
};

// DIM is half of WHITE in each hex digit. Tube n takes points 2n and 2n + 1, so tube 12 uses
// points 24 and 25. Tube 6 has two rows, white for view 3 and dim for views 4, 8 and 9.
constexpr u16 WHITE = 0x444, DIM = 0x222, GREEN = 0x343, BLUE = 0x124;
/// Two are broken.
constexpr GlowRow _gLamps[] = {
    litTube(viewSet(11), 0, 512, WHITE),     litTube(viewSet(10), 2, 512, WHITE),
    litTube(viewSet(10, 11), 3, 512, WHITE), litTube(viewSet(8, 9), 4, 512, WHITE),
    litTube(viewSet(8, 9), 5, 512, WHITE),   litTube(viewSet(3), 6, 512, WHITE),
    litTube(viewSet(4, 8, 9), 6, 512, DIM),  litTube(viewSet(8, 9), 7, 512, WHITE),
    litTube(viewSet(11, 12), 9, 512, WHITE), litTube(viewSet(11), 10, 512, GREEN),
    litTube(viewSet(10), 11, 512, GREEN),    litTube(viewSet(4, 8, 9, 13), 12, 512, BLUE),
};

// The rows in glows index into points, so the two tables have to be changed together.
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS | FIREBALL_EFFECTS | HALO_EFFECTS | WATER_EFFECTS,
                                   .glows = _gLamps,
                                   .points = _gGlowPoints,
                                   .start = b4_water::splashInWaterOnly};

} // namespace

// Stands outside the unnamed namespace because a name inside it could not be linked to from
// another file.
ROOM_LOGIC(shelterB4UpperSewerRoomTask, _gRoom);

ROOM_EFFECTS(shelterB4UpperSewerDrawGlowsTask, _gEffects);

// --- What its divers are told

s16 gShelterB4UpperSewerWaterY;

namespace {

// Each round has DIVER_WAYPOINTS stops. The second runs at y 500, which is 500 higher than the
// first, and its first stop has the x and z of the northern diver's placement.
constexpr SVECTOR _gDiverPatrolRing0[DIVER_WAYPOINTS] = {{200, 1000, -3000, 0},  {200, 1000, 1000, 0},
                                                         {200, 1000, 5000, 0},   {-1700, 1000, 6800, 0},
                                                         {-3800, 1000, 6800, 0}, {200, 1000, 3900, 0},
                                                         {0, 1000, -800, 0},     {400, 1000, -3200, 0}},
                  _gDiverPatrolRing1[DIVER_WAYPOINTS] = {
                      {160, 500, 6300, 0}, {-3680, 500, 6300, 0}, {-6500, 500, 6300, 0}, {0, 500, 6300, 0},
                      {0, 500, 2500, 0},   {0, 500, -2800, 0},    {0, 500, -800, 0},     {0, 500, 1200, 0}};

} // namespace

// Four slots but only two rounds: slot 1 gets the second, and slots 0, 2 and 3 share the first.
DiverRounds gShelterB4UpperSewerDiverPatrolRings = {_gDiverPatrolRing0, _gDiverPatrolRing1,
                                                    _gDiverPatrolRing0, _gDiverPatrolRing0};
// The spots are entries 1 to 7. The end is marked in the pad of entry 8, not by its coordinates,
// so a new spot goes before that entry and the array's size grows with it.
const SVECTOR gShelterB4UpperSewerDiverSurfaceSpots[9] = {
    {},
    {0, 1000, -2300, 0},
    {0, 1000, 700, 0},
    {200, 1000, 4000, 0},
    {500, 1000, 6600, 0},
    {-2000, 1000, 6600, 0},
    {-4500, 1000, 6600, 0},
    {-6600, 1000, 6600, 0},
    {.pad = DIVER_SPOTS_END},
};

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB4UpperSewerAreaVariants, {1, _gSlouchPlacements, _gSlouchResources},
              {2, _gDiverPlacements, _gDiverResources}, {3, _gAmoebaPlacements, _gAmoebaResources},
              {4, _gMossbackPlacements, _gMossbackResources}, {7, _gRookInChannelPlacements, _gRookResources},
              {8, _gRookPlacements, _gRookResources}, {11, _gStingerPlacements, _gStingerResources});
