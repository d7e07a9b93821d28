// The lift's lowest hall, in the shelter's third basement. Here she switches it on, and is offered a first
// ride; later it asks for the floor. A door opens into the control room of the incinerator, and stairs lead
// down to the sewers.
#include "actors/beasts.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/lift.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB3ElevatorHall
// These names are read by room_tables.h, so all of them have to be defined before it is included.
#define ROOM_MODULE "shelter_b3_elevator_hall"
#define ROOM_MESH "05F08"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
#define ROOM_ACTION_TRIGGERS 4
#define ROOM_OCCLUDERS 2
// ROOM_SURFACES names the same two sound tables. A surface with new steps needs its table in both
// lists.
#define ROOM_STEPS(steps) steps(FootstepSounds) steps(MetalFootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(FloorSurface, FootstepSounds, 1) heard(MetalSurface, MetalFootstepSounds, 2)
#define ROOM_POINT_LIGHTS 5
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7)
#include "rooms/kit/room_tables.h"

namespace {

// --- Who stands here, by variant

auto _gMadChaserPlacements = placements({{.entryId = 44, .x = 3800, .z = -2000, .yaw = 2400},
                                         {.entryId = 44, .x = -1500, .z = -2300, .yaw = 1750}});
// Both chasers share this one resource: a placement finds its file and its tasks by entryId.
auto _gMadChaserResources =
    resources({{.entryId = 44, .fileNumber = 44, .taskTable = gActor04400MadChaserTaskDescs}});
// Two rows use entry 24 and one uses entry 49.
auto _gVariant2Placements = placements({{.entryId = 24, .x = -6500, .z = -800, .yaw = 500},
                                        {.entryId = 24, .x = 5500, .z = -500, .yaw = 300},
                                        {.entryId = 49,
                                         .variant = 2,
                                         .x = 800,
                                         .z = -1500,
                                         .yaw = 2048,
                                         .texturePageOffset = 2,
                                         .clutRowOffset = 4}});
// The entry is a key and need not be the file's number: entry 49 brings file 11 of group 1.
auto _gVariant2Resources =
    resources({{.entryId = 24, .fileNumber = 24, .taskTable = gActor02400Tasks},
               {.entryId = 49, .fileNumber = 11, .fileGroupIndex = 1, .taskTable = gActor01100Tasks}});
// Two of the same creature, one towards each end of the hall. They differ in mode as well as in
// place and yaw.
auto _gStingerPlacements = placements({{.entryId = 3, .x = -5000, .z = -2000, .yaw = 1024},
                                       {.entryId = 3, .mode = 1, .x = 6000, .z = -2000, .yaw = 3072}});
auto _gStingerResources = resources({{.entryId = 3, .fileNumber = 3, .taskTable = gActor00300Tasks}});

// --- The lift

constexpr s32 SOUND_LIFT = 0x542A0001;
// The numbers are the captions' places in the room's texts, counted from 0, so the order must
// follow the texts.
enum Caption : s32 { CAPTION_DOOR_OPENS = 1, CAPTION_SWITCHED_ON, CAPTION_FIRST_RIDE, CAPTION_FLOORS };

// The same sound as cue 1 in _gSounds.
constexpr ShelterLift _gLift = {.caption = CAPTION_FLOORS, .sound = SOUND_LIFT};

/// In the car a scene waits.
void _firstRideTask(Task* task) {
    // She leaves when she has said yes and the lift's sound has run out. The answer's caption
    // starts that sound through cue 1, so leaving at once would cut it off.
    if (roomAsk(task, {.caption = CAPTION_FIRST_RIDE, .yes = 21}) && !sndScriptHasActiveId(SOUND_LIFT)) {
        roomLeave({.roomState = 1, .area = area::ShelterB2Elevator, .warp = 1});
        // The task goes in the same call that leaves, so the departure isn't asked for a second
        // time.
        taskKill(task);
    }
}
// Spawned by _useLift as a child of the room, since the question takes many frames and a door
// message has to be answered at once.
TaskDesc _gFirstRideTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _firstRideTask);

// One use can do two things: the first one switches the lift on and goes straight on to the
// question below. On later uses the flag is set and the caption is passed over.
void _useLift() {
    if (!gameFlagGetNibble(GAME_FLAG_SHELTER_ELEVATOR_ENABLED)) {
        capRunCommandWithTransition(CAPTION_SWITCHED_ON);
        gameFlagSetNibble(GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 1);
        // Clears the mark whatever it was: a 2 left from another floor becomes 0.
        gameFlagSetNibble(GAME_FLAG_MAP_MARK_SHELTER_1BB, 0);
    }
    // Decides between the two questions: before the parting there is one place to ride to, after
    // it she may choose a floor.
    if (gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PARTED)) {
        shelterLiftAsk(_gLift);
    } else {
        roomChildSpawn(_gFirstRideTaskDesc, 0, 0);
    }
}

// --- Messages

constexpr GatedDoor _gGatedDoors[] = {{.area = area::ShelterB3IncineratorControlRoom,
                                       .openFlag = GAME_FLAG_B3_INCINERATOR_CONTROL_DOOR_UNLOCKED,
                                       .caption = CAPTION_DOOR_OPENS,
                                       .sounds = {0x542A0005, 0x542A0003}}};
// A caption with cue 1 plays this. _firstRideTask waits for the same id to fall silent, so the two
// must agree.
constexpr RoomSound _gSounds[] = {{.cue = 1, .sound = SOUND_LIFT}};

// The reply is filled in first, because passDoors works on the reply. The lift is told apart by
// the area that was asked for.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInShelter(request, reply);
    if (request.areaId != area::ShelterB2Elevator) {
        return passDoors(_gGatedDoors, reply);
    }
    // A query merely wants to know whether there is a way. It gets the same answer, but must not
    // switch on the lift or open a question.
    if (!reply.queryOnly) {
        _useLift();
    }
    return ROOM_VARIANT_TRANSITION_REFUSED; // its door never opens: she is where she wants to be
}

// The room handles just these two messages itself: doors, and the cues that captions send.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>, .sound = onMessage<playCue<_gSounds>>};

// --- Lamps, two points a strip: pairs under the ceiling of three views

constexpr SVECTOR _gGlowStrips[] = {
    {-5771, -3058, 151, 0},   {-5771, -3058, -1003, 0}, // 0: in the west
    {-5653, -3058, 151, 0},   {-5653, -3058, -1003, 0}, {-3341, -3058, -1525, 0},
    {-2185, -3058, -1525, 0}, {-3341, -3058, -1644, 0}, {-2185, -3058, -1644, 0}, //
    {-357, -3058, -1525, 0},  {798, -3058, -1525, 0},                             // 4: between both ends
    {-357, -3058, -1644, 0},  {798, -3058, -1644, 0},   {2609, -3058, -1525, 0},
    {3763, -3058, -1525, 0},  {2609, -3058, -1644, 0},  {3763, -3058, -1644, 0}, //
    {3863, -2122, 3666, 0},   {5022, -2122, 3666, 0},                            // 8: on the northern wall
    {3863, -2032, 3742, 0},   {5022, -2032, 3742, 0},   {7230, -2032, 3742, 0},
    {8394, -2032, 3742, 0},   {7230, -2122, 3666, 0},   {8394, -2122, 3666, 0},
};

// The number counts strips and not points: strip n takes the points 2n and 2n + 1. Strip 8
// therefore starts at point 16, {3863, -2122, 3666}. The 24 points make 12 strips.
constexpr GlowRow _strip(u8 view, u8 number) {
    return litTube(viewSet(view), number, 384, 0x222);
}
// Four strips for each of the views 3, 4 and 6. A strip is tied to its one view, so a strip to be
// seen from two views needs two rows.
constexpr GlowRow _gLamps[] = {
    _strip(3, 0), _strip(3, 1), _strip(3, 2),  _strip(3, 3),  //
    _strip(4, 4), _strip(4, 5), _strip(4, 6),  _strip(4, 7),  //
    _strip(6, 8), _strip(6, 9), _strip(6, 10), _strip(6, 11), //
};

// The rows in _gLamps refer to _gGlowStrips by index, so the two tables have to change together.
constexpr RoomEffects _gEffects = {
    .has = FIREBALL_EFFECTS | HALO_EFFECTS, .glows = _gLamps, .points = _gGlowStrips};

} // namespace

ROOM_LOGIC(shelterB3ElevatorHallRoomTask, _gRoom);

ROOM_EFFECTS(shelterB3ElevatorHallDrawGlowsTask, _gEffects);

// --- What the stage's tables name

// From the control room, the sewer and the lift
DirectionWarpEntry gShelterB3ElevatorHallWarpEntries[3] = {
    {.player = {.yaw = 2048, .x = -6047, .z = 1500},
     .companion = {.yaw = 3328, .x = -5000, .z = -200},
     .arrivalSound = 0x542A0004,
     .departureSound = 0x542A0003,
     .blockedSound = 0x542A0005,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_B3_INCINERATOR_CONTROL},
    {.player = {.yaw = 3072, .x = 6749, .z = -300},
     .companion = {.yaw = 2304, .x = 6400, .z = 500},
     .initialView = 6},
    {.player = {.yaw = 3072, .x = -4500, .z = 920},
     .companion = {.yaw = 3072, .x = -4500, .z = 920},
     .arrivalSound = 0x542A0002,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_SHELTER_1BB},
};
CY_LOCATION_TABLE(gShelterB3ElevatorHallWarpEntries);
// Each row ties a variant to its placements and its resources. Every entryId among the placements
// needs a resource in the same row: 44 for variant 1, 24 and 49 for variant 2, 3 for variant 11.
ROOM_VARIANTS(gShelterB3ElevatorHallAreaVariants, {1, _gMadChaserPlacements, _gMadChaserResources},
              {2, _gVariant2Placements, _gVariant2Resources}, {11, _gStingerPlacements, _gStingerResources});
