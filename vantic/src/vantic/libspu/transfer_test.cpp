/*
 * Checks transfers through the public calls and then looks at the stored start, the registers,
 * sound memory and the event. The cases lie at the edges: addresses just outside the limits, a
 * part that does not fill its last unit, and a length greater than memory.
 */
#include "spu_library_fixture.h"
#include "vantic/kernel.h"

#include <array>
#include <vector>

namespace {

using namespace libspu;

class SpuTransferTest : public SpuLibraryTest {};

TEST_F(SpuTransferTest, AddressesAreRoundedUpAndKeptInsideMemory) {
    EXPECT_EQ(SpuSetTransferStartAddr(0x1011), 0x1018u);
    EXPECT_EQ(_spu_tsa, 0x203u);
    // 0x100F would round up to the allowed 0x1010, but the limits apply to the address as given.
    // Neither refusal changes the stored start.
    EXPECT_EQ(SpuSetTransferStartAddr(0x100F), 0u);
    EXPECT_EQ(SpuSetTransferStartAddr(0x7FFF9), 0u);
    EXPECT_EQ(_spu_tsa, 0x203u);

    EXPECT_EQ(SpuSetIRQAddr(0x2001), 0x2008u);
    EXPECT_EQ(SpuSetIRQAddr(0x7FFF9), 0u);
    EXPECT_EQ(Vantic_SpuRead(IRQ_ADDRESS), 0x2008 / 8);
}

TEST_F(SpuTransferTest, PartsFollowEachOther) {
    const std::array<u8, 12> first = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12};
    const u8 second = 99;
    SpuSetTransferStartAddr(0x3000);
    EXPECT_EQ(SpuWritePartly(first.data(), first.size()), first.size());
    EXPECT_EQ(SpuWritePartly(&second, 1), 1u);
    std::array<u8, 17> memory;
    Vantic_SpuMemRead(0x3000, memory.data(), memory.size());
    EXPECT_TRUE(std::equal(first.begin(), first.end(), memory.begin()));
    // The first part's 12 bytes take up two units, so the second part lands at offset 16.
    EXPECT_EQ(memory[16], second);
}

TEST_F(SpuTransferTest, ATransferIsCutToWhatMemoryHolds) {
    const std::vector<u8> data(0x80000, 0x5A);
    SpuSetTransferStartAddr(0x1010);
    // 0x80000 bytes of memory less the 0x1010 at its start. The last byte is reached, and byte 0
    // shows that nothing wrapped round.
    EXPECT_EQ(SpuWrite(data.data(), data.size()), 0x7EFF0u);
    EXPECT_EQ(Vantic_SpuGetRam()[0x7FFFF], 0x5A);
    EXPECT_EQ(Vantic_SpuGetRam()[0], 0);
}

TEST_F(SpuTransferTest, AFinishedTransferIsToldToTheCallbackOrElseByEvent) {
    // This event is separate from the one the library opened, and closed again at the end.
    const u32 event = OpenEvent(EVENT_SPU, EVENT_SPEC_TRANSFER_END, EVENT_MODE_READY, nullptr);
    EnableEvent(event);
    static s32 calls;
    calls = 0;
    const u8 data[8] = {};

    EXPECT_EQ(SpuSetTransferCallback([] { calls++; }), nullptr);
    SpuWrite(data, sizeof data);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(TestEvent(event), 0);

    EXPECT_NE(SpuSetTransferCallback(nullptr), nullptr);
    SpuWrite(data, sizeof data);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(TestEvent(event), 1);
    CloseEvent(event);
}

TEST_F(SpuTransferTest, TheInterruptSwitchKeepsTheOtherControlBits) {
    // The reset begins with the interrupt already on and must end with it on.
    for (const s32 onOff : {SPU_ON, SPU_RESET}) {
        EXPECT_EQ(SpuSetIRQ(onOff), onOff);
        EXPECT_EQ(Vantic_SpuRead(CONTROL), 0xC040);
    }
    EXPECT_EQ(SpuSetIRQ(SPU_OFF), SPU_OFF);
    EXPECT_EQ(Vantic_SpuRead(CONTROL), 0xC000);
}

} // namespace
