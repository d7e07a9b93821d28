// The incinerator's control room in the shelter's third basement. She comes here out of the fire, and meets
// Darro. The door to the lift is barred from the other side, so the way leads down to the sewer.
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/scripts/script.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables. After the reservoir's event there is more to look at.

#define ROOM_NAME ShelterB3IncineratorControlRoom
// The macros from here on are read by room_tables.h, so they have to stand before its include.
#define ROOM_MODULE "shelter_b3_incinerator_control_room"
#define ROOM_MESH "04700"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_OCCLUDERS 1
#define ROOM_STEPS(steps) steps(FootstepSounds) steps(MetalFootstepSounds) steps(StairFootstepSounds)
// Each heard surface names one of the footstep sets from ROOM_STEPS, and its number follows the
// order there. A new surface needs its set in that list too.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(FloorSurface, FootstepSounds, 1) heard(MetalSurface, MetalFootstepSounds, 2) \
        heard(StairSurface, StairFootstepSounds, 3)
#define ROOM_POINT_LIGHTS 8
#define ROOM_TABLES(table)                                                                                   \
    table(WorldCollisionTrigger, Room1ActionTriggers, 5) table(WorldCollisionTrigger, Room2ActionTriggers, 6)
// The two states differ only in their action triggers, and their order decides which is which: the
// first has the smaller table, the second the one for after the reservoir's event.
#define ROOM_STATES(same)                                                                                    \
    STATE(.actions = OWN(Room1ActionTriggers)), STATE(.actions = OWN(Room2ActionTriggers))
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6) view(7) view(8)
#define ROOM_THINGS 3
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here: the arrival's own actor

auto _gArrivalSceneResources =
    resources({{.entryId = 101, .fileNumber = 426, .taskTable = gActor142600TaskDescriptors}});

// --- Her arrival

constexpr auto _gArrivalSavedUpdates =
    areaChanges(STAGE_SHELTER, {{area::ShelterB3DumpingHole, 2},
                                {area::ShelterB3GarbageIncinerator, 2},
                                {area::ShelterB4LowerSewer, 7, WITH_OTHER_CREATURES | MARKS_MAP},
                                {area::ShelterB4UpperSewer, 7, WITH_OTHER_CREATURES | MARKS_MAP}});

// Warps count from 1 in the table of entries below: 4 is its last row, out of the incinerator, and
// 1 the row for saved games. Both put her at the same place, so the number alone tells an arrival
// from a loaded game. With any other warp the objective, the changed areas, the companion's health
// and the script are left alone.
void _start(Task*) {
    constexpr u8 OUT_OF_THE_FIRE = 4;
    if (gGameSession->location.warp != OUT_OF_THE_FIRE) {
        return;
    }
    objectiveSet(OBJECTIVE_B3_INCINERATOR_ESCAPED);
    // The 7 given here for the lower sewer is the number under which that room lists its pawn
    // golem, so the two tables have to be changed together.
    areaApplySavedUpdates(_gArrivalSavedUpdates);
    companionRestoreFullHp();
    evsStartScriptWithSkip(gActor142600IncineratorArrivalScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor142600IncineratorArrivalSkipScript);
}

// --- Messages

constexpr ShutDoor _gHallDoor = {.area = area::ShelterB3ElevatorHall,
                                 .openFlag = GAME_FLAG_B3_INCINERATOR_CONTROL_DOOR_UNLOCKED,
                                 .caption = 3};

// The shelter's own rules fill the reply first, whichever door it is. Then only the way to the
// lift's hall depends on a flag: while it is clear, passDoor refuses and shows caption 3. Requests
// for other areas go through openDoor.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInShelter(request, reply);
    return request.areaId == _gHallDoor.area ? passDoor(_gHallDoor, reply) : openDoor(reply);
}

constexpr s32 COMMAND_TELEPHONE = 1;
// Shared by the call and by the lamp row that lights the telephone during it, so that the glow
// stays in the view the call uses.
constexpr s8 VIEW_OF_CALL = 8;
// The telephone takes two uses at first: while it isn't known yet, a use only shows caption 6, and
// the next one makes the call in view 8.
constexpr RoomTelephone _gTelephone = {.call = {.view = VIEW_OF_CALL,
                                                .capSlot = ROOM_CALL_OF_THE_STORY,
                                                .capFile = 1,
                                                .startSound = 0x54290001,
                                                .endSound = 0x54290004,
                                                .afterSceneSound = 0x54290003,
                                                .sceneSound = 0x54290002},
                                       .followUp = 7,
                                       .knownFlag = GAME_FLAG_INCINERATOR_CONTROL_FIRST_USE,
                                       .firstLook = 6,
                                       .firstLookWay = CAPTION_HOLDS_ACTORS};

// The command is compared first, so other numbers don't touch the telephone. telephoneUse is true
// when a call is made and not on the first look, so looking leaves the warp of the save as it was.
// With 4 left in a save made here, _start would set the objective, heal the companion and play the
// arrival again.
s32 _obey(s32 command) {
    if (command == COMMAND_TELEPHONE && telephoneUse(_gTelephone)) {
        gMcSaveData[0].state.location.warp = 1; // a game saved here doesn't begin with her arrival
    }
    return 0;
}

// Scenes send the cue's number, and playCue finds the sound for it in this table.
constexpr RoomSound _gSounds[] = {{.cue = 99, .sound = 0x54290009}};

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _start};

// --- Lamps, two points a tube, and the telephone's light

enum GlowPoint : u8 { POINT_TELEPHONE = 22 };
// Tube n takes the points 2n and 2n + 1: tube 8 has 16 and 17. The eleven tubes fill 0 to 21,
// which leaves 22 for the telephone. A tube added before it moves POINT_TELEPHONE up by two.
constexpr SVECTOR _gGlowPoints[] = {
    {-3967, -562, -778, 0},   {-3967, -562, -70, 0},   // 0: along the eastern wall, two by two
    {-3967, -562, 1570, 0},   {-3967, -562, 2278, 0},  //
    {-3967, -680, -778, 0},   {-3967, -680, -70, 0},   //
    {-3967, -680, 1570, 0},   {-3967, -680, 2278, 0},  //
    {-7049, -562, 1570, 0},   {-7049, -562, 2278, 0},  // 4: along the western wall
    {-7049, -680, 1570, 0},   {-7049, -680, 2278, 0},  //
    {-7049, -562, -778, 0},   {-7049, -562, -70, 0},   //
    {-7049, -680, -778, 0},   {-7049, -680, -70, 0},   //
    {-5786, -2150, 3559, 0},  {-5228, -2150, 3559, 0}, // 8: over the incinerator's door
    {-1543, -2132, -2753, 0}, {-365, -2132, -2753, 0}, // 9: in the corridor
    {-1543, -2042, -2677, 0}, {-365, -2042, -2677, 0}, //
    {-4439, -1161, -1751, 0},
};

constexpr GlowRow _tube(u8 number, ViewSet views, u16 color = 0x111) {
    return litTube(views, number, 384, color);
}
// Tubes 0 to 7 hang in pairs with the same x and z, 118 apart in height: 0 with 2, 1 with 3, 4
// with 5, 6 with 7. Both of a pair need the same views, or half a lamp goes dark. The telephone's
// point has two rows, since its glow has another shape in the view of the call.
constexpr GlowRow _gLamps[] = {
    _tube(0, viewSet(4, 5, 8)),
    _tube(2, viewSet(4, 5, 8)),
    _tube(1, viewSet(5)),
    _tube(3, viewSet(5)),
    _tube(4, viewSet(4)),
    _tube(5, viewSet(4)),
    _tube(6, viewSet(5, 6)),
    _tube(7, viewSet(5, 6)),
    _tube(8, viewSet(5), 0x421),
    _tube(9, viewSet(2, 3)),
    _tube(10, viewSet(2, 3)),
    {.view = 4, .shape = GLOW_DIAMOND, .point = POINT_TELEPHONE, .scale = 128, .pulse = 96},
    {.view = VIEW_OF_CALL, .shape = GLOW_PULSING_DISC, .point = POINT_TELEPHONE, .scale = 128, .pulse = 96},
};
constexpr RoomEffects _gEffects = {.glows = _gLamps, .points = _gGlowPoints};

} // namespace

// Makes the room's task out of _gRoom; the tests drive the room through this same task.
ROOM_LOGIC(shelterB3IncineratorControlRoomTask, _gRoom);

ROOM_EFFECTS(shelterB3IncineratorControlRoomDrawViewGlowsTask, _gEffects);

// --- What the stage's tables name

// Where saved games begin; from the sewer, the lift's hall and the incinerator
DirectionWarpEntry gShelterB3IncineratorControlRoomWarpEntries[4] = {
    {.player = {.yaw = 2048, .x = -5333, .z = 2984},
     .companion = {.yaw = 2048, .x = -5333, .z = 2984},
     .arrivalSound = 0x54290008,
     .initialView = 5},
    {.player = {.yaw = 3072, .x = 820, .z = -2540},
     .companion = {.yaw = 3072, .x = 820, .z = -3100},
     .initialView = 3,
     .mapFlagId = GAME_FLAG_MAP_MARK_RESERVOIR_1BF},
    {.player = {.x = -6048, .z = -3020},
     .companion = {.yaw = 256, .x = -5200, .z = -3020},
     .arrivalSound = 0x54290006,
     .departureSound = 0x54290005,
     .blockedSound = 0x54290007,
     .initialView = 4,
     .mapFlagId = GAME_FLAG_MAP_MARK_B3_INCINERATOR_CONTROL},
    {.player = {.yaw = 2048, .x = -5333, .z = 2984},
     .companion = {.yaw = 2048, .x = -5333, .z = 2984},
     .initialView = 6},
};
CY_LOCATION_TABLE(gShelterB3IncineratorControlRoomWarpEntries);
// Nobody is placed in the room, yet the arrival's actor is still among its resources, because the
// script that _start plays belongs to it.
ROOM_VARIANTS(gShelterB3IncineratorControlRoomAreaVariants, {1, gNobody, _gArrivalSceneResources});
