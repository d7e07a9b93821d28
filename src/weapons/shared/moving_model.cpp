/*
 * Ties a moving weapon model to the heroine: its task copies her lighting, her attack writes
 * orders into its spawn argument, and the model can ask whether that attack still runs.
 */
#include "weapons/shared/moving_model.h"

#include "gameplay/heroine/player_actor.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"

TaskRoutine modelObjectChildTask;

bool followHeroine(Task* task) {
    constexpr s32 FOLLOWS = 1;
    // Runs first, so that the test sees the state it leaves. Without a player task the old
    // lighting stays.
    modelObjectChildTask(task);
    if (task->state != FOLLOWS) {
        return false;
    }
    if (const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        task->extra.tmd->lightMtx = player->extra.tmd->lightMtx;
        task->extra.tmd->colorMtx = player->extra.tmd->colorMtx;
    }
    return true;
}

void askWeaponModel(const GameActor& actor, s32 request) {
    if (actor.equipmentTasks[1]) {
        actor.equipmentTasks[1]->spawnArg1 = request;
    }
}

bool isHeroineAttacking() {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    return player && player->work && gameActorOf(player)->mode == GAME_ACTOR_MODE_NORMAL &&
           gameActorOf(player)->state == PLAYER_ACTOR_NORMAL_ATTACK_STATE;
}
