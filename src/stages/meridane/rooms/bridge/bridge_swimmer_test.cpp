// Those who swim beneath the bridge, as they are met.
#include "gameplay/combat/combat.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "main/tasks/session.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/bridge/bridge.h"
#include "tour/player_fixture.h"

#include <algorithm>

using namespace bridge;

namespace {

// Enters the bridge with its swimmers, wades in among them and checks how they rise, bite, die and
// are lifted with it. The tests move her with goTo, then read the swimmers' coordinates, the
// hidden flag of their models and battleRefs, which falls as they are killed. Heights grow
// downward, so a smaller y is higher up. come has to run before the other helpers, since they look
// up actors of the entered room.
class Swimmers : public PlayerTest {
protected:
    Swimmers() {
        startProgram();
        newGame();
        gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 2);
        gPlayerStatus.hp = gPlayerStatus.hpMax = 900;
    }
    void come(u8 roomState) {
        enter({.view = 7,
               .roomState = roomState,
               .area = area::MeridaneBridge,
               .stage = STAGE_MERIDANE,
               .warp = 1,
               .variant = 1});
        holdUntil(0, mayWalk);
    }
    static Task* swimmer(s32 number) { return sceneFindPlacedActor(number); }
    static s32* placeOf(s32 number) { return modelObjectFrameOf(swimmer(number))->coord.t; }
    static bool isSeen(s32 number) { return !(swimmer(number)->extra.tmd->flags & TMD_HIDDEN); }
    static s32 highest() {
        // The least y of the six belongs to the highest swimmer: of 2100, 2300 and 400 it gives
        // 400.
        s32 y = 9999;
        for (s32 i = 0; i != 6; i++) {
            y = std::min(y, placeOf(i)[1]);
        }
        return y;
    }
    void wade() { EXPECT_TRUE(goTo(-3000, 1150) && goTo(-7300, 1150) && goTo(-8500, 0)); }
    void hit(s32 number) {
        attachmentAddTargetContact(enemyOf(swimmer(number)), hits::GRAZE);
        hold(0);
    }
};

} // namespace

TEST_F(Swimmers, ComeUpBiteAndSink) {
    come(1);
    hold(0, 60);
    EXPECT_GT(highest(), 2000) << "they swim in the deep";
    EXPECT_EQ(gSceneCombatState.battleRefs, 3);
    const s32 x = placeOf(2)[0], z = placeOf(2)[2];
    hold(0, 60);
    // Distance is summed over both axes of the plane: 200 along x and 150 along z make 350, which
    // is enough.
    EXPECT_GT(std::abs(placeOf(2)[0] - x) + std::abs(placeOf(2)[2] - z), 300);
    EXPECT_FALSE(sceneIsBattleActive());

    wade();
    EXPECT_TRUE(holdUntil(0, [] { return highest() < 420; }));
    EXPECT_TRUE(sceneIsBattleActive());
    const s16 hp = gPlayerStatus.hp;
    EXPECT_TRUE(holdUntil(0, [hp] { return gPlayerStatus.hp < hp; }));
    // When even the highest lies below 600, the whole group has sunk again.
    EXPECT_TRUE(holdUntil(0, [] { return highest() > 600; }));
}

/// They don't keep her from the keypad, and are not in its picture.
TEST_F(Swimmers, LetHerUseTheKeypad) {
    come(1);
    wade();
    EXPECT_TRUE(holdUntil(0, sceneIsBattleActive));
    EXPECT_TRUE(goTo(-10200, 1150) && goTo(-14150, 1150) && turnTo(0));
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->location.view == VIEW_KEYPAD; }));
    hold(0, 5);
    EXPECT_FALSE(isSeen(0));
    EXPECT_TRUE(pressUntil(PAD_CIRCLE, [] { return gMcSaveData[0].state.location.view != VIEW_KEYPAD; }));
    hold(0, 5);
    EXPECT_TRUE(isSeen(0));
    EXPECT_TRUE(goTo(-10200, 1150) && goTo(-7300, 1150)) << "and back";
}

TEST_F(Swimmers, AnyHitKillsThemAndTheRestLeavesWithTheThird) {
    come(1);
    wade();
    EXPECT_TRUE(holdUntil(0, [] { return highest() < 420; }));
    // Two hits each, but one payment: after number 0 the count is 2, after number 1 it is 1, after
    // number 2 it is 0. The three that were not hit then have to vanish.
    for (s32 number = 0; number != 3; number++) {
        hit(number);
        hit(number);
        EXPECT_EQ(gSceneCombatState.battleRefs, 2 - number) << "each pays once";
    }
    EXPECT_TRUE(isSeen(0));
    hold(0, 3);
    EXPECT_FALSE(isSeen(5));
    EXPECT_TRUE(holdUntil(
        0, [] { return std::abs(placeOf(0)[1] - 360) < 80; }, 900))
        << "it drifts";
}

TEST_F(Swimmers, AreLiftedWithTheBridgeAndBurstUnderHerFeet) {
    come(1);
    hold(0, 20);
    hit(4); // the battle has two left
    sceneCommandActors(CODE_IS_RIGHT);
    gMovieFrame = 0;
    hold(0, 2);
    const s32 low = placeOf(0)[1];
    // Far beyond the 190 entries of the height path in the bridge's tables, so the last height has
    // to hold.
    gMovieFrame = 9999;
    hold(0, 2);
    EXPECT_LT(placeOf(0)[1], low - 900);
    EXPECT_NEAR(placeOf(1)[1], -1000, 60) << "as high as at its end";
    EXPECT_TRUE(isSeen(1));
    // One kill of three leaves two, and just numbers 0 and 1 are shown being lifted.
    EXPECT_FALSE(isSeen(2));

    gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, BRIDGE_IS_RAISED);
    come(2);
    EXPECT_EQ(placeOf(2)[0], -12000);
    EXPECT_EQ(placeOf(2)[1], -1000);
    EXPECT_FALSE(isSeen(3));
    EXPECT_TRUE(goTo(-4500, -2000) && goTo(-8000, -1600));
    EXPECT_EQ(gSceneCombatState.battleRefs, 3);
    // Walking on over the deck sets one off: the count drops from 3 to 2 without a hit, and number
    // 0 is hidden within 60 frames.
    goTo(-9300, -1600);
    EXPECT_EQ(gSceneCombatState.battleRefs, 2);
    EXPECT_TRUE(holdUntil(
        0, [] { return !isSeen(0); }, 60));
}
