/*
 * Darkens the picture by subtracting a grey from it, in a task that is the room's child. The task
 * holds the shade `from`, then counts frames until it reaches `to`; it kills itself if that is 0,
 * and otherwise goes on drawing. Callers find it by its function, so they keep no handle.
 */
#include "rooms/kit/fade.h"

#include "main/flow/boot.h"
#include "main/frame/screen_overlay.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/room_child.h"

#include <algorithm>

namespace {

enum FadeState : s32 { FADE_HOLDS, FADE_GOES };

void _draw(s32 shade) {
    const u32 level = static_cast<u32>(std::clamp(shade, 0, 255));
    fadeDrawOverlay(level, level, level, BLEND_SUBTRACT);
}

// The result has to land on `to` exactly, as the task tests for equality. From 255 to 0 by steps
// of 8, 31 frames give 7; at 32 the 256 is cut to 255, which gives 0.
s32 _shadeAfter(const RoomFade& fade, s32 frames) {
    const s32 way = fade.to - fade.from;
    if (fade.frames) {
        return fade.from + way * std::min<s32>(frames, fade.frames) / fade.frames;
    }
    const s32 gone = std::min(frames * fade.step, std::abs(way));
    return fade.from + (way < 0 ? -gone : gone);
}

/// spawnArg1: how long it holds yet; killCountdown: how long it has gone on since.
void _roomFadeTask(Task* task) {
    const RoomFade& fade = *static_cast<const RoomFade*>(task->spawnArg2.pointer);
    // A hold of 2 lasts two turns; the third releases it, still at `from`, because the count of
    // frames begins at 0.
    if (task->state == FADE_HOLDS && task->spawnArg1.value-- <= 0) {
        task->state = FADE_GOES;
    }
    const s32 shade = _shadeAfter(fade, task->killCountdown);
    _draw(shade);
    if (task->state != FADE_GOES) {
        return;
    }
    if (shade != fade.to) {
        task->killCountdown++;
    } else if (fade.to <= 0) {
        taskKill(task);
    }
}
TaskDesc _gFadeTaskDesc = taskRow(TASK_PRIORITY_PROP, _roomFadeTask);

} // namespace

void roomFadeStart(const RoomFade& fade, s32 holdFrames) {
    roomFadeEnd();
    if (roomChildSpawn(_gFadeTaskDesc, holdFrames, &fade)) {
        _draw(fade.from); // its task may have had its turn in this frame
    }
}

void roomFadeGoOn() {
    if (Task* const fade = roomChild(_roomFadeTask)) {
        fade->state = FADE_GOES;
    }
}

void roomFadeEnd() {
    if (Task* const fade = roomChild(_roomFadeTask)) {
        taskKill(fade);
    }
}
