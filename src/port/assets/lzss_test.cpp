/*
 * Checks the decoders against hand-written bit strings, against streams from lzssEncode(), and
 * against each other on noise. cyLzssDecode() hands back a buffer, while the engine's decoders
 * work through globals: the input range, the write cursor, the ring and a half-read token. The
 * fixture therefore sets these globals for a new stream and then passes the input in parts.
 * Encoded streams get a zero byte appended before fsDecompressStream() sees them, since it leaves
 * the last byte of a part for the next call.
 */
#include "port/assets/lzss.h"

#include "discmake/lzss_encode.h"
#include "main/disc/fs_lzss.h"
#include "vantic/host_memory.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <random>
#include <span>
#include <string>
#include <vector>

namespace {

using Bytes = std::vector<u8>;

// Packs 0s and 1s from the highest bit of a byte down and skips spaces. "1 01000001" gives 0xA0
// 0x80: the ninth bit opens a second byte, whose other seven bits stay 0.
Bytes _packBits(const std::string& bits) {
    Bytes bytes;
    size_t count = 0;
    for (const char bit : bits) {
        if (bit == ' ') {
            continue;
        }
        if (count++ % 8 == 0) {
            bytes.push_back(0);
        }
        bytes.back() = static_cast<u8>(bytes.back() | (bit - '0') << (7 - (count - 1) % 8));
    }
    return bytes;
}

// An empty vector may pass a null pointer, which cyLzssDecode() accepts when the length is 0.
Bytes _decode(const Bytes& input) {
    size_t size = 1;
    u8* const output = cyLzssDecode(input.data(), input.size(), &size);
    EXPECT_NE(output, nullptr);
    Bytes bytes(output, output + size);
    std::free(output);
    return bytes;
}

/// Repeats itself at many distances, the ring's full length among them.
Bytes _sampleData(size_t size, u32 seed) {
    std::minstd_rand random(seed);
    Bytes bytes;
    // `size` is a minimum: a round adds up to 39 copied bytes and one random byte, so as many as
    // size + 39 can come out. The random byte also keeps the loop moving when the distance reaches
    // back before the start and nothing is copied.
    while (bytes.size() < size) {
        const size_t distance = random() % 300 + 1;
        const size_t length = random() % 40;
        for (size_t i = 0; i != length && distance <= bytes.size(); ++i) {
            bytes.push_back(bytes[bytes.size() - distance]);
        }
        bytes.push_back(static_cast<u8>(random()));
    }
    return bytes;
}

class EngineDecoder : public testing::Test {
protected:
    void SetUp() override { begin(gHostRam); }
    // Tests point this at the end of a local vector, which no longer exists when the next test
    // runs.
    void TearDown() override { gFsPayloadWriteEnd = nullptr; }

    // Sets the state before a stream's first bit. The stored token value and bit counts may stay
    // stale, as they go unused while the resume state and the unread mask are 0. The ring isn't
    // cleared, which matters to a stream that copies from positions it hasn't written.
    void begin(u8* destination) {
        gFsLzssInputByte = 0;
        gFsLzssUnreadBitMask = 0;
        gFsLzssResumeAddress = 0;
        gFsLzssDecodeStatus = 0;
        gFsLzssRingWriteIndex = 1;
        gFsPayloadWriteCursor = destination;
    }
    // The copied input may go when this returns: the decoder keeps the byte it held back by value,
    // in gFsLzssInputByte.
    void feed(std::span<const u8> part) {
        // A copy of just this size, so that the address sanitizer sees a read beyond it.
        const Bytes input(part.begin(), part.end());
        gFsLzssInputCursor = input.data();
        gFsLzssInputEnd = input.data() + input.size();
        fsDecompressStream();
    }
};

} // namespace

TEST(Lzss, DecodesTokens) {
    // The third row copies from its own output: after one literal, P = 1 and L = 3 mean distance 1
    // and 5 bytes, so 0x41 comes out six times. In the fifth, P = 9 after one byte means distance
    // 249, before the start of the output, which reads as 0.
    const struct {
        const char* bits;
        Bytes output;
    } cases[] = {
        {"", {}},
        {"00000000", {}},
        {"1 01000001 0 00000001 0011 0 00000000", {0x41, 0x41, 0x41, 0x41, 0x41, 0x41}},
        {"1 00000001 1 00000010 1 00000011 0 00000010 0000 0 00000000", {1, 2, 3, 2, 3}},
        {"1 00000001 0 00001001 0000 0 00000000", {1, 0, 0}}, // a part of the ring that was never written
        {"1 00000001 1 1000000", {1, 0x80}},                  // the last bits are missing
    };
    for (const auto& test : cases) {
        EXPECT_EQ(_decode(_packBits(test.bits)), test.output) << test.bits;
    }
    size_t size = 1;
    EXPECT_EQ(cyLzssDecode(nullptr, 4, &size), nullptr);
    EXPECT_EQ(size, 0u);
}

TEST(Lzss, GivesBackWhatWasEncoded) {
    // 255 to 257 lie around the ring's length; 3000000 makes the first buffer of 1 MiB double
    // twice.
    for (const size_t size : {0, 1, 2, 255, 256, 257, 5000, 3000000}) {
        const Bytes data = _sampleData(size, 7);
        EXPECT_EQ(_decode(lzssEncode(data)), data) << size;
    }
    const Bytes zeros(100000);
    EXPECT_EQ(_decode(lzssEncode(zeros)), zeros);
    // The longest copy gives 17 bytes for 13 bits, so 100000 zeros need about 9560 bytes at best.
    // The limit of 10000 fails an encoder that often settles for shorter copies.
    EXPECT_LT(lzssEncode(zeros).size(), zeros.size() / 10);
}

TEST_F(EngineDecoder, GoesOnAfterEveryCut) {
    const Bytes data = _sampleData(600, 3);
    Bytes stream = lzssEncode(data);
    stream.push_back(0);
    const std::span<const u8> whole = stream;
    for (size_t cut = 1; cut != stream.size(); ++cut) {
        // Otherwise the right bytes of the previous cut could hide a decoder that writes nothing.
        std::fill_n(gHostRam, data.size(), u8{0});
        begin(gHostRam);
        feed(whole.first(cut));
        if (gFsLzssDecodeStatus == 0) {
            feed(whole.subspan(cut));
        }
        ASSERT_EQ(gFsLzssDecodeStatus, 1) << cut;
        ASSERT_EQ(Bytes(gHostRam, gFsPayloadWriteCursor), data) << cut;
    }
    begin(gHostRam);
    // A call decodes the byte of the call before it, so a token of 9 or 13 bits is spread over two
    // or three calls and has to be saved and restored in between.
    for (size_t i = 0; i != stream.size(); ++i) {
        feed(whole.subspan(i, 1));
    }
    EXPECT_EQ(Bytes(gHostRam, gFsPayloadWriteCursor), data);
}

/// Else what is left at a sector's end would be taken for the next stream.
TEST_F(EngineDecoder, TakesAllOfAStream) {
    for (size_t size = 1; size != 60; ++size) {
        Bytes stream = lzssEncode(_sampleData(size, 3));
        stream.push_back(0);
        begin(gHostRam);
        feed(stream);
        ASSERT_EQ(gFsLzssDecodeStatus, 1);
        // The one byte left is the appended zero. A byte of which the end token took just some
        // bits must count as read.
        EXPECT_EQ(gFsLzssInputEnd - gFsLzssInputCursor, 1) << size;
    }
}

TEST_F(EngineDecoder, StopsAtTheEndOfItsDestination) {
    Bytes stream = lzssEncode(_sampleData(100, 5));
    stream.push_back(0);
    // Larger than the 40 bytes allowed, so that a write past the limit lands on 0xEE and shows.
    Bytes elsewhere(64, 0xEE);
    gFsPayloadWriteEnd = elsewhere.data() + 40;
    const struct {
        u8* destination;
        const u8* end;
    } cases[] = {
        {gHostRam + HOST_RAM_BYTES - 10, gHostRam + HOST_RAM_BYTES},
        {gHostRam + HOST_RAM_BYTES, gHostRam + HOST_RAM_BYTES},
        {_gFsImageUploadBuffer + FS_IMAGE_UPLOAD_BYTES - 3, _gFsImageUploadBuffer + FS_IMAGE_UPLOAD_BYTES},
        {elsewhere.data(), gFsPayloadWriteEnd},
    };
    for (const auto& test : cases) {
        begin(test.destination);
        feed(stream);
        EXPECT_EQ(gFsPayloadWriteCursor, test.end);
        EXPECT_EQ(gFsLzssDecodeStatus, 1);

        gFsPayloadWriteCursor = test.destination;
        gFsLzssInputCursor = stream.data();
        gFsLzssInputEnd = stream.data() + stream.size();
        testing::internal::CaptureStderr();
        fsDecompressImagePayload();
        // The feed() above has already used up the single warning, although this decoder drops the
        // excess too.
        EXPECT_EQ(testing::internal::GetCapturedStderr(), "") << "told once only";
        EXPECT_EQ(gFsPayloadWriteCursor, test.destination);
    }
    EXPECT_EQ(elsewhere[39], _decode(stream)[39]);
    EXPECT_EQ(elsewhere[40], 0xEE);
}

TEST_F(EngineDecoder, PayloadEndsWithItsBuffer) {
    const Bytes data = _sampleData(500, 9);
    Bytes stream = lzssEncode(data);
    stream.resize(stream.size() / 2);
    const Bytes expected = _decode(stream);
    gFsLzssInputCursor = stream.data();
    gFsLzssInputEnd = stream.data() + stream.size();
    fsDecompressImagePayload();
    EXPECT_EQ(gFsLzssDecodeStatus, 1);
    // The stored write cursor hasn't moved, so the length has to come from `expected`.
    EXPECT_EQ(Bytes(gHostRam, gHostRam + expected.size()), expected);
}

// Meant for builds with the address sanitizer, which sees every access out of bounds.
TEST_F(EngineDecoder, TakesAnyInput) {
    std::mt19937 random(1);
    for (s32 round = 0; round != 3000; ++round) {
        Bytes noise(random() % 200);
        for (u8& byte : noise) {
            byte = static_cast<u8>(random());
        }
        const Bytes expected = _decode(noise);
        // The spare byte keeps the pointers from being null when nothing is decoded; a null
        // gFsPayloadWriteEnd would mean no limit.
        Bytes output(expected.size() + 1);
        begin(output.data());
        std::ranges::fill(gFsLzssRing, u8{0}); // else it still holds earlier streams
        gFsPayloadWriteEnd = output.data() + output.size();
        for (size_t at = 0; at < noise.size() && gFsLzssDecodeStatus == 0;) {
            const size_t part = std::min<size_t>(random() % 20 + 1, noise.size() - at);
            feed(std::span(noise).subspan(at, part));
            at += part;
        }
        if (gFsLzssDecodeStatus == 0) {
            // Adds the held-back byte and 56 zero bits: enough to complete a cut token and to form
            // the end token after it.
            feed(Bytes(8));
        }
        ASSERT_EQ(gFsLzssDecodeStatus, 1);
        output.resize(expected.size());
        ASSERT_EQ(output, expected);

        std::ranges::fill(output, u8{0});
        gFsLzssInputCursor = noise.data();
        gFsLzssInputEnd = noise.data() + noise.size();
        begin(output.data());
        gFsPayloadWriteEnd = output.data() + output.size();
        fsDecompressImagePayload();
        ASSERT_EQ(output, expected);
    }
}
