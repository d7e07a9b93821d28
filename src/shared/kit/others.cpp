// Finds out whether another creature's record is still there.
#include "shared/kit/others.h"

#include "main/tasks/task.h"

#include <cstring>

namespace {

u16 _gLastMark;

/// A new record has none: both spare bytes are 0.
u16 _markOf(const Enemy* enemy) {
    u16 mark;
    static_assert(sizeof enemy->pad_5E == sizeof mark);
    std::memcpy(&mark, enemy->pad_5E, sizeof mark);
    return mark;
}

} // namespace

KeptCreature creatureKeep(Enemy* enemy) {
    if (!enemy) {
        return {};
    }
    if (!_markOf(enemy)) {
        _gLastMark += _gLastMark == UINT16_MAX ? 2 : 1; // never 0
        std::memcpy(enemy->pad_5E, &_gLastMark, sizeof _gLastMark);
    }
    return {enemy, enemy->task, _markOf(enemy)};
}

Enemy* creatureIfAlive(const KeptCreature& kept) {
    for (const Task* task = gTaskDefaultList.next; task && kept.enemy; task = task->node.next) {
        // A task that has ended stays on the list for some frames, without its release function.
        if (task == kept.task && task->release && enemyOf(task) == kept.enemy) {
            return _markOf(kept.enemy) == kept.mark ? kept.enemy : nullptr;
        }
    }
    return nullptr;
}
