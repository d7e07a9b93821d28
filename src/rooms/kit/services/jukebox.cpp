/*
 * Opens a menu with a list of songs and replaces the room's music by the chosen one. jukeboxOpen
 * queues the mode, whose panel task draws the list and calls _loadSong in each frame. Confirming a
 * row only notes the wanted song in _gJukebox; the fade, the loading from disc and the start then
 * follow over several frames. Leaving while a song is on its way merely hides the panel, since its
 * task has to keep running until the music plays.
 */
#include "rooms/kit/services/jukebox.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/menus/item_use.h"
#include "gameplay/menus/menu_mode.h"
#include "gameplay/menus/panel_text.h"
#include "main/disc/cdqueue.h"
#include "main/flow/stagemode.h"
#include "main/frame/displaymode.h"
#include "main/pads/pad.h"
#include "main/saves/mcsave.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/text/panel_row.h"
#include "main/text/ui_frame.h"

namespace {

// --- Its songs. Whoever has finished the game hears others in each of its modes.

struct JukeboxTrack {
    u8 sequence; // the song's number on the disc
    const char* name;
};
constexpr s32 TRACKS = 4, TRAINING_TRACKS = 3;
// NOT_CLEARED is the index of the extra last row in both tables, behind those of the four modes.
constexpr s32 GAME_MODES = 4, NOT_CLEARED = 4;

constexpr JukeboxTrack _gTrainingTracks[GAME_MODES + 1][TRAINING_TRACKS] = {
    {{20, "1. Crazy King"}, {23, "2. Eager For Blood"}, {49, "3. Heaven-sent Killer"}},
    {{20, "1. Crazy King"}, {60, "2. Pick Up The Gauntlet"}, {66, "3. Crawling Waste Emperor"}},
    {{20, "1. Crazy King"}, {22, "2. Quadrumanous Leader"}, {74, "3. Hunter's Moon"}},
    {{67, "1. Yellow Rain"}, {82, "2. Rebel Forces"}, {93, "3. Genic Reactor"}},
    {{20, "1. Crazy King"}, {21, "2. Ambush!"}, {60, "3. Pick Up The Gauntlet"}},
};
constexpr JukeboxTrack _gTracks[GAME_MODES + 1][TRACKS] = {
    {{41, "1. Ghost Town"}, {45, "2. Rock And Fire"}, {58, "3. Requiem"}, {61, "4. Dark Voice Of The Heart"}},
    {{35, "1. L.A. Maze"}, {36, "2. Lightning Operation"}, {42, "3. Wild Hunt"}, {44, "4. Snooper"}},
    {{31, "1. Curse Your Fate!"}, {59, "2. Wishwash"}, {89, "3. Mental Agony"}, {93, "4. Genic Reactor"}},
    {{76, "1. Man Made Nature"},
     {77, "2. Gazing into The Void"},
     {78, "3. Fool's Paradise"},
     {83, "4. Killing Field"}},
    {{9, "1. Tower Rendezvous"},
     {43, "2. The Vagrants"},
     {17, "3. Out Of Phase 2"},
     {37, "4. Lazing Away the Morning"}},
};

// A finished game with a mode from 0 to 3 uses that mode's row, and everything else falls to row
// 4. The range test also keeps an odd value in the save from indexing past the table. `row` must
// lie within the list in use: 0 to 2 in training, 0 to 3 otherwise.
const JukeboxTrack& _trackOf(s32 row) {
    const McSaveState& game = gMcSaveData[0].state;
    const bool hasMode = game.clearCount && game.gameMode >= 0 && game.gameMode < GAME_MODES;
    const s32 list = hasMode ? game.gameMode : NOT_CLEARED;
    return attachmentIsTrainingMode() ? _gTrainingTracks[list][row] : _gTracks[list][row];
}

// --- The panel

struct Jukebox {
    s32 chosenRow;
    u8 wanted; // the song that is to come, or 0
    // Set once the load is queued. _choose clears it, so that _loadSong starts over for another
    // song.
    bool isLoading;
    // False only in training, until the first song has started.
    bool mayLeave;
};
Jukebox _gJukebox;

constexpr s32 ALL_SONGS = 0;

void _choose(s32 row) {
    constexpr s32 FADE_TICKS = 60;
    const u8 song = _trackOf(row).sequence;
    itemMenuPlay(ITEM_MENU_SOUND_SYSTEM_CONFIRM);
    if (song != _gJukebox.wanted) {
        // The old song fades while loads still waiting in the queue are dropped, so changing one's
        // mind quickly doesn't load each song in turn.
        sndEvtRequestMidiStop(ALL_SONGS, FADE_TICKS);
        cdCmdDropQueuedTail();
        _gJukebox.wanted = song;
        _gJukebox.isLoading = false;
    }
    _gJukebox.chosenRow = row;
}

void _drawRow(UiList* list, UiPanel* panel, s32 row) {
    constexpr s8 FONT_LARGE = 4;
    panelDrawText(panel, list->rowTextX.s, list->rowTextY.s - 3, textBytes(_trackOf(row).name),
                  list->colorRgb, FONT_LARGE);
    // Confirming the chosen row again does nothing, so a song isn't restarted. As chosenRow starts
    // at -1, any row can be the first choice.
    if (row != _gJukebox.chosenRow && rowIsConfirmed(list)) {
        _choose(row);
    }
}
UiListRowCallback _gRows[] = {_drawRow};
UiList _gList;

void _begin(UiPanel* panel) {
    const bool isTraining = attachmentIsTrainingMode();
    const u8 rows = isTraining ? TRAINING_TRACKS : TRACKS;
    _gJukebox = {.chosenRow = -1, .mayLeave = !isTraining};
    _gList = {
        .rowCallbacks = _gRows, .itemCount = rows, .visibleRowCount = {rows}, .rowHeight = ui::LINE_HEIGHT};
    uiFitPanelToList(&_gList, panel);
    // Set after the assignment above, which zeroes every field that it doesn't name.
    _gList.flags = UI_LIST_ONE_CALLBACK | UI_LIST_SYSTEM_SOUND;
    panelCentre(panel, 0);
    uiUpdatePanelContentLayout(panel, nullptr, nullptr, 0);
}

/// The old song has to fade first. True once the new one plays.
bool _loadSong() {
    constexpr u8 SONGS = 4, HUNDREDS = 1;
    if (!_gJukebox.wanted) {
        return false;
    }
    // The first stage waits until no sequence is busy and queues the file once; the second waits
    // until the disc is idle. Only then does the song start, and wanted returns to 0, so true is
    // returned for a single frame per song.
    if (!_gJukebox.isLoading) {
        if (!midiIsSequenceBusy(ALL_SONGS)) {
            const FsFileLoadKey key = {.fileIndex = _gJukebox.wanted, .fileGroup = SONGS};
            constexpr CdCmdFileLoadArgs ARGS = {.fileIdHundreds = HUNDREDS};
            cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, &ARGS);
            _gJukebox.isLoading = true;
        }
        return false;
    }
    if (!cdCmdIsIdle()) {
        return false;
    }
    sndEvtRequestMidiStart(_gJukebox.wanted, 0);
    midiApplyMusicVolume(0);
    // Recorded as the music of the room, so the choice holds after the menu has closed.
    gStageRoomMusicSequence = _gJukebox.wanted;
    if (!attachmentIsTrainingMode()) {
        gGameSession->flowFlags |= GAME_SESSION_FLOW_SKIP_ENDING_MUSIC | GAME_SESSION_FLOW_KEEP_AREA_MUSIC;
    }
    _gJukebox.wanted = 0;
    _gJukebox.mayLeave = true;
    return true;
}

void _leave(UiObject* object) {
    itemMenuPlay(ITEM_MENU_SOUND_SYSTEM_BACK);
    if (_gJukebox.wanted) { // out of sight until it plays
        uiStartPanelHiding(object, object->owner);
        // The hidden panel gives up control but its task goes on, and _panelTask closes it once
        // the song has started. In training before the first song, neither branch applies and only
        // the sound is heard.
        object->panel.control = 0;
    } else if (_gJukebox.mayLeave) {
        object->result = UI_RESULT_CONFIRMED;
    }
}

void _panelTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    uiDrawPanelLabel(panel, "SELECT");
    if (panelIsNew(task)) {
        _begin(panel);
    }
    uiUpdateList(&_gList, panel);
    // _loadSong has to stand first: behind the focus test, && would skip it while the panel has
    // the focus, and no song would load with the menu in view.
    if (_loadSong() && !panelHasFocus(panel)) {
        object->result = UI_RESULT_CONFIRMED;
    } else if (panelIsPressed(panel, gPadCancelButtonMask | gPadMenuButtonMask)) {
        _leave(object);
    }
}

constexpr UiObjectDesc _gPanel = uiPanelRow(UI_STYLE_TITLED, {-112, -64, 224, 128}, 48, _panelTask);
constexpr MenuMode _gMode = {
    .open = [](Task* task) { return uiSpawnObject(&_gPanel, task->spawnArg1, 1, 1, nullptr); },
    .closingFrames = 9};
TaskDesc _gModeTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, [](Task* task) { menuModeTask(task, _gMode); });

} // namespace

void jukeboxOpen() {
    displayQueueModeTask(&_gModeTaskDesc, 0, nullptr, STAGE_ENTRY_RELOAD);
}
