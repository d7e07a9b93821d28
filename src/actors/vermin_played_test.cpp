// Vermin, sucklers, crawlers, mossbacks and scavengers as they are fought in the rooms that place them.
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_inventory.h"
#include "shared/kit/creature.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

#include <algorithm>
#include <string>

namespace {

// Plays out fights with creatures in the rooms that place them. A row gives a test name, the
// location to start in, a point to walk to and the number of enemies expected, and one fight
// routine runs the rows on either of two player fixtures. It counts the enemies, weakens them, has
// them shot, clears the victory message and checks that no battle is left over. A separate test at
// the end deals with creatures that hang overhead and come down only after a hit.
struct Place {
    const char* name;
    GameLocationKey start;
    s32 crossing[2];
    size_t creatures;
};

// The fixture to play with is a template parameter, so its members are dependent names and need
// the Player:: prefix in the body below.
template <typename Player> class VerminFighter : public Player, public testing::WithParamInterface<Place> {
protected:
    void shootThem();
};
template <typename Player> void VerminFighter<Player>::shootThem() {
    // The names bind by position, so they must follow the field order of Place. Here middle is the
    // row's crossing array, not a copy.
    const auto& [name, start, middle, count] = GetParam();
    Player::startProgramWithBothDiscs();
    Player::newGame(start);
    std::copy_n(middle, 2, Player::crossing);
    // A wrong count returns from this routine at once. The test bodies do nothing after calling
    // it, so nothing is shot in a room that was set up differently.
    ASSERT_EQ(Player::enemies().size(), count);
    gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    inventoryGiveItem(inventoryCarriedRange(), INVENTORY_ITEM_9MM_PB, 150);
    for (Enemy* const enemy : Player::enemies()) { // a pistol is all she has
        // This only ever lowers health: an enemy with 40 goes down to 15, one with 10 keeps its
        // 10.
        enemy->hp = std::min<s16>(enemy->hp, 15);
    }
    // A failure here doesn't stop the routine, so the later checks still report what state the
    // fight was left in.
    EXPECT_TRUE(Player::shootAll());
    Player::goTo(middle[0], middle[1]); // away from the doors, which a press would open
    EXPECT_TRUE(Player::pressUntil(PAD_CROSS, Player::mayWalk)) << "the victory is told";
    EXPECT_TRUE(Player::enemies().empty());
    // Each holder of the battle must have let go of it by now. A count above zero would mean that
    // the battle outlives its enemies.
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
}

class VerminPlayed : public VerminFighter<PlayerTest> {};
/// In a narrow one she must know where there is room.
class VerminInWalkway : public VerminFighter<Guide> {};

// GoogleTest appends this to the test's name, so each row needs a unique name of letters and
// digits without spaces.
std::string _nameOf(const testing::TestParamInfo<Place>& place) {
    return place.param.name;
}

TEST_P(VerminPlayed, AreShotAndGone) {
    shootThem();
}
TEST_P(VerminInWalkway, AreShotAndGone) {
    shootThem();
}

// Each row becomes a test of its own. The variant picks who stands in the room, so the last number
// has to change along with it: the forked road expects 4 enemies with variant 4, but 6 with
// variant 12.
INSTANTIATE_TEST_SUITE_P(
    Rooms, VerminPlayed,
    testing::Values(
        Place{"CaterpillarsAtTheForkedRoad",
              placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.variant = 4}),
              {0, 0},
              4},
        Place{"MaggotsAtTheForkedRoad",
              placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.variant = 13}),
              {0, 0},
              4},
        Place{"ScorpionsAtTheForkedRoad",
              placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.variant = 12}),
              {0, 0},
              6},
        Place{"BatsAtTheForkedRoad",
              placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.variant = 14}),
              {0, 0},
              6},
        Place{"BoneSucklersInTheCafeteria",
              placeIn(STAGE_MERIDANE, area::MeridaneCafeteria, {.view = 2, .roomState = 4, .variant = 5}),
              {0, 400},
              5},
        Place{"BloodSucklersInTheObservatory",
              placeIn(STAGE_MERIDANE, area::MeridaneObservatory, {.view = 2, .warp = 2, .variant = 14}),
              {-1200, -3900},
              2},
        Place{"MindSucklersAtTheForkedRoad",
              placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.variant = 15}),
              {0, 0},
              2},
        Place{"CrawlersAtTheForkedRoad",
              placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.variant = 21}),
              {0, 0},
              2},
        Place{"SlouchAndCreeperAtTheForkedRoad",
              placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad, {.variant = 22}),
              {0, 0},
              2},
        Place{"CreepersInTheSouthWalkway",
              placeIn(STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway, {.view = 2, .variant = 3}),
              {2050, -4000},
              4},
        Place{"MindSucklersOnTheMesa",
              placeIn(STAGE_SHELTER, area::MineMesa, {.view = 2, .variant = 3}),
              {6000, 4000},
              6},
        Place{"ScorpionsOnTheMesa",
              placeIn(STAGE_SHELTER, area::MineMesa, {.view = 2, .variant = 4}),
              {5000, 3000},
              6},
        Place{"ScorpionsAndBatsOnTheMesa",
              placeIn(STAGE_SHELTER, area::MineMesa, {.view = 2, .variant = 11}),
              {6000, 4000},
              6},
        Place{"MossbacksAtTheFountain",
              placeIn(STAGE_MERIDANE, area::MeridaneFountain, {.variant = 2}),
              {2400, -3000},
              2},
        Place{"BruteMossbacksInTheSouthWalkway",
              placeIn(STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway, {.view = 2, .variant = 2}),
              {2050, 0},
              3},
        Place{"MossbackInTheNorthWalkway",
              placeIn(STAGE_SHELTER, area::ShelterB2NorthMaintenanceWalkway,
                      {.view = 5, .warp = 2, .variant = 4}),
              {2050, 0},
              4},
        Place{"DiversInTheMainCorridor",
              placeIn(STAGE_SHELTER, area::ShelterB2MainCorridor, {.view = 2}),
              {0, -10000},
              3},
        Place{"ScavengersOnTheMesa",
              placeIn(STAGE_SHELTER, area::MineMesa, {.view = 2, .variant = 2}),
              {6000, 4000},
              4}),
    _nameOf);
// The same room, view and warp as the mossback's row above, with variant 3 in place of 4. The
// prefix can be used again because it belongs to another suite.
INSTANTIATE_TEST_SUITE_P(Rooms, VerminInWalkway,
                         testing::Values(Place{"SlouchesInTheNorthWalkway",
                                               placeIn(STAGE_SHELTER, area::ShelterB2NorthMaintenanceWalkway,
                                                       {.view = 5, .warp = 2, .variant = 3}),
                                               {2050, 0},
                                               5}),
                         _nameOf);

class HangingCaterpillars : public PlayerTest {};

/// Without a leader they wait until they are struck. Right below them she can't aim so high.
TEST_F(HangingCaterpillars, AreShotDown) {
    // Counted from 0, so this is the fourth of the five.
    constexpr size_t THIRD = 3;
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway, {.view = 2, .variant = 11}));
    ASSERT_EQ(enemies().size(), 5);
    Enemy* const hanging = enemies()[THIRD];
    // A reference, so that the checks below read the current height. Up is negative: less than
    // -1000 is high overhead, and near 0 is the floor.
    const s32& height = rootOf(hanging->task).coord.t[1];
    // 900 also marks it as not yet struck: the firing loop runs until the value changes.
    hanging->hp = 900;
    EXPECT_TRUE(goTo(2050, -4000));
    EXPECT_TRUE(goTo(2050, -3200));
    EXPECT_LT(height, -1000);
    // Each press may move the aim to another creature, so it is tapped up to six times until the
    // chosen one is the target. If it never is, the check for lost health below fails.
    for (s32 i = 0; i != 6 && actor().targetNode != &hanging->node; i++) {
        hold(PAD_SQUARE, 8);
        hold(0);
    }
    for (s32 i = 0; i != 6 && hanging->hp == 900; i++) {
        hold(PAD_R1, 12);
        hold(0);
    }
    EXPECT_LT(hanging->hp, 900);
    // The hit makes it drop: its height rises from below -1000 to above -100. Only then is the
    // battle expected to be running.
    EXPECT_TRUE(holdUntil(0, [&height] { return height > -100; }));
    EXPECT_TRUE(holdUntil(0, [] { return sceneIsBattleActive() != 0; }));
}

} // namespace
