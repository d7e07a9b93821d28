/*
 * Plays a loud looping block on voice 20, starts the library again and checks that both the mixed
 * samples and the key status have gone quiet.
 */
#include "spu_library_fixture.h"

#include <algorithm>
#include <array>

namespace {

class SpuStartupTest : public SpuLibraryTest {
protected:
    static s32 loudest() {
        std::array<s16, 2 * 512> frames;
        const VanticAudioGuard guard;
        // The buffer holds 1024 samples, which are 512 stereo frames.
        Vantic_SpuPullSamples(frames.data(), frames.size() / 2);
        return *std::ranges::max_element(frames);
    }
};

TEST_F(SpuStartupTest, AnotherStartSilencesWhatIsPlaying) {
    // One loud block that repeats itself.
    std::array<u8, 16> block;
    block.fill(0x77);
    // Shift 0 keeps the sample nibbles of 7 at their full size.
    block[0] = 0;
    block[1] = 7;
    SpuSetTransferStartAddr(0x2000);
    SpuWrite(block.data(), block.size());

    SpuCommonAttr common = {};
    common.mask = SPU_COMMON_MAIN_LEFT | SPU_COMMON_MAIN_RIGHT;
    common.mvol = {0x3FFF, 0x3FFF};
    SpuSetCommonAttr(&common);
    SpuVoiceAttr voice = {};
    // The mask stays 0, which selects every attribute, so the zero fields are written too. Equal
    // notes give the untuned pitch 0x1000.
    voice.voice = 1 << 20;
    voice.volume = {0x3FFF, 0x3FFF};
    voice.note = 60 << 8;
    voice.sample_note = 60 << 8;
    voice.addr = voice.loop_addr = 0x2000;
    voice.sl = 15;
    SpuSetVoiceAttr(&voice);
    SpuSetKey(SPU_ON, 1 << 20);
    EXPECT_GT(loudest(), 10000);

    SpuInit();
    loudest(); // the gains take a moment
    // The start set the main volume to 0; without raising it again, silence would prove nothing
    // about the voice.
    SpuSetCommonAttr(&common);
    EXPECT_EQ(loudest(), 0);
    u8 status[24];
    SpuGetAllKeysStatus(status);
    // Bit 0 is set in both keyed-on states, 1 and 3.
    EXPECT_EQ(status[20] & 1, 0);
}

} // namespace
