// The landing pad as it is played: the stairs, the scenes round the fight, and the way home.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/models/model_object.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"

#include <algorithm>

namespace {

using namespace landing_pad;

constexpr u8 AREA_FIRE_ESCAPE = 15, AREA_AGENCY = 18;
constexpr s32 NORTH = 0, STAIRS_X = -4000, LIFT_X = -5250, LIFT_Z = -1283;

bool _isIn(u8 area) {
    return gGameSession->location.area == area;
}

class LandingPadPlayed : public Reader<PlayerTest>, public testing::WithParamInterface<bool> {
protected:
    LandingPadPlayed() {
        skips = GetParam();
        startProgram();
        newGame("1,16,2,1,1,1");
    }

    /// He is nearly beaten.
    void shootOstrane() {
        for (s32 bursts = 0; bursts != 200 && gPhase == FIGHT_IS_ON; bursts++) {
            if (const Task* const ostrane = sceneFindPlacedActor(OSTRANE)) {
                enemyOf(ostrane)->hp = std::min<s16>(enemyOf(ostrane)->hp, 5);
            }
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            equipmentGetWeaponLoad(itemOfHeldWeapon(gPlayerStatus.weapon))->primaryQty = 20;
            hold(PAD_SQUARE, 8);
            hold(PAD_R1, 12);
        }
        ASSERT_EQ(gPhase, FIGHT_IS_OVER);
    }
    /// The drive has so much to do that the file for her departure comes late.
    void readElsewhere(s32 frames) {
        constexpr FsFileLoadKey KEY = {.fileGroup = 51};
        constexpr CdCmdFileLoadArgs ARGS = {.fileIdHundreds = 10};
        for (; frames > 0; frames--) {
            if (cdCmdIsIdle()) {
                cdCmdEnqueue(CD_CMD_LOAD_FILE, &KEY, &ARGS);
            }
            hold(0);
        }
    }
    /// On the lift.
    void answer(bool isYes) {
        ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
        hold(0, 40);
        if (!isYes) {
            press(PAD_RIGHT);
        }
        press(PAD_CROSS);
        hold(0, 20);
    }
};

} // namespace

TEST_P(LandingPadPlayed, SheMeetsOstraneRefusesAFlightAndTakesTheNext) {
    ASSERT_TRUE(holdUntil(0, mayWalk));
    ASSERT_TRUE(goTo(3000, -6600) && goTo(6600, -6500));
    goTo(6600, -3300);
    ASSERT_TRUE(
        goOnUntil([] { return gPhase == FIGHT_IS_ON && sceneIsBattleActive() && !evsIsScriptRunning(); }));
    EXPECT_EQ(gSceneCombatState.battleRefs, 1) << "only he keeps it going";

    shootOstrane();
    ASSERT_TRUE(goOnUntil([] { return gPhase == FIGHT_IS_OVER && !evsIsScriptRunning() && mayWalk(); }));
    EXPECT_EQ(gameFlagGetPackedByte(162), 8);
    inventorySetCollectedBit(257);
    inventorySetCollectedBit(258);
    gPlayerStatus.hp = 7;

    ASSERT_TRUE(goTo(-6500, -6500) && goTo(-6500, LIFT_Z) && goTo(LIFT_X, LIFT_Z));
    answer(false);
    ASSERT_TRUE(goOnUntil(mayWalk));
    EXPECT_EQ(gPhase, FIGHT_IS_OVER);
    answer(true);
    readElsewhere(skips ? 0 : 600);
    ASSERT_TRUE(holdUntil(0, [] { return gPhase == IS_FETCHED; }));
    ASSERT_TRUE(goOnUntil([] { return _isIn(AREA_AGENCY); }));
    EXPECT_EQ(gPlayerStatus.hp, gPlayerStatus.hpMax);
    EXPECT_FALSE(inventoryHasCollectedBit(257) || inventoryHasCollectedBit(258));
    EXPECT_EQ(gameFlagGetNibble(341), 7);
    EXPECT_EQ(gDisplayState.shakeY, 0);
    EXPECT_FALSE(sceneIsBattleActive());
}
TEST_P(LandingPadPlayed, TheStairsLeadBackDown) {
    ASSERT_TRUE(holdUntil(0, mayWalk));
    ASSERT_TRUE(goTo(STAIRS_X, -6250));
    ASSERT_TRUE(turnTo(NORTH));
    press(PAD_CROSS);
    EXPECT_TRUE(holdUntil(0, [] { return _isIn(AREA_FIRE_ESCAPE) && mayWalk(); }));
}
INSTANTIATE_TEST_SUITE_P(All, LandingPadPlayed, testing::Bool(),
                         [](const testing::TestParamInfo<bool>& skips) {
                             return skips.param ? "Skipped" : "Watched";
                         });
