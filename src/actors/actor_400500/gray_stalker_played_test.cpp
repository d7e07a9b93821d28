// The gray stalker where it lives: its scene by day, read fast or slowly, and the fight after that.
#include "actors/actor_400500/actor_400500.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/fighter_fixture.h"

namespace {

using namespace actor_400500;

constexpr Post IN_UNDERPASS[] = {
    {16500, -1200}, {16500, -4500}, {16500, -8500}, {11000, -8500}, {5300, -8500}};

class GrayStalkerPlayed : public Fighter {
protected:
    static const Work& gray() { return workOf<Work>(sceneFindPlacedActor(0)); }

    /// With what she has by then: the water tower's hollow rounds, too.
    void fight() {
        inventoryGiveItem(inventoryCarriedRange(), INVENTORY_ITEM_9MM_HYDRA, 300);
        equipmentLoadWeaponConsumable(inventoryCarriedRange(), INVENTORY_ITEM_M93R, INVENTORY_ITEM_9MM_HYDRA,
                                      EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
        medicines = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_RECOVERY_2,
                     INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_3}; // the junk yard's
        posts = IN_UNDERPASS;
        keepsAway = 1100;
        worstBlow = 45; // with less she heals first
        EXPECT_TRUE(winsFight()) << gPlayerStatus.hp << " hit points left, " << medicines.size()
                                 << " medicines";
    }
};
class GrayStalkerScene : public GrayStalkerPlayed, public testing::WithParamInterface<bool> {};

} // namespace

TEST_P(GrayStalkerScene, CanBeBeatenAfterwards) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachUnderpass,
                    {.view = 2, .roomState = 6})); // by the water hole's door
    ASSERT_EQ(gray().state, PLAYS_SCENE);
    goTo(16500, -3600);
    const bool isQuick = GetParam();
    while (!sceneIsBattleActive()) {
        hold(0, isQuick ? 2 : 300);
        press(PAD_CROSS);
    }
    EXPECT_TRUE(holdUntil(
        0, [] { return gray().state != PLAYS_SCENE; }, 60));
    fight();
}

/// By day and by night, by each door: who has fled from it finds it again.
TEST_F(GrayStalkerPlayed, WaitsFarFromWhoeverComesBackAndCanBeBeaten) {
    startProgramWithBothDiscs();
    newGame();
    gameFlagSetNibble(GAME_FLAG_UNDERPASS_EVENT_SEEN, 1);
    for (const u8 stage : {STAGE_SALTREACH, STAGE_SALTREACH_NIGHT}) {
        for (const u8 warp : {1, 2, 3}) {
            SCOPED_TRACE(testing::Message() << "stage " << int{stage} << ", way " << int{warp});
            enter(placeIn(static_cast<Stage>(stage), area::SaltreachUnderpass,
                          {.view = 2, .roomState = 3, .warp = warp, .variant = 1}));
            ASSERT_TRUE(sceneFindPlacedActor(0));
            hold(0, 30);
            EXPECT_EQ(gray().state, WAITS);
            EXPECT_GT(gray().distance, 3000);
            EXPECT_EQ(gray().cloak.solid, 0) << "unseen";
        }
    }
    goTo(2600, -8500);
    EXPECT_TRUE(sceneIsBattleActive());
    fight();
}

INSTANTIATE_TEST_SUITE_P(Captions, GrayStalkerScene, testing::Bool(),
                         [](const auto& isQuick) { return isQuick.param ? "Quick" : "Slow"; });
