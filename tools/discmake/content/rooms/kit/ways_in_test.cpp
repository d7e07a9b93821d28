// Who comes with the heroine stands beside her, and not in her.
#include "discmake/content/rooms/kit/room_module.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "gameplay/areas/area_tables.h"
#include "main/memory/stages.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>

// Reads the entries from the bytes that go on the disc, in each written plan outside Meridane
// whose room has a table of ways in.
TEST(WaysIn, HaveRoomForTwo) {
    constexpr double APART = 400;
    for (size_t number = 0; number != writtenPlans(); number++) {
        const RoomPlan& room = roomPlan(number);
        const std::string_view key = tableKey(roomModule(room.stage, room.area)->waysIn.data());
        if (room.stage == STAGE_MERIDANE || key.empty()) {
            continue; // there she goes alone
        }
        SCOPED_TRACE(room.module);
        const std::vector<u8> bytes = roomTables(room).find(key)->second;
        std::vector<DirectionWarpEntry> entries(bytes.size() / sizeof(DirectionWarpEntry));
        // Copied, since plain bytes needn't be aligned for the entries.
        std::memcpy(entries.data(), bytes.data(), entries.size() * sizeof(DirectionWarpEntry));
        for (size_t i = 0; i != entries.size(); i++) {
            const ActorSpawnTransform &she = entries[i].player, &he = entries[i].companion;
            // Only the distance along the floor counts, not the height: 300 by 270 gives about 404
            // and passes, 280 by 280 gives about 396 and doesn't.
            EXPECT_GE(std::hypot(he.x - she.x, he.z - she.z), APART)
                << "entry " << i + 1 << " at " << she.x << ", " << she.z;
        }
    }
}
