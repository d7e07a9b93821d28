// Decoders of the disc's compression: one for whole packages, two for the engine's file system.
#include "port/assets/lzss.h"

#include "main/disc/fs_lzss.h"
#include "vantic/host_memory.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <limits>

namespace {

constexpr s32 LITERAL_BITS = 9;  // with the flag
constexpr s32 POSITION_BITS = 9; // with the flag
constexpr s32 TOKEN_BITS = 13;   // the longest token: a reference
constexpr u32 COPY_BYTES_MIN = 2;
constexpr u32 COPY_BYTES_MAX = 17;

/// The next bits of the input lie at the top of a 64-bit word; below them it is zero.
class BitReader {
public:
    BitReader(const u8* input, const u8* end) : mCursor(input), mEnd(end) {}

    /// At least 56 bits, or all that are left.
    void fill() {
        if (mEnd - mCursor >= 8) {
            u64 bytes;
            std::memcpy(&bytes, mCursor, sizeof(bytes));
            mBits |= __builtin_bswap64(bytes) >> mCount;
            mCursor += (63 - mCount) >> 3;
            mCount |= 56;
            // The word may hold some bits of a byte that is not counted yet; the next fill gives the same
            // ones.
            return;
        }
        while (mCount <= 56 && mCursor != mEnd) {
            put(*mCursor++, 8);
        }
    }
    void put(u32 value, s32 bits) {
        mBits |= static_cast<u64>(value) << (64 - bits - mCount);
        mCount += bits;
    }

    s32 count() const { return mCount; }
    u32 peek(s32 skip, s32 bits) const { return static_cast<u32>(mBits << skip >> (64 - bits)); }
    /// Bits beyond the end of the input read as zero.
    void take(s32 bits) {
        mBits <<= bits;
        mCount = std::max(mCount - bits, 0);
    }
    /// The first byte of which no bit was taken.
    const u8* unread() const { return mCursor - mCount / 8; }

private:
    const u8* mCursor;
    const u8* mEnd;
    u64 mBits = 0;
    s32 mCount = 0;
};

/// Where the engine's decoders write: the ring, and memory up to a limit.
struct EngineOutput {
    u8* ring;
    u8 ringIndex;
    u8* cursor;
    const u8* limit;

    void put(u8 byte) {
        ring[ringIndex++] = byte;
        if (cursor < limit) {
            *cursor++ = byte;
        } else {
            _warnOnce();
        }
    }
    void copy(u8 position, u32 bytes) {
        for (; bytes != 0; --bytes) {
            put(ring[position++]);
        }
    }

private:
    static void _warnOnce() {
        static bool warned;
        if (!warned) {
            warned = true;
            std::fputs("[fs] compressed data decodes past its destination; the excess is dropped\n", stderr);
        }
    }
};

const u8* _outputLimit(const u8* cursor) {
    const u8* const ramEnd = gHostRam + HOST_RAM_BYTES;
    const u8* const uploadEnd = _gFsImageUploadBuffer + FS_IMAGE_UPLOAD_BYTES;
    if (cursor >= gHostRam && cursor < ramEnd) {
        return ramEnd;
    }
    if (cursor >= _gFsImageUploadBuffer && cursor < uploadEnd) {
        return uploadEnd;
    }
    if (cursor == ramEnd || cursor == uploadEnd) {
        return cursor;
    }
    // All ones stand for "no limit".
    return gFsPayloadWriteEnd != nullptr ? gFsPayloadWriteEnd
                                         : reinterpret_cast<const u8*>(std::numeric_limits<uintptr_t>::max());
}

/// Decodes while whole tokens are there; true at the end of the stream. What is left is less than a token.
bool _decodeTokens(BitReader& input, EngineOutput& output) {
    for (;;) {
        if (input.count() < TOKEN_BITS) {
            input.fill();
        }
        if (input.count() < LITERAL_BITS) {
            return false;
        }
        if (input.peek(0, 1) != 0) {
            output.put(static_cast<u8>(input.peek(1, 8)));
            input.take(LITERAL_BITS);
            continue;
        }
        const u8 position = static_cast<u8>(input.peek(1, 8));
        if (position == 0) {
            input.take(POSITION_BITS);
            return true;
        }
        if (input.count() < TOKEN_BITS) {
            return false;
        }
        output.copy(position, input.peek(9, 4) + COPY_BYTES_MIN);
        input.take(TOKEN_BITS);
    }
}

/// The parts of a token in which the stream decoder can stop (gFsLzssResumeAddress).
enum Resume : u32 { RESUME_TOKEN = 0, RESUME_LITERAL, RESUME_POSITION, RESUME_LENGTH };

/// Puts the bits of the token that the last call could not finish back in front of the input.
void _restoreToken(BitReader& input) {
    const s32 needed = gFsLzssTokenBitsNeeded;
    switch (gFsLzssResumeAddress) {
    case RESUME_LITERAL:
        input.put(1, 1);
        input.put(gFsLzssTokenValue, 8 - needed);
        break;
    case RESUME_POSITION:
        input.put(0, 1);
        input.put(gFsLzssTokenValue, 8 - needed);
        break;
    case RESUME_LENGTH:
        input.put(gFsLzssMatchReadIndex, POSITION_BITS);
        input.put(gFsLzssTokenValue, 4 - needed);
        break;
    default:
        break;
    }
}

void _saveToken(const BitReader& input) {
    const s32 bits = input.count();
    gFsLzssResumeAddress = RESUME_TOKEN;
    gFsLzssTokenValue = 0;
    gFsLzssTokenBitsNeeded = 0;
    if (bits == 0) {
        return;
    }
    const bool inLength = bits >= POSITION_BITS;
    const s32 done = bits - (inLength ? POSITION_BITS : 1);
    if (inLength) {
        gFsLzssResumeAddress = RESUME_LENGTH;
        gFsLzssMatchReadIndex = static_cast<u8>(input.peek(1, 8));
        gFsLzssTokenBitsNeeded = 4 - done;
    } else {
        gFsLzssResumeAddress = input.peek(0, 1) != 0 ? RESUME_LITERAL : RESUME_POSITION;
        gFsLzssTokenBitsNeeded = 8 - done;
    }
    if (done != 0) {
        gFsLzssTokenValue = input.peek(bits - done, done);
    }
}

} // namespace

u8* cyLzssDecode(const u8* input, size_t length, size_t* size) {
    if (size == nullptr) {
        return nullptr;
    }
    *size = 0;
    size_t capacity = 1024 * 1024;
    u8* output = input != nullptr || length == 0 ? static_cast<u8*>(std::malloc(capacity)) : nullptr;
    if (output == nullptr) {
        return nullptr;
    }
    size_t written = 0;
    BitReader bits(input, input + length);
    for (;;) {
        if (bits.count() < TOKEN_BITS) {
            bits.fill();
        }
        if (bits.count() == 0) {
            break;
        }
        if (capacity - written < COPY_BYTES_MAX) {
            u8* const larger = capacity <= std::numeric_limits<size_t>::max() / 2
                                   ? static_cast<u8*>(std::realloc(output, capacity * 2))
                                   : nullptr;
            if (larger == nullptr) {
                std::free(output);
                return nullptr;
            }
            output = larger;
            capacity *= 2;
        }
        if (bits.peek(0, 1) != 0) {
            output[written++] = static_cast<u8>(bits.peek(1, 8));
            bits.take(LITERAL_BITS);
            continue;
        }
        const u32 position = bits.peek(1, 8);
        if (position == 0) {
            break;
        }
        // The output itself serves as the ring: position P holds the newest byte whose number, from 1, is P
        // modulo 256.
        const size_t distance = ((written - position) & 0xFF) + 1;
        const size_t end = written + bits.peek(9, 4) + COPY_BYTES_MIN;
        for (; written != end; ++written) {
            output[written] = written >= distance ? output[written - distance] : 0;
        }
        bits.take(TOKEN_BITS);
    }
    *size = written;
    return output;
}

void fsDecompressStream() {
    if (gFsLzssInputCursor >= gFsLzssInputEnd) {
        return;
    }
    const u8* const last = gFsLzssInputEnd - 1;
    BitReader input(gFsLzssInputCursor, last);
    _restoreToken(input);
    if (gFsLzssUnreadBitMask != 0) {
        input.put(gFsLzssInputByte & (gFsLzssUnreadBitMask * 2 - 1), gFsLzssUnreadBitCount);
    }
    EngineOutput output = {gFsLzssRing, gFsLzssRingWriteIndex, gFsPayloadWriteCursor,
                           _outputLimit(gFsPayloadWriteCursor)};
    const bool ended = _decodeTokens(input, output);
    gFsLzssRingWriteIndex = output.ringIndex;
    gFsPayloadWriteCursor = output.cursor;
    if (ended) {
        gFsLzssInputCursor = std::max(input.unread(), gFsLzssInputCursor);
        gFsLzssUnreadBitMask = 0;
        gFsLzssUnreadBitCount = 0;
        gFsLzssResumeAddress = RESUME_TOKEN;
        gFsLzssDecodeStatus = 1;
        return;
    }
    _saveToken(input);
    gFsLzssInputByte = *last;
    gFsLzssUnreadBitMask = 0x80;
    gFsLzssUnreadBitCount = 8;
    gFsLzssInputCursor = gFsLzssInputEnd;
}

void fsDecompressImagePayload() {
    // A ring of its own: a room may decode a picture in memory while a stream is under way.
    u8 ring[256] = {};
    const u8* const begin = gFsLzssInputCursor;
    BitReader input(begin, std::max(begin, gFsLzssInputEnd));
    EngineOutput output = {ring, 1, gFsPayloadWriteCursor, _outputLimit(gFsPayloadWriteCursor)};
    if (!_decodeTokens(input, output)) {
        // The missing bits are zeros: they complete the last token, and the next one ends the stream.
        input.put(0, TOKEN_BITS);
        _decodeTokens(input, output);
    }
    gFsLzssDecodeStatus = 1;
}
