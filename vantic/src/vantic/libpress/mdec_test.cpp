/*
 * Feeds hand-made packets of run-length codes to the decoder and compares the pixels, the shared
 * status and the callbacks with worked values. The helpers build codes and packets; the fixture
 * resets the decoder before each test and drops the callbacks afterwards. Decoding finishes within
 * the call that submits a packet, so tests can read the output at once, without waiting. Tables
 * put by a test outlive the fixture's reset, so a test that changes them has to restore them.
 */
#include "vantic/libpress.h"

#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>
#include <numbers>
#include <vector>

namespace {

constexpr u32 DECODE_8_BIT = 0x28000000;
constexpr u32 DECODE_COLOUR = 0x30000000;
constexpr u16 END = 0xFE00;

// A block's first code: quantiser and brightness. A quantiser of 0 takes values as they are, doubled.
u16 dc(s32 quantiser, s32 value) {
    return quantiser << 10 | (value & 0x3FF);
}
u16 ac(s32 run, s32 value) {
    return run << 10 | (value & 0x3FF);
}

std::vector<u32> packet(u32 command, std::vector<u16> codes) {
    // Two codes make a word, so an odd count gets one more END. That would also close a block left
    // open, which is why the cases of cut data have an even count.
    codes.resize((codes.size() + 1) / 2 * 2, END);
    std::vector<u32> words = {command | static_cast<u32>(codes.size() / 2)};
    for (size_t n = 0; n < codes.size(); n += 2) {
        // The decoder reads the lower half of a word first.
        words.push_back(codes[n] | codes[n + 1] << 16);
    }
    return words;
}

class MdecTest : public testing::Test {
protected:
    MdecTest() { DecDCTReset(0); }
    ~MdecTest() override {
        DecDCTinCallback(nullptr);
        DecDCToutCallback(nullptr);
    }

    // The command word is not counted.
    static void decode(const std::vector<u32>& words) { MDEC_in(words.data(), words.size() - 1); }

    static std::vector<u8> output(size_t bytes) {
        std::vector<u8> result(bytes);
        MDEC_out(result.data(), bytes / 4);
        EXPECT_EQ(DecDCToutSync(0), 0);
        return result;
    }
};

TEST_F(MdecTest, FlatMacroblocksGiveOneColour) {
    const struct {
        s32 mode, cr, cb, y;
        u16 pixel;
    } cases[] = {
        {0, 0, 0, 0, 0x4210},                    // grey
        {2, 0, 0, 0, 0xC210},                    // with the mask bit
        {0, 0, 0, 500, 0x7FFF},                  // white
        {0, 0, 0, -500, 0x0000},                 // black
        {0, 300, 0, 0, 16 << 10 | 9 << 5 | 29},  // reddish: red 128 + 105, green 128 - 53
        {0, 0, 300, 0, 31 << 10 | 13 << 5 | 16}, // bluish: blue 128 + 133, green 128 - 26
    };
    for (const auto& [mode, cr, cb, y, pixel] : cases) {
        // A raw value gives a quarter of itself in every sample: 300 becomes a difference of 75,
        // and (359 * 75 + 128) >> 8 = 105 makes red 233, which is 29 in five bits.
        auto words = packet(DECODE_COLOUR, {dc(0, cr), END, dc(0, cb), END, dc(0, y), END, dc(0, y), END,
                                            dc(0, y), END, dc(0, y), END});
        DecDCTin(words.data(), mode);
        std::vector<u16> pixels(256);
        DecDCTout(reinterpret_cast<u32*>(pixels.data()), 128);
        EXPECT_EQ(DecDCToutSync(0), 0);
        EXPECT_EQ(pixels, std::vector<u16>(256, pixel)) << cr << ' ' << cb << ' ' << y;
    }
}

TEST_F(MdecTest, QuartersOfAMacroblockLieWhereTheyBelong) {
    auto words = packet(DECODE_COLOUR, {dc(0, 0), END, dc(0, 0), END, dc(0, -500), END, dc(0, -100), END,
                                        dc(0, 100), END, dc(0, 500), END});
    // Mode 1 selects 24 bits, three bytes per pixel. A brightness of -500 gives -125, which the
    // bias brings to 3.
    DecDCTin(words.data(), 1);
    const auto pixels = output(768);
    const auto red = [&pixels](s32 x, s32 y) { return pixels[(y * 16 + x) * 3]; };
    EXPECT_EQ(red(7, 7), 3);
    EXPECT_EQ(red(8, 7), 103);
    EXPECT_EQ(red(7, 8), 153);
    EXPECT_EQ(red(8, 8), 253);
}

TEST_F(MdecTest, BlocksAreTheInverseCosineTransform) {
    // Where the zigzag leads in a few places, and what is there.
    const struct {
        s32 position, row, column, value;
    } coefficients[] = {{0, 0, 0, 500}, {1, 0, 1, 90},  {2, 1, 0, -60}, {5, 0, 2, 40},
                        {12, 2, 2, 30}, {35, 7, 0, 50}, {62, 7, 6, -20}};
    DECDCTENV standard;
    DecDCTGetEnv(&standard);
    DECDCTENV flat = standard;
    // With 10 in each entry and a quantiser of 8 eighths, a coded value stands for ten times
    // itself, so 50 means 500.
    std::ranges::fill(flat.iq_y, 10);
    DecDCTPutEnv(&flat);

    constexpr s32 QUANTISER = 8; // in eighths
    std::vector<u16> codes = {dc(QUANTISER, 50)};
    // A run counts the zeros skipped: from position 12 to 35 it is 22.
    for (size_t n = 1; n < std::size(coefficients); n++) {
        codes.push_back(
            ac(coefficients[n].position - coefficients[n - 1].position - 1, coefficients[n].value / 10));
    }
    codes.push_back(END);
    decode(packet(DECODE_8_BIT, codes));
    const auto samples = output(64);
    // DecDCTPutEnv changes what DecDCTReset(0) loads, so without this the flat table would reach
    // later tests.
    DecDCTPutEnv(&standard);

    const auto wave = [](s32 frequency, s32 position) {
        const double weight = frequency == 0 ? std::numbers::sqrt2 / 2 : 1;
        return weight * std::cos((2 * position + 1) * frequency * std::numbers::pi / 16);
    };
    for (s32 y = 0; y < 8; y++) {
        for (s32 x = 0; x < 8; x++) {
            double expected = 128;
            for (const auto& c : coefficients) {
                expected += c.value * wave(c.column, x) * wave(c.row, y) / 4;
            }
            // Each pass rounds, and the result is a whole number, hence the tolerance.
            EXPECT_NEAR(samples[y * 8 + x], expected, 2) << x << ' ' << y;
        }
    }
}

TEST_F(MdecTest, BlocksEndWhereTheirCodesSay) {
    std::vector<u16> full = {dc(0, 0)};
    // One first code and 63 others without gaps reach index 63, which ends the block.
    full.resize(64, ac(0, 0));
    std::vector<u16> twoFull = full;
    twoFull.insert(twoFull.end(), full.begin(), full.end());
    const struct {
        const char* what;
        std::vector<u16> codes;
        s32 status;
        s32 blocks;
    } cases[] = {
        {"only filler", {END, END, END, END}, 0, 0},
        {"filler between blocks", {END, dc(0, 0), END, END, END, dc(0, 0), END, END}, 0, 2},
        {"full blocks need no end code", twoFull, 0, 2},
        {"any run past the end is an end code", {dc(0, 0), ac(61, 5), ac(1, 5), dc(0, 0), END}, 0, 2},
        {"the data ends in a block", {dc(0, 0), ac(0, 1)}, -1, 0},
        {"the data ends in the second block", {dc(0, 0), END, dc(0, 0), ac(0, 1)}, -1, 0},
    };
    for (const auto& [what, codes, status, blocks] : cases) {
        decode(packet(DECODE_8_BIT, codes));
        EXPECT_EQ(DecDCTinSync(0), status) << what;
        if (status == 0) {
            // One word more than the blocks hold keeps the vector from being empty and leaves room
            // for the fetch that must fail.
            std::vector<u32> pixels(blocks * 16 + 1);
            MDEC_out(pixels.data(), blocks * 16);
            EXPECT_EQ(DecDCToutSync(0), 0) << what;
            MDEC_out(pixels.data(), 1);
            EXPECT_EQ(DecDCToutSync(0), -1) << what;
        }
    }
}

TEST_F(MdecTest, SamplesWrapAtNineBits) {
    // Both codes are doubled to 1022; the second is the lowest horizontal frequency. Their sum
    // falls from left to right, so it passes 255 in the first columns only.
    decode(packet(DECODE_8_BIT, {dc(0, 511), ac(0, 511), END}));
    const auto samples = output(64);
    EXPECT_EQ(samples[0], 0) << "305 reads as -207";
    EXPECT_EQ(samples[2], 255) << "228 is only limited";
}

TEST_F(MdecTest, OutputIsFetchedInPartsFromItsOwnCallback) {
    // A callback without captures can reach only static state, which has to be set anew by hand.
    static std::vector<u32> pixels;
    static s32 parts;
    pixels.assign(32, 0);
    parts = 0;
    static s32 finished;
    finished = 0;
    DecDCTinCallback([] { finished++; });
    DecDCToutCallback([] {
        // Each fetch completes inside DecDCTout and calls this again, so the first call outside
        // sets off all four parts.
        if (++parts < 4) {
            DecDCTout(&pixels[parts * 8], 8);
        }
    });
    decode(packet(DECODE_8_BIT, {dc(0, 0), END, dc(0, 0), END}));
    EXPECT_EQ(finished, 1);
    DecDCTout(pixels.data(), 8);
    EXPECT_EQ(parts, 4);
    EXPECT_EQ(pixels, std::vector<u32>(32, 0x80808080));

    // More than there is: an error, without a callback, until the next picture.
    DecDCTout(pixels.data(), 1);
    EXPECT_EQ(DecDCToutSync(0), -1);
    EXPECT_EQ(parts, 4);
    DecDCTReset(1);
    EXPECT_EQ(DecDCToutSync(0), 0);
}

TEST_F(MdecTest, ACommandNeedsAllItsWords) {
    auto words = packet(DECODE_8_BIT, {dc(0, 0), END, dc(0, 0), END});
    MDEC_in(words.data(), 1);
    EXPECT_EQ(DecDCTinSync(0), -1);
    const std::vector<u32> tables(33, 0x40000001);
    // Both tables take 32 words after the command, one more than given.
    MDEC_in(tables.data(), 31);
    EXPECT_EQ(DecDCTinSync(0), -1);
    MDEC_in(nullptr, 0);
    EXPECT_EQ(DecDCTinSync(0), -1);
    DecDCTin(nullptr, 0);
    EXPECT_EQ(DecDCTinSync(0), -1);
}

} // namespace
