/*
 * Lays one flat colour over the frame from a task that hangs from the room. A start ends the last
 * fade first, so there is one at a time, found by its function. The task holds the first colour,
 * then counts frames; each frame's colour is worked out afresh from that count.
 */
#include "shared/scene/fade.h"

#include "main/frame/screen_overlay.h"
#include "main/tasks/task_rows.h"
#include "shared/scene/room_child.h"

#include <algorithm>

namespace {

enum FadeState : s32 { FADE_HOLDS, FADE_GOES };

/// Behind a script's own fades: under white it is dark already.
constexpr s32 OT_ENTRY = -15;

void _draw(const RoomFade& fade, const FadeColor& color) {
    const auto level = [](s16 shade) { return static_cast<u8>(std::clamp<s32>(shade, 0, 255)); };
    screenOverlayDraw(OT_ENTRY, fade.isLight ? BLEND_ADD : BLEND_SUBTRACT, level(color.red),
                      level(color.green), level(color.blue));
}

// The product is taken before the division, so the last frame lands on `to`: 255 to 0 in 4 frames
// gives 255, 192, 128, 64, 0. A step is cut to the way that is left: by 8 from 255 it reaches 7,
// then 0.
s16 _shadeAfter(const RoomFade& fade, s32 from, s32 to, s32 frames) {
    const s32 way = to - from;
    if (fade.frames) {
        return static_cast<s16>(from + way * std::min<s32>(frames, fade.frames) / fade.frames);
    }
    const s32 gone = std::min(frames * fade.step, std::abs(way));
    return static_cast<s16>(from + (way < 0 ? -gone : gone));
}

/// killCountdown: how long it has gone on.
FadeColor _colorOf(const Task* task, const RoomFade& fade) {
    const s32 frames = task->killCountdown;
    return {_shadeAfter(fade, fade.from.red, fade.to.red, frames),
            _shadeAfter(fade, fade.from.green, fade.to.green, frames),
            _shadeAfter(fade, fade.from.blue, fade.to.blue, frames)};
}

const RoomFade& _fadeOf(const Task* task) {
    return *static_cast<const RoomFade*>(task->spawnArg2.pointer);
}

/// spawnArg1: how long it holds yet.
void _roomFadeTask(Task* task) {
    const RoomFade& fade = _fadeOf(task);
    // A hold of 2 lets two turns pass and goes on the third; 0 goes at once. That turn still draws
    // `from`, as the count rises only after drawing.
    if (task->state == FADE_HOLDS && task->spawnArg1.value-- <= 0) {
        task->state = FADE_GOES;
    }
    const FadeColor color = _colorOf(task, fade);
    _draw(fade, color);
    if (task->state != FADE_GOES) {
        return;
    }
    if (color != fade.to) {
        task->killCountdown++;
    } else if (fade.to == FadeColor{}) {
        taskKill(task);
    }
}
TaskDesc _gFadeTaskDesc = taskRow(TASK_PRIORITY_PROP, _roomFadeTask);

} // namespace

void roomFadeStart(const RoomFade& fade, s32 holdFrames) {
    roomFadeEnd();
    if (roomChildSpawn(_gFadeTaskDesc, holdFrames, &fade)) {
        _draw(fade, fade.from); // its task may have had its turn in this frame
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

bool roomFadeIsOver() {
    const Task* const fade = roomChild(_roomFadeTask);
    return !fade || _colorOf(fade, _fadeOf(fade)) == _fadeOf(fade).to;
}
