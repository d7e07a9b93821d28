// Who stands in a room, by the variant that the story has chosen for it:
//
//     auto _gMoths = placements({{.entryId = 7, .x = 1200, .z = -300}, {.entryId = 7, .x = 1900}});
//     auto _gMothFiles = resources({{.entryId = 7, .fileNumber = 7, .taskTable = MOTH}});
//
//     ROOM_VARIANTS(gSaltreachCellarAreaVariants, {3, _gMoths, _gMothFiles}, {11, _gRats, _gRatFiles});
//
// Nobody is there in the others. Where a scene or the story names a variant in which nobody stands:
//
//     {4, gNobody, _gSceneFiles}, {5, gNobody, gNoFiles}
//
// Lists that a header names are arrays, and end with a row of their own.
#pragma once

#include "gameplay/areas/area.h"
#include "port/assets/location_rows.h"

constexpr AreaPlacement LAST_PLACEMENT = {.entryId = AREA_ENTRY_END};
constexpr AreaResource LAST_RESOURCE = {.entryId = AREA_ENTRY_END};

extern AreaPlacement gNobody[];
extern AreaResource gNoFiles[];

/// Rows with the one that ends them.
template <typename Row, size_t ROWS> struct AreaList {
    Row rows[ROWS + 1];

    constexpr operator Row*() { return rows; }
};
template <size_t ROWS> constexpr AreaList<AreaPlacement, ROWS> placements(const AreaPlacement (&rows)[ROWS]) {
    AreaList<AreaPlacement, ROWS> list = {};
    for (size_t i = 0; i != ROWS; i++) {
        list.rows[i] = rows[i];
    }
    list.rows[ROWS] = LAST_PLACEMENT;
    return list;
}
template <size_t ROWS> constexpr AreaList<AreaResource, ROWS> resources(const AreaResource (&rows)[ROWS]) {
    AreaList<AreaResource, ROWS> list = {};
    for (size_t i = 0; i != ROWS; i++) {
        list.rows[i] = rows[i];
    }
    list.rows[ROWS] = LAST_RESOURCE;
    return list;
}

struct NumberedVariant {
    u8 number;
    AreaVariant who;
};
template <size_t TOLD> constexpr AreaVariants numberedVariants(const NumberedVariant (&told)[TOLD]) {
    AreaVariants all = {};
    for (const NumberedVariant& variant : told) {
        all.rows[variant.number] = variant.who;
    }
    return all;
}
/// How large the table is, up to the last variant that is told.
template <size_t TOLD> constexpr size_t bytesOfVariants(const NumberedVariant (&told)[TOLD]) {
    size_t count = 0;
    for (const NumberedVariant& variant : told) {
        count = variant.number < count ? count : variant.number + size_t{1};
    }
    return count * sizeof(AreaVariant);
}

#define ROOM_VARIANTS(table, ...)                                                                            \
    AreaVariants table = numberedVariants({__VA_ARGS__});                                                    \
    CY_ROW("cy_locations", CyLocationArrayExtent) = {&(table), bytesOfVariants({__VA_ARGS__})}
/// Nobody ever comes there.
#define EMPTY_ROOM(table)                                                                                    \
    AreaVariants table = {};                                                                                 \
    CY_ROW("cy_locations", CyLocationArrayExtent) = {&(table), sizeof(AreaVariant)}
