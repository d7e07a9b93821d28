#include "port/assets/locations.h"
#include "stages/shelter/shelter_areas.h"

#include "gameplay/areas/area_tables.h"

#include <gtest/gtest.h>

namespace {

// Stage 1 has two ways in and two room states in area 1, nothing in area 2, and area 3 on the other disc.
constexpr DirectionWarpEntry WARPS[2] = {};
constexpr DirectionWarpEntry WARPS_ELSEWHERE[1] = {};
WorldCollisionTrigger _gTriggers[3];
const WorldCollisionRoomResources _gRooms[2] = {{.actionTriggers = _gTriggers}, {}};

constexpr CyLocationTables TABLES = {
    .areaCounts = {3},
    .debugAreas = {4},
    .warpArray = [](u32, u32 area) { return area == 1   ? WARPS
                                            : area == 3 ? WARPS_ELSEWHERE
                                                        : nullptr; },
    .roomArray = [](u32, u32 area) { return area == 1 ? _gRooms : nullptr; },
    .arrayBytes = [](const void* array) -> u64 {
        return array == WARPS ? sizeof WARPS : array == _gRooms ? sizeof _gRooms : 0;
    },
};

TEST(LocationTables, EveryPlaceIsKnownOrRefusedWithItsReason) {
    struct Case {
        u32 stage, area, roomState, warp;
        const char* text;
    };
    for (const Case& test : {
             Case{1, 1, 2, 2, "stage 1 (Meridane) area 1 room 2 warp 2 is valid"},
             Case{1, 4, 9, 9, "stage 1 (Meridane) area 4 is the debug room; it has no warp or room tables"},
             Case{0, 1, 1, 1, "stage 0 does not exist (stages are 1-5)"},
             Case{6, 1, 1, 1, "stage 6 does not exist (stages are 1-5)"},
             Case{1, 0, 1, 1, "stage 1 (Meridane) has areas 1-3; area 0 does not exist"},
             Case{1, 5, 1, 1, "stage 1 (Meridane) has areas 1-3; area 5 does not exist"},
             Case{1, 2, 1, 1, "stage 1 (Meridane) area 2 is unused: the game has no warp table for it"},
             Case{1, 3, 1, 1,
                  "stage 1 (Meridane) area 3: the size of its warp or room table is unknown to the port (or "
                  "the disc holding it is not loaded)"},
             Case{1, 1, 0, 1, "stage 1 (Meridane) area 1 has room states 1-2; room state 0 is out of range"},
             Case{1, 1, 1, 3, "stage 1 (Meridane) area 1 has warp entries 1-2; warp 3 is out of range"},
         }) {
        CyLocationReport report;
        char text[256];
        cyLocationCheck(&TABLES, test.stage, test.area, test.roomState, test.warp, &report);
        cyLocationDescribe(&report, test.stage, test.area, test.roomState, test.warp, text, sizeof text);
        EXPECT_STREQ(text, test.text);
    }
}

TEST(LocationTables, TheGamesDebugRoomNeedsNoTables) {
    EXPECT_TRUE(cyLocationAcceptDev("A test", 1, 21, 0, 0));
    EXPECT_FALSE(cyLocationAcceptDev("A test", 2, 39, 1, 1));
}

TEST(LocationTables, TheProgramsOwnTablesNeedNoDisc) {
    EXPECT_TRUE(cyLocationAcceptDev("A test", STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway, 1, 2));
    EXPECT_FALSE(cyLocationAcceptDev("A test", STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway, 1, 3));
    EXPECT_TRUE(cyLocationAcceptDev("A test", STAGE_SHELTER, area::ShelterB1ElevatorHall, 1, 1))
        << "its ways in are the disc's";
}

TEST(LocationTables, TheAuditFindsDoorsThatLeadNowhere) {
    _gTriggers[0] = {.control = 0, .parameter0 = 1, .parameter1 = 0x12}; // to warp 2
    _gTriggers[1] = {.control = 4, .parameter0 = 99};                    // no warp
    _gTriggers[2] = {.control = 0, .parameter0 = 2, .parameter1 = 0x31, .flags = 0x80};
    testing::internal::CaptureStderr();
    EXPECT_EQ(cyLocationAudit(TABLES), 3);
    const std::string text = testing::internal::GetCapturedStderr();
    for (const char* line : {
             "[location-table] stage 1 area 1 rooms 2 warps 2\n",
             "[location-audit] stage 1 area 1 room 1 trigger 2: departure endpoint 3, area has 1-2\n",
             "trigger 2 leads to stage 1 (Meridane) area 2 is unused",
             "[location-audit] stage 1 (Meridane) area 3: the size",
             "[location-audit] 2 warp triggers checked, 3 problems\n",
         }) {
        EXPECT_NE(text.find(line), std::string::npos) << line << "is missing in\n" << text;
    }
}

} // namespace
