/*
 * Holds what the guest rooms share by day and by night: the clearing of two key bits, and the
 * sucklers of rooms 1 and 2, whose lists end in a LAST_ row because the header declares them
 * without a size.
 */
#include "rooms/saltreach_motel_rooms/motel_rooms.h"

#include "actors/beasts.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"

void motel_rooms::dropOtherKeys() {
    inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY);
    inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_LOBBY_KEY);
}

AreaPlacement motel_rooms::sucklersInRoom1[] = {suckler(700, 3300, 1024), suckler(-700, 2300, 512),
                                                LAST_PLACEMENT};
AreaPlacement motel_rooms::sucklersInRoom2[] = {suckler(2900, 2700, 3072), suckler(1300, 2900, 2048),
                                                LAST_PLACEMENT};
// One row is enough, because suckler() gives every placement entryId 12.
AreaResource motel_rooms::sucklerResources[] = {
    {.entryId = 12, .fileNumber = 12, .taskTable = &gActor101200BoneSucklerTaskDesc},
    LAST_RESOURCE,
};
