#include "rooms/saltreach_kitchen/kitchen.h"

#include "main/memory/places.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"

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

constexpr TaskMessageEntry _gMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_resolveDoor>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

} // namespace

constexpr RoomLogic kitchen::ROOM = {.messages = _gMessages};
