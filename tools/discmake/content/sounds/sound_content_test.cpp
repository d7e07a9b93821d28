/*
 * Plays the sounds of our own disc and judges them by the loudest level that reaches the capture
 * callback. The fixture puts audio on the video clock, mounts the disc and records the peak, so
 * waiting for blanks also moves the sound on. The tests load a sound file, request an effect or a
 * song, and expect a clear peak while it plays; effects and the first song must also fall nearly
 * silent afterwards.
 */
#include "discmake/shared_disc_fixture.h"
#include "main/disc/disc_fixture.h"
#include "main/sound/midi.h"
#include "main/sound/sound.h"
#include "vantic/audio.h"
#include "vantic/kernel.h"
#include "vantic/os.h"

#include <algorithm>
#include <cstdlib>

namespace {

/// Sound follows the video clock: no device is asked, and every blank mixes its share.
struct AudioOnVideoClock {
    AudioOnVideoClock() {
        envSet("VANTIC_AUDIO_CLOCK", "video");
        Vantic_AudioDestroy();
    }
    ~AudioOnVideoClock() {
        envSet("VANTIC_AUDIO_CLOCK", "");
        Vantic_AudioDestroy();
    }
};

// The clock has to be the first base: bases are built in order, so the variable is set before
// DiscTest starts and reset after it is gone.
class OwnSounds : AudioOnVideoClock, public DiscTest {
protected:
    OwnSounds() {
        mountShared(ownDisc());
        Vantic_AudioSetCaptureCallback(_keepPeak, &mPeak);
    }
    ~OwnSounds() override { Vantic_AudioSetCaptureCallback(nullptr, nullptr); }

    s32 listen(s32 blanks) {
        mPeak = 0;
        while (blanks-- > 0) {
            VSync(0);
        }
        return mPeak;
    }

private:
    static void _keepPeak(const s16* frames, s32 count, void* peak) {
        s32& highest = *static_cast<s32*>(peak);
        // A frame holds two levels, hence twice the count. The level is widened to int before
        // std::abs, so -32768 becomes 32768 without overflow.
        std::for_each(frames, frames + count * 2,
                      [&highest](s16 level) { highest = std::max(highest, std::abs(level)); });
    }
    s32 mPeak = 0;
};

} // namespace

TEST_F(OwnSounds, TheMenusAndASongAreHeard) {
    ASSERT_TRUE(load({.fileIndex = 1}));
    for (const s32 effect : {2, 3, 4, 5, 21, 22, 59, 60}) {
        EXPECT_EQ(sndEvtRequestScriptStart(effect), effect);
        EXPECT_GT(listen(8), 500) << effect;
        listen(120);
        EXPECT_EQ(sndScriptHasActiveId(effect), 0) << effect;
        EXPECT_LT(listen(2), 20) << effect;
    }

    ASSERT_TRUE(load({.fileIndex = 1, .fileIdHundreds = 1, .fileGroup = 4}));
    sndEvtRequestMidiStart(1, 0);
    for (s32 second = 0; second < 5; second++) {
        EXPECT_GT(listen(60), 500) << second;
    }
    EXPECT_TRUE(midiIsSequenceBusy(1));
    sndEvtRequestMidiStop(1, 20);
    listen(200);
    EXPECT_LT(listen(2), 20);
}

TEST_F(OwnSounds, AllSongsOfTheJukeboxesPlay) {
    ASSERT_TRUE(load({.fileIndex = 1}));
    for (const u8 song : {9,  17, 20, 21, 22, 23, 31, 35, 36, 37, 41, 42, 43, 44, 45,
                          49, 58, 59, 60, 61, 66, 67, 74, 76, 77, 78, 82, 83, 89, 93}) {
        ASSERT_TRUE(load({.fileIndex = song, .fileIdHundreds = 1, .fileGroup = 4})) << int{song};
        sndEvtRequestMidiStart(song, 0);
        EXPECT_GT(listen(120), 500) << int{song};
        sndEvtRequestMidiStop(song, 1);
        listen(20);
    }
}
