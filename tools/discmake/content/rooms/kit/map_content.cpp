// The map menu's tables of all stages, and its hints.
#include "discmake/content/content.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/map_marks.h"
#include "discmake/content/rooms/kit/room_module.h"
#include "gameplay/menus/map_stages.h"

#include <cmath>
#include <map>
#include <stdexcept>

namespace {

/// As many rows as the game's table has, for the last of which there is an end row.
template <typename Row> std::vector<Row> _upTo(const Row* table, std::vector<Row> rows, const Row& filler) {
    const size_t size = tableRows(table).size();
    // The last row is kept for the end. A table of 8 rows takes 7; with 8 it throws and says that
    // 9 are needed. Spare rows all become `filler`.
    if (rows.size() >= size) {
        throw std::length_error(std::string(tableKey(table)) + " needs " + std::to_string(rows.size() + 1) +
                                " rows");
    }
    rows.resize(size, filler);
    return rows;
}

s16 _pixel(float at) {
    // Rounds to the nearest pixel, with halves away from zero: 12.5 becomes 13 and -1.5 becomes
    // -2.
    return static_cast<s16>(std::lround(at));
}

std::vector<u8> _names(u8 stage) {
    std::vector<MenuMapAreaName> rows(tableRows(gMenuMapAreaNameTables[stage - 1]).size());
    for (size_t i = 0; i != rows.size(); i++) {
        // Row 0 holds the name of area 1, unlike _areas and _shapes, where the area itself is the
        // index. The rows start zeroed and the last byte isn't written, so a name that is too long
        // is cut but still ends in a zero.
        std::string_view(mapAreaName(stage, static_cast<u8>(i + 1)))
            .copy(rows[i].text, sizeof rows[i].text - 1);
    }
    return bytesOf(rows);
}

std::vector<u8> _areas(u8 stage) {
    std::vector<MenuMapArea> rows(tableRows(gMenuMapAreaTables[stage - 1]).size(),
                                  {.page = MENU_MAP_AREA_NOT_SHOWN});
    // Must stay the last row, so a room's area has to be smaller than its index. The rooms are
    // written afterwards and would replace it.
    rows.back().page = MENU_MAP_AREA_END;
    for (const MapRoom& room : mapRooms()) {
        if (room.stage == stage) {
            // at() throws for an area beyond the table instead of writing past it.
            rows.at(room.area) = {.originX = static_cast<s16>(room.middle.x),
                                  .originZ = static_cast<s16>(room.middle.z),
                                  .mapX = static_cast<u16>(_pixel(room.at.x)),
                                  .mapY = static_cast<u16>(_pixel(room.at.y)),
                                  .scaleX = room.scale,
                                  .scaleZ = room.scale,
                                  .page = room.page};
        }
    }
    return bytesOf(rows);
}

std::vector<u8> _shapes(u8 stage) {
    // The array isn't bound by its native size.
    std::vector<MenuMapAreaShape> rows(tableBytes(gMenuMapAreaShapeTables[stage - 1]) /
                                           sizeof(MenuMapAreaShape),
                                       {.pairedArea = MENU_MAP_NO_PAIR});
    for (const MapRoom& room : mapRooms()) {
        if (room.stage == stage) {
            // Only the page differs from the default row; areas without a room keep page 0 and no
            // pair.
            rows.at(room.area).page = room.page;
        }
    }
    return discRecords(rows);
}

std::vector<u8> _icons(u8 stage) {
    std::vector<MenuMapIcon> rows;
    for (const PageMark& mark : mapMarks()) {
        // Doors are left out here because they go into the marker tables.
        if (mark.stage == stage && mark.mark.kind != MAP_MARK_OF_DOOR) {
            rows.push_back({.page = mark.page,
                            .area = mark.area,
                            .kind = mark.mark.kind,
                            .condition = static_cast<u8>(mark.mark.condition),
                            .x = _pixel(mark.at.x),
                            .y = _pixel(mark.at.y)});
        }
    }
    return bytesOf(_upTo(gMenuMapIconTables[stage - 1], rows, {}));
}

// Doors: a marker each, and its flag in a table of the same order

std::vector<PageMark> _doors(u8 stage) {
    // Both _markers and _markerFlags go through this list, in the order of mapMarks(), so the
    // third flag belongs to the third marker. Sorting or filtering in just one of them would give
    // doors the wrong flags.
    std::vector<PageMark> doors;
    std::ranges::copy_if(mapMarks(), std::back_inserter(doors), [stage](const PageMark& mark) {
        return mark.stage == stage && mark.mark.kind == MAP_MARK_OF_DOOR;
    });
    return doors;
}

std::vector<u8> _markers(u8 stage) {
    std::vector<MenuMapMarker> rows;
    for (const PageMark& door : _doors(stage)) {
        rows.push_back(
            {.page = door.page, .area = door.area, .x = _pixel(door.at.x), .y = _pixel(door.at.y)});
    }
    return bytesOf(_upTo(gMenuMapMarkerTables[stage - 1], rows, {}));
}

std::vector<u8> _markerFlags(u8 stage) {
    std::vector<u16> flags;
    for (const PageMark& door : _doors(stage)) {
        flags.push_back(door.mark.condition);
    }
    // Unlike the markers, the flags have no end row. The rest of the table is zeros.
    flags.resize(tableRows(gMenuMapMarkerFlagTables[stage - 1]).size());
    return bytesOf(flags);
}

ArrayMaker _findTable(std::string_view key) {
    // Built on the first call and kept. The keys are views, so the text behind tableKey() must
    // live as long as the map.
    static const std::map<std::string_view, ArrayMaker> makers = [] {
        std::map<std::string_view, ArrayMaker> all;
        for (u8 stage = 1; stage <= MENU_MAP_STAGES; stage++) {
            const auto add = [&all, stage](const void* table, std::vector<u8> (*make)(u8)) {
                // Copies `make` and the stage, since the maker runs after the loop is over. The
                // rows are made only then, not while the map is filled.
                all[tableKey(table)] = [=] { return make(stage); };
            };
            add(gMenuMapAreaNameTables[stage - 1], _names);
            add(gMenuMapAreaTables[stage - 1], _areas);
            add(gMenuMapAreaShapeTables[stage - 1], _shapes);
            add(gMenuMapIconTables[stage - 1], _icons);
            add(gMenuMapMarkerTables[stage - 1], _markers);
            add(gMenuMapMarkerFlagTables[stage - 1], _markerFlags);
        }
        return all;
    }();
    const auto maker = makers.find(key);
    // Null tells that the key isn't one of the map's tables.
    return maker == makers.end() ? nullptr : maker->second;
}
const ArrayContents _gTables(_findTable);

// --- Hints, by the objective

void _addHints(DiscBuilder& discs) {
    for (const RoomPlan& room : roomPlans()) {
        for (const PlanHint& hint : room.hints) {
            // Each text is closed by a line break and then a backslash and a z, as two characters.
            const std::string text = std::string(hint.text) + "\n\\z";
            // The objective picks the file: a hint for objective 5 goes to 20805. Hints with the
            // same objective land in the same file.
            discs.addChunk({.archive = 0, .file = 20800 + hint.objective},
                           {.type = ChunkType::TEXT, .data = {text.begin(), text.end()}});
        }
    }
}
const DiscContent _gHintContent(_addHints);

} // namespace
