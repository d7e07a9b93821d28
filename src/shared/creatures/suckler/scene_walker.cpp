/*
 * Runs a creature of a scene from its set-up through each frame, and leaves its movement to the
 * `walk` callback. walkerBegin() binds the clips and sets a previous state that matches none, so
 * the first full update finds its state new. walkerUpdate() then relights the model, obeys the
 * scene's actor control, and either calls `walk` and sounds the steps or hides the model. Messages
 * switch between walking and hiding through walkerSetVisibility(). The work is reached through
 * workOf(), so SceneWalker has to lie at its start.
 */
#include "shared/creatures/suckler/scene_walker.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "shared/kit/creature_messages.h"
#include "vantic/libgte.h"

namespace suckler {

namespace {

constexpr s32 STEP_SOUND = 0x400C0001;
constexpr PoseCue _gSteps[] = {{.clip = SUCKLER_WALK, .pose = 17, .dust = {}, .sound = STEP_SOUND},
                               {.clip = SUCKLER_WALK, .pose = 21, .dust = {}, .sound = STEP_SOUND}};

void _lightUp(Enemy* enemy, Task* task, SceneWalker& walker) {
    relight(enemy, task);
    if (walker.brightness != WALKER_BRIGHT) {
        const VECTOR scale = {walker.brightness, walker.brightness, walker.brightness, 0};
        // Scales in place, so it has to come after relight(). 4096 is one: a brightness of 2048
        // halves the light.
        ScaleMatrix(&walker.light.directions, &scale);
    }
}

} // namespace

void walkerBegin(Enemy* enemy, Task* task, SceneWalker& walker, AnimationSet* const* clips,
                 const TaskMessageEntry* messages) {
    enemyBegin(enemy, task, WALKER_PARAMS,
               {.frame = SUCKLER_HEAD, .lockState = WORLD_TARGET_NOT_LOCKABLE, .isOutOfBattle = true});
    task->msgTable = messages;
    rootOf(task).parent = &gGfxViewCoord;
    // Two never walk in step.
    const s32 number = enemy->placeKey >> 12;
    // Odd numbers speed it up by themselves, even ones slow it down by half: 1, 2, 3 and 4 give
    // +1, -1, +3 and -2.
    walker.rate = static_cast<s8>(ANIMATION_RATE_ONE + (number & 1 ? number : -number / 2));
    walker.previousState = -1;
    clipRigBind(walker.clips, clips, task, walker.slots, walker.poses);
    walker.clips.restart(SUCKLER_HANG);
    clipRigBegin(walker.clips);
    clipRigTick(walker.clips);
}

void walkerUpdate(Enemy* enemy, Task* task, void (*walk)(Task*, bool isNew)) {
    constexpr s32 SHADOW = 384;
    SceneWalker& walker = workOf<SceneWalker>(task);
    _lightUp(enemy, task, walker);
    const u8 control = gSceneCombatState.actorControl;
    if (control == SCENE_COMBAT_ACTORS_HIDDEN) {
        task->extra.tmd->flags = TMD_HIDDEN;
        return;
    }
    if (walker.state != WALKER_IS_HIDDEN) {
        task->extra.tmd->flags = 0;
    }
    if (walker.state != WALKER_IS_HIDDEN && walker.hasShadow) {
        const VECTOR3 place = placeOf(rootOf(task).workm);
        effectDrawGroundShadow(&place, SHADOW, gRoomEffectState->groundShadowShade);
    }
    if (control == SCENE_COMBAT_ACTORS_PAUSED) {
        // Leaves before `previousState` is touched, as hiding does above, so a state that begins
        // during a pause still gets its first frame afterwards.
        return;
    }
    const bool isNew = walker.state != walker.previousState;
    walker.previousState = walker.state;
    if (walker.state != WALKER_IS_HIDDEN) {
        walk(task, isNew);
        playCues(enemy, task, _gSteps, walker.clips.playing, walker.clips.context, walker.steps);
    } else if (isNew) {
        setLockable(enemy, false);
        task->extra.tmd->flags = TMD_HIDDEN;
    }
}

void walkerSetOut(Task* task, s16 clip) {
    SceneWalker& walker = workOf<SceneWalker>(task);
    actorSetVisibility(task, ACTOR_DRAW_SHOW);
    walker.clips.restart(clip);
    clipRigBegin(walker.clips);
    // Forgets the cues of the clip before, so that they don't hold back those of this one.
    walker.steps = {};
}

void walkerTick(Task* task, s8 rate) {
    clipRigTick(workOf<SceneWalker>(task).clips, rate);
    rootOf(task).composeStamp = 0;
}

s32 walkerSetVisibility(Task* task, u32 mode) {
    if (actorSetVisibility(task, mode)) {
        // The state follows only when actorSetVisibility() reports success. Modes up to
        // ACTOR_DRAW_SHOW make it walk, those above hide it.
        workOf<SceneWalker>(task).state = mode <= ACTOR_DRAW_SHOW ? WALKER_WALKS : WALKER_IS_HIDDEN;
    }
    return 0;
}

} // namespace suckler
