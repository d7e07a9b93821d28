// The floor where the flying boss dives through: waves run outwards, and nothing of it is seen below them.
#include "actors/actor_403600/flying_boss.h"
#include "actors/actor_403600/ripple.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"

#include <algorithm>

namespace actor_403600 {

namespace {

struct Floor {
    Actor403600Ripple ripple;
    GfxCoord plane;  // where the boss ends
    // Counts down in _cut: 8 to 1 for a sinking boss, 31 to -7 for a rising one.
    s16 planeFrames; // 0 without one
    s16 emits;       // frames
};

void _release(Task* task) {
    // The global pointer leads into this task's work, so it is cleared before the work is
    // released, but only if no other ripple has put its own plane there.
    if (gActor403600RipplePlaneCoord == &workOf<Floor>(task).plane) {
        gActor403600RipplePlaneCoord = nullptr;
    }
    creatureRelease<Floor>(task);
}

void _begin(Task* task) {
    constexpr SVECTOR BELOW = {0, 1400, 0, 0};
    constexpr s16 EMITS_FOR = 16, RISES_FOR = 46, UNTIL_SEEN = 31, UNTIL_GONE = 8;
    constexpr s32 WARM_UP = 16, UPSIDE_DOWN = 2048;
    Floor* const floor = enemyAllocWork<Floor>(nullptr, task);
    if (!floor) {
        return;
    }
    task->release = _release;
    actorRenderCopyCoordBodyTransform(task, &partOf(task->parent, MIDDLE), &BELOW);
    const s32 kind = task->spawnArg1.value;
    floor->plane = {.parent = modelObjectFrameOf(task)};
    // The half turn flips the plane for a rising boss.
    gfxRotMatrixZ(&floor->plane.coord, kind == RIPPLE_RISES ? UPSIDE_DOWN : 0, 1);
    floor->planeFrames = kind == RIPPLE_RISES ? UNTIL_SEEN : kind == RIPPLE_SINKS ? UNTIL_GONE : s16{0};
    floor->emits = kind == RIPPLE_RISES ? RISES_FOR : EMITS_FOR;
    // Sinking and splashing start with 16 ticks already done, so waves are there when first drawn.
    // A rising boss starts on a still floor.
    if (kind != RIPPLE_RISES) {
        floor->ripple.emitting = 1;
        for (s32 i = 0; i != WARM_UP; i++) {
            actor403600TickRipple(floor->ripple);
        }
    }
    task->state = 1;
}

/// The boss sinks below it and is hidden then, or comes up again.
void _cut(const Task* task, Floor& floor) {
    constexpr s16 CHANGES = 1, IS_OUT = -7;
    Boss& boss = bossOf(task);
    const s32 kind = task->spawnArg1.value;
    // For a sinking boss the plane goes in the same frame in which she is hidden. For a rising one
    // it stays 8 frames after she is shown again, until -7.
    const s16 last = kind == RIPPLE_SINKS ? CHANGES : IS_OUT;
    if (kind == RIPPLE_SPLASH || floor.planeFrames < last) {
        return;
    }
    // Whoever has interrupted its rush sees it at once.
    const bool isRushing = boss.mode == FIGHTS && boss.action == RUSHES;
    if (floor.planeFrames == CHANGES && isRushing) {
        boss.look = kind == RIPPLE_SINKS && boss.isBelow ? TMD_HIDDEN : 0;
    }
    floor.plane.composeStamp = 0;
    actorRenderComposeCoord(&floor.plane);
    // Outside the rush, or on the last frame, no plane is set, and nothing is cut off.
    gActor403600RipplePlaneCoord = isRushing && floor.planeFrames != last ? &floor.plane : nullptr;
    floor.planeFrames--;
}

bool _isStill(const Actor403600Ripple& ripple) {
    return std::ranges::all_of(ripple.phase, [](s16 phase) { return phase == 0; });
}

} // namespace

// The first call only sets up; drawing starts with the next. In a pause the waves are still drawn
// but stand still. The task ends by itself once it has stopped emitting and each wave has died
// down, or at once when the boss is gone or defeated.
void floorRippleTask(Task* task) {
    if (!task->parent || bossOf(task).isDefeated) {
        taskKill(task);
        return;
    }
    if (task->state == 0) {
        _begin(task);
        return;
    }
    Floor& floor = workOf<Floor>(task);
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        _cut(task, floor);
        // Set before the count goes down, so 16 gives exactly 16 emitting frames.
        floor.ripple.emitting = floor.emits > 0;
        floor.emits = std::max<s16>(floor.emits - 1, 0);
        actor403600TickRipple(floor.ripple);
    }
    actor403600DrawRipple(floor.ripple, *modelObjectFrameOf(task));
    if (floor.emits == 0 && _isStill(floor.ripple)) {
        taskKill(task);
    }
}

} // namespace actor_403600
