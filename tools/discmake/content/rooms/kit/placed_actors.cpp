/*
 * Finds the task and file of everybody placed in a room. actorsIn joins a variant's resources with
 * its placements by entryId, both read through _rowsOf, which prefers the plan's bytes where a
 * table has a key. needActorFiles does this for all variants of all planned rooms and asks the
 * disc builder for the files.
 */
#include "discmake/content/rooms/kit/placed_actors.h"

#include "discmake/content/rooms/kit/room_module.h"
#include "discmake/disc_builder.h"
#include "gameplay/areas/room_records.h"

#include <algorithm>
#include <cstring>

namespace {

/// A list of the code's. Where the disc holds its values, the plan has them.
template <typename Row> std::vector<Row> _rowsOf(const RoomPlan& room, const Row* table) {
    std::vector<Row> rows;
    const std::string_view key = tableKey(table);
    // Without a key the code's own values hold, up to the end mark. A null table gives no rows.
    if (key.empty()) {
        for (; table && !isListEnd(*table); table++) {
            rows.push_back(*table);
        }
        return rows;
    }
    const auto told = room.tables.find(key);
    size_t rowBytes = sizeof(Row);
    // Rows aligned to more than 4 bytes are laid out differently on the disc, so their size there
    // comes from RoomRecord.
    if constexpr (alignof(Row) > 4) {
        rowBytes = RoomRecord<Row>::discBytes;
    }
    const size_t count = told == room.tables.end() ? 0 : told->second.size() / rowBytes;
    // Stops at the shorter of the plan's bytes and the code's table. A table that the plan lacks
    // counts as 0 rows, and an incomplete last row is dropped.
    for (size_t i = 0; i != std::min(count, tableBytes(table) / sizeof(Row)); i++) {
        const u8* const from = told->second.data() + i * rowBytes;
        // Starts from the code's row, because the runs below replace only the values they list;
        // all else, such as pointers, stays.
        Row row = table[i];
        if constexpr (alignof(Row) > 4) {
            for (const RoomRecordValues* run = RoomRecord<Row>::values; run->bytes; run++) {
                std::memcpy(reinterpret_cast<u8*>(&row) + run->offset, from + run->discOffset, run->bytes);
            }
        } else {
            std::memcpy(&row, from, sizeof row);
        }
        if (isListEnd(row)) {
            break;
        }
        rows.push_back(row);
    }
    return rows;
}

} // namespace

std::vector<PlacedActor> actorsIn(const RoomPlan& room, const AreaVariant& variant) {
    std::vector<PlacedActor> actors;
    const std::vector<AreaPlacement> placements = _rowsOf(room, variant.placements);
    for (const AreaResource& resource : _rowsOf(room, variant.resources)) {
        // Group index 2, number 34 and low 5 give 303405. Without a positive number there is no
        // file, whatever the low part.
        const auto fileOf = [&resource](u8 low) {
            return resource.fileNumber > 0
                       ? (resource.fileGroupIndex + 1) * 100000 + resource.fileNumber * 100 + low
                       : NO_FILE;
        };
        const TaskDesc* const task = areaTaskOf(resource);
        if (!task) {
            continue; // it places nobody
        }
        for (const AreaPlacement& placement : placements) {
            if (placement.entryId == resource.entryId) {
                actors.push_back({task, fileOf(placement.fileIdLow), placement.texturePageOffset,
                                  placement.clutRowOffset});
            }
        }
        // Added once without a placement, with low part 0 and pictures not moved, besides any
        // placements that matched above.
        if (resource.entryId >= AREA_ENTRY_SCENES) {
            actors.push_back({task, fileOf(0), 0, 0});
        }
    }
    return actors;
}

std::span<const AreaVariant> variantsOf(const RoomPlan& room) {
    // A stage may have no records, hence the null check; within a stage the area is the index.
    const AreaRecord* const records = gAreaRecordsByStage[room.stage];
    return tableRows(records ? records[room.area].variants : nullptr);
}

void needActorFiles(DiscBuilder& discs) {
    for (const RoomPlan& room : roomPlans()) {
        for (const AreaVariant& variant : variantsOf(room)) {
            for (const PlacedActor& actor : actorsIn(room, variant)) {
                // NO_FILE is negative and must not reach the builder as a number.
                if (actor.file != NO_FILE) {
                    discs.needCommonFile(actor.file);
                }
            }
        }
    }
}
