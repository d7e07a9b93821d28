// The driveway as it is played: bats come out of the shaft, and later a rope leads down there.
#include "gameplay/combat/combat.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/saltreach_driveway/driveway.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/key_item_player_fixture.h"

namespace {

constexpr s32 NORTH = 0, SHAFT_X = 200, EDGE_Z = 1500;

class DrivewayPlayed : public KeyItemUser<PlayerTest> {
protected:
    // An ASSERT in this helper returns from the helper alone. If she can't reach the edge or turn,
    // the failure is recorded, no button is pressed, and the calling test goes on.
    void tryShaft() {
        ASSERT_TRUE(goTo(SHAFT_X, EDGE_Z));
        ASSERT_TRUE(turnTo(NORTH));
        press(PAD_CROSS);
    }
    /// She neither dies nor runs out of rounds.
    bool fight() {
        // The 600 bursts are a ceiling, so a battle that will not end makes this return false
        // instead of hanging the run.
        for (s32 bursts = 0; bursts != 600 && sceneIsBattleActive(); bursts++) {
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            equipmentGetWeaponLoad(heldWeapon())->primaryQty = 20;
            hold(PAD_SQUARE, 8);
            hold(PAD_R1, 12);
        }
        // With no battle active the loop body does not run and this is true at once. Both tests
        // therefore wait for the battle to begin before they call it.
        return !sceneIsBattleActive();
    }
};

TEST_F(DrivewayPlayed, BatsComeFirstAndARopeLeadsDown) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachDriveway, {.view = 2}));
    tryShaft();
    EXPECT_TRUE(pressUntil(PAD_CROSS, isInBattle));
    EXPECT_TRUE(fight());
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what it brought";
    tryShaft();
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_EQ(gGameSession->location.area, area::SaltreachDriveway) << "too steep";
    EXPECT_FALSE(sceneIsBattleActive()) << "they come once";

    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_WIRE_ROPE);
    // The rope in her bag is not enough: the room also wants this progress before it lets her use
    // it.
    gameFlagSetNibble(GAME_FLAG_DRIVEWAY_PROGRESS, driveway::KNOWS_OF_ROPE);
    useKeyItem();
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    // State 2 is the one whose pictures show the rope by day.
    EXPECT_EQ(gGameSession->location.roomState, 2);
    tryShaft();
    EXPECT_TRUE(holdUntil(0, [] { return isAt(area::SaltreachWaterHole); }));
}

TEST_F(DrivewayPlayed, ChasersWaitByNight) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachDriveway, {.view = 2}));
    // This wait makes the fight below mean something, since fight() would also succeed without a
    // battle.
    EXPECT_TRUE(approachUntil([] { return sceneIsBattleActive() != 0; })) << "they hide for ever";
    EXPECT_TRUE(fight());
}

} // namespace
