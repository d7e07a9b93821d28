/*
 * Checks the request queue and the audio update that empties it: how many requests fit, what a bad
 * command does, in which order tick callbacks run, and how many updates slow fields get. The tests
 * fill the queue or the callback list, let the sound system advance, then look at return values
 * and at counters kept in globals.
 */
#include "main/frame/display.h"
#include "main/sound/sound.h"
#include "main/sound/sound_fixture.h"
#include "main/sound/spu_voice.h"
#include "vantic/kernel/kernel_state.h"

namespace {

using SoundEvents = SoundTest;

s32 _gCalls[3];
s32 _gRemovals;

// Stores one more than the sum of all counts, so later calls get larger numbers: from zeros, the
// order 0, 1, 2 leaves 1, 2 and 4. Number 1 returns -1 to be removed.
template <s32 INDEX> s32 _tick(void*) {
    _gCalls[INDEX] = 1 + _gCalls[0] + _gCalls[1] + _gCalls[2];
    return INDEX == 1 ? -1 : 0;
}
void _removed(void*) {
    _gRemovals++;
}

} // namespace

TEST_F(SoundEvents, SixtyFourRequestsWaitForAnUpdate) {
    for (s32 i = 0; i < 64; i++) {
        EXPECT_EQ(sndEvtRequestMidiStop(1, 0), 0);
    }
    EXPECT_EQ(sndEvtRequestMidiStop(1, 0), -2);
    run(1);
    EXPECT_EQ(sndEvtRequestMidiStop(1, 0), 0);
}

TEST_F(SoundEvents, AnUnknownCommandEmptiesTheQueue) {
    SndEvt* const unknown = sndEvtAlloc();
    unknown->command = SND_EVT_SCRIPT_KEY_OFF + 1;
    sndEvtEnqueue(unknown);
    _gMidiSongSlots.sequenceId = 1;
    // Queued behind the bad command, so the reset throws it away and the volume stays as it was.
    sndEvtRequestMidiVolume(1, 5);
    const s16 before = _gMidiSongSlots.volumeScale;
    run(2);
    EXPECT_EQ(_gMidiSongSlots.volumeScale, before);
    EXPECT_EQ(sndEvtAlloc(), unknown) << "the pool is free again";
}

TEST_F(SoundEvents, CallbacksRunByNumberUntilTheyAreDone) {
    std::fill(std::begin(_gCalls), std::end(_gCalls), 0);
    _gRemovals = 0;
    EXPECT_EQ(audioTickInsert(_tick<2>, nullptr, 0x9002, nullptr), 0);
    EXPECT_EQ(audioTickInsert(_tick<0>, nullptr, 0x0100, nullptr), 0);
    EXPECT_EQ(audioTickInsert(_tick<1>, _removed, 0x9001, nullptr), 0);
    EXPECT_EQ(audioTickInsert(_tick<1>, _removed, 0x9001, nullptr), -2);
    run(1);
    EXPECT_LT(_gCalls[0], _gCalls[1]);
    EXPECT_LT(_gCalls[1], _gCalls[2]);
    run(1);
    EXPECT_EQ(_gRemovals, 1);
}

TEST_F(SoundEvents, SlowFieldsGetASecondUpdate) {
    const s32 clockBefore = kernel::audio_clock.exchange(1);
    gDisplayState.region = 1;
    spuInitSystem();
    const u32 before = _gSpuCompletedAudioUpdates;
    for (s32 field = 0; field < 50; field++) {
        spuRunVBlankAudioUpdate();
        Sdl3Audio_VBlank(1);
    }
    // The counter isn't set back for the test, so the difference counts: two updates for each of
    // 50 fields.
    EXPECT_EQ(_gSpuCompletedAudioUpdates - before, 100u);
    gDisplayState.region = 0;
    SetRCnt(EVENT_RCNT0, 0, 0);
    kernel::audio_clock = clockBefore;
}
