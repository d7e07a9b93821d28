// Counts what creatures tell their room:
//
//     useRoomTask(roomThatCounts); // before startRoom()
//     gRoomReports = 0;
#pragma once

#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task.h"

inline s32 gRoomReports;

inline s32 roomCountReport() {
    return ++gRoomReports;
}
inline void roomThatCounts(Task* task) {
    // Static, because the task goes on using the table after this function has returned.
    static constexpr TaskMessageEntry MESSAGES[] = {{ROOM_MESSAGE_ACTOR_EVENT, onMessage<roomCountReport>},
                                                    {TASK_MESSAGE_TABLE_END, nullptr}};
    // Table and slot are set again at each call, which changes nothing; the count is left for the
    // test to reset.
    task->msgTable = MESSAGES;
    gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM);
}
