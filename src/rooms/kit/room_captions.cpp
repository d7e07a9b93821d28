/*
 * Chooses and starts a room's captions. captionAnswer() looks for the first row whose conditions
 * hold and passes it on to captionSay() or captionPlay(), which pick the engine call that suits
 * it. captionSayFrom() borrows another caption file instead: it leaves its request in _gOtherText,
 * and a task plays it and puts things back.
 */
#include "rooms/kit/room_captions.h"

#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/tasks/task_rows.h"
#include "shared/scene/room_child.h"

namespace {

bool _holds(const RoomCaption& row) {
    // A condition left at its default, negative or 0 for the item, counts as met, so a row with a
    // command alone fits at all times and belongs after the special ones.
    return (row.flag < 0 || gameFlagGetNibble(row.flag) >= row.flagFrom) &&
           (row.thing < 0 || areaGetCurrentObjectState(row.thing) == row.thingState) &&
           (!row.item || inventoryHasCollectedBit(row.item));
}

} // namespace

bool captionAnswer(const RoomCaption* rows, s32 count, s32 command) {
    for (const RoomCaption* row = rows; row != rows + count; row++) {
        if (row->command != command || !_holds(*row)) {
            continue;
        }
        const s32 caption = row->caption ? row->caption : row->command;
        if (row->text == CAPTION_CHOOSES_TEXT) {
            captionSay(caption, row->way);
        } else {
            // A row that names its text doesn't use its way.
            captionPlay(caption, CAP_PLAYBACK_DISPLAY_TRANSITION, row->text);
        }
        return true;
    }
    return false;
}

void captionSay(s32 caption, CaptionWay way) {
    // -1 is no event flag, so it must not reach capSpawnEventIfIdle().
    if (way == CAPTION_STOPS_ALL) {
        captionPlay(caption, CAP_PLAYBACK_DISPLAY_TRANSITION);
    } else {
        capSpawnEventIfIdle(caption, way);
    }
}

s32 captionPlay(s32 caption, CapPlaybackMode playback, s32 text) {
    if (text != CAPTION_CHOOSES_TEXT) {
        return capStartSequenceSlot(caption, playback, text);
    }
    const CapCommandHead* const head = capFindCommand(caption);
    return head && head->kind == CAP_COMMAND_ROOM ? capStartSequenceSlot(caption, playback, 0)
                                                  : capRunCommand(caption, playback);
}

// --- Other files

namespace {

/// She is held, so that there is one at a time.
struct OtherText {
    s32 fileAndLetters, caption;
    CapPlaybackMode playback;
    void (*ended)();
};
OtherText _gOtherText;

enum OtherTextState : s32 { OTHER_TEXT_BEGINS, OTHER_TEXT_IS_READ };

void _otherTextTask(Task* task) {
    // Waits twice: before the file is changed under a caption still playing, and then until the
    // new one is read. If that one didn't start, the next call ends the task.
    if (capIsBusy()) {
        return; // another caption may come first
    }
    if (task->state == OTHER_TEXT_BEGINS) {
        scriptUseCaptionFile(_gOtherText.fileAndLetters);
        captionPlay(_gOtherText.caption, _gOtherText.playback);
        task->state = OTHER_TEXT_IS_READ;
        return;
    }
    playerActorSetScriptedControl(1);
    capReset();
    taskKill(task);
    // Called last, when the task is gone, so it may ask for another text and overwrite the record.
    if (_gOtherText.ended) {
        _gOtherText.ended();
    }
}
TaskDesc _gOtherTextTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _otherTextTask);

} // namespace

void captionSayFrom(s32 fileAndLetters, s32 caption, CapPlaybackMode playback, void (*ended)()) {
    _gOtherText = {fileAndLetters, caption, playback, ended};
    // She is held when there is a task to release her, and not otherwise.
    if (roomChildSpawn(_gOtherTextTaskDesc, 0, 0)) {
        playerActorSetScriptedControl(0);
    }
}
