/*
 * Binds small tables and converts each from a made-up disc whose bytes tell their own offset, so a
 * value read from the wrong place shows as a wrong number. _fill finds the binding by the table's
 * address, checks its key and sizes and runs its conversion; _word gives what a read at an offset
 * must yield. The pointers set in the initialisers have to survive.
 */
#include "gameplay/areas/room_records.h"

#include "port/assets/asset_records.h"

#include <algorithm>
#include <cstring>
#include <gtest/gtest.h>
#include <numeric>

namespace {

TaskDesc _gRatTasks[1];
AnimationSet* _gSets[1];

WorldCollisionTrigger _gTriggers[2];
WorldCoordSpotLight _gLamp;
AreaResource _gResources[2] = {{.taskTable = _gRatTasks}};
AnimationPlayRequest _gRequests[2] = {{.source = {.sets = _gSets}}};
u8 _gMap[3];
u8* _gMaps[2] = {_gMap, _gMap};
ROOM_TABLE("test_cellar", _gTriggers);
ROOM_TABLE("test_cellar", _gLamp);
ROOM_TABLE("test_cellar", _gResources);
ROOM_TABLE("test_cellar", _gRequests);
ROOM_TABLE("test_cellar", _gMaps);
AreaObjectRoom _gObjectRoom;
ROOM_TABLE("test_cellar", _gObjectRoom);

/// Fills the table, as start-up does, from a disc whose bytes count up from 1.
template <typename Table> void _fill(Table& table, const char* key, u32 discBytes) {
    u8 disc[512];
    // Byte n holds n + 1 and wraps after 255; the longest table here takes 152 bytes, so each of
    // its bytes is unique and none is zero.
    std::iota(disc, disc + sizeof disc, u8{1});
    const auto row = std::ranges::find(cyAssetBindings(), &table, &CyAssetBinding::dst);
    ASSERT_NE(row, cyAssetBindings().end());
    EXPECT_STREQ(row->key, key);
    EXPECT_EQ(row->size, sizeof table);
    ASSERT_EQ(row->records * row->recordBytes, discBytes);
    row->convert(row->dst, disc, row->records, discBytes);
}

// _word(20) is made of the bytes 21, 22, 23 and 24, in the machine's own order.
u32 _word(u32 offset) {
    const u8 bytes[] = {static_cast<u8>(offset + 1), static_cast<u8>(offset + 2), static_cast<u8>(offset + 3),
                        static_cast<u8>(offset + 4)};
    u32 word;
    std::memcpy(&word, bytes, sizeof word);
    return word;
}

} // namespace

TEST(RoomTables, ValuesComeFromTheirPlaceOnTheDiscAndPointersStay) {
    _fill(_gTriggers, "room/test_cellar/_gTriggers", 152);
    EXPECT_EQ(_gTriggers[1].next, nullptr);
    EXPECT_EQ(static_cast<u16>(_gTriggers[1].origin.vx), _word(76 + 12) & 0xFFFF);
    // The last byte of the second record is at offset 76 + 75 = 151 and so holds 152.
    EXPECT_EQ(static_cast<u8>(_gTriggers[1].hit), static_cast<u8>(76 + 76)) << "the record's last byte";

    _fill(_gLamp, "room/test_cellar/_gLamp", 108);
    EXPECT_EQ(_gLamp.head.transform.composeStamp, _word(0));
    EXPECT_EQ(static_cast<u16>(_gLamp.head.transform.param.light.attenuation), _word(74) & 0xFFFF);
    EXPECT_EQ(_gLamp.head.transform.parent, nullptr);
    EXPECT_EQ(static_cast<u32>(_gLamp.angle), _word(104));

    _fill(_gResources, "room/test_cellar/_gResources", 24);
    EXPECT_EQ(_gResources[0].taskTable.rows, _gRatTasks);
    EXPECT_EQ(_gResources[1].taskTable.rows, nullptr);
    // Offset 5 of the second record is disc byte 17, which holds 18.
    EXPECT_EQ(_gResources[1].taskIndex, 12 + 6);

    _fill(_gRequests, "room/test_cellar/_gRequests", 40);
    EXPECT_EQ(_gRequests[0].source.sets, _gSets);
    EXPECT_EQ(static_cast<u32>(_gRequests[1].source.index), _word(20));
    EXPECT_EQ(static_cast<u32>(_gRequests[1].enableWorldCollision), _word(36));

    _fill(_gObjectRoom, "room/test_cellar/_gObjectRoom", 8);
    // The disc has 1, 2, 3, 4 here, which is not -1, so the slot stays null.
    EXPECT_EQ(_gObjectRoom.places.list, nullptr) << "only the end mark is a number";

    _fill(_gMaps, "room/test_cellar/_gMaps", 8);
    EXPECT_EQ(_gMaps[1], _gMap);
}
