// The night's beginning as it is played: from the house, where Darro tells his story, to the gas station; a
// fight beside him, after which he keeps the road; and fuel.
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/guide_fixture.h"
#include "tour/key_item_player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Every test runs twice, once with the scenes watched and once with them skipped. A scene's script
// and its skip script must therefore leave the same flags, items and freedom to walk.
class GasStationByNightPlayed : public KeyItemUser<Guide>, public testing::WithParamInterface<bool> {
protected:
    GasStationByNightPlayed() { skips = GetParam(); }
};

TEST_P(GasStationByNightPlayed, DarroFightsBesideHerAndStays) {
    constexpr s32 TO_COMPANION = 14;
    ASSERT_TRUE(continueGame("the house: Darro's story"));
    ASSERT_TRUE(beFree());
    ASSERT_TRUE(goBy({area::SaltreachBackStreet, area::SaltreachCellar, area::SaltreachUnderpass,
                      area::SaltreachGeneralStore, area::SaltreachGasStation}));
    // The fight is played out inside the next beFree, and so many hit points keep her from falling
    // in it.
    gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    ASSERT_TRUE(beFree());
    // 2 is COMPANION_WAITS in night.cpp: the fight is won and the talk after it has been started.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_GAS_STATION_PROGRESS), 2);
    // For sixty frames no button is held; after that circle is pressed until she may walk again.
    hold(0, 60);
    ASSERT_TRUE(pressUntil(PAD_CIRCLE, mayWalk)) << "she can carry no more";

    ASSERT_TRUE(useAction(TO_COMPANION) && beFree());
    ASSERT_TRUE(goThroughDoor(area::SaltreachMainStreet)) << "it was shut before the fight";
}

TEST_P(GasStationByNightPlayed, TheCanIsFilled) {
    ASSERT_TRUE(continueGame("the gas station: the can"));
    ASSERT_TRUE(goTo(12350, -900));
    useKeyItem();
    ASSERT_TRUE(beFree());
    // The can must be gone and the fuel there, whichever of the two scripts has run to its end.
    EXPECT_FALSE(inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_JERRY_CAN));
    EXPECT_TRUE(inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_GASOLINE));
}

INSTANTIATE_TEST_SUITE_P(All, GasStationByNightPlayed, testing::Bool(),
                         [](const testing::TestParamInfo<bool>& skips) {
                             return skips.param ? "Skipped" : "Watched";
                         });

} // namespace
