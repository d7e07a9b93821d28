/*
 * Drives the stage music task frame by frame and checks which songs it loads and starts, and which
 * sounds it ends. The fixture writes a few entries into the program's own music tables; request()
 * spawns the task, steps until it reports its end or 400 frames have passed, and gathers what each
 * frame recorded. The song slot, the save data and the tables are globals that the tests set by
 * hand between requests, so the destructor clears them for the next test.
 */
#include "main/sound/stagemusic.h"

#include "main/frame/frame_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/midi.h"
#include "main/sound/sndscript.h"
#include "main/tasks/task_banks.h"
#include "port/assets/asset_records.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <string_view>

namespace {

constexpr s32 COLUMNS = 7; // of stage 2

/// A table of the disc's, as start-up fills it.
StageMusicEntry* _table(std::string_view key) {
    // A binding may have no key. It is passed over before the comparison, as a string_view cannot
    // be made from null.
    for (const CyAssetBinding& row : cyAssetBindings()) {
        if (row.key && row.key == key) {
            return static_cast<StageMusicEntry*>(row.dst);
        }
    }
    return nullptr;
}

class StageMusic : public FrameTest {
protected:
    StageMusic() {
        gGameSession->location = {.area = area::SaltreachGeneralStore, .stage = STAGE_SALTREACH};
        gGameSession->viewReady = 1;
        // Event 4 selects column 4, so this room's song is rows[3 * 7 + 4] = rows[25], sequence
        // 20. Event 5 moves on to rows[26], sequence 21.
        gMcSaveData[0].state.sceneEvent = 4;
        rows[3 * COLUMNS + 4] = {20, STAGE_MUSIC_START};
        rows[3 * COLUMNS + 5] = {21, STAGE_MUSIC_START_RECORD};
        countdownRows[9] = {30, STAGE_MUSIC_START};
        gStageMusicParams = {};
        request(STAGE_MUSIC_REQUEST_ROOM); // whatever played before is over
        // With sequence 0 in the slot, a test's first request for song 20 finds it not installed
        // and has to load it.
        play(0, MIDI_STOPPED);
    }
    ~StageMusic() override {
        std::fill_n(rows, STAGE_MUSIC_AREAS * COLUMNS, StageMusicEntry{});
        std::fill_n(countdownRows, STAGE_MUSIC_COUNTDOWN_ROWS, StageMusicEntry{});
        _gMidiSongSlots.status = MIDI_STOPPED;
        _gMidiSongSlots.sequenceId = MIDI_SEQUENCE_NONE;
        gMcSaveData[0] = {};
        sndEvtReset();
    }

    static void play(u8 sequenceId, MidiStatus status) {
        _gMidiSongSlots.sequenceId = sequenceId;
        _gMidiSongSlots.status = status;
    }
    /// Runs the task to its end. Gives the songs that it loaded and started, and the sounds that it ended.
    struct Outcome {
        std::vector<s32> loaded, started, stopped;
        s32 frames;
    };
    Outcome request(s32 mode) {
        Outcome outcome = {};
        taskSpawnFromTableOnDefaultList(gStageMusicTaskDesc, 0, mode, nullptr);
        // Cleared after the spawn and before the first step: a value left by the last request
        // would end the loop at once.
        gStageMusicLoadState = 0;
        while (gStageMusicLoadState == 0 && outcome.frames < 400) {
            step();
            outcome.frames++;
            for (const CdCmdEntry& entry : discWork) {
                EXPECT_EQ(entry.fileGroup, 4);
                EXPECT_EQ(entry.args.file.fileIdHundreds, 1);
                outcome.loaded.push_back(entry.fileIndex);
            }
            outcome.started.insert(outcome.started.end(), musicStarted.begin(), musicStarted.end());
            outcome.stopped.insert(outcome.stopped.end(), soundsStopped.begin(), soundsStopped.end());
        }
        return outcome;
    }

    // Both pointers are set before the constructor's body runs, which already writes through them.
    StageMusicEntry* const rows = _table("stage_music/saltreach");
    StageMusicEntry* const countdownRows = _table("stage_music/saltreach_countdown");
};

using Songs = std::vector<s32>;

} // namespace

// Events without a column of their own fall to column 0: in stage 5, event 29 gives 1 and event 22
// gives 3, but 7 and 40 give 0. So do the negative events.
TEST(StageMusicColumn, FollowsTheStory) {
    constexpr struct {
        s32 stage, sceneEvent, base, column;
    } cases[] = {
        {1, 5, 9, 5},    {1, 8, 9, 0},   {2, -1, 8, 0},  {3, 8, 12, 8},  {3, 27, 12, 9},
        {3, 29, 12, 10}, {4, -3, 9, 0},  {4, 8, 9, 0},   {4, 12, 9, 4},  {4, 23, 9, 3},
        {4, 26, 9, 8},   {4, 30, 9, 11}, {4, 25, 9, 7},  {5, 20, 20, 0}, {5, 29, 20, 1},
        {5, 22, 20, 3},  {5, 7, 20, 0},  {5, 40, 20, 0}, {6, 3, 0, 0},
    };
    for (const auto& test : cases) {
        EXPECT_EQ(stageMusicSelectColumn(test.stage, test.sceneEvent, test.base), test.column)
            << "stage " << test.stage << ", event " << test.sceneEvent;
    }
}

TEST_F(StageMusic, ARoomsRowChoosesItsSong) {
    Outcome outcome = request(STAGE_MUSIC_REQUEST_ROOM);
    EXPECT_EQ(outcome.loaded, Songs{20});
    EXPECT_EQ(outcome.started, Songs{20});

    play(20, MIDI_PLAYING);
    outcome = request(STAGE_MUSIC_REQUEST_ROOM);
    EXPECT_EQ(outcome.loaded, Songs{}) << "it plays already";
    EXPECT_EQ(outcome.started, Songs{});

    play(20, MIDI_STOPPED);
    outcome = request(STAGE_MUSIC_REQUEST_ROOM);
    EXPECT_EQ(outcome.loaded, Songs{}) << "it is installed";
    EXPECT_EQ(outcome.started, Songs{20});

    gMcSaveData[0].state.sceneEvent = 5;
    outcome = request(STAGE_MUSIC_REQUEST_ROOM);
    EXPECT_EQ(outcome.loaded, Songs{21});
    EXPECT_EQ(outcome.started, Songs{}) << "a scene starts it";

    for (const u8 area : {10, 255}) {
        gGameSession->location.area = area;
        outcome = request(STAGE_MUSIC_REQUEST_ROOM);
        EXPECT_EQ(outcome.loaded, Songs{}) << "no row for area " << s32{area};
    }
}

TEST_F(StageMusic, ABattlesOwnSongDoesNotComeBackAfterIt) {
    // Event 6 reads column 6, which is rows[27]: song 22 is the battle's own, and the return must
    // then start nothing.
    rows[3 * COLUMNS + 6] = {22, STAGE_MUSIC_START_LOAD};
    for (const auto& [sceneEvent, songs] : {std::pair(s8{4}, Songs{20}), {s8{6}, Songs{}}}) {
        gMcSaveData[0].state.sceneEvent = sceneEvent;
        request(STAGE_MUSIC_REQUEST_LOAD_ONLY);
        // Drops what the request recorded. The call below starts its song at once, without a step.
        musicStarted.clear();
        stageMusicRequestAreaReturn(0);
        EXPECT_EQ(musicStarted, songs) << "event " << +sceneEvent;
    }
}

TEST_F(StageMusic, WaitsForTheView) {
    gGameSession->viewReady = 0;
    EXPECT_EQ(request(STAGE_MUSIC_REQUEST_ROOM).frames, 400);
    gGameSession->viewReady = 1;
    // The task spawned above is still waiting, so one frame is enough and no new request is made.
    step();
    EXPECT_EQ(musicStarted, Songs{20});
}

TEST_F(StageMusic, AnAreasAmbienceIsHeardWhileThePlayerIsThere) {
    // The upper half of the sound's number is its bank: 0x60010001 belongs to bank 0x6001, which
    // is forgotten below.
    const Songs ambience = {0x60010001};
    // The ambience mark stands in column 0 and counts although event 4 selects column 4 for the
    // song.
    rows[3 * COLUMNS].sequenceId = STAGE_MUSIC_AMBIENCE;
    spawn(_gTaskSystemDescs.rows[SYSTEM_TASK_PLAY_CLOCK].callback);
    step();
    EXPECT_EQ(soundsStarted, ambience);
    step();
    EXPECT_EQ(soundsStarted, Songs{});
    const SndBankSlot bank = {.bankId = 0x6001};
    sndScriptForgetBank(&bank);
    step();
    EXPECT_EQ(soundsStarted, ambience) << "the next area brought the bank anew";
    gameFlagSetNibble(GAME_FLAG_STAGE_AMBIENCE_MUTED, 1);
    step();
    EXPECT_EQ(soundsStopped, ambience);
    gameFlagSetNibble(GAME_FLAG_STAGE_AMBIENCE_MUTED, 0);
    step();
    EXPECT_EQ(soundsStarted, ambience);

    gGameSession->location.area = 4;
    EXPECT_EQ(request(STAGE_MUSIC_REQUEST_ROOM).stopped, ambience);
}

TEST_F(StageMusic, ABattlesSongDoesNotWaitForEver) {
    request(STAGE_MUSIC_REQUEST_ROOM);
    play(20, MIDI_PLAYING);
    gStageCountdownMusicEntry = 9;
    // Song 20 keeps playing here, so the task gives up its wait in frame 301, before the loop's
    // own limit of 400.
    EXPECT_EQ(request(STAGE_MUSIC_REQUEST_COUNTDOWN).frames, 301);
    play(20, MIDI_STOPPED);
    EXPECT_EQ(request(STAGE_MUSIC_REQUEST_COUNTDOWN).started, Songs{30});
}
