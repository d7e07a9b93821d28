/*
 * Takes painted scenery through the picture encoder and back through the decoders, and compares
 * the result with the original. The fixture holds the scenery as rows and a buffer for decoded
 * strips, which must become rows again before a comparison. Further cases set the console's
 * piecewise calls against one whole decode, and feed short or damaged data to the decoders.
 */
#include "main/pictures/vlc.h"

#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/picture_encode.h"
#include "main/pictures/mdec.h"
#include "vantic/libpress.h"

#include <chrono>
#include <cmath>
#include <cstring>
#include <gtest/gtest.h>
#include <random>

namespace {

constexpr size_t PIXELS = SCENERY_WIDTH * SCENERY_HEIGHT;

/// Twenty strips as rows again.
std::vector<u16> _rows(const std::vector<u16>& strips) {
    std::vector<u16> rows(PIXELS);
    for (size_t i = 0; i != PIXELS; i++) {
        // Each strip is 16 pixels wide and fills its whole height before the next begins. Index 16
        // * SCENERY_HEIGHT + 17 gives strip 1, y 1, x 1, so it lands in the second row at column
        // 17.
        const size_t strip = i / (16 * SCENERY_HEIGHT), y = i / 16 % SCENERY_HEIGHT, x = i % 16;
        rows[y * SCENERY_WIDTH + strip * 16 + x] = strips[i];
    }
    return rows;
}

/// The mean distance of a colour channel, in steps of 5 bits.
double _difference(const std::vector<u16>& one, const std::vector<u16>& other) {
    double sum = 0;
    for (size_t i = 0; i != PIXELS; i++) {
        for (const s32 shift : {0, 5, 10}) {
            // Masking with 31 also leaves bit 15 out, so the mask bit the decoder sets doesn't
            // count as a difference.
            sum += std::abs((one[i] >> shift & 31) - (other[i] >> shift & 31));
        }
    }
    return sum / (3 * PIXELS);
}

class Vlc : public testing::Test {
protected:
    std::vector<u16> original = sceneryCorridor({.forward = 1, .side = 0.3, .turn = 0.4});
    std::vector<u16> strips = std::vector<u16>(PIXELS);
};

TEST_F(Vlc, APictureComesBackAsGoodAsItsSizeAllows) {
    const struct {
        size_t bytesMax;
        double difference;
    } cases[] = {{100000, 0.5}, {16000, 1.0}};
    for (const auto& [bytesMax, difference] : cases) {
        const std::vector<u8> data = pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, original, bytesMax);
        ASSERT_LE(data.size(), bytesMax);
        ASSERT_TRUE(mdecDecodePicture(data.data(), static_cast<u32>(data.size()), SCENERY_WIDTH,
                                      SCENERY_HEIGHT, MDEC_IMAGE_MODE_RGB16_MASK_BIT, strips.data()));
        EXPECT_LT(_difference(_rows(strips), original), difference) << bytesMax;
        // Bit 15 survives only if both the first and the last pixel have it.
        EXPECT_TRUE(strips[0] & strips[PIXELS - 1] & 0x8000);
    }
}

TEST_F(Vlc, ManySmallCallsDecodeWhatOneDoes) {
    std::vector<u8> data = pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, original, 20000);
    data.resize(data.size() + 8); // the console's call isn't told the size, and reads ahead
    std::vector<u32> whole(VLC_RUN_LENGTH_WORDS), parts(VLC_RUN_LENGTH_WORDS);
    ASSERT_TRUE(vlcDecodePicture(data.data(), static_cast<u32>(data.size()), whole.data()));

    std::vector<u16> table(DECDCT_VLC_TABLE_BYTES / 2);
    DecDCTvlcBuild(table.data());
    // Limits each call to 1000 words of output; the calls with null pointers go on where the last
    // one stopped.
    DecDCTvlcSize2(1000);
    s32 calls = 1;
    if (DecDCTvlc2(reinterpret_cast<const u32*>(data.data()), parts.data(), table.data())) {
        while (calls++, DecDCTvlc2(nullptr, nullptr, nullptr)) {
        }
    }
    EXPECT_EQ(DecDCTvlcSize2(0), 1000);
    // Rounded up: 2500 words would take (2500 + 999) / 1000 = 3 calls.
    EXPECT_EQ(calls, (DecDCTBufSize(whole.data()) + 999) / 1000);
    // Both buffers start as zeros, so the words behind the picture compare equal too.
    EXPECT_EQ(parts, whole);
}

TEST_F(Vlc, BrokenDataIsToldAndNeverLeavesItsBuffers) {
    const std::vector<u8> good = pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, original, 20000);
    std::vector<u32> out(VLC_RUN_LENGTH_WORDS);
    EXPECT_FALSE(vlcDecodePicture(good.data(), 4, out.data()));
    EXPECT_FALSE(vlcDecodePicture(std::vector<u8>(100).data(), 100, out.data()));
    // Cut short, in a buffer that ends there.
    const std::vector<u8> half(good.begin(), good.begin() + static_cast<s64>(good.size() / 2));
    EXPECT_FALSE(mdecDecodePicture(half.data(), static_cast<u32>(half.size()), SCENERY_WIDTH, SCENERY_HEIGHT,
                                   0, strips.data()));
    std::minstd_rand random(1);
    for (s32 i = 0; i != 200; i++) {
        std::vector<u8> bad = good;
        for (size_t n = 0; n != 8; n++) {
            // Odd rounds spare the first 8 bytes, so that damage also gets past the start of the
            // data. Either way the index stays below the size.
            bad[(i % 2 ? 8 : 0) + random() % (bad.size() - 8)] = static_cast<u8>(random());
        }
        // The result is left open, as changed bytes may still form a picture.
        mdecDecodePicture(bad.data(), static_cast<u32>(bad.size()), SCENERY_WIDTH, SCENERY_HEIGHT, 0,
                          strips.data());
    }
}

} // namespace
