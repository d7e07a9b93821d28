// SHA-256 over a stream, with the processor's own instructions where it has them.
#include "port/hd/sha256.h"

#include <algorithm>
#include <array>
#include <bit>

#ifdef __x86_64__
#include <cpuid.h>
#include <immintrin.h>
#endif

namespace host {
namespace {

constexpr size_t BLOCK_BYTES = 64;

// Aligned to 16 because _takeBlocksX86() loads four constants at a time through __m128i pointers.
alignas(16) constexpr u32 _gRoundConstants[64] = {
    0x428a2f98, 0x71374491, 0xb5c0fbcf, 0xe9b5dba5, 0x3956c25b, 0x59f111f1, 0x923f82a4, 0xab1c5ed5,
    0xd807aa98, 0x12835b01, 0x243185be, 0x550c7dc3, 0x72be5d74, 0x80deb1fe, 0x9bdc06a7, 0xc19bf174,
    0xe49b69c1, 0xefbe4786, 0x0fc19dc6, 0x240ca1cc, 0x2de92c6f, 0x4a7484aa, 0x5cb0a9dc, 0x76f988da,
    0x983e5152, 0xa831c66d, 0xb00327c8, 0xbf597fc7, 0xc6e00bf3, 0xd5a79147, 0x06ca6351, 0x14292967,
    0x27b70a85, 0x2e1b2138, 0x4d2c6dfc, 0x53380d13, 0x650a7354, 0x766a0abb, 0x81c2c92e, 0x92722c85,
    0xa2bfe8a1, 0xa81a664b, 0xc24b8b70, 0xc76c51a3, 0xd192e819, 0xd6990624, 0xf40e3585, 0x106aa070,
    0x19a4c116, 0x1e376c08, 0x2748774c, 0x34b0bcb5, 0x391c0cb3, 0x4ed8aa4a, 0x5b9cca4f, 0x682e6ff3,
    0x748f82ee, 0x78a5636f, 0x84c87814, 0x8cc70208, 0x90befffa, 0xa4506ceb, 0xbef9a3f7, 0xc67178f2,
};

u32 _bigEndian(const u8* bytes) {
    return static_cast<u32>(bytes[0] << 24 | bytes[1] << 16 | bytes[2] << 8 | bytes[3]);
}

// Works the block's 16 words out into 64 first, then runs 64 rounds on a copy of the state.
void _takeBlock(u32* state, const u8* block) {
    u32 w[64];
    for (size_t i = 0; i < 16; i++) {
        w[i] = _bigEndian(block + 4 * i);
    }
    for (size_t i = 16; i < 64; i++) {
        const u32 s0 = std::rotr(w[i - 15], 7) ^ std::rotr(w[i - 15], 18) ^ (w[i - 15] >> 3);
        const u32 s1 = std::rotr(w[i - 2], 17) ^ std::rotr(w[i - 2], 19) ^ (w[i - 2] >> 10);
        w[i] = w[i - 16] + s0 + w[i - 7] + s1;
    }
    auto [a, b, c, d, e, f, g, h] =
        std::to_array({state[0], state[1], state[2], state[3], state[4], state[5], state[6], state[7]});
    for (size_t i = 0; i < 64; i++) {
        const u32 s1 = std::rotr(e, 6) ^ std::rotr(e, 11) ^ std::rotr(e, 25);
        const u32 t1 = h + s1 + ((e & f) ^ (~e & g)) + _gRoundConstants[i] + w[i];
        const u32 s0 = std::rotr(a, 2) ^ std::rotr(a, 13) ^ std::rotr(a, 22);
        const u32 t2 = s0 + ((a & b) ^ (a & c) ^ (b & c));
        h = g;
        g = f;
        f = e;
        e = d + t1;
        d = c;
        c = b;
        b = a;
        a = t1 + t2;
    }
    // The rounds' result is added to the state from before the block, not put in its place; this
    // chains the blocks.
    const u32 after[8] = {a, b, c, d, e, f, g, h};
    for (size_t i = 0; i < 8; i++) {
        state[i] += after[i];
    }
}

#ifdef __x86_64__

// CPUID leaf 7 reports the SHA extensions in bit 29 of EBX. The call gives 0 on a processor
// without that leaf, and the registers are not looked at then.
bool _hasShaInstructions() {
    constexpr u32 SHA = 1u << 29;
    u32 a, b, c, d;
    return __get_cpuid_count(7, 0, &a, &b, &c, &d) && (b & SHA);
}

/// The instructions take the eight words in two registers, A B E F and C D G H, and do four rounds a pair.
[[gnu::target("sha,sse4.1")]] void _takeBlocksX86(u32* state, const u8* blocks, size_t count) {
    // Reverses the bytes within each 32-bit word: 61 62 63 80 in memory becomes 0x61626380.
    const __m128i bigEndian = _mm_set_epi64x(0x0c0d0e0f08090a0b, 0x0405060700010203);
    const __m128i* constants = reinterpret_cast<const __m128i*>(_gRoundConstants);
    const __m128i* in = reinterpret_cast<const __m128i*>(blocks);
    u32* s = state;
    // _mm_set_epi32 takes the highest lane first, so `a` lands in lane 3 and `f` in lane 0; the
    // extracts at the end follow the same order.
    __m128i abef = _mm_set_epi32(s[0], s[1], s[4], s[5]);
    __m128i cdgh = _mm_set_epi32(s[2], s[3], s[6], s[7]);

    for (; count; count--, in += 4) {
        const __m128i abefBefore = abef;
        const __m128i cdghBefore = cdgh;
        __m128i w[4];
        for (size_t i = 0; i < 4; i++) {
            w[i] = _mm_shuffle_epi8(_mm_loadu_si128(in + i), bigEndian);
        }
#pragma GCC unroll 16
        // Each pass does four rounds, 64 in all. `w` is a ring: at pass i, w[i % 4] holds words 4i
        // to 4i+3. What the last four passes put into it is not used.
        for (size_t i = 0; i < 16; i++) {
            const __m128i sum = _mm_add_epi32(w[i % 4], constants[i]);
            // Two rounds give a new ABEF, and the old ABEF is the new CDGH. So the two variables
            // have changed roles after this line, and the next one changes them back.
            cdgh = _mm_sha256rnds2_epu32(cdgh, abef, sum);
            // 0x0E brings the upper two sums down to the lanes that the instruction reads.
            abef = _mm_sha256rnds2_epu32(abef, cdgh, _mm_shuffle_epi32(sum, 0x0E));
            // The words of four rounds later take the place of these.
            const __m128i last = w[(i + 3) % 4];
            // The words seven back from the new ones: at pass 0, words 9 to 12, taken from 8 to 11
            // and 12 to 15.
            const __m128i sevenBack = _mm_alignr_epi8(last, w[(i + 2) % 4], 4);
            const __m128i start = _mm_sha256msg1_epu32(w[i % 4], w[(i + 1) % 4]);
            w[i % 4] = _mm_sha256msg2_epu32(_mm_add_epi32(start, sevenBack), last);
        }
        abef = _mm_add_epi32(abef, abefBefore);
        cdgh = _mm_add_epi32(cdgh, cdghBefore);
    }

    s[0] = _mm_extract_epi32(abef, 3);
    s[1] = _mm_extract_epi32(abef, 2);
    s[2] = _mm_extract_epi32(cdgh, 3);
    s[3] = _mm_extract_epi32(cdgh, 2);
    s[4] = _mm_extract_epi32(abef, 1);
    s[5] = _mm_extract_epi32(abef, 0);
    s[6] = _mm_extract_epi32(cdgh, 1);
    s[7] = _mm_extract_epi32(cdgh, 0);
}

#endif

} // namespace

void HdShaPortable(u32* state, const u8* blocks, size_t count) {
    for (; count; count--, blocks += BLOCK_BYTES) {
        _takeBlock(state, blocks);
    }
}

HdShaBlocks* HdShaFastest() {
#ifdef __x86_64__
    // The processor is asked once, at the first call.
    static HdShaBlocks* const fastest = _hasShaInstructions() ? _takeBlocksX86 : HdShaPortable;
    return fastest;
#else
    return HdShaPortable;
#endif
}

// Between calls `rest` holds the last bytes % 64 bytes of the stream. With 60 held and 10 given, 4
// complete the block and 6 are held afterwards.
void HdShaAdd(HdSha& sha, const void* bytes, size_t count) {
    const u8* in = static_cast<const u8*>(bytes);
    const size_t held = sha.bytes % BLOCK_BYTES;
    sha.bytes += count;
    if (held) {
        const size_t taken = std::min(count, BLOCK_BYTES - held);
        std::copy_n(in, taken, sha.rest + held);
        // Still no whole block: the bytes wait in `rest` for the next call.
        if (held + taken < BLOCK_BYTES) {
            return;
        }
        sha.takeBlocks(sha.state, sha.rest, 1);
        in += taken;
        count -= taken;
    }
    // Whole blocks are taken straight from the caller's memory; only the tail is copied.
    sha.takeBlocks(sha.state, in, count / BLOCK_BYTES);
    std::copy_n(in + count / BLOCK_BYTES * BLOCK_BYTES, count % BLOCK_BYTES, sha.rest);
}

std::string HdShaEnd(HdSha& sha) {
    // A one bit, zeros up to the last eight bytes of a block, then the count of bits.
    const u64 bits = sha.bytes * 8;
    // 72 bytes are enough, as the zeros end at 64 at the latest and the count takes 8. The count
    // of bits is taken above because HdShaAdd() will add the padding to sha.bytes.
    u8 end[BLOCK_BYTES + 8] = {0x80};
    // Between 1 and 64, so the count can't overwrite the 0x80. After 3 bytes it is 53, and 61 more
    // fill one block; after 56 bytes it is 64, and 72 more fill a second.
    const size_t zerosEnd = BLOCK_BYTES - (sha.bytes + 8) % BLOCK_BYTES;
    for (size_t i = 0; i < 8; i++) {
        end[zerosEnd + i] = static_cast<u8>(bits >> (56 - 8 * i));
    }
    HdShaAdd(sha, end, zerosEnd + 8);

    std::string text;
    for (const u32 word : sha.state) {
        // From the highest four bits down, so each word gives eight digits, leading zeros
        // included.
        for (s32 shift = 28; shift >= 0; shift -= 4) {
            text += "0123456789abcdef"[word >> shift & 15];
        }
    }
    return text;
}

} // namespace host
