// The way back of the console's picture decoder: colours to brightness and two differences, blocks to
// frequencies, and those to the codes of vlc_codes.h.
#include "discmake/picture_encode.h"

#include "discmake/bytes.h"
#include "main/pictures/vlc_codes.h"
#include "vantic/libpress.h"

#include <algorithm>
#include <array>
#include <cassert>
#include <cmath>
#include <numbers>
#include <utility>

namespace {

// Compresses a picture to the best quality that fits a given size. Frequencies turns the pixels
// into blocks of frequencies once, since that doesn't depend on the quantiser. pictureEncode then
// searches for the smallest quantiser that fits, and each try runs all blocks through a new
// Encoder, which rounds them, packs the codes with BitWriter and puts a header before them. The
// order of blocks, two for colour and four for brightness, is fixed in addMacroblock and relied on
// in _encode.
constexpr s32 SIDE = 8;
constexpr s32 BLOCK = SIDE * SIDE;
constexpr s32 MACROBLOCK = 2 * SIDE;

using Block = std::array<float, BLOCK>;

/// Block positions in the order in which their values are written, along the diagonals.
std::array<s32, BLOCK> _makeScan() {
    std::array<s32, BLOCK> scan = {};
    size_t next = 0;
    for (s32 diagonal = 0; diagonal != 2 * SIDE - 1; diagonal++) {
        for (s32 i = 0; i <= diagonal; i++) {
            // Even diagonals run upwards and odd ones downwards, so the scan begins 0, 1, 8, 16,
            // 9, 2.
            const s32 row = diagonal % 2 ? i : diagonal - i;
            const s32 column = diagonal - row;
            // From diagonal 8 on, part of each diagonal lies outside the block.
            if (row < SIDE && column < SIDE) {
                scan[next++] = row * SIDE + column;
            }
        }
    }
    return scan;
}

std::array<std::array<float, SIDE>, SIDE> _makeWaves() {
    std::array<std::array<float, SIDE>, SIDE> waves = {};
    for (size_t frequency = 0; frequency != SIDE; frequency++) {
        // The smaller weight for frequency 0 gives all eight waves the same energy. A flat block
        // of value 100 then has 800 as its first value and zeros elsewhere.
        const double weight = frequency == 0 ? std::numbers::sqrt2 / 4 : 0.5;
        for (size_t position = 0; position != SIDE; position++) {
            const double angle = static_cast<double>((2 * position + 1) * frequency) * std::numbers::pi / 16;
            waves[frequency][position] = static_cast<float>(weight * std::cos(angle));
        }
    }
    return waves;
}

Block _transform(const Block& samples) {
    // Made once, on the first call; the language makes this initialisation safe when several
    // frames are encoded at the same time.
    static const auto waves = _makeWaves();
    Block rows = {};
    Block result = {};
    // Rows first, then columns: two passes of 512 multiplications instead of 4096 in one.
    for (size_t y = 0; y != SIDE; y++) {
        for (size_t u = 0; u != SIDE; u++) {
            for (size_t x = 0; x != SIDE; x++) {
                rows[y * SIDE + u] += samples[y * SIDE + x] * waves[u][x];
            }
        }
    }
    for (size_t v = 0; v != SIDE; v++) {
        for (size_t u = 0; u != SIDE; u++) {
            for (size_t y = 0; y != SIDE; y++) {
                result[v * SIDE + u] += rows[y * SIDE + u] * waves[v][y];
            }
        }
    }
    return result;
}

/// All blocks as frequencies, in the decoder's order.
class Frequencies {
public:
    Frequencies(s32 width, s32 height, std::span<const u16> pixels) : mWidth(width), mPixels(pixels) {
        // Macroblocks go down each column before the next column begins, not along the rows.
        for (s32 x = 0; x != width; x += MACROBLOCK) {
            for (s32 y = 0; y != height; y += MACROBLOCK) {
                addMacroblock(x, y);
            }
        }
    }
    const std::vector<Block>& blocks() const { return mBlocks; }

private:
    void addMacroblock(s32 left, s32 top) {
        Block redDifference = {}, blueDifference = {};
        Block brightness[4] = {};
        for (s32 y = 0; y != MACROBLOCK; y++) {
            for (s32 x = 0; x != MACROBLOCK; x++) {
                const u32 pixel = mPixels[static_cast<size_t>((top + y) * mWidth + left + x)];
                const auto level = [pixel](u32 shift) {
                    // Five bits become -128 to 120. The top bit of the pixel is not used.
                    return static_cast<float>((pixel >> shift & 31) * 8) - 128;
                };
                const float red = level(0), green = level(5), blue = level(10);
                const float bright = 0.299F * red + 0.587F * green + 0.114F * blue;
                // Four neighbouring pixels share one place in the colour blocks, and the division
                // by 4 below makes their sum a mean. The pixel at x 5, y 9 goes to 4 * 8 + 2 = 34.
                const size_t half = static_cast<size_t>(y / 2 * SIDE + x / 2);
                redDifference[half] += (red - bright) * 0.713F / 4;
                blueDifference[half] += (blue - bright) * 0.564F / 4;
                // The quarters are numbered left to right, then down: x 5, y 9 is in quarter 2 at
                // place 13.
                brightness[y / SIDE * 2 + x / SIDE][static_cast<size_t>(y % SIDE * SIDE + x % SIDE)] = bright;
            }
        }
        // Red, blue, then brightness: _encode picks its tables by this order.
        mBlocks.push_back(_transform(redDifference));
        mBlocks.push_back(_transform(blueDifference));
        for (const Block& quarter : brightness) {
            mBlocks.push_back(_transform(quarter));
        }
    }

    s32 mWidth;
    std::span<const u16> mPixels;
    std::vector<Block> mBlocks;
};

struct Bits {
    u32 value = 0, count = 0;
};

constexpr Bits _bitsOf(const char* code) {
    Bits bits;
    for (; *code; code++) {
        // The count keeps leading zeros, which the value alone would lose: "011" gives value 3 and
        // count 3.
        bits = {bits.value << 1 | (*code == '1'), bits.count + 1};
    }
    return bits;
}

class BitWriter {
public:
    void put(Bits bits) {
        // The mask cuts a negative value down to its low bits, so callers may pass one cast to
        // u32.
        mWaiting = mWaiting << bits.count | (bits.value & ((1u << bits.count) - 1));
        // Fewer than 16 bits stay waiting. Bits already written remain above them, but the cast to
        // u16 drops those.
        for (mCount += bits.count; mCount >= 16; mCount -= 16) {
            mWords.push_back(static_cast<u16>(mWaiting >> (mCount - 16)));
        }
    }
    size_t words() const { return mWords.size(); }
    std::vector<u16> finish() {
        if (mCount != 0) {
            // Zeros fill up the last word.
            put({0, 16 - mCount});
        }
        return std::move(mWords);
    }

private:
    std::vector<u16> mWords;
    u64 mWaiting = 0;
    u32 mCount = 0;
};

/// The code for so many zeros before a value of that size; without bits where there is none.
Bits _codeOf(s32 run, s32 level) {
    constexpr size_t RUNS = 32, LEVELS = 41;
    using Table = std::array<std::array<Bits, LEVELS>, RUNS>;
    // Built by the compiler, so an entry of VLC_CODES outside these bounds would not compile.
    // Pairs without a code keep a count of 0.
    static constexpr Table codes = [] {
        Table table = {};
        for (const VlcCode& code : VLC_CODES) {
            table[code.run][code.level] = _bitsOf(code.bits);
        }
        return table;
    }();
    const size_t row = static_cast<size_t>(run), column = static_cast<size_t>(level);
    return row < RUNS && column < LEVELS ? codes[row][column] : Bits();
}

class Encoder {
public:
    Encoder(u16 quantiser) : mQuantiser(quantiser) { DecDCTGetEnv(&mTables); }

    void add(const Block& block, const u8 (&table)[BLOCK]) {
        static const std::array<s32, BLOCK> scan = _makeScan();
        const s32 brightness =
            std::clamp(static_cast<s32>(std::lround(block[0] / table[0])), -512, VLC_END_OF_PICTURE - 1);
        mBits.put({static_cast<u32>(brightness), VLC_DC_BITS});
        mCodes++;
        s32 run = 0;
        for (size_t i = 1; i != BLOCK; i++) {
            // The table is in scan order, while the block is in rows, hence scan[i] in the next
            // line. With quantiser 4 and table value 16 the step is 8: a frequency of 20 becomes
            // 2.5 and rounds to 3, and one of 3 is dropped.
            const float step = static_cast<float>(mQuantiser * table[i]) / 8;
            const float level = block[static_cast<size_t>(scan[i])] / step;
            // What passes this test rounds to at least 1, so no pair has the value 0. Zeros at the
            // end of a block are not written; the end mark covers them.
            if (std::abs(level) < 0.5F) { // most are
                run++;
                continue;
            }
            const s32 value = std::clamp(static_cast<s32>(std::lround(level)), -511, 511);
            putPair(run, value);
            run = 0;
        }
        mBits.put(_bitsOf(VLC_END_OF_BLOCK));
        mCodes++;
    }
    /// At least.
    size_t bytes() const { return sizeof(VlcHeader) + mBits.words() * 2; }
    const u8 (&brightnessTable() const)[BLOCK] { return mTables.iq_y; }
    const u8 (&colorTable() const)[BLOCK] { return mTables.iq_c; }

    std::vector<u8> finish() {
        mBits.put({VLC_END_OF_PICTURE, VLC_DC_BITS});
        const std::vector<u16> coded = mBits.finish();
        // Counts codes, not packed bits: two codes to a word, with an odd one rounded up, so 7
        // codes give 4 words.
        const size_t words = (mCodes + 1) / 2;
        assert(words <= 0xFFFF);
        std::vector<u8> bytes(sizeof(VlcHeader) + coded.size() * 2);
        putLe16(bytes, 0, static_cast<u32>(words));
        putLe16(bytes, 2, VLC_COMMAND);
        putLe16(bytes, 4, mQuantiser);
        putLe16(bytes, 6, VLC_VERSION);
        for (size_t i = 0; i != coded.size(); i++) {
            putLe16(bytes, sizeof(VlcHeader) + i * 2, coded[i]);
        }
        return bytes;
    }

private:
    void putPair(s32 run, s32 value) {
        mCodes++;
        // The table holds sizes without a sign, so a sign bit follows the code, 1 for negative.
        if (const Bits code = _codeOf(run, std::abs(value)); code.count != 0) {
            mBits.put(code);
            mBits.put({value < 0, 1});
        } else {
            mBits.put(_bitsOf(VLC_ESCAPE));
            // 6 bits of run and 10 bits of value in two's complement: run 3 and value -2 give
            // 0xFFE. At most 62 zeros can come before a value, so the run fits.
            mBits.put({static_cast<u32>(run) << 10 | (static_cast<u32>(value) & 0x3FF), 16});
        }
    }

    u16 mQuantiser;
    DECDCTENV mTables;
    BitWriter mBits;
    size_t mCodes = 0;
};

/// Empty when it takes more bytes.
std::vector<u8> _encode(const std::vector<Block>& blocks, u16 quantiser, size_t bytesMax) {
    constexpr size_t COLOR_BLOCKS = 2;
    constexpr size_t ALL_BLOCKS = 6;
    Encoder encoder(quantiser);
    // Stops as soon as the picture is too long. What is cut off here is already over the limit, so
    // the check below rejects it and a partial picture can't pass for a whole one.
    for (size_t i = 0; i != blocks.size() && encoder.bytes() <= bytesMax; i++) {
        encoder.add(blocks[i],
                    i % ALL_BLOCKS < COLOR_BLOCKS ? encoder.colorTable() : encoder.brightnessTable());
    }
    std::vector<u8> bytes = encoder.finish();
    return bytes.size() <= bytesMax ? bytes : std::vector<u8>();
}

} // namespace

std::vector<u8> pictureEncode(s32 width, s32 height, std::span<const u16> pixels, size_t bytesMax) {
    // The loops in Frequencies end only when they meet the width and height exactly, so other
    // sizes would run past the pixels.
    assert(width % MACROBLOCK == 0 && height % MACROBLOCK == 0);
    const Frequencies frequencies(width, height, pixels);
    // The finest quantiser that fits, by halving.
    u16 low = 1;
    u16 high = VLC_QUANTISER_MAX;
    std::vector<u8> best;
    // `high` is the smallest quantiser known to fit, once one has, and `best` holds its bytes. If
    // 3 fits and 2 doesn't, a range of 1 to 4 tries 2, moves `low` to 3, tries 3 and ends there.
    while (low < high) {
        const u16 middle = static_cast<u16>((low + high) / 2);
        std::vector<u8> bytes = _encode(frequencies.blocks(), middle, bytesMax);
        if (!bytes.empty()) {
            best = std::move(bytes);
            high = middle;
        } else {
            low = static_cast<u16>(middle + 1);
        }
    }
    // The loop never tries the largest quantiser. If nothing has fitted, `high` still stands
    // there, and this last try decides.
    return best.empty() ? _encode(frequencies.blocks(), high, bytesMax) : best;
}
