/*
 * Gathers what the game's own tables tell of each room into one record per room. The records are
 * made once, at the first call of roomModules, by going through stages and areas from 1 on, and
 * stay for the whole run. How long a table is comes from its asset binding or, without one, from
 * the game's array sizes. Both are looked up by the address of the first row, so a pointer into
 * the middle of a table finds no binding.
 */
#include "discmake/content/rooms/kit/room_module.h"

#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/room.h"
#include "gameplay/effects/room_effect.h"
#include "main/tasks/task_banks.h"
#include "port/assets/asset_records.h"
#include "port/assets/locations.h"
#include "rooms/kit/lights/room_effects.h"

#include <algorithm>
#include <cstdio>
#include <unordered_map>

namespace {

// The map is filled at the first call. Where several rows name the same address, emplace keeps the
// first. A null table has no binding, even if a row has a null address.
const CyAssetBinding* _bindingOf(const void* table) {
    static const auto bindings = [] {
        std::unordered_map<const void*, const CyAssetBinding*> byTable;
        for (const CyAssetBinding& row : cyAssetBindings()) {
            byTable.emplace(row.dst, &row);
        }
        return byTable;
    }();
    const auto found = bindings.find(table);
    return table && found != bindings.end() ? found->second : nullptr;
}

/// A stage's table, and in it the room's.
template <typename Target> Target* _ofArea(Target* const* areas, u32 area) {
    // Areas count from 1 and the table from 0, so area 0 must not come here.
    return areas ? areas[area - 1] : nullptr;
}

/// Whoever hangs from the ceiling counts, too.
std::vector<Point> _figures(u32 stage, u32 area) {
    std::vector<Point> places;
    for (const AreaPlacement& row : placementsInCode(stage, area)) {
        places.push_back({static_cast<float>(row.x), static_cast<float>(row.y), static_cast<float>(row.z)});
    }
    return places;
}

// Every point of the room's effect becomes a lamp. A point with a row of a shape from GLOW_SHAFT
// to GLOW_BEAM starts a tube, which takes the next point as its other end and skips it: of points
// 0 to 3 with a tube at 1 come the lamps 0-0, 1-2 and 3-3. A room whose callback has no effects
// gets no lamps.
std::vector<ModuleGlow> _glows(u8 stage, u8 area) {
    constexpr u32 NUMBER = 0xFFFF; // below the bank
    const u32 effect = static_cast<u32>(roomEffectOfArea({.area = area, .stage = stage})) & NUMBER;
    const RoomEffects* const effects = roomEffectsOf(gEffectTaskDescriptors.rows[effect].callback);
    std::vector<ModuleGlow> glows;
    const auto pointOf = [effects](s32 number) {
        const SVECTOR& at = effects->points.first[number];
        return Point{static_cast<float>(at.vx), static_cast<float>(at.vy), static_cast<float>(at.vz)};
    };
    for (s32 point = 0; effects && point != effects->points.count; point++) {
        const std::span<const GlowRow> rows(effects->glows.first, static_cast<size_t>(effects->glows.count));
        const bool isTube = std::ranges::any_of(rows, [point](const GlowRow& row) {
            return row.point == point && row.shape >= GLOW_SHAFT && row.shape <= GLOW_BEAM;
        });
        // A tube at the last point has no next one and keeps both ends there.
        const s32 end = isTube && point + 1 < effects->points.count ? point + 1 : point;
        glows.push_back({pointOf(point), pointOf(end)});
        point = end;
    }
    // Those that the disc tells are not there yet.
    std::erase_if(glows, [](const ModuleGlow& glow) { return length(glow.from) == 0; });
    return glows;
}

/// "room/shelter_b1_storeroom/gShelterB1StoreroomViewCameras" has the name in its middle.
std::string _nameIn(std::string_view key) {
    // An empty key gives an empty name: find fails, adding 1 to its result wraps to 0, and the
    // whole of nothing is taken.
    const size_t first = key.find('/') + 1;
    return std::string(key.substr(first, key.rfind('/') - first));
}

void _add(std::vector<RoomModule>& modules, u8 stage, u8 area) {
    const auto rowsOf = [](auto* table) { return tableRows(table); };
    const WorldCollisionStageResources* const collision = gWorldCollisionStageResources[stage - 1];
    ViewCamera* const cameras =
        gViewCameraTables[stage - 1] ? _ofArea(gViewCameraTables[stage - 1]->cameras, area) : nullptr;
    // Without cameras, collision or states there is nothing to build, so the room gets no module
    // and any plan for it is left out.
    if (!cameras || !collision || !_ofArea(collision->areaRooms, area)) {
        return;
    }
    DirectionWarpEntry* const table = _ofArea(gDirectionAreaWarpEntriesByStage[stage - 1], area);
    std::span<DirectionWarpEntry> waysIn = tableRows(table);
    if (table && waysIn.empty()) {
        std::fprintf(
            stderr,
            "[discmake] %s: nobody tells how many ways in it has. Write CY_LOCATION_TABLE(...) below its "
            "table of them.\n",
            _nameIn(tableKey(cameras)).c_str());
        // One way in is the least that a table can have, so the room stays usable until its length
        // is told.
        waysIn = {table, 1};
    }
    modules.push_back({.stage = stage,
                       .area = area,
                       .name = _nameIn(tableKey(cameras)),
                       .states = rowsOf(_ofArea(collision->areaRooms, area)),
                       .cameras = rowsOf(cameras),
                       .waysIn = waysIn,
                       .viewCounts = _ofArea(gViewCountTables[stage - 1]->viewCounts, area),
                       .viewMaps = _ofArea(gViewIndexTables[stage - 1]->viewMaps, area),
                       .sprites = _ofArea(gSpriteAreaTables[stage - 1]->areaViews, area),
                       .lighting = _ofArea(gWorldCoordRoomLightingTables[stage - 1], area),
                       .surfaces = _ofArea(gWorldCollisionSurfacePropertiesTables[stage - 1], area),
                       .hasPlaces = tableKey(table).empty(),
                       .figures = _figures(stage, area),
                       .glows = _glows(stage, area)});
}

} // namespace

std::string_view tableKey(const void* table) {
    const CyAssetBinding* const binding = _bindingOf(table);
    return binding ? binding->key : std::string_view();
}

size_t tableBytes(const void* table) {
    const CyAssetBinding* const binding = _bindingOf(table);
    // A binding's size goes first; the game's array sizes are asked only for tables that the code
    // holds. Null has 0 bytes and so gives an empty span.
    return binding ? binding->size : table ? cyLocationGameTables()->arrayBytes(table) : 0;
}

std::vector<AreaPlacement> placementsInCode(u32 stage, u32 area) {
    std::vector<AreaPlacement> placements;
    // Unlike the other tables, these are indexed by stage and area as they are, without taking off
    // 1.
    const AreaRecord* const records = gAreaRecordsByStage[stage];
    for (const AreaVariant& variant : tableRows(records ? records[area].variants : nullptr)) {
        // A list with a key is still to come from the disc, so its rows can't be read here.
        const AreaPlacement* row = tableKey(variant.placements).empty() ? variant.placements : nullptr;
        for (; row && !isListEnd(*row); row++) {
            // Rows at x 0 and z 0 are passed over; one of the two is enough to be kept. Variants
            // that share a list give its places once each.
            if (row->x || row->z) {
                placements.push_back(*row);
            }
        }
    }
    return placements;
}

const std::vector<RoomModule>& roomModules() {
    static const std::vector<RoomModule> modules = [] {
        std::vector<RoomModule> all;
        for (u8 stage = 1; stage <= LOCATION_STAGES; stage++) {
            for (u8 area = 1; area <= cyLocationGameTables()->areaCounts[stage - 1]; area++) {
                _add(all, stage, area);
            }
        }
        return all;
    }();
    return modules;
}

const RoomModule* roomModule(u32 stage, u32 area) {
    const auto found = std::ranges::find_if(
        roomModules(), [=](const RoomModule& room) { return room.stage == stage && room.area == area; });
    return found == roomModules().end() ? nullptr : &*found;
}
