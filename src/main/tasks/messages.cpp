// Messages: a call by number that runs the receiver's own handler at once.
#include "main/tasks/messages.h"

s32 taskMessageDispatch(Task* receiver, s32 messageId, TaskMessageWord firstArg, TaskMessageWord secondArg) {
    if (!receiver || !receiver->msgTable) {
        return 0;
    }
    for (const TaskMessageEntry* entry = receiver->msgTable; entry->messageId != TASK_MESSAGE_TABLE_END;
         entry++) {
        if (entry->messageId == messageId) {
            return entry->handler(receiver, messageId, firstArg, secondArg);
        }
    }
    return 0;
}
