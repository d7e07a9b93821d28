// Plays a caption: the records of a sequence that have the variant's key, one after another.
#include "gameplay/scripts/cap_player.h"

#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/cap_playback.h"
#include "gameplay/scripts/caption_files.h"
#include "gameplay/scripts/caption_text.h"
#include "gameplay/views/view.h"
#include "gameplay/views/wanted_view.h"
#include "main/disc/fs.h"
#include "main/pads/pad.h"
#include "main/sound/menu_sounds.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

#include <algorithm>

u8 gCapControlFlags;
// At 1 the end of a caption leaves the actors' control as it is. Starting a caption sets it to 0,
// so it has to be set after the start.
u8 gCapPreserveActorControl;
// How far up and down move the choice; left and right move it by one.
u8 gCapChoiceRowStride;
u8 gCapConfirmedChoiceIndex;
s32 gCapVariantKey;
u8 gCapRestoreView;
u8 gCapUseDirectViewIndex;
u8 gCapSuppressViewChanges;

namespace {

// A record goes from NEXT to SHOW, through ACTION if it has a thing to ask about, and then the
// following record begins at NEXT.
enum Step : u8 {
    STEP_NEXT, // the record is chosen, and waits for its turn
    STEP_SHOW,
    STEP_ACTION, // somebody asks the player about a thing
};

/// Of the caption that plays, or of the last one.
struct Playback {
    // Null when nothing plays. The other fields keep their last values until the next start.
    Task* task;
    const CapSequenceRecord* record;
    Step step;
    u8 isScripted; // an event script waits for its cues
    u8 holdsRoom;
    u8 tickHeldBefore;
    u8 viewBefore, viewShown; // 0 for none
    // `isTimed` holds for the rest of the caption, `isResumed` for one record.
    u8 isTimed, isResumed;
    s32 frames; // since the record is shown
    s32 codes;  // of its text, that are shown
    s32 choice;
};
Playback _gPlayback;

CapCaption _gCaption = {.texturePageX = CAP_CAPTION_PAGE_X, .texturePageY = CAP_CAPTION_PAGE_Y};
CapTextUpdateCallback _gTextUpdate;
/// Outlives the caption: whoever answers may still hold it.
CapActionRequest _gActionRequest;

// --- Beginning and end

void _holdRoom(Playback& play) {
    play.holdsRoom = 1;
    // The old value is kept because somebody else may already hold the tick, and the end of the
    // caption must not release it for them.
    play.tickHeldBefore = gPlayerActorStateTickHeld;
    gPlayerActorStateTickHeld = 1;
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    }
}

/// Scripts see to their views themselves.
void _returnView(const Playback& play) {
    // The view goes back only if it is still the one the caption chose. If something else has
    // changed it since, that choice stands.
    if (play.viewShown && !play.isScripted && wantedView() == play.viewShown) {
        wantedView() = play.viewBefore;
    }
}

/// However the task ends: by itself, with the room, or aborted.
void _endPlayback(Task* task) {
    Playback& play = _gPlayback;
    // A task that is no longer the current one must not clear the state of the caption that
    // followed it.
    if (play.task != task) {
        return;
    }
    play.task = nullptr;
    gCapSelectedSequence = nullptr;
    if (play.holdsRoom) {
        gPlayerActorStateTickHeld = play.tickHeldBefore;
    }
    if (gCapPreserveActorControl != 1) {
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    }
    _returnView(play);
}

// Gives 1 when the caption has begun and 0 when no task could be had. Nothing is shown yet: the
// record waits in STEP_NEXT for the task's own update.
s32 _start(CapSequenceRecord* head, s32 mode, s32 variantKey, bool isScripted) {
    capAbortPlayback(); // one whose file has gone has yet to notice
    Task* const task = taskSpawn(TASK_BANK_DEVICE, DEVICE_TASK_CAPTION_PLAYBACK, 0, 0);
    if (!task) {
        return 0;
    }
    task->release = _endPlayback;
    gCapSelectedSequence = head;
    gCapVariantKey = variantKey;
    gCapConfirmedChoiceIndex = 0;
    gCapPreserveActorControl = 0;
    gCapChoiceRowStride = 1;
    gCapSuppressViewChanges = 0;
    _gCaption.glyphs = gCapGlyphCells;
    // Fields not named here become 0, which sets the step to STEP_NEXT and clears the clock, the
    // choice and the view of the last caption.
    _gPlayback = {.task = task,
                  .record = capCaptionFindRecord(head, variantKey),
                  .isScripted = isScripted,
                  .viewBefore = wantedView()};
    if (mode == CAP_PLAYBACK_DISPLAY_TRANSITION || mode == CAP_PLAYBACK_ACTION_CAPTURE) {
        _holdRoom(_gPlayback);
    }
    return 1;
}

// 0 means that another caption is busy; a command that isn't there gives 1, though nothing plays.
// The command's head is also where the search for records begins.
s32 _startSlot(s32 commandIndex, s32 mode, s32 variantKey, bool isScripted) {
    if (capIsBusy()) {
        return 0;
    }
    CapCommandHead* const head = capFindCommand(commandIndex);
    return head ? _start(reinterpret_cast<CapSequenceRecord*>(head), mode, variantKey, isScripted) : 1;
}

// --- One record

/// A cue must not pass while the script is still busy with the last one. Scripts also wait for captions that
/// their functions or their rooms have started.
bool _scriptIsReady() {
    // The flag is up once the script has come to its wait. Without a running script there is
    // nobody to wait for.
    return gCapControlFlags & CAP_CONTROL_WAIT_FOR_CUE || !evsIsScriptRunning();
}

void _sendCue(u8 cue) {
    // Cleared before the room hears the cue, so that a wait set during its answer stays.
    gCapControlFlags &= static_cast<u8>(~CAP_CONTROL_WAIT_FOR_CUE);
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_SOUND, cue, 0);
}

void _changeView(Playback& play, u8 view) {
    if (!view || gCapSuppressViewChanges) {
        return;
    }
    // A view without a logical index changes nothing, and `viewShown` keeps the last view that was
    // really set.
    const s32 logical = gCapUseDirectViewIndex ? view : viewFindLogicalIndex(view);
    if (logical > 0) {
        play.viewShown = wantedView() = static_cast<u8>(logical);
    }
}

void _showRecord(Playback& play) {
    const CapSequenceRecord& record = *play.record;
    // The lowest bit isn't part of the cue: triggers 6 and 7 both give cue 3, while 0 and 1 give
    // none.
    const u8 cue = record.trigger >> 1;
    // The step stays at STEP_NEXT, so the record is tried again on the next update.
    if (cue && !_scriptIsReady()) {
        return;
    }
    play.step = STEP_SHOW;
    play.frames = play.choice = 0;
    play.isResumed = 0;
    play.codes = record.trigger & CAP_SEQUENCE_INSTANT_TEXT ? CAP_CAPTION_ALL_CODES : 0;
    capCaptionSelect(&_gCaption, &record, CAP_CAPTION_DEFAULT_BOTTOM_BASELINE_Y);
    _changeView(play, record.control.bytes[CAP_CONTROL_BYTE_VIEW]);
    if (cue) {
        // Comes last, because the room may end this caption or begin another one, and `play` then
        // belongs to that.
        _sendCue(cue);
    }
}

bool _hasText(const Playback& play) {
    return play.record->textRef.text[0] != CAP_CAPTION_TEXT_END;
}

s32 _textLength(const Playback& play) {
    const u16* const text = play.record->textRef.text;
    const u16* end = text;
    while (*end != CAP_CAPTION_TEXT_END) {
        end++;
    }
    return static_cast<s32>(end - text);
}

/// In a scene nobody is asked again about what she has taken.
bool _isOfWhatIsGone(const CapSequenceRecord* record) {
    return !capCaptionIsEnd(record) && record->actionId &&
           areaGetCurrentObjectState(record->actionId) == AREA_OBJECT_TAKEN;
}

// Searches on from the present record for the next one with this key. The end record stops the
// skipping, since it never counts as a thing that is gone.
void _goTo(Playback& play, s32 key) {
    do {
        play.record = capCaptionFindRecord(play.record, key);
    } while (play.isScripted && _isOfWhatIsGone(play.record));
    play.step = STEP_NEXT;
}

// --- Choices

bool _isChoice(u16 code) {
    return (code & CAP_CAPTION_TEXT_KIND_MASK) == CAP_CAPTION_TEXT_CHOICE;
}

/// -1 when the text has no answer of that number.
s32 _choiceKey(const Playback& play, s32 number) {
    // Counts down over the choices in the text. With choices of keys 5 and 9, number 1 passes the
    // first and gives 9, and number 2 gives -1.
    for (const u16* code = play.record->textRef.text; *code != CAP_CAPTION_TEXT_END; code++) {
        if (_isChoice(*code) && number-- == 0) {
            return *code & 0xFF;
        }
    }
    return -1;
}

// Opposite buttons cancel out. With a stride of 2, right gives 1, down gives 2 and both together
// 3.
s32 _pressedSteps() {
    const auto steps = [](PadButton back, PadButton forth) {
        return padIsPressed(forth) - padIsPressed(back);
    };
    return steps(PAD_LEFT, PAD_RIGHT) + steps(PAD_UP, PAD_DOWN) * gCapChoiceRowStride;
}

void _moveChoice(Playback& play) {
    const s32 wanted = play.choice + _pressedSteps();
    // The choice stops at either end instead of wrapping round. A text without choices has no key
    // for any number, so nothing moves or sounds.
    if (wanted != play.choice && wanted >= 0 && _choiceKey(play, wanted) >= 0) {
        play.choice = wanted;
        sndEvtRequestScriptStart(ITEM_MENU_SOUND_CURSOR);
    }
}

// --- Questions about a thing

bool _answers(const Task* task, s32 messageId) {
    // A task without a table answers nothing. The end entry stops the search, so the table must
    // have one.
    const TaskMessageEntry* entry = task->msgTable;
    while (entry && entry->messageId != messageId && entry->messageId != TASK_MESSAGE_TABLE_END) {
        entry++;
    }
    return entry && entry->messageId == messageId;
}

/// A box opens its lid by itself; for all else there is a panel.
void _askAboutThing(Playback& play) {
    // The step and a fresh request are set before anyone is asked, as a thing may answer within
    // the dispatch itself. The caption goes on at the next update after `done` is set.
    play.step = STEP_ACTION;
    _gActionRequest = {.actionId = play.record->actionId};
    Task* thing = nullptr;
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_FIND_OTHER_CHILD,
                        play.record->actionId, taskMessageWord(&thing));
    if (thing && _answers(thing, ACTOR_COMMAND_MESSAGE_APPLY)) {
        taskMessageDispatch(thing, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&_gActionRequest), 0);
    } else if (!taskGetDesc(TASK_BANK_OBJECT, OBJECT_TASK_PICKUP_PROMPT)->callback ||
               !taskSpawn(TASK_BANK_OBJECT, OBJECT_TASK_PICKUP_PROMPT, 0, &_gActionRequest)) {
        // With no panel to be had nobody would answer, and the caption would stay in STEP_ACTION
        // for good.
        _gActionRequest.done = 1;
    }
}

// --- Each frame

/// The text is read, or its time is over.
void _leaveRecord(Playback& play) {
    // The key of the chosen answer becomes the variant key, so it decides which records follow.
    // Without choices the old key stays.
    const s32 chosen = _choiceKey(play, play.choice);
    if (chosen >= 0) {
        sndEvtRequestScriptStart(ITEM_MENU_SOUND_CONFIRM);
        gCapConfirmedChoiceIndex = static_cast<u8>(play.choice);
        gCapVariantKey = chosen;
    }
    if (play.record->actionId) {
        _askAboutThing(play);
    } else {
        _goTo(play, gCapVariantKey);
    }
}

// Such a record leaves by itself and ignores the pad. One without text always does so, at once if
// its time is 0; one with text needs a scripted caption, a clock and a time of its own.
bool _runsByTime(const Playback& play) {
    const bool hasClock = play.isScripted && (play.isTimed || gEvsSelectedSceneKey);
    return !_hasText(play) || (hasClock && play.record->minDisplayFrames);
}

void _drawRecord(Playback& play) {
    const s32 length = _textLength(play);
    const bool advances = play.codes < length;
    // One more code appears per frame until the text is complete.
    play.codes += advances;
    CapCaptionView view = {play.codes, play.choice, 0, 0};
    capCaptionDrawPart(&_gCaption, &view);
    if (_gTextUpdate) {
        // Gives the index of the last code shown. For five codes it goes from 0 to 4 and stays
        // there, even when `codes` was set to show everything.
        _gTextUpdate(view.penX, view.baselineY, play.record->textRef.text, std::min(play.codes, length) - 1,
                     advances);
    }
}

void _stepRecord(Playback& play) {
    const s32 shownFrames = play.frames++;
    const bool isDue = shownFrames >= play.record->minDisplayFrames;
    if (_hasText(play)) {
        _drawRecord(play);
    }
    // Being resumed overrides both the minimum time and the wait for a button.
    if (play.isResumed || (_runsByTime(play) && isDue)) {
        _leaveRecord(play);
        return;
    }
    if (_runsByTime(play)) {
        return;
    }
    _moveChoice(play);
    // A press in the very first frame doesn't count, even if the record has no minimum time.
    if (!isDue || shownFrames == 0 || !padIsPressed(gPadConfirmButtonMask)) {
        return;
    }
    // The first press completes a text that is still appearing; it takes another to leave the
    // record.
    if (play.codes < _textLength(play)) {
        play.codes = CAP_CAPTION_ALL_CODES;
    } else {
        _leaveRecord(play);
    }
}

} // namespace

void capUpdatePlaybackTask(Task* task) {
    Playback& play = _gPlayback;
    // Done before the checks below, so that the next record can show, or the caption end, in this
    // same update.
    if (play.step == STEP_ACTION && _gActionRequest.done) {
        _goTo(play, gCapVariantKey);
    }
    // The selection is also empty when something outside has dropped it. Killing the task leaves
    // the cleaning up to _endPlayback().
    if (!gCapSelectedSequence || (play.step == STEP_NEXT && capCaptionIsEnd(play.record))) {
        taskKill(task);
        return;
    }
    if (play.step == STEP_NEXT) {
        _showRecord(play);
    }
    // A room that hears a cue may end the caption, or begin another one.
    if (play.task == task && play.step == STEP_SHOW) {
        _stepRecord(play);
    }
}

s32 capStartSequenceSlot(s32 commandIndex, s32 playbackMode, s32 variantKey) {
    return _startSlot(commandIndex, playbackMode, variantKey, false);
}

s32 capStartScripted(s32 commandIndex) {
    // The command is looked up here because _startSlot() would answer 1 for one that isn't there,
    // and the script would wait for a text.
    return capFindCommand(commandIndex) ? _startSlot(commandIndex, CAP_PLAYBACK_IN_PLACE, 0, true) : -1;
}

s32 capIsScripted() {
    return _gPlayback.task && _gPlayback.isScripted;
}

void capResumeRecord() {
    // Counts only for a record already on screen, because _showRecord() clears it.
    _gPlayback.isResumed = 1;
}

void capBeginSceneSync() {
    _gPlayback.isTimed = 1;
    // The record on screen has its time measured from here, not from when it appeared.
    _gPlayback.frames = 0;
}

s32 capIsBusy() {
    // Goes by the selected sequence, not the task, and so covers the time before the first record
    // shows.
    return gCapSelectedSequence != nullptr;
}

s32 capGetVariantKey() {
    return gCapVariantKey;
}

// Gives -1 when nothing plays. _endPlayback() puts the room back as the task goes.
s32 capAbortPlayback() {
    if (!_gPlayback.task) {
        return -1;
    }
    taskKill(_gPlayback.task);
    return 0;
}

// --- Files

namespace {

/// Gives how many there are before it.
s32 _findFile(s32 number, CapFile** found) {
    // Counts only slots with data. If the first and third of three slots have data, number 1 finds
    // the third and gives 1; number 5 finds nothing, leaves `found` alone and gives 2.
    s32 count = 0;
    for (const FsResourceSlot& slot : gFsResourceSlots) {
        if (slot.kind != FILE_SYSTEM_RESOURCE_DATA) {
            continue;
        }
        if (count == number) {
            *found = cyCapResolveResource(slot.data);
            break;
        }
        count++;
    }
    return count;
}

} // namespace

CapFile* capLoadedFile(s32 number) {
    CapFile* file = nullptr;
    _findFile(number, &file);
    return file;
}

s32 capSelectLoadedFile(s32 number) {
    CapFile* file = nullptr;
    const s32 count = _findFile(number, &file);
    // Without such a file the old selection stays. The three pointers change together, as entries
    // and glyphs belong to the same file.
    if (file) {
        gCapFile = file;
        gCapGlyphCells = file->glyphs;
        gCapCommandEntries = file->commands->entries;
    }
    return count;
}

void capSetTexturePage(s32 vramX, s32 vramY) {
    _gCaption.texturePageX = static_cast<s16>(vramX);
    _gCaption.texturePageY = static_cast<s16>(vramY);
}

void capReset() {
    capAbortPlayback();
    gCapConfirmedChoiceIndex = 0;
    capSetTexturePage(CAP_CAPTION_PAGE_X, CAP_CAPTION_PAGE_Y);
    // Cleared first, because capSelectLoadedFile() would keep the old file if no other is loaded.
    gCapFile = nullptr;
    capSelectLoadedFile(0);
}

void capSetTextUpdateCallback(CapTextUpdateCallback callback) {
    _gTextUpdate = callback;
}
