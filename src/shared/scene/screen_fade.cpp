/*
 * Tasks that draw a dark shade over the picture and move it by one step a turn until it leaves 0
 * to 255. The shade lies in extraState and the step in spawnArg1; the tasks that fade in set black
 * in their first turns, guided by their state, and then share one way of clearing.
 */
#include "shared/scene/screen_fade.h"

#include "main/frame/screen_overlay.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"

namespace {

constexpr s32 BLACK = 255;

void _draw(s32 shade) {
    const u32 level = static_cast<u32>(shade) & 0xFF;
    fadeDrawDark(level);
}

s32 _stepOf(const Task* task) {
    return static_cast<s16>(task->spawnArg1.value);
}

/// True when the next frame would be black.
bool _fadeOut(Task* task) {
    // Drawn before it moves: step 16 draws 0 to 240 in 16 turns, and ends as 256 is past black.
    s32& shade = task->extraState.value;
    _draw(shade);
    shade += _stepOf(task);
    return shade > BLACK;
}

/// Its last frame is the one before the picture is clear.
void _fadeIn(Task* task, s32& shade) {
    _draw(shade);
    shade -= _stepOf(task);
    if (shade < 0) {
        taskKill(task);
    }
}

} // namespace

Task* screenFadeStart(TaskFunc fade, s32 step) {
    TaskDesc row = taskRow(TASK_PRIORITY_PROP, fade);
    return taskSpawnFromTableOnDefaultList(&row, 0, step, 0);
}

void screenFadeOutTask(Task* task) {
    if (_fadeOut(task)) {
        taskKill(task);
    }
}

void screenFadeOutAndOffTask(Task* task) {
    if (_fadeOut(task)) {
        SetDispMask(0);
        taskKill(task);
    }
}

void screenFadeInTask(Task* task) {
    s32& shade = task->extraState.value;
    if (task->state == 0) {
        shade = BLACK;
        task->state = 1;
    }
    _fadeIn(task, shade);
}

void screenFadeInAndOnTask(Task* task) {
    constexpr s32 DISPLAY_ON = 7;
    // Counted up before the test below, so the display comes on in the seventh turn, when six
    // steps have cleared already.
    if (task->state++ == 0) {
        task->extraState.value = BLACK;
    }
    if (task->state == DISPLAY_ON) {
        SetDispMask(1);
    }
    _fadeIn(task, task->extraState.value);
}

void screenFadeInFromOffTask(Task* task) {
    // Turns 0, 1 and 2 draw full black, the display coming on in the last; the fade then starts
    // with 255 once more.
    constexpr s32 DISPLAY_ON = 2, FADES = 3;
    s32& shade = task->extraState.value;
    if (task->state == FADES) {
        _fadeIn(task, shade);
        return;
    }
    if (task->state == DISPLAY_ON) {
        SetDispMask(1);
    }
    shade = BLACK;
    _draw(shade);
    task->state++;
}
