// A hand, or what it holds: a model that hangs from another one and is seen whenever that is.
#include "main/models/tmd.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"

TaskRoutine modelObjectChildTask;

namespace {

enum ChildState : s32 { CHILD_BEGINS, CHILD_FOLLOWS, CHILD_ENDS, CHILD_GONE };

} // namespace

void modelObjectChildTask(Task* task) {
    TmdObject& model = *task->extra.tmd;
    switch (task->state) {
    case CHILD_BEGINS:
        if (model.coords[0].param.clearFlags) {
            model.flags = 0;
        }
        model.coords[0].composeStamp = 0;
        task->state = CHILD_FOLLOWS;
        break;
    case CHILD_FOLLOWS:
        if (task->parent && task->parent->bodyKind == TASK_BODY_MODEL) {
            model.flags = task->parent->extra.tmd->flags;
        }
        model.coords[0].composeStamp = 0;
        break;
    case CHILD_ENDS:
        task->state = CHILD_GONE;
        break;
    case CHILD_GONE:
        taskKill(task);
        break;
    }
}
