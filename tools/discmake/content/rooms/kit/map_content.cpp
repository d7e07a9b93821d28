// The map menu's tables: names of all areas, and what our own rooms have on the map.
#include "discmake/content/content.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/map_plan.h"
#include "main/memory/stages.h"
#include "main/models/tmd_packets.h"
#include "mapui/map_tables.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <iterator>
#include <span>

namespace {

// --- Names, from area 1 on

constexpr const char* _gMeridaneNames[] = {
    "Square",
    "East elevator hall",
    "Patio",
    "Cafeteria",
    "Plaza",
    "Security room",
    "Hallway",
    "Fountain",
    "Forked road",
    "Observatory",
    "Promenade",
    "Sanctuary",
    "Roof garden",
    "Bridge",
    "Fire escape",
    "Landing pad",
    "West elevator hall",
    "Briefing room",
    "Parking lot",
    "Shooting gallery",
    "Office",
};
/// By day and by night.
constexpr const char* _gSaltreachNames[] = {
    "Gas station",
    "Main street",
    "General store",
    "",
    "Back street",
    "Souvenir shop",
    "Warehouse",
    "",
    "Dilapidated house",
    "",
    "Motel room 1",
    "Motel room 2",
    "Motel room 3",
    "Motel room 4",
    "Parking lot",
    "Toilet",
    "Motel lobby",
    "Saloon",
    "Kitchen",
    "Water tower",
    "Water tank",
    "Breezeway",
    "Factory",
    "Garage",
    "Driveway",
    "Junk yard",
    "Trailer coach",
    "Motel room 5",
    "Motel balcony",
    "Motel room 6",
    "Motel loft",
    "Water hole",
    "",
    "Cellar",
    "",
    "",
    "",
    "Underpass",
};
constexpr const char* _gShelterNames[] = {
    "Mesa",
    "Cavern",
    "Tunnel entrance",
    "Tunnel",
    "Gorge",
    "Refuge",
    "Forked tunnel",
    "Secret passage",
    "B1 elevator hall",
    "B1 south walkway",
    "B1 storeroom",
    "B1 north walkway",
    "B1 armory",
    "B1 sleeping quarters",
    "B1 main corridor",
    "B1 sterilization room",
    "B1 pod access tunnel",
    "B1 control room",
    "",
    "B1 underground parking",
    "",
    "B2 pod bottom",
    "",
    "B1 transfer tunnel",
    "B1 control room access tunnel",
    "B2 elevator",
    "B2 elevator hall",
    "B2 south walkway",
    "B2 operating room",
    "B2 north walkway",
    "B2 laboratory",
    "B2 breeding room",
    "B2 main corridor",
    "B2 septic tank",
    "B2 pod access tunnel",
    "",
    "",
    "Heliport",
    "B3 dumping hole",
    "B3 garbage incinerator",
    "B3 incinerator control room",
    "B3 elevator hall",
    "B4 lower sewer",
    "B4 upper sewer",
    "B4 reservoir",
    "B4 water supply",
    "",
    "",
    "",
};
constexpr const char* _gVerdanceNames[] = {
    "Parking garage",
    "Vehicular airlock",
    "Bulwark",
    "Heliport",
    "Airlock",
    "Guardroom",
    "Observatory",
    "Access tunnel",
    "Elevator",
    "North promenade",
    "Forest zone",
    "Submarine tunnel",
    "Pavilion",
    "Island",
    "Garden",
    "",
    "Power plant 1",
    "Savanna zone",
    "South promenade",
    "Altar",
    "Shrine",
    "Nursery",
    "Growth room",
    "Corridor",
    "Training room",
    "",
    "Bridge",
    "Tent",
    "Woodland path",
    "Submarine gallery",
    "",
    "Pyramid",
    "Substation",
};

constexpr std::span<const char* const> _gNamesByStage[] = {_gMeridaneNames, _gSaltreachNames,
                                                           _gSaltreachNames, _gShelterNames, _gVerdanceNames};

template <u8 STAGE> std::vector<u8> _makeNames() {
    constexpr std::span<const char* const> NAMES = _gNamesByStage[STAGE - 1];
    std::vector<MenuMapAreaName> rows(NAMES.size());
    for (size_t i = 0; i != NAMES.size(); i++) {
        std::string_view(NAMES[i]).copy(rows[i].text, sizeof rows[i].text - 1);
    }
    return bytesOf(rows);
}

const ArrayContent _gNames[] = {
    {"room/meridane_stage/gMeridaneStageAreaNames", _makeNames<1>},
    {"room/map_saltreach/gMapSaltreachAreaNames", _makeNames<2>},
    {"room/map_saltreach_full/gMapSaltreachFullAreaNames", _makeNames<3>},
    {"room/map_shelter/gMapShelterAreaNames", _makeNames<4>},
    {"room/map_verdance/gMapVerdanceAreaNames", _makeNames<5>},
};

// --- Where the areas lie

template <u8 STAGE, size_t AREAS> std::vector<u8> _makeAreas() {
    std::vector<MenuMapArea> rows(AREAS + 1, {.page = MENU_MAP_AREA_NOT_SHOWN});
    for (const MapRoom& room : mapRooms()) {
        if (room.stage == STAGE) {
            rows[room.area] = {.originX = static_cast<s16>(room.middle.x),
                               .originZ = static_cast<s16>(room.middle.z),
                               .mapX = static_cast<u16>(static_cast<s16>(room.at.x)),
                               .mapY = static_cast<u16>(static_cast<s16>(room.at.y)),
                               .scaleX = room.scale,
                               .scaleZ = room.scale,
                               .page = room.page};
        }
    }
    rows.push_back({.page = MENU_MAP_AREA_END});
    return bytesOf(rows);
}

template <u8 STAGE, size_t AREAS> std::vector<u8> _makeShapes() {
    std::vector<MenuMapAreaShape> rows(AREAS + 1, {.pairedArea = MENU_MAP_NO_PAIR});
    for (const MapRoom& room : mapRooms()) {
        if (room.stage == STAGE) {
            rows[room.area].page = room.page;
        }
    }
    return discRecords(rows);
}

const ArrayContent _gPlaces[] = {
    {"room/meridane_stage/gMeridaneStageAreas", _makeAreas<1, 20>},
    {"room/meridane_stage/gMeridaneStageAreaShapes", _makeShapes<1, 20>},
    {"room/map_saltreach/gMapSaltreachAreas", _makeAreas<2, 38>},
    {"room/map_saltreach/gMapSaltreachAreaShapes", _makeShapes<2, 38>},
    {"room/map_saltreach_full/gMapSaltreachFullAreas", _makeAreas<3, 38>},
    {"room/map_saltreach_full/gMapSaltreachFullAreaShapes", _makeShapes<3, 38>},
    {"room/map_shelter/gMapShelterAreas", _makeAreas<4, 49>},
    {"room/map_shelter/gMapShelterAreaShapes", _makeShapes<4, 49>},
    {"room/map_verdance/gMapVerdanceAreas", _makeAreas<5, 33>},
    {"room/map_verdance/gMapVerdanceAreaShapes", _makeShapes<5, 35>},
};

// --- Meridane

/// The telephone, the box, and in the hallway what a new game is about.
std::vector<u8> _makeIcons() {
    struct Icon {
        u8 area, kind;
        PlanPoint at;
    };
    constexpr Icon ICONS[] = {{1, MENU_MAP_ICON_TELEPHONE, {4450, 3600}},
                              {1, MENU_MAP_ICON_BOX, {420, 3300}},
                              {7, MENU_MAP_ICON_OBJECTIVE, {4250, 450}}};
    std::vector<MenuMapIcon> rows;
    for (const Icon& icon : ICONS) {
        const auto room = std::ranges::find_if(mapRooms(), [&icon](const MapRoom& row) {
            return row.stage == STAGE_MERIDANE && row.area == icon.area;
        });
        if (room == mapRooms().end()) {
            continue;
        }
        const MapPixel at = room->pixel(icon.at);
        rows.push_back({.page = room->page,
                        .area = icon.area,
                        .kind = icon.kind,
                        .x = static_cast<s16>(std::lround(at.x)),
                        .y = static_cast<s16>(std::lround(at.y))});
    }
    rows.resize(6);
    return bytesOf(rows);
}
const ArrayContent _gIcons("room/meridane_stage/gMeridaneStageIcons", _makeIcons);

// --- Outlines: the floors of the rooms' meshes, flat

/// How many model units the game takes for a pixel, in 4096ths.
constexpr float UNITS_PER_PIXEL = 4096.0f / 2107;

struct Outline {
    std::vector<SVECTOR> vertices;
    std::vector<u32> stream;
};

void _addFloor(Outline& outline, const MapRoom& room) {
    constexpr u32 KIND_QUADS = TMD_KIND_QUAD | TMD_KIND_UNLIT, KIND_TRIANGLES = TMD_KIND_UNLIT;
    constexpr u32 WHITE = 0xFFFFFF;
    const RoomPlan& plan = mapPlan(room);
    const RoomMesh mesh = roomMesh(plan);
    const s32 floor = -static_cast<s32>(plan.floorAt);
    for (const WorldCollisionGridFace& face : mesh.faces) {
        const u32 corners = face.vertexIndices[3] == 0xFFFF ? 3 : 4;
        const std::span<const u16> indices(face.vertexIndices, corners);
        if (std::ranges::any_of(indices, [&](u16 index) { return mesh.vertices[index].vy != floor; })) {
            continue;
        }
        const u32 kind = corners == 4 ? KIND_QUADS : KIND_TRIANGLES, words = tmdElement(kind).words;
        outline.stream.insert(outline.stream.end(), {kind, 0, 1 << 16 | words});
        std::vector<u16> offsets;
        for (const u16 index : indices) {
            const SVECTOR& place = mesh.vertices[index];
            const MapPixel at = room.pixel({static_cast<float>(place.vx), static_cast<float>(place.vz)});
            const auto units = [](float pixels) {
                return static_cast<s16>(std::lround(std::round(pixels) * UNITS_PER_PIXEL));
            };
            offsets.push_back(static_cast<u16>(outline.vertices.size() * sizeof(SVECTOR)));
            outline.vertices.push_back({units(at.x), units(-at.y), 0, 0});
        }
        offsets.resize(4);
        outline.stream.insert(outline.stream.end(), {offsets[0] | u32{offsets[1]} << 16,
                                                     offsets[2] | u32{offsets[3]} << 16, WHITE});
    }
}

/// "EastElevatorHall" is the east elevator hall, "HelicopterLandingPad" the landing pad.
bool _isNameOf(std::string_view area, std::string_view modelName) {
    std::string name;
    std::ranges::copy_if(area, std::back_inserter(name), [](char letter) { return letter != ' '; });
    const auto isSame = [](char a, char b) { return std::tolower(a) == std::tolower(b); };
    return name.size() <= modelName.size() &&
           std::ranges::equal(name, modelName.substr(modelName.size() - name.size()), isSame);
}

/// By the name in the model's key: "Hallway" of "model/meridane_stage/_gMeridaneStageHallwayMapModelVerts".
Outline _outlineOf(std::string_view name) {
    Outline outline;
    for (const MapRoom& room : mapRooms()) {
        if (room.stage == STAGE_MERIDANE && _isNameOf(mapAreaName(room.stage, room.area), name)) {
            _addFloor(outline, room);
        }
    }
    outline.vertices.resize(std::max<size_t>(outline.vertices.size(), 1));
    outline.stream.insert(outline.stream.end(), {TMD_STREAM_GROUP_END, TMD_STREAM_END});
    return outline;
}

ArrayMaker _findOutline(std::string_view key) {
    constexpr std::string_view BEFORE = "model/meridane_stage/_gMeridaneStage", AFTER = "MapModel";
    const size_t after = key.find(AFTER);
    if (!key.starts_with(BEFORE) || after == key.npos) {
        return nullptr;
    }
    const std::string name(key.substr(BEFORE.size(), after - BEFORE.size()));
    const std::string_view array = key.substr(after + AFTER.size());
    if (array == "Verts") {
        return [name] { return bytesOf(_outlineOf(name).vertices); };
    }
    if (array == "PartVerts") {
        return
            [name] { return bytesOf(std::vector<u32>{static_cast<u32>(_outlineOf(name).vertices.size())}); };
    }
    if (array == "Stream") {
        return [name] { return bytesOf(_outlineOf(name).stream); };
    }
    return nullptr;
}
const ArrayContents _gOutlines(_findOutline);

// --- Hints, by the objective

void _addHints(DiscBuilder& discs) {
    for (const RoomPlan& room : roomPlans()) {
        for (const PlanHint& hint : room.hints) {
            const std::string text = std::string(hint.text) + "\n\\z";
            discs.addChunk({.archive = 0, .file = 20800 + hint.objective},
                           {.type = ChunkType::TEXT, .data = {text.begin(), text.end()}});
        }
    }
}
const DiscContent _gHintContent(_addHints);

} // namespace

const char* mapAreaName(u8 stage, u8 area) {
    const std::span<const char* const> names = _gNamesByStage[stage - 1];
    return area <= names.size() ? names[area - 1u] : "";
}
