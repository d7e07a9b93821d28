/*
 * Checks the sound output by the sizes of the pieces it mixes. The fixture's start() chooses clock
 * and driver, starts the output and registers a callback that appends to _pieces; tests take that
 * list through pieces() or awaitPieces(). Where totals must be exact, blanks are fed by hand with
 * Sdl3Audio_VBlank. The output outlives a single test, so _stop() runs before and after each.
 */
#include "vantic/audio.h"
#include "vantic/os.h"
#include "vantic/video.h"

#include <SDL3/SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <numeric>
#include <thread>
#include <utility>
#include <vector>

namespace {

/// Sound output from its first start, with a hook that keeps what was mixed.
class AudioOutput : public testing::Test {
protected:
    void SetUp() override { _stop(); }
    void TearDown() override { _stop(); }

    // Clock and driver are set before the start, as SDL picks its audio driver when the subsystem
    // is initialised. The callback can capture nothing, so the fixture travels as its user
    // pointer.
    void start(const char* clock, const char* driver = "dummy") {
        envSet("VANTIC_AUDIO_CLOCK", clock);
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, driver);
        started = Vantic_AudioInit();
        Vantic_AudioSetCaptureCallback(
            [](const s16*, s32 count, void* pieces) {
                static_cast<AudioOutput*>(pieces)->_pieces.push_back(count);
            },
            this);
    }

    /// The sizes of the pieces that were mixed since the last call.
    std::vector<s32> pieces() {
        // Leaves an empty list behind, so no piece is counted by two calls.
        const VanticAudioGuard guard;
        return std::exchange(_pieces, {});
    }

    /// Waits for sound, at most two seconds.
    std::vector<s32> awaitPieces(std::size_t count) {
        // 200 waits of 10 ms. The guard ends before each delay, so that other threads can take the
        // lock. After a timeout the list may be shorter than asked: check its size.
        for (s32 wait = 0; wait < 200; ++wait) {
            {
                const VanticAudioGuard guard;
                if (_pieces.size() >= count) {
                    break;
                }
            }
            SDL_Delay(10);
        }
        return pieces();
    }

    s32 started = -1;

private:
    static void _stop() {
        Vantic_AudioDestroy();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        SDL_ResetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES);
        envSet("VANTIC_AUDIO_CLOCK", "video");
    }

    std::vector<s32> _pieces;
};

TEST_F(AudioOutput, TheDeviceIsServedInPieces) {
    SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "5000");
    start("");
    ASSERT_EQ(started, 0) << SDL_GetError();
    EXPECT_FALSE(Vantic_AudioIsPaused());
    const std::vector<s32> served = awaitPieces(3);
    ASSERT_GE(served.size(), 3U);
    // A request for 5000 frames is cut at 2048: 2048 + 2048 + 904.
    EXPECT_EQ(std::vector(served.begin(), served.begin() + 3), (std::vector{2048, 2048, 904}));

    Vantic_AudioPause();
    EXPECT_TRUE(Vantic_AudioIsPaused());
    Vantic_AudioUnpause();
    EXPECT_FALSE(Vantic_AudioIsPaused());
}

TEST_F(AudioOutput, FieldsGetTheirShareOfFrames) {
    start("video");
    ASSERT_EQ(started, 0);
    const auto fields = [this](u8 pal, s32 count) {
        for (s32 field = 0; field < count; ++field) {
            Sdl3Audio_VBlank(pal);
        }
        const std::vector<s32> mixed = pieces();
        return std::accumulate(mixed.begin(), mixed.end(), 0);
    };
    // At 44100 samples a second a 59.94 Hz field is worth about 735.735, so 60 make 44144 and a
    // fraction. A 50 Hz field is worth exactly 882.
    EXPECT_EQ(fields(0, 60), 44144);
    EXPECT_EQ(fields(1, 50), 44100);
    EXPECT_EQ(fields(0, 1), 735) << "the fraction starts anew";
    // The 0.735 left over from the field before lifts this one to 736.47.
    EXPECT_EQ(fields(0, 1), 736);

    Vantic_AudioPause();
    EXPECT_TRUE(Vantic_AudioIsPaused());
    EXPECT_EQ(fields(0, 5), 0);
    EXPECT_EQ(Vantic_AudioWaitForTimer(), 0);
    Vantic_AudioUnpause();
    EXPECT_EQ(Vantic_AudioWaitForTimer(), 1);
}

TEST_F(AudioOutput, TimeGoesOnWithoutADevice) {
    Vantic_VideoSetVsyncMode(0); // another test's run may count frames instead of time
    start("", "no such driver");
    EXPECT_EQ(started, -1);
    EXPECT_TRUE(Vantic_AudioIsPaused());
    Sdl3Audio_VBlank(0);
    pieces();
    // 60 ms span three whole blanks of about 16.7 ms, which the next call makes up for.
    SDL_Delay(60);
    Sdl3Audio_VBlank(0);
    const std::vector<s32> mixed = pieces();
    EXPECT_GE(mixed.size(), 3U) << "one piece for each blank that went by";
    EXPECT_TRUE(std::ranges::all_of(mixed, [](s32 count) { return count == 735 || count == 736; }));

    SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "dummy");
    EXPECT_EQ(Vantic_AudioInit(), -1) << "the next attempt waits a second";
}

TEST_F(AudioOutput, VolumeIsAPercentage) {
    start("");
    for (const s32 refused : {101, -1}) {
        EXPECT_EQ(Vantic_AudioSetOutputVolume(refused), -1);
    }
    EXPECT_EQ(Vantic_AudioGetOutputVolume(), 100);
    EXPECT_EQ(Vantic_AudioSetOutputVolume(0), 0);
    EXPECT_EQ(Vantic_AudioGetOutputVolume(), 0);
    Vantic_AudioSetOutputVolume(100);
}

TEST_F(AudioOutput, OnlyTheHolderUnlocks) {
    start("video");
    std::atomic<bool> entered = false;
    Vantic_AudioLock();
    Vantic_AudioLock();
    Vantic_AudioUnlock();
    std::thread other([&entered] {
        Vantic_AudioUnlock(); // holds nothing
        const VanticAudioGuard guard;
        entered = true;
    });
    SDL_Delay(20);
    EXPECT_FALSE(entered);
    // Two locks need two unlocks; only this one lets the other thread's guard in.
    Vantic_AudioUnlock();
    other.join();
    EXPECT_TRUE(entered);
}

} // namespace
