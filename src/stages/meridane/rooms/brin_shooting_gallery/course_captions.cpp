// What is explained during a course: the room stands still until she has read it.
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/caption_files.h"
#include "gameplay/scripts/caption_text.h"
#include "main/flow/stagemode.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/pads/pad.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "stages/meridane/rooms/brin_shooting_gallery/courses.h"

namespace gallery_courses {

namespace {

constexpr s32 FILE_OF_COURSES = 2; // among those of the room
constexpr s32 FIRST_COMMAND = 17;  // one for each course
constexpr s16 LETTERS_X = 832, LETTERS_Y = 0;

CapCaption _gCaption;
/// Frames until the next one: the picture behind it must not show the last.
s32 _gPause;

/// killCountdown: frames since it began. The argument: the buttons that close it.
void _captionTask(Task* task) {
    constexpr s16 READING_FRAMES = 15;
    capCaptionDraw(&_gCaption);
    if (++task->killCountdown > READING_FRAMES && padIsPressed(task->spawnArg1.value)) {
        _gPause = 3;
        taskKill(task);
        stageRequestModeTaskExit();
    }
}
TaskDesc _gCaptionTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _captionTask);

} // namespace

bool say(const Work& work, s32 key, u16 buttons) {
    if (gDisplayState.pendingMode || capIsBusy()) {
        return false;
    }
    if (_gPause) {
        _gPause--;
        return false;
    }
    const s32 command = FIRST_COMMAND + work.told.course;
    const CapFile* const file = capLoadedFile(FILE_OF_COURSES);
    CapSequenceRecord* const head =
        file && command < file->commands->count ? file->commands->entries[command] : nullptr;
    const CapSequenceRecord* const record = head ? capCaptionFindRecord(head, key) : nullptr;
    if (!record || capCaptionIsEnd(record)) {
        return true; // nothing to read
    }
    _gCaption.glyphs = file->glyphs;
    _gCaption.texturePageX = LETTERS_X;
    _gCaption.texturePageY = LETTERS_Y;
    capCaptionSelect(&_gCaption, record, CAP_CAPTION_DEFAULT_BOTTOM_BASELINE_Y);
    displayQueueModeTask(&_gCaptionTaskDesc, buttons, nullptr, STAGE_ENTRY_RELOAD);
    return true;
}

} // namespace gallery_courses
