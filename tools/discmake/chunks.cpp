// Files for the engine's loaders, and the chunks that they are made of.
#include "discmake/chunks.h"

#include "discmake/bytes.h"
#include "discmake/lzss_encode.h"

#include <algorithm>
#include <cassert>

namespace {

constexpr size_t HEADER_BYTES = 16;
// A chunk's header takes the first 16 bytes of its first sector, which leaves 2032 of the 2048 for
// data. Later sectors carry data alone.
constexpr size_t FIRST_SECTOR_BYTES = SECTOR_DATA_BYTES - HEADER_BYTES;
constexpr u8 LAST_CHUNK = 0xFF;

constexpr size_t COLUMN_WORDS = 64;
constexpr size_t COLUMN_ROWS = 256;
constexpr size_t COLUMNS_MAX = 31;
constexpr size_t STRIP_ROWS = 32;
constexpr u32 COLUMNS_END = 0xFFFF;

constexpr size_t PALETTE_BYTES_MAX = 8960;

constexpr size_t BUNDLE_ENTRIES = 50;
constexpr size_t BUNDLE_ENTRY_BYTES = 16;

// Puts the low byte first whatever the host's own byte order is, so the same words give the same
// file on any machine.
std::vector<u8> _littleEndian(std::span<const u16> words) {
    std::vector<u8> bytes(words.size() * 2);
    for (size_t i = 0; i != words.size(); ++i) {
        putLe16(bytes, i * 2, words[i]);
    }
    return bytes;
}

/// The engine's decoder takes the last byte of a sector only when the next sector comes, so the byte after a
/// stream must still belong to the chunk.
std::vector<u8> _encodeForEngine(std::span<const u8> bytes) {
    std::vector<u8> packed = lzssEncode(bytes);
    packed.push_back(0);
    return packed;
}

} // namespace

// Each chunk becomes its header and data in one buffer, added on its own so that the next one
// starts on a new sector. An empty list gives an empty file.
SectorRun chunkFile(std::span<const Chunk> chunks) {
    SectorRun file;
    for (const Chunk& chunk : chunks) {
        // What the first sector can't hold. The min keeps the unsigned subtraction from wrapping
        // when the data is shorter than that: 2032 bytes leave 0 and take one sector, 2033 leave 1
        // and take two.
        const size_t further = chunk.data.size() - std::min(chunk.data.size(), FIRST_SECTOR_BYTES);
        const size_t sectors = 1 + (further + SECTOR_DATA_BYTES - 1) / SECTOR_DATA_BYTES;
        std::vector<u8> bytes(HEADER_BYTES + chunk.data.size());
        bytes[0] = static_cast<u8>(chunk.type);
        // The last chunk is known by its address, so the loop must go by reference: a copy would
        // never match.
        bytes[1] = &chunk == &chunks.back() ? LAST_CHUNK : 0;
        putLe16(bytes, 2, SECTOR_DATA_BYTES);
        putLe32(bytes, 4, static_cast<u32>(sectors));
        putLe32(bytes, 8, chunk.loadAddress);
        std::ranges::copy(chunk.data, bytes.begin() + HEADER_BYTES);
        file.addData(bytes);
    }
    return file;
}

SectorRun chunkFile(std::initializer_list<Chunk> chunks) {
    return chunkFile(std::span<const Chunk>(chunks.begin(), chunks.size()));
}

Chunk packageChunk(u32 loadAddress, std::span<const u8> bytes) {
    return {ChunkType::PACKAGE, _encodeForEngine(bytes), loadAddress};
}

Chunk rawChunk(u32 loadAddress, std::span<const u8> bytes) {
    return {ChunkType::RAW, {bytes.begin(), bytes.end()}, loadAddress};
}

// Cuts the picture into columns of 64 words and each column into strips of 32 rows, which are
// compressed one by one. A table of 8-byte records comes first, one for each column and one for
// the end; 256 by 256 words make 4 columns of 8 strips behind a table of 40 bytes.
Chunk imageChunk(u16 x, u16 y, u16 width, u16 height, std::span<const u16> pixels) {
    const size_t columns = width / COLUMN_WORDS;
    assert(columns != 0 && columns <= COLUMNS_MAX && width % COLUMN_WORDS == 0);
    assert(height != 0 && height % STRIP_ROWS == 0 &&
           (height == COLUMN_ROWS || (height < COLUMN_ROWS && columns == 1)));
    assert(pixels.size() == size_t{width} * height);
    std::vector<u8> data((columns + 1) * 8);
    for (size_t column = 0; column != columns; ++column) {
        putLe16(data, column * 8, static_cast<u32>(x + column * COLUMN_WORDS));
        putLe16(data, column * 8 + 2, y);
        // The offset counts from the end of the chunk header. It must be taken before this
        // column's strips are added, while the size still tells where the first one will begin.
        putLe32(data, column * 8 + 4, static_cast<u32>(data.size()));
        for (size_t row = 0; row != height; row += STRIP_ROWS) {
            std::vector<u16> strip;
            for (size_t i = row; i != row + STRIP_ROWS; ++i) {
                // Rows of the picture are `width` words apart, though a strip takes only 64 words
                // from each.
                const auto start =
                    pixels.begin() + static_cast<std::ptrdiff_t>(i * width + column * COLUMN_WORDS);
                strip.insert(strip.end(), start, start + COLUMN_WORDS);
            }
            const std::vector<u8> packed = _encodeForEngine(_littleEndian(strip));
            data.insert(data.end(), packed.begin(), packed.end());
        }
    }
    // The end record tells the rows of a single column that is not whole.
    putLe16(data, columns * 8, COLUMNS_END);
    // A full column of 256 rows stores 0; a lower one stores its height with the top bit set, so
    // 64 rows give 0x8040.
    putLe16(data, columns * 8 + 2, height == COLUMN_ROWS ? 0u : 0x8000u | height);
    return {ChunkType::IMAGE, std::move(data)};
}

Chunk paletteChunk(u16 x, u16 y, u16 width, u16 height, std::span<const u16> colors) {
    // This limits the colours before compression. The packed size has its own limit below, 4080
    // bytes with the 16 in front, so colours that compress badly can pass here and still fail
    // there.
    assert(colors.size() == size_t{width} * height && colors.size() * 2 <= PALETTE_BYTES_MAX);
    std::vector<u8> data(16);
    putLe16(data, 0, x);
    putLe16(data, 2, y);
    // Height comes before width here, unlike in the parameters.
    putLe16(data, 4, height);
    putLe16(data, 6, width);
    const std::vector<u8> packed = lzssEncode(_littleEndian(colors));
    data.insert(data.end(), packed.begin(), packed.end());
    assert(data.size() <= FIRST_SECTOR_BYTES + SECTOR_DATA_BYTES); // the engine joins two sectors, no more
    return {ChunkType::PALETTE, std::move(data)};
}

Chunk clutChunk(u16 clut, std::span<const u16, 16> colors) {
    // The low six bits count steps of 16 words across, the rest is the row: 130 gives x 32, y 2.
    return paletteChunk(static_cast<u16>(clut % 64 * 16), static_cast<u16>(clut / 64), 16, 1, colors);
}

Chunk bundleChunk(u32 loadAddress, std::span<const BundleResource> resources) {
    assert(resources.size() <= BUNDLE_ENTRIES);
    // The table fills the header's sector; what follows is copied as it stands.
    std::vector<u8> data(FIRST_SECTOR_BYTES);
    for (size_t i = 0; i != resources.size(); ++i) {
        const BundleResource& resource = resources[i];
        const size_t entry = i * BUNDLE_ENTRY_BYTES;
        // Each resource begins at a multiple of 4. This must come before its address is worked
        // out, or the address would point at the padding.
        data.resize((data.size() + 3) & ~size_t{3});
        data[entry] = resource.kind;
        putLe32(data, entry + 4, static_cast<u32>(resource.data.size()));
        if (!resource.data.empty()) {
            // Addresses count from the end of the table's sector, so the first resource lies at
            // the load address itself. An empty resource keeps address 0.
            putLe32(data, entry + 8, loadAddress + static_cast<u32>(data.size() - FIRST_SECTOR_BYTES));
        }
        data.insert(data.end(), resource.data.begin(), resource.data.end());
    }
    return {ChunkType::BUNDLE, std::move(data), loadAddress};
}
