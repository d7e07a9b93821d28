/*
 * Checks the library's reverb calls by what they leave in the unit: the control, volume and start
 * registers, the 32 parameter registers and the bytes of sound memory. Tests select a mode or
 * change single attributes, then read these back. Some first fill registers with 0xEEEE or memory
 * with 0xAA, so that a missing or stray write shows.
 */
#include "spu_library_fixture.h"
#include "vantic/kernel.h"

#include <array>
#include <cstring>

namespace {

using namespace libspu;

// Mode 7 starts its area at unit 0xCFF8, which is byte 0x67FC0; the area reaches to the end of
// sound memory.
constexpr u32 AREA_7 = 0xCFF8 * 8;

class SpuLibraryReverbTest : public SpuLibraryTest {
protected:
    static SpuReverbAttr attr(u32 mask, s32 mode = 0) {
        SpuReverbAttr result = {};
        result.mask = mask;
        result.mode = mode;
        return result;
    }

    static std::array<u16, 32> params() {
        std::array<u16, 32> result;
        for (u32 k = 0; k < result.size(); k++) {
            result[k] = Vantic_SpuRead(REVERB_PARAMS + k * 2);
        }
        return result;
    }

    static bool isAreaClear(u32 start) {
        const u8* ram = Vantic_SpuGetRam();
        // The byte before the area must have stayed non-zero, which shows that clearing did not
        // begin too early. Memory has to be filled with a non-zero value beforehand.
        return ram[start - 1] != 0 &&
               std::all_of(ram + start, ram + SPU_RAM_BYTES, [](u8 b) { return b == 0; });
    }
};

TEST_F(SpuLibraryReverbTest, AModeIsLoadedInSilenceAndSwitchedOnAgain) {
    SpuSetReverbModeDepth(0x1000, 0x1000);
    for (const bool wasOn : {false, true}) {
        SpuSetReverb(wasOn);
        const SpuReverbAttr mode5 = attr(SPU_REVERB_MODE, 5);
        EXPECT_EQ(SpuSetReverbModeParam(&mode5), 0);
        EXPECT_EQ(Vantic_SpuRead(CONTROL), wasOn ? 0xC080 : 0xC000);
        // Loading a mode drops the depth of 0x1000 set above, so a caller sets the depth after the
        // mode.
        EXPECT_EQ(Vantic_SpuRead(REVERB_VOLUME), 0);
        EXPECT_EQ(Vantic_SpuRead(REVERB_START), 0xEA44);
        EXPECT_EQ(params()[0], 0x01A5);
        EXPECT_EQ(params()[31], 0x8000);
    }
    // The 1 is the state that the loop's last round left switched on.
    EXPECT_EQ(SpuSetReverb(2), 1) << "neither on nor off";
}

TEST_F(SpuLibraryReverbTest, ABadModeChangesNothing) {
    SpuSetReverbModeType(3);
    const auto before = params();
    // 10 is the first number behind the ten modes, and 0x10A has the same 10 in its low byte.
    for (const s32 mode : {10, 0x10A, -1}) {
        EXPECT_EQ(SpuSetReverbModeType(mode), -1) << mode;
        EXPECT_EQ(SpuClearReverbWorkArea(mode), -1) << mode;
    }
    EXPECT_EQ(params(), before);
    EXPECT_EQ(Vantic_SpuRead(REVERB_START), 0xF6F8);
}

TEST_F(SpuLibraryReverbTest, DelayAndFeedbackChangeTheirRegistersOnly) {
    SpuSetReverbModeType(7);
    const auto preset = params();
    SpuReverbAttr change = attr(SPU_REVERB_DELAY);
    change.delay = 127;
    SpuSetReverbModeParam(&change);
    EXPECT_EQ(params(), preset) << "the preset is the longest delay";

    for (u32 k = 0; k < 32; k++) {
        Vantic_SpuWrite(REVERB_PARAMS + k * 2, 0xEEEE);
    }
    change.mask = SPU_REVERB_DELAY | SPU_REVERB_FEEDBACK;
    change.delay = 0;
    change.feedback = 127;
    SpuSetReverbModeParam(&change);
    std::array<u16, 32> expected;
    expected.fill(0xEEEE);
    expected[7] = 0x8100;
    expected[10] = expected[11] = 0xFFFF;
    expected[12] = expected[16] = 5;
    expected[26] = 4;
    expected[27] = 2;
    EXPECT_EQ(params(), expected);

    // The other modes have neither.
    SpuSetReverbModeType(4);
    const auto hall = params();
    SpuSetReverbModeParam(&change);
    EXPECT_EQ(params(), hall);
}

TEST_F(SpuLibraryReverbTest, DepthChangesTheChosenSides) {
    SpuReverbAttr depth = attr(SPU_REVERB_DEPTH_RIGHT);
    // The left value is given but not in the mask, so its register keeps the 0 from start-up.
    depth.depth = {0x1111, 0x2222};
    SpuSetReverbDepth(&depth);
    EXPECT_EQ(Vantic_SpuRead(REVERB_VOLUME), 0);
    EXPECT_EQ(Vantic_SpuRead(REVERB_VOLUME + 2), 0x2222);
}

TEST_F(SpuLibraryReverbTest, AModeClearsItsWorkAreaWhenAsked) {
    std::memset(Vantic_SpuGetRam(), 0xAA, SPU_RAM_BYTES);
    SpuSetReverbModeType(7);
    EXPECT_EQ(Vantic_SpuGetRam()[AREA_7], 0xAA);
    EXPECT_EQ(SpuSetReverbModeType(7 | SPU_REVERB_CLEAR_WORK_AREA), 0);
    EXPECT_TRUE(isAreaClear(AREA_7));
    EXPECT_EQ(Vantic_SpuRead(REVERB_START), 0xCFF8);
}

TEST_F(SpuLibraryReverbTest, ClearingInsideACallbackDoesNotWait) {
    std::memset(Vantic_SpuGetRam(), 0xAA, SPU_RAM_BYTES);
    // A lambda without captures is needed for a function pointer, hence the static counter, which
    // is reset for repeated runs.
    static s32 calls;
    calls = 0;
    SpuSetTransferCallback([] { calls++; });
    VSyncCallback([] { SpuSetReverbModeType(7 | SPU_REVERB_CLEAR_WORK_AREA); });
    Vantic_KernelVBlank();
    VSyncCallback(nullptr);
    EXPECT_TRUE(isAreaClear(AREA_7));
    EXPECT_EQ(calls, 0) << "the caller's own transfers have this callback";
    EXPECT_NE(SpuSetTransferCallback(nullptr), nullptr);
}

TEST_F(SpuLibraryReverbTest, AnAllocatedBlockBehindTheStartStopsTheEffect) {
    // The used block covers 0x70000 to 0x71000 and so lies inside mode 7's area, which starts at
    // 0x67FC0. The free block before it does not count.
    SpuMemBlock blocks[] = {{0x80000000 | 0x60000, 0x1000}, {0x70000, 0x1000}, {0x40000000, 0}};
    _spu_memList = blocks;
    EXPECT_EQ(SpuSetReverbModeType(7), -1);
    EXPECT_EQ(SpuSetReverbModeType(1), 0) << "starts behind the block";
    EXPECT_EQ(SpuSetReverb(SPU_ON), 1);
    // The block now ends at 0x80000, the end of memory, so no mode's area can start behind it.
    blocks[1].size = 0x10000;
    EXPECT_EQ(SpuSetReverb(SPU_ON), 0);
    EXPECT_EQ(Vantic_SpuRead(CONTROL), 0xC000);
    // The list lives on this test's stack, so the library must not keep the pointer.
    _spu_memList = nullptr;
}

} // namespace
