// Darro on the mesa once its scenes are over: wherever the heroine goes, he comes after her, round the car.
#include "actors/actor_800100/actor_800100.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "main/memory/gameflags.h"

namespace {

constexpr s32 FLAG_BATTLE_BEGUN = 113, FLAG_ARRIVAL_SEEN = 144, FLAG_FIRST_CHASER_DEAD = 205;

class DarroOnTheMesa : public PlayerTest {
protected:
    static s32 distance() {
        return companionGetPlayerPlanarDistance(&playerActorRoot(TestCompanion::task()));
    }
};

} // namespace

TEST_F(DarroOnTheMesa, ComesAfterHer) {
    startProgramWithBothDiscs();
    newGame("4,9,7,1,4,1");
    for (const s32 flag : {FLAG_BATTLE_BEGUN, FLAG_ARRIVAL_SEEN, FLAG_FIRST_CHASER_DEAD}) {
        gameFlagSetNibble(flag, 1);
    }
    TestCompanion::join();
    enter({.view = 2, .roomState = 1, .area = 1, .stage = 4, .warp = 1, .variant = 1});
    EXPECT_TRUE(holdUntil(0, mayWalk));
    EXPECT_LT(distance(), 1200) << "he arrives with her";
    for (const auto& [x, z] : {std::pair{9500, 1700}, {2500, 1700}, {7000, 2600}}) {
        EXPECT_TRUE(goTo(x, z));
        EXPECT_GT(distance(), 1600);
        EXPECT_TRUE(holdUntil(
            0, [] { return distance() < 840; }, 3000));
    }
}
