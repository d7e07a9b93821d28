/*
 * Passes two records in one call and reads the pitch registers back, to show that each record
 * changes the voices in its own bit mask.
 */
#include "vantic/libspu/spu_library_fixture.h"

namespace {

class SpuVoiceList : public SpuLibraryTest {};

TEST_F(SpuVoiceList, EachRecordReachesItsOwnVoices) {
    SpuVoiceAttr attrs[2] = {};
    attrs[0] = {.voice = 1 << 3, .mask = SPU_VOICE_PITCH, .pitch = 0x111};
    attrs[1] = {.voice = 1 << 5 | 1 << 6, .mask = SPU_VOICE_PITCH, .pitch = 0x222};
    SpuLSetVoiceAttr(2, attrs);
    const auto pitchOf = [](u32 voice) {
        return Vantic_SpuRead(voice * vantic_spu::VOICE_STRIDE + vantic_spu::VOICE_PITCH);
    };
    EXPECT_EQ(pitchOf(3), 0x111);
    EXPECT_EQ(pitchOf(5), 0x222);
    EXPECT_EQ(pitchOf(6), 0x222);
    // Voice 4 lies between the voices named in the records, so a mask applied as a range would
    // show up here.
    EXPECT_NE(pitchOf(4), 0x222);
}

} // namespace
