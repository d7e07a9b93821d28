// Yrel's access tunnel as it is played: from where one sees a machine, one can hit it.
#include "gameplay/combat/combat.h"
#include "rooms/verdance_yrel_access_tunnel/machines_fixture.h"

namespace {

class YrelsAccessTunnel : public TunnelMachineBreaker {};

TEST_F(YrelsAccessTunnel, HerMachinesCostEnergyUntilTheyBreak) {
    ASSERT_TRUE(continueGame("Yrel's access tunnel"));
    const s16 mp = gPlayerStatus.mp;
    breakMachines();
    EXPECT_LT(gPlayerStatus.mp, mp);
    EXPECT_FALSE(sceneIsBattleActive());
}

} // namespace
