// Messages between tasks: a receiver answers the ids that its table lists. Their names are in message_ids.h.
#pragma once

#include "main/tasks/task_types.h"

/// As wide as a pointer, so that an argument can carry one.
using TaskMessageWord = s64;
using TaskMessageHandler = s32 (*)(Task* receiver, s32 messageId, TaskMessageWord firstArg,
                                   TaskMessageWord secondArg);

constexpr s32 TASK_MESSAGE_TABLE_END = 0x7FFFFFFF;

struct TaskMessageEntry {
    s32 messageId;
    TaskMessageHandler handler;
};

/// The handler's result, or 0 when nobody answers: no receiver, no table, no row.
s32 taskMessageDispatch(Task* receiver, s32 messageId, TaskMessageWord firstArg, TaskMessageWord secondArg);

inline TaskMessageWord taskMessageWord(const void* pointer) {
    return reinterpret_cast<TaskMessageWord>(pointer);
}
