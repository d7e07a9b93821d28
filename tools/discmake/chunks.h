// Files for the engine's loaders: a run of chunks, each beginning on a sector with its own 16-byte header.
#pragma once

#include "discmake/sector_run.h"
#include "vantic/types.h"

#include <span>
#include <string_view>
#include <vector>

enum class ChunkType : u8 {
    PACKAGE = 0, ///< compressed, decoded to its load address; without one, only the host reads it
    IMAGE = 1,
    PALETTE = 2,
    RAW = 3,        ///< copied to its load address
    BUNDLE = 4,     ///< a table of 50 resources, then their data, copied to the load address
    BACKGROUND = 5, ///< a still picture for the decoder
    MUSIC = 6,      ///< a sound file for the sound loader
    TEXT = 7
};

struct Chunk {
    ChunkType type;
    std::vector<u8> data;       ///< all that follows the header
    u32 loadAddress = 0;        ///< console address, 0 for none
    std::string_view from = {}; ///< the source that made it, for messages: DiscBuilder fills it in
};

/// A file of one or more chunks.
SectorRun chunkFile(std::span<const Chunk> chunks);
SectorRun chunkFile(std::initializer_list<Chunk> chunks);

Chunk packageChunk(u32 loadAddress, std::span<const u8> bytes);
Chunk rawChunk(u32 loadAddress, std::span<const u8> bytes);

/// A picture for video memory: pixels as 16-bit words, row by row. Its width is a multiple of 64 words (that
/// is 64 pixels of 15 bits, 128 of 8 bits or 256 of 4 bits), its height a multiple of 32 rows, 256 at most.
/// Pictures of more than one column of 64 words have 256 rows.
Chunk imageChunk(u16 x, u16 y, u16 width, u16 height, std::span<const u16> pixels);
/// A small rectangle for video memory, 8960 bytes at most: colour tables.
Chunk paletteChunk(u16 x, u16 y, u16 width, u16 height, std::span<const u16> colors);
/// The sixteen colours that drawing commands name by this number.
Chunk clutChunk(u16 clut, std::span<const u16, 16> colors);

struct BundleResource {
    u8 kind;
    std::vector<u8> data;
};
/// Lays up to 50 resources one after another, from the load address on.
Chunk bundleChunk(u32 loadAddress, std::span<const BundleResource> resources);
