// Darro on the mesa once its scenes are over: wherever the heroine goes, he comes after her, round the car.
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/player_actor.h"
#include "rooms/mine_mesa/mesa_fixture.h"

namespace {

class DarroOnTheMesa : public MesaTest {
protected:
    static s32 distance() {
        return companionGetPlayerPlanarDistance(&playerActorRoot(TestCompanion::task()));
    }
};

} // namespace

TEST_F(DarroOnTheMesa, ComesAfterHer) {
    arriveLater();
    EXPECT_LT(distance(), 1200) << "he arrives with her";
    for (const auto& [x, z] : {std::pair{9500, 1700}, {2500, 1700}, {7000, 2600}}) {
        EXPECT_TRUE(goTo(x, z));
        EXPECT_GT(distance(), 1600);
        EXPECT_TRUE(holdUntil(
            0, [] { return distance() < 840; }, 3000));
    }
}
