// A task's life: spawned from a descriptor, owned by a parent, ended together with its children.
#include "main/tasks/task.h"

#include "main/frame/display.h"
#include "main/memory/mem.h"
#include "main/models/model_object.h"
#include "main/tasks/session.h"
#include "main/tasks/task_walk.h"

#include <cstdio>

bool gTaskDeferModelBufferAllocation;

namespace {

constexpr s32 TASK_SPAWN_DEFER_MODEL_BUFFER = 2;
/// The ordering tables of two more frames may still link a killed model's primitives.
constexpr s16 TASK_MODEL_RELEASE_DELAY_TICKS = 2;

/// Gives the task the body that its descriptor asks for. False when there is none to be had.
bool _taskAttachBody(Task* task, const TaskDesc* desc) {
    // Only the low byte names the kind of body, and the same byte becomes the task's bodyKind.
    switch (desc->header.fields.flags & 0xFF) {
    case TASK_BODY_NONE:
        return true;
    case TASK_BODY_MODEL: {
        const s32 bufferFlags = (desc->header.fields.flags & TASK_DESC_SKIP_AUTO_MODEL_BUFFER ? 1 : 0) |
                                (gTaskDeferModelBufferAllocation ? TASK_SPAWN_DEFER_MODEL_BUFFER : 0);
        // A row may name a model of a module that is not there.
        task->extra.tmd = desc->data.model
                              ? modelObjectAttachTmdWithBufferFlags(task, desc->data.model, bufferFlags)
                              : nullptr;
        return task->extra.tmd;
    }
    case TASK_BODY_COORD:
        task->extra.coordBody = modelObjectAttachCoordBody(task);
        return task->extra.coordBody;
    default:
        return false;
    }
}

// Unlinks the body before freeing it, so that its list never leads into freed memory.
// TASK_BODY_RELEASED then tells the walk that the task may be discarded, and makes a second call
// free nothing.
void _taskFreeBody(Task* task) {
    if (task->bodyKind == TASK_BODY_MODEL) {
        modelObjectUnlinkTmd(&task->extra.tmd->link);
        modelObjectFreeTmd(task->extra.tmd);
    } else if (task->bodyKind == TASK_BODY_COORD) {
        modelObjectUnlinkCoordBody(&task->extra.coordBody->link);
        modelObjectFreeCoordBody(task->extra.coordBody);
    }
    task->bodyKind = TASK_BODY_RELEASED;
    task->extra.allocation = nullptr;
}

void _taskLeaveFollowers(Task* task) {
    // Going by the address of each link treats the head like any other place. A task that is a
    // child, not a follower, is simply not found.
    for (Task** link = &task->parent->firstFollower; *link; link = &(*link)->nextFollower) {
        if (*link == task) {
            *link = task->nextFollower;
            break;
        }
    }
    task->nextFollower = nullptr;
}

// Children form a ring with links in one direction, so the predecessor has to be searched for.
// With a, b, c and a leaving, the search stops at c, c then leads to b, and b becomes the first
// child. The parent must have a child.
void _taskLeaveRing(Task* task) {
    Task* const first = task->parent->firstChild;
    Task* member = first;
    while (member->nextSibling != task) {
        member = member->nextSibling;
        // Once round without a hit: the task is a follower of a parent that also has children.
        if (member == first) {
            return;
        }
    }
    member->nextSibling = task->nextSibling;
    if (first == task) {
        // An only child is its own predecessor, so the ring is empty afterwards.
        task->parent->firstChild = member == task ? nullptr : task->nextSibling;
    }
}

} // namespace

// The body comes before everything else, so that a failure has only the bare record to give back.
// A descriptor without a handler is reported but still spawned; taskExecDefaultList() retires such
// a task, while taskExecList() passes over it.
Task* _taskSpawnFromDesc(TaskDesc* desc, TaskSpawnArg spawnArg1, TaskSpawnArg spawnArg2, TaskNode* listHead) {
    Task* task = static_cast<Task*>(memCalloc(sizeof(Task), false));
    if (!task) {
        return nullptr;
    }
    if (!_taskAttachBody(task, desc)) {
        memFree(task);
        return nullptr;
    }
    if (!desc->callback) {
        std::fprintf(stderr, "task descriptor %p has no handler (flags=0x%x)\n", static_cast<void*>(desc),
                     desc->header.fields.flags);
    }
    // A task outside any family is a ring of one.
    task->nextSibling = task;
    task->callback = desc->callback;
    task->exitCallback = taskKill;
    task->bodyKind = static_cast<u8>(desc->header.fields.flags);
    task->priority = static_cast<u8>(desc->header.fields.priority);
    task->spawnArg1 = spawnArg1;
    task->spawnArg2 = spawnArg2;
    // Comes after the priority is set, because the place in the list is found by it.
    task::link(task, listHead);
    return task;
}

Task* taskSpawn(s32 bank, TaskSpawnArg selector, TaskSpawnArg spawnArg1, TaskSpawnArg spawnArg2) {
    if (bank >= TASK_DESCRIPTOR_BANK_COUNT) {
        std::fprintf(stderr, "task bank %d does not exist (selector %u)\n", bank, selector.unsignedValue);
        return nullptr;
    }
    TaskDesc* desc = static_cast<TaskDesc*>(selector.pointer);
    if (bank >= 0) {
        // The top bit is no part of the row: 0x80000003 means row 3.
        const u32 row = selector.unsignedValue & 0x7FFFFFFF;
        desc = taskGetDesc(bank, row);
        // Only a report: the spawn goes on, whereas taskSpawnFromTable() refuses such a row.
        if (!desc->callback) {
            std::fprintf(stderr, "task spawn with no handler: bank=%d selector=%d desc=%p\n", bank, row,
                         static_cast<void*>(desc));
        }
    }
    return _taskSpawnFromDesc(desc, spawnArg1, spawnArg2, taskGetActiveList());
}

Task* taskSpawnFromTable(TaskDesc* table, s32 index, TaskSpawnArg spawnArg1, TaskSpawnArg spawnArg2) {
    TaskDesc* desc = taskGetDescAt(table, index);
    if (!desc->callback) {
        std::fprintf(stderr, "task table %p index %d has no handler\n", static_cast<void*>(table), index);
        return nullptr;
    }
    return _taskSpawnFromDesc(desc, spawnArg1, spawnArg2, taskGetActiveList());
}

Task* taskSpawnOnDefaultList(s32 bank, TaskSpawnArg selector, TaskSpawnArg spawnArg1,
                             TaskSpawnArg spawnArg2) {
    // taskSpawn() links into the active list, so that list is switched for the call and put back
    // afterwards, even when the spawn fails.
    TaskNode* const active = taskGetActiveList();
    taskSetActiveList(&gTaskDefaultList);
    Task* task = taskSpawn(bank, selector, spawnArg1, spawnArg2);
    taskSetActiveList(active);
    return task;
}

Task* taskSpawnFromTableOnDefaultList(TaskDesc* table, s32 index, TaskSpawnArg spawnArg1,
                                      TaskSpawnArg spawnArg2) {
    TaskNode* const active = taskGetActiveList();
    taskSetActiveList(&gTaskDefaultList);
    Task* task = taskSpawnFromTable(table, index, spawnArg1, spawnArg2);
    taskSetActiveList(active);
    return task;
}

TaskDesc* taskGetDesc(u32 bank, u32 index) {
    return &gTaskDescBanks[bank][index];
}
TaskDesc* taskGetDescAt(TaskDesc* table, u32 index) {
    return &table[index];
}

// The parent pointer alone doesn't tell a child from a follower, so both lists are searched. The
// task ends as a ring of one without a parent, ready to join another.
void taskDetachFromParent(Task* task) {
    if (task->parent) {
        _taskLeaveFollowers(task);
        if (task->parent->firstChild) {
            _taskLeaveRing(task);
        }
    }
    task->parent = nullptr;
    task->nextSibling = task;
}

// Appends at the end of the ring, which makes taskCallChildExits() end the children in the order
// they joined. The new parent must not be null; taskSetParentReference() accepts null and then
// only detaches.
void taskReparent(Task* newParent, Task* task) {
    taskDetachFromParent(task);
    task->parent = newParent;
    if (!newParent->firstChild) {
        newParent->firstChild = task;
        return;
    }
    Task* last = newParent->firstChild;
    while (last->nextSibling != newParent->firstChild) {
        last = last->nextSibling;
    }
    last->nextSibling = task;
    task->nextSibling = newParent->firstChild;
}

void taskSetParentReference(Task* task, Task* parent) {
    taskDetachFromParent(task);
    task->parent = parent;
    if (parent) {
        task->nextFollower = parent->firstFollower;
        parent->firstFollower = task;
    }
}

// Clears each follower's parent, so that none keeps a pointer to a task whose memory is about to
// go.
void task::orphanFollowers(Task* parent) {
    while (Task* follower = parent->firstFollower) {
        parent->firstFollower = follower->nextFollower;
        follower->nextFollower = nullptr;
        follower->parent = nullptr;
    }
}

void taskCallExit(Task* task) {
    task->exitCallback(task);
}

void taskCallChildExits(Task* parentTask) {
    while (Task* child = parentTask->firstChild) {
        // Detached before its exit runs, so the loop gets on even if the exit callback does
        // nothing or leaves the child alive.
        taskDetachFromParent(child);
        taskCallExit(child);
    }
}

void task::releaseOwned(Task* task) {
    if (const TaskFunc release = task->release) {
        // Cleared before the call: taskKill() and task::discard() both come through here, and the
        // function must run once even if it ends the task itself.
        task->release = nullptr;
        release(task);
    }
}

// Ends the children and lets go of the followers while the task is still whole, then frees its
// work and body. The record itself stays in its list until the walk discards it, unless
// immediateTaskFree asks for that at once.
void taskKill(Task* task) {
    // Whoever ends itself still finishes its turn, on records that are gone now.
    const MemParkFreed parksFreed;
    task::releaseOwned(task);
    taskCallChildExits(task);
    task::orphanFollowers(task);
    taskDetachFromParent(task);
    memFree(task->work);
    task->work = nullptr;

    if (gDisplayState.immediateTaskFree) {
        _taskFreeBody(task);
        // Also mends the walks in progress that were to go on from this task.
        task::discard(task);
        return;
    }
    // A model killed before is already counting down; going on would start its delay again.
    if (task->callback == taskCountdownCallback) {
        return;
    }
    // The walk frees the task when it comes to it.
    task->exitCallback = taskNoopCallback;
    if (task->bodyKind == TASK_BODY_MODEL) {
        // Hidden at once, but its memory must outlast the frames that may still link its
        // primitives.
        task->extra.tmd->flags |= TMD_HIDDEN;
        task->killCountdown = TASK_MODEL_RELEASE_DELAY_TICKS;
        task->callback = taskCountdownCallback;
        task->state = 0;
    } else {
        _taskFreeBody(task);
        task->killCountdown = 0;
        task->callback = taskNoopCallback;
    }
}

void taskCountdownCallback(Task* task) {
    // From 2, the first call leaves 1 and the second reaches 0 and frees the body. The walk then
    // sees TASK_BODY_RELEASED and discards the task right after this call.
    if (--task->killCountdown == 0) {
        _taskFreeBody(task);
    }
}

void taskNoopCallback(Task*) {}

// The children end now, but the task itself stays in its list with an idle callback, holding the
// result until its owner calls taskPollKill().
void taskRequestKill(Task* task, s32 result) {
    task->status = TASK_STATUS_STOP_REQUESTED;
    task->extraState.value = result;
    task->callback = taskNoopCallback;
    taskCallChildExits(task);
}

bool taskPollKill(Task* task, s32* resultOut) {
    if (task->status != TASK_STATUS_STOP_REQUESTED) {
        return false;
    }
    // Read before the exit, which may free the task. Without a stop request resultOut is left as
    // it was.
    if (resultOut) {
        *resultOut = task->extraState.value;
    }
    taskCallExit(task);
    return true;
}

void gameSetTaskSlot(Task* task, s32 slot) {
    // The slot must be from 0 to 15.
    gGameSession->ptrSlots[slot] = task;
}
Task* gameGetTaskSlot(s32 slot) {
    return gGameSession->ptrSlots[slot];
}

// Only forgets the tasks; none of them is ended.
void gameClearTaskSlots() {
    for (Task*& slot : gGameSession->ptrSlots) {
        slot = nullptr;
    }
}
