/*
 * Checks the chunk writer from the reader's side: header fields are compared byte for byte, and
 * image strips are unpacked with the engine's own decoder and compared with the source pixels. The
 * decoder keeps its state in globals, which StripReader sets before each strip and feeds with one
 * sector after another. Strips must therefore be read in file order, by one reader at a time.
 */
#include "discmake/chunks.h"

#include "discmake/bytes.h"
#include "main/disc/fs_lzss.h"
#include "port/assets/lzss.h"

#include <gtest/gtest.h>

#include <cstring>
#include <random>

namespace {

using Bytes = std::vector<u8>;

constexpr size_t STRIP_WORDS = 64 * 32;

/// Decodes the strips of an image as the engine does: sector by sector, each strip behind the last one's
/// zeros.
class StripReader {
public:
    explicit StripReader(SectorRun& file) : mFile(file) {}

    // Takes a byte offset from the start of the file, so an offset out of an image's table needs
    // the 16 header bytes added.
    void seek(size_t offset) {
        mSector = offset / SECTOR_DATA_BYTES;
        gFsLzssInputCursor = mFile.data(mSector).data() + offset % SECTOR_DATA_BYTES;
    }
    // Resets the decoder but leaves the input cursor alone, since a strip begins where the last
    // one's padding ended.
    std::vector<u16> next() {
        gFsLzssInputByte = 0;
        gFsLzssUnreadBitMask = 0;
        gFsLzssResumeAddress = 0;
        gFsLzssDecodeStatus = 0;
        gFsLzssRingWriteIndex = 1;
        gFsPayloadWriteCursor = _gFsImageUploadBuffer;
        for (;;) {
            // The end must be set anew on each turn, because the cursor may have moved to another
            // sector. A status of 0 after the call means that the strip needs more input.
            gFsLzssInputEnd = _end();
            fsDecompressStream();
            if (gFsLzssDecodeStatus != 0) {
                break;
            }
            _nextSector();
        }
        // Fewer than six zeros are skipped one by one; the sixth means that the rest of the sector
        // is empty, and the next strip is looked for in the next sector.
        for (s32 zeros = 0; gFsLzssInputCursor != _end() && *gFsLzssInputCursor == 0; ++gFsLzssInputCursor) {
            if (++zeros == 6) {
                gFsLzssInputCursor = _end();
                break;
            }
        }
        if (gFsLzssInputCursor == _end() && mSector + 1 != mFile.size()) {
            _nextSector();
        }
        std::vector<u16> pixels(static_cast<size_t>(gFsPayloadWriteCursor - _gFsImageUploadBuffer) / 2);
        std::memcpy(pixels.data(), _gFsImageUploadBuffer, pixels.size() * 2);
        return pixels;
    }

private:
    const u8* _end() { return mFile.data(mSector).data() + SECTOR_DATA_BYTES; }
    void _nextSector() { gFsLzssInputCursor = mFile.data(++mSector).data(); }

    SectorRun& mFile;
    size_t mSector = 0;
};

} // namespace

TEST(Chunks, FillWholeSectorsAndMarkTheLast) {
    // One byte more than a first sector holds, then exactly as much as it holds: two sectors and
    // one.
    SectorRun file = chunkFile({rawChunk(0x80100000, Bytes(2033, 1)), rawChunk(0, Bytes(2032, 2))});
    ASSERT_EQ(file.size(), 3u);
    EXPECT_EQ(getLe32(file.data(0), 0), 3u | 2048u << 16);
    EXPECT_EQ(getLe32(file.data(0), 4), 2u);
    EXPECT_EQ(getLe32(file.data(0), 8), 0x80100000);
    EXPECT_EQ(file.data(1)[0], 1);
    EXPECT_EQ(file.data(1)[1], 0);
    EXPECT_EQ(getLe32(file.data(2), 0), 3u | 0xFF00u | 2048u << 16);
    EXPECT_EQ(getLe32(file.data(2), 4), 1u);
}

TEST(Chunks, ImagesAreStripsOfWholeColumns) {
    constexpr u16 WIDTH = 256;
    constexpr u16 HEIGHT = 256;
    std::minstd_rand random(4);
    std::vector<u16> pixels(WIDTH * HEIGHT);
    // The range of values grows from 1 to 73 over the picture, so the first 900 pixels are all 0
    // and compress best.
    for (size_t i = 0; i != pixels.size(); ++i) {
        // From plain to noisy, so that the strips end anywhere in their sectors.
        pixels[i] = static_cast<u16>(random() % (i / 900 + 1));
    }
    SectorRun file = chunkFile({imageChunk(640, 0, WIDTH, HEIGHT, pixels)});
    const std::span<const u8> header = file.data(0);
    EXPECT_EQ(getLe16(header, 16 + 4 * 8), 0xFFFFu);
    StripReader reader(file);
    for (size_t column = 0; column != 4; ++column) {
        EXPECT_EQ(getLe16(header, 16 + column * 8), 640 + column * 64);
        // Only the first column is looked up. The others must follow without a gap, or their
        // strips would come out wrong.
        if (column == 0) {
            reader.seek(16 + getLe32(header, 16 + 4));
        }
        for (size_t row = 0; row != HEIGHT; row += 32) {
            const std::vector<u16> strip = reader.next();
            ASSERT_EQ(strip.size(), STRIP_WORDS) << column << ", " << row;
            for (size_t i = 0; i != STRIP_WORDS; ++i) {
                ASSERT_EQ(strip[i], pixels[(row + i / 64) * WIDTH + column * 64 + i % 64])
                    << column << ", " << row;
            }
        }
    }
}
