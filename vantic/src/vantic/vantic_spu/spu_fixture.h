// A sound unit at rest with a few samples in its memory, for the tests of the mixer and the reverb.
#pragma once

#include "spu_state.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

class SpuTest : public testing::Test {
protected:
    struct Frame {
        s16 left, right;
        bool operator==(const Frame&) const = default;
    };

    static constexpr u16 ADSR1_AT_ONCE = 0x00FF; // to the top in three frames, and hardly down again
    static constexpr u16 ADSR2_HELD = 0x1FC0;    // stays there until its key goes off

    void SetUp() override { _rest(); }
    void TearDown() override { _rest(); }

    static void set(u32 offset, s32 value) { Vantic_SpuWrite(offset, static_cast<u16>(value)); }

    /// Writes a block of one nibble 28 times.
    static void block(u32 address, u8 header, u8 flags, u8 nibble) {
        std::vector<u8> bytes(16, static_cast<u8>(nibble | nibble << 4));
        bytes[0] = header;
        bytes[1] = flags;
        Vantic_SpuMemWrite(address, bytes.data(), 16);
    }

    /// Keys a voice on, at full volume on the left.
    static void key(u32 voice, u32 address, u16 pitch = 0x1000) {
        const u32 registers = voice * vantic_spu::VOICE_STRIDE;
        set(registers + vantic_spu::VOICE_VOLUME, 0x3FFF);
        set(registers + vantic_spu::VOICE_PITCH, pitch);
        set(registers + vantic_spu::VOICE_START, static_cast<s32>(address / 8));
        set(registers + vantic_spu::VOICE_LOOP, static_cast<s32>(address / 8));
        set(registers + vantic_spu::VOICE_ADSR1, ADSR1_AT_ONCE);
        set(registers + vantic_spu::VOICE_ADSR2, ADSR2_HELD);
        set(vantic_spu::KEY_ON + (voice < 16 ? 0 : 2), 1 << voice % 16);
    }

    static std::vector<Frame> mix(u32 count) {
        std::vector<Frame> frames(count);
        Vantic_SpuPullSamples(&frames[0].left, static_cast<s32>(count));
        return frames;
    }

    static u16 envelope(u32 voice) {
        return Vantic_SpuRead(voice * vantic_spu::VOICE_STRIDE + vantic_spu::VOICE_ENVELOPE);
    }

private:
    static void _rest() {
        for (u32 offset = 0; offset < 0x200; offset += 2) {
            set(offset, 0);
        }
        Vantic_SpuReset(0);
        set(vantic_spu::CONTROL, vantic_spu::CONTROL_UNMUTED);
        set(vantic_spu::MAIN_VOLUME, 0x3FFF);
        set(vantic_spu::MAIN_VOLUME + 2, 0x3FFF);
        mix(1); // volumes count from the second frame on
    }
};
