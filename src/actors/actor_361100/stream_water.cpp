// The stream at the bottom of the pod shaft.
#include "actors/actors.h"
#include "gameplay/combat/combat.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/refraction.h"

namespace {

constexpr Refraction _gStream = {.firstRow = 80, .planeY = 1810};

/// Its `killCountdown` is the wave's phase.
void _streamWaterTask(Task* task) {
    constexpr u8 WITHOUT_WATER = 10, SEEN_IN_VIEW = 11;
    constexpr s16 STEP = 32;
    const u8 view = gGameSession->location.view;
    if (view == WITHOUT_WATER) {
        taskKill(task);
    } else if (view == SEEN_IN_VIEW) {
        if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
            task->killCountdown = static_cast<s16>(task->killCountdown + STEP);
        }
        refractionDraw(_gStream, task->killCountdown);
    }
}

} // namespace

TaskDesc gActor361100StreamWaterTaskDesc = taskRow(TASK_PRIORITY_PROP, _streamWaterTask);
