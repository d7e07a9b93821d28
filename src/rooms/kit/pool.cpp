/*
 * Runs a pool as a child task of the room: the first turn sets the water up, later ones draw it
 * unless the view is one it is hidden in.
 */
#include "rooms/kit/pool.h"

#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/room_child.h"

namespace {

enum PoolState : s32 { POOL_BEGINS, POOL_ROLLS };

void _poolTask(Task* task) {
    const Pool& pool = *static_cast<const Pool*>(task->spawnArg1.pointer);
    if (task->state == POOL_BEGINS) {
        waterBegin();
        task->state = POOL_ROLLS;
    } else if (!pool.hiddenIn || !isViewIn(pool.hiddenIn)) {
        waterDraw(pool.surfaces.first, pool.surfaces.count, pool.look, pool.height, gDisplayState.animFrame);
    }
    // Set in each turn, even while the pool is hidden.
    gGameSession->waterY = pool.height;
}
TaskDesc _gPoolTaskDesc = taskRow(TASK_PRIORITY_CREATURE, _poolTask);

} // namespace

// The task keeps the address, so `pool` must outlive it.
void poolFill(const Pool& pool) {
    roomChildSpawn(_gPoolTaskDesc, &pool, 0);
}
