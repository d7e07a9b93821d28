#include "rooms/saltreach_kitchen/kitchen.h"

#include "actors/beasts.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/who_is_there.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

/// From within it needs no key.
constexpr GatedDoor _gWaterTowerDoor = {.openFlag = GAME_FLAG_KITCHEN_WATER_TOWER_DOOR_UNLOCKED,
                                        .caption = 3,
                                        .lockedCaption = 3,
                                        .sounds = {0x52130001, 0x52130004}};

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInSaltreach(request, reply);
    return request.areaId == area::SaltreachWaterTower ? passGatedDoor(_gWaterTowerDoor, reply)
                                                       : ROOM_VARIANT_TRANSITION_DIRECT;
}

} // namespace

constexpr RoomLogic kitchen::ROOM = {.doors = onMessage<_resolveDoor>};

AreaPlacement kitchen::sucklerPlacements[] = {
    {.entryId = 40, .x = 300, .z = 500, .yaw = 2048},
    {.entryId = 40, .x = -1000, .z = 700, .yaw = 1024},
    LAST_PLACEMENT,
};
AreaResource kitchen::sucklerResources[] = {
    {.entryId = 40, .fileNumber = 40, .taskTable = &gActor04000BloodSucklerTaskDesc},
    LAST_RESOURCE,
};
