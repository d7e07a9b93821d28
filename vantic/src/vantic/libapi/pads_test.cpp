/*
 * Puts raw frames into the ports with Vantic_PadsSet() and reads them back through PadRead(),
 * PAD_dr() and Vantic_PadsGet(). One test looks at the receive buffers' registration instead.
 */
#include "vantic/pads.h"

#include <algorithm>
#include <array>
#include <gtest/gtest.h>

namespace {

using Frame = std::array<u8, PAD_FRAME_BYTES>;

// Held buttons are 0 bits, high byte first: 0xA040 is stored as 5F BF.
Frame frame(u8 kind, u16 held) {
    Frame result = {};
    result[1] = kind;
    result[2] = ~held >> 8;
    result[3] = ~held;
    return result;
}

void set(u32 port, const Frame& source) {
    Vantic_PadsSet(port, source.data(), source.size());
}

TEST(PadsTest, ReadTakesOppositeDirectionsOfTheFirstPortOut) {
    constexpr u16 leftRight = 0xA000, upDown = 0x5000, cross = 0x40;
    set(0, frame(PAD_KIND_DIGITAL, leftRight | cross));
    set(1, frame(PAD_KIND_ANALOG, upDown | cross));
    EXPECT_EQ(PadRead(0), u32{upDown | cross} << 16 | cross);

    Frame raw;
    // The raw frame still has Left and Right together; PadRead() alone takes them out.
    EXPECT_EQ(PAD_dr(0, raw.data()), 34);
    EXPECT_EQ(raw, frame(PAD_KIND_DIGITAL, leftRight | cross));
}

TEST(PadsTest, ReadKnowsOnlyPadsWithButtons) {
    Frame none;
    // A first byte other than 0 means that no pad answers.
    none.fill(0xFF);
    set(0, none);
    set(1, frame(PAD_KIND_MOUSE, 0x40));
    EXPECT_EQ(PadRead(0), 0u);
}

TEST(PadsTest, ReceiveBuffersAreClearedAndRegistered) {
    Frame first;
    first.fill(0xAA);
    EXPECT_EQ(PadInitDirect(first.data(), nullptr), 1);
    EXPECT_EQ(first, Frame{});
    EXPECT_EQ(pad_buffers[0], first.data());
    EXPECT_EQ(pad_buffer_lens[0], 34);
    EXPECT_EQ(pad_buffers[1], nullptr);
    // The registration must not outlive the local buffer.
    pad_buffers[0] = nullptr;
}

TEST(PadsTest, PortsAndLengthsOutOfRangeAreIgnored) {
    set(0, frame(PAD_KIND_DIGITAL, 1));
    Frame target = {};
    Vantic_PadsSet(2, target.data(), 34);
    Vantic_PadsSet(0, target.data(), 0);
    Vantic_PadsSet(0, nullptr, 34);
    Vantic_PadsGet(2, target.data(), 34);
    EXPECT_EQ(target, Frame{});
    // Asks for more than a frame holds: the copy must end after 34 bytes, the size of `target`.
    Vantic_PadsGet(0, target.data(), 100);
    EXPECT_EQ(target, frame(PAD_KIND_DIGITAL, 1));
    EXPECT_EQ(PAD_dr(2, target.data()), 0);
    EXPECT_EQ(PAD_dr(0, nullptr), 0);
}

} // namespace
