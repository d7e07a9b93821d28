// Turns compressed pictures into the run-length codes that the picture decoder takes.
#include "main/pictures/vlc.h"

#include "main/pictures/vlc_codes.h"
#include "vantic/host_memory.h"
#include "vantic/libpress.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <utility>

namespace {

// An entry holds a code's length above its level and its run. No code has all three 0.
constexpr u32 ENTRY_RUN = 31;
constexpr u32 ENTRY_LEVEL_SHIFT = 5;
constexpr u32 ENTRY_LEVEL = 63;
constexpr u32 ENTRY_LENGTH_SHIFT = 11;
// With level 0 the run tells which.
constexpr u32 RUN_END_OF_BLOCK = 0;
constexpr u32 RUN_ESCAPE = 1;

/// The first table is looked up by 13 bits; longer codes begin with 9 zeros, and lie in one of their own.
constexpr u32 SHORT_BITS = 13;
constexpr u32 LONG_BITS = 16;
constexpr u32 LONG_CODES = 1 << (LONG_BITS - 9);
static_assert(sizeof(u16) << SHORT_BITS == DECDCT_VLC_TABLE_BYTES);

struct VlcTables {
    u16 byShort[1 << SHORT_BITS];
    u16 byLong[LONG_CODES];
};

/// No constant expression can call it: the compiler then names the line.
void _twoCodesBeginAlike() {}

consteval void _put(VlcTables& tables, const char* bits, u32 level, u32 run) {
    u32 length = 0;
    u32 code = 0;
    for (; bits[length]; length++) {
        code = code << 1 | (bits[length] == '1');
    }
    const u32 free = (length > SHORT_BITS ? LONG_BITS : SHORT_BITS) - length;
    u16* const table = length > SHORT_BITS ? tables.byLong : tables.byShort;
    for (u32 i = code << free; i != (code + 1) << free; i++) {
        if (table[i]) {
            _twoCodesBeginAlike();
        }
        table[i] = static_cast<u16>(length << ENTRY_LENGTH_SHIFT | level << ENTRY_LEVEL_SHIFT | run);
    }
}

consteval VlcTables _makeTables() {
    VlcTables tables = {};
    _put(tables, VLC_END_OF_BLOCK, 0, RUN_END_OF_BLOCK);
    _put(tables, VLC_ESCAPE, 0, RUN_ESCAPE);
    for (const VlcCode& code : VLC_CODES) {
        _put(tables, code.bits, code.level, code.run);
    }
    return tables;
}
constexpr VlcTables _gVlcTables = _makeTables();

/// Fills the output behind the last block, and ends each block.
constexpr u16 END_CODE = 0xFE00;

/// 16-bit words, each from its top bit on. Behind the end there are zeros, which are no code.
class BitReader {
public:
    BitReader() = default;
    BitReader(const u8* data, const u8* end) : mNext(data), mEnd(end) {}

    /// Makes sure of at least 32 bits.
    void fill() {
        if (mCount > 32) {
            return;
        }
        u32 pair = 0;
        std::memcpy(&pair, mNext, std::min<size_t>(sizeof pair, static_cast<size_t>(mEnd - mNext)));
        mNext += std::min<s64>(sizeof pair, mEnd - mNext);
        mBits |= static_cast<u64>(std::rotl(pair, 16)) << (32 - mCount);
        mCount += 32;
    }
    u32 peek(u32 bits) const { return static_cast<u32>(mBits >> (64 - bits)); }
    void skip(u32 bits) {
        mBits <<= bits;
        mCount -= bits;
    }
    u32 read(u32 bits) {
        const u32 value = peek(bits);
        skip(bits);
        return value;
    }

private:
    const u8* mNext = nullptr;
    const u8* mEnd = nullptr;
    u64 mBits = 0; // the next one on top
    u32 mCount = 0;
};

/// The picture being decoded; it may take several calls.
struct Picture {
    BitReader input;
    u16* out;
    u16* end;
    u16 quantiser; // in its place above the brightness
    bool inBlock;
    bool isBroken;
};
Picture _gPicture;
const u16* _gPictureTable; // by which it is decoded
s32 _gWordsPerCall;        // 0: no limit

bool _begin(Picture& picture, const u8* data, const u8* end, u32* runLengths) {
    VlcHeader header = {};
    if (end - data >= static_cast<s64>(sizeof header)) {
        std::memcpy(&header, data, sizeof header);
    }
    if (header.command != VLC_COMMAND || header.version != VLC_VERSION || header.words == 0 ||
        header.quantiser == 0 || header.quantiser > VLC_QUANTISER_MAX) {
        return false;
    }
    runLengths[0] = static_cast<u32>(header.command) << 16 | header.words;
    u16* const out = reinterpret_cast<u16*>(runLengths + 1);
    picture = {.input = {data + sizeof header, end},
               .out = out,
               .end = out + 2 * header.words,
               .quantiser = static_cast<u16>(header.quantiser << 10),
               .inBlock = false,
               .isBroken = false};
    return true;
}

u32 _lookUp(const BitReader& input, const u16* table) {
    if (const u32 entry = table[input.peek(SHORT_BITS)]) {
        return entry;
    }
    const u32 code = input.peek(LONG_BITS);
    return code < LONG_CODES ? _gVlcTables.byLong[code] : 0;
}

/// Decodes up to `limit`, which isn't beyond the picture's end.
void _decode(Picture& picture, const u16* table, const u16* limit) {
    BitReader input = picture.input;
    u16* out = picture.out;
    bool inBlock = picture.inBlock;
    while (out < limit) {
        input.fill();
        if (!inBlock) {
            const u32 brightness = input.read(VLC_DC_BITS);
            if (brightness == VLC_END_OF_PICTURE) {
                out = std::fill_n(out, picture.end - out, END_CODE);
                break;
            }
            *out++ = static_cast<u16>(picture.quantiser | brightness);
            inBlock = true;
            continue;
        }
        const u32 entry = _lookUp(input, table);
        if (!entry) {
            picture.isBroken = true;
            out = std::fill_n(out, picture.end - out, END_CODE);
            break;
        }
        input.skip(entry >> ENTRY_LENGTH_SHIFT);
        const u32 run = entry & ENTRY_RUN;
        if (const u32 level = entry >> ENTRY_LEVEL_SHIFT & ENTRY_LEVEL) {
            const u32 value = input.read(1) ? 0 - level : level;
            *out++ = static_cast<u16>(run << 10 | (value & 0x3FF));
        } else if (run == RUN_ESCAPE) {
            *out++ = static_cast<u16>(input.read(16));
        } else {
            *out++ = END_CODE;
            inBlock = false;
        }
    }
    picture.input = input;
    picture.out = out;
    picture.inBlock = inBlock;
}

/// A caller that doesn't tell the size of its data: no code pair has more than 22 bits, and the console's
/// memory has an end. Up to 8 bytes behind the data are read ahead.
const u8* _dataEnd(const u8* data) {
    VlcHeader header;
    std::memcpy(&header, data, sizeof header);
    const u8* const longest = data + sizeof header + size_t{header.words} * 2 * 22 / 8 + sizeof(u32);
    const u8* const ramEnd = gHostRam + HOST_RAM_BYTES;
    return data >= gHostRam && data < ramEnd ? std::min(longest, ramEnd) : longest;
}

} // namespace

bool vlcDecodePicture(const void* data, u32 bytes, u32* runLengths) {
    Picture picture;
    const u8* const first = static_cast<const u8*>(data);
    if (!_begin(picture, first, first + bytes, runLengths)) {
        return false;
    }
    _decode(picture, _gVlcTables.byShort, picture.end);
    return !picture.isBroken;
}

void DecDCTvlcBuild(u16* table) {
    if (table) {
        std::memcpy(table, _gVlcTables.byShort, sizeof _gVlcTables.byShort);
    }
}

s32 DecDCTvlcSize2(s32 words) {
    return std::exchange(_gWordsPerCall, std::max(words, 0));
}

s32 DecDCTvlc2(const u32* bitstream, u32* runLengths, const u16* table) {
    Picture& picture = _gPicture;
    if (bitstream && runLengths) {
        const u8* const data = reinterpret_cast<const u8*>(bitstream);
        _gPictureTable = table ? table : _gVlcTables.byShort;
        if (!_begin(picture, data, _dataEnd(data), runLengths)) {
            runLengths[0] = static_cast<u32>(VLC_COMMAND) << 16; // an empty picture
            picture = {};
            return 0;
        }
    }
    const s64 left = picture.end - picture.out;
    const s64 codes = _gWordsPerCall ? std::min<s64>(left, s64{_gWordsPerCall} * 2) : left;
    _decode(picture, _gPictureTable, picture.out + codes);
    return picture.out != picture.end;
}
