/*
 * Turns a projectile once and then moves it frame by frame. flyShot() needs a task whose
 * makeShotBody() has succeeded.
 */
#include "cy/shared/shot_flight.h"

#include "cy/shared/power_cast.h"
#include "cy/shared/shot_body.h"
#include "gameplay/effects/effect_motion.h"
#include "main/models/model_object.h"
#include "main/tasks/task.h"

void aimShotAhead(Task* task) {
    if (const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        gfxCopyRotationWords(&modelObjectFrameOf(player)->coord, &effectCoordOf(task)->coord);
        effectRecompose(effectCoordOf(task));
    }
}

u16 flyShot(Task* task, const SVECTOR& step) {
    GfxCoord* const frame = effectCoordOf(task);
    // Before watchWalls() a shot passes through walls. A blocked one stays where it is, and its
    // contact isn't taken.
    if (shotBodyOf(task)->wall.flags & WORLD_COLLISION_BODY_LINKED && effectIsBlocked(frame, step, nullptr)) {
        return WORLD_COLLISION_KIND_GRID;
    }
    effectMoveBy(frame, step);
    return takeShotContact(task);
}
