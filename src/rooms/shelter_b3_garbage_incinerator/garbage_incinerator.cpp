// The garbage incinerator in the shelter's third basement: two corridors between walls from which creatures
// leap. Its lift, the way out, the fire and what lives there aren't built yet.
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "main/tasks/session.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/room_child.h"
#include "rooms/kit/room_logic.h"
#include "stages/shelter/rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB3GarbageIncinerator
#define ROOM_MODULE "shelter_b3_garbage_incinerator"
#define ROOM_MESH "0ADC8"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 22
#define ROOM_ACTION_TRIGGERS 6
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 25
// clang-format off
#define ROOM_VIEWS(view) \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9) \
    view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9) view(12, 160, 9) view(13, 160, 9) \
    view(14) view(15) view(16) view(17) view(18) view(19) view(20) view(21) view(22) view(23) view(24) \
    view(25) view(26) view(27) view(28) view(29) view(30) view(31) view(32) view(33) view(34) view(35) \
    view(36) view(37) view(38) view(39) view(40)
// clang-format on
#define ROOM_STATES(same) same, same, same, same, same, same, same
#include "rooms/kit/room_tables.h"

namespace {

constexpr u8 VARIANT_WAVES = 2;

// They go at once, and only bring their files. The battle looks for their textures where these say.
constexpr u8 BRINGS_ITS_FILE = 1;
AreaPlacement _gWavePlacements[] = {
    {.entryId = 44,
     .variant = BRINGS_ITS_FILE,
     .x = 14528,
     .y = 4000,
     .z = -5888,
     .yaw = 2048,
     .texturePageOffset = 0,
     .clutRowOffset = 2},
    {.entryId = 70,
     .variant = BRINGS_ITS_FILE,
     .x = 11100,
     .z = -8200,
     .yaw = 2048,
     .texturePageOffset = 2,
     .clutRowOffset = 4},
    {.entryId = 71,
     .variant = BRINGS_ITS_FILE,
     .mode = 1,
     .x = 5000,
     .z = -5900,
     .yaw = 2048,
     .texturePageOffset = 3,
     .clutRowOffset = 5},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gWaveResources[] = {
    {.entryId = 44,
     .fileNumber = 424,
     .fileGroupIndex = 2,
     .taskIndex = 1,
     .taskTable = gActor342400MadChaserTaskDescs},
    {.entryId = 70,
     .fileNumber = 70,
     .fileGroupIndex = 1,
     .taskIndex = 2,
     .taskTable = gActor207000SlouchTaskDescs},
    {.entryId = 71,
     .fileNumber = 71,
     .fileGroupIndex = 1,
     .taskIndex = 1,
     .taskTable = gActor207000SucklercephTaskDescs},
    {.entryId = AREA_ENTRY_END},
};

/// She comes out of the burning dumping hole. Without it the battle there has begun all the same, and there
/// is time left.
void _begin(Task*) {
    constexpr s32 CLOCK = 8850; // frames
    if (gGameSession->location.variant != VARIANT_WAVES) {
        return;
    }
    s16& inDumpingHole = gGameSession->spawnPhase[0];
    inDumpingHole = inDumpingHole ? inDumpingHole : s16{1};
    gGameSession->sceneClock = gGameSession->sceneClock > 0 ? gGameSession->sceneClock : CLOCK;
    roomChildSpawn(gActor342400EncounterTaskDescs[0], 0, 0);
}

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInShelter(request, reply);
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_resolveDoor>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr RoomEffects _gEffects = {.dustViews = ALL_VIEWS};
constexpr RoomLogic _gGarbageIncinerator = {.messages = _gMessages, .start = _begin};

} // namespace

void shelterB3GarbageIncineratorRoomTask(Task* task) {
    roomRun(task, _gGarbageIncinerator);
}

ROOM_EFFECTS(shelterB3GarbageIncineratorDrawLightsTask, _gEffects);

// --- What the stage's tables name

// Carried up out of the pit, from the control room and from the dumping hole
DirectionWarpEntry gShelterB3GarbageIncineratorWarpEntries[] = {
    {.player = {.yaw = 1024, .x = 640, .z = -2656},
     .companion = {.yaw = 1024, .x = 640, .z = -2656},
     .initialView = 8},
    {.player = {.yaw = 0, .x = 14037, .z = -25702},
     .companion = {.yaw = 0, .x = 14037, .z = -25702},
     .departureSound = 0x54280006,
     .initialView = 9},
    {.player = {.yaw = 1024, .x = 522, .z = -714},
     .companion = {.yaw = 1024, .x = 522, .z = -714},
     .arrivalSound = 0x54280002,
     .departureSound = 0x54280001,
     .initialView = 2},
};
CY_LOCATION_TABLE(gShelterB3GarbageIncineratorWarpEntries);
AreaVariant gShelterB3GarbageIncineratorAreaVariants[] = {{}, {}, {_gWavePlacements, _gWaveResources}};
CY_LOCATION_TABLE(gShelterB3GarbageIncineratorAreaVariants);
