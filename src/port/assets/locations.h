// Whether the game's tables know a location.
#pragma once

#include "vantic/types.h"

#include <cstddef>

struct DirectionWarpEntry;
struct WorldCollisionRoomResources;

constexpr s32 LOCATION_STAGES = 5;

enum CyLocationStatus : s32 {
    LOCATION_VALID = 0,
    LOCATION_DEBUG_ROOM = 1,
    LOCATION_NO_STAGE = 2,
    LOCATION_NO_AREA = 3,
    LOCATION_UNUSED_AREA = 4,
    LOCATION_SIZE_UNKNOWN = 5, // also while the other disc holds the area
    LOCATION_NO_ROOM_STATE = 6,
    LOCATION_NO_WARP = 7,
};

/// How much the game has of everything. Arrays are null where it has none.
struct CyLocationTables {
    u32 areaCounts[LOCATION_STAGES];
    u32 debugAreas[LOCATION_STAGES]; // 0 for none
    const DirectionWarpEntry* (*warpArray)(u32 stage, u32 area);
    const WorldCollisionRoomResources* (*roomArray)(u32 stage, u32 area);
    u64 (*arrayBytes)(const void* array); // 0 when unknown
};

struct CyLocationReport {
    s32 status;
    u32 areas;
    u32 roomStates;
    u32 warps;
};

/// Tells the size of an array that the program carries itself; see location_rows.h.
struct CyLocationArrayExtent {
    const void* array;
    u64 bytes;
};

const CyLocationTables* cyLocationGameTables();
/// `report` may be null.
s32 cyLocationCheck(const CyLocationTables* tables, u32 stage, u32 area, u32 roomState, u32 warp,
                    CyLocationReport* report);
/// Whether the game may go there; `report` may be null. A place whose tables have no known size counts: the
/// other disc may hold them.
bool cyLocationIsKnown(u32 stage, u32 area, u32 roomState, u32 warp, CyLocationReport* report);
/// Gives the length of the whole text.
s32 cyLocationDescribe(const CyLocationReport* report, u32 stage, u32 area, u32 roomState, u32 warp,
                       char* buffer, size_t size);
/// 1 when a location that a developer asked for is known; else 0 after a message that names `source`.
s32 cyLocationAcceptDev(const char* source, s32 stage, s32 area, s32 roomState, s32 warp);
/// Tests where every door leads; gives the number of problems.
s32 cyLocationAudit(const CyLocationTables& tables);
s32 cyLocationAuditTriggers();
