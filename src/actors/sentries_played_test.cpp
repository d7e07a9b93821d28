// Mad chasers, watchers and amoebas as they are met in the shelter's walkways.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "shared/kit/creature.h"
#include "tour/player_fixture.h"

#include <algorithm>

namespace {

class SentriesPlayed : public PlayerTest {
protected:
    void begin(const GameLocationKey& start) {
        startProgramWithBothDiscs();
        newGame(start);
        crossing[0] = 2050;
        crossing[1] = 0;
        gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    }
};

/// One lurks, one hangs from the ceiling, and others creep between them.
TEST_F(SentriesPlayed, MadChasersAreShotAndGone) {
    begin(placeIn(STAGE_SHELTER, area::ShelterB2NorthMaintenanceWalkway,
                  {.view = 5, .warp = 2, .variant = 11}));
    ASSERT_EQ(enemies().size(), 5u);
    crossing[1] = 4000; // close by, her shots hit a stranger's trunk, which bears them all
    inventoryGiveItem(inventoryCarriedRange(), INVENTORY_ITEM_9MM_PB, 150);
    for (Enemy* const enemy : enemies()) { // a pistol is all she has
        enemy->hp = std::min<s16>(enemy->hp, 15);
    }
    EXPECT_TRUE(shootAll());
    goTo(crossing[0], crossing[1]); // away from the doors, which a press would open
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "the victory is told";
    EXPECT_TRUE(enemies().empty());
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
}

TEST_F(SentriesPlayed, WatchersFindHerOnHerWay) {
    begin(placeIn(STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway, {.view = 2}));
    ASSERT_EQ(enemies().size(), 8u);
    EXPECT_TRUE(goTo(1000, -3946));
    goTo(2050, -2000);
    EXPECT_TRUE(holdUntil(0, [] { return gPlayerStatus.hp < 999; }));
    EXPECT_TRUE(sceneIsBattleActive());
}

} // namespace
