// The mesa's fights, for somebody who plays simply and carries what a first game has by then: she shoots from
// where she stands, and heals in time. Beside the car nobody throws her over the edge.
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "rooms/mine_mesa/mine_mesa.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/fighter_fixture.h"

namespace {

constexpr Post ROUND_CAR[] = {{10300, 3800}, {9800, 5900}, {6500, 6300}, {2900, 5900},
                              {2600, 3600},  {3300, 2200}, {6500, 2300}, {9800, 2300}};

class MesaPack : public Fighter {
protected:
    bool holdsFire() override { return renewsPowers(); }

    void arrive() {
        constexpr s16 HP = 140;
        skips = true;
        ASSERT_TRUE(continueGame("mine mesa"));
        for (const s32 power :
             {ATTACHMENT_INDEX_HEALING, ATTACHMENT_INDEX_ENERGYSHOT, ATTACHMENT_INDEX_ANTIBODY}) {
            attachmentGetLearnedLevels()[power] = 1;
        }
        gPlayerStatus.hp = gPlayerStatus.hpMax = HP;
        medicines.assign(10, INVENTORY_ITEM_RECOVERY_1);
        posts = ROUND_CAR;
        keepsAway = 0; // who goes back from them is thrown all the same
        ASSERT_TRUE(goOnUntil(mayWalk));
    }
    /// The first chaser, and the pack after it.
    bool winsBoth() {
        const auto isOver = [] {
            return !gameGetTaskSlot(GAME_TASK_SLOT_COMPANION) && !mine_mesa::enemyWave();
        };
        goTo(9500, 1900);
        goTo(11500, 2500);
        const s32 end = framesPlayed + 20000;
        while (gPlayerStatus.hp > 0 && !isOver() && framesPlayed < end) {
            winsFight();
            hold(0, 30);
        }
        return gPlayerStatus.hp > 0 && isOver();
    }
};

} // namespace

TEST_F(MesaPack, IsBeatenBySomebodyWhoPlaysSimply) {
    ASSERT_NO_FATAL_FAILURE(arrive());
    EXPECT_TRUE(winsBoth()) << gPlayerStatus.hp << " hit points and " << medicines.size()
                            << " medicines left";
}

TEST_F(MesaPack, ThrowsNobodyOverTheRocksBesideTheCar) {
    constexpr s32 FRAMES = 6000, ABYSS = 1000, NEAR = 400;
    ASSERT_NO_FATAL_FAILURE(arrive());
    for (const s32 flag : {GAME_FLAG_MINE_MESA_BATTLE_STARTED, GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD}) {
        gameFlagSetNibble(flag, 1);
    }
    enter(placeIn(STAGE_SHELTER, area::MineMesa, {.view = 2}));
    ASSERT_TRUE(goOnUntil(mayWalk));
    mine_mesa::playCompanionBattle();
    ASSERT_TRUE(goOnUntil([] { return mine_mesa::enemyWave() && !evsIsScriptRunning(); }));
    s32 blows = 0;
    const s32 end = framesPlayed + FRAMES;
    while (framesPlayed < end) { // she only stands there, and comes back
        blows += gPlayerStatus.hp < gPlayerStatus.hpMax;
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        ASSERT_LT(place()[1], ABYSS) << "after " << blows << " blows";
        press(PAD_CIRCLE); // she lowers her weapon
        goTo(9700, 1900, PAD_CIRCLE, NEAR);
        hold(0, 10);
    }
    EXPECT_GT(blows, 10);
}
