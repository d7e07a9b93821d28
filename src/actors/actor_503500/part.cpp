// How the parts of Oskvar's body begin, and what frames their life.
#include "actors/actor_503500/part.h"

#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "shared/kit/attach.h"

namespace actor_503500 {

// partRelease() calls this ahead of creatureRelease(). The task goes along to forgetPart() because
// a new part may hold the slot by now, and that one has to stay known.
void partLetGo(const Task* task) {
    const Slot slot = slotOf(task);
    releaseEffects(slot);
    forgetPart(slot, task);
}

void beginPart(Enemy* enemy, Task* task, CreatureBody<8>& body, HitMemory& hits, const PartTraits& traits) {
    constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 0x23;
    // The model's flags are kept over enemyBegin() and put back after it, so the part looks as it
    // did when it was spawned.
    const u16 look = task->bodyKind == TASK_BODY_MODEL ? task->extra.tmd->flags : u16{0};
    enemyBegin(enemy, task, PARAMS[slotOf(task)],
               {.frame = traits.frame,
                .middle = {traits.middle.vx, traits.middle.vy, traits.middle.vz},
                .contacts = body.contacts,
                .lockState = WORLD_TARGET_HIDE_HP | WORLD_TARGET_NOT_LOCKABLE,
                .isOutOfBattle = true});
    if (task->bodyKind == TASK_BODY_MODEL) {
        task->extra.tmd->flags = look;
    }
    // setPartTarget() links the same node later, and switches the body on with it.
    if (!traits.isTarget) {
        worldTargetUnlinkNode(&enemy->node);
    }
    linkBody(task, body,
             {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
              .frame = traits.frame,
              .pos = traits.middle,
              .radius = traits.radius,
              .key = KEY,
              .flags = static_cast<u16>(traits.isHittable ? WORLD_COLLISION_BODY_PAIR_ENABLED : 0)});
    hits.effect = {.coord = enemy->coord, .spawnArgLo = traits.splash, .spawnArgHi = 3};
}

void setPartTarget(Enemy* enemy, CreatureBody<8>& body, bool isTarget) {
    setBodyOn(body.body, isTarget);
    isTarget ? worldTargetLinkNode(&enemy->node) : worldTargetUnlinkNode(&enemy->node);
}

bool partRuns(Enemy* enemy, Task* task, u16 look) {
    // partComesOff() hangs the root from the view, so this parent tells loose parts from those
    // still on the torso.
    const bool isLoose = rootOf(task).parent == &gGfxViewCoord;
    if (task->bodyKind == TASK_BODY_MODEL && !isLoose) {
        attachedPartFollowLook(task);
    }
    const u8 control = gSceneCombatState.actorControl;
    if (control == SCENE_COMBAT_ACTORS_HIDDEN) {
        setLockable(enemy, false);
    }
    // A pause leaves the flags alone. Hiding adds a bit, which a loose part loses in its next
    // running frame, as look replaces the whole word.
    if (task->bodyKind == TASK_BODY_MODEL && control != SCENE_COMBAT_ACTORS_PAUSED) {
        u16& flags = task->extra.tmd->flags;
        if (control == SCENE_COMBAT_ACTORS_HIDDEN) {
            flags |= TMD_HIDDEN;
        } else if (isLoose) {
            flags = look;
        }
    }
    rootOf(task).composeStamp = 0;
    return control == SCENE_COMBAT_ACTORS_RUNNING;
}

} // namespace actor_503500
