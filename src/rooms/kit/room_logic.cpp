/*
 * Turns a room's constant table into a running task. roomRun() keeps the table in _gRoom, and the
 * shared message table reaches its handlers through _ask(), so one room is served at a time.
 */
#include "rooms/kit/room_logic.h"

#include "main/tasks/task.h"

enum RoomTaskState : s32 { ROOM_TASK_START, ROOM_TASK_UPDATE, ROOM_TASK_END };

namespace {

const RoomLogic* _gRoom; // the one that runs

template <TaskMessageHandler RoomLogic::*ANSWER>
s32 _ask(Task* room, s32 messageId, TaskMessageWord firstArg, TaskMessageWord secondArg) {
    // The member is a template argument, which gives each message its own plain function; a room
    // without that handler answers 0.
    return _gRoom->*ANSWER ? (_gRoom->*ANSWER)(room, messageId, firstArg, secondArg) : 0;
}
constexpr TaskMessageEntry _gMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, _ask<&RoomLogic::doors>},
    {DIRECTION_MESSAGE_ROOM_ACTION, _ask<&RoomLogic::action>},
    {ROOM_MESSAGE_COMMAND, _ask<&RoomLogic::command>},
    {ROOM_MESSAGE_USE_KEY_ITEM, _ask<&RoomLogic::keyItem>},
    {ROOM_MESSAGE_SOUND, _ask<&RoomLogic::sound>},
    {ROOM_MESSAGE_ACTOR_EVENT, _ask<&RoomLogic::actorEvent>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

} // namespace

void roomRun(Task* task, const RoomLogic& room) {
    switch (task->state) {
    case ROOM_TASK_START:
        // Table, messages and slot are set before start(), which may therefore cause messages to
        // the room. The first update() comes a frame later.
        _gRoom = &room;
        task->msgTable = room.messages ? room.messages : _gMessages;
        gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM);
        if (room.start) {
            room.start(task);
        }
        task->state++;
        break;
    case ROOM_TASK_UPDATE:
        if (room.update) {
            room.update(task);
        }
        break;
    case ROOM_TASK_END:
        taskKill(task);
        break;
    }
}
