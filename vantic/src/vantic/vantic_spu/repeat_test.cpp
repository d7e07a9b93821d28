// Recorded input plays back exactly only when sound does too.

#include "spu_fixture.h"

#include "vantic/audio.h"
#include "vantic/libcd/disc_image_fixture.h"

namespace {

using namespace vantic_spu;

constexpr s32 FIELDS = 240;
constexpr u32 LOOP_AT = 0x2000;
constexpr u32 LOOP_BLOCKS = 40;

class RepeatedSound : public CdTest {
protected:
    void SetUp() override {
        CdTest::SetUp();
        Sectors sectors;
        for (s32 sector = 0; sector < 400; ++sector) {
            // One sector in eight is audio. Its last varying values are opposite: sector 24 gets 3
            // and -3.
            sectors.push_back(sector % 8 == 0
                                  ? xaSector(sector, XA_STEREO, sector / 8 % 8, -sector / 8 % 8, 1)
                                  : dataSector(sector));
        }
        mount(sectors);
    }
    void TearDown() override {
        // Sound goes first, while the disc that feeds it is still mounted.
        Vantic_AudioDestroy();
        Vantic_SpuReset(0);
        CdTest::TearDown();
    }

    /// Four seconds of voices in every phase, with noise, modulation, reverb and, when asked for, CD audio.
    std::vector<s16> play(bool cdAudio) {
        Vantic_AudioDestroy();
        EXPECT_EQ(Vantic_AudioInit(), 0);
        // Vantic_SpuReset leaves most registers as they are, so they are zeroed by hand. The reset
        // has to follow, because the write to TRANSFER_DATA stores a word and moves the transfer
        // address.
        for (u32 offset = 0; offset < 0x200; offset += 2) {
            Vantic_SpuWrite(offset, 0);
        }
        Vantic_SpuReset(0);
        _fillMemory();
        Vantic_SpuWrite(MAIN_VOLUME, 0x3FFF);
        Vantic_SpuWrite(MAIN_VOLUME + 2, 0x3000);
        Vantic_SpuWrite(CD_VOLUME, 0x2000);
        Vantic_SpuWrite(CD_VOLUME + 2, 0x2000);
        _setReverb();
        Vantic_SpuWrite(CONTROL, CONTROL_UNMUTED | CONTROL_REVERB_WRITES | CONTROL_CD_AUDIO | 0x2D00);
        // Noise is for voice 5; the modulation bits below name voices 3, 6 and 8.
        Vantic_SpuWrite(NOISE_ON, 0x0020);
        Vantic_SpuWrite(PITCH_MODULATION, 0x0148);
        if (cdAudio) {
            setMode(CdlModeRT | CdlModeSpeed);
            EXPECT_EQ(at(CdlReadS, 0), 1);
        }

        std::vector<s16> sound;
        Vantic_AudioSetCaptureCallback(
            [](const s16* frames, s32 count, void* all) {
                static_cast<std::vector<s16>*>(all)->insert(static_cast<std::vector<s16>*>(all)->end(),
                                                            frames, frames + 2 * count);
            },
            &sound);
        for (s32 field = 0; field < FIELDS; ++field) {
            // Voices 0 to 23 start one by one, at fields 0, 10 and so on up to 230.
            if (field % 10 == 0) {
                _keyVoice(static_cast<u32>(field / 10));
            }
            // Releases the even voices up to 14. Voice 12 was keyed just above in this same field,
            // so its note starts and is released together; voice 14 is keyed only at field 140 and
            // sounds then.
            if (field == FIELDS / 2) {
                Vantic_SpuWrite(KEY_OFF, 0x5555);
            }
            Sdl3Audio_VBlank(0);
        }
        // The callback holds a pointer to the local vector, so it must be gone before the function
        // returns.
        Vantic_AudioSetCaptureCallback(nullptr, nullptr);
        return sound;
    }

private:
    static void _fillMemory() {
        // A fixed seed and wrapping 32-bit arithmetic give the same bytes on each run and machine.
        u32 random = 1;
        for (u32 index = 0; index < LOOP_BLOCKS; ++index) {
            u8 bytes[16];
            for (u8& byte : bytes) {
                random = random * 1103515245 + 12345;
                byte = static_cast<u8>(random >> 16);
            }
            // The random header and flags are replaced: filters 0 to 4 take turns at range 5, and
            // the flags make one endless loop from the first block to the last.
            bytes[0] = static_cast<u8>(index % 5 << 4 | 5);
            bytes[1] = index == 0 ? 4 : index == LOOP_BLOCKS - 1 ? 3 : 0;
            Vantic_SpuMemWrite(LOOP_AT + index * 16, bytes, sizeof bytes);
        }
    }

    static void _setReverb() {
        Vantic_SpuWrite(REVERB_VOLUME, 0x3000);
        Vantic_SpuWrite(REVERB_VOLUME + 2, 0x3000);
        Vantic_SpuWrite(REVERB_ON, 0xF0F0);
        // In units of 8 bytes, so the work area starts at 0x78000 and is 0x8000 bytes long. The
        // largest delay address below, 0xADB units or 0x56D8 bytes, fits into it.
        Vantic_SpuWrite(REVERB_START, 0xF000);
        for (u32 parameter = 0; parameter < 32; ++parameter) {
            // Parameters 2 to 9 and 30 to 31 are gains, the rest addresses, so they need values of
            // a different kind.
            const bool gain = (parameter >= 2 && parameter <= 9) || parameter >= 30;
            Vantic_SpuWrite(0x1C0 + 2 * parameter,
                            static_cast<u16>(gain ? 0x3000 : 0x0100 + parameter * 0x57));
        }
    }

    static void _keyVoice(u32 voice) {
        const u32 registers = voice * VOICE_STRIDE;
        Vantic_SpuWrite(registers + VOICE_VOLUME, static_cast<u16>(0x0600 + voice * 0x40));
        Vantic_SpuWrite(registers + VOICE_VOLUME + 2, static_cast<u16>(0x0C00 - voice * 0x40));
        Vantic_SpuWrite(registers + VOICE_PITCH, static_cast<u16>(0x0700 + voice * 0x111));
        Vantic_SpuWrite(registers + VOICE_START, LOOP_AT / 8);
        Vantic_SpuWrite(registers + VOICE_ADSR1,
                        static_cast<u16>(voice % 2 << 15 | (0x10 + voice) << 8 | 0x86));
        Vantic_SpuWrite(registers + VOICE_ADSR2, static_cast<u16>(voice % 4 << 14 | 0x0D0A));
        // The key comes last, when the voice's registers are ready. Voice 17 is bit 1 of the
        // second register.
        Vantic_SpuWrite(KEY_ON + voice / 16 * 2, static_cast<u16>(1 << voice % 16));
    }
};

TEST_F(RepeatedSound, IsTheSameEachTime) {
    const std::vector<s16> first = play(true);
    ASSERT_EQ(first.size(), 2U * 176576);
    EXPECT_TRUE(first == play(true));
    // Makes sure that the disc was really heard; otherwise the comparison above would say nothing
    // about CD audio.
    EXPECT_FALSE(first == play(false)) << "CD audio was part of it";
}

TEST_F(RepeatedSound, IsTheSameOnEveryMachine) {
    u32 sum = 0;
    for (const s16 sample : play(false)) {
        // The order of samples counts, and the sum wraps at 32 bits. The cast makes -1 count as
        // 65535. An intended change to the mixed sound needs a new expected sum.
        sum = sum * 31 + static_cast<u16>(sample);
    }
    EXPECT_EQ(sum, 4133644481U);
}

} // namespace
