// Sucklerceph, skull stalker and slouches as they are fought in the rooms that place them.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/tour/player_fixture.h"

#include <algorithm>
#include <string>

namespace {

// Plays two rooms from their start strings with both discs, shoots whatever each one places, and
// presses on until the heroine may walk again. A room passes when the number of creatures matched
// at the start, and neither an enemy nor a battle reference is left at the end.
struct Place {
    const char* name;
    const char* start; // stage, area, view, room state, warp, variant
    s32 crossing[2];
    size_t creatures;
};

class CrawlersPlayed : public PlayerTest, public testing::WithParamInterface<Place> {};

TEST_P(CrawlersPlayed, AreShotAndGone) {
    const auto& [name, start, middle, count] = GetParam();
    startProgramWithBothDiscs();
    newGame(start);
    std::copy_n(middle, 2, crossing);
    ASSERT_EQ(enemies().size(), count);
    // She must outlast the whole fight: 999 of both keeps the hits she takes from ending it.
    gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    EXPECT_TRUE(shootAll());
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "the victory is told";
    EXPECT_TRUE(enemies().empty());
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
}

INSTANTIATE_TEST_SUITE_P(Rooms, CrawlersPlayed,
                         testing::Values(Place{"ForkedRoad", "1,9,1,1,1,21", {0, 0}, 2},
                                         Place{"NorthWalkway", "4,30,5,1,2,3", {2050, 0}, 2}),
                         [](const auto& place) { return std::string(place.param.name); });

} // namespace
