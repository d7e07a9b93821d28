// The map shows where creatures are. A story that moves them marks rooms that it doesn't play.
#pragma once

#include "gameplay/areas/area.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/stage_records.h"

#include <gtest/gtest.h>

/// Nobody is looked for in vain. Gives how many rooms are marked.
inline s32 expectCreaturesWhereMarked(u8 stage) {
    constexpr u8 AREAS = 64; // of a map
    s32 marked = 0;
    for (u8 area = 1; area <= AREAS; area++) {
        const AreaRecord* const record = stageAreaRecord(stage, area);
        if (record && record->savedState && record->savedState->spawnFlags & AREA_SPAWN_MAP_MARK) {
            marked++;
            const u32 number = static_cast<u32>(record->savedState->variant);
            const AreaVariant* const variant = discElement(record->variants, number);
            EXPECT_TRUE(variant && variant->placements) << "variant " << number << " of area " << +area;
        }
    }
    return marked;
}
