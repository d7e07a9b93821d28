// Finds out whether another creature's record is still there.
#include "shared/kit/others.h"

#include "main/tasks/task.h"

namespace {

u16 _gLastMark;

} // namespace

KeptCreature creatureKeep(Enemy* enemy) {
    if (!enemy) {
        return {};
    }
    if (!enemy->keptMark) {
        _gLastMark += _gLastMark == UINT16_MAX ? 2 : 1; // never 0
        enemy->keptMark = _gLastMark;
    }
    return {enemy, enemy->task, enemy->keptMark};
}

Enemy* creatureIfAlive(const KeptCreature& kept) {
    for (const Task* task = gTaskDefaultList.next; task && kept.enemy; task = task->node.next) {
        // A task that has ended stays on the list for some frames, without its release function.
        if (task == kept.task && task->release && enemyOf(task) == kept.enemy) {
            return kept.enemy->keptMark == kept.mark ? kept.enemy : nullptr;
        }
    }
    return nullptr;
}
