#include "spu_fixture.h"

using namespace vantic_spu;

namespace {

constexpr u32 AREA = 0x70000;
constexpr u32 SAMPLE_AT = 0x2000;

/// The reverb unit with a work area of 64 KiB and the output at full volume.
class SpuReverb : public SpuTest {
protected:
    void SetUp() override {
        SpuTest::SetUp();
        set(REVERB_START, AREA / 8);
        set(REVERB_VOLUME, 0x7FFF);
        set(REVERB_VOLUME + 2, 0x7FFF);
    }

    static bool areaIsClear() {
        return std::all_of(spu.ram + AREA, spu.ram + SPU_RAM_BYTES, [](u8 byte) { return byte == 0; });
    }

    /// A steady voice on both sides, routed to the reverb but itself inaudible in the end.
    static void feed() {
        block(SAMPLE_AT, 0, 7, 4);
        key(0, SAMPLE_AT);
        set(VOICE_VOLUME + 2, 0x3FFF);
        set(REVERB_ON, 1);
    }
};

TEST_F(SpuReverb, SilenceStaysSilent) {
    set(CONTROL, CONTROL_UNMUTED | CONTROL_REVERB_WRITES);
    EXPECT_EQ(mix(1000), std::vector<Frame>(1000));
    EXPECT_TRUE(areaIsClear());
}

TEST_F(SpuReverb, WritesTheWorkAreaOnlyWhenAllowed) {
    set(0x1C4, 0x7000); // reflections
    set(0x1D4, 0x0100);
    set(0x1D6, 0x0200);
    set(0x1FC, 0x4000); // input
    set(0x1FE, 0x4000);
    feed();
    mix(500);
    EXPECT_TRUE(areaIsClear());
    set(CONTROL, CONTROL_UNMUTED | CONTROL_REVERB_WRITES);
    mix(500);
    EXPECT_FALSE(areaIsClear());
}

TEST_F(SpuReverb, SoundsWhatTheAreaHoldsWithoutWriting) {
    for (u32 address = AREA; address < SPU_RAM_BYTES; address += 2) {
        spuStore(address, 1000);
    }
    // Every second sample of a side is 0, and the filter makes up for it.
    const Frame last = mix(1000).back();
    EXPECT_NEAR(last.left, 1000, 3);
    EXPECT_NEAR(last.right, 1000, 3);
}

TEST_F(SpuReverb, BothSidesShareAnAddressAndTheAreaWraps) {
    spu.reverb_pos = 1;
    spu.reverb_addr = 0x7FFFE;
    mix(1);
    EXPECT_EQ(spu.reverb_addr, 0x7FFFEU);
    mix(1);
    EXPECT_EQ(spu.reverb_addr, AREA);
}

TEST_F(SpuReverb, ExtremeReflectionGainsDoNotWrap) {
    const struct {
        s32 before;   // the sample that a reflection is mixed with
        s32 expected; // half of what is kept of it
    } cases[] = {{-32768, 0}, {1000, -2000}, {-1000, 2000}};
    for (const auto& [before, expected] : cases) {
        spu.reverb_pos = 1; // left
        spu.reverb_addr = AREA;
        set(0x1C4, -32768);
        set(0x1D4, 0x0100);
        spuStore(AREA + 0x800 - 2, before);
        set(CONTROL, CONTROL_UNMUTED | CONTROL_REVERB_WRITES);
        mix(1);
        EXPECT_EQ(spuLoad(AREA + 0x800), expected) << before;
    }
}

} // namespace
