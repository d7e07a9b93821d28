/*
 * Draws captions beside the game, either as a notice with a count of frames or as announcements of
 * a clock that runs down. Both write what they want into one shared choice, from which a single
 * caption is drawn, so the last to choose counts. The record is looked up anew before it is drawn,
 * and nothing is drawn while another caption is busy. Meanwhile a notice's frames run on, but the
 * clock waits.
 */
#include "rooms/kit/scenes/timed_caption.h"

#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/caption_files.h"
#include "gameplay/scripts/caption_text.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "shared/scene/room_child.h"

namespace {

/// Shown last. Its file may have been loaded anew since.
struct Choice {
    s16 caption, text, bottom;
};
Choice _gChoice;
CapCaption _gCaption = {.texturePageX = CAP_CAPTION_PAGE_X, .texturePageY = CAP_CAPTION_PAGE_Y};

// Also hands the file's glyphs to the caption. Gives null without a file, for a caption past the
// file's count and for an empty entry.
const CapSequenceRecord* _record() {
    const CapFile* const file = capLoadedFile(0);
    _gCaption.glyphs = file ? file->glyphs : nullptr;
    const CapSequenceRecord* const head = file && _gChoice.caption < file->commands->count
                                              ? file->commands->entries[_gChoice.caption]
                                              : nullptr;
    return head ? capCaptionFindRecord(head, _gChoice.text) : nullptr;
}

void _choose(s32 caption, s32 text, s32 bottom) {
    _gChoice = {static_cast<s16>(caption), static_cast<s16>(text), static_cast<s16>(bottom)};
    capCaptionSelect(&_gCaption, _record(), bottom);
}

void _draw() {
    const CapSequenceRecord* const record = _record();
    // A file loaded anew may have its records elsewhere, so the caption is then set up again with
    // the bottom line that was chosen.
    if (record != _gCaption.record) {
        capCaptionSelect(&_gCaption, record, _gChoice.bottom);
    }
    if (!capIsBusy()) {
        capCaptionDraw(&_gCaption);
    }
}

// --- Notices

/// The argument: frames left.
void _noticeTask(Task* task) {
    _draw();
    // Counted after drawing: 60 gives 60 frames, and 0 or less still gives one.
    if (--task->spawnArg1.value <= 0) {
        taskKill(task);
    }
}
TaskDesc _gNoticeTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _noticeTask);

// --- The clock

constexpr s32 FRAMES_A_SECOND = 30;

/// By the seconds left.
struct Announcement {
    s16 from, to;
    u8 caption, text;
};
constexpr Announcement _gAnnouncements[] = {
    {300, 295, 16, 5}, {240, 235, 16, 4}, {180, 175, 16, 3}, {120, 115, 16, 2},
    {60, 55, 16, 1},   {30, 25, 17, 30},  {5, 4, 17, 5},     {4, 3, 17, 4},
    {3, 2, 17, 3},     {2, 1, 17, 2},     {1, 0, 17, 1},     {0, -3, 17, 0},
};

} // namespace

void timedCaptionShow(s32 caption, s32 text, s32 frames) {
    _choose(caption, text, CAP_CAPTION_DEFAULT_BOTTOM_BASELINE_Y);
    if (Task* const notice = roomChild(_noticeTask)) {
        notice->spawnArg1 = frames;
    } else {
        roomChildSpawn(_gNoticeTaskDesc, frames, 0);
    }
}

void timedCaptionClockTask(Task* task) {
    if (task->state == 0) {
        task->state = 1;
        return;
    }
    s32& clock = gGameSession->sceneClock;
    for (const Announcement& row : _gAnnouncements) {
        // The beginning belongs to a row and the end doesn't, so neighbours never overlap: 150
        // frames are in {5, 4} alone, and {0, -3} holds from 0 down to -89.
        if (clock > row.to * FRAMES_A_SECOND && clock <= row.from * FRAMES_A_SECOND) {
            _choose(row.caption, row.text, task->spawnArg1.value); // each time: it never asks to go on
            _draw();
        }
    }
    // The count doesn't stop at 0, since the last row needs the frames below it.
    if (!capIsBusy() && gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        clock--;
    }
}
