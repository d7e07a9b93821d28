// Chooses the room's song from stage, area and story, loads it when another one is installed, and starts it
// once the disc rests and the view is there.
#include "main/sound/stagemusic.h"

#include "main/disc/cdqueue.h"
#include "main/memory/gameflags.h"
#include "main/memory/mem.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"

#include <iterator>

StageMusicParams gStageMusicParams;
// 255 also before the first selection, so whoever waits for it isn't held up.
u8 gStageMusicLoadState = 255;
u8 gStageRoomMusicSequence;
u8 gStageCountdownMusicEntry;
TaskDesc gStageMusicTaskDesc[] = {taskRow(TASK_PRIORITY_PROP, _stageMusicTask), TASK_ROW_END};

namespace {

constexpr s32 STAGES = 5;
// Width of an area's row, by stage - 1. It has to agree with the table sizes below, since rows are
// found by area * width + column.
constexpr u8 _gStageMusicColumnCounts[STAGES] = {8, 7, 11, 12, 10};
constexpr u8 _gStageMusicSceneEventBases[STAGES] = {9, 8, 12, 9, 20};

// Zero until filled, and _select takes a zero id as no music.
StageMusicEntry _gSaltreachMusic[STAGE_MUSIC_AREAS * 7];
StageMusicEntry _gSaltreachNightMusic[STAGE_MUSIC_AREAS * 11];
StageMusicEntry _gMineShelterMusic[STAGE_MUSIC_AREAS * 12];
StageMusicEntry _gVerdanceMusic[STAGE_MUSIC_AREAS * 10];
CY_ARRAY("stage_music/saltreach", _gSaltreachMusic);
CY_ARRAY("stage_music/saltreach_night", _gSaltreachNightMusic);
CY_ARRAY("stage_music/mine_shelter", _gMineShelterMusic);
CY_ARRAY("stage_music/verdance", _gVerdanceMusic);

StageMusicEntry _gSaltreachCountdownMusic[STAGE_MUSIC_COUNTDOWN_ROWS];
StageMusicEntry _gSaltreachNightCountdownMusic[STAGE_MUSIC_COUNTDOWN_ROWS];
StageMusicEntry _gMineShelterCountdownMusic[STAGE_MUSIC_COUNTDOWN_ROWS];
StageMusicEntry _gVerdanceCountdownMusic[STAGE_MUSIC_COUNTDOWN_ROWS];
CY_ARRAY("stage_music/saltreach_countdown", _gSaltreachCountdownMusic);
CY_ARRAY("stage_music/saltreach_night_countdown", _gSaltreachNightCountdownMusic);
CY_ARRAY("stage_music/mine_shelter_countdown", _gMineShelterCountdownMusic);
CY_ARRAY("stage_music/verdance_countdown", _gVerdanceCountdownMusic);

struct StageMusicTable {
    const StageMusicEntry* entries;
    u32 count;
};
const StageMusicTable _gStageAreaMusicTables[STAGES] = {
    {gMeridaneStageAreaMusicEntries, MERIDANE_MUSIC_ROWS},
    {_gSaltreachMusic, std::size(_gSaltreachMusic)},
    {_gSaltreachNightMusic, std::size(_gSaltreachNightMusic)},
    {_gMineShelterMusic, std::size(_gMineShelterMusic)},
    {_gVerdanceMusic, std::size(_gVerdanceMusic)},
};
const StageMusicTable _gStageCountdownMusicTables[STAGES] = {
    {gMeridaneStageCountdownMusicEntries, STAGE_MUSIC_COUNTDOWN_ROWS},
    {_gSaltreachCountdownMusic, STAGE_MUSIC_COUNTDOWN_ROWS},
    {_gSaltreachNightCountdownMusic, STAGE_MUSIC_COUNTDOWN_ROWS},
    {_gMineShelterCountdownMusic, STAGE_MUSIC_COUNTDOWN_ROWS},
    {_gVerdanceCountdownMusic, STAGE_MUSIC_COUNTDOWN_ROWS},
};

u8 _gStageMusicSequenceId; // last started or recorded
// Set by the task's first state and kept after it ends; the area requests below use it to find the
// current song.
u8 _gStageMusicColumn;
u8 _gStageMusicCountdownActive;
s16 _gStageMusicCountdownFrames;
// 1 once the start of the ambience was accepted, so that it isn't asked for again on every update.
u8 _gStageAmbientRequested;

// Counted down while a countdown song waits for the old one: after 240 passes the old song is told
// to stop quickly, and after 300 the task gives up.
constexpr s32 COUNTDOWN_FRAMES = 300, COUNTDOWN_FORCED_STOP = 60;

constexpr s32 AMBIENCE_SOUND = 0x60010001;
constexpr s32 AMBIENCE_FADE_TICKS = 30;

constexpr u8 SONG_FILES = 4, SONG_FILE_HUNDREDS = 1;

/// What the task works on.
struct StageMusicSelection {
    u16 entryIndex;
    const StageMusicEntry* table;
};
static_assert(sizeof(StageMusicSelection) == 16);

// Failed lookups point here with index 0, so _entryOf can read any selection without a null check.
constexpr StageMusicEntry NO_MUSIC[] = {{STAGE_MUSIC_NONE, STAGE_MUSIC_START}};

/// A row outside its table is one without music, and so is one that the disc left empty.
StageMusicSelection _select(const StageMusicTable (&tables)[STAGES], u32 row) {
    // Unsigned, so a negative stage also falls outside the range.
    const u32 stage = gGameSession->location.stage;
    if (stage < 1 || stage > STAGES) {
        return {0, NO_MUSIC};
    }
    const StageMusicTable& table = tables[stage - 1];
    // The null and range checks must precede the read of the row.
    if (!table.entries || row >= table.count || table.entries[row].sequenceId == 0) {
        return {0, NO_MUSIC};
    }
    return {static_cast<u16>(row), table.entries};
}

const StageMusicEntry& _entryOf(const StageMusicSelection& selection) {
    return selection.table[selection.entryIndex];
}

// Stage 2 has 7 columns, so area 3 with column 2 is row 23. A column beyond the width would read
// the next area's row, which is why stageMusicSelectColumn limits it.
StageMusicSelection _selectAreaEntry(u32 column) {
    const u32 stage = gGameSession->location.stage;
    const u32 columns = stage >= 1 && stage <= STAGES ? _gStageMusicColumnCounts[stage - 1] : 0;
    return _select(_gStageAreaMusicTables, gGameSession->location.area * columns + column);
}

bool _areaHasAmbience() {
    return _entryOf(_selectAreaEntry(0)).sequenceId == STAGE_MUSIC_AMBIENCE;
}

// The ambience mark stands where a song id would be. With column 0 chosen it would be taken for
// song 128, so it is turned into no music.
StageMusicSelection _selectAreaMusic() {
    const StageMusicSelection selection = _selectAreaEntry(_gStageMusicColumn);
    return _entryOf(selection).sequenceId == STAGE_MUSIC_AMBIENCE ? StageMusicSelection{0, NO_MUSIC}
                                                                  : selection;
}

// The task's way out in every state; it also tells those who watch gStageMusicLoadState that the
// selection is over.
void _end(Task* task) {
    gStageMusicLoadState = 255;
    taskKill(task);
}

// Recording the id lets the next selection find this song and stop it.
void _start(u8 sequenceId, s32 fadeInTicks) {
    sndEvtRequestMidiStart(sequenceId, fadeInTicks);
    _gStageMusicSequenceId = sequenceId;
    midiApplyMusicVolume(0);
}

StageMusicEntry _selectedEntry(const Task* task) {
    return _entryOf(*static_cast<const StageMusicSelection*>(task->work));
}

// --- The task's states

enum State : s32 { SELECT, LOAD, START, FINISH };

// Picks the entry and decides how much work remains: nothing, only stopping the old song, loading,
// or just starting.
void _stageMusicSelectEntry(Task* task) {
    StageMusicSelection* const selection =
        static_cast<StageMusicSelection*>(memCalloc(sizeof(StageMusicSelection), false));
    if (!selection) {
        _end(task);
        return;
    }
    task->work = selection;
    // A room's own song isn't in _gStageMusicSequenceId, so it is stopped separately, and cleared
    // so that this happens once.
    if (gStageRoomMusicSequence) {
        sndEvtRequestMidiStop(0, 1);
        gStageRoomMusicSequence = 0;
    }
    const s32 stage = gGameSession->location.stage;
    const s32 base = stage >= 1 && stage <= STAGES ? _gStageMusicSceneEventBases[stage - 1] : 0;
    // Worked out for countdown requests too, because later area requests rely on it.
    _gStageMusicColumn = stageMusicSelectColumn(stage, gMcSaveData[0].state.sceneEvent, base);
    _gStageMusicCountdownActive = task->spawnArg1.value == STAGE_MUSIC_REQUEST_COUNTDOWN;
    if (_gStageMusicCountdownActive) {
        *selection = _select(_gStageCountdownMusicTables, gStageCountdownMusicEntry);
        _gStageMusicCountdownFrames = COUNTDOWN_FRAMES;
    } else {
        *selection = _selectAreaMusic();
        // The ambience carries on between areas that both have it and fades on entering one
        // without.
        if (_gStageAmbientRequested && !_areaHasAmbience()) {
            sndEvtRequestScriptStop(AMBIENCE_SOUND, AMBIENCE_FADE_TICKS);
            _gStageAmbientRequested = 0;
        }
    }

    const StageMusicEntry entry = _entryOf(*selection);
    // Also reached for rows that are empty or outside their table.
    if (entry.sequenceId == STAGE_MUSIC_NONE) {
        sndEvtRequestMidiStop(_gStageMusicSequenceId, gStageMusicParams.fadeOutTicks);
        _end(task);
        return;
    }
    gStageMusicLoadState = 0;
    // True sends the song through LOAD, which first waits for the old one to fall silent.
    // Otherwise no file is loaded: a load-only entry just ends the old song, a song already
    // playing goes on untouched, and any other goes straight to START.
    if (midiCanSelectSequence(entry.sequenceId)) {
        if (_gStageMusicSequenceId && midiIsSequenceBusy(_gStageMusicSequenceId)) {
            // The added tick keeps the request at 1 or more when the fade is 0.
            sndEvtRequestMidiStop(_gStageMusicSequenceId, gStageMusicParams.fadeOutTicks + 1);
        }
        task->state = LOAD;
    } else if (entry.startMode == STAGE_MUSIC_START_LOAD) {
        sndEvtRequestMidiStop(_gStageMusicSequenceId, gStageMusicParams.fadeOutTicks + 1);
        _end(task);
    } else if (midiIsSequenceBusy(entry.sequenceId)) {
        _end(task);
    } else {
        task->state = START;
    }
}

// Waits until the old song is no longer busy, then queues the new file once. A room request waits
// as long as it takes; a countdown has a limit.
void _stageMusicLoadSequence(Task* task) {
    if (midiIsSequenceBusy(_gStageMusicSequenceId)) {
        if (_gStageMusicCountdownActive) {
            _gStageMusicCountdownFrames--;
            if (_gStageMusicCountdownFrames == COUNTDOWN_FORCED_STOP) {
                sndEvtRequestMidiStop(_gStageMusicSequenceId, 1);
            } else if (_gStageMusicCountdownFrames == 0) {
                // Gives up before anything was queued, so the new song is neither loaded nor
                // started.
                _end(task);
            }
        }
        return;
    }
    const StageMusicEntry entry = _selectedEntry(task);
    const FsFileLoadKey key = {.fileIndex = entry.sequenceId, .fileGroup = SONG_FILES};
    const CdCmdFileLoadArgs args = {.fileIdHundreds = SONG_FILE_HUNDREDS};
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, &args);
    const s32 request = task->spawnArg1.value;
    // A load-only entry holds back just for a room request; the same entry chosen for a countdown
    // goes on to START and plays.
    const bool onlyLoads = request == STAGE_MUSIC_REQUEST_LOAD_ONLY ||
                           (request == STAGE_MUSIC_REQUEST_ROOM && entry.startMode == STAGE_MUSIC_START_LOAD);
    task->state = onlyLoads ? FINISH : START;
}

// The load was only queued, so the song may not be started before the disc queue is idle.
void _stageMusicStartWhenCdIdle(Task* task) {
    if (!cdCmdIsIdle()) {
        return;
    }
    const StageMusicEntry entry = _selectedEntry(task);
    // Noted as the current song without a start, so the next selection knows which one to stop.
    if (entry.startMode == STAGE_MUSIC_START_RECORD) {
        _gStageMusicSequenceId = entry.sequenceId;
        _end(task);
        return;
    }
    // Countdown songs and those marked at once skip the wait for the view.
    const bool waitsForView =
        entry.startMode != STAGE_MUSIC_START_AT_ONCE && task->spawnArg1.value == STAGE_MUSIC_REQUEST_ROOM;
    if (!waitsForView || gGameSession->viewReady == 1) {
        _start(entry.sequenceId, 0);
        _end(task);
    }
}

// Keeps the task, and with it gStageMusicLoadState at 0, until the queued file is through.
void _stageMusicFinishWhenCdIdle(Task* task) {
    if (cdCmdIsIdle()) {
        _end(task);
    }
}

constexpr TaskFunc _gStageMusicStates[] = {_stageMusicSelectEntry, _stageMusicLoadSequence,
                                           _stageMusicStartWhenCdIdle, _stageMusicFinishWhenCdIdle};

// With this stage's base of 9, events up to 8 share column 0 and 9 to 19 take columns 1 to 11.
// From 20 on, columns are reused: 23 takes 3, 26 takes 8, 28 to 30 take 9 to 11, and the rest take
// 7.
s32 _mineShelterColumn(s32 sceneEvent, s32 base) {
    if (sceneEvent < 20) {
        return sceneEvent < 9 ? 0 : sceneEvent - base + 1;
    }
    switch (sceneEvent) {
    case 23:
        return 12 - base;
    case 26:
        return 17 - base;
    case 28:
        return 18 - base;
    case 29:
        return 19 - base;
    case 30:
        return 20 - base;
    default:
        return 16 - base;
    }
}

// With base 20, events 21 to 28 take columns 2 to 9. Event 20 takes 0 instead of the 1 the formula
// would give, and 29 takes that 1, since its own 10 would lie outside the 10 columns.
s32 _verdanceColumn(s32 sceneEvent, s32 base) {
    if (sceneEvent == 20 || sceneEvent == 29) {
        return sceneEvent == 29;
    }
    return sceneEvent > base - 1 ? sceneEvent - base + 1 : 0;
}

} // namespace

u8 stageMusicSelectColumn(s32 stage, s32 sceneEvent, s32 sceneEventBase) {
    s32 column = 0;
    switch (stage) {
    case 1:
    case 2:
        column = sceneEvent;
        break;
    case 3:
        // Events up to 8 have their own column; later ones share 9, except 26 and 29, which share
        // 10.
        column = sceneEvent <= 8 ? sceneEvent : sceneEvent == 26 || sceneEvent == 29 ? 10 : 9;
        break;
    case 4:
        column = _mineShelterColumn(sceneEvent, sceneEventBase);
        break;
    case 5:
        column = _verdanceColumn(sceneEvent, sceneEventBase);
        break;
    default:
        // Leaves before the width lookup below, which would be out of range for such a stage.
        return 0;
    }
    // Anything outside the row falls back to column 0: event 30 in stage 5 gives 11, beyond its 10
    // columns.
    return column >= 0 && column < _gStageMusicColumnCounts[stage - 1] ? static_cast<u8>(column) : 0;
}

// Loads nothing, and leaves entries that somebody else starts alone.
void stageMusicRequestAreaStart(s32 fadeInTicks) {
    const StageMusicEntry entry = _entryOf(_selectAreaMusic());
    if (entry.sequenceId != STAGE_MUSIC_NONE && entry.startMode != STAGE_MUSIC_START_RECORD) {
        _start(entry.sequenceId, fadeInTicks);
    }
}

void stageMusicRequestAreaReturn(s32 fadeInTicks) {
    // No music has the plain start mode, so it passes here and is turned away in
    // stageMusicRequestAreaStart.
    if (_entryOf(_selectAreaMusic()).startMode != STAGE_MUSIC_START_LOAD) {
        stageMusicRequestAreaStart(fadeInTicks);
    }
}

void stageMusicRequestAreaStop(s32 fadeOutTicks) {
    // Looks at the area's own song, not the last one started, so another song that is playing goes
    // on.
    const u8 sequenceId = _entryOf(_selectAreaMusic()).sequenceId;
    if (midiIsSequenceBusy(sequenceId)) {
        sndEvtRequestMidiStop(sequenceId, fadeOutTicks + 1);
    }
}

// Meant to be called repeatedly: each call follows the mute flag, and a start that was refused is
// tried again. In areas without ambience it does nothing; the fade there belongs to
// _stageMusicSelectEntry.
void stageMusicUpdateAreaAmbient() {
    if (!_areaHasAmbience()) {
        return;
    }
    if (gameFlagGetNibble(GAME_FLAG_STAGE_AMBIENCE_MUTED) == 1) {
        sndEvtRequestScriptStop(AMBIENCE_SOUND, AMBIENCE_FADE_TICKS);
        _gStageAmbientRequested = 0;
    } else if (!_gStageAmbientRequested) {
        // Refused as long as its bank isn't loaded.
        _gStageAmbientRequested = sndEvtRequestScriptStart(AMBIENCE_SOUND) == AMBIENCE_SOUND;
    }
}

// Sends no stop; it just lets stageMusicUpdateAreaAmbient ask again.
void stageMusicForgetAmbience() {
    _gStageAmbientRequested = 0;
}

void stageMusicForgetRequests() {
    // With 0 as the last song, the next selection doesn't ask whether an old one is still busy.
    _gStageMusicSequenceId = gStageRoomMusicSequence = 0;
    stageMusicForgetAmbience();
}

void _stageMusicTask(Task* task) {
    // One state runs for each call, so a change of state takes effect on the next.
    _gStageMusicStates[task->state](task);
}
