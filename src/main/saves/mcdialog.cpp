// Saving and loading, one step a frame: find the card, list its games, let the player choose one, move it.
#include "main/saves/mcdialog.h"

#include "main/frame/display.h"
#include "main/saves/mcmenu.h"
#include "main/saves/mcsave.h"
#include "main/tasks/task_types.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"
#include "vantic/os.h"

#include <algorithm>
#include <cstring>
#include <iterator>

// Outside the unnamed namespace because the header declares it. It keeps its values after a dialog
// has closed, until the next one begins.
McWork _gMcDialogWork;

namespace {

// --- File names

constexpr s32 NAME_FIXED_BYTES = 12;
// The first NAME_FIXED_BYTES characters are the same in each of this game's files; the star stands
// for the suffix.
constexpr const char* _gMcSaveFileNamePattern = "BASLUS-07386*";
// Exactly 64 characters, so that masking any number with 63 gives a valid index.
constexpr char _gMcFileNameSuffixAlphabet[] =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789;:";
static_assert(sizeof(_gMcFileNameSuffixAlphabet) == 64 + 1);

/// The file saved or loaded last, or the one just chosen.
char _gMcFileName[24] = "BASLUS-07386________";
/// The former while the player decides on the latter.
char _gMcSavedFileName[24] = "BASLUS-07386________";

// The underscore isn't in the suffix alphabet, so afterwards no name from _makeFileName can equal
// the remembered one. The terminating zero stays untouched.
void _forgetFileName() {
    for (char* const name : {_gMcFileName, _gMcSavedFileName}) {
        std::memset(name + NAME_FIXED_BYTES, '_', MEMCARD_NAME_BYTES - NAME_FIXED_BYTES);
    }
}

// Row 0 gives a suffix that begins with A, row 2 one with C; random characters fill the rest.
// Nothing here compares the name with those on the card: _mcStateOpenFile finds out whether such a
// file exists.
void _makeFileName(s32 row) {
    char* suffix = _gMcFileName + NAME_FIXED_BYTES;
    *suffix++ = _gMcFileNameSuffixAlphabet[row & 63];
    while (suffix < _gMcFileName + MEMCARD_NAME_BYTES) {
        *suffix++ = _gMcFileNameSuffixAlphabet[Vantic_Rand() & 63];
    }
}

// Compares the full fixed length, without looking for a terminating zero.
bool _isFileName(const McDirectoryEntry& entry) {
    return std::memcmp(entry.name, _gMcFileName, MEMCARD_NAME_BYTES) == 0;
}

// --- Messages

enum McMessage : s32 {
    // Indexes _gMcPrompts, so both must keep the same order. The assertion below the table checks
    // only their lengths.
    MC_ACCESS_FAILED,
    MC_CHECKING,
    MC_NO_CARD,
    MC_SAVING,
    MC_LOADING,
    MC_FORMATTING,
    MC_ASK_SAVE,
    MC_NOT_FORMATTED,
    MC_NO_DATA,
    MC_ASK_CREATE,
    MC_FORMAT_FAILED,
    MC_SAVE_FAILED,
    MC_LOAD_FAILED,
    MC_ASK_OVERWRITE,
    MC_CARD_FULL,
    MC_SELECT,
    MC_CORRUPT,
    MC_MESSAGE_COUNT,
};

constexpr const char* _gMcPrompts[][2] = {
    {"Failed to access MEMORY CARD.", "Please try again."},
    {"Checking MEMORY CARD in slot 1.", "Do not remove MEMORY CARD."},
    {"No MEMORY CARD inserted.", "Insert MEMORY CARD in slot 1."},
    {"Saving...", "Do not remove MEMORY CARD."},
    {"Loading...", "Do not remove MEMORY CARD."},
    {"Formatting...", "Do not remove MEMORY CARD."},
    {"Save game data?", ""},
    {"MEMORY CARD not formatted.", "Format MEMORY CARD?"},
    {"No game data available. Insert", "another MEMORY CARD in slot 1."},
    {"Create save data?", ""},
    {"Format Failed!", "Please try again."},
    {"Save Failed!", "Please try again."},
    {"Load Failed!", "Please try again."},
    {"Overwrite data?", ""},
    {"MEMORY CARD full. Insert", "another MEMORY CARD in slot 1."},
    {"Select data.", ""},
    {"Save data corrupted.", "Cannot load data."},
};
static_assert(std::size(_gMcPrompts) == MC_MESSAGE_COUNT);

void _drawMessage(UiObject* dialog, s32 message) {
    constexpr s32 LINES_Y[] = {-2, 15};
    uiDrawTitle(&dialog->panel, "Memory Card");
    for (s32 line = 0; line < 2; line++) {
        textDrawUiLine(dialog, dialog->panel.contentLeft.s + 2, LINES_Y[line],
                       textBytes(_gMcPrompts[message][line]), uiGetTextColor(dialog, 1), 1, 0);
    }
}

// --- States

enum McState : s32 {
    // Indexes _gMcDialogStates. The order matters beyond that: _startRequest goes to the next
    // state by adding 1, so a state that starts a request must be followed by its polling state,
    // and that by the one that handles the result.
    MC_BEGIN,
    MC_DELAY,
    MC_CONFIRM_SAVE,
    MC_ACCEPT_CARD,
    MC_POLL_CARD,
    MC_CARD_PROBED,
    MC_WAIT_INSERTION,
    MC_WAIT_REMOVAL,
    MC_CONFIRM_FORMAT,
    MC_FORMAT_CARD,
    MC_READ_DIRECTORY,
    MC_OPEN_PREVIEW,
    MC_READ_PREVIEW,
    MC_POLL_PREVIEW,
    MC_PREVIEW_READ,
    MC_SELECT_FILE,
    MC_OPEN_FILE,
    MC_CONFIRM_CREATION,
    MC_CREATE_FILE,
    MC_CONFIRM_OVERWRITE,
    MC_BEGIN_TRANSFER,
    MC_MOVE_SECTION,
    MC_POLL_SECTION,
    MC_SECTION_MOVED,
    MC_ACKNOWLEDGE,
    MC_CLOSE,
    MC_CLOSED,
    MC_STATE_COUNT,
};

// In frames. A question's last look at the card must end before the next step uses it.
constexpr s32 SHORT_DELAY = 4;
constexpr s32 ANSWER_DELAY = 12;
constexpr s32 DELAY = 14;
// Compared with the same timer that delays use, so each delay must stay below it or it would end
// as a failure of the card.
constexpr s32 CARD_PATIENCE = 180;

// The timer is also the one that counts frames without an answer from the card. With 4 frames,
// _mcStateDelay counts 3, 2, 1, 0 and sets the next state on its fourth run; that state runs in
// the frame after.
void _wait(Task* task, McWork& work, s32 frames, McState next) {
    work.cardTimer = frames;
    work.afterDelay = next;
    task->state = MC_DELAY;
}

/// Shows a message that ends the dialog once it is read.
void _fail(Task* task, McWork& work, McMessage message) {
    work.promptId = message;
    task->state = MC_ACKNOWLEDGE;
}

void _failAccess(Task* task, McWork& work) {
    _fail(task, work, work.isLoading ? MC_LOAD_FAILED : MC_ACCESS_FAILED);
}

void _failTransfer(Task* task, McWork& work) {
    _fail(task, work, work.isLoading ? MC_LOAD_FAILED : MC_SAVE_FAILED);
}

// The message is set here because _mcStateWaitCardRemoval serves several reasons and keeps the one
// it finds.
void _waitForRemoval(Task* task, McWork& work, McMessage message) {
    work.promptId = message;
    task->state = MC_WAIT_REMOVAL;
}

// Does no harm without a child: then it just gives control back to the dialog. Clearing the
// pointer lets the next state open a question of its own.
void _closeChild(Task* task, McWork& work) {
    if (work.child) {
        work.child->panel.control = 0;
        uiStartTreeClosing(work.child, work.child->owner);
        work.child = nullptr;
    }
    uiObjectOf(task)->panel.control = 1;
}

/// True once, when the player has chosen.
bool _takeAnswer(Task* task, McWork& work, s32* answer) {
    if (!work.child) {
        return false;
    }
    // While a child is open the dialog itself must not react to the pad.
    uiObjectOf(task)->panel.control = 0;
    if (work.child->result != UI_RESULT_CONFIRMED) {
        return false;
    }
    *answer = work.child->resultValue;
    // Closing also clears the child, so the same answer can't be taken twice.
    _closeChild(task, work);
    return true;
}

/// 0 until the player answers.
s32 _ask(Task* task, McWork& work, McPrompt prompt) {
    if (!work.child) {
        work.child = mcMenuOpenPrompt(uiObjectOf(task), prompt);
    }
    s32 answer = 0;
    _takeAnswer(task, work, &answer);
    return answer;
}

/// Moves on when the card has taken the request, and tries again in the next frame when not.
void _startRequest(Task* task, McWork& work, s32 isStarted) {
    work.cardTimer = isStarted ? 0 : work.cardTimer + 1;
    task->state += isStarted;
}

/// Looks again and again whether there is a card: a MemCardResult, or MEMCARD_BUSY while it is not known.
s32 _watchCard(McWork& work) {
    const s32 sync = MemCardSync(1, nullptr, &work.syncResult);
    // A negative value means that no request is under way, so a new look begins here; its result
    // comes from a later call.
    if (sync < 0) {
        MemCardExist(work.channel);
    }
    return sync == 1 ? work.syncResult : +MEMCARD_BUSY;
}

/// True when the card was taken out or changed, which ends every question about it.
bool _isCardGone(Task* task, McWork& work) {
    // Only results above MEMCARD_DONE count as a change.
    if (_watchCard(work) <= MEMCARD_DONE) {
        return false;
    }
    _closeChild(task, work);
    // Begins at the card again, because the directory and previews read so far may belong to
    // another card.
    task->state = MC_ACCEPT_CARD;
    return true;
}

void _mcStateBegin(Task* task, McWork& work) {
    if (work.isLoading) {
        // Cleared before anything is read, so that a load which fails or is cancelled leaves no
        // position pending.
        gDisplayState.control.flags.pendingPlayerPos = 0;
    }
    // Loading needs no question first, and neither does a save dialog that was spawned with an
    // argument.
    task->state = work.isLoading || task->spawnArg1.value ? MC_ACCEPT_CARD : MC_CONFIRM_SAVE;
}

void _mcStateDelay(Task* task, McWork& work) {
    if (--work.cardTimer <= 0) {
        task->state = work.afterDelay;
    }
}

void _mcStateConfirmSave(Task* task, McWork& work) {
    work.promptId = MC_ASK_SAVE;
    const s32 answer = _ask(task, work, MC_PROMPT_YES_NO);
    if (answer == MC_ANSWER_YES) {
        _wait(task, work, ANSWER_DELAY, MC_ACCEPT_CARD);
    } else if (answer) {
        // The answer of the dialog is still MC_GAME_NOT_SAVED from its start.
        task->state = MC_CLOSE;
    }
}

// --- The card

void _mcStateAcceptCard(Task* task, McWork& work) {
    work.promptId = MC_CHECKING;
    _startRequest(task, work, MemCardAccept(work.channel));
}

// Shared by the three polling states. A request that has ended moves on whether or not it
// succeeded; the state after it must look at syncResult.
void _mcStatePollCardAdvance(Task* task, McWork& work) {
    _startRequest(task, work, MemCardSync(1, nullptr, &work.syncResult) == 1);
}

void _mcStateResolveCardProbe(Task* task, McWork& work) {
    switch (work.syncResult) {
    case MEMCARD_DONE:
    case MEMCARD_NEW_CARD:
        // Only a first guess: the card is the one used before, so the remembered name may still be
        // on it. _chooseFile narrows this down to the row the player takes. Loading always reads
        // everything and forgets the old name.
        work.isLastFile = work.syncResult == MEMCARD_DONE && !work.isLoading;
        if (!work.isLastFile) {
            _forgetFileName();
        }
        _wait(task, work, SHORT_DELAY, MC_READ_DIRECTORY);
        break;
    case MEMCARD_NO_CARD:
        task->state = MC_WAIT_INSERTION;
        break;
    case MEMCARD_NOT_FORMATTED:
        // An unformatted card can hold no game, so loading has nothing to offer; only saving may
        // format it.
        if (work.isLoading) {
            _waitForRemoval(task, work, MC_NO_DATA);
        } else {
            task->state = MC_CONFIRM_FORMAT;
        }
        break;
    default:
        _failAccess(task, work);
    }
}

void _mcStateWaitCardInsertion(Task* task, McWork& work) {
    work.promptId = MC_NO_CARD;
    if (_ask(task, work, MC_PROMPT_CANCEL)) {
        // Any answer here is a cancellation, and _takeAnswer has already closed the question.
        task->state = MC_CLOSE;
    } else if (const s32 card = _watchCard(work); card != MEMCARD_BUSY && card != MEMCARD_NO_CARD) {
        _closeChild(task, work);
        task->state = MC_ACCEPT_CARD;
    }
}

void _mcStateWaitCardRemoval(Task* task, McWork& work) {
    if (_ask(task, work, MC_PROMPT_CANCEL)) {
        task->state = MC_CLOSE;
    } else if (_watchCard(work) == MEMCARD_NO_CARD) {
        _closeChild(task, work);
        // The slot is empty now, so the dialog goes on by asking for a card.
        task->state = MC_WAIT_INSERTION;
    }
}

void _mcStateConfirmCardFormat(Task* task, McWork& work) {
    work.promptId = MC_NOT_FORMATTED;
    const s32 answer = _ask(task, work, MC_PROMPT_NO_YES);
    if (answer == MC_ANSWER_YES) {
        // Set before the delay so that it is on the screen while MemCardFormat runs, which gives
        // its result within the one call.
        work.promptId = MC_FORMATTING;
        _wait(task, work, DELAY, MC_FORMAT_CARD);
    } else if (answer) {
        _wait(task, work, ANSWER_DELAY, MC_CONFIRM_SAVE);
    } else {
        _isCardGone(task, work);
    }
}

void _mcStateFormatCard(Task* task, McWork& work) {
    switch (MemCardFormat(work.channel)) {
    case MEMCARD_DONE:
        // A fresh card has no files to choose from, so the list is skipped: the name is made as
        // for row 0 and the file is created at once.
        _makeFileName(0);
        work.entryCount = 0;
        work.promptId = MC_SAVING;
        _wait(task, work, DELAY, MC_CREATE_FILE);
        break;
    case MEMCARD_NO_CARD:
        task->state = MC_WAIT_INSERTION;
        break;
    default:
        _fail(task, work, MC_FORMAT_FAILED);
    }
}

// --- The list of saved games

bool _readDirectory(McWork& work, const char* pattern) {
    return cyMemoryCardGetDirentry(work.channel, pattern, work.directory, &work.entryCount, 0,
                                   MEMCARD_BLOCKS) == MEMCARD_DONE;
}

void _mcStateReadDirectory(Task* task, McWork& work) {
    s32 blocks = 0;
    // All files first, to count the blocks in use, then this game's own. The order matters: later
    // states take the directory to hold only this game's files.
    bool isRead = _readDirectory(work, "*");
    for (s32 i = 0; isRead && i < work.entryCount; i++) {
        blocks += memCardBlocksOf(work.directory[i].size);
    }
    isRead = isRead && _readDirectory(work, _gMcSaveFileNamePattern);
    if (!isRead) {
        _failAccess(task, work);
        return;
    }
    // Files of this game take one block each. With two of them beside a foreign file of 3 blocks,
    // 5 - 2 leaves 3.
    work.foreignBlockCount = blocks - work.entryCount;
    if (work.isLoading && work.entryCount == 0) {
        _waitForRemoval(task, work, MC_NO_DATA);
        return;
    }
    // Full only when other files take every block. If one belongs to this game it can still be
    // overwritten.
    if (!work.isLoading && work.foreignBlockCount == MEMCARD_BLOCKS) {
        _waitForRemoval(task, work, MC_CARD_FULL);
        return;
    }
    const McDirectoryEntry* const first = work.directory;
    const McDirectoryEntry* const end = first + work.entryCount;
    const McDirectoryEntry* const last = std::find_if(first, end, _isFileName);
    // Loading proposes the newest game, saving the file used last. After _forgetFileName nothing
    // matches, and saving proposes row 0.
    work.selectedSlot = work.isLoading ? cyMemoryCardFindNewest(work.channel, first, work.entryCount)
                        : last == end  ? 0
                                       : static_cast<s32>(last - first);
    work.currentSlot = 0;
    task->state = work.entryCount ? MC_OPEN_PREVIEW : MC_SELECT_FILE;
}

void _mcStateOpenPreview(Task* task, McWork& work) {
    // The library has one file open at a time, so whatever an earlier step left open must go
    // first.
    MemCardClose();
    if (MemCardOpen(work.channel, work.directory[work.currentSlot].name, MEMCARD_READ) != MEMCARD_DONE) {
        _failAccess(task, work);
        return;
    }
    task->state = MC_READ_PREVIEW;
}

void _mcStateReadPreview(Task* task, McWork& work) {
    McSavePreview* const preview = &work.previews[work.currentSlot];
    // Reads just the preview out of the file, into the place of the same row; a refused request is
    // repeated in the next frame.
    _startRequest(task, work, MemCardReadData(preview, MC_PREVIEW_OFFSET, sizeof *preview));
}

void _mcStateAdvancePreview(Task* task, McWork& work) {
    if (work.syncResult != MEMCARD_DONE) {
        _failAccess(task, work);
        return;
    }
    MemCardClose();
    // Runs through the files one by one: with three, rows 0, 1 and 2 are read, and 3 leads to the
    // list.
    work.currentSlot++;
    task->state = work.currentSlot < work.entryCount ? MC_OPEN_PREVIEW : MC_SELECT_FILE;
}

void _openFileList(Task* task, McWork& work) {
    // One more row for a new file, when saving and a block is free. With 3 foreign blocks of 15,
    // up to 12 games fit: 2 games give 3 rows, 12 games give 12.
    const bool hasRoom = !work.isLoading && work.entryCount < MEMCARD_BLOCKS - work.foreignBlockCount;
    work.child = mcMenuOpenFileList(uiObjectOf(task), work.entryCount + hasRoom);
}

void _chooseFile(McWork& work, s32 row) {
    // Kept so that _confirmFile can go back to it when the player refuses.
    std::memcpy(_gMcSavedFileName, _gMcFileName, sizeof _gMcSavedFileName);
    if (row >= work.entryCount) {
        _makeFileName(row);
        work.isLastFile = false;
        return;
    }
    // Must come before the name is copied: _isFileName compares with the file used last, which the
    // copy replaces.
    work.isLastFile = work.isLastFile && _isFileName(work.directory[row]);
    std::memcpy(_gMcFileName, work.directory[row].name, MEMCARD_NAME_BYTES);
}

void _mcStateSelectFile(Task* task, McWork& work) {
    work.promptId = MC_SELECT;
    if (!work.child) {
        _openFileList(task, work);
    }
    s32 row;
    if (!_takeAnswer(task, work, &row)) {
        // The card is watched while the list is open, since the rows are worth nothing once it has
        // changed.
        _isCardGone(task, work);
        return;
    }
    if (row == MC_NO_FILE_CHOSEN) {
        task->state = work.isLoading ? MC_CLOSE : MC_CONFIRM_SAVE;
        return;
    }
    _chooseFile(work, row);
    // Only _mcStateCreateFile sets this; cleared here so that an existing file isn't overwritten
    // without a question.
    work.isNewFile = false;
    work.promptId = MC_CHECKING;
    _wait(task, work, DELAY, MC_OPEN_FILE);
}

// --- The chosen file

void _mcStateOpenFile(Task* task, McWork& work) {
    MemCardClose();
    switch (MemCardOpen(work.channel, _gMcFileName, work.isLoading ? MEMCARD_READ : MEMCARD_WRITE)) {
    case MEMCARD_DONE:
        // A file just created holds nothing to lose, so it needs no question.
        task->state = work.isLoading || work.isNewFile ? MC_BEGIN_TRANSFER : MC_CONFIRM_OVERWRITE;
        break;
    // This is how a new row shows itself: its made-up name isn't on the card. When saving, that
    // leads to the question whether to create it.
    case MEMCARD_NO_FILE:
        if (work.isLoading) {
            _waitForRemoval(task, work, MC_NO_DATA);
        } else {
            task->state = MC_CONFIRM_CREATION;
        }
        break;
    default:
        _failAccess(task, work);
    }
}

/// Goes on to `next`, or back to the list of files.
void _confirmFile(Task* task, McWork& work, McPrompt prompt, McState next) {
    const s32 answer = _ask(task, work, prompt);
    if (answer == MC_ANSWER_YES) {
        work.promptId = MC_SAVING;
        _wait(task, work, DELAY, next);
    } else if (answer) {
        // Brings back the file used last, so that a refusal doesn't cost the next save its
        // shortcut. The way back leads through the probe and reads the directory anew.
        std::memcpy(_gMcFileName, _gMcSavedFileName, sizeof _gMcFileName);
        _wait(task, work, ANSWER_DELAY, MC_ACCEPT_CARD);
    } else {
        _isCardGone(task, work);
    }
}

void _mcStateConfirmFileCreation(Task* task, McWork& work) {
    work.promptId = MC_ASK_CREATE;
    _confirmFile(task, work, MC_PROMPT_YES_NO, MC_CREATE_FILE);
}

void _mcStateCreateFile(Task* task, McWork& work) {
    // One block, as the count of foreign blocks assumes.
    switch (MemCardCreateFile(work.channel, _gMcFileName, 1)) {
    case MEMCARD_DONE:
        work.isNewFile = true;
        // Creating doesn't open the file, so _mcStateOpenFile runs again and goes on to the
        // transfer because isNewFile is set.
        task->state = MC_OPEN_FILE;
        break;
    case MEMCARD_NO_CARD:
        task->state = MC_WAIT_INSERTION;
        break;
    case MEMCARD_FULL:
        _waitForRemoval(task, work, MC_CARD_FULL);
        break;
    default:
        _fail(task, work, MC_SAVE_FAILED);
    }
}

void _mcStateConfirmOverwrite(Task* task, McWork& work) {
    work.promptId = MC_ASK_OVERWRITE;
    _confirmFile(task, work, MC_PROMPT_NO_YES, MC_BEGIN_TRANSFER);
}

void _mcStateBeginTransfer(Task* task, McWork& work) {
    work.section = 0;
    work.sectorOffset = 0;
    work.slotWriteMask = MC_ALL_SECTIONS;
    work.promptId = work.isLoading ? MC_LOADING : MC_SAVING;
    if (!work.isLoading) {
        // Packed before the sections are chosen. Only the file used last may skip some, and
        // without an image of it all are written.
        mcPackGame(work.previews, work.entryCount);
        const u8* const file = work.isLastFile ? cyMemoryCardImage(MC_FILE_BYTES) : nullptr;
        work.slotWriteMask = file ? mcChangedSections(file) : MC_ALL_SECTIONS;
    }
    task->state = MC_MOVE_SECTION;
}

void _finishTransfer(Task* task, McWork& work) {
    if (work.isLoading) {
        // Runs only after every section has been read, so a read error never gets as far as the
        // game in memory.
        if (!mcUnpackGame()) {
            _fail(task, work, MC_CORRUPT);
            return;
        }
    } else {
        // Only now does the card change, all at once.
        if (cyMemoryCardStore() != MEMCARD_DONE) {
            _failTransfer(task, work);
            return;
        }
        // Only after the store has succeeded, so a failed save isn't kept as the last one.
        mcKeepPackedGame();
        work.closeAnswer = MC_GAME_SAVED;
    }
    task->state = MC_CLOSE;
}

void _mcStateMoveSection(Task* task, McWork& work) {
    // Passes over the sections whose bit is clear, but still adds their sectors, or the later ones
    // would land in the wrong place. The mask 0x103 moves sections 0, 1 and 8 and skips 2 to 7.
    // Loading has all bits set.
    while (work.section < MC_SECTIONS && !(work.slotWriteMask >> work.section & 1)) {
        work.sectorOffset += _gMcSaveSections[work.section++].cardSectors;
    }
    if (work.section == MC_SECTIONS) {
        _finishTransfer(task, work);
        return;
    }
    const s32 offset = work.sectorOffset * MC_SECTOR_BYTES;
    const s32 bytes = _gMcSaveSections[work.section].cardSectors * MC_SECTOR_BYTES;
    // A section has the same offset in memory as in the file.
    u8* const image = gMcFileImage + offset;
    // When refused, the section's bit is still set, so the next frame asks for the same one again.
    _startRequest(task, work,
                  work.isLoading ? MemCardReadData(image, offset, bytes)
                                 : MemCardWriteData(image, offset, bytes));
}

void _mcStateFinishSection(Task* task, McWork& work) {
    if (work.syncResult != MEMCARD_DONE) {
        _failTransfer(task, work);
        return;
    }
    work.sectorOffset += _gMcSaveSections[work.section++].cardSectors;
    task->state = MC_MOVE_SECTION;
}

// --- The end

void _mcStateAcknowledge(Task* task, McWork& work) {
    // Every failure shown by _fail ends here.
    if (_ask(task, work, MC_PROMPT_OK)) {
        // The next save writes everything.
        _forgetFileName();
        task->state = MC_CLOSE;
    }
}

void _mcStateClose(Task* task, McWork& work) {
    MemCardClose();
    uiObjectOf(task)->resultValue = work.closeAnswer;
    // Set even after a successful save: it only says that the dialog is done. Whoever opened it
    // learns the outcome from resultValue.
    uiObjectOf(task)->result = UI_RESULT_CANCELLED;
    task->state = MC_CLOSED;
}

// Waits for the owner to close the dialog; the result stays readable meanwhile.
void _mcStateClosed(Task*, McWork&) {}

using McStateFunc = void (*)(Task*, McWork&);

// In the order of McState. The polling function stands in it three times, once behind each state
// that starts a request.
constexpr McStateFunc _gMcDialogStates[] = {
    _mcStateBegin,
    _mcStateDelay,
    _mcStateConfirmSave,
    _mcStateAcceptCard,
    _mcStatePollCardAdvance,
    _mcStateResolveCardProbe,
    _mcStateWaitCardInsertion,
    _mcStateWaitCardRemoval,
    _mcStateConfirmCardFormat,
    _mcStateFormatCard,
    _mcStateReadDirectory,
    _mcStateOpenPreview,
    _mcStateReadPreview,
    _mcStatePollCardAdvance,
    _mcStateAdvancePreview,
    _mcStateSelectFile,
    _mcStateOpenFile,
    _mcStateConfirmFileCreation,
    _mcStateCreateFile,
    _mcStateConfirmOverwrite,
    _mcStateBeginTransfer,
    _mcStateMoveSection,
    _mcStatePollCardAdvance,
    _mcStateFinishSection,
    _mcStateAcknowledge,
    _mcStateClose,
    _mcStateClosed,
};
static_assert(std::size(_gMcDialogStates) == MC_STATE_COUNT);

void _runDialog(Task* task, bool isLoading) {
    McWork& work = _gMcDialogWork;
    if (task->state == MC_BEGIN) {
        // Sets all other fields to zero too, so no child, timer or directory remains from the
        // dialog before.
        work = {.isLoading = isLoading, .closeAnswer = MC_GAME_NOT_SAVED, .promptId = MC_CHECKING};
    }
    // The question above a closing dialog may be gone already.
    if (uiObjectOf(task)->panel.state != UI_PANEL_CLOSING) {
        _gMcDialogStates[task->state](task, work);
        // The 181st frame in a row without progress ends the wait. The timer must be cleared, or
        // this would bring the failure back in each frame and the dialog could never close.
        if (work.cardTimer > CARD_PATIENCE) {
            work.cardTimer = 0;
            _failAccess(task, work);
        }
    }
    _drawMessage(uiObjectOf(task), work.promptId);
}

constexpr UiObjectDesc _describe(TaskFunc task) {
    return uiPanelRow(UI_STYLE_TITLED, {-144, -25, 288, 50}, 20, task);
}

} // namespace

// In the order of McDialog, which indexes it: loading first.
UiObjectDesc gMcDialogDescriptors[] = {_describe(mcLoadDialogTask), _describe(mcSaveDialogTask)};

void mcSaveDialogTask(Task* task) {
    // Random numbers go on while the player decides.
    Vantic_Rand();
    _runDialog(task, false);
}

void mcLoadDialogTask(Task* task) {
    _runDialog(task, true);
}
