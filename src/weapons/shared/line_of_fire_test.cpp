#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/player_actor.h"

#include <cstdlib>

namespace {

class LineOfFire : public AimTest {};

TEST_F(LineOfFire, StaysAtTheWeaponWhileSheFeelsForTheFloor) {
    constexpr s32 HALF_HER_FALL = 64;
    start(8);
    aim();
    gGameSession->padHeld = PAD_R1;
    for (s32 i = 0; i < 20; i++) {
        step();
        // What is drawn has been composed since the collisions, with her feet on the floor.
        const s32 height = playerActorRoot(actor().equipmentTasks[1]).workm.t[1];
        EXPECT_LE(std::abs(actor().weaponCollisionCoord.workm.t[1] - height), HALF_HER_FALL)
            << "frame " << i;
    }
}

} // namespace
