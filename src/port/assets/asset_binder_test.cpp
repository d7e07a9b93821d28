// Binds small made-up rows from discs that hold nothing but their packages and layout.
#include "port/assets/asset_binder.h"

#include "discmake/disc_builder.h"
#include "main/models/tmd_packets.h"
#include "port/disc/disc.h"

#include <cstring>
#include <filesystem>
#include <gtest/gtest.h>

namespace {

// The console address at which the packages claim to lie. Grid entries are written as this plus a
// byte offset, so BASE + 6 leads to the fourth s16 of cells that start at offset 0.
constexpr u32 BASE = 0x80100000;
// Both places share folder and file, so only the archive tells them apart: the first is found on
// disc 1, the second on disc 2.
constexpr DiscPlace ON_DISC_1 = {.archive = 1, .folder = 9001, .file = 100};
constexpr DiscPlace ON_DISC_2 = {.archive = 4, .folder = 9001, .file = 100};
// A part's package number is its index in this table, which travels to the disc inside the layout.
constexpr CyAssetPackage PACKAGES[] = {
    {"first", ON_DISC_1.archive, ON_DISC_1.folder, ON_DISC_1.file, 0},
    {"second", ON_DISC_2.archive, ON_DISC_2.folder, ON_DISC_2.file, 0},
};

// Each test writes a pair of discs, binds local variables or Records to them and looks at what
// load() left there. Disc 1 must be loaded first, as only it carries the layout; a new binder that
// began with disc 2 would settle on the program's own tables.
class AssetBinder : public testing::Test {
protected:
    // Also runs after tests that made no discs: both pointers are then null, and remove_all
    // accepts a missing folder.
    ~AssetBinder() override {
        cyDiscClose(mDisc1);
        cyDiscClose(mDisc2);
        std::filesystem::remove_all(mFolder);
    }

    // words1 becomes package 0 and words2 package 1. A failed ASSERT leaves only this function, so
    // the test goes on with null discs.
    void makeDiscs(const std::vector<CyAssetPart>& parts, const std::vector<u32>& words1,
                   const std::vector<u32>& words2 = {}) {
        DiscBuilder discs;
        discs.addPackage(ON_DISC_1, bytes(words1));
        discs.addPackage(ON_DISC_2, bytes(words2));
        discs.addRootFile(CY_LAYOUT_NAME, CyAssetLayout::write(parts, PACKAGES), OnDisc::FIRST);
        std::filesystem::create_directories(mFolder);
        std::string error;
        ASSERT_TRUE(discs.write(mFolder, error)) << error;
        mDisc1 = cyDiscOpen((mFolder + "/disc1.cue").c_str());
        mDisc2 = cyDiscOpen((mFolder + "/disc2.cue").c_str());
        ASSERT_TRUE(mDisc1 && mDisc2) << cyDiscError();
    }

    CyDisc* mDisc1 = nullptr;
    CyDisc* mDisc2 = nullptr;

private:
    // The view owns nothing, so the words must outlive it.
    static std::span<const u8> bytes(const std::vector<u32>& words) {
        return {reinterpret_cast<const u8*>(words.data()), words.size() * sizeof(u32)};
    }

    // The process number keeps test processes that run side by side from deleting each other's
    // discs.
    std::string mFolder = testing::TempDir() + "asset_binder_" + std::to_string(::getpid());
};

// Writes 8 bytes for each 4-byte record, so the array's size differs from the disc's. The binder
// asks only that the array divides evenly among the records.
void _doubleAll(void* destination, const u8* source, u32 records, u32) {
    for (u32 i = 0; i != records; ++i) {
        u32 value;
        std::memcpy(&value, source + i * sizeof(value), sizeof(value));
        static_cast<u64*>(destination)[i] = u64{value} * 2;
    }
}

TEST_F(AssetBinder, FillsEveryKindOfRowFromBothDiscsOnce) {
    // Package 0 in bytes: cells at 0 (1, 2, 3, 4 as s16), three grid entries at 8, two numbers at
    // 20.
    makeDiscs({{"cells", 0, 0, 8, CY_PART_COPY, BASE, 0},
               {"grid", 0, 8, 12, CY_PART_GRID, BASE, 0},
               {"numbers", 0, 20, 8, CY_PART_CONVERTED, 4, 0},
               {"late", 1, 0, 4, CY_PART_COPY, BASE, 0}},
              {0x00020001, 0x00040003, BASE + 6, 0, BASE, 21, 50}, {77});
    s16 cells[4] = {};
    // Starts without nulls, so that the null expected in grid[1] must come from the disc's zero
    // entry.
    s16* grid[3] = {cells, cells, cells};
    u64 numbers[2] = {};
    u32 late = 0;
    // The empty row has to be skipped. The grid stands before its cells on purpose: its entries
    // are checked against the size of the cells' row, which is known before anything is filled.
    const CyAssetBinding rows[] = {
        {},
        {.key = "grid", .dst = grid, .size = sizeof(grid), .aux = cells},
        {.key = "cells", .dst = cells, .size = sizeof(cells)},
        {.key = "numbers", .dst = numbers, .size = sizeof(numbers), .convert = _doubleAll},
        {.key = "late", .dst = &late, .size = sizeof(late)},
    };
    CyAssetBinder binder(rows, {});
    EXPECT_EQ(binder.load(mDisc1), 3);
    EXPECT_EQ(cells[3], 4);
    EXPECT_EQ(grid[0], &cells[3]);
    EXPECT_EQ(grid[1], nullptr);
    EXPECT_EQ(grid[2], &cells[0]);
    EXPECT_EQ(numbers[0], 42u);
    EXPECT_EQ(numbers[1], 100u);
    EXPECT_FALSE(binder.find(&late)->done);

    // Only the open row is filled, and load() counts just what this call filled.
    EXPECT_EQ(binder.load(mDisc2), 1);
    EXPECT_EQ(late, 77u);
    // A row that is done is not read again, so what the game has changed since survives a change
    // of discs.
    cells[0] = 9;
    EXPECT_EQ(binder.load(mDisc1), 0);
    EXPECT_EQ(cells[0], 9);
    EXPECT_EQ(binder.find(grid)->size, sizeof(grid));
}

// The package has 20 bytes. "behind the end" needs 24, and "wraps" would end at 4 if offset and
// size were added in 32 bits. "raw pointers" is a plain copy for a row that has cells, so it
// counts as having no layout.
TEST_F(AssetBinder, ABadRowFailsAlone) {
    makeDiscs({{"odd", 0, 0, 4, CY_PART_GRID, BASE, 0},
               {"below", 0, 4, 4, CY_PART_GRID, BASE, 0},
               {"past", 0, 8, 4, CY_PART_GRID, BASE, 0},
               {"no cells", 0, 16, 4, CY_PART_GRID, BASE, 0},
               {"cells", 0, 12, 4, CY_PART_COPY, BASE, 0},
               {"behind the end", 0, 16, 8, CY_PART_COPY, BASE, 0},
               {"wraps", 0, 0xFFFFFFFC, 8, CY_PART_COPY, BASE, 0},
               {"other size", 0, 0, 4, CY_PART_COPY, BASE, 0},
               {"no record size", 0, 0, 8, CY_PART_CONVERTED, 0, 0},
               {"no records", 0, 0, 0, CY_PART_CONVERTED, 4, 0},
               {"half a record", 0, 0, 6, CY_PART_CONVERTED, 4, 0},
               {"raw pointers", 0, 0, 8, CY_PART_COPY, BASE, 0},
               {"good", 0, 16, 4, CY_PART_COPY, BASE, 0}},
              {BASE + 1, BASE - 2, BASE + 4, 0, BASE});
    s16 cells[2] = {};
    s16 unbound[2] = {};
    u64 targets[12] = {};
    std::vector<CyAssetBinding> rows = {{.key = "cells", .dst = cells, .size = sizeof(cells)}};
    // Row 0 is "cells", hence the index one lower; the twelve calls use up the twelve targets.
    const auto add = [&rows, &targets](const char* key, void* aux = nullptr,
                                       CyAssetConverter convert = nullptr) {
        rows.push_back(
            {.key = key, .dst = &targets[rows.size() - 1], .size = 8, .aux = aux, .convert = convert});
    };
    for (const char* key : {"odd", "below", "past", "raw pointers"}) {
        add(key, cells);
    }
    // BASE is a fine entry in itself, but this cell array has no row, so its size counts as 0 and
    // no entry can lie inside.
    add("no cells", unbound);
    for (const char* key : {"no record size", "no records", "half a record"}) {
        add(key, nullptr, _doubleAll);
    }
    for (const char* key : {"behind the end", "wraps", "other size", "unknown"}) {
        add(key);
    }
    // Bound last, to show that the failures before it don't stop the loop.
    u32 good = 0;
    rows.push_back({.key = "good", .dst = &good, .size = sizeof(good)});

    CyAssetBinder binder(rows, {});
    EXPECT_EQ(binder.load(mDisc1), 2);
    EXPECT_EQ(good, BASE);
    // Grids are checked as a whole before the first pointer is written, so a refused row keeps its
    // zeros.
    for (const u64 target : targets) {
        EXPECT_EQ(target, 0u);
    }
}

// The rows hold the addresses of the members beside them, so a copy's rows would still fill the
// original.
struct Records {
    TmdSource model = {};
    AnimationSet clip = {};
    WorldCollisionGrid grid = {.cellCountX = 2, .cellCountZ = 3, .cellSize = 4000, .faceCount = 5};
    const CyRecordBinding rows[4] = {
        {},
        {"model/rat/_gBody", &model, CY_RECORD_MODEL, 3, false},
        {"rat_animation_0A000", &clip, CY_RECORD_CLIP, 3, true},
        {"cellar_collision_0B000", &grid, CY_RECORD_COLLISION, 0, true},
    };
};

// Even without a disc, load() lays out the arrays and sets the pointers. The indices used here are
// the last of each array: three parts, three tracks, 2 * 3 cells, five faces.
TEST_F(AssetBinder, RecordsWithoutDataAreHarmless) {
    Records records;
    CyAssetBinder binder({}, records.rows);
    EXPECT_EQ(binder.load(nullptr), 0);

    ASSERT_EQ(records.model.partCount, 3);
    EXPECT_EQ(records.model.stream[0], TMD_STREAM_END);
    EXPECT_EQ(records.model.partVertexCounts[2], 0u);
    // ONE on the diagonal: an empty bone gets the identity, since a zero matrix would flatten its
    // part.
    EXPECT_EQ(records.model.skeleton[2].local.m[1][1], 4096);
    EXPECT_EQ(records.model.skeleton[2].parentIndex, 0);
    EXPECT_TRUE(records.model.verts && records.model.normals);

    // The first record holds a pose for some time, the next one ends the track.
    const AnimationRecord* const record = &records.clip.records[records.clip.trackStartIndices[2]];
    EXPECT_GT(record[0].durationFrames, 0);
    EXPECT_LT(record[0].flags, 0x80);
    EXPECT_GE(record[1].flags, 0xC0);
    EXPECT_TRUE(records.clip.poseBanks[1] && records.clip.poseBanks[4]);

    EXPECT_EQ(records.grid.cellFaceIds[5], nullptr);
    EXPECT_EQ(records.grid.faces[4].vertexIndices[1], 0);
    EXPECT_TRUE(records.grid.vertices && records.grid.normals);
}

// A record is three header words, the third holding stride and count, then stride * count words.
// Two elements of 28 bytes and one of 24 make 80, of which 56 are pre-transformed.
TEST_F(AssetBinder, FillsRecordsAndMeasuresTheModelsPackets) {
    // Two pre-transformed Gouraud triangles, a flat quad, then the ends.
    const std::vector<u32> stream = {
        0x21, 0, 1 | 2 << 16, 7, 0, 0x44, 0, 1 | 1 << 16, 0, TMD_STREAM_GROUP_END, TMD_STREAM_END};
    const u32 streamBytes = static_cast<u32>(stream.size() * sizeof(u32));
    std::vector<u32> words = stream;
    // After the stream come the track starts 0, 1, 2 and a padding 0, one word of cells, and six
    // table entries, of which only the first is set.
    words.insert(words.end(), {0x00010000, 2, 0, BASE + streamBytes + 8, 0, 0, 0, 0, 0});
    makeDiscs(
        {{"model/rat/_gBodyStream", 0, 0, streamBytes, CY_PART_COPY, BASE, 0},
         {"rat_animation_0A000_indices", 0, streamBytes, 8, CY_PART_COPY, BASE, 0},
         {"cellar_collision_0B000_cells", 0, streamBytes + 8, 4, CY_PART_COPY, BASE, 0},
         {"cellar_collision_0B000_table", 0, streamBytes + 12, 24, CY_PART_GRID, BASE, streamBytes + 8}},
        words);
    Records records;
    CyAssetBinder binder({}, records.rows);
    EXPECT_EQ(binder.load(mDisc1), 4);

    EXPECT_EQ(records.model.preXformRegionBytes, 2 * 28);
    EXPECT_EQ(records.model.bufferHalfBytes, 2 * 28 + 24);
    EXPECT_EQ(std::memcmp(records.model.stream, stream.data(), streamBytes), 0);
    EXPECT_EQ(binder.find(records.model.stream)->size, streamBytes);
    EXPECT_EQ(records.clip.trackStartIndices[1], 1);
    // The disc pads an odd number of tracks.
    EXPECT_EQ(binder.find(records.clip.trackStartIndices)->size, 8u);
    EXPECT_EQ(records.grid.cellFaceIds[0],
              reinterpret_cast<s16*>(binder.find(records.grid.cellFaceIds)->cells));
    EXPECT_EQ(records.grid.cellFaceIds[1], nullptr);
}

/// Animations follow a clip's numbers without a look.
TEST_F(AssetBinder, AClipLeadsNowherePastItsArrays) {
    // Packs the offset into the low 16 bits, a duration of 7 above it and the flags into the top
    // byte.
    const auto record = [](u16 offset, u8 flags) { return offset | 7u << 16 | u32{flags} << 24; };
    // Two words of poses, six records, then the track starts 3, 6, 5 and a padding 0. Start 6 is
    // one past the last record, so it becomes 0.
    makeDiscs({{"rat_animation_0A000_bank4", 0, 0, 8, CY_PART_COPY, BASE, 0},
               {"rat_animation_0A000_records", 0, 8, 24, CY_PART_COPY, BASE, 0},
               {"rat_animation_0A000_indices", 0, 32, 8, CY_PART_COPY, BASE, 0}},
              {11, 22, record(1, 0x14), record(2, 4), record(1, 0x80), record(6, 0x80), record(9, 0xC0),
               record(0, 4), 3 | 6 << 16, 5});
    Records records;
    CyAssetBinder binder({}, records.rows);
    EXPECT_EQ(binder.load(mDisc1), 3);
    const AnimationSet& clip = records.clip;
    EXPECT_EQ(clip.records[0].wordOffset, 1);
    EXPECT_EQ(clip.records[1].wordOffset, 0) << "the bank has two poses";
    EXPECT_EQ(clip.records[2].flags, 0x80);
    EXPECT_GE(clip.records[3].flags, 0xC0) << "there is no seventh record to go to";
    EXPECT_EQ(clip.records[4].wordOffset, 9) << "an end leads nowhere";
    EXPECT_EQ(clip.trackStartIndices[0], 3);
    EXPECT_EQ(clip.trackStartIndices[1], 0);
    EXPECT_EQ(clip.trackStartIndices[2], 5);
}

// Nine elements of one word would end at word 12 of 4. The stream is measured before it is copied,
// so the array keeps its empty content and the sizes stay 0.
TEST_F(AssetBinder, AStreamWithoutEndStaysOut) {
    makeDiscs({{"model/rat/_gBodyStream", 0, 0, 16, CY_PART_COPY, BASE, 0}}, {0x44, 0, 1 | 9 << 16, 0});
    Records records;
    CyAssetBinder binder({}, records.rows);
    EXPECT_EQ(binder.load(mDisc1), 0);
    EXPECT_EQ(records.model.stream[0], TMD_STREAM_END);
    EXPECT_EQ(records.model.bufferHalfBytes, 0);
}

} // namespace
