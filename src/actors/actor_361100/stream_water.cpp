// The stream at the bottom of the pod shaft, and the ring of waves on it where something will come up.
#include "actors/actor_403600/ripple.h"
#include "actors/shelter_scenes.h"
#include "gameplay/combat/combat.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/water/refraction.h"
#include "shared/kit/creature.h"

namespace {

// The bent stream and the ring's disc both take their height from this, so they lie in one plane.
constexpr s32 WATER = 1810;
constexpr Refraction _gStream = {.firstRow = 80, .planeY = WATER};

void _begin(Task* task) {
    constexpr s32 WARM_UP = 30;
    Actor403600Ripple* const ripple = enemyAllocWork<Actor403600Ripple>(nullptr, task);
    // The state stays 0, so the next frame tries again.
    if (!ripple) {
        return;
    }
    ripple->shallow = ripple->emitting = 1;
    // The ring is ticked 30 times before it can be seen, so that its waves have already spread.
    for (s32 i = 0; i != WARM_UP; i++) {
        actor403600TickRipple(*ripple);
    }
    GfxCoord& disc = *modelObjectFrameOf(task);
    disc = {.coord = unturnedAt(7330, WATER, 6300), .parent = &gGfxViewCoord};
    task->state = 1;
}

/// Its `killCountdown` is the phase of the stream's wave.
void _streamWaterTask(Task* task) {
    // In views other than these the task draws nothing, and both the ring and the stream's phase
    // stand still. View 10 ends it, so going back to 11 doesn't bring the water back.
    constexpr u8 WITHOUT_WATER = 10, SHOWS_STREAM = 11, SHOWS_RING = 12;
    constexpr s16 STEP = 32;
    if (task->state == 0) {
        _begin(task);
        return;
    }
    const u8 view = gGameSession->location.view;
    if (view == WITHOUT_WATER) {
        taskKill(task);
    } else if (view == SHOWS_RING) {
        Actor403600Ripple& ripple = workOf<Actor403600Ripple>(task);
        actor403600TickRipple(ripple);
        actor403600DrawRipple(ripple, *modelObjectFrameOf(task));
    } else if (view == SHOWS_STREAM) {
        if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
            // The phase stops while the actors are held. The cast lets it wrap: after 32736 comes
            // -32768.
            task->killCountdown = static_cast<s16>(task->killCountdown + STEP);
        }
        refractionDraw(_gStream, task->killCountdown);
    }
}

} // namespace

TaskDesc gActor361100StreamWaterTaskDesc = taskRowWithCoord(TASK_PRIORITY_PROP, _streamWaterTask);
