// The map has a hint and a star for each goal.
#include "discmake/content/rooms/kit/map_marks.h"
#include "discmake/content/rooms/kit/room_plan.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <map>
#include <string_view>

namespace {

// An objective listed here must have neither hint nor star; the test fails if one turns up.
constexpr s32 LAST_OBJECTIVE = 61, NO_OBJECTIVES[] = {26, 34, 57};

TEST(MapHints, ThereIsOneForEachGoal) {
    std::map<s32, s32> hints;
    for (const RoomPlan& room : roomPlans()) {
        for (const PlanHint& hint : room.hints) {
            // Counting instead of noting presence lets a second hint for the same goal fail the
            // test too.
            hints[hint.objective]++;
            EXPECT_LE(std::ranges::count(std::string_view(hint.text), '\n'), 1)
                << "more lines than the panel has";
        }
    }
    // Goal 0 stands for having no objective and needs its one hint as well.
    EXPECT_EQ(hints[0], 1);
    for (s32 objective = 1; objective <= LAST_OBJECTIVE; objective++) {
        const bool isUnused = std::ranges::count(NO_OBJECTIVES, objective) != 0;
        EXPECT_EQ(hints[objective], isUnused ? 0 : 1) << "objective " << objective;
        // The two sides must differ: a used objective has a star, an unused one has none.
        EXPECT_NE(std::ranges::count_if(mapMarks(),
                                        [objective](const PageMark& mark) {
                                            return mark.mark.kind == MENU_MAP_ICON_OBJECTIVE &&
                                                   mark.mark.condition == objective;
                                        }) != 0,
                  isUnused)
            << "objective " << objective;
    }
}

} // namespace
