#include "rooms/saltreach_motel_rooms/motel_rooms.h"

#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"

s32 motel_rooms::resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInSaltreach(request, reply);
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

void motel_rooms::dropOtherKeys() {
    inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY);
    inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_LOBBY_KEY);
}

void motel_rooms::runQuietRoom(Task* task) {
    static constexpr TaskMessageEntry MESSAGES[] = {{ROOM_EVENT_MESSAGE_RESOLVE, onMessage<resolveDoor>},
                                                    {TASK_MESSAGE_TABLE_END, nullptr}};
    static constexpr RoomLogic ROOM = {.messages = MESSAGES};
    roomRun(task, ROOM);
}
