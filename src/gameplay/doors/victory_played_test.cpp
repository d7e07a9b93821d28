// Who is at the door as soon as the last creature has fallen still gets what the victory brings.
#include "gameplay/combat/combat.h"
#include "gameplay/tour/player_fixture.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

namespace {

constexpr u8 HALLWAY = 7, FOUNTAIN = 8;

class VictoryPlayed : public PlayerTest {
protected:
    void beginBattle() {
        startProgram();
        newGame();
        gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
        EXPECT_TRUE(goTo(300, 0));
        EXPECT_TRUE(holdUntil(PAD_SQUARE, [] { return sceneIsBattleActive() != 0; }));
        hold(0, 60);
    }
    static void placeAtDoor() {
        const ActorTransform place = {{-4500, 0, 0, 0}, {0, 3072, 0, 0}};
        Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
        taskMessageDispatch(player, GAME_ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
        taskMessageDispatch(player, GAME_ACTOR_MESSAGE_END_SCRIPTED, 0, 0);
    }
    static bool isWon() {
        return gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_FINISHED;
    }
    static bool hasLeft() { return gGameSession->location.area == FOUNTAIN && mayWalk(); }
};

TEST_F(VictoryPlayed, IsToldBeforeADoorOpens) {
    beginBattle();
    const s32 exp = gPlayerStatus.exp;
    EXPECT_TRUE(shootAll());
    EXPECT_TRUE(holdUntil(0, isWon));
    placeAtDoor();
    EXPECT_TRUE(pressUntil(PAD_CROSS, hasLeft));
    EXPECT_GT(gPlayerStatus.exp, exp);
    EXPECT_TRUE(goTo(5000, -2600));
    EXPECT_TRUE(goTo(5900, -2600, 0));
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->location.area == HALLWAY && mayWalk(); }));
    EXPECT_TRUE(enemies().empty());
}

/// Somebody else has felled it.
TEST_F(VictoryPlayed, IsToldWhenItComesWhileSheTurnsToTheDoor) {
    beginBattle();
    const s32 exp = gPlayerStatus.exp;
    placeAtDoor();
    EXPECT_TRUE(holdUntil(PAD_CROSS, [] { return gGameSession->dirActionBusy != 0; }));
    gSceneCombatState.expReward = 7;
    while (!isWon()) {
        sceneReleaseBattleRef(nullptr, 0);
    }
    EXPECT_TRUE(pressUntil(PAD_CROSS, hasLeft));
    EXPECT_EQ(gPlayerStatus.exp, exp + 7);
}

} // namespace
