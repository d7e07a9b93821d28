// Makes the discs with content for the rows below and fills them from there, as start-up does.
#include "discmake/content/figures/figures.h"
#include "discmake/content/tables/array_content.h"
#include "discmake/shared_disc_fixture.h"
#include "port/assets/asset_records.h"
#include "port/assets/assets.h"
#include "port/disc/disc.h"
#include "vantic/os.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace {

// Declares rows of each kind that the tests need, gives some of them content, and checks what
// loading the made disc puts into them. The rows and their content are static objects, so they are
// registered before the disc is made. Rows without content show what stands in for it: block
// figures, rest clips, a flat floor and zeros. A second test looks at a block figure directly,
// without a disc.
CY_MODEL("test_rat", _gRatBody, 19);
// In this form of key the module is what stands before "_model_", so this tail shares a package
// with the body above.
CY_MODEL_FLAT("test_rat_model_0A000", _gRatTail, 1);
CY_CLIP("test_rat", _gRatIdleClip, 19);
CY_CLIP_FLAT("test_rat_animation_0B000", _gRatRunClip, 3);

WorldCollisionGrid _gCellarGrid = {
    .xBias = 1000, .zBias = 500, .cellCountX = 2, .cellCountZ = 3, .cellSize = 4000, .faceCount = 5};
CY_COLLISION("test_cellar_collision_0C000", _gCellarGrid);

// Has no content of its own and is filled with zeros; it is here for the table to point into.
s16 _gCells[4];
s16* _gTable[3];
u32 _gWords[3];
u64 _gWide[2];
CY_ARRAY("test/cells", _gCells);
CY_GRID("test/table", _gTable, _gCells);
// Without a slash or a kind in its key it belongs to no module and travels in the boot executable.
CY_ARRAY("test_words", _gWords);
// A record is two bytes on the disc and eight in memory. Only the first byte of each is read, so
// 4, 0, 5, 0 becomes 4 and 5.
CY_CONVERTED("test/wide", _gWide, 2, [](void* destination, const u8* source, u32 records, u32) {
    for (u32 i = 0; i != records; ++i) {
        static_cast<u64*>(destination)[i] = source[2 * i];
    }
});

// Offsets are in bytes: 2 is the second s16 of the cells. The middle entry has to come back as
// null.
const ArrayContent _gTableContent("test/table", [] { return bytesOf(std::vector<u32>{2, GRID_EMPTY, 0}); });
const ArrayContent _gWordsContent("test_words", [] { return bytesOf(std::vector<u32>{1, 2, 3}); });
const ArrayContent _gWideContent("test/wide", [] { return std::vector<u8>{4, 0, 5, 0}; });

TEST(MadeArrays, FillTheirRows) {
    CyDisc* const disc = cyDiscOpen((ownDisc() + "/disc1.cue").c_str());
    ASSERT_EQ(cyDiscNumber(disc), 1) << cyDiscError();
    // Two models of five arrays, two clips of four, a collision of five and the four single
    // arrays: 27. Other rows linked into the test may add to that.
    EXPECT_GE(cyAssetsLoad(disc), 2 * 5 + 2 * 4 + 5 + 4);
    EXPECT_EQ(cyAssetsLoad(disc), 0) << "nothing is left over";
    cyDiscClose(disc);

    EXPECT_EQ(_gTable[0], &_gCells[1]);
    EXPECT_EQ(_gTable[1], nullptr);
    EXPECT_EQ(_gWords[2], 3u);
    EXPECT_EQ(_gWide[1], 5u);
    EXPECT_TRUE(cyAssetIsFilled(_gWords));
    EXPECT_EQ(cyAssetBindingBytes(_gWords), sizeof(_gWords));
    // Only the start of an array is known by its address, not a place inside it.
    EXPECT_EQ(cyAssetBindingBytes(&_gWords[1]), 0u);

    EXPECT_EQ(_gRatBody.partCount, 19);
    EXPECT_EQ(_gRatBody.bufferHalfBytes, 18 * 6 * 36) << "six quads for each part but the root";
    EXPECT_EQ(_gRatBody.skeleton[8].parentIndex, 7);
    EXPECT_GT(_gRatTail.bufferHalfBytes, 0);

    // The floor lies under all cells.
    for (s32 cell = 0; cell != 6; ++cell) {
        ASSERT_NE(_gCellarGrid.cellFaceIds[cell], nullptr);
        // Each cell lists the one face of the floor, and -1 ends the list.
        EXPECT_EQ(_gCellarGrid.cellFaceIds[cell][0], 0);
        EXPECT_EQ(_gCellarGrid.cellFaceIds[cell][1], -1);
    }
    const SVECTOR& farCorner = _gCellarGrid.vertices[_gCellarGrid.faces[0].vertexIndices[3]];
    // Two cells of 4000 less the bias of 1000; along z, three cells less 500 make 11500.
    EXPECT_EQ(farCorner.vx, 7000);
    EXPECT_EQ(farCorner.vz, 11500);

    // The same state gives the same fingerprints; another value shows.
    const std::string folder = testing::TempDir() + "made_arrays_" + std::to_string(::getpid());
    std::filesystem::create_directories(folder);
    const auto fingerprints = [&folder] {
        const std::string path = folder + "/dump.txt";
        EXPECT_EQ(cyAssetsDump(path.c_str()), 1);
        std::ifstream file(path);
        return std::string(std::istreambuf_iterator<char>(file), {});
    };
    // The beginning of a key is enough: it picks "test/wide", whose bytes are then written to a
    // file of their own.
    envSet("CY2_DUMP_KEY", "test/wi");
    const std::string before = fingerprints();
    EXPECT_EQ(std::filesystem::file_size(folder + "/dump.txt.wide.bin"), sizeof(_gWide));
    EXPECT_NE(before.find("model/test_rat/_gRatBodyStream "), before.npos);
    EXPECT_EQ(fingerprints(), before);
    // The entry pointed to the first cell, so only the place it points to changes, not the size of
    // anything.
    _gTable[2] = &_gCells[3];
    EXPECT_NE(fingerprints(), before);
    // A folder that doesn't exist makes the dump fail instead of creating it.
    EXPECT_EQ(cyAssetsDump((folder + "/none/dump.txt").c_str()), 0);
    std::filesystem::remove_all(folder);
}

TEST(BlockFigure, ShowsItsFacesOutwards) {
    const RecordArrays arrays = blockFigure(1, 0x808080);
    const auto* const vertices = reinterpret_cast<const SVECTOR*>(arrays[CY_MODEL_VERTS].data());
    const auto* const normals = reinterpret_cast<const SVECTOR*>(arrays[CY_MODEL_NORMALS].data());
    const auto* const stream = reinterpret_cast<const u32*>(arrays[CY_MODEL_STREAM].data());
    // The third word has the number of words for each quad in its lower half and the number of
    // quads in its upper half. The quads follow right behind it.
    const u32 stride = stream[2] & 0xFFFF;
    const u32 count = stream[2] >> 16;
    ASSERT_EQ(count, 6u);
    for (u32 i = 0; i != count; ++i) {
        const u32* const quad = stream + 3 + i * stride;
        // The stream holds byte offsets, and an SVECTOR has 8 bytes, so dividing gives the index.
        const SVECTOR& a = vertices[(quad[0] & 0xFFFF) / 8];
        const SVECTOR& b = vertices[(quad[0] >> 16) / 8];
        const SVECTOR& c = vertices[(quad[1] & 0xFFFF) / 8];
        const SVECTOR& normal = normals[(quad[2] & 0xFFFF) / 8];
        // Products of three 16-bit coordinates don't fit into 32 bits.
        const s64 u[3] = {b.vx - a.vx, b.vy - a.vy, b.vz - a.vz};
        const s64 v[3] = {c.vx - a.vx, c.vy - a.vy, c.vz - a.vz};
        // The screen's y axis points down, so that a face turned to the viewer winds the other way round.
        const s64 facing = (u[1] * v[2] - u[2] * v[1]) * normal.vx + (u[2] * v[0] - u[0] * v[2]) * normal.vy +
                           (u[0] * v[1] - u[1] * v[0]) * normal.vz;
        // `facing` is the cross product of two edges, measured along the stored normal; its sign
        // tells which way the corners wind.
        EXPECT_LT(facing, 0) << i;
    }
}

} // namespace
