/*
 * Checks voice allocation, keying, and the pitch and pan arithmetic. The allocation tests share a
 * range of two voices, so a third request must displace one or fail. A voice is allocated, given a
 * callback and attributes, and keyed on; run() then lets updates pass, and the callback's counter
 * and run()'s result show what became of it. The pitch and pan tests call their functions directly
 * with rows of inputs and expected results.
 */
#include "discmake/sound_file.h"
#include "main/sound/sound.h"
#include "main/sound/sound_fixture.h"
#include "main/sound/spu_voice.h"

namespace {

constexpr s16 RANGE = 1;
constexpr u32 BEEP_AT = 0x6000;

class SpuVoices : public SoundTest {
protected:
    SpuVoices() { spuSetVoiceRange(RANGE, 18, 2); }

    static s32 alloc(u32 priority) { return spuAllocVoice(&RANGE, 1, priority); }

    static void start(s32 voice, u32 address) {
        SpuVoiceRef ref;
        spuGetVoiceRef(voice, &ref);
        ref.attr->volume = {0x2000, 0x2000};
        ref.attr->pitch = 0x1000;
        ref.attr->addr = address;
        ref.attr->adsr1 = 0x00FF;
        ref.attr->adsr2 = 0x1FC0;
        ref.attr->mask |= SPU_VOICE_VOLL | SPU_VOICE_VOLR | SPU_VOICE_PITCH | SPU_VOICE_WDSA |
                          SPU_VOICE_ADSR_ADSR1 | SPU_VOICE_ADSR_ADSR2;
        spuKeyOn(voice);
    }
    /// A fifth of a second, which ends by itself.
    static void writeBeep() {
        const std::vector<u8> beep = encodeSamples(std::vector<s16>(8820, 12000), false);
        Vantic_SpuMemWrite(BEEP_AT, beep.data(), static_cast<u32>(beep.size()));
    }
};

void _count(void* calls) {
    ++*static_cast<s32*>(calls);
}

} // namespace

TEST_F(SpuVoices, TheLowestAndThenTheOldestIsTakenOver) {
    s32 lost[2] = {};
    const s32 first = alloc(5);
    spuSetVoiceCallback(first, _count, &lost[0]);
    start(first, BEEP_AT);
    writeBeep();
    run(3);
    const s32 second = alloc(5);
    spuSetVoiceCallback(second, _count, &lost[1]);
    start(second, BEEP_AT);
    run(3);
    EXPECT_NE(first, second);

    // Both voices hold priority 5, so 4 gets nothing. The first 6 takes the older voice, which
    // then holds 6 itself, so the next 6 falls on the second.
    EXPECT_EQ(alloc(4), -1);
    EXPECT_EQ(alloc(6), first);
    EXPECT_EQ(lost[0], 1);
    EXPECT_EQ(alloc(6), second);
    EXPECT_EQ(lost[1], 1);
    EXPECT_EQ(alloc(6), -1) << "voices as fresh as the request stay";
}

TEST_F(SpuVoices, AVoiceWhoseSoundEndsIsGivenBackOnce) {
    writeBeep();
    s32 ended = 0;
    const s32 voice = alloc(1);
    spuSetVoiceCallback(voice, _count, &ended);
    start(voice, BEEP_AT);
    EXPECT_GT(run(6), 1000);
    EXPECT_EQ(ended, 0);
    run(30);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(run(1), 0);
    // Priority 0 is below the voice's old 1, so getting it shows that it was free, not taken over.
    EXPECT_EQ(alloc(0), voice);
}

TEST_F(SpuVoices, KeyedOnAndOffInOneUpdateStaysSilent) {
    writeBeep();
    const s32 voice = alloc(1);
    start(voice, BEEP_AT);
    spuKeyOff(voice);
    EXPECT_EQ(run(3), 0);
}

TEST_F(SpuVoices, NotesBecomePitches) {
    // For key 83 with offset 255 the distance is 6143: semitone entry 95 gives 3866, fine entry
    // 127 gives 1084, and 3866 * 1084 >> 8 is 0x3FF2. One semitone more reaches the range that is
    // folded back to 0x1000.
    const struct {
        s32 key, offset, root, fine;
        u16 pitch;
    } rows[] = {
        {60, 0, 60, 0, 0x1000},   {72, 0, 60, 0, 0x2000},   {48, 0, 60, 0, 0x0800}, {60, 256, 61, 0, 0x1000},
        {60, 0, 61, 128, 0x1000}, {83, 255, 60, 0, 0x3FF2}, {84, 0, 60, 0, 0x1000}, {60 + 152, 0, 60, 0, 0},
    };
    for (const auto& row : rows) {
        EXPECT_EQ(spuCalcPitch(row.key, row.offset, row.root, row.fine), row.pitch) << row.key;
    }
}

TEST_F(SpuVoices, PanSharesTheVolume) {
    const struct {
        s32 pan;
        SpuVolume stereo, mono;
    } rows[] = {
        {0, {4000, 0}, {2828, 2828}}, {64, {2828, 2828}, {3999, 3999}}, {127, {0, 4000}, {2828, 2828}}};
    for (const bool stereo : {true, false}) {
        sndOutputSetStereo(stereo);
        for (const auto& row : rows) {
            SpuVolume volume;
            spuCalcPanVolumes(&volume, row.pan, 4000);
            const SpuVolume wanted = stereo ? row.stereo : row.mono;
            EXPECT_NEAR(volume.left, wanted.left, 2) << row.pan;
            EXPECT_NEAR(volume.right, wanted.right, 2) << row.pan;
        }
    }
    SpuVolume loud;
    // Output is still mono here: 0x8000 * 2896 / 4096 is 23168, which is cut to 0x3FFF.
    spuCalcPanVolumes(&loud, 0, 0x8000);
    EXPECT_EQ(loud.left, 0x3FFF);
}
