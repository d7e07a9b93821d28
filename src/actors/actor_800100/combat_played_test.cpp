// Darro among the rats of the city's hallway. The heroine only looks on.
#include "actors/actor_800100/actor_800100.h"
#include "gameplay/heroine/companion_fixture.h"
#include "main/memory/place_in.h"
#include "stages/meridane/meridane_areas.h"
#include "tour/player_fixture.h"

namespace {

using namespace actor_800100;

class DarroAmongRats : public PlayerTest {
protected:
    void fight() {
        // Mostly he takes half a minute, but now and then a rat keeps out of his aim.
        constexpr s32 FIVE_MINUTES = 9000;
        enter(placeIn(STAGE_MERIDANE, area::MeridaneHallway, {.view = 2, .warp = 2}));
        gPlayerStatus.hp = gPlayerStatus.hpMax = 900; // she is bitten, too
        EXPECT_FALSE(enemies().empty());
        EXPECT_TRUE(holdUntil(
            0, [] { return enemies().empty(); }, FIVE_MINUTES));
        // She reads what it brought.
        EXPECT_TRUE(pressUntil(PAD_CROSS, [] {
            return TestCompanion::actor().state < DARRO_RAISE_WEAPON && mayWalk();
        })) << "he doesn't lower his weapon";
    }
};

TEST_F(DarroAmongRats, KillsThemWithEachWeapon) {
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneSquare, {.variant = 2}));
    TestCompanion::join();
    for (s8 variant = 1; variant < COMPANION_SOLDIER_VARIANTS; variant++) {
        SCOPED_TRACE(s32{variant});
        gMcSaveData[0].state.companionVariant = variant;
        fight();
    }
}

} // namespace
