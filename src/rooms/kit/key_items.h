// Key items that do something in a room. She chooses one in the menu, and the room answers before the menu
// closes; what happens then is a scene:
//
//     s32 _useKeyItem(s32 item) {
//         if (item != ITEM_WRENCH || !keyItemSpot()) {
//             return ROOM_KEY_ITEM_USE_REFUSED;
//         }
//         gameFlagSetNibble(FLAG_WHEEL, WHEEL_TURNED);
//         return keyItemScene(_gWheelTaskDesc);
//     }
//
//     constexpr RoomLogic _gRoom = {.keyItem = onMessage<_useKeyItem>};
#pragma once

#include "gameplay/areas/room.h"

struct TaskDesc;
struct WorldCollisionTrigger;

/// The spot on the floor where she stands and a key item can be used, or null. Rooms with several tell them
/// apart by `parameter1`.
const WorldCollisionTrigger* keyItemSpot();

/// Spawns the scene's task, whose first frame comes when the menu has closed. Until then there is no HUD, and
/// nothing else can begin: the scene ends that with eventState 0 and hideHud 0, as scripts do by themselves.
RoomKeyItemUse keyItemScene(TaskDesc& scene, s32 spawnArg1 = 0);
