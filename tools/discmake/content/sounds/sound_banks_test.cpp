/*
 * Feeds the made bank files to the engine, starts their sounds by id and judges them by the peaks
 * that run returns; further tests look at rendered samples or at file sizes alone. A sound's id
 * has its bank's id in the upper half and its number in the lower, and the bank's first hex digit
 * tells its kind. A file has to be loaded before its sounds are started. Sounds are run out before
 * the next is measured, or the tail of one would count in the peak of another.
 */
#include "discmake/content/sounds/ambience.h"
#include "discmake/content/sounds/sound_banks.h"
#include "main/disc/fs_sinks.h"
#include "main/sound/sndbank_fixture.h"
#include "main/sound/sound.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

constexpr s32 LOUDEST = 32767;

class SoundBanks : public SoundTest {
protected:
    // The bank has to exist, as the result of the search is used unchecked. The reference stays
    // valid, since the list lives as long as the program.
    static const SoundBankFile& bank(u16 id) {
        return *std::ranges::find(soundBankFiles(), id,
                                  [](const SoundBankFile& file) { return file.bank.id; });
    }
    /// The peak of a sound's first half second.
    s32 peakOf(s32 sound) {
        EXPECT_EQ(sndEvtRequestScriptStart(sound), sound);
        const s32 peak = run(30);
        sndEvtRequestScriptStop(sound, 0);
        // Lets the sound die away, so that it doesn't add to the next peak.
        run(90);
        return peak;
    }
};

} // namespace

TEST_F(SoundBanks, EverySoundIsHeardWithoutClippingAndComesToItsEnd) {
    // In updates, 60 a second. LONGEST has to be a multiple of STEP, because the loops below
    // compare with != and would otherwise step past it.
    constexpr s32 STEP = 10, LONGEST = 4 * 60;
    for (const auto& [bank, file] : soundBankFiles()) {
        ASSERT_EQ(feedSoundFile(file), SND_LOAD_DONE) << std::hex << bank.id;
        for (const auto& [number, sound] : bank.sounds) {
            const s32 id = bank.id << 16 | number;
            ASSERT_EQ(sndEvtRequestScriptStart(id), id) << std::hex << id;
            s32 peak = 0;
            // The first step is run without asking, which gives the request an update to take hold
            // before its script is looked for.
            for (s32 updates = 0; updates != LONGEST && (updates == 0 || sndScriptHasActiveId(id));
                 updates += STEP) {
                peak = std::max(peak, run(STEP));
            }
            EXPECT_GT(peak, 1500) << std::hex << id;
            EXPECT_LT(peak, LOUDEST) << std::hex << id;
            // A sound without layers takes after another and doesn't say itself whether it loops,
            // so what it does is taken as the answer. The check below therefore only binds sounds
            // that have layers.
            const bool loops = sound.loops || (sound.layers.empty() && sndScriptHasActiveId(id));
            EXPECT_EQ(sndScriptHasActiveId(id), loops) << std::hex << id;
            if (loops) {
                EXPECT_GT(run(LONGEST), 1000) << std::hex << id << " isn't heard again";
                sndEvtRequestScriptStop(id, 1);
                run(60);
                EXPECT_FALSE(sndScriptHasActiveId(id)) << std::hex << id;
            }
            // Stops at the first silent step, or after 24 of them.
            for (s32 updates = 0; updates != LONGEST && run(STEP) > 0; updates += STEP) {
                // its last note dies away
            }
        }
    }
}

TEST_F(SoundBanks, AShotIsLoudAndAStepIsSoft) {
    for (const u16 id : {0x2002, 0x1001}) {
        ASSERT_EQ(feedSoundFile(bank(id).file), SND_LOAD_DONE);
    }
    // The three are played one after another, in this order. From here on the name run means the
    // peak of that step and hides the fixture's function, which peakOf still reaches.
    const s32 shot = peakOf(0x20020004), walk = peakOf(0x10000059), run = peakOf(0x1000005B);
    EXPECT_GT(shot, 2 * run);
    EXPECT_GT(run, walk);
}

/// A clock ticks, and is silent in between.
TEST(SoundLoops, WhatIsShortIsHeardOnceInEachRound) {
    Sound tick = sounds::click(900);
    // At level 0 this layer isn't heard, but its 700 ms lengthen the round far beyond the click.
    // The second half of the samples must then be zero.
    tick.layers.push_back({.of = {Timbre::TONE, 100, 100, 700}, .level = 0});
    tick.loops = true;
    const std::vector<s16> samples = renderSound(tick).samples;
    const auto middle = samples.begin() + std::ssize(samples) / 2;
    EXPECT_GT(std::ranges::max(samples), LOUDEST / 2);
    EXPECT_TRUE(std::all_of(middle, samples.end(), [](s16 sample) { return sample == 0; }));
}

/// Else it beats, or clicks.
TEST(SoundLoops, WindIsLongAndItsEndMeetsItsBeginning) {
    // SHORTEST is 61,740 samples, or 1.4 seconds.
    constexpr s32 ROOMS = 5, SHORTEST = 44100 * 14 / 10;
    s32 winds = 0;
    for (const auto& [bank, file] : soundBankFiles()) {
        for (const auto& [number, sound] : bank.sounds) {
            if (!sound.loops || sound.layers.empty()) {
                continue;
            }
            const auto [samples, octavesDown] = renderSound(sound);
            // The steepest step between neighbours is the measure for the seam: if the jump from
            // the last sample to the first is no larger, it doesn't stand out. There has to be at
            // least one sample, or the loop would miss its end.
            s32 steepest = 0;
            for (size_t i = 1; i != samples.size(); i++) {
                steepest = std::max(steepest, std::abs(samples[i] - samples[i - 1]));
            }
            EXPECT_LE(std::abs(samples.front() - samples.back()), steepest)
                << std::hex << bank.id << ' ' << +number;
            const bool isWind = std::ranges::all_of(sound.layers, [](const SoundLayer& layer) {
                return layer.of.timbre == Timbre::HISS && layer.delay == 0 && layer.times == 1;
            });
            if (bank.id >> 12 == ROOMS && isWind) {
                winds++;
                // A sample that is an octave down plays for twice as long, so 40,000 of its
                // samples count as 80,000.
                EXPECT_GE(std::ssize(samples) << octavesDown, SHORTEST)
                    << std::hex << bank.id << ' ' << +number;
            }
        }
    }
    // Without this the test would also pass if no sound were taken for wind.
    EXPECT_GT(winds, 20);
}

TEST_F(SoundBanks, AnAmbienceGoesOnSoftlyUntilItIsStopped) {
    // All ambiences answer to the same id, so one is stopped and run out before the next file is
    // fed.
    constexpr s32 AMBIENCE = 0x60010001, ROUND = 64 * 60;
    for (const std::vector<u8>& file : ambienceFiles()) {
        ASSERT_EQ(feedSoundFile(file), SND_LOAD_DONE);
        ASSERT_EQ(sndEvtRequestScriptStart(AMBIENCE), AMBIENCE);
        run(3 * 60); // it swells
        // Fourteen windows of five seconds make 70 seconds, which is past the end of a round of
        // 64. A gap as long as a window would fail the lower bound.
        for (s32 updates = 0; updates < ROUND + 5 * 60; updates += 5 * 60) {
            const s32 peak = run(5 * 60);
            EXPECT_GT(peak, 100);
            EXPECT_LT(peak, LOUDEST / 4);
        }
        sndEvtRequestScriptStop(AMBIENCE, 30);
        run(4 * 60);
        EXPECT_FALSE(sndScriptHasActiveId(AMBIENCE));
        EXPECT_LT(run(10), 20);
    }
}

/// Else the game would have one or the other.
TEST(SoundBankSizes, NoBankIsToldTwice) {
    std::set<u16> ids;
    for (const SoundBankFile& file : soundBankFiles()) {
        EXPECT_TRUE(ids.insert(file.bank.id).second) << std::hex << file.bank.id;
    }
}

/// Three characters, and one bank of each other kind, may be loaded at once; a song takes up to 64 KB. Rooms
/// have what the largest of all others leave.
TEST(SoundBankSizes, TheLargestOfEachKindFitIntoSoundMemoryTogether) {
    constexpr size_t SOUND_MEMORY = 0x7B440 - 0x1010, SONG = 0x10000;
    constexpr s32 CHARACTERS = 4, ROOMS = 5;
    std::map<s32, size_t> largest;
    for (const auto& [bank, file] : soundBankFiles()) {
        // A kind that isn't in the map yet begins at 0.
        size_t& bytes = largest[bank.id >> 12];
        bytes = std::max(bytes, file.size());
    }
    const std::vector<std::vector<u8>> ambiences = ambienceFiles();
    size_t others = SONG + std::ranges::max(ambiences, {}, &std::vector<u8>::size).size();
    for (const auto& [kind, bytes] : largest) {
        // Rooms count as nothing here, because each room's file is added by itself below. A
        // failure then names the room that is too large.
        others += kind == ROOMS ? 0 : bytes * (kind == CHARACTERS ? 3 : 1);
    }
    for (const auto& [bank, file] : soundBankFiles()) {
        if (bank.id >> 12 == ROOMS) {
            EXPECT_LT(others + file.size(), SOUND_MEMORY) << std::hex << bank.id;
        }
    }
}
