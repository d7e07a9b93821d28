// What the game's code tells of a room while there is no disc yet: which tables it has and how long they are,
// and mostly also where its ways in, its creatures and its lamps are.
#pragma once

#include "discmake/content/figures/kit/space.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_tables.h"
#include "gameplay/collision/collision.h"
#include "gameplay/light/lights.h"
#include "gameplay/views/view.h"

#include <span>
#include <string>
#include <vector>

/// A lamp; a tube has two ends.
struct ModuleGlow {
    Point from, to;
};

struct RoomModule {
    u8 stage, area;
    std::string name; // in the keys of its tables: "shelter_b1_storeroom"

    std::span<WorldCollisionRoomResources> states;
    std::span<ViewCamera> cameras;
    std::span<DirectionWarpEntry> waysIn;
    // As long as there are states, cameras or classes of ground
    s16* viewCounts;
    u8** viewMaps;
    SpriteView* sprites;
    WorldCoordRoomLighting* lighting;
    WorldCollisionSurfaceProperties** surfaces;

    bool hasPlaces; // of the ways in; else the disc tells them
    std::vector<Point> figures;
    std::vector<ModuleGlow> glows;
};

/// Who is placed there in any variant, but for those whose lists the disc has.
std::vector<AreaPlacement> placementsInCode(u32 stage, u32 area);

/// All rooms whose code is there.
const std::vector<RoomModule>& roomModules();
/// Null for a room without code.
const RoomModule* roomModule(u32 stage, u32 area);

/// Under which the disc has the table; empty when the code holds it by itself.
std::string_view tableKey(const void* table);
size_t tableBytes(const void* table);
template <typename Row> std::span<Row> tableRows(Row* table) {
    return {table, tableBytes(table) / sizeof(Row)};
}
