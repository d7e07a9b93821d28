/*
 * Holds the door logic and the two placements that the kitchen shares between day and night; its
 * one gated door leads to the water tower.
 */
#include "rooms/saltreach_kitchen/kitchen.h"

#include "actors/beasts.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/who_is_there.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

/// From within it needs no key.
constexpr GatedDoor _gDoors[] = {{.area = area::SaltreachWaterTower,
                                  .openFlag = GAME_FLAG_KITCHEN_WATER_TOWER_DOOR_UNLOCKED,
                                  .caption = 3,
                                  .lockedCaption = 3,
                                  .sounds = {0x52130001, 0x52130004}}};

} // namespace

constexpr RoomLogic kitchen::ROOM = {.doors = onMessage<openDoors<resolveInSaltreach, _gDoors>>};

// The header declares this list without a length, so LAST_PLACEMENT has to remain its last row.
AreaPlacement kitchen::sucklerPlacements[] = {
    {.entryId = 40, .x = 300, .z = 500, .yaw = 2048},
    {.entryId = 40, .x = -1000, .z = 700, .yaw = 1024},
    LAST_PLACEMENT,
};
