/*
 * Plays small songs, written event by event, and judges the player by the sound that comes out. A
 * test fills a SongWriter, hands the finished bytes to play and moves time on with run, whose
 * result it reads as loudness, or with risesOf, which it reads as pitch. Song state, display
 * region and the saved volume option are globals, so tests that try several songs call
 * midiInitSystem before each one.
 */
#include "discmake/sound_file.h"
#include "main/frame/display.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/sound/sound_fixture.h"

#include <functional>

namespace {

// The tests expect about 441 rises a second from this key.
constexpr u8 KEY = 69;
// Two quarters a second, at 60 updates a second.
constexpr s32 UPDATES_PER_QUARTER = 30; // at 120 quarters a minute
constexpr u16 TICKS_PER_QUARTER = 48;

class Midi : public SoundTest {
protected:
    static SongWriter begin() {
        SongWriter song(TICKS_PER_QUARTER);
        song.tempo(120);
        return song;
    }
    /// Two quarters: a note and a rest.
    static void addNote(SongWriter& song) {
        song.event({0x90, KEY, 127});
        song.wait(TICKS_PER_QUARTER);
        song.event({0x80, KEY});
        song.wait(TICKS_PER_QUARTER);
    }
    // The wait of 100000 ticks is over 2000 quarters, so the note outlasts every test that uses
    // it.
    void playHeldNote() {
        SongWriter song = begin();
        song.event({0x90, KEY, 127});
        song.wait(100000);
        play(song.finish());
        ASSERT_GT(run(5), 1000);
    }
    /// How many notes are heard, with rests between them.
    s32 notesIn(s32 updates) {
        s32 notes = 0;
        for (bool sounded = false; updates > 0; updates--) {
            const bool sounds = run(1) > 0;
            // Counts the steps from silence to sound, so a note that lasts many updates counts
            // once, and two notes without a silent update between them count as one.
            notes += sounds && !sounded;
            sounded = sounds;
        }
        return notes;
    }
};

} // namespace

TEST_F(Midi, ASongSoundsAtItsPitchAndLoopsForEver) {
    SongWriter song = begin();
    song.startLoop(127);
    addNote(song);
    song.endLoop();
    play(song.finish());
    for (s32 pass = 0; pass < 130; pass++) { // more than a loop can count
        // In 25 updates 441 * 25 / 60 = 183 rises are due. The last five updates of the quarter
        // are left out here.
        EXPECT_NEAR(risesOf(UPDATES_PER_QUARTER - 5), 441 * (UPDATES_PER_QUARTER - 5) / 60, 4) << pass;
        // Passes those five and five more in which the released note dies away. With the 20 silent
        // updates and the last 5, a pass makes 60, exactly two quarters; otherwise the checks
        // would drift from the song.
        run(10);
        EXPECT_EQ(run(UPDATES_PER_QUARTER - 10), 0) << pass;
        run(5);
        if (HasFailure()) {
            return;
        }
    }
}

TEST_F(Midi, ALoopPlaysOnceMoreThanItCounts) {
    SongWriter song = begin();
    song.startLoop(3);
    addNote(song);
    song.endLoop();
    play(song.finish());
    // Twelve quarters have room for six notes, so a loop that ran too often would show.
    EXPECT_EQ(notesIn(12 * UPDATES_PER_QUARTER), 4);
}

TEST_F(Midi, NotesWithoutAStatusByteAndBendsAreHeard) {
    SongWriter song = begin();
    song.event({0x90, KEY, 127});
    // No status byte: velocity 0 releases the first note, and the next pair starts one an octave
    // lower at the same moment.
    song.event({KEY, 0});
    song.event({KEY - 12, 127});
    song.wait(TICKS_PER_QUARTER);
    // Both bytes at 127 make the highest bend, 8191.
    song.event({0xE0, 127, 127});
    song.wait(100000);
    play(song.finish());
    // Twenty updates are a third of a second, and the lower octave has half the rises: about 73.
    EXPECT_NEAR(risesOf(20), 441 / 2 / 3, 3);
    run(UPDATES_PER_QUARTER);
    // By now 50 updates have gone by, well past the bend at 30, and it has lifted the note by an
    // octave to about 147 rises.
    EXPECT_NEAR(risesOf(20), 441 / 3, 3);
}

TEST_F(Midi, TicksFollowTheTempoOfTheRegion) {
    // A minute has 120 * 480 = 57600 ticks. That is 16 * 3600 with nothing over for region 0, and
    // 9 * 6000 with 3600 carried for region 1.
    for (const auto& [region, ticks, carried] : {std::tuple{1, 9, 3600}, {0, 16, 0}}) {
        midiInitSystem();
        gDisplayState.region = static_cast<u8>(region);
        SongWriter song(480);
        song.tempo(120);
        song.wait(100000);
        play(song.finish());
        run(1); // at the tempo before the song's own
        MidiTrack& track = _gMidiSongSlots.tracks[0];
        // A fraction left by the first update would add to the one measured here.
        track.tickFraction = 0;
        const s32 before = _gMidiSongSlots.songTicks;
        midiTick(nullptr);
        EXPECT_EQ(_gMidiSongSlots.songTicks - before, ticks);
        EXPECT_EQ(track.tickFraction, carried);
    }
    // The region is global and would otherwise stay set for later tests.
    gDisplayState.region = 0;
}

TEST_F(Midi, DamagedSongsStop) {
    struct Case {
        const char* name;
        std::function<void(SongWriter&)> write;
        bool plays;
    };
    const auto repeat = [](s32 times, std::initializer_list<u8> event) {
        // The bytes are copied into a vector because the list's own storage is gone by the time
        // the writer is called.
        return [times, event = std::vector<u8>(event)](SongWriter& song) {
            for (s32 i = 0; i < times; i++) {
                song.event({event[0], event[1], event[2]});
            }
        };
    };
    // A call with distance 0 goes on right behind itself but still takes a return place, so a row
    // of them fills the stack. In the other rows 0x80 0 is a jump of -32768, and the four size
    // bytes make 0x0FFFFFFF. An instrument the bank lacks is silent but no reason to stop.
    const Case cases[] = {
        {"nine calls", repeat(9, {0xF5, 0, 0}), true},
        {"ten calls", repeat(10, {0xF5, 0, 0}), false},
        {"a call out of the file", repeat(1, {0xF5, 0x80, 0}), false},
        {"a return without a call", [](SongWriter& song) { song.event({0xF6}); }, false},
        {"a tempo without length",
         [](SongWriter& song) {
             song.event({0xFF, 0x51, 3, 0, 0, 0});
         },
         false},
        {"a text longer than the file",
         [](SongWriter& song) {
             song.event({0xFF, 1, 0xFF, 0xFF, 0xFF, 0x7F});
         },
         false},
        {"an exclusive message without end",
         [](SongWriter& song) {
             song.event({0xF0, 1});
         },
         false},
        {"a loop that takes no time",
         [](SongWriter& song) {
             // There is no wait between start and end, so without a stop the player would stay in
             // this loop within a single update.
             song.startLoop(127);
             song.endLoop();
         },
         false},
        {"an unknown instrument",
         [](SongWriter& song) {
             song.event({0xC0, 200});
         },
         true},
    };
    for (const Case& row : cases) {
        midiInitSystem();
        SongWriter song = begin();
        row.write(song);
        addNote(song);
        play(song.finish());
        run(3);
        EXPECT_EQ(midiIsSequenceBusy(0), row.plays) << row.name;
    }
}

TEST_F(Midi, FilesThatAreNoSongsDontStart) {
    SongWriter song = begin();
    addNote(song);
    const std::vector<u8> whole = song.finish();
    // One flipped bit in either place has to be enough for the file to be refused.
    for (const size_t damaged : {0u, 5u}) { // the mark, and the length that leads to the track
        midiInitSystem();
        std::vector<u8> file = whole;
        file[damaged] ^= 0x40;
        play(file);
        run(1);
        EXPECT_FALSE(midiIsSequenceBusy(0)) << damaged;
    }
    // One byte more than a sequence may have.
    EXPECT_FALSE(midiInstallSequence(7, whole.data(), MIDI_SEQUENCE_BYTES + 1));
    install(whole);
    // Asking for 8 is accepted with 0, yet nothing plays after the update; 0xFF below is turned
    // down at once.
    EXPECT_EQ(sndEvtRequestMidiStart(8, 0), 0);
    run(1);
    EXPECT_FALSE(midiIsSequenceBusy(0));
    EXPECT_EQ(sndEvtRequestMidiStart(0xFF, 0), -3);
}

TEST_F(Midi, AStopFadesAndFreesTheVoices) {
    playHeldNote();
    const s32 loud = run(1);
    sndEvtRequestMidiStop(7, 31); // counts as 28
    // Half of the 28 updates, so the level should be near the middle; the wide bounds leave room
    // for the shape of the fade.
    run(14);
    const s32 half = run(1);
    EXPECT_GT(half, loud / 4);
    EXPECT_LT(half, loud * 3 / 4);
    EXPECT_TRUE(midiIsSequenceBusy(7));
    // Makes 30 updates since the request, two more than the fade needs.
    run(15);
    EXPECT_FALSE(midiIsSequenceBusy(7));
    // Time for the released voices to die away, after which their slots must read -1.
    run(30);
    EXPECT_EQ(run(1), 0);
    for (const MidiNoteSlot& slot : _gMidiSongSlots.voiceSlots) {
        EXPECT_EQ(slot.voice, -1);
    }
    // The song is started again without a new install, so a stop must leave the installed file
    // usable.
    sndEvtRequestMidiStart(7, 0);
    EXPECT_GT(run(5), 1000);
}

TEST_F(Midi, TheMusicIsAsLoudAsThePlayerSet) {
    playHeldNote();
    const s32 normal = run(2);
    const auto levelAt = [&](s32 option) {
        gMcSaveData[0].state.musicVolume = static_cast<s8>(option);
        midiApplyMusicVolume(0);
        // The first two updates let the new volume take effect; the next two are measured.
        run(2);
        return run(2);
    };
    EXPECT_NEAR(levelAt(1), normal / 2, 20);
    EXPECT_EQ(levelAt(2), 0);
    // Going back to full also sets the level that the mute test below starts from.
    EXPECT_EQ(levelAt(0), normal);

    midiMuteMusic();
    run(2);
    EXPECT_EQ(run(2), 0);
    midiUnmuteMusic();
    run(2);
    EXPECT_EQ(run(2), normal);

    midiSetMusicVolume(0);
    run(2);
    EXPECT_EQ(run(2), 0);
}

TEST_F(Midi, ANewSongKeepsToThePlayersChoice) {
    // Set before the song starts, so a new song must take up the option by itself.
    gMcSaveData[0].state.musicVolume = 2; // off
    SongWriter song = begin();
    song.event({0x90, KEY, 127});
    song.wait(100000);
    play(song.finish());
    EXPECT_EQ(run(5), 0);
    // Silence must not be taken for the end: the song runs on, and its held note is heard once the
    // volume returns.
    EXPECT_TRUE(midiIsSequenceBusy(7));
    gMcSaveData[0].state.musicVolume = 0;
    midiApplyMusicVolume(0);
    run(2);
    EXPECT_GT(run(2), 1000);
}
