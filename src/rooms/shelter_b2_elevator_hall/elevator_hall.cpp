// The lift's hall in the shelter's second basement. The lift asks for the floor; the other two doors open in
// a scene, one of them for Stiller's card alone.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/lift.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB2ElevatorHall
#define ROOM_MODULE "shelter_b2_elevator_hall"
#define ROOM_MESH "067F4"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
#define ROOM_ACTION_TRIGGERS 9
#define ROOM_OCCLUDERS 2
#define ROOM_STEPS(steps) steps(FootstepSounds) steps(MetalFootstepSounds)
// Surface 1 sounds of plain floor and surface 2 of metal. Both sets of sounds must also stand in
// ROOM_STEPS.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(FloorSurface, FootstepSounds, 1) heard(MetalSurface, MetalFootstepSounds, 2)
#define ROOM_POINT_LIGHTS 14
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7)
#define ROOM_THINGS 4
#include "rooms/kit/room_tables.h"
#include "rooms/shelter_b2_walkways/walkways.h"

namespace {

// Also the departure sound of the lift's warp entry below, where the number is written out, so a
// change has to be made there too.
constexpr s32 SOUND_LIFT = 0x541B0001;

constexpr ShelterLift _gLift = {.caption = 5, .sound = SOUND_LIFT};
// Caption 4 belongs to the lift while its flag isn't set; caption 5, in the row above, is the
// question for the floor once it is.
constexpr ShutDoor _gLiftDoor = {
    .area = area::ShelterB2Elevator, .openFlag = GAME_FLAG_SHELTER_ELEVATOR_ENABLED, .caption = 4};
// Only the walkway's door names an item, the card, and has a caption for being locked; the
// corridor's needs none. The second sound of each row is the departure sound of that door's warp
// entry, 0x541B0003 and 0x541B0005, so keep them alike.
constexpr GatedDoor _gGatedDoors[] = {{.area = area::ShelterB2SouthMaintenanceWalkway,
                                       .openFlag = GAME_FLAG_B2_HALL_SOUTH_WALKWAY_DOOR_UNLOCKED,
                                       .item = INVENTORY_COLLECTION_ID_STILLERS_CARD,
                                       .identifies = INVENTORY_COLLECTION_ID_STILLERS_CARD,
                                       .caption = 3,
                                       .lockedCaption = 2,
                                       .sounds = {0x541B0009, 0x541B0003}},
                                      {.area = area::ShelterB2MainCorridor,
                                       .openFlag = GAME_FLAG_B2_CORRIDOR_ELEVATOR_HALL_UNLOCKED,
                                       .caption = 1,
                                       .sounds = {0x541B0007, 0x541B0005}}};
constexpr RoomSound _gSounds[] = {{.cue = 1, .sound = SOUND_LIFT}};

// --- Who stands here, by variant

using b2_walkways::WATCHER;
// In both guarded variants it stands beside watchers, so it brings group index 1 to keep its
// pictures apart from theirs.
constexpr AreaResource ROOK_GOLEM = {
    .entryId = 57, .fileNumber = 57, .fileGroupIndex = 1, .taskTable = gActor05700RookGolemTasks};

auto _gCaterpillarPlacements = placements({
    {.entryId = 26, .x = 7500, .z = 4150, .yaw = 1800},
    {.entryId = 26, .x = 7000, .z = 1950, .yaw = 1300},
    {.entryId = 26, .x = 5300, .z = 3600, .yaw = 1700},
    {.entryId = 26, .x = 5400, .z = 1700, .yaw = 1500},
    {.entryId = 26, .x = 1850, .z = 350, .yaw = 1250},
    {.entryId = 26, .x = 300, .z = 600, .yaw = 1200},
    {.entryId = 26, .x = 300, .z = -800, .yaw = 900},
});
auto _gCaterpillarResources =
    resources({{.entryId = 26, .fileNumber = 26, .taskTable = &gActor02600MaggotCaterpillarBodyTask}});
auto _gStingerPlacements = placements(
    {{.entryId = 3, .x = 6500, .z = 3300, .yaw = 2048}, {.entryId = 3, .mode = 1, .x = -4000, .yaw = 1024}});
auto _gStingerResources = resources({{.entryId = 3, .fileNumber = 3, .taskTable = gActor00300Tasks}});
auto _gMossbackPlacements = placements({
    {.entryId = 49, .variant = 2, .x = -7800, .z = -200, .yaw = 1200},
    {.entryId = 49, .variant = 2, .x = 250, .z = 600, .yaw = 1600},
    {.entryId = 49, .variant = 2, .x = 4350, .z = 500, .yaw = 1800},
});
// The entry id and the file number differ here: placements must say 49, while the file is number
// 11. Placing id 11 would find no resource in this set.
auto _gMossbackResources = resources({{.entryId = 49, .fileNumber = 11, .taskTable = gActor01100Tasks}});

// Watchers share variant 3 and a height of 1800 above the floor's zero, so callers give only what
// differs. The row is 0 unless named; the guarded hall asks for 7.
constexpr AreaPlacement _watcher(s16 x, s16 z, s16 yaw, u8 row = 0) {
    return {.entryId = 21, .variant = 3, .x = x, .y = -1800, .z = z, .yaw = yaw, .rowIndex = row};
}
// Two watchers hang at z -1400 and two at 4900, half a turn apart in yaw, with the golem between
// them at z 3000.
auto _gGuardedRecessPlacements =
    placements({_watcher(7500, -1400, 0),
                _watcher(5500, -1400, 0),
                _watcher(7500, 4900, 2048),
                _watcher(5500, 4900, 2048),
                {.entryId = 57, .variant = 3, .mode = 1, .x = 6500, .z = 3000, .yaw = 2048}});
auto _gGuardedHallPlacements = placements({
    _watcher(8500, 4900, 2048, 7),
    _watcher(6500, 4900, 2048, 7),
    {.entryId = 57, .variant = 9, .mode = 1, .x = -2000, .yaw = 1024},
    {.entryId = 57, .x = 9600, .z = -500, .yaw = 3072},
});
// One set serves variants 11 and 21, since both place only ids 21 and 57. An id added to either of
// them needs its resource here.
auto _gGuardResources = resources({WATCHER, ROOK_GOLEM});

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // This has to come first: the door checks below get only the reply, so they work on what is
    // resolved here.
    resolveInShelter(request, reply);
    // Everything that isn't the lift goes by the table of gated doors, and their answer is passed
    // on as it is.
    if (request.areaId != area::ShelterB2Elevator) {
        return passDoors(_gGatedDoors, reply);
    }
    // The question is asked only if the lift is enabled and she really uses the door. A mere query
    // about it must not bring up the question, so it is answered with the refusal alone. The check
    // of the door runs in either case, as it stands first.
    if (passDoor(_gLiftDoor, reply) != ROOM_VARIANT_TRANSITION_REFUSED && !reply.queryOnly) {
        shelterLiftAsk(_gLift);
    }
    return ROOM_VARIANT_TRANSITION_REFUSED; // its door never opens: she is where she wants to be
}

// The doors go to _resolveDoor instead of the usual openDoors, because the lift's door must answer
// with a question and not with a way through.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>, .sound = onMessage<playCue<_gSounds>>};

// --- Lamps

enum GlowPoint : u8 { POINT_DOOR_OPEN = 26, POINT_DOOR_LOCKED };
/// Two points a tube.
constexpr SVECTOR _gGlowPoints[] = {
    {-8291, -620, -1755, 0}, {-7626, -620, -1755, 0}, // 0: along the south wall
    {-5333, -620, -1755, 0}, {-4665, -620, -1755, 0}, //
    {-1331, -620, -1755, 0}, {-663, -620, -1755, 0},  //
    {1669, -620, -1755, 0},  {2328, -620, -1755, 0},  //
    {5664, -620, -1755, 0},  {6336, -620, -1755, 0},  //
    {8672, -620, -1755, 0},  {9336, -620, -1755, 0},  //
    {-1331, -620, 1757, 0},  {-663, -620, 1757, 0},   // 6: along the north wall
    {1669, -620, 1757, 0},   {2328, -620, 1757, 0},   //
    {-9760, -620, -235, 0},  {-9760, -620, 368, 0},   // 8: at the west end, and in the recess
    {10254, -620, 2564, 0},  {10254, -620, 3170, 0},  //
    {10057, -2342, 3789, 0}, {10057, -2342, 4279, 0}, // 10: over the walkway's door, the lift,
    {10037, -2342, -255, 0}, {10037, -2342, -744, 0}, // and the corridor's door
    {-5622, -2399, 1652, 0}, {-5249, -2399, 1652, 0}, //
    {9936, -1250, 3234, 0},  {9901, -1195, 3234, 0},  // 26: what reads a card for the walkway's door
};

// Counts pairs, not points: pair 9 is points 18 and 19, the tube in the recess. The index is not
// doubled here, unlike in the first basement's south walkway.
constexpr GlowRow _tube(u8 view, u8 pair) {
    return litTube(viewSet(view), pair, 384, 0x111);
}
// As a tube, but larger and in another colour. Pairs 10, 11 and 12 hang over the walkway's door,
// the lift and the corridor's door.
constexpr GlowRow _doorLamp(u8 view, u8 pair) {
    return litTube(viewSet(view), pair, 512, 0x412);
}
// A lamp has a row for each view that shows it: the one over the lift, pair 11, is in views 4 and
// 5. A pair without a row for a view isn't drawn there.
constexpr GlowRow _gLamps[] = {
    _tube(2, 0), _tube(2, 1),      _tube(2, 8),      _doorLamp(2, 12), //
    _tube(3, 2), _tube(3, 6),      _tube(3, 8),      _doorLamp(3, 12), //
    _tube(4, 3), _tube(4, 7),      _tube(4, 9),      _doorLamp(4, 11), //
    _tube(5, 9), _doorLamp(5, 10), _doorLamp(5, 11),                   //
    _tube(6, 9), _doorLamp(6, 10),
};

void _drawCardReader(Task*) {
    // Views 5 and 6 are also the ones that have the lamp over the walkway's door, next to which
    // the reader hangs.
    if (isViewIn(viewSet(5, 6))) {
        // Reads the same flag that the gated door opens by, and reads it on each run, so the
        // reader shows the change as soon as the card has unlocked the door.
        b2_walkways::drawCardReader(gameFlagGetNibble(GAME_FLAG_B2_HALL_SOUTH_WALKWAY_DOOR_UNLOCKED),
                                    _gGlowPoints, POINT_DOOR_OPEN);
    }
}

// The card reader depends on a flag, which the fixed rows of _gLamps can't express, so it is drawn
// from the update hook.
constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS | HALO_EFFECTS, .glows = _gLamps, .points = _gGlowPoints, .update = _drawCardReader};

} // namespace

ROOM_LOGIC(shelterB2ElevatorHallRoomTask, _gRoom);

ROOM_EFFECTS(shelterB2ElevatorHallDrawGlowsTask, _gEffects);

// --- What the stage's tables name

// From the main corridor, the lift and the south walkway
DirectionWarpEntry gShelterB2ElevatorHallWarpEntries[3] = {
    {.player = {.yaw = 2048, .x = -5465, .z = 1040},
     .companion = {.yaw = 2048, .x = -5465, .z = 1040},
     .arrivalSound = 0x541B0006,
     .departureSound = 0x541B0005,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_B2_CORRIDOR_ELEVATOR_HALL},
    {.player = {.yaw = 3072, .x = 9400, .z = -600},
     .companion = {.yaw = 3072, .x = 9400, .z = -600},
     .arrivalSound = 0x541B0002,
     .departureSound = 0x541B0001,
     .initialView = 5,
     .mapFlagId = GAME_FLAG_MAP_MARK_SHELTER_1BB},
    {.player = {.yaw = 3072, .x = 9484, .z = 3743},
     .companion = {.yaw = 3072, .x = 9484, .z = 3743},
     .arrivalSound = 0x541B0004,
     .departureSound = 0x541B0003,
     .blockedSound = 0x541B0008,
     .initialView = 6,
     .mapFlagId = GAME_FLAG_MAP_MARK_B2_HALL_SOUTH_WALKWAY},
};
// The order matters, as entries are picked by index: the second one, for the lift, starts in view
// 5, which is where the ride with Darro is expected to end.
CY_LOCATION_TABLE(gShelterB2ElevatorHallWarpEntries);
// Variants 11 and 21 share their resources but not their placements: the first guards the recess,
// the second the length of the hall.
ROOM_VARIANTS(gShelterB2ElevatorHallAreaVariants, {1, _gCaterpillarPlacements, _gCaterpillarResources},
              {2, _gStingerPlacements, _gStingerResources}, {3, _gMossbackPlacements, _gMossbackResources},
              {11, _gGuardedRecessPlacements, _gGuardResources},
              {21, _gGuardedHallPlacements, _gGuardResources});
