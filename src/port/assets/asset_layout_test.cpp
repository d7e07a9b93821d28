/*
 * Writes a small table with CyAssetLayout::write() and reads it back, whole, cut short and with
 * single bytes damaged, to check that fields survive and that a refused table leaves no rows.
 */
#include "port/assets/asset_layout.h"

#include <gtest/gtest.h>

namespace {

std::vector<u8> _table() {
    const CyAssetPackage packages[] = {{"rats", 1, 7, 100, 0},
                                       {CY_EXECUTABLE_NAME, CY_ARCHIVE_EXECUTABLE, 0, 0, 0}};
    // The parts are given out of order, so that the sorting shows.
    return CyAssetLayout::write(
        {{"b", 1, 4, 8, CY_PART_GRID, 0x80010000, 12}, {"a/z", 0, 0, 4, CY_PART_COPY, 0, 0}}, packages);
}

TEST(AssetLayout, ComesBackSortedByKey) {
    CyAssetLayout layout;
    ASSERT_TRUE(layout.read(_table()));
    ASSERT_EQ(layout.parts().size(), 2u);
    EXPECT_STREQ(layout.parts()[0].key, "a/z");
    const CyAssetPart& grid = layout.parts()[1];
    EXPECT_STREQ(grid.key, "b");
    EXPECT_EQ(grid.package, 1);
    EXPECT_EQ(grid.offset, 4u);
    EXPECT_EQ(grid.bytes, 8u);
    EXPECT_EQ(grid.kind, CY_PART_GRID);
    EXPECT_EQ(grid.base, 0x80010000u);
    EXPECT_EQ(grid.cells, 12u);
    ASSERT_EQ(layout.packages().size(), 2u);
    EXPECT_STREQ(layout.packages()[0].name, "rats");
    EXPECT_EQ(layout.packages()[0].folder, 7);
    EXPECT_EQ(layout.packages()[1].archive, CY_ARCHIVE_EXECUTABLE);
}

TEST(AssetLayout, RefusesDamagedTables) {
    const std::vector<u8> table = _table();
    CyAssetLayout layout;
    // Stops one byte short of the full table, so even a missing last zero byte must be refused.
    for (size_t length = 0; length != table.size(); ++length) {
        EXPECT_FALSE(layout.read(std::span(table).first(length))) << length;
    }
    constexpr size_t HEADER_BYTES = 16;
    constexpr size_t FIRST_PART = HEADER_BYTES + 2 * 16;
    // Offsets 7, 19 and 51 are the highest bytes of little-endian words, so 0x7F makes the count
    // or name offset huge. Offsets 52 and 64 are lowest bytes: package and kind become 127.
    for (const size_t at :
         {size_t{0}, size_t{7}, HEADER_BYTES + 3, FIRST_PART + 3, FIRST_PART + 4, FIRST_PART + 16}) {
        std::vector<u8> damaged = table;
        damaged[at] = 0x7F; // magic, count, package name, key, package, kind
        EXPECT_FALSE(layout.read(damaged)) << at;
        EXPECT_TRUE(layout.parts().empty() && layout.packages().empty());
    }
}

} // namespace
