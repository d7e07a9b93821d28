// The task of a room, which answers the engine while the room is played. A room tells what is its own:
//
//     constexpr RoomLogic _gCellarRoom = {.messages = _gCellarRoomMessages, .start = _cellarOpenHatch};
//
//     void cellarRoomTask(Task* task) {
//         roomRun(task, _gCellarRoom);
//     }
#pragma once

#include "gameplay/areas/room.h"
#include "main/tasks/task_rows.h"
#include "shared/actor/on_message.h"

struct RoomLogic {
    const TaskMessageEntry* messages; // one without a row is answered 0, which refuses a door and a key item
    void (*start)(Task* room);        // once the room hears messages; null for none
    void (*update)(Task* room);       // in each later frame; null for none
};

void roomRun(Task* task, const RoomLogic& room);

/// She lives and isn't choosing a power, no menu is open or asked for, no movie plays: a scene may begin.
bool roomIsQuiet();
