// Run lists: tasks in order of priority, and walks that go on rightly whatever a callback spawns or frees.
#include "main/frame/display.h"
#include "main/memory/mem.h"
#include "main/tasks/task.h"
#include "main/tasks/task_walk.h"

#include <cstdio>

TaskNode gTaskDefaultList = {nullptr, &gTaskDefaultList};
TaskNode gDisplayTaskList = {nullptr, &gDisplayTaskList};
TaskFunc gHostCurrentTaskCallback;

namespace {

TaskNode* _gTaskActiveList = &gTaskDefaultList;
TaskDispatchFrame* _gTaskDispatchFrame;

void _taskUnlink(Task* task) {
    // A list may have been emptied with its tasks still alive: then it must not get them back.
    TaskNode*& successorLink = task->node.next ? task->node.next->node.prev : task->list->prev;
    if (successorLink == &task->node) {
        successorLink = task->node.prev;
    }
    if (task->node.prev->next == task) {
        task->node.prev->next = task->node.next;
    }
}

/// Calls `call` for each task. What is spawned behind the running task still has its turn in this walk.
template <typename Call> void _taskWalk(TaskNode* listHead, Call call) {
    _gTaskActiveList = listHead;
    Task* task = listHead->next;
    while (task) {
        TaskDispatchFrame frame = {_gTaskDispatchFrame, task, task->node.next};
        _gTaskDispatchFrame = &frame;
        call(task);
        _gTaskDispatchFrame = frame.previous;

        if (gDisplayState.stopTaskWalk == TASK_WALK_STOP_REQUESTED) {
            gDisplayState.stopTaskWalk = 0;
            return;
        }
        task = frame.cursor ? frame.cursor->node.next : frame.successor;
        if (frame.cursor && frame.cursor->bodyKind == TASK_BODY_RELEASED) {
            task::discard(frame.cursor);
        }
    }
}

void _taskRun(Task* task) {
    gHostCurrentTaskCallback = task->callback;
    task->callback(task);
}

} // namespace

void task::link(Task* task, TaskNode* listHead) {
    // Most newcomers belong near the end.
    TaskNode* before = listHead->prev;
    while (before != listHead && reinterpret_cast<Task*>(before)->priority > task->priority) {
        before = before->prev;
    }
    task->list = listHead;
    task->node.prev = before;
    task->node.next = before->next;
    (before->next ? before->next->node.prev : listHead->prev) = &task->node;
    before->next = task;
}

void task::discard(Task* task) {
    releaseOwned(task);
    // Latecomers: whoever joined the task after its end.
    orphanFollowers(task);
    while (task->firstChild) {
        taskDetachFromParent(task->firstChild);
    }
    _taskUnlink(task);
    for (TaskDispatchFrame* frame = _gTaskDispatchFrame; frame; frame = frame->previous) {
        if (frame->cursor == task) {
            frame->cursor = nullptr;
            frame->successor = task->node.next;
        } else if (frame->successor == task) {
            frame->successor = task->node.next;
        }
    }
    memFree(task);
}

void taskInitList(TaskNode* listHead) {
    listHead->next = nullptr;
    listHead->prev = listHead;
    _gTaskActiveList = listHead;
}

void taskResetList(TaskNode* listHead) {
    while (Task* task = listHead->next) {
        _taskUnlink(task);
        // A walk in progress ends with the task that runs.
        task->node = {nullptr, listHead};
        for (TaskDispatchFrame* frame = _gTaskDispatchFrame; frame; frame = frame->previous) {
            frame->successor = frame->successor == task ? nullptr : frame->successor;
        }
        task::releaseOwned(task);
    }
    taskInitList(listHead);
}

void taskResetDefaultList() {
    // What was asked for in this frame, a view or a menu, must not open any more.
    taskResetList(&gDisplayTaskList);
    gDisplayState.displayOwner = 0;
    gDisplayState.pendingMode = 0;
    taskResetList(&gTaskDefaultList);
}
TaskNode* taskGetActiveList() {
    return _gTaskActiveList;
}
void taskSetActiveList(TaskNode* listHead) {
    _gTaskActiveList = listHead;
}

void taskExecDefaultList(TaskNode*) {
    _taskWalk(&gTaskDefaultList, [](Task* task) {
        if (!task->callback) {
            std::fprintf(stderr, "task %p has no callback; retiring it\n", static_cast<void*>(task));
            task->callback = taskKill;
        }
        _taskRun(task);
    });
}

void taskExecList(TaskNode* listHead) {
    _taskWalk(listHead, [](Task* task) {
        if (task->callback) {
            _taskRun(task);
        }
    });
}

void taskExecListForPriority(TaskNode* listHead, s32 priority) {
    TaskNode* const active = _gTaskActiveList;
    _taskWalk(listHead, [priority](Task* task) {
        if (task->priority == priority && task->callback) {
            _taskRun(task);
        }
    });
    _gTaskActiveList = active;
}

void taskCallExitForPriority(TaskNode* listHead, s32 priority) {
    TaskNode* const active = _gTaskActiveList;
    _taskWalk(listHead, [priority](Task* task) {
        if (task->priority == priority) {
            taskCallExit(task);
        }
    });
    _gTaskActiveList = active;
}
