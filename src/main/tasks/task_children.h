// Finds a task among the children of another one. Who keeps an address instead writes into freed memory when
// the child has ended by itself.
#pragma once

#include "main/tasks/task_types.h"

/// The first that runs this function; null when there is none.
inline Task* taskChild(const Task* parent, TaskFunc function) {
    Task* child = parent ? parent->firstChild : nullptr;
    while (child && child->callback != function) {
        child = child->nextSibling == parent->firstChild ? nullptr : child->nextSibling;
    }
    return child;
}
