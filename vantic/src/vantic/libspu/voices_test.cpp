/*
 * Checks the library's voice, volume and pitch calls by what they return and what they leave in
 * the sound unit's registers. Most tests pass a voice mask or an attribute block and read the
 * registers back through Vantic_SpuRead(). They pull no frames, so the mixer does not write its
 * own envelope levels in between. Fields left out of an attribute mask often hold a value too,
 * which must not reach a register. The pitch tests depend on arguments alone and need no fixture.
 */
#include "spu_library_fixture.h"

#include <algorithm>
#include <cmath>

namespace {

using namespace libspu;

u16 voiceRegister(u32 voice, u32 offset) {
    return Vantic_SpuRead(voice * VOICE_STRIDE + offset);
}

class SpuVoicesTest : public SpuLibraryTest {};

TEST_F(SpuVoicesTest, KeyStatusTellsKeyAndEnvelopeApart) {
    // Bits 0, 1 and 23: the last one covers the upper of the two 16-bit halves of a voice mask.
    SpuSetKey(SPU_ON, 0x800003);
    SpuSetKey(SPU_OFF, 0x2);
    SpuSetKey(2, 0xFFFFFF); // neither on nor off
    for (const u32 voice : {0, 1}) {
        // Voice 23 gets no level, so it stays on and silent, the state between a key-on and the
        // first sound.
        Vantic_SpuWrite(voice * VOICE_STRIDE + VOICE_ENVELOPE, 0x1234);
    }
    u8 status[24];
    SpuGetAllKeysStatus(status);
    EXPECT_EQ(status[0], 1) << "on and sounding";
    EXPECT_EQ(status[1], 2) << "off and still sounding";
    EXPECT_EQ(status[2], 0) << "off and silent";
    EXPECT_EQ(status[23], 3) << "on and silent";
}

TEST_F(SpuVoicesTest, RangesAreCutToTheVoicesThatExist) {
    u8 status[25];
    std::fill_n(status, 25, 0xEE);
    // Results go to the voice's own index, not to the start of the array: 5 to 40 becomes 5 to 23,
    // and the guards at 4 and 24 must survive.
    EXPECT_EQ(SpuRGetAllKeysStatus(5, 40, status), 0);
    EXPECT_EQ(status[4], 0xEE);
    EXPECT_EQ(status[5], 0);
    EXPECT_EQ(status[23], 0);
    EXPECT_EQ(status[24], 0xEE);
    // A range with no voice left after the cut is an error, as is one that runs backwards.
    EXPECT_EQ(SpuRGetAllKeysStatus(24, 30, status), -3);
    EXPECT_EQ(SpuRGetAllKeysStatus(-2, -1, status), -3);
    EXPECT_EQ(SpuRGetAllKeysStatus(6, 5, status), -3);
}

TEST_F(SpuVoicesTest, AttributesReachTheChosenVoicesOnly) {
    SpuVoiceAttr attr = {};
    attr.voice = 0x5;
    attr.mask = SPU_VOICE_PITCH;
    attr.pitch = 0x777;
    // The mask does not name the volume, so voice 0 must still read 0 below.
    attr.volume = {1, 1};
    SpuSetVoiceAttr(&attr);
    EXPECT_EQ(voiceRegister(0, VOICE_PITCH), 0x777);
    EXPECT_EQ(voiceRegister(1, VOICE_PITCH), 0x3FFF);
    EXPECT_EQ(voiceRegister(2, VOICE_PITCH), 0x777);
    EXPECT_EQ(voiceRegister(0, VOICE_VOLUME), 0);

    // A range of one voice needs no bit of it.
    _SpuRSetVoiceAttr(&attr, 9, 9, 0);
    EXPECT_EQ(voiceRegister(9, VOICE_PITCH), 0x777);
    EXPECT_EQ(_SpuRSetVoiceAttr(&attr, 24, 24, 0), -3);
}

TEST_F(SpuVoicesTest, EnvelopeFieldsGoIntoTheirBits) {
    SpuVoiceAttr attr = {};
    attr.voice = 1;
    attr.mask = SPU_VOICE_ADSR_ADSR1 | SPU_VOICE_ADSR_ADSR2;
    attr.adsr1 = 0x1234;
    attr.adsr2 = 0x5678;
    attr.a_mode = 5;
    attr.s_mode = 7;
    attr.r_mode = 7;
    attr.ar = 200; // above the highest rate
    attr.dr = 9;
    attr.sl = 3;
    attr.sr = 0x11;
    attr.rr = 40;

    // The whole words are written first, then the masked fields replace their bits. A rate also
    // replaces its mode bits, which become 0 unless the mode is masked too: SR alone turns 0x5678
    // into 0x0478 and loses bit 14. Rates are capped, 200 to 0x7F and 40 to 0x1F.
    const struct {
        u32 mask;
        u16 adsr1, adsr2;
    } cases[] = {
        {0, 0x1234, 0x5678},
        {SPU_VOICE_ADSR_AR, 0x7F34, 0x5678},
        {SPU_VOICE_ADSR_AR | SPU_VOICE_ADSR_AMODE, 0xFF34, 0x5678},
        {SPU_VOICE_ADSR_DR, 0x1294, 0x5678},
        {SPU_VOICE_ADSR_SL, 0x1233, 0x5678},
        {SPU_VOICE_ADSR_SR, 0x1234, 0x11 << 6 | 0x38},
        {SPU_VOICE_ADSR_SR | SPU_VOICE_ADSR_SMODE, 0x1234, 0x311 << 6 | 0x38},
        {SPU_VOICE_ADSR_RR, 0x1234, 0x565F},
        {SPU_VOICE_ADSR_RR | SPU_VOICE_ADSR_RMODE, 0x1234, 0x567F},
    };
    for (const auto& [mask, adsr1, adsr2] : cases) {
        attr.mask = SPU_VOICE_ADSR_ADSR1 | SPU_VOICE_ADSR_ADSR2 | mask;
        SpuSetVoiceAttr(&attr);
        EXPECT_EQ(voiceRegister(0, VOICE_ADSR1), adsr1) << mask;
        EXPECT_EQ(voiceRegister(0, VOICE_ADSR2), adsr2) << mask;
    }
}

TEST_F(SpuVoicesTest, VolumesAreLevelsOrSweeps) {
    // Without a sweep mode, the level keeps its low 15 bits, so -1 gives 0x7FFF. Modes 1 and 7
    // give a sweep with bit 15 set and the volume limited to 0 to 0x7F: 0x100 becomes 0x807F, and
    // -5 becomes 0xE000. Mode 8 counts as a plain level.
    const struct {
        s16 volume, mode;
        u32 mask;
        u16 expected;
    } cases[] = {
        {0x3FFF, 0, SPU_COMMON_MAIN_LEFT, 0x3FFF},
        {-1, 0, SPU_COMMON_MAIN_LEFT, 0x7FFF},
        {0x100, 1, SPU_COMMON_MAIN_LEFT, 0x100},
        {0x100, 1, SPU_COMMON_MAIN_LEFT | SPU_COMMON_MAIN_MODE_LEFT, 0x807F},
        {-5, 7, SPU_COMMON_MAIN_LEFT | SPU_COMMON_MAIN_MODE_LEFT, 0xE000},
        {0x100, 8, SPU_COMMON_MAIN_LEFT | SPU_COMMON_MAIN_MODE_LEFT, 0x100},
    };
    for (const auto& [volume, mode, mask, expected] : cases) {
        SpuCommonAttr attr = {};
        attr.mask = mask;
        attr.mvol = {volume, 0x55};
        attr.mvolmode = {mode, 0};
        SpuSetCommonAttr(&attr);
        EXPECT_EQ(Vantic_SpuRead(MAIN_VOLUME), expected) << volume << ' ' << mode;
        EXPECT_EQ(Vantic_SpuRead(MAIN_VOLUME + 2), 0);
    }
}

TEST_F(SpuVoicesTest, CommonSwitchesKeepTheOtherControlBits) {
    SpuCommonAttr attr = {};
    attr.mask = SPU_COMMON_CD_MIX | SPU_COMMON_CD_REVERB | SPU_COMMON_CD_LEFT;
    attr.cd = {.volume = {0x1111, 0x2222}, .reverb = 1, .mix = 1};
    SpuSetCommonAttr(&attr);
    EXPECT_EQ(Vantic_SpuRead(CONTROL), 0xC005);
    // Only the reverb switch, bit 2, may change now; the mix switch in bit 0 stays set.
    attr.mask = SPU_COMMON_CD_REVERB;
    attr.cd.reverb = 0;
    SpuSetCommonAttr(&attr);
    EXPECT_EQ(Vantic_SpuRead(CONTROL), 0xC001);
    EXPECT_EQ(Vantic_SpuRead(CD_VOLUME), 0x1111);
    EXPECT_EQ(Vantic_SpuRead(CD_VOLUME + 2), 0);
}

TEST_F(SpuVoicesTest, ReverbVoicesAreKeptAcrossBothRegisters) {
    // The call returns the full set of reverb voices after the change, without the bits above
    // voice 23.
    EXPECT_EQ(SpuSetReverbVoice(SPU_ON, 0xFF810001), 0x810001u);
    EXPECT_EQ(SpuSetReverbVoice(SPU_OFF, 0x010001), 0x800000u);
    EXPECT_EQ(SpuSetReverbVoice(5, 0xFFFFFF), 0x800000u);
    EXPECT_EQ(Vantic_SpuRead(REVERB_ON), 0);
    EXPECT_EQ(Vantic_SpuRead(REVERB_ON + 2), 0x80);
}

TEST(SpuPitchTest, OctavesAreExactUpToTheUnitsLimit) {
    // Two octaves up would be 0x4000 and is cut to 0x3FFF, while notes much further away give 0.
    // Equal fine values cancel out.
    const struct {
        u16 centre, centreFine, note, fine, pitch;
    } cases[] = {
        {60, 0, 60, 0, 0x1000}, {60, 100, 60, 100, 0x1000}, {60, 0, 72, 0, 0x2000}, {60, 0, 48, 0, 0x800},
        {60, 0, 84, 0, 0x3FFF}, {60, 0, 108, 0, 0},         {0xFFFF, 0, 0, 0, 0},   {0, 0, 0xFFFF, 0xFFFF, 0},
    };
    for (const auto& [centre, centreFine, note, fine, pitch] : cases) {
        EXPECT_EQ(_spu_note2pitch(centre, centreFine, note, fine), pitch) << centre << ' ' << note;
    }
}

TEST(SpuPitchTest, SemitonesAreWithinAPercent) {
    // This stays inside two octaves either way, where the upper limit does not yet distort the
    // result.
    for (s32 semitone = -23; semitone < 24; semitone++) {
        const double exact = 0x1000 * std::exp2(semitone / 12.0);
        EXPECT_NEAR(_spu_note2pitch(60, 64, 60 + semitone, 64), exact, exact / 100) << semitone;
    }
}

TEST(SpuPitchTest, PitchesBecomeTheNotesTheyCameFrom) {
    for (u16 note = 36; note < 84; note++) {
        for (u16 fine = 0; fine < 128; fine += 8) {
            const u16 pitch = _spu_note2pitch(60, 0, note, fine);
            const u16 back = _spu_pitch2note(60, 0, pitch);
            // Note and fine are joined into 1/128 semitones, so 60 with 126 is only 2 away from 61
            // with 0. At note 36 the pitch is about 0x400, where one unit of pitch is already
            // about 2 such steps; hence the tolerance.
            EXPECT_NEAR((back >> 8) * 128 + (back & 0xFF), note * 128 + fine, 4) << note << ' ' << fine;
        }
    }
}

} // namespace
