// The console's picture decoder in software: run-length coded blocks go in, pixels come out. A command
// produces all of its output at once; the transfers that fetch it only copy.
#include "vantic/libpress.h"

#include "vantic/kernel.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <cstring>

namespace {

constexpr u32 DMA_CHANNEL_IN = 0;
constexpr u32 DMA_CHANNEL_OUT = 1;

// The top three bits of a command word say what to do; the others belong to the command.
enum Command : u32 { COMMAND_DECODE = 1, COMMAND_SET_QUANTISATION = 2, COMMAND_SET_SCALE = 3 };
constexpr u32 COMMAND_SHIFT = 29;
constexpr u32 QUANTISATION_BOTH_TABLES = 1;
constexpr u32 DECODE_WORDS = 0xFFFF;
constexpr u32 DECODE_MASK_BIT = 1 << 25;
constexpr u32 DECODE_SIGNED = 1 << 26;
constexpr u32 DECODE_DEPTH_SHIFT = 27;

// The order counts: the values are the command's two depth bits, index OUTPUT_BYTES, and from
// DEPTH_24_BIT on mean colour.
enum Depth : u32 { DEPTH_4_BIT, DEPTH_8_BIT, DEPTH_24_BIT, DEPTH_15_BIT };
// A block for the first two depths, a macroblock for the others.
constexpr u32 OUTPUT_BYTES[] = {32, 64, 768, 512};

constexpr s32 BLOCK = 64;
// Between blocks it is skipped. Inside a block its run of 63 passes the end from any position, so
// it also serves as the end code.
constexpr u16 FILLER = 0xFE00;

using QuantisationTable = std::array<u8, BLOCK>;
using ScaleTable = std::array<s16, BLOCK>;
using Samples = std::array<s16, BLOCK>;

// Where the coded sequence goes in a block.
constexpr u8 scan[BLOCK] = {
    0,  1,  8,  16, 9,  2,  3,  10, 17, 24, 32, 25, 18, 11, 4,  5,  12, 19, 26, 33, 40, 48,
    41, 34, 27, 20, 13, 6,  7,  14, 21, 28, 35, 42, 49, 56, 57, 50, 43, 36, 29, 22, 15, 23,
    30, 37, 44, 51, 58, 59, 52, 45, 38, 31, 39, 46, 53, 60, 61, 54, 47, 55, 62, 63,
};

// In coded order, not by position in the block: entry k belongs to the coefficient that scan[k]
// places.
constexpr QuantisationTable QUANTISATION = {
    2,  16, 16, 19, 16, 19, 22, 22, 22, 22, 22, 22, 26, 24, 26, 27, 27, 27, 26, 26, 26, 26,
    27, 27, 27, 29, 29, 29, 34, 34, 34, 29, 29, 29, 27, 27, 29, 29, 32, 32, 34, 34, 37, 38,
    37, 35, 35, 34, 35, 38, 38, 40, 40, 40, 48, 48, 46, 46, 56, 56, 58, 69, 69, 83,
};

struct QuantisationPacket {
    u32 command;
    QuantisationTable luminance, chrominance;
};
// Laid out as MDEC_in wants a packet, the command word and then 32 words of tables. It is not
// constant because DecDCTPutEnv replaces the tables, and MDEC_reset(0) then loads those
// replacements.
QuantisationPacket mdec_iq = {0x40000001, QUANTISATION, QUANTISATION};

// Row k holds the cosine of frequency k at the eight positions.
struct ScalePacket {
    u32 command;
    ScaleTable dct;
};
constexpr ScalePacket mdec_coef = {
    0x60000000,
    {
        23170, 23170,  23170,  23170,  23170,  23170,  23170,  23170,  //
        32138, 27245,  18204,  6392,   -6393,  -18205, -27246, -32139, //
        30273, 12539,  -12540, -30274, -30274, -12540, 12539,  30273,  //
        27245, -6393,  -32139, -18205, 18204,  32138,  6392,   -27246, //
        23170, -23171, -23171, 23170,  23170,  -23171, -23171, 23170,  //
        18204, -32139, 6392,   27245,  -27246, -6393,  32138,  -18205, //
        12539, -30274, 30273,  -12540, -12540, 30273,  -30274, 12539,  //
        6392,  -18205, 27245,  -32139, 32138,  -27246, 18204,  -6393,
    },
};

// State that decoding, fetching and the status calls share. output_read never passes output_size,
// nor output_size output_capacity; the bytes between the first two are still to be fetched.
struct DecoderUnit {
    QuantisationTable iq_y, iq_c;
    ScaleTable dct;
    u8* output; // stays allocated from the first picture on
    u64 output_capacity;
    u64 output_size;
    u64 output_read;
    u32 command;
    s32 status; // -1 after an error
};
DecoderUnit mdec;

class RunLengthReader {
public:
    RunLengthReader(const u8* data, u32 words) : _next(data), _end(data + words * 4) {}

    bool read(u16& code) {
        if (_next == _end) {
            return false;
        }
        std::memcpy(&code, _next, sizeof code);
        _next += sizeof code;
        return true;
    }

private:
    const u8* _next;
    const u8* _end;
};

/// A run above a signed 10-bit value.
s32 _value(u16 code) {
    // The shift left drops the run and brings bit 9 to the sign, so 0x3FF gives -1 and 0x1FF gives
    // 511.
    return static_cast<s16>(code << 6) >> 6;
}
s32 _run(u16 code) {
    return code >> 10;
}

/// The inverse cosine transform. Coefficients are added one by one, so that a block costs what it holds;
/// every sum fits 32 bits.
class Transform {
public:
    // First pass, down the block: the coefficient spreads over the eight rows of its column.
    // finish does the second pass, across.
    void add(s32 position, s32 coefficient) {
        const s32 row = position / 8, column = position % 8;
        _usedColumns |= 1 << column;
        for (s32 n = 0; n < 8; n++) {
            _columns[column][n] += coefficient * _scale(row, n);
        }
    }

    void finish(Samples& samples) const {
        s32 sums[BLOCK] = {};
        for (s32 column = 0; column < 8; column++) {
            if ((_usedColumns >> column & 1) == 0) {
                continue;
            }
            for (s32 row = 0; row < 8; row++) {
                const s32 value = _round(_columns[column][row]);
                for (s32 n = 0; n < 8; n++) {
                    sums[row * 8 + n] += value * _scale(column, n);
                }
            }
        }
        // The unit keeps nine bits and lets the rest wrap.
        for (s32 n = 0; n < BLOCK; n++) {
            const s32 value = _round(sums[n]);
            samples[n] = (value & 0xFF) - (value & 0x100);
        }
    }

private:
    // Three bits less leave cosines times 4096. With the 13 bits that _round takes off, each pass
    // halves, and both together give the quarter in the transform's formula.
    static s32 _scale(s32 frequency, s32 position) { return mdec.dct[frequency * 8 + position] >> 3; }
    // Adding 4095 instead of 4096 rounds an exact half down. A lone first coefficient of 1000
    // becomes 354 after one pass and 125 after the other, an eighth.
    static s32 _round(s32 sum) { return (sum + 4095) >> 13; }

    s32 _columns[8][8] = {};
    u32 _usedColumns = 0;
};

// NoData means that the input ended before a block began, Cut that it ended within one. The
// samples are filled only for Whole.
enum class BlockEnd { Whole, NoData, Cut };

BlockEnd decode_block(RunLengthReader& data, const QuantisationTable& table, Samples& samples) {
    u16 code = FILLER;
    while (code == FILLER) {
        if (!data.read(code)) {
            return BlockEnd::NoData;
        }
    }
    // In the first code the run bits hold the quantiser. Zero selects the raw form, where values
    // are doubled, the table is ignored and coefficients come in plain row order instead of by
    // scan.
    const s32 quantiser = _run(code);
    Transform transform;
    transform.add(0, quantiser ? std::clamp(_value(code) * table[0], -1024, 1023) : _value(code) * 2);
    // k is the last index reached. A code that lands on index 63 ends the block without an end
    // code, and the next code then starts a new block.
    for (s32 k = 0; k < BLOCK - 1;) {
        if (!data.read(code)) {
            return BlockEnd::Cut;
        }
        k += _run(code) + 1;
        if (k >= BLOCK) {
            break;
        }
        if (quantiser) {
            // The quantiser counts in eighths: value 9, quantiser 8 and entry 10 give (720 + 4) >>
            // 3 = 90.
            transform.add(scan[k], std::clamp((_value(code) * quantiser * table[k] + 4) >> 3, -1024, 1023));
        } else {
            transform.add(k, _value(code) * 2);
        }
    }
    transform.finish(samples);
    return BlockEnd::Whole;
}

s16 _limit(s32 sample) {
    return std::clamp(sample, -128, 127);
}

void _writeBlock(const Samples& samples, Depth depth, u8* out) {
    const u8 bias = (mdec.command & DECODE_SIGNED) != 0 ? 0 : 128;
    for (s32 n = 0; n < BLOCK; n++) {
        const u8 sample = _limit(samples[n]) + bias;
        if (depth == DEPTH_8_BIT) {
            out[n] = sample;
        } else if (n % 2 == 0) {
            // The even sample goes first and sets the whole byte, since the buffer may hold old
            // output; the odd one then fills the upper half.
            out[n / 2] = sample >> 4;
        } else {
            out[n / 2] |= sample & 0xF0;
        }
    }
}

struct PixelRow {
    s16 red[16], green[16], blue[16];
};

void _write15(const PixelRow& row, u8* out) {
    constexpr u16 SIGN_BITS = 16 | 16 << 5 | 16 << 10;
    const u16 flip = (mdec.command & DECODE_SIGNED) != 0 ? SIGN_BITS : 0;
    const u16 mask = (mdec.command & DECODE_MASK_BIT) != 0 ? 0x8000 : 0;
    // Exclusive or with 0x80 turns the signed byte into 0 to 252, and adding 4 rounds. 105 gives
    // 104, 232, then 236 >> 3 = 29. 127 would give 32, hence the limit of 31.
    const auto fiveBits = [](s16 c) -> u16 { return std::min<s16>((((c & 0xFC) ^ 0x80) + 4) >> 3, 31); };
    u16 pixels[16];
    for (s32 x = 0; x < 16; x++) {
        const u16 pixel = fiveBits(row.red[x]) | fiveBits(row.green[x]) << 5 | fiveBits(row.blue[x]) << 10;
        pixels[x] = (pixel ^ flip) | mask;
    }
    std::memcpy(out, pixels, sizeof pixels);
}

void _write24(const PixelRow& row, u8* out) {
    const u8 bias = (mdec.command & DECODE_SIGNED) != 0 ? 0 : 128;
    for (s32 x = 0; x < 16; x++) {
        out[x * 3] = row.red[x] + bias;
        out[x * 3 + 1] = row.green[x] + bias;
        out[x * 3 + 2] = row.blue[x] + bias;
    }
}

/// Blocks: red difference, blue difference, then the four quarters of the brightness.
void _writeMacroblock(const Samples (&blocks)[6], Depth depth, u8* out) {
    for (s32 y = 0; y < 16; y++) {
        const s16* redDifference = &blocks[0][y / 2 * 8];
        const s16* blueDifference = &blocks[1][y / 2 * 8];
        PixelRow row;
        for (s32 x = 0; x < 16; x++) {
            const s32 cr = redDifference[x / 2];
            const s32 cb = blueDifference[x / 2];
            const s32 brightness = blocks[2 + y / 8 * 2 + x / 8][y % 8 * 8 + x % 8];
            // The factors are in 256ths, about 1.402, 0.344, 0.714 and 1.772, and 128 rounds. A
            // red difference of 75 adds 105 to the red.
            row.red[x] = _limit(brightness + ((359 * cr + 128) >> 8));
            row.green[x] = _limit(brightness + ((-88 * cb - 183 * cr + 128) >> 8));
            row.blue[x] = _limit(brightness + ((454 * cb + 128) >> 8));
        }
        if (depth == DEPTH_15_BIT) {
            _write15(row, out + y * 32);
        } else {
            _write24(row, out + y * 48);
        }
    }
}

/// Room for one more unit of output; null when there is no memory.
u8* _reserveOutput(u32 bytes) {
    const u64 needed = mdec.output_size + bytes;
    if (needed > mdec.output_capacity) {
        // Doubling keeps the number of reallocations small over a picture. The memory may move, so
        // a pointer returned earlier is valid only until the next call.
        const u64 capacity = std::max({needed, mdec.output_capacity * 2, u64{4096}});
        void* grown = std::realloc(mdec.output, capacity);
        if (!grown) {
            return nullptr;
        }
        mdec.output = static_cast<u8*>(grown);
        mdec.output_capacity = capacity;
    }
    u8* out = mdec.output + mdec.output_size;
    mdec.output_size = needed;
    return out;
}

void _decode(RunLengthReader data) {
    const Depth depth = static_cast<Depth>(mdec.command >> DECODE_DEPTH_SHIFT & 3);
    const bool isColour = depth >= DEPTH_24_BIT;
    for (;;) {
        Samples blocks[6];
        BlockEnd end = decode_block(data, isColour ? mdec.iq_c : mdec.iq_y, blocks[0]);
        // Running out of input here, between units, is the normal end; in a later block of a
        // macroblock it is an error.
        if (end == BlockEnd::NoData) {
            // Completion comes last, because its callback may already fetch the output.
            Vantic_DmaComplete(DMA_CHANNEL_IN);
            return;
        }
        for (s32 n = 1; isColour && n < 6 && end == BlockEnd::Whole; n++) {
            end = decode_block(data, n == 1 ? mdec.iq_c : mdec.iq_y, blocks[n]);
        }
        // Room is taken only when all blocks are whole, so output_size never counts half a unit.
        u8* out = end == BlockEnd::Whole ? _reserveOutput(OUTPUT_BYTES[depth]) : nullptr;
        if (!out) {
            mdec.status = -1;
            return;
        }
        if (isColour) {
            _writeMacroblock(blocks, depth, out);
        } else {
            _writeBlock(blocks[0], depth, out);
        }
    }
}

} // namespace

void MDEC_reset(s32 mode) {
    if (mode != 0 && mode != 1) {
        mdec.status = -1;
        return;
    }
    // Mode 1 clears the state but keeps the tables; the output memory stays in either mode.
    mdec.output_size = 0;
    mdec.output_read = 0;
    mdec.command = 0;
    mdec.status = 0;
    if (mode == 0) {
        mdec.iq_y = mdec_iq.luminance;
        mdec.iq_c = mdec_iq.chrominance;
        mdec.dct = mdec_coef.dct;
    }
}

void MDEC_in(const void* packet, s32 words) {
    // Failure is assumed, so each early return below leaves -1 behind.
    mdec.status = -1;
    if (!packet || words < 0) {
        return;
    }
    std::memcpy(&mdec.command, packet, sizeof mdec.command);
    const u8* data = static_cast<const u8*>(packet) + sizeof mdec.command;
    const u32 available = words;
    switch (mdec.command >> COMMAND_SHIFT) {
    case COMMAND_DECODE: {
        mdec.output_size = 0;
        mdec.output_read = 0;
        const u32 needed = mdec.command & DECODE_WORDS;
        if (available >= needed) {
            // Must be set before decoding, which can turn it to -1 and whose callback may call
            // MDEC_out, which refuses on any status but 0. Returning afterwards keeps the lines at
            // the end from hiding an error and from reporting completion twice.
            mdec.status = 0;
            _decode({data, needed});
        }
        return;
    }
    case COMMAND_SET_QUANTISATION: {
        const bool hasBoth = (mdec.command & QUANTISATION_BOTH_TABLES) != 0;
        if (available < (hasBoth ? 32 : 16)) {
            return;
        }
        std::memcpy(&mdec.iq_y, data, sizeof mdec.iq_y);
        if (hasBoth) {
            std::memcpy(&mdec.iq_c, data + sizeof mdec.iq_y, sizeof mdec.iq_c);
        }
        break;
    }
    case COMMAND_SET_SCALE:
        if (available < 32) {
            return;
        }
        std::memcpy(&mdec.dct, data, sizeof mdec.dct);
        break;
    }
    mdec.status = 0;
    Vantic_DmaComplete(DMA_CHANNEL_IN);
}

void MDEC_out(void* destination, s32 words) {
    if (words == 0) {
        return;
    }
    const u64 bytes = static_cast<u64>(words) * 4;
    // Asking for more than is left copies nothing, and the error then blocks further fetches until
    // a new command or a reset clears it.
    if (!destination || words < 0 || mdec.status != 0 || bytes > mdec.output_size - mdec.output_read) {
        mdec.status = -1;
        return;
    }
    std::memcpy(destination, mdec.output + mdec.output_read, bytes);
    // Advanced before completion is reported, so that a callback that fetches again goes on where
    // this copy ended.
    mdec.output_read += bytes;
    Vantic_DmaComplete(DMA_CHANNEL_OUT);
}

s32 MDEC_in_sync() {
    // Input and output share one status, so an error in either shows in both.
    return mdec.status;
}

s32 MDEC_out_sync() {
    return mdec.status;
}

u32 MDEC_status() {
    // Moves the command's bits 25 to 28, mask, sign and depth, to bits 23 to 26. The three parts
    // share no bits, so adding them cannot carry.
    const u32 decodeBits = mdec.command >> 2 & 0x07800000;
    const u32 fifo = mdec.output_read == mdec.output_size ? 0x80000000 : 0x28000000;
    return decodeBits + fifo + 0x0004FFFF;
}

void DecDCTReset(s32 mode) {
    if (mode == 0) {
        ResetCallback();
    }
    MDEC_reset(mode);
}

DECDCTENV* DecDCTGetEnv(DECDCTENV* environment) {
    std::ranges::copy(mdec_iq.luminance, environment->iq_y);
    std::ranges::copy(mdec_iq.chrominance, environment->iq_c);
    std::ranges::copy(mdec_coef.dct, environment->dct);
    return environment;
}

const DECDCTENV* DecDCTPutEnv(const DECDCTENV* environment) {
    std::ranges::copy(environment->iq_y, mdec_iq.luminance.begin());
    std::ranges::copy(environment->iq_c, mdec_iq.chrominance.begin());
    // Both packets report completion on the input channel, just as a picture does.
    MDEC_in(&mdec_iq, 32);
    MDEC_in(&mdec_coef, 32);
    return environment;
}

s32 DecDCTBufSize(const u32* runLengths) {
    return runLengths[0] & DECODE_WORDS;
}

void DecDCTin(u32* runLengths, s32 mode) {
    if (!runLengths) {
        MDEC_in(nullptr, 0);
        return;
    }
    // Every header asks for a colour depth; its low bit tells 15 from 24 bits.
    constexpr u32 is15Bit = 1 << DECODE_DEPTH_SHIFT;
    // Both bits are cleared before they are set, as the header is changed in place and may come
    // back with another mode.
    u32 command = runLengths[0] & ~(is15Bit | DECODE_MASK_BIT);
    command |= (mode & 1) == 0 ? is15Bit : 0;
    command |= (mode & 2) != 0 ? DECODE_MASK_BIT : 0;
    runLengths[0] = command;
    MDEC_in(runLengths, DecDCTBufSize(runLengths));
}

void DecDCTout(u32* destination, s32 words) {
    MDEC_out(destination, words);
}

s32 DecDCTinSync(s32) {
    return MDEC_in_sync();
}

s32 DecDCToutSync(s32) {
    return MDEC_out_sync();
}

VanticCallback DecDCTinCallback(VanticCallback callback) {
    return DMACallback(DMA_CHANNEL_IN, callback);
}

VanticCallback DecDCToutCallback(VanticCallback callback) {
    return DMACallback(DMA_CHANNEL_OUT, callback);
}

s32 DecDCTvlc(const u32*, u32*) {
    return -1;
}
