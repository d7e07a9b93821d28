// The encoder for the disc's compression.
#include "discmake/lzss_encode.h"

#include <algorithm>
#include <array>
#include <cstring>

namespace {

constexpr u32 LITERAL_COST = 9; // bits
constexpr u32 COPY_COST = 13;
constexpr u32 END_MARK_COST = 9; // a copy's beginning, at which the decoder stops
constexpr size_t COPY_BYTES_MIN = 2;
constexpr size_t COPY_BYTES_MAX = 17;
constexpr size_t RING_BYTES = 256;

/// The longest copy that can stand at one place; length 0 for none.
struct Copy {
    u8 position = 0;
    u8 length = 0;
};

size_t _commonBytes(const u8* a, const u8* b, size_t limit) {
    if (limit >= 16) {
        for (size_t i = 0; i != 16; i += 8) {
            u64 x;
            u64 y;
            std::memcpy(&x, a + i, sizeof(x));
            std::memcpy(&y, b + i, sizeof(y));
            if (x != y) {
                return i + static_cast<size_t>(__builtin_ctzll(x ^ y)) / 8;
            }
        }
        return limit == 16 || a[16] != b[16] ? 16 : 17;
    }
    size_t length = 0;
    while (length != limit && a[length] == b[length]) {
        ++length;
    }
    return length;
}

/// For each place the longest copy from the 256 bytes before it. Chains link the places whose first two bytes
/// look alike, newest first. So near each other others hardly do, and a small table is soon cleared.
std::vector<Copy> _findCopies(std::span<const u8> bytes) {
    std::vector<Copy> copies(bytes.size());
    std::array<u32, 4096> heads = {}; // place + 1
    std::array<u32, RING_BYTES> older;
    for (size_t at = 0; at + 1 < bytes.size(); ++at) {
        u32& head = heads[(bytes[at] ^ bytes[at + 1] << 4) % heads.size()];
        const size_t limit = std::min(COPY_BYTES_MAX, bytes.size() - at);
        size_t longest = COPY_BYTES_MIN - 1;
        for (u32 next = head; next != 0 && at + 1 - next <= RING_BYTES && longest != limit;) {
            // The newest byte is number `next` of the output, and position 0 is the end mark.
            const u8 position = static_cast<u8>(next);
            const bool canBeLonger = position != 0 && bytes[next - 1 + longest] == bytes[at + longest];
            const size_t length = canBeLonger ? _commonBytes(&bytes[next - 1], &bytes[at], limit) : 0;
            if (length > longest) {
                longest = length;
                copies[at] = {position, static_cast<u8>(length)};
            }
            next = at + 1 - next < RING_BYTES ? older[next % RING_BYTES] : 0;
        }
        older[(at + 1) % RING_BYTES] = head;
        head = static_cast<u32>(at + 1);
    }
    return copies;
}

class BitWriter {
public:
    void put(u32 value, u32 bits) {
        mBits = mBits << bits | value;
        for (mCount += bits; mCount >= 8; mCount -= 8) {
            mBytes.push_back(static_cast<u8>(mBits >> (mCount - 8)));
        }
    }
    std::vector<u8> finish() {
        if (mCount != 0) {
            put(0, 8 - mCount);
        }
        return std::move(mBytes);
    }

private:
    std::vector<u8> mBytes;
    u64 mBits = 0;
    u32 mCount = 0;
};

} // namespace

std::vector<u8> lzssEncode(std::span<const u8> bytes) {
    std::vector<Copy> copies = _findCopies(bytes);
    // From the end on, the cheapest way to write the rest. A longer copy is never worse than a shorter one,
    // since what follows can only get cheaper.
    std::vector<u32> cost(bytes.size() + 1, 0);
    for (size_t at = bytes.size(); at-- != 0;) {
        cost[at] = LITERAL_COST + cost[at + 1];
        if (copies[at].length != 0) {
            const u32 copyCost = COPY_COST + cost[at + copies[at].length];
            if (copyCost < cost[at]) {
                cost[at] = copyCost;
            } else {
                copies[at].length = 0;
            }
        }
    }
    BitWriter writer;
    for (size_t at = 0; at != bytes.size();) {
        if (const Copy copy = copies[at]; copy.length != 0) {
            writer.put(copy.position, 9);
            writer.put(copy.length - COPY_BYTES_MIN, 4);
            at += copy.length;
        } else {
            writer.put(0x100 | bytes[at], 9);
            ++at;
        }
    }
    writer.put(0, END_MARK_COST);
    return writer.finish();
}
