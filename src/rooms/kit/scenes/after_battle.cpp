/*
 * Waits in a child task of the room until a battle has begun and ended, then starts the scene from
 * the caller's record. A separate check tells whether a placed foe is beaten.
 */
#include "rooms/kit/scenes/after_battle.h"

#include "gameplay/combat/combat.h"
#include "gameplay/scenes/scene.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task_rows.h"
#include "shared/scene/room_child.h"

namespace {

enum BattleState : s32 { BATTLE_IS_AWAITED, BATTLE_RUNS, BATTLE_IS_OVER };

void _afterBattleTask(Task* task) {
    const AfterBattle& battle = *static_cast<const AfterBattle*>(task->spawnArg1.pointer);
    switch (task->state) {
    case BATTLE_IS_AWAITED:
        if (sceneIsBattleActive()) {
            // Set as soon as the battle is seen to run, so the flags are there before it ends.
            gGameSession->flowFlags |= battle.flowFlags;
            task->state = BATTLE_RUNS;
        }
        break;
    case BATTLE_RUNS:
        if (!sceneIsBattleActive()) {
            task->state = BATTLE_IS_OVER;
        }
        break;
    case BATTLE_IS_OVER:
        if (gGameSession->battleResetPending) {
            // The task goes first, so the scene begins once. `battle` refers to the caller's
            // record, not to the task, and can still be used after the kill.
            taskKill(task);
            battle.scene();
        }
        break;
    }
}
TaskDesc _gAfterBattleTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _afterBattleTask);

} // namespace

void afterBattle(const AfterBattle& battle) {
    roomChildSpawn(_gAfterBattleTaskDesc, &battle, 0);
}

bool isFoeBeaten(s32 placement) {
    // False as well when nobody is found at the placement: a foe has to be there and answer 0.
    Task* const foe = sceneFindPlacedActor(placement);
    return foe && !taskMessageDispatch(foe, ACTOR_MESSAGE_IS_PRESENT, 0, 0);
}
