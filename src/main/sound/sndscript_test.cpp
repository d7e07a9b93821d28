/*
 * Plays small scripts built in memory through the whole sound system and checks both what is heard
 * and what state the scripts are in. Each test loads a bank, sends requests as the game does and
 * moves time on with run, whose result is compared as a level, with 0 for silence. Requests take
 * effect in an update, so a run has to follow before their outcome can be seen. Tests that count
 * ticks must include the one that start itself runs.
 */
#include "main/sound/sndscript.h"

#include "main/disc/fs_sinks.h"
#include "main/memory/stages.h"
#include "main/sound/sndbank_fixture.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"

#include <cstring>

namespace {

constexpr s32 EVERYTHING = static_cast<s32>(0x80000000);

class SoundScripts : public SoundTest {
protected:
    void load(u16 bankId, const std::vector<ScriptEntry>& entries) {
        // A failed ASSERT leaves only this function, so the test goes on without its bank and
        // fails again further down.
        ASSERT_EQ(feedSoundFile(soundFile(toneBank(bankId, scriptImage(entries)))), SND_LOAD_DONE);
    }
    /// Starts a sound and lets the update take the request.
    void start(s32 soundId) {
        EXPECT_EQ(sndEvtRequestScriptStart(soundId), soundId);
        run(1);
    }
};

// The gate of 0 holds the note, so the script stays active through its voice after its commands
// have ended. Controls given without a volumeScale have 0 there, and tests that use them look at
// states and results, not at loudness.
ScriptEntry _held(SndScriptEntryControls controls = {.volumeScale = 127, .panBias = 64, .maxInstances = 8}) {
    return ScriptEntry(controls).note(0, 0).tag(SND_TAG_END);
}

} // namespace

TEST_F(SoundScripts, AnEffectSoundsAndEnds) {
    load(0, {ScriptEntry().note(0, 10).note(20, 10).tag(SND_TAG_END)});
    EXPECT_EQ(run(2), 0);
    start(1);
    EXPECT_GT(run(8), 1000);
    run(4);
    // The first note was keyed in tick 1 and the second is due 20 ticks later, in tick 21. Ticks
    // 14 to 18 lie between them, and the script is found although it has no note to play.
    EXPECT_EQ(run(5), 0) << "between its notes";
    EXPECT_TRUE(sndScriptHasActiveId(1));
    EXPECT_GT(run(8), 1000);
    run(10);
    EXPECT_EQ(run(5), 0);
    EXPECT_FALSE(sndScriptHasActiveId(1));
}

TEST_F(SoundScripts, RefusedRequestsTellWhy) {
    load(0x4007, {_held(), _held({.maxInstances = 1, .flags = SND_SCRIPT_NOT_REDUCED}),
                  _held({.maxInstances = 1, .flags = SND_SCRIPT_WHILE_DISABLED})});
    // Each row sets all conditions anew, so rows don't depend on each other. Entries count from 1:
    // the bank has 1 to 3, and both entry 4 and the absent bank 0x4008 give -2, while entry 0
    // gives -3. A bank being loaded refuses only sounds of its own type, so 0x4011 blocks and
    // 0x5011 doesn't.
    struct {
        s32 soundId, result;
        bool isReduced = false, isDisabled = false;
        s32 loadedBank = 0xFF;
    } const cases[] = {
        {0, 0},
        {8, 8},
        {0x40070001, 0x40070001},
        {0x40080001, -2},
        {0x40070004, -2},
        {0x40070000, -3},
        {0x40070002, -5, true},
        {0x40070001, -4, false, true},
        {0x40070003, 0x40070003, false, true},
        {0x40070001, -1, false, false, 0x4011},
        {0x40070001, 0x40070001, false, false, 0x5011},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << std::hex << test.soundId << " -> " << test.result);
        sndVolumeSetReducedMode(test.isReduced);
        sndScriptSetTypeRequestsEnabled(!test.isDisabled, 0x40000000);
        gSndLoadBankId = test.loadedBank;
        EXPECT_EQ(sndEvtRequestScriptStart(test.soundId), test.result);
    }
    // This global outlives the test. The last row has already left the volume unreduced and the
    // type enabled.
    gSndLoadBankId = 0xFF;
}

TEST_F(SoundScripts, SoundsOfTypeOneAreThoseOfTheLoadedBank) {
    load(0x1023, {_held()});
    start(0x10010001);
    EXPECT_TRUE(sndScriptHasActiveId(0x10010001));
    // The request names bank 0x1001, but the script carries the id of bank 0x1023, which is
    // loaded, with the entry kept.
    EXPECT_EQ(_gSndScriptInstances[sndScriptFindInstanceById(0x10230001)].soundId, 0x10230001);
}

TEST_F(SoundScripts, AnotherOfTheSameWaitsOrReplacesIt) {
    load(0, {_held({.volumeScale = 127, .panBias = 64, .maxInstances = 1, .retriggerTicks = 10})});
    start(0x0001);
    const SndScript& script = _gSndScriptInstances[sndScriptFindInstanceById(1)];
    run(5);
    // The request itself succeeds and returns its id; the age is judged only when the update takes
    // it. The playing script has run far less than 10 ticks by then, so it stays.
    start(0x0201); // the tag in the middle makes no difference
    EXPECT_EQ(script.soundId, 0x0001);
    run(5);
    start(0x0201);
    // By now more than 10 ticks have passed. The new sound takes over the same script, so the
    // reference still holds, and its age of 1 shows that it began afresh.
    EXPECT_EQ(script.soundId, 0x0201);
    EXPECT_EQ(script.runningTicks, 1);
    EXPECT_GT(run(3), 1000);
}

TEST_F(SoundScripts, TheLeastImportantGivesWay) {
    constexpr SndScriptEntryControls low = {.maxInstances = 8, .priority = 1},
                                     high = {.maxInstances = 8, .priority = 9};
    load(0, {_held(low), _held(high), _held({.maxInstances = 8, .priority = 0})});
    for (s32 i = 0; i < SND_SCRIPTS; i++) {
        // Fills all eight scripts, one of them with the sound of priority 1 and the rest with
        // priority 9.
        start(i == 3 ? 1 : 2);
    }
    // Its priority of 0 is below all that play, so nobody gives way.
    start(3);
    EXPECT_FALSE(sndScriptHasActiveId(3));
    EXPECT_TRUE(sndScriptHasActiveId(1));
    // The sound comes from another bank so that it matches none that play. Another request for
    // sound 2 would replace the oldest 2 instead of the least important.
    load(0x4001, {_held(high)});
    start(0x40010001);
    EXPECT_TRUE(sndScriptHasActiveId(0x40010001));
    EXPECT_FALSE(sndScriptHasActiveId(1));
}

TEST_F(SoundScripts, AStopReachesOneSoundATypeOrAllButTheAmbience) {
    constexpr s32 SOUNDS[] = {0x1, 0x2, 0x40010001, 0x60010001};
    for (const u16 bankId : {0, 0x4001, 0x6001}) {
        load(bankId, {_held(), _held()});
    }
    struct {
        s32 selector;
        bool sounds[4];
    } const cases[] = {
        {0x1, {false, true, true, true}},
        {0x40000000, {true, true, false, true}},
        {EVERYTHING, {false, false, false, true}},
    };
    for (const auto& test : cases) {
        for (const s32 sound : SOUNDS) {
            start(sound);
        }
        // The selectors differ in reach: 0x1 has a low byte and means one sound, so 0x2 from the
        // same bank plays on.
        sndEvtRequestScriptStop(test.selector, 0);
        run(2);
        for (size_t i = 0; i != std::size(SOUNDS); i++) {
            EXPECT_EQ(sndScriptHasActiveId(SOUNDS[i]), test.sounds[i])
                << std::hex << test.selector << " " << SOUNDS[i];
        }
        sndEvtRequestScriptStop(EVERYTHING, 0);
        // Everything doesn't include the ambience, so its type needs a stop of its own before the
        // next row starts from silence.
        sndEvtRequestScriptStop(0x60000000, 0);
        run(10);
        EXPECT_EQ(run(2), 0);
    }
}

TEST_F(SoundScripts, AQuickStopCutsWhatDiesAway) {
    SoundBank bank = toneBank(0, scriptImage({ScriptEntry().note(0, 2).tag(SND_TAG_END)}));
    bank.layers[0].adsr2 = 0x1FD2; // for seconds
    ASSERT_EQ(feedSoundFile(soundFile(bank)), SND_LOAD_DONE);
    start(1);
    run(20);
    // The note was let go after 2 ticks and is still heard, so the script remains and the stop has
    // something to cut.
    EXPECT_GT(run(1), 1000);
    sndEvtRequestScriptStop(1, 0);
    run(2);
    EXPECT_EQ(run(2), 0);
}

TEST_F(SoundScripts, SoundsFadeOutAndPause) {
    load(0, {_held()});
    start(1);
    const s32 full = run(10);
    sndEvtRequestScriptMute(1);
    // A mute takes 8 ticks; 12 leave room for the fade to finish before silence is measured.
    run(12);
    EXPECT_EQ(run(5), 0);
    sndEvtRequestScriptUnmute(1);
    run(12);
    EXPECT_EQ(run(5), full);

    sndEvtRequestScriptStop(1, 30);
    // About half of the 30 ticks have passed. The wide bounds, a quarter to three quarters, test
    // that the level falls gradually without fixing the curve.
    run(15);
    const s32 half = run(1);
    EXPECT_GT(half, full / 4);
    EXPECT_LT(half, full * 3 / 4);
    EXPECT_TRUE(sndScriptHasActiveId(1));
    run(20);
    EXPECT_FALSE(sndScriptHasActiveId(1));
    EXPECT_EQ(run(5), 0);
}

TEST_F(SoundScripts, AMixGlidesToTheOtherSide) {
    load(0, {_held()});
    start(1);
    // 20 is more than the 8 that would be taken at once, so the pan glides and is seen on its way
    // after one tick.
    sndEvtRequestScriptMix(1, 20, 0);
    run(1);
    const SndScript& script = _gSndScriptInstances[sndScriptFindInstanceById(1)];
    EXPECT_EQ(script.panOffset, 2);
    run(10);
    EXPECT_EQ(script.panOffset, 20);
    // A volume of 0 is an attenuation of 127, far enough to go in steps: 8 after the first tick,
    // and the remaining 119 are covered within the next 16.
    sndEvtRequestScriptVolume(1, 0);
    run(1);
    EXPECT_EQ(script.attenuation, 8);
    run(16);
    EXPECT_EQ(run(3), 0);
}

TEST_F(SoundScripts, DuckingLastsUntilTheLastRelease) {
    load(0, {_held(),
             _held({.volumeScale = 127, .panBias = 64, .maxInstances = 1, .flags = SND_SCRIPT_UNDUCKED})});
    start(1);
    const s32 full = run(5);
    // Two acquires but at first only one release: the volume has to stay at 48 until the second.
    sndEvtRequestScriptDuckAcquire();
    sndEvtRequestScriptDuckAcquire();
    run(1);
    EXPECT_EQ(sndScriptGetMasterVolume(), 119);
    run(12);
    EXPECT_EQ(sndScriptGetMasterVolume(), 48);
    EXPECT_LT(run(3), full / 2);
    sndEvtRequestScriptDuckRelease();
    run(3);
    EXPECT_EQ(sndScriptGetMasterVolume(), 48);
    // Sound 1 is stopped first, so that the level measured next is that of the unducked sound
    // alone.
    sndEvtRequestScriptStop(1, 0);
    start(2);
    run(8);
    EXPECT_EQ(run(3), full);
    sndEvtRequestScriptDuckRelease();
    run(12);
    EXPECT_EQ(sndScriptGetMasterVolume(), 127);
}

TEST_F(SoundScripts, LoopsRepeatTheirCommands) {
    load(0, {ScriptEntry()
                 .note(0, 1)
                 .add(SndScriptLoop{.tag = SND_TAG_LOOP, .repeats = 3, .delayTicks = 5})
                 .add(SndScriptLoop{.tag = SND_TAG_LOOP, .repeats = 2})
                 .add(SndScriptWait{SND_TAG_WAIT, 4})
                 .tag(SND_TAG_LOOP_END)
                 .tag(SND_TAG_LOOP_END)
                 .note(0, 0)
                 .tag(SND_TAG_END)});
    start(1);
    run(10);
    // The loop's delay is served once, so the last note is due 29 ticks after the first, in tick
    // 30. This run ends with tick 29 and the next begins with 30, so one tick more or less in the
    // loops would show.
    EXPECT_EQ(run(18), 0);
    EXPECT_GT(run(3), 1000) << "after 5 + 3 x 2 x 4 ticks";
}

TEST_F(SoundScripts, APitchGlidesAndSoundsOnUntilItIsThere) {
    constexpr s16 OCTAVE = 12 * 128;
    ScriptEntry entry;
    entry.note(0, 0).tag(SND_TAG_END);
    // Offsets count from the start of the image. An image with one empty entry, less that entry,
    // gives the place where the entry begins.
    const size_t entryAt = scriptImage({ScriptEntry()}).size() - ScriptEntry().bytes.size();
    // Taken before the envelopes are added, so it points just behind the end tag, where the
    // commands never arrive.
    const size_t envelopeAt = entryAt + entry.bytes.size();
    SndScriptNote note;
    std::memcpy(&note, &entry.bytes[sizeof(SndScriptEntryControls)], sizeof note);
    note.pitchEnvelopeOffset = static_cast<s16>(envelopeAt);
    note.adsrOffset = static_cast<s16>(envelopeAt + sizeof(SndPitchEnvelope));
    // The note is changed by copying it out and back, as the bytes hold it without regard to
    // alignment.
    std::memcpy(&entry.bytes[sizeof(SndScriptEntryControls)], &note, sizeof note);
    entry.add(SndPitchEnvelope{.tag = SND_TAG_PITCH_ENVELOPE,
                               .attackOffset = -OCTAVE,
                               .decayOffset = OCTAVE,
                               .releaseOffset = OCTAVE,
                               .attackTicks = 10,
                               .decayTicks = 10,
                               .releaseTicks = 20});
    entry.add(SndScriptEnvelope{SND_TAG_ENVELOPE, 0x00FF, 0x1FCE}); // dies away slowly
    load(0, {entry});
    start(1);
    const SndScript& script = _gSndScriptInstances[sndScriptFindInstanceById(1)];
    const auto pitch = [&script] { return script.voices->envelope.offset; };
    run(4);
    // Five of ten attack ticks have passed, half of the way from -1536 to 1536. After ten it is at
    // 1536, and after ten more at the note's own pitch.
    EXPECT_EQ(pitch(), 0);
    run(5);
    EXPECT_EQ(pitch(), OCTAVE);
    run(15);
    EXPECT_EQ(pitch(), 0);
    EXPECT_NEAR(risesOf(60), 394, 8);
    sndEvtRequestScriptStop(1, 1);
    run(10);
    // The release glide takes 20 ticks, so after 10 the script still waits for it. It is free once
    // the glide is over, however long the tone itself takes to die away.
    EXPECT_EQ(script.state, SND_SCRIPT_RELEASING);
    run(15);
    EXPECT_EQ(script.state, SND_SCRIPT_FREE);
}

TEST_F(SoundScripts, BrokenScriptsEndWithAMessage) {
    ScriptEntry tooDeep = ScriptEntry().note(0, 1);
    // Eight loops may be open at once, so the ninth is the one that fails.
    for (s32 i = 0; i < 9; i++) {
        tooDeep.add(SndScriptLoop{.tag = SND_TAG_LOOP, .repeats = 1});
    }
    // The last two rows run off the end of the image: in one no tag is left to read, in the other
    // the tag is there but the rest of its note is not.
    struct {
        ScriptEntry entry;
        const char* message;
    } const cases[] = {
        {ScriptEntry().note(0, 0).add(SndScriptLoop{.tag = SND_TAG_LOOP}).tag(SND_TAG_LOOP_END),
         "without a pause"},
        {tooDeep, "leaves its bank or nests"},
        {ScriptEntry().note(0, 0), "leaves its bank"},
        {ScriptEntry().note(0, 0).tag(SND_TAG_NOTE), "leaves its bank"},
    };
    for (const auto& test : cases) {
        load(0, {test.entry});
        // Has to come before start, whose own tick already runs the script into its fault.
        testing::internal::CaptureStderr();
        start(1);
        run(1);
        const std::string text = testing::internal::GetCapturedStderr();
        EXPECT_NE(text.find(test.message), text.npos) << text;
        EXPECT_FALSE(sndScriptHasActiveId(1));
    }
}

TEST_F(SoundScripts, StagesShareTheirRoomsSounds) {
    gGameSession->location.stage = STAGE_SALTREACH_NIGHT;
    // A sound of type 5 moves to the bank of the stage whose sounds are shared, with its entry
    // kept. Type 4 doesn't depend on the stage and comes back as it was.
    EXPECT_EQ(sndScriptResolveStageId(0x52010005), 0x53010005);
    EXPECT_EQ(sndScriptResolveStageId(0x40010005), 0x40010005);
    gGameSession->location.stage = STAGE_SALTREACH_NIGHT;
}

TEST_F(SoundScripts, ANewAreaIsQuiet) {
    for (const u16 bankId : {0, 0x4001, 0x5201, 0x6001}) {
        load(bankId, {_held()});
        start(static_cast<s32>(bankId) << 16 | 1);
    }
    // Types 4 and 5 end with the area, while type 0 and the ambience play on.
    sndScriptResetForArea();
    run(1);
    EXPECT_TRUE(sndScriptHasActiveId(1));
    EXPECT_FALSE(sndScriptHasActiveId(0x40010001));
    EXPECT_FALSE(sndScriptHasActiveId(0x52010001));
    EXPECT_TRUE(sndScriptHasActiveId(0x60010001));
}
