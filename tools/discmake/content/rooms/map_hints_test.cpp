// The map has a hint for each goal.
#include "discmake/content/rooms/room_plan.h"
#include "main/memory/objectives.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <iterator>
#include <map>

namespace {

// The three listed goals must have no hint at all, and goals past the last one aren't looked at.
constexpr s32 LAST_OBJECTIVE = 61, NO_OBJECTIVES[] = {26, 34, 57};

/// Set in rooms that aren't built yet. Their plans will tell them, and this list ends with the last room.
constexpr s32 WITHOUT_A_HINT[] = {
    OBJECTIVE_B1_POD_TUNNEL_REACHED,
    OBJECTIVE_B3_DUMPING_HOLE_REACHED,
    OBJECTIVE_B3_INCINERATOR_ESCAPED,
    OBJECTIVE_ELEVATOR_DARRO_PARTED,
    OBJECTIVE_B2_LABORATORY_QUESTIONS_ANSWERED,
    OBJECTIVE_B2_LABORATORY_DONE_WITH_TOBRIN,
    OBJECTIVE_B2_LABORATORY_DONE_WITH_DARRO,
    OBJECTIVE_TERMINAL_ROOM_DARRO_MET,
    OBJECTIVE_TERMINAL_ROOM_TOBRIN_MET,
    OBJECTIVE_OBSERVATORY_REACHED,
    OBJECTIVE_OBSERVATORY_REACHED_WITH_DARRO,
    OBJECTIVE_POWER_PLANT_2_CLEARED,
    OBJECTIVE_B6_NURSERY_REACHED,
    OBJECTIVE_B6_NURSERY_HAS_TELEPHONED,
    OBJECTIVE_B6_NURSERY_HAS_TALKED,
    OBJECTIVE_B6_GROWTH_ROOM_REACHED,
    OBJECTIVE_GARDEN_REACHED,
    OBJECTIVE_YREL_LOST,
    OBJECTIVE_TENT_REACHED,
    OBJECTIVE_POD_GANTRY_SEEN,
};

TEST(MapHints, ThereIsOneForEachGoal) {
    std::map<s32, s32> hints;
    for (const RoomPlan& room : roomPlans()) {
        for (const PlanHint& hint : room.hints) {
            // Counts over all rooms together, so two rooms with a hint for the same goal show up
            // as 2 and fail.
            hints[hint.objective]++;
        }
    }
    // Number 0 lies outside the loop below and has to have exactly one hint as well.
    EXPECT_EQ(hints[0], 1);
    for (s32 objective = 1; objective <= LAST_OBJECTIVE; objective++) {
        const bool isAwaited =
            std::ranges::count(WITHOUT_A_HINT, objective) || std::ranges::count(NO_OBJECTIVES, objective);
        // An awaited goal must have none, so the test fails as soon as a plan brings its hint,
        // until the goal is taken off the list. A goal that no plan names reads as 0.
        EXPECT_EQ(hints[objective], isAwaited ? 0 : 1) << "objective " << objective;
    }
}

} // namespace
