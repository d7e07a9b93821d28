// Sucklers as they are fought in the rooms that place them: she shoots until none is left, and walks on.
#include "actors/actors.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/tour/player_fixture.h"

#include <algorithm>
#include <string>

namespace {

struct Place {
    const char* name;
    const char* start; // stage, area, view, room state, warp, variant
    TaskDesc* creature;
    s32 count;
};

class SucklersPlayed : public PlayerTest, public testing::WithParamInterface<Place> {};

TEST_P(SucklersPlayed, AreFoughtToTheLast) {
    const auto& [name, start, creature, count] = GetParam();
    startProgramWithBothDiscs();
    newGame(start);
    const auto isOne = [creature](const Enemy* enemy) { return enemy->task->callback == creature->callback; };
    ASSERT_EQ(std::ranges::count_if(enemies(), isOne), count);
    gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    EXPECT_TRUE(shootAll());
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "the victory is told";
    EXPECT_TRUE(enemies().empty());
}

INSTANTIATE_TEST_SUITE_P(
    Rooms, SucklersPlayed,
    testing::Values(Place{"Cafeteria", "1,4,2,4,1,5", &gActor101200BoneSucklerTaskDesc, 5},
                    Place{"Observatory", "1,10,1,1,2,14", &gActor04000BloodSucklerTaskDesc, 2},
                    Place{"ForkedRoad", "1,9,1,1,1,15", &gActor01500MindSucklerTaskDesc, 2},
                    Place{"Mesa", "4,1,2,1,1,3", &gActor01500MindSucklerTaskDesc, 4}),
    [](const auto& place) { return std::string(place.param.name); });

} // namespace
