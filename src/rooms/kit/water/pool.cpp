/*
 * Keeps a pool standing in a room through a task that claims the water's buffer on its first run
 * and draws the surfaces on later ones, except in the views of `hiddenIn`. Each run also copies
 * the height to `waterY`, which `waterWade` reads. `poolKeepHerOut` works apart from that task and
 * remembers her last place outside the surfaces from call to call.
 */
#include "rooms/kit/water/pool.h"

#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "shared/kit/creature.h"
#include "shared/moves/steering.h"
#include "shared/scene/room_child.h"

#include <algorithm>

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
    gGameSession->waterY = pool.height;
}
TaskDesc _gPoolTaskDesc = taskRow(TASK_PRIORITY_CREATURE, _poolTask);

VECTOR3 _herLastPlace; // beside the water

} // namespace

// The task holds just the address, so the pool has to outlive it.
void poolFill(const Pool& pool) {
    roomChildSpawn(_gPoolTaskDesc, &pool, 0);
}

void poolKeepHerOut(const Pool& pool) {
    // Down is positive: with the water at 1000 she is brought back once she is below 1500.
    constexpr s32 DEEP = 500;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player) {
        return;
    }
    GfxCoord& her = rootOf(player);
    const VECTOR3 place = placeOf(her.coord);
    const auto isHerWater = [&place](const WaterSurface& surface) {
        return place.vx > surface.x && place.vx < surface.x + surface.width && place.vz > surface.z &&
               place.vz < surface.z + surface.depth;
    };
    if (std::none_of(pool.surfaces.first, pool.surfaces.first + pool.surfaces.count, isHerWater)) {
        // Shallow water doesn't renew this place, so it still lies outside when she gets deep.
        _herLastPlace = place;
    } else if (place.vy > pool.height + DEEP) {
        placeAt(her.coord, _herLastPlace);
        her.composeStamp = 0;
    }
}
