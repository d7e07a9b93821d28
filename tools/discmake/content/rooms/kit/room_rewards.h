// What won battles bring: the stages' lists, gathered from the plans of their rooms, and a row for plans.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

#include <span>

/// The most that a usual fight brings from the mine on, in hard games too.
inline PlanReward richReward(u8 variant) {
    return {.variant = variant,
            .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_556_RIFLE_ROUND},
            .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
            .isForHardGames = true};
}

RoomTables rewardTables(std::span<const RoomPlan> rooms);
