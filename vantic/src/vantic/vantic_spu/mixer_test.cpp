/*
 * Checks how voices sound by running them. A test lays out 16-byte blocks in sound memory, keys a
 * voice on them and counts or compares the frames that mix() returns, or looks at the envelope and
 * at spu itself. Blocks made of one nibble value settle on a constant level, so lengths and levels
 * can be worked out by hand. A register write acts on frames mixed after it, so the order of
 * set(), key() and mix() is part of a case.
 */
#include "spu_fixture.h"

using namespace vantic_spu;

namespace {

constexpr u32 SAMPLE_AT = 0x2000;
constexpr u8 END = 1;
constexpr u8 REPEAT = 2;
constexpr u8 LOOP_START = 4;

class SpuMixer : public SpuTest {
protected:
    // Looks at the left side alone, and a sample of exactly 0 counts as silence even in the middle
    // of a sound.
    static u32 soundingFrames(const std::vector<Frame>& frames) {
        return static_cast<u32>(std::ranges::count_if(frames, [](Frame frame) { return frame.left != 0; }));
    }
    /// The sample that a steady voice settles on.
    static s32 level() { return mix(200).back().left; }
};

TEST_F(SpuMixer, AVoiceStartsFourFramesAfterItsKey) {
    block(SAMPLE_AT, 0, LOOP_START | END | REPEAT, 4);
    key(0, SAMPLE_AT);
    const std::vector<Frame> frames = mix(12);
    // The sixth frame has sound, but the envelope's first level is 0.
    for (u32 frame = 0; frame < 6; ++frame) {
        EXPECT_EQ(frames[frame].left, 0) << frame;
    }
    EXPECT_GT(frames[6].left, 0);
    EXPECT_EQ(frames[6].right, 0);
}

TEST_F(SpuMixer, ASampleEndsLoopsOrGoesOn) {
    const struct {
        u8 flags;
        u32 frames;
    } cases[] = {
        // Four samples are taken at once, and the 22nd ends the voice. The first frame's level is 0.
        {END, 22 - 4 - 1},
        {0, 28 + 22 - 4 - 1},
        {LOOP_START | END | REPEAT, 1000 - 6},
    };
    for (const auto& [flags, count] : cases) {
        block(SAMPLE_AT, 0, flags, 4);
        block(SAMPLE_AT + 16, 0, END, 4);
        key(0, SAMPLE_AT);
        EXPECT_EQ(soundingFrames(mix(1000)), count) << int{flags};
        EXPECT_EQ(envelope(0) != 0, (flags & REPEAT) != 0) << int{flags};
    }
}

// The first block repeats but marks no start. Its nibble 4 is positive, while 12 stands for -4, so
// a negative level proves that the voice went to the block at 0x2100, which the register holds as
// 0x420.
TEST_F(SpuMixer, ALoopWithoutAStartGoesWhereTheRegisterSays) {
    block(SAMPLE_AT, 0, END | REPEAT, 4);
    block(SAMPLE_AT + 0x100, 0, LOOP_START | END | REPEAT, 12);
    key(0, SAMPLE_AT);
    set(VOICE_LOOP, (SAMPLE_AT + 0x100) / 8);
    EXPECT_LT(level(), 0);
}

// The header's low digit is the range, its high digit the filter. Range 2 turns nibble 8, which is
// -8, into -8 << (12 - 2). A filter feeds earlier samples back, so a constant input climbs to a
// multiple of itself: 16 times for filter 1 and 32 times for filter 4, where 7 << 12 runs into the
// limit of 32767.
TEST_F(SpuMixer, BlocksDecodeByRangeAndFilter) {
    const struct {
        u8 header;
        s32 nibble;
        s32 expected; // before volumes and envelope, which take a little
    } cases[] = {
        {0x00, 7, 7 << 12}, {0x02, 8, -8 << 10}, {0x0C, 7, 7},       {0x0D, 7, 7 << 9},  {0x0F, 7, 7 << 9},
        {0x16, 1, 64 * 16}, {0x46, 1, 64 * 32},  {0x76, 1, 64 * 32}, {0x96, 1, 64 * 16}, {0x40, 7, 32767},
    };
    for (const auto& [header, nibble, expected] : cases) {
        block(SAMPLE_AT, header, LOOP_START | END | REPEAT, static_cast<u8>(nibble));
        key(0, SAMPLE_AT);
        // The filter and the envelope need time to settle before the level means something.
        mix(2000);
        EXPECT_NEAR(level(), expected, std::abs(expected) / 50 + 5) << int{header};
    }
}

// Bit 14 is the sign: 0x4000 counts as -0x4000 and 0x6000 as -0x2000. A value with bit 15 set is a
// sweep, for which silence is expected.
TEST_F(SpuMixer, VolumesHaveSignsAndSweepsAreSilent) {
    block(SAMPLE_AT, 0, LOOP_START | END | REPEAT, 4);
    key(0, SAMPLE_AT);
    const s32 full = level();
    EXPECT_GT(full, 0x3F00);
    const struct {
        s32 volume;
        s32 expected;
    } cases[] = {{0x2000, full / 2}, {0x4000, -full}, {0x6000, -full / 2}, {0x8000, 0}, {0xFFFF, 0}, {0, 0}};
    for (const auto& [volume, expected] : cases) {
        set(VOICE_VOLUME, volume);
        // The first of the two frames still has the volume from before the write, so only the
        // second is compared.
        const std::vector<Frame> frames = mix(2);
        EXPECT_NEAR(frames[1].left, expected, 3) << volume;
        set(VOICE_VOLUME, 0x3FFF);
        EXPECT_NEAR(mix(2)[0].left, expected, 3) << "a volume counts from the second frame on";
    }
    set(CONTROL, 0);
    EXPECT_EQ(level(), 0);
}

TEST_F(SpuMixer, PitchSetsTheSpeedUpToItsLimit) {
    // 16 blocks, played once.
    for (u32 index = 0; index < 16; ++index) {
        block(SAMPLE_AT + index * 16, 0, index == 15 ? END : 0, 4);
    }
    // 442 samples, since the last block ends at its 22nd. That makes 884 frames at half speed and
    // about 110 at the limit of 4. The tolerance of 10 takes in the frames lost at the start.
    const double samples = 15 * 28 + 22;
    const struct {
        u16 pitch;
        double speed;
    } cases[] = {{0x0800, 0.5}, {0x1000, 1}, {0x3FFF, 4}, {0xFFFF, 4}};
    for (const auto& [pitch, speed] : cases) {
        key(0, SAMPLE_AT, pitch);
        EXPECT_NEAR(soundingFrames(mix(2000)), samples / speed, 10) << pitch;
    }
}

// A voice must advance alike whether it is mixed at full volume, mixed at volume 0 or skipped
// without an output buffer. At pitch 0x1234, 5000 frames use up about 5690 samples, more than the
// 1792 in the 64 blocks, so the voice also has to pass the repeat.
TEST_F(SpuMixer, UnheardVoicesKeepTheirPlace) {
    for (u32 index = 0; index < 64; ++index) {
        block(SAMPLE_AT + index * 16, 0, index == 63 ? END | REPEAT : 0, static_cast<u8>(index % 8));
    }
    enum Way { HEARD, SILENT, UNMIXED };
    std::vector<Frame> heard;
    for (const Way way : {HEARD, SILENT, UNMIXED}) {
        key(0, SAMPLE_AT, 0x1234);
        set(VOICE_VOLUME, way == SILENT ? 0 : 0x3FFF);
        if (way == UNMIXED) {
            Vantic_SpuPullSamples(nullptr, 5000);
        } else {
            mix(5000);
        }
        set(VOICE_VOLUME, 0x3FFF);
        // A volume counts from the second frame on, so this frame keeps the old volume out of the
        // comparison.
        mix(1);
        const std::vector<Frame> frames = mix(500);
        if (way != HEARD) {
            EXPECT_EQ(frames, heard);
        }
        heard = frames;
    }
    EXPECT_GT(soundingFrames(heard), 400U);
}

TEST_F(SpuMixer, TheEnvelopeGoesThroughItsPhases) {
    block(SAMPLE_AT, 0, LOOP_START | END | REPEAT, 4);
    key(0, SAMPLE_AT);
    set(VOICE_ADSR1, 0x2083); // down to a quarter
    set(VOICE_ADSR2, 0x1FC8);
    std::vector<u16> levels;
    for (s32 frame = 0; frame < 3000; ++frame) {
        mix(1);
        levels.push_back(envelope(0));
    }
    // This is the first of equal maxima. Both sort checks let equal neighbours pass, so the
    // envelope may stand still but not turn back.
    const auto top = std::ranges::max_element(levels);
    EXPECT_EQ(*top, 0x7FFF);
    EXPECT_TRUE(std::is_sorted(levels.begin(), top));
    EXPECT_TRUE(std::is_sorted(top, levels.end(), std::greater()));
    // Dropping 11 bits leaves 3 for 0x1800 to 0x1FFF, just below 0x2000, a quarter of the range.
    EXPECT_EQ(levels.back() >> 11, 3) << "the sustain level";
    EXPECT_EQ(levels.back(), levels[2500]);

    set(KEY_OFF, 1);
    mix(1);
    EXPECT_EQ(envelope(0), levels.back()) << "the release counts from the second frame on";
    mix(1);
    EXPECT_LT(envelope(0), levels.back());
    mix(3000);
    EXPECT_EQ(envelope(0), 0);
    EXPECT_EQ(spu.voices[0].active, 0);
}

TEST_F(SpuMixer, TheLaterOfTwoKeysHolds) {
    block(SAMPLE_AT, 0, LOOP_START | END | REPEAT, 4);
    // Both come before the mixer has seen either, first on a silent voice, then on a sounding one.
    for (s32 round = 0; round < 2; ++round) {
        set(KEY_OFF, 1);
        key(0, SAMPLE_AT);
        mix(500);
        EXPECT_GT(envelope(0), 0x7000) << round;
    }
    // Key-on stays pending when key-off follows it, so the note starts and is released at once.
    // The key at the end of the round leaves a sounding voice for the next one.
    for (s32 round = 0; round < 2; ++round) {
        key(0, SAMPLE_AT);
        set(KEY_OFF, 1);
        mix(500);
        EXPECT_EQ(envelope(0), 0) << "a note of one tick ends " << round;
        key(0, SAMPLE_AT);
        mix(500);
    }
}

TEST_F(SpuMixer, NoiseReplacesTheSampleAndNeverEnds) {
    // The block is silent and would end the voice after 22 samples, so both the sound and the
    // living envelope must come from noise.
    block(SAMPLE_AT, 0, END, 0);
    set(NOISE_ON, 1);
    set(CONTROL, CONTROL_UNMUTED | 15 << 10); // a new value every frame
    spu.noise_timer = 0;
    key(0, SAMPLE_AT);
    EXPECT_GT(soundingFrames(mix(2000)), 1900U);
    EXPECT_NE(envelope(0), 0);
}

TEST_F(SpuMixer, AVoiceModulatesTheNextOnesPitch) {
    block(SAMPLE_AT, 0, LOOP_START | END | REPEAT, 4); // half of full scale: one and a half times the pitch
    for (u32 index = 0; index < 16; ++index) {
        block(SAMPLE_AT + 0x100 + index * 16, 0, index == 15 ? END : 0, 4);
    }
    key(4, SAMPLE_AT);
    set(4 * VOICE_STRIDE + VOICE_VOLUME, 0);
    mix(100);
    set(PITCH_MODULATION, 1 << 5);
    key(5, SAMPLE_AT + 0x100);
    // 442 samples at one and a half times the speed last about 295 frames.
    EXPECT_NEAR(soundingFrames(mix(2000)), (15 * 28 + 22) / 1.5, 5);
}

// Each capture buffer holds 0x400 bytes, or 512 frames, so 256 frames switch the half and 512 lead
// back to the same position. Voice 3 is captured before its volume of 0 applies; voice 1 was not
// keyed and leaves 0.
TEST_F(SpuMixer, CapturesVoicesOneAndThree) {
    block(SAMPLE_AT, 0, LOOP_START | END | REPEAT, 4);
    key(3, SAMPLE_AT);
    set(3 * VOICE_STRIDE + VOICE_VOLUME, 0);
    const u32 before = spu.capture_pos;
    const u16 half = Vantic_SpuRead(STATUS) & STATUS_CAPTURE_HALF;
    mix(256);
    EXPECT_NE(Vantic_SpuRead(STATUS) & STATUS_CAPTURE_HALF, half);
    mix(256);
    EXPECT_EQ(Vantic_SpuRead(STATUS) & STATUS_CAPTURE_HALF, half);
    EXPECT_EQ(spu.capture_pos, before);
    // The position is where the next sample goes. The mask takes care of position 0, whose
    // predecessor is 0x3FE.
    const u32 newest = (before - 2) & 0x3FF;
    EXPECT_EQ(spuLoad(0x800 + newest), 0);
    EXPECT_GT(spuLoad(0xC00 + newest), 0x3F00);
}

} // namespace
