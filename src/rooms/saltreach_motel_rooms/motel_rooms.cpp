#include "rooms/saltreach_motel_rooms/motel_rooms.h"

#include "actors/actors.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"

void motel_rooms::dropOtherKeys() {
    inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY);
    inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_LOBBY_KEY);
}

void motel_rooms::runQuietRoom(Task* task) {
    static constexpr RoomLogic ROOM = {.doors = onMessage<openDoors<resolveInSaltreach>>};
    roomRun(task, ROOM);
}

AreaPlacement motel_rooms::sucklersInRoom1[] = {
    suckler(700, 3300, 1024), suckler(-700, 2300, 512), {.entryId = AREA_ENTRY_END}};
AreaPlacement motel_rooms::sucklersInRoom2[] = {
    suckler(2900, 2700, 3072), suckler(1300, 2900, 2048), {.entryId = AREA_ENTRY_END}};
AreaResource motel_rooms::sucklerResources[] = {
    {.entryId = 12, .fileNumber = 12, .taskTable = &gActor101200BoneSucklerTaskDesc},
    {.entryId = AREA_ENTRY_END},
};
