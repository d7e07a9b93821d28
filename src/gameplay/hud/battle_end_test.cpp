/*
 * Plays the moments after the last creature falls, with the display's own update running as a task
 * beside the heroine. The fixture starts a battle, has her reload and then lets go of the only
 * battle reference. Each test then disturbs her, by death, a hold, a scene or a hit, and looks at
 * whether the results step comes and which mode she is in.
 */
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/carrying_clip_fixture.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/hud/hud_draw.h"
#include "main/flow/room_hooks.h"
#include "shared/grips/hold.h"

namespace {

/// The last creature has just fallen: she reloads before the results come.
class BattleEnd : public AimTest {
protected:
    BattleEnd() {
        start(9);
        // A delay left over from an earlier menu would hold the display's buttons back.
        gHudInputDelayUpdates = 0;
        spawn([](Task* task) { hudUpdateAndDraw(static_cast<HudState*>(task->spawnArg2.pointer)); }, 0, &hud);
        sceneEngageBattle();
        gSceneCombatState.battleRefs = 1;
        // The display is put straight into the fight, past the steps that open a battle.
        hud = {.inBattle = 1, .battleStep = HUD_BATTLE_STEP_FIGHT};
        hold(PAD_SQUARE, 60);
        sceneReleaseBattleRef(nullptr, 0);
    }
    // The combat state is global, so the finished battle would otherwise reach into the next test.
    ~BattleEnd() override { sceneResetCombatState(); }

    HudState hud = {};
};

TEST_F(BattleEnd, WhoDiesThenStaysDown) {
    hold(0, 20);
    gPlayerStatus.hp = 0;
    hold(0, 10);
    for (s32 wait = 0; wait < 100; wait++) {
        hold(0, 1);
        // Checked in every frame, so that a single frame on her feet is caught; the number printed
        // is that frame.
        ASSERT_EQ(gameActorOf(player())->mode, GAME_ACTOR_MODE_DAMAGE) << wait;
    }
}

/// The last creature has her when it dies, and lets her go only then.
TEST_F(BattleEnd, WaitsUntilSheIsLetGo) {
    CarryingClip clip;
    PlayerHold grip = {};
    grip.passesWalls = true;
    ASSERT_TRUE(grip.seize(8));
    grip.play(clip.sets(), CarryingClip::NUMBER);
    hold(0, 90);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    grip.end();
    hold(0, 300);
    EXPECT_EQ(hud.battleStep, HUD_BATTLE_STEP_RESULTS);
    EXPECT_NE(actor().animationSets, clip.sets()) << "her own clips";
    EXPECT_TRUE(actor().collisionEnableMask & 1) << "walls stop her again";
}

/// The scene that takes her over wants the battle to be over.
TEST_F(BattleEnd, DoesNotWaitForAScene) {
    CarryingClip clip;
    PlayerHold scene = {};
    ASSERT_TRUE(scene.playWithoutPresses(clip.sets(), CarryingClip::NUMBER));
    hold(0, 90);
    // The flag is the scene's sign that the battle may end. The results then come while she is
    // still in scripted mode, unlike in the hold above.
    gGameSession->flowFlags |= GAME_SESSION_FLOW_REEQUIP_WEAPON;
    hold(0, 20);
    EXPECT_EQ(hud.battleStep, HUD_BATTLE_STEP_RESULTS);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
}

TEST_F(BattleEnd, AHitDoesNotHoldTheResultsBack) {
    hold(0, 70);
    const s32 hp = gPlayerStatus.hp;
    gameActorOf(player())->hitRegion = 2;
    gameActorOf(player())->pendingDamage = 5;
    // The wait is bounded, so results that never come fail the check below and don't hang the
    // test.
    for (s32 wait = 0; wait < 400 && hud.battleStep != HUD_BATTLE_STEP_RESULTS; wait++) {
        hold(0, 1);
    }
    EXPECT_EQ(hud.battleStep, HUD_BATTLE_STEP_RESULTS);
    EXPECT_EQ(gPlayerStatus.hp, hp - 5);
}

} // namespace
