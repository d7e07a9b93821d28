// Pairs the task of a creature, character or prop with the record that the rest of the game knows it by.
#include "gameplay/scenes/enemy.h"

#include "main/memory/mem.h"
#include "main/tasks/task.h"

#include <cstdio>

namespace {

constexpr s32 TEARDOWN_FRAMES = 120;

// The node lies inside the record, so it has to leave the target list before the memory goes.
void _freeEnemy(Enemy* enemy) {
    worldTargetUnlinkNode(&enemy->node);
    memFree(enemy);
}

/// Whether a teardown task has the record now.
bool _isHandedOver(const Enemy* enemy) {
    // Both tasks point to the same record through spawnArg2; if a teardown task is found, freeing
    // is left to it.
    for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
        if (task->callback == enemyTeardownDelayTask && enemyOf(task) == enemy) {
            return true;
        }
    }
    return false;
}

/// However the task ends, its record ends with it.
void _releaseEnemy(Task* task) {
    if (!_isHandedOver(enemyOf(task))) {
        _freeEnemy(enemyOf(task));
    }
}

// Frees without asking who has the record: the search would look for a teardown task, which is
// what this one is.
void _releaseTornDown(Task* task) {
    _freeEnemy(enemyOf(task));
}

} // namespace

Enemy* enemyAttachRecord(Task* task, Enemy* parent) {
    auto* const enemy = static_cast<Enemy*>(memCalloc(sizeof(Enemy), false));
    if (!enemy) {
        // The task can't go on without a record, so it goes too and the caller has nothing to
        // clean up.
        std::puts("new_enemy ---> NULL");
        taskKill(task);
        return nullptr;
    }
    task->exitCallback = enemyTaskExit;
    task->release = _releaseEnemy;
    task->spawnArg2 = enemy;
    enemy->task = task;
    enemy->coord = &gGfxViewCoord;
    taskReparent(parent ? parent->task : gameGetTaskSlot(GAME_TASK_SLOT_SCENE), task);
    return enemy;
}

Enemy* enemySpawnFromTable(TaskDesc* table, s32 taskIndex, s32 spawnArg, Enemy* parent) {
    Task* const task = taskSpawnFromTable(table, taskIndex, spawnArg, nullptr);
    return task ? enemyAttachRecord(task, parent) : nullptr;
}

void enemyDestroy(Enemy*, Task* task) {
    taskKill(task);
}

void enemyTaskExit(Task* task) {
    taskKill(task);
}

enum TeardownState : s32 { TEARDOWN_BEGIN, TEARDOWN_WAIT, TEARDOWN_END };

void enemyTeardownDelayTask(Task* task) {
    Enemy* const enemy = enemyOf(task);
    if (task->state == TEARDOWN_BEGIN) {
        enemy->waitTicks = TEARDOWN_FRAMES;
        // From here on this task owns the record, even if it is ended before the wait is over.
        task->release = _releaseTornDown;
        task->state = TEARDOWN_WAIT;
    } else if (task->state == TEARDOWN_WAIT) {
        // One call sets up, 120 count down and the next one kills the task: 122 in all.
        if (--enemy->waitTicks == 0) {
            task->state = TEARDOWN_END;
        }
    } else {
        taskKill(task);
    }
}
