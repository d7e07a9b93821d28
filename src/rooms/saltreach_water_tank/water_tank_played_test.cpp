// The water tank as it is played: a shot, Darro, up the ladder, the mechanism, and the saloon's key.
#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/saltreach_water_tower/water_tower.h"
#include "tour/fighter_fixture.h"
#include "tour/player_fixture.h"

namespace {

constexpr s32 ICE_BAG = INVENTORY_COLLECTION_ID_ICE_BAG;
constexpr s32 DECK = -12000, ROOF = -14400;

class TankPlayed : public PlayerTest {
protected:
    static bool isEvent() { return gGameSession->eventState != 0; }
    // Stops at the first event, as a scene may begin before she reaches the last point. The
    // results of goTo are not checked here; a caller that expects a scene asks for it afterwards.
    void walk(std::initializer_list<std::pair<s32, s32>> way) {
        for (const auto& [x, z] : way) {
            if (!isEvent()) {
                goTo(x, z);
            }
        }
    }
    // z and facing say where she uses the ladder, ground the height at which she must arrive. The
    // height alone is not enough: the script places her while the screen is still dark and lets
    // her go only later.
    void climb(s32 z, s32 facing, s32 ground) {
        EXPECT_TRUE(goTo(-2300, z));
        EXPECT_TRUE(turnTo(facing));
        press(PAD_CROSS);
        EXPECT_TRUE(holdUntil(0, [ground] { return place()[1] == ground && mayWalk(); }));
    }
};

TEST_F(TankPlayed, SheOpensTheCourtForGood) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachWaterTank));
    EXPECT_FALSE(goTo(-2300, -900)) << "the machine house is in the way";
    walk({{-2000, 2400}, {0, 2800}, {2200, 2200}, {2900, 700}});
    EXPECT_TRUE(holdUntil(0, isEvent)) << "somebody shoots";
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk, 90));
    // 2600 is the x of _gAfterMovie, where she is put whether the scene plays through or is
    // skipped.
    EXPECT_EQ(place()[0], 2600);
    walk({{2100, -1300}, {2000, -2300}});
    EXPECT_TRUE(holdUntil(0, isEvent)) << "Darro";
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk, 90));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_WATER_TANK_SCENE_SEEN), 1);

    walk({{-1500, -2700}, {-2300, -1500}});
    climb(-750, FACING_NORTH, ROOF);
    EXPECT_TRUE(goTo(-2700, 800));
    EXPECT_TRUE(turnTo(FACING_NORTH));
    press(PAD_CROSS);
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] {
        return gameFlagGetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE) == water_tower::BLOCK_STAYS_OUT;
    }));
    EXPECT_TRUE(holdUntil(0, mayWalk));
    // View 3 is the one the ladder's script set for the roof; it has to be back once the mechanism
    // is done with.
    EXPECT_EQ(gMcSaveData[0].state.location.view, 3);

    climb(200, FACING_SOUTH, DECK);
    walk({{-2200, -1700}, {-900, -2850}, {900, -2800}, {950, -1750}});
    EXPECT_TRUE(turnTo((FACING_SOUTH + FACING_WEST) / 2)) << "also from where she has met him";
    EXPECT_TRUE(
        pressUntil(PAD_CROSS, [] { return inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_SALOON_KEY); }));
}

// --- By night

class TankByNight : public Fighter {
protected:
    static s32 handover() { return gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS); }
    // From z = -2800 she faces him at z = -1750. The short hold gives the talk time to begin;
    // without it mayWalk could still be true, and pressUntil would end at once.
    void talkToHim() {
        EXPECT_TRUE(goTo(950, -2800));
        EXPECT_TRUE(turnTo(FACING_NORTH));
        press(PAD_CROSS);
        hold(0, 5);
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk, 90));
    }
};

TEST_F(TankByNight, TobrinNeedsIce) {
    constexpr Post ROUND_HATCH[] = {{1000, 2500}, {2600, 900}, {2500, -1600}};
    ASSERT_TRUE(continueGame("the water tank by night"));
    posts = ROUND_HATCH;
    keepsAway = 1200;
    medicines = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_2};
    ASSERT_TRUE(winsFight()) << "she lost " << hpLost;
    // _findTobrin sets the counter to 2 before it starts its script, so the next line still has to
    // wait until she may walk.
    EXPECT_TRUE(pressUntil(PAD_CIRCLE, [] { return handover() == 2; })) << "she leaves what they had";
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk, 120));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND), 1);
    inventoryClearItems(inventoryCarriedRange()); // he has gifts for her
    EXPECT_TRUE(goTo(950, -2800));
    EXPECT_FALSE(goTo(950, -1750)) << "nobody walks through him";
    constexpr s32 FIRST_GIFT = 31;
    // The counter stands at 2 and goes up by one with each bag. For bag 1 a talk without ice
    // leaves it at 2, and one with ice makes it 3, uses up the ice and marks object 31 as taken.
    // Bag 3 ends at 5, with object 33 taken.
    for (s32 bag = 1; bag <= 3; bag++) {
        talkToHim();
        EXPECT_EQ(handover(), 1 + bag) << "she has none";
        inventorySetCollectedBit(ICE_BAG);
        talkToHim();
        EXPECT_EQ(handover(), 2 + bag);
        EXPECT_FALSE(inventoryHasCollectedBit(ICE_BAG));
        EXPECT_EQ(areaGetCurrentObjectState(FIRST_GIFT - 1 + bag), AREA_OBJECT_TAKEN);
    }
    EXPECT_TRUE(inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_SUV_KEY));
}

} // namespace
