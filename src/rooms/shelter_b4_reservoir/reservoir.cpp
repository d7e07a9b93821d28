// The reservoir in the shelter's fourth basement. At its controls she lets the water out, into the sewers;
// then the basin can be walked through, and the way that she could swim is gone.
#include "rooms/shelter_b4_reservoir/reservoir.h"

#include "actors/actor_00400/diver_room.h"
#include "actors/beasts.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b4_reservoir/basement_water.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables: full, and drained

#define ROOM_NAME ShelterB4Reservoir
// The macros from here on are what room_tables.h builds the tables from, so they have to be
// defined before it is included.
#define ROOM_MODULE "shelter_b4_reservoir"
#define ROOM_MESH "084F8"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 10
#define ROOM_ACTION_TRIGGERS 6
#define ROOM_STEPS(steps) steps(FootstepSounds) steps(WaterFootstepSounds)
// The step sounds named here must be among those that ROOM_STEPS lists.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(FloorSurface, FootstepSounds, 1) heard(WaterSurface, WaterFootstepSounds, 2)
#define ROOM_POINT_LIGHTS 12
#define ROOM_TABLES(table) table(WorldCollisionTrigger, DrainedActionTriggers, 6)
// The first state uses the common tables; the second differs in its action triggers alone.
// _remember switches to it by setting room state 2.
#define ROOM_STATES(same) same, STATE(.actions = OWN(DrainedActionTriggers))
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3) view(4, 160, 9) view(5, 160, 9) view(6) view(7, 160, 9) view(8) view(9)  \
        view(10)
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 2
#include "rooms/kit/room_tables.h"

namespace {

using namespace reservoir;

// --- Who lives here, by variant. Those on the ledges stand 2000 above the basin's ground

auto _gEventPlacements =
    placements({{.entryId = 4, .mode = 1, .x = 900, .y = 1000, .z = -2400, .yaw = 3072}});
// An entryId ties a resource to the placements that carry the same number. This list serves two
// variants, the one with the scene and the one with the stranded divers.
auto _gDiverResources = resources({{.entryId = 4, .fileNumber = 4, .taskTable = gActor100400Tasks}});
// Where y is left out it is 0, the ground of the basin. Negative is up, so the two of entry 44
// stand below and the two of entry 72 on the ledges.
auto _gStrangerPlacements = placements({
    {.entryId = 44, .x = 2950, .z = -2800, .yaw = 1200},
    {.entryId = 44, .x = 1650, .z = -400, .yaw = 2100},
    {.entryId = 72, .x = -1800, .y = -2000, .z = -2150, .yaw = 200},
    {.entryId = 72, .x = -2350, .y = -2000, .z = -4350, .yaw = 400},
});
// Entries 72 and 73 draw on the same file, number 72, and differ in their task tables.
auto _gStrangerResources = resources(
    {{.entryId = 44, .fileNumber = 44, .taskTable = gActor04400MadChaserTaskDescs},
     {.entryId = 72,
      .fileNumber = 72,
      .fileGroupIndex = 1,
      .taskTable = &gActor207200CreepingStrangerTaskDesc},
     {.entryId = 73, .fileNumber = 72, .fileGroupIndex = 1, .taskTable = &gActor207200SkullStalkerTaskDesc}});
auto _gSlouchPlacements = placements({
    {.entryId = 24, .x = -2100, .y = -2000, .z = 780, .yaw = 2048},
    {.entryId = 70, .x = 780, .z = -4300, .yaw = 3584},
    {.entryId = 71, .mode = 1, .x = 1750, .z = 3450, .yaw = 2048},
});
// Entries 70 and 71 share file 70 in the same way, each with its own task table.
auto _gSlouchResources = resources(
    {{.entryId = 24, .fileNumber = 24, .taskTable = gActor102400Tasks},
     {.entryId = 70, .fileNumber = 70, .fileGroupIndex = 1, .taskTable = gActor207000SlouchTaskDescs},
     {.entryId = 71, .fileNumber = 70, .fileGroupIndex = 1, .taskTable = gActor207000SucklercephTaskDescs}});
// These two lie at y 0, on the ground, while the diver of the scene is placed at y 1000, which is
// deeper.
auto _gStrandedDiverPlacements = placements(
    {{.entryId = 4, .x = 850, .z = -1000, .yaw = 3200}, {.entryId = 4, .x = 350, .z = -4600, .yaw = 300}});

// --- Doors. What was a way to swim is a shaft without water.

constexpr WayOut _gSwim = {.caption = CAPTION_SWIM,
                           .sound = 0x542D0001,
                           .quietFrames = 30,
                           .rearmUpdates = 10,
                           .leaving = ROOM_LEAVING_KEEPS_SOUNDS};

// Answers whether a door lets her through. Every door but the one to the upper sewer opens
// directly. That one is refused with a caption once the water is gone, and before that it turns
// into a question.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // Comes first, since the paths below go on with the same reply.
    resolveInShelter(request, reply);
    if (request.areaId != area::ShelterB4UpperSewer) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    if (gameFlagGetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE) == 1) {
        return refuseDoor(CAPTION_IS_EMPTY, reply);
    }
    // A query wants the answer alone, so no question may appear on the screen for it.
    if (!reply.queryOnly) {
        wayOutAsk(_gSwim, reply);
    }
    // Refused even if she is going to say yes: the door itself does not take her across. The
    // question does that later, through wayOutAsk.
    return ROOM_VARIANT_TRANSITION_REFUSED;
}

// --- The room's task

s32 _obey(s32 command) {
    // The command carries the caption's number, here 3. Other commands are ignored, and the result
    // is 0 in either case.
    if (command == CAPTION_CONTROLS) {
        askAtControls();
    }
    return 0;
}

constexpr RoomSound _gSounds[] = {{.cue = 2, .sound = 0x542D0002}};

// fillBasin reads the story first, so height, barrier and water task agree from the start. The
// gate is hung in the drained room too, where it simply rests.
void _start(Task*) {
    fillBasin();
    hangGate();
}
// onMessage turns plain functions into handlers for the room's messages, which lets _resolveDoor
// and _obey work with typed arguments.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _start};

// --- What its divers are told

constexpr SVECTOR _gDiverPatrolRing[DIVER_WAYPOINTS] = {
    {400, 1000, -2400, 0}, {2000, 1000, 2100, 0}, {2000, 1000, 5000, 0}, {1500, 1000, -4000, 0},
    {0, 1000, -600, 0},    {200, 1000, -3900, 0}, {2000, 1000, 400, 0},  {1000, 1000, -4500, 0}};

} // namespace

// The four entries point to one ring, so whichever of them a diver is given, the round is the
// same.
DiverRounds gShelterB4ReservoirDiverPatrolRings = {_gDiverPatrolRing, _gDiverPatrolRing, _gDiverPatrolRing,
                                                   _gDiverPatrolRing};
// The first spot is left empty and the last one is just the end mark in its pad, which leaves
// three real spots. A new spot belongs before the end mark, and the array size grows with it.
const SVECTOR gShelterB4ReservoirDiverSurfaceSpots[5] = {
    {}, {0, 1000, -3000, 0}, {0, 1000, 0, 0}, {2000, 1000, 3800, 0}, {.pad = DIVER_SPOTS_END}};

ROOM_LOGIC(shelterB4ReservoirRoomTask, _gRoom);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB4ReservoirAreaVariants, {1, _gEventPlacements, _gDiverResources},
              {2, _gStrangerPlacements, _gStrangerResources}, {3, _gSlouchPlacements, _gSlouchResources},
              {11, _gStrandedDiverPlacements, _gDiverResources});
