// What task.cpp and task_lists.cpp share: membership of a run list, and the walks in progress.
#pragma once

#include "main/tasks/task_types.h"

/// One running walk. A callback may free any task, so every walk's place is kept where taskKill() can mend
/// it.
struct TaskDispatchFrame {
    TaskDispatchFrame* previous; // the walk around this one
    Task* cursor;                // whose callback runs; null once that task is freed
    Task* successor;             // next in turn when the cursor is gone
};

namespace task {

/// Behind the last task of the same or a lower priority.
void link(Task* task, TaskNode* listHead);
/// Unlinks a task whose body is gone, mends the running walks and gives its memory back.
void discard(Task* task);
/// Calls the task's release function, if it still has one.
void releaseOwned(Task* task);
/// Nobody names the task as parent afterwards.
void orphanFollowers(Task* parent);

} // namespace task
