/*
 * Checks the register interface and the memory copies without running the mixer. Tests write
 * through the public functions, then read back through them or look into the global spu, where key
 * writes leave their pending flags. As that state outlives a test, the fixture resets it before
 * and after each one.
 */
#include "spu_state.h"

#include <gtest/gtest.h>

#include <array>
#include <numeric>

using namespace vantic_spu;

namespace {

class SpuRegisters : public testing::Test {
protected:
    void SetUp() override { Vantic_SpuReset(0); }
    void TearDown() override { Vantic_SpuReset(0); }
};

TEST_F(SpuRegisters, CopiesGoOnAtTheStartOfMemory) {
    std::array<u8, 32> bytes;
    std::iota(bytes.begin(), bytes.end(), 1);
    Vantic_SpuSetTransferAddr(0x7FFF0);
    Vantic_SpuFifoWriteBulk(bytes.data(), bytes.size());
    EXPECT_EQ(Vantic_SpuGetRam()[0x7FFFF], 16);
    EXPECT_EQ(Vantic_SpuGetRam()[0], 17);
    EXPECT_EQ(Vantic_SpuGetTransferAddr(), 16U);

    std::array<u8, 32> back = {};
    Vantic_SpuMemRead(0x7FFF0, back.data(), back.size());
    EXPECT_EQ(back, bytes);

    // An address beyond the memory is masked, so this one means 0x7FFFF, and the second byte lands
    // at 0.
    Vantic_SpuMemWrite(0x7FFFF + SPU_RAM_BYTES, "ab", 2);
    EXPECT_EQ(Vantic_SpuGetRam()[0x7FFFF], 'a');
    EXPECT_EQ(Vantic_SpuGetRam()[0], 'b');
    EXPECT_EQ(Vantic_SpuGetTransferAddr(), 16U);
}

TEST_F(SpuRegisters, TransferWordByWord) {
    Vantic_SpuWrite(TRANSFER_ADDRESS, 0x1234);
    EXPECT_EQ(Vantic_SpuRead(TRANSFER_ADDRESS), 0x1234);
    EXPECT_EQ(Vantic_SpuGetTransferAddr(), 0x1234U * 8);

    Vantic_SpuSetTransferAddr(0x7FFFE);
    Vantic_SpuWrite(TRANSFER_DATA, 0xBEEF);
    EXPECT_EQ(Vantic_SpuGetRam()[0x7FFFE], 0xEF);
    EXPECT_EQ(Vantic_SpuGetRam()[0x7FFFF], 0xBE);
    EXPECT_EQ(Vantic_SpuGetTransferAddr(), 0U);
}

// Bit 8 of the high registers would be voice 24, which does not exist, so it leaves no trace in
// either mask. Voice 16 gets both keys and ends with both flags set.
TEST_F(SpuRegisters, KeysNameTheirVoices) {
    Vantic_SpuWrite(KEY_ON, 0x0005);
    Vantic_SpuWrite(KEY_ON + 2, 0x01FF);
    Vantic_SpuWrite(KEY_OFF, 0x8000);
    Vantic_SpuWrite(KEY_OFF + 2, 0x0101);
    u32 on = 0;
    u32 off = 0;
    for (u32 voice = 0; voice < SPU_VOICES; ++voice) {
        on |= static_cast<u32>(spu.voices[voice].key_on) << voice;
        off |= static_cast<u32>(spu.voices[voice].key_off) << voice;
    }
    EXPECT_EQ(on, 0xFF0005U);
    EXPECT_EQ(off, 0x018000U);
}

TEST_F(SpuRegisters, StatusMirrorsTheControlRegister) {
    // Only the low six bits show up in the status: 0xC0FF gives 0x3F.
    Vantic_SpuWrite(CONTROL, 0xC0FF);
    Vantic_SpuWrite(STATUS, 0xFFFF);
    EXPECT_EQ(Vantic_SpuRead(STATUS), 0x003F);
}

TEST_F(SpuRegisters, OffsetsOutsideTheFileAreRefused) {
    const u16 before = Vantic_SpuRead(0x002);
    // Cutting 0x003 or 0x80000002 down to a valid offset would hit register 0x002, which is why
    // its value is compared afterwards.
    for (const u32 offset : {0x003U, 0x201U, 0x200U, 0x80000002U}) {
        Vantic_SpuWrite(offset, 0x5555);
        EXPECT_EQ(Vantic_SpuRead(offset), 0);
    }
    EXPECT_EQ(Vantic_SpuRead(0x002), before);
}

TEST_F(SpuRegisters, AResetCanKeepTheMemory) {
    Vantic_SpuMemWrite(0x5000, "x", 1);
    Vantic_SpuWrite(KEY_ON, 1);
    Vantic_SpuReset(1);
    EXPECT_EQ(Vantic_SpuGetRam()[0x5000], 'x');
    EXPECT_EQ(spu.voices[0].key_on, 0);
    Vantic_SpuReset(0);
    EXPECT_EQ(Vantic_SpuGetRam()[0x5000], 0);
}

} // namespace
