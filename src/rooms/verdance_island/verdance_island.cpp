// The island in the lagoon: a quay, and at its end the hatch that leads down to the submarine gallery.
#include "actors/actor_00400/diver_room.h"
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/scripts/cap_player.h"
#include "main/sound/sound.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/water/island_water.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME VerdanceIsland
// The header room_tables.h below is included for what it makes of these macros, so a new or
// changed one has to stand before that include.
#define ROOM_MODULE "verdance_island"
#define ROOM_MESH "05108"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 9
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_STEPS(steps) steps(StoneFootstepSounds) steps(WoodFootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) silent(WaterSurface, 1) heard(StoneSurface, StoneFootstepSounds, 4)                \
        heard(WoodSurface, WoodFootstepSounds, 5)
#define ROOM_DIRECTIONAL_LIGHTS 2
#define ROOM_POINT_LIGHTS 1
#define ROOM_VIEWS(view) view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant

auto _gDiverPlacements = placements({
    {.entryId = 4, .mode = 0x01, .x = 300, .y = 1500, .z = 5900},
    {.entryId = 4, .mode = 0x21, .x = 6600, .y = 4000, .z = 4500},
});
// The entryId ties a resource to its placements: both divers have 4, so this single row serves the
// two of them.
auto _gDiverResources = resources({{.entryId = 4, .fileNumber = 4, .taskTable = gActor100400Tasks}});
// Angles have 4096 units to a full turn, so a yaw of 2048 is half a turn. The golem below stands
// on the same spot with the same yaw, but in another variant, so the two don't meet.
auto _gMossbackPlacements = placements({{.entryId = 49, .variant = 1, .x = 2600, .z = 2600, .yaw = 2048}});
auto _gMossbackResources = resources({{.entryId = 49, .fileNumber = 11, .taskTable = gActor101100Tasks}});
auto _gGolemPlacements =
    placements({{.entryId = 57, .variant = 5, .mode = 1, .x = 2600, .z = 2600, .yaw = 2048}});
auto _gGolemResources = resources(
    {{.entryId = 57, .fileNumber = 57, .fileGroupIndex = 1, .taskTable = gActor05700RookGolemTasks}});

// --- Where divers swim

constexpr SVECTOR _gRounds[][DIVER_WAYPOINTS] = {
    {{300, 1500, 5900, 0},
     {5200, 1500, 2500, 0},
     {300, 1500, 700, 0},
     {5200, 1500, 2500, 0},
     {0, 1500, 2200, 0},
     {6000, 1500, 2200, 0},
     {6000, 1500, 5000, 0},
     {300, 1500, 2500, 0}},
    {{5200, 3000, 2000, 0},
     {300, 3000, 800, 0},
     {300, 3000, 5000, 0},
     {5200, 3000, 5500, 0},
     {300, 3000, 2100, 0},
     {7000, 3000, 3500, 0},
     {6800, 3000, 7000, 0},
     {8500, 3000, 11000, 0}},
    {{-1700, 4000, 6200, 0},
     {0, 4000, 4600, 0},
     {6600, 4000, 4500, 0},
     {7500, 4000, 7300, 0},
     {0, 4000, 4000, 0},
     {5000, 4000, 5200, 0},
     {-1250, 4000, 3800, 0},
     {-4400, 4000, 5700, 0}},
};

// --- The way down

GameLocationKey _gGalleryDestination;

constexpr s32 QUESTION_IS_OVER = 101; // as the end of a caption is told

/// The hatch, when its text tells so, and when she has left it alone.
s32 _playCue(s32 cue) {
    constexpr s32 HATCH = 3;
    if (cue == HATCH) {
        sndEvtRequestScriptStart(0x550E0003);
    } else if (cue == QUESTION_IS_OVER && capGetVariantKey() == 0) {
        // Heard only if the chosen answer has key 0, the one for staying. An answer with key 10
        // also ends the caption but leads down, so the hatch must not sound as if it closed.
        sndEvtRequestScriptStart(0x550E0004);
    }
    return 0;
}

// Asks in the room's stead after _resolveDoor has refused the passage. It runs again and again
// until roomAsk reports a yes, which is key 10; then it leaves for the stored destination and ends
// itself, so that the departure is requested once.
void _galleryDepartureTask(Task* task) {
    constexpr RoomQuestion QUESTION = {
        .caption = 1, .yes = 10, .refused = [] { _playCue(QUESTION_IS_OVER); }};
    if (roomAsk(task, QUESTION)) {
        roomLeave(_gGalleryDestination);
        taskKill(task);
    }
}
TaskDesc _gGalleryDepartureTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _galleryDepartureTask);

// The gallery's door is refused even though it leads somewhere: the refusal keeps her in the room
// while the question is open, and the spawned task makes the passage later. Other doors go through
// directly with what resolveInVerdance has put into the reply.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInVerdance(request, reply);
    if (request.areaId != area::VerdanceSubmarineGallery) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    // A request that only asks gets the same refusal but must leave no trace: it neither opens the
    // question nor changes the stored destination.
    if (!request.queryOnly) {
        // Copied from the reply, not the request, so that it holds the resolved area, warp and
        // state. The copy has to be made before the task is spawned, because the task reads it in
        // a later step, when this message is long answered.
        _gGalleryDestination = {.roomState = static_cast<u8>(reply.roomState),
                                .area = static_cast<u8>(reply.areaId),
                                .warp = reply.warp};
        roomChildSpawn(_gGalleryDepartureTaskDesc, 0, 0);
    }
    return ROOM_VARIANT_TRANSITION_REFUSED;
}

void _start(Task*) {
    startSounds({0x550E0005, 0x550E0006});
    gCapRoomCompletionSoundsEnabled = 1;
}

// The same _playCue is both the sound handler here and the refusal of the question, so a change to
// its cues touches both ways.
constexpr RoomLogic _gRoom = {
    .doors = onMessage<_resolveDoor>, .sound = onMessage<_playCue>, .start = _start};

constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS | WATER_EFFECTS};

} // namespace

// Stands outside the unnamed namespace because the stage's tables and the tests refer to this task
// by name.
ROOM_LOGIC(verdanceIslandRoomTask, _gRoom);

ROOM_EFFECTS(verdanceIslandInstallRoomEffectIdsTask, _gEffects);

TaskDesc gVerdanceIslandWaterRefractionTaskDesc[] = {WATER_REFRACTION_ROW};

s16 gVerdanceIslandDiverWaterY = 300;
// Four rings are made from three rounds: the first and the last share _gRounds[0]. Each round
// keeps to one y, 1500, 3000 or 4000, so a diver on a ring stays at one depth while x and z
// change.
DiverRounds gVerdanceIslandDiverPatrolRings = {_gRounds[0], _gRounds[1], _gRounds[2], _gRounds[0]};
// The list carries no count. Its end is marked by DIVER_SPOTS_END in the pad of the last entry, so
// new spots go before that one. Entry 0 is left all zero, and the real spots, each with y 0, start
// at index 1.
const SVECTOR gVerdanceIslandDiverSurfaceSpots[] = {{},
                                                    {300, 0, 5700, 0},
                                                    {300, 0, 2300, 0},
                                                    {300, 0, 300, 0},
                                                    {5300, 0, 1500, 0},
                                                    {5300, 0, 4900, 0},
                                                    {.pad = DIVER_SPOTS_END}};

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceIslandAreaVariants, {1, _gDiverPlacements, _gDiverResources},
              {2, _gMossbackPlacements, _gMossbackResources}, {3, _gDiverPlacements, _gDiverResources},
              {11, _gGolemPlacements, _gGolemResources});
