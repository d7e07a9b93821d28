// The ivory stalker where it lives: between the walls of the mine's secret passage, and under its ceiling.
#include "actors/actor_405800/actor_405800.h"
#include "gameplay/items/item_ids.h"
#include "tour/fighter_fixture.h"

namespace {

using namespace actor_405800;

class IvoryStalkerPlayed : public Fighter {
protected:
    static const Task* task() { return sceneFindPlacedActor(0); }
    static Work& ivory() { return workOf<Work>(task()); }
};

} // namespace

TEST_F(IvoryStalkerPlayed, HuntsHerThroughItsPassage) {
    constexpr s32 CEILING = -2500, WEST = -100, SOUTH = 1900, BEND_EAST = 3150, BEND_NORTH = 4950;
    startProgramWithBothDiscs();
    beginGame(placeIn(STAGE_SHELTER, area::MineSecretPassage, {.view = 2})); // by the cavern's door
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_FALSE(sceneIsBattleActive());
    EXPECT_TRUE(holdUntil(PAD_UP | PAD_CIRCLE, [] { return sceneIsBattleActive() != 0; }));
    EXPECT_TRUE(holdUntil(
        0, [] { return ivory().isOnCeiling; }, 200));
    EXPECT_EQ(rootOf(task()).coord.t[1], CEILING);

    s32 nearest = 10000, lost = 0;
    for (s32 frame = 0; frame != 1500; frame++) {
        hold(0);
        lost += gPlayerStatus.hpMax - gPlayerStatus.hp;
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        const s32(&at)[3] = rootOf(task()).coord.t;
        ASSERT_TRUE(at[0] > WEST && at[2] > SOUTH && (at[0] < BEND_EAST || at[2] < BEND_NORTH))
            << at[0] << ", " << at[2] << " in frame " << frame;
        nearest = std::min(nearest, ivory().distance);
    }
    EXPECT_LT(nearest, 1500);
    EXPECT_GE(lost, 60) << "it does hurt";
}

/// With what the saved game gives her. She runs past below it, rests where it doesn't follow, and comes back.
TEST_F(IvoryStalkerPlayed, CanBeBeaten) {
    constexpr Post FROM_LAMP[] = {{16800, 3400}, {13800, 3400}, {10800, 3400}, {7800, 3400},
                                  {4800, 3400},  {7800, 3400},  {10800, 3400}, {13800, 3400}};
    ASSERT_TRUE(continueGame("the mine's secret passage"));
    hold(0, 60); // she has something to say first
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_TRUE(holdUntil(PAD_UP | PAD_CIRCLE, [] { return sceneIsBattleActive() != 0; }));
    for (const auto& [x, z] : {Post{1500, 4200}, {3500, 3300}, {16500, 3400}}) {
        EXPECT_TRUE(goTo(x, z)) << x << ", " << z;
    }
    posts = FROM_LAMP;
    keepsAway = 2600;
    listens = true;
    worstBlow = 65; // two of its blows
    medicines = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_2};
    EXPECT_TRUE(winsFight()) << gPlayerStatus.hp << " hit points left, " << medicines.size() << " medicines";
}
