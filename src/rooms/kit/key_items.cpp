/*
 * Looks for the spot where a key item can be used, and starts the scene that follows. The HUD and
 * other events are held back only once the scene's task exists, so a failed spawn changes nothing.
 */
#include "rooms/kit/key_items.h"

#include "gameplay/collision/collision.h"
#include "main/tasks/session.h"
#include "shared/scene/room_child.h"

const WorldCollisionTrigger* keyItemSpot() {
    constexpr u8 KEY_ITEM = 255;
    const WorldCollisionTrigger* spot = gWorldCollisionActionTriggerListHead;
    while (spot &&
           !((spot->control & 0xFF) == DIRECTION_ACTION_ROOM && spot->parameter0 == KEY_ITEM && spot->hit)) {
        spot = spot->next;
    }
    return spot;
}

RoomKeyItemUse keyItemScene(TaskDesc& scene, s32 spawnArg1) {
    if (!roomChildSpawn(scene, spawnArg1, 0)) {
        return ROOM_KEY_ITEM_USE_REFUSED;
    }
    gGameSession->hideHud = gGameSession->eventState = 1;
    return ROOM_KEY_ITEM_USE_SHOW_USED_NOTICE;
}
