// The outlines by which the map menu hides, dims and marks rooms.
#include "discmake/content/rooms/kit/map_plan.h"
#include "discmake/content/tables/array_content.h"
#include "main/memory/stages.h"
#include "main/models/tmd_packets.h"

#include <algorithm>
#include <cmath>

namespace {

/// How many model units the game takes for a pixel, in 4096ths.
float _unitsPerPixel(u8 stage) {
    // About 1.94 units for the tower and 2.74 for the other stages. It stays a fraction, so that
    // rounding happens only once, at each corner.
    return 4096.0f / (stage == STAGE_MERIDANE ? 2107 : 1495);
}

struct Outline {
    std::vector<SVECTOR> vertices;
    std::vector<u32> stream;
};

/// Pixels of the page: as many rows as are alike.
struct Strip {
    // East and bottom are the first pixels no longer in the strip, so a single pixel at 5, 7 is 5,
    // 6, 7, 8.
    s32 west, east, top, bottom;
};

/// Exactly those that the page's picture has within the walls.
std::vector<Strip> _strips(const MapRoom& room) {
    const std::vector<MapPixel> outline = mapOutline(room);
    const auto isInside = [&outline](s32 x, s32 y) {
        // A pixel belongs to the room when its middle does, hence the half added to both
        // coordinates.
        return mapDistance(outline, {static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f}) < 0;
    };
    const auto [west, east] = std::ranges::minmax(outline, {}, &MapPixel::x);
    const auto [north, south] = std::ranges::minmax(outline, {}, &MapPixel::y);
    std::vector<Strip> strips;
    for (s32 y = static_cast<s32>(std::floor(north.y)); y < south.y; y++) {
        for (s32 x = static_cast<s32>(std::floor(west.x)); x < east.x; x++) {
            const s32 first = x;
            // Ends on the first pixel outside. The loop's own step may skip that one, as it is
            // known not to be in the room. A row through a room with a notch gives several runs.
            while (isInside(x, y)) {
                x++;
            }
            if (x == first) {
                continue;
            }
            // A run just as wide as one that ended in the row above lengthens that strip. A plain
            // rectangle thus becomes a single quad however high it is, and an L shape becomes two.
            const auto above = std::ranges::find_if(strips, [=](const Strip& strip) {
                return strip.west == first && strip.east == x && strip.bottom == y;
            });
            if (above == strips.end()) {
                strips.push_back({first, x, y, y + 1});
            } else {
                above->bottom++;
            }
        }
    }
    return strips;
}

Outline _outlineOf(const MapRoom& room) {
    constexpr u32 WHITE = 0xFFFFFF, KIND = TMD_KIND_QUAD | TMD_KIND_UNLIT;
    Outline outline;
    const auto add = [&](s32 x, s32 y) {
        const auto units = [&room](s32 pixels) {
            return static_cast<s16>(std::lround(static_cast<float>(pixels) * _unitsPerPixel(room.stage)));
        };
        // Rows count downwards on the page and upwards in the model, so y changes its sign.
        outline.vertices.push_back({units(x), units(-y), 0, 0});
        // The stream names vertices by their offset in bytes, not by number: with 8 bytes a
        // vertex, the third is 16. Two offsets share a word, so each has to fit 16 bits.
        return static_cast<u32>((outline.vertices.size() - 1) * sizeof(SVECTOR));
    };
    for (const Strip& strip : _strips(room)) {
        // A braced list is evaluated from left to right, which fixes the order of the vertices:
        // upper pair first, west before east.
        const u32 corners[] = {add(strip.west, strip.top), add(strip.east, strip.top),
                               add(strip.west, strip.bottom), add(strip.east, strip.bottom)};
        outline.stream.insert(outline.stream.end(),
                              {KIND, 0, 1 << 16 | tmdElement(KIND).words, corners[0] | corners[1] << 16,
                               corners[2] | corners[3] << 16, WHITE});
    }
    return outline;
}

// --- By the name in the model's key: "Hallway" of "model/meridane_stage/_gMeridaneStageHallwayMapModelVerts"

struct RoomModel {
    std::string_view before, room;
    u8 stage, area;
};
/// The agency's rooms are nowhere else, and have no outlines.
constexpr std::string_view _inTower(std::string_view room) {
    constexpr std::string_view TOWER = "Meridane";
    // The keys have the tower's name in their prefix already. A room called MeridaneHallway would
    // have to be looked up as Hallway.
    return room.starts_with(TOWER) ? room.substr(TOWER.size()) : room;
}
// Each list of rooms is included with a macro that turns its entries into rows; areas without a
// room give none. Saltreach's list makes two rows an entry, as day and night have models of their
// own. ROOM must be undefined before the next stage gives it another meaning.
constexpr RoomModel _gModels[] = {
#define NO_ROOM(area)
#define ROOM(area, name, ...) {"model/meridane_stage/_gMeridaneStage", _inTower(#name), STAGE_MERIDANE, area},
#include "stages/meridane/rooms.def"
#undef ROOM
#define SALTREACH_ROOM(area, name, ...)                                                                      \
    {"model/map_saltreach/_gSaltreach", #name, STAGE_SALTREACH, area},                                       \
        {"model/map_saltreach_full/_gSaltreach", #name, STAGE_SALTREACH_NIGHT, area},
#include "stages/saltreach/rooms.def"
#undef SALTREACH_ROOM
#define ROOM(area, name, ...) {"model/map_shelter/_g", #name, STAGE_SHELTER, area},
#include "stages/shelter/rooms.def"
#undef ROOM
#define ROOM(area, name, ...) {"model/map_verdance/_g", #name, STAGE_VERDANCE, area},
#include "stages/verdance/rooms.def"
#undef ROOM
#undef NO_ROOM
};

const MapRoom* _roomOf(std::string_view model) {
    const auto named = std::ranges::find_if(_gModels, [model](const RoomModel& row) {
        // The rest has to be equal, not just begin alike, or a room would also take the models of
        // rooms whose names start with its own.
        return model.starts_with(row.before) && model.substr(row.before.size()) == row.room;
    });
    if (named == std::end(_gModels)) {
        return nullptr;
    }
    const auto room = std::ranges::find_if(mapRooms(), [named](const MapRoom& candidate) {
        return candidate.stage == named->stage && candidate.area == named->area;
    });
    // Null also for a known room that isn't on the map, because it has no name or its page didn't
    // fit.
    return room == mapRooms().end() ? nullptr : &*room;
}

ArrayMaker _findOutline(std::string_view key) {
    constexpr std::string_view AFTER = "MapModel";
    const size_t after = key.find(AFTER);
    // Tested before _roomOf, so that keys of other arrays don't set off the layout of the whole
    // map.
    if (!key.starts_with("model/") || after == key.npos) {
        return nullptr;
    }
    const MapRoom* const room = _roomOf(key.substr(0, after));
    // Worked out anew for each array when its bytes are wanted. The arrays agree because the same
    // room always gives the same strips. Without a room the outline is empty, but the arrays still
    // exist.
    const auto outline = [room] { return room ? _outlineOf(*room) : Outline(); };
    const std::string_view array = key.substr(after + AFTER.size());
    if (array == "Verts") {
        return [=] {
            std::vector<SVECTOR> vertices = outline().vertices;
            // Keeps the array from being empty. The extra vertex isn't counted in PartVerts, which
            // stays 0.
            vertices.resize(std::max<size_t>(vertices.size(), 1));
            return bytesOf(vertices);
        };
    }
    if (array == "PartVerts") {
        return [=] { return bytesOf(std::vector<u32>{static_cast<u32>(outline().vertices.size())}); };
    }
    if (array == "Stream") {
        return [=] {
            std::vector<u32> stream = outline().stream;
            // An outline without strips still gets both end words, and so is a stream that draws
            // nothing.
            stream.insert(stream.end(), {TMD_STREAM_GROUP_END, TMD_STREAM_END});
            return bytesOf(stream);
        };
    }
    return nullptr;
}
const ArrayContents _gOutlines(_findOutline);

} // namespace
