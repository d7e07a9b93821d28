// Tells whether a stage, area, room state and warp entry exist, and where the game's doors lead.
#include "port/assets/location_rows.h"

#include "gameplay/areas/area_tables.h"
#include "gameplay/areas/disc_list.h"
#include "port/assets/assets.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

// The linker gathers the rows of all modules between these two.
extern "C" {
extern const CyLocationArrayExtent __start_cy_locations[];
extern const CyLocationArrayExtent __stop_cy_locations[];
}

namespace {

CY_ROW("cy_locations", CyLocationArrayExtent) = {}; // without a row there is no section

constexpr const char* _gStageNames[] = {"Meridane", "Saltreach", "Saltreach (night)", "Mine/Shelter",
                                        "Shelter/Verdance"};
static_assert(std::size(_gStageNames) == LOCATION_STAGES);

bool _isStage(u32 stage) {
    return stage >= 1 && stage <= LOCATION_STAGES;
}

const char* _stageName(u32 stage) {
    return _isStage(stage) ? _gStageNames[stage - 1] : "?";
}

// --- The game's own tables

/// Bound to the disc, but not there yet.
bool _awaitsDisc(const void* array) {
    return cyAssetBindingBytes(array) && !cyAssetIsFilled(array);
}

/// Stands for an array of which nothing is known yet: it has no size.
constexpr DirectionWarpEntry UNKNOWN_WARPS = {};

const DirectionWarpEntry* _cyLocationWarpArray(u32 stage, u32 area) {
    DirectionWarpEntry** const areas = gDirectionAreaWarpEntriesByStage[stage - 1];
    return !areas || _awaitsDisc(areas) ? &UNKNOWN_WARPS : areas[area - 1];
}

const WorldCollisionRoomResources* _cyLocationRoomArray(u32 stage, u32 area) {
    const WorldCollisionStageResources* const resources = gWorldCollisionStageResources[stage - 1];
    return resources && resources->areaRooms ? resources->areaRooms[area - 1] : nullptr;
}

u64 _cyLocationArrayBytes(const void* array) {
    if (const u64 bytes = cyAssetBindingBytes(array)) {
        return cyAssetIsFilled(array) ? bytes : 0;
    }
    const CyLocationArrayExtent* const found =
        std::find_if(__start_cy_locations, __stop_cy_locations,
                     [array](const CyLocationArrayExtent& extent) { return extent.array == array; });
    return found != __stop_cy_locations ? found->bytes : 0;
}

/// An array has its size before its disc is in.
u64 _bytesWithBothDiscs(const void* array) {
    const u64 bytes = cyAssetBindingBytes(array);
    return bytes ? bytes : _cyLocationArrayBytes(array);
}

constexpr CyLocationTables _tables(u64 (*arrayBytes)(const void*)) {
    return {
        .areaCounts = {20, 38, 38, 49, 33},
        .debugAreas = {21, 0, 0, 0, 0},
        .warpArray = _cyLocationWarpArray,
        .roomArray = _cyLocationRoomArray,
        .arrayBytes = arrayBytes,
    };
}
constexpr CyLocationTables sGameTables = _tables(_cyLocationArrayBytes);
constexpr CyLocationTables _gTablesOfBothDiscs = _tables(_bytesWithBothDiscs);

// --- The check

s32 _check(const CyLocationTables& tables, u32 stage, u32 area, u32 roomState, u32 warp,
           CyLocationReport& found) {
    if (!_isStage(stage)) {
        return LOCATION_NO_STAGE;
    }
    found.areas = tables.areaCounts[stage - 1];
    if (area == 0) {
        return LOCATION_NO_AREA;
    }
    if (area == tables.debugAreas[stage - 1]) {
        return LOCATION_DEBUG_ROOM;
    }
    if (area > found.areas) {
        return LOCATION_NO_AREA;
    }
    const DirectionWarpEntry* const warps = tables.warpArray(stage, area);
    if (!warps) {
        return LOCATION_UNUSED_AREA;
    }
    const WorldCollisionRoomResources* const rooms = tables.roomArray(stage, area);
    found.warps = static_cast<u32>(tables.arrayBytes(warps) / sizeof *warps);
    found.roomStates = rooms ? static_cast<u32>(tables.arrayBytes(rooms) / sizeof *rooms) : 1;
    if (!found.warps || !found.roomStates) {
        return LOCATION_SIZE_UNKNOWN;
    }
    if (roomState < 1 || roomState > found.roomStates) {
        return LOCATION_NO_ROOM_STATE;
    }
    return warp < 1 || warp > found.warps ? LOCATION_NO_WARP : LOCATION_VALID;
}

// --- The audit

struct Audit {
    const CyLocationTables& tables;
    s32 warpTriggers = 0;
    s32 problems = 0;
};

struct Room {
    u32 stage, area, roomState;
    u32 warps; // of its area
};

void _auditWarp(Audit& audit, const Room& room, s32 number, const WorldCollisionTrigger& trigger) {
    audit.warpTriggers++;
    const u32 departure = trigger.parameter1 >> 4;
    if (departure < 1 || departure > room.warps) {
        std::fprintf(stderr,
                     "[location-audit] stage %u area %u room %u trigger %d: departure endpoint %u, area has "
                     "1-%u\n",
                     room.stage, room.area, room.roomState, number, departure, room.warps);
        audit.problems++;
    }
    const u32 area = trigger.parameter0;
    const u32 arrival = trigger.parameter1 & 15;
    CyLocationReport report;
    if (cyLocationCheck(&audit.tables, room.stage, area, 1, arrival, &report) > LOCATION_DEBUG_ROOM) {
        char reason[256];
        cyLocationDescribe(&report, room.stage, area, 1, arrival, reason, sizeof reason);
        std::fprintf(stderr, "[location-audit] stage %u area %u room %u trigger %d leads to %s\n", room.stage,
                     room.area, room.roomState, number, reason);
        audit.problems++;
    }
}

void _auditRoom(Audit& audit, const Room& room, const WorldCollisionTrigger* triggers) {
    const DiscList<const WorldCollisionTrigger> list = discList(triggers);
    for (const WorldCollisionTrigger& trigger : list) {
        if ((trigger.control & 0xFF) == WORLD_COLLISION_ACTION_WARP) {
            _auditWarp(audit, room, static_cast<s32>(&trigger - list.first), trigger);
        }
    }
}

void _auditArea(Audit& audit, u32 stage, u32 area) {
    CyLocationReport report;
    const s32 status = cyLocationCheck(&audit.tables, stage, area, 1, 1, &report);
    if (status == LOCATION_UNUSED_AREA) {
        return;
    }
    if (status != LOCATION_VALID) {
        char reason[256];
        cyLocationDescribe(&report, stage, area, 1, 1, reason, sizeof reason);
        std::fprintf(stderr, "[location-audit] %s\n", reason);
        audit.problems++;
        return;
    }
    std::fprintf(stderr, "[location-table] stage %u area %u rooms %u warps %u\n", stage, area,
                 report.roomStates, report.warps);
    const WorldCollisionRoomResources* const rooms = audit.tables.roomArray(stage, area);
    for (u32 i = 0; rooms && i < report.roomStates; i++) {
        _auditRoom(audit, {stage, area, i + 1, report.warps}, rooms[i].actionTriggers);
    }
}

} // namespace

const CyLocationTables* cyLocationGameTables() {
    return &sGameTables;
}

s32 cyLocationCheck(const CyLocationTables* tables, u32 stage, u32 area, u32 roomState, u32 warp,
                    CyLocationReport* report) {
    CyLocationReport found = {};
    found.status = _check(*tables, stage, area, roomState, warp, found);
    if (report) {
        *report = found;
    }
    return found.status;
}

bool cyLocationIsKnown(u32 stage, u32 area, u32 roomState, u32 warp, CyLocationReport* report) {
    s32 status = cyLocationCheck(&sGameTables, stage, area, roomState, warp, report);
    if (status == LOCATION_SIZE_UNKNOWN) {
        status = cyLocationCheck(&_gTablesOfBothDiscs, stage, area, roomState, warp, report);
    }
    return status == LOCATION_VALID || status == LOCATION_DEBUG_ROOM || status == LOCATION_SIZE_UNKNOWN;
}

s32 cyLocationDescribe(const CyLocationReport* report, u32 stage, u32 area, u32 roomState, u32 warp,
                       char* buffer, size_t size) {
    const char* const name = _stageName(stage);
    switch (report->status) {
    case LOCATION_VALID:
        return std::snprintf(buffer, size, "stage %u (%s) area %u room %u warp %u is valid", stage, name,
                             area, roomState, warp);
    case LOCATION_DEBUG_ROOM:
        return std::snprintf(buffer, size,
                             "stage %u (%s) area %u is the debug room; it has no warp or room tables", stage,
                             name, area);
    case LOCATION_NO_STAGE:
        return std::snprintf(buffer, size, "stage %u does not exist (stages are 1-%d)", stage,
                             LOCATION_STAGES);
    case LOCATION_NO_AREA:
        return std::snprintf(buffer, size, "stage %u (%s) has areas 1-%u; area %u does not exist", stage,
                             name, report->areas, area);
    case LOCATION_UNUSED_AREA:
        return std::snprintf(buffer, size,
                             "stage %u (%s) area %u is unused: the game has no warp table for it", stage,
                             name, area);
    case LOCATION_SIZE_UNKNOWN:
        return std::snprintf(buffer, size,
                             "stage %u (%s) area %u: the size of its warp or room table is unknown to the "
                             "port (or the disc holding it is not loaded)",
                             stage, name, area);
    case LOCATION_NO_ROOM_STATE:
        return std::snprintf(buffer, size,
                             "stage %u (%s) area %u has room states 1-%u; room state %u is out of range",
                             stage, name, area, report->roomStates, roomState);
    case LOCATION_NO_WARP:
        return std::snprintf(buffer, size,
                             "stage %u (%s) area %u has warp entries 1-%u; warp %u is out of range", stage,
                             name, area, report->warps, warp);
    default:
        return std::snprintf(buffer, size, "unknown location status %d", report->status);
    }
}

s32 cyLocationAcceptDev(const char* source, s32 stage, s32 area, s32 roomState, s32 warp) {
    const u32 place[] = {static_cast<u32>(stage), static_cast<u32>(area), static_cast<u32>(roomState),
                         static_cast<u32>(warp)};
    CyLocationReport report;
    if (cyLocationIsKnown(place[0], place[1], place[2], place[3], &report)) {
        return 1;
    }
    char reason[256];
    cyLocationDescribe(&report, place[0], place[1], place[2], place[3], reason, sizeof reason);
    std::fprintf(stderr, "[location] %s rejected: %s\n", source, reason);
    return 0;
}

s32 cyLocationAudit(const CyLocationTables& tables) {
    Audit audit = {.tables = tables};
    for (u32 stage = 1; stage <= LOCATION_STAGES; stage++) {
        for (u32 area = 1; area <= tables.areaCounts[stage - 1]; area++) {
            _auditArea(audit, stage, area);
        }
    }
    std::fprintf(stderr, "[location-audit] %d warp triggers checked, %d problems\n", audit.warpTriggers,
                 audit.problems);
    return audit.problems;
}

s32 cyLocationAuditTriggers() {
    return cyLocationAudit(sGameTables);
}
