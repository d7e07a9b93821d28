// Who lives elsewhere in a stage once the story has gone on, for areaApplySavedUpdates():
//
//     constexpr auto _gMorning = areaChanges(STAGE_SALTREACH_NIGHT, {{area::SaltreachGarage, 3},
//                                                                    {area::SaltreachCellar, 3, MARKS_MAP}});
#pragma once

#include "gameplay/areas/area.h"

struct AreaChange {
    u8 area, variant;
    u8 policy = 0; // MARKS_MAP and its like
};

template <size_t ROWS> struct AreaChanges {
    AreaApplyRec rows[ROWS + 1];

    constexpr operator const AreaApplyRec*() const { return rows; }
};
template <size_t ROWS> constexpr AreaChanges<ROWS> areaChanges(u8 stage, const AreaChange (&changes)[ROWS]) {
    AreaChanges<ROWS> list = {};
    for (size_t i = 0; i != ROWS; i++) {
        list.rows[i] = {stage, changes[i].area, changes[i].variant, changes[i].policy};
    }
    list.rows[ROWS] = {.stage = 255};
    return list;
}
