// The sixth basement's corridor as it is played: Yrel bars it until the mossback is dead.
#include "gameplay/items/item_ids.h"
#include "main/memory/story_flags.h"
#include "rooms/shelter_b6_corridor/machine_breaker_fixture.h"
#include "stages/verdance/verdance_areas.h"

namespace {

constexpr Post ALONG[] = {{1200, 900}, {6000, 900}, {6000, -900}, {1200, -900}};

class B6Corridor : public MachineBreaker {
protected:
    static Task* placed(s32 number) { return sceneFindPlacedActor(number); }
};

constexpr s32 MOSSBACK = 1, YREL = 2, MACHINES = 3;

// She tries to pass on three tracks, the middle and 1200 to either side, so that no gap beside
// Yrel goes unnoticed.
TEST_F(B6Corridor, YrelThrowsHerBackFromAnySide) {
    ASSERT_TRUE(continueGame("the sixth basement"));
    // The mossback goes first, so that its blows don't blur the comparison of hit points at the
    // end.
    enemyDestroy(enemyOf(placed(MOSSBACK)), placed(MOSSBACK));
    const s16 hp = gPlayerStatus.hp;
    for (const s32 z : {0, 1200, -1200}) {
        SCOPED_TRACE(z);
        ASSERT_TRUE(goTo(9000, z));
        EXPECT_FALSE(goTo(11300, z));
        // Her place counts once she is back in normal mode; read sooner, it could catch her while
        // she is still being thrown.
        ASSERT_TRUE(holdUntil(0, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }));
        press(PAD_CIRCLE); // she lowers her weapon
        EXPECT_LT(place()[0], 10400);
    }
    EXPECT_EQ(gPlayerStatus.hp, hp);
}

/// With all machines standing, and with none.
class B6CorridorWon : public B6Corridor, public testing::WithParamInterface<bool> {};

TEST_P(B6CorridorWon, LeadsOnOnceTheMossbackIsDead) {
    const bool breaksMachines = GetParam();
    ASSERT_TRUE(continueGame("the sixth basement"));
    posts = ALONG;
    medicines = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3};
    const s16 mp = gPlayerStatus.mp;
    // Without breaking, the first half already makes this true, so breakMachines isn't called and
    // the machines go into the fight whole.
    ASSERT_TRUE(!breaksMachines || breakMachines(GAME_FLAG_B6_CORRIDOR_YREL_PART_0_DOWN, MACHINES));
    EXPECT_TRUE(winsFight()) << gPlayerStatus.hp << " hit points left, " << medicines.size() << " medicines, "
                             << enemies().size() << " left, frame " << framesPlayed;
    EXPECT_LT(gPlayerStatus.mp, mp);
    // The bool compares as 0 or 1 with the nibble: with breaking each flag has to be 1, and
    // without it 0, so a machine that falls by the way during the fight fails the test too.
    for (s32 machine = 0; machine != MACHINES; machine++) {
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B6_CORRIDOR_YREL_PART_0_DOWN + machine), breaksMachines);
    }
    // Yrel has to be gone before the walk, because it leads to 11300, the very point that she
    // keeps her from while she stands there.
    ASSERT_TRUE(goOnUntil([] { return mayWalk() && !placed(YREL); }));
    ASSERT_TRUE(goTo(11300, 0));
    ASSERT_TRUE(turnTo(1024));
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return isAt(area::ShelterB6TrainingRoom); }));
}
INSTANTIATE_TEST_SUITE_P(WithMachinesAndWithout, B6CorridorWon, testing::Bool());

} // namespace
