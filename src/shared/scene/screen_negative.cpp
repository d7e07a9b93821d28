// Takes the picture that the display shows, turns it, and lets nothing draw over it.
#include "shared/scene/screen_negative.h"

#include "gameplay/scripts/script.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "shared/scene/room_child.h"

namespace {

constexpr s16 OTHER_BUFFER = 272; // its first line

/// The workspace has it as it has the view's own picture: in rows, or in strips.
void _takePicture(u16* pixels) {
    constexpr s16 STRIP_COLUMNS = 16;
    const s16 top = gDisplayState.drawBuffer ? 0 : OTHER_BUFFER;
    const s16 columns = gDisplayImageLayout == DISPLAY_IMAGE_STRIPS ? STRIP_COLUMNS : DISPLAY_WIDTH;
    for (s16 x = 0; x < DISPLAY_WIDTH; x = static_cast<s16>(x + columns)) {
        const RECT strip = {x, top, columns, DISPLAY_HEIGHT};
        StoreImage(&strip, pixels + x * DISPLAY_HEIGHT);
    }
    DrawSync(0);
}

void _turn(u16* pixels) {
    for (u16* pixel = pixels; pixel != pixels + DISPLAY_WIDTH * DISPLAY_HEIGHT; pixel++) {
        const u32 red = *pixel & 31, green = *pixel >> 5 & 31, blue = *pixel >> 10 & 31;
        const u32 grey = (3 * red + 4 * green + blue) >> 3;
        *pixel = static_cast<u16>((31 - grey) * 0x421);
    }
}

void _end(Task* task) {
    gDisplayState.skipDraw = 0;
    gGameSession->viewDirty = 1;
    taskKill(task);
}

/// killCountdown: the frames that are left.
void _negativeTask(Task* task) {
    if (gEvsPlaybackPaused) {
        return;
    }
    gDisplayState.vramYOffset = 0; // a shaken picture is cut off at its end
    if (task->state == 0) {
        u16* const pixels = reinterpret_cast<u16*>(gFsImageWorkspacePtr);
        if (!pixels) {
            taskKill(task);
            return;
        }
        _takePicture(pixels);
        _turn(pixels);
        gDisplayState.skipDraw = 1;
        task->killCountdown = static_cast<s16>(task->spawnArg1.value);
        task->state = 1;
    } else if (--task->killCountdown <= 0) {
        _end(task);
    }
}
/// Before all that draws.
TaskDesc _gNegativeTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _negativeTask);

} // namespace

void screenNegativeShow(s32 frames) {
    screenNegativeEnd();
    roomChildSpawn(_gNegativeTaskDesc, frames, 0);
}

void screenNegativeEnd() {
    if (Task* const task = roomChild(_negativeTask)) {
        _end(task);
    }
}
