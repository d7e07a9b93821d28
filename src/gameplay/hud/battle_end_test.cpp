#include "gameplay/combat/combat.h"
#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/hud/hud_draw.h"

namespace {

/// The last creature has just fallen: she reloads before the results come.
class BattleEnd : public AimTest {
protected:
    BattleEnd() {
        start(9);
        gHudInputDelayUpdates = 0;
        spawn([](Task* task) { hudUpdateAndDraw(static_cast<HudState*>(task->spawnArg2.pointer)); }, 0, &hud);
        sceneEngageBattle();
        gSceneCombatState.battleRefs = 1;
        hud = {.inBattle = 1, .battleStep = HUD_BATTLE_STEP_FIGHT};
        hold(PAD_SQUARE, 60);
        sceneReleaseBattleRef(nullptr, 0);
    }
    ~BattleEnd() override { sceneResetCombatState(); }

    HudState hud = {};
};

TEST_F(BattleEnd, WhoDiesThenStaysDown) {
    hold(0, 20);
    gPlayerStatus.hp = 0;
    hold(0, 10);
    for (s32 wait = 0; wait < 100; wait++) {
        hold(0, 1);
        ASSERT_EQ(gameActorOf(player())->mode, GAME_ACTOR_MODE_DAMAGE) << wait;
    }
}

TEST_F(BattleEnd, AHitDoesNotHoldTheResultsBack) {
    hold(0, 70);
    const s32 hp = gPlayerStatus.hp;
    gameActorOf(player())->hitRegion = 2;
    gameActorOf(player())->pendingDamage = 5;
    for (s32 wait = 0; wait < 400 && hud.battleStep != HUD_BATTLE_STEP_RESULTS; wait++) {
        hold(0, 1);
    }
    EXPECT_EQ(hud.battleStep, HUD_BATTLE_STEP_RESULTS);
    EXPECT_EQ(gPlayerStatus.hp, hp - 5);
}

} // namespace
