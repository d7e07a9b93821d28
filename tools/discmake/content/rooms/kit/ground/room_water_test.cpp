/*
 * Builds a plan with one extra covering pillar, lets addWater fill the room's tables, and reads
 * them back as sprite batches and sources. The covers must come first and the water's sprites
 * right after them. A second run gives the water other states and expects no tables.
 */
#include "discmake/content/rooms/kit/ground/room_water.h"

#include "discmake/content/rooms/kit/room_module.h"
#include "discmake/content/rooms/kit/views/room_sprites.h"
#include "rooms/kit/water/water.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cstring>
#include <gtest/gtest.h>

namespace {

template <typename Row> std::vector<Row> _rows(const RoomPlan& room, const Row* table) {
    // The plan keeps its tables as raw bytes under a key; `at` throws when addWater wrote none for
    // this table.
    const std::vector<u8>& bytes = room.tables.at(std::string(tableKey(table)));
    std::vector<Row> rows(bytes.size() / sizeof(Row));
    std::memcpy(rows.data(), bytes.data(), bytes.size());
    return rows;
}

} // namespace

TEST(RoomWaterPlans, LiesBehindWhatCoversFiguresInItsStatesAlone) {
    constexpr u8 VIEW = 3;
    RoomPlan room = roomPlanOf(STAGE_SALTREACH, area::SaltreachWaterHole);
    room.props.push_back(pillar(9500, -1000, 150, 1500, {}, {.coverIn = VIEW}));
    // Emptied so that what is read below comes from addWater.
    room.tables.clear();
    addWater(room);

    const RoomModule& module = *roomModule(room.stage, room.area);
    const std::vector<RoomSprite> covers = roomSprites(room);
    const auto coversHere = static_cast<size_t>(std::ranges::count(covers, VIEW, &RoomSprite::view));
    ASSERT_GE(coversHere, 1u);
    // Views count from 1, the module's sprite tables from 0.
    const SpriteView& tables = module.sprites[VIEW - 1];

    const std::vector<SpriteBatch> batches = _rows(room, tables.batches);
    ASSERT_EQ(batches.size(), WATER_SPRITES + 1u);
    EXPECT_EQ(batches[0].spriteCount, coversHere);
    EXPECT_EQ(batches[WATER_SPRITES].firstSprite, coversHere);
    EXPECT_GT(batches[WATER_SPRITES].spriteCount, 10);
    const std::vector<SpriteSource> sources = _rows(room, tables.sources);
    EXPECT_EQ(sources.size(), coversHere + batches[WATER_SPRITES].spriteCount);
    EXPECT_NE(sources.front().tpage, sources.back().tpage); // beside its texels

    room.tables.clear();
    room.water.states = inStates(2);
    addWater(room);
    EXPECT_TRUE(room.tables.empty()) << "the pictures show the first state";
}
