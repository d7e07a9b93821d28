// What becomes of her whom an arm has hit.
#include "actors/actor_503500/arm_throw.h"

#include "actors/actor_503500/oskvar.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "shared/grips/knockback_clips.h"
#include "shared/grips/throw.h"
#include "shared/kit/creature.h"

namespace actor_503500 {

namespace {

KNOCKBACK_CLIPS(_gActor503500PlayerKnockbackAnimationSets, "actor_503500");
constexpr ThrowSpec _gThrow = {.clips = _gActor503500PlayerKnockbackAnimationSets,
                               .falls = {1, 2},
                               .getsUp = {3, 4},
                               .speed = 256,
                               .slowdown = 3,
                               .lies = {21, 21},
                               .raisesWeapon = true};

constexpr s16 SHAKES_FOR = 8, IS_HEARD = 17; // frames
constexpr PadScriptCmd _gShakeCommands[] = {{{PAD_SCRIPT_PLAY, 0}, {PAD_SCRIPT_PLAY, 1}}, {}};
constexpr PadScriptVibrationSegment _gShakeSegments[] = {{0, 0, SHAKES_FOR, 0}, {255, 255, SHAKES_FOR, 0}};

struct Thrown {
    PlayerThrow thrown;
    s16 frames;
};

void _shakePicture(s16 frame) {
    if (frame <= SHAKES_FOR) {
        // Moves the picture by one line on even frames and puts it back on odd ones. Frame 8 sets
        // it to 0, and later frames leave it alone.
        displaySetShakeY(frame < SHAKES_FOR ? ~gDisplayState.animFrame & 1 : 0);
    }
}

void _release(Task* task) {
    Thrown& her = workOf<Thrown>(task);
    her.thrown.end();
    // Passing the last frame of the shaking puts the picture back, also when the task ends in the
    // middle of it.
    _shakePicture(SHAKES_FOR);
    creatureRelease<Thrown>(task);
}

void _thrownTask(Task* task) {
    // While the actors are halted neither the throw nor the frame count goes on, so the shaking
    // and the sound stay in step with her.
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    Thrown& her = workOf<Thrown>(task);
    her.thrown.run(_gThrow);
    if (!her.thrown.isOn()) {
        taskKill(task);
        // Killing the task releases its work, so `her` must not be touched from here on.
        return;
    }
    _shakePicture(her.frames);
    // The count passes 17 once, so the sound of her fall is played a single time.
    if (++her.frames == IS_HEARD) {
        worldCoordPlaySound(modelObjectFrameOf(her.thrown.hold.whom()), SOUND_SHE_FALLS, 0);
    }
}

TaskDesc _gActor503500KnockbackTaskDesc = taskRow(TASK_PRIORITY_PROP, _thrownTask);

} // namespace

void throwHer(const Enemy* arm, const VECTOR3& from, s32 way) {
    constexpr s32 SOUND_SHE_IS_STRUCK = 7;
    Task* const task = taskSpawnFromTable(&_gActor503500KnockbackTaskDesc, 0, 0, 0);
    Thrown* const her = task ? enemyAllocWork<Thrown>(nullptr, task) : nullptr;
    if (!her) {
        return;
    }
    // Set before the checks below, so that a refused throw also goes through _release when its
    // task is killed.
    task->release = _release;
    const Task* const player = her->thrown.hold.whom();
    // The order matters: her mode is looked at before she is seized, since seizing is not to be
    // tried while something else scripts her.
    if (!player || gameActorOf(player)->mode == GAME_ACTOR_MODE_SCRIPTED || !her->thrown.hold.seize(0) ||
        !her->thrown.along(_gThrow, from, way)) {
        taskKill(task);
        return;
    }
    her->thrown.hold.hurtInGrip(arm, 0);
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    padScriptSpawn(_gShakeCommands, _gShakeSegments);
    soundFrom(SOUND_SHE_IS_STRUCK, *modelObjectFrameOf(player));
}

} // namespace actor_503500
