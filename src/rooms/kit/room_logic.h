// The task of a room, which answers the engine while the room is played. A room tells what is its own:
//
//     s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply);
//     void _openHatch(Task*);
//
//     constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>, .start = _openHatch};
//
//     ROOM_LOGIC(cellarRoomTask, _gRoom); // outside of any namespace
#pragma once

#include "gameplay/areas/room.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"

struct RoomLogic {
    // What it answers, each as onMessage<> writes it; null answers 0, which refuses a door and a key item.
    TaskMessageHandler doors;             // ROOM_EVENT_MESSAGE_RESOLVE
    TaskMessageHandler action;            // DIRECTION_MESSAGE_ROOM_ACTION
    TaskMessageHandler command, keyItem;  // ROOM_MESSAGE_COMMAND, ROOM_MESSAGE_USE_KEY_ITEM
    TaskMessageHandler sound, actorEvent; // ROOM_MESSAGE_SOUND, ROOM_MESSAGE_ACTOR_EVENT
    const TaskMessageEntry* messages;     // in place of all these, for a room with messages of its own
    void (*start)(Task* room);            // once the room hears messages; null for none
    void (*update)(Task* room);           // in each later frame; null for none
};

void roomRun(Task* task, const RoomLogic& room);

/// The task itself, under the name by which the stage finds it.
#define ROOM_LOGIC(name, logic)                                                                              \
    void name(Task* task) {                                                                                  \
        roomRun(task, logic);                                                                                \
    }                                                                                                        \
    static_assert(true)
