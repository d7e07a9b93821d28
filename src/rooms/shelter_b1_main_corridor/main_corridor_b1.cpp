// The first basement's main corridor, from which all leads on. She has dreamed of it. Most of its doors show
// something when they are first used.
#include "rooms/shelter_b1_main_corridor/main_corridor_b1.h"
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/hud/hud_state.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b1_main_corridor/corridor_lamps.h"
#include "rooms/shelter_b1_walkways/walkway_residents.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>
#include <cstdlib>

// --- Its tables

#define ROOM_NAME ShelterB1MainCorridor
#define ROOM_MODULE "shelter_b1_main_corridor"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 20
#define ROOM_ACTION_TRIGGERS 9
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9, 160, 9) view(10, 160, 9)
#define ROOM_WAYS_IN 6
#define ROOM_THINGS 2
#include "rooms/kit/room_tables.h"

namespace {

using namespace b1_main_corridor;
using namespace b1_residents;

// --- Its doors

constexpr s32 SOUND_DOOR = 0x540F0001;

constexpr GatedDoor _gLiftHallDoor = {.openFlag = GAME_FLAG_B1_CORRIDOR_ELEVATOR_HALL_UNLOCKED,
                                      .caption = CAPTION_LIFT_HALL_OPENS,
                                      .sounds = {0, SOUND_DOOR}};
// The seen flags serve twice: passDoors gets them with the doors, and _begin reads them as a sign
// that she has been here. A door added to this table therefore also counts for the memory.
constexpr StagedDoor _gStagedDoors[] = {
    {.area = area::ShelterB1Armory,
     .seenFlag = GAME_FLAG_B1_CORRIDOR_TO_ARMORY_SCENE,
     .caption = CAPTION_ARMORY,
     .sound = SOUND_DOOR},
    {.area = area::ShelterB1SleepingQuarters,
     .seenFlag = GAME_FLAG_B1_CORRIDOR_TO_QUARTERS_SCENE,
     .caption = CAPTION_QUARTERS,
     .sound = SOUND_DOOR},
    {.area = area::ShelterB1SterilizationRoom,
     .seenFlag = GAME_FLAG_B1_CORRIDOR_TO_STERILIZATION_SCENE,
     .caption = CAPTION_STERILIZATION,
     .sound = SOUND_DOOR},
    {.area = area::ShelterB1TransferTunnel,
     .seenFlag = GAME_FLAG_B1_CORRIDOR_TO_TRANSFER_SCENE,
     .caption = CAPTION_TRANSFER_TUNNEL,
     .sound = SOUND_DOOR},
    {.area = area::ShelterB1ControlRoomAccessTunnel,
     .seenFlag = GAME_FLAG_B1_CORRIDOR_TO_CONTROL_TUNNEL_SCENE,
     .caption = CAPTION_CONTROL_TUNNEL,
     .sound = SOUND_DOOR},
};

// From CHAPTER_WAY_OUT on the door is refused whatever its open flag says, because passDoor is no
// longer reached.
s32 _passLiftHallDoor(const RoomEventMsg& reply) {
    if (gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) < CHAPTER_WAY_OUT) {
        return passDoor(_gLiftHallDoor, reply);
    }
    return sayWhyNot(CAPTION_BLOCKED, reply, ROOM_VARIANT_TRANSITION_REFUSED);
}

// resolveInShelter has to come first: passDoor and passDoors are given the reply but not the
// request, so the destination must already be in it.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInShelter(request, reply);
    if (request.areaId == area::ShelterB1ElevatorHall) {
        return _passLiftHallDoor(reply);
    }
    // Asked before the staged doors, because the transfer tunnel is in their table as well.
    // Without current she gets the caption and HANDLED; once the flag is set, the same door falls
    // through to its scene.
    if (request.areaId == area::ShelterB1TransferTunnel &&
        !gameFlagGetNibble(GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED)) {
        refuseDoor(CAPTION_NO_CURRENT, reply);
        return ROOM_VARIANT_TRANSITION_HANDLED;
    }
    return passDoors(_gStagedDoors, reply);
}

constexpr RoomSound _gSounds[] = {{.cue = 13, .sound = 0x540F000D}, {.cue = 14, .sound = 0x540F000E}};

// --- She knows it at her first steps. Whoever has left it by any door has been here before.

enum Memory : u8 { NOTHING_COMES_BACK, IT_COMES_BACK };
// Used as a truth value below, so NOTHING_COMES_BACK must stay 0. It outlives a visit, which is
// why _begin sets it at each start.
Memory _gMemory;
// Has a meaning only while _gMemory is IT_COMES_BACK; otherwise it may hold the place of an
// earlier visit.
SVECTOR _gFirstStep;

// The height is dropped, so just the way along the floor counts. The player's slot must be filled,
// and x and z must fit in 16 bits.
SVECTOR _placeOfHeroine() {
    const s32(&at)[3] = modelObjectFrameOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER))->coord.t;
    return {static_cast<s16>(at[0]), 0, static_cast<s16>(at[2]), 0};
}

void _begin(Task*) {
    const auto isSeen = [](const StagedDoor& door) { return gameFlagGetNibble(door.seenFlag) != 0; };
    // The lift hall is not among the staged doors, so its open flag is asked for separately.
    const bool wasHere = gameFlagGetNibble(GAME_FLAG_B1_CORRIDOR_ELEVATOR_HALL_UNLOCKED) ||
                         std::ranges::any_of(_gStagedDoors, isSeen);
    // The whole either-or is the condition: having been here, or having no player, gives
    // NOTHING_COMES_BACK. That also keeps _placeOfHeroine from being called with an empty slot.
    _gMemory = wasHere || !gameGetTaskSlot(GAME_TASK_SLOT_PLAYER) ? NOTHING_COMES_BACK : IT_COMES_BACK;
    if (_gMemory) {
        _gFirstStep = _placeOfHeroine();
    }
}

// A fight, a victory not yet told, a running caption or an unquiet room merely puts the memory
// off. The first step stays as it was, so ground covered meanwhile counts.
void _remember(Task*) {
    constexpr s32 SOME_STEPS = 600;
    const bool fights = sceneIsBattleActive() || hudHasVictoryToTell();
    if (!_gMemory || fights || capIsBusy() || !roomIsQuiet()) {
        return;
    }
    const SVECTOR now = _placeOfHeroine();
    // The two distances are added instead of taking the straight line: 250 in x and 400 in z make
    // 650 and wake the memory, while 300 and 300 make exactly 600 and do not.
    if (std::abs(now.vx - _gFirstStep.vx) + std::abs(now.vz - _gFirstStep.vz) > SOME_STEPS) {
        // Cleared before the caption is asked for, so that no later update says it again in this
        // visit.
        _gMemory = NOTHING_COMES_BACK;
        captionSay(CAPTION_DREAM, CAPTION_STOPS_NOBODY);
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _begin,
                              .update = _remember};

// --- Who lives here, by variant

auto _gMossbackPlacements =
    placements({{.entryId = 21, .variant = 34, .mode = 2048, .x = -3600, .y = -1750, .z = -7800, .yaw = 1024},
                {.entryId = 21, .variant = 4, .x = 1100, .y = -2100, .z = -15500},
                {.entryId = 21, .variant = 4, .x = -1100, .y = -2100, .z = -15500},
                {.entryId = 11, .variant = 1, .z = -2000, .yaw = 2048},
                {.entryId = 11, .variant = 1, .z = -10000}});
auto _gMossbackResources = resources({WATCHER, OTHER_MOSSBACK});
auto _gStalkerPlacements = placements({
    {.entryId = 6, .mode = 1, .z = -4000},
    {.entryId = 6, .mode = 1, .z = -8500, .yaw = 2048},
    {.entryId = 6, .mode = 1, .z = -14500, .yaw = 2048},
});
// One row serves the three stalkers, since they share entryId 6.
auto _gStalkerResources = resources(
    {{.entryId = 6, .fileNumber = 6, .fileGroupIndex = 3, .taskTable = &gActor400600ZebraStalkerTaskDesc}});
auto _gStingerPlacements =
    placements({{.entryId = 3, .z = -3000, .yaw = 2048}, {.entryId = 3, .mode = 1, .z = -10000}});
auto _gStingerResources = resources({STINGER});
auto _gKnightPlacements = placements({{.entryId = 22}});
auto _gKnightResources = resources({KNIGHT});
auto _gGolemPlacements =
    placements({{.entryId = 56, .variant = 6, .mode = 1, .z = -2000, .yaw = 2048},
                {.entryId = 57, .variant = 4, .mode = 1, .x = -2000, .z = -10000, .yaw = 1024}});
auto _gGolemResources = resources({GUNNER, ROOK_GUNNER});

// --- Lamps

using namespace main_corridor;

// Lamp numbers run northwards from 0 to 6: view 4 has the two southern pairs at z -13478 and
// -11488, view 7 the two northern ones at -3483 and -1483. A 7 in the west row would be point 25,
// the first lamp in the east.
constexpr GlowRow _gLamps[] = {
    tube(viewSet(2, 3), TUBE_ENTRY_WEST_SOUTH),
    tube(viewSet(2, 3), TUBE_ENTRY_WEST_NORTH),
    tube(viewSet(4, 6), TUBE_WEST_SOUTH),
    tube(viewSet(4, 5), TUBE_EAST_SOUTH),
    tube(viewSet(7, 8, 10), TUBE_WEST_NORTH),
    tube(viewSet(7, 9), TUBE_EAST_NORTH),
    tube(viewSet(7, 8), TUBE_NORTH),
    lamp(viewSet(4), LAMPS_WEST, 0),
    lamp(viewSet(4), LAMPS_WEST, 1),
    lamp(viewSet(4), LAMPS_EAST, 0),
    lamp(viewSet(4), LAMPS_EAST, 1),
    lamp(viewSet(7), LAMPS_WEST, 5),
    lamp(viewSet(7), LAMPS_WEST, 6),
    lamp(viewSet(7), LAMPS_EAST, 5),
    lamp(viewSet(7), LAMPS_EAST, 6),
};
// The glow rows hold indexes into this very table, and a tube ends at the point after its own, so
// the points cannot be reordered without the enums that number them.
constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS | HALO_EFFECTS, .glows = _gLamps, .points = main_corridor::POINTS};

} // namespace

ROOM_LOGIC(shelterB1MainCorridorRoomTask, _gRoom);

ROOM_EFFECTS(shelterB1MainCorridorDrawViewLightsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1MainCorridorAreaVariants, {1, _gMossbackPlacements, _gMossbackResources},
              {2, _gStalkerPlacements, _gStalkerResources}, {3, _gStingerPlacements, _gStingerResources},
              {7, _gKnightPlacements, _gKnightResources}, {11, _gGolemPlacements, _gGolemResources});
