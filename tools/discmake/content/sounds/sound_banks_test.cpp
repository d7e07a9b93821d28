#include "discmake/content/sounds/sound_banks.h"
#include "main/disc/fs_sinks.h"
#include "main/sound/sndbank_fixture.h"
#include "main/sound/sound.h"

#include <algorithm>
#include <map>

namespace {

constexpr s32 LOUDEST = 32767;

class SoundBanks : public SoundTest {
protected:
    static const SoundBankFile& bank(u16 id) {
        return *std::ranges::find(soundBankFiles(), id,
                                  [](const SoundBankFile& file) { return file.bank.id; });
    }
    /// The peak of a sound's first half second.
    s32 peakOf(s32 sound) {
        EXPECT_EQ(sndEvtRequestScriptStart(sound, 0, 0), sound);
        const s32 peak = run(30);
        sndEvtRequestScriptStop(sound, 0);
        run(90);
        return peak;
    }
};

} // namespace

TEST_F(SoundBanks, EverySoundIsHeardWithoutClippingAndComesToItsEnd) {
    constexpr s32 STEP = 10, LONGEST = 2 * 60;
    for (const auto& [bank, file] : soundBankFiles()) {
        ASSERT_EQ(feedSoundFile(file), SND_LOAD_DONE) << std::hex << bank.id;
        for (const auto& [number, sound] : bank.sounds) {
            const s32 id = bank.id << 16 | number;
            ASSERT_EQ(sndEvtRequestScriptStart(id, 0, 0), id) << std::hex << id;
            s32 peak = 0;
            for (s32 updates = 0; updates != LONGEST && (updates == 0 || sndScriptHasActiveId(id));
                 updates += STEP) {
                peak = std::max(peak, run(STEP));
            }
            EXPECT_GT(peak, 1500) << std::hex << id;
            EXPECT_LT(peak, LOUDEST) << std::hex << id;
            const bool loops = sound.loops || (sound.layers.empty() && sndScriptHasActiveId(id));
            EXPECT_EQ(sndScriptHasActiveId(id), loops) << std::hex << id;
            if (loops) {
                EXPECT_GT(run(10), 1000) << std::hex << id;
                sndEvtRequestScriptStop(id, 1);
                run(60);
                EXPECT_FALSE(sndScriptHasActiveId(id)) << std::hex << id;
            }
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
    const s32 shot = peakOf(0x20020004), walk = peakOf(0x10000059), run = peakOf(0x1000005B);
    EXPECT_GT(shot, 2 * run);
    EXPECT_GT(run, walk);
}

/// Three characters, and one bank of each other kind, may be loaded at once; a song takes up to 64 KB.
TEST(SoundBankSizes, TheLargestOfEachKindFitIntoSoundMemoryTogether) {
    constexpr size_t SOUND_MEMORY = 0x7B440 - 0x1010, SONG = 0x10000;
    constexpr s32 CHARACTERS = 4;
    std::map<s32, size_t> largest;
    for (const auto& [bank, file] : soundBankFiles()) {
        size_t& bytes = largest[bank.id >> 12];
        bytes = std::max(bytes, file.size());
    }
    size_t together = SONG;
    for (const auto& [kind, bytes] : largest) {
        together += bytes * (kind == CHARACTERS ? 3 : 1);
    }
    EXPECT_LT(together, SOUND_MEMORY) << testing::PrintToString(largest);
}
