// The foot of the water tower as it is played: two chasers, one after the other. Then the test does what the
// tower's mechanism will: a run that fails, one that succeeds, and the last fight in the court within.
#include "actors/actor_421600/actor_421600.h"
#include "gameplay/items/equipment.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/views/view.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "stages/saltreach/rooms.h"

namespace {

using namespace actor_421600;

class TowerPlayed : public PlayerTest {
protected:
    void tell(SaltreachWaterTowerChaserCommand command) {
        sceneCommandActors(waterTowerCommand(command));
        hold(0, 2);
    }
    static bool isHidden(s32 number) {
        return workOf<Work>(sceneFindPlacedActor(number)).state == CHASER_IS_HIDDEN;
    }
    static bool isOver() { return !sceneIsBattleActive(); }

    /// One shot fells each of them, and she has as many as she needs.
    template <typename Condition> bool fightUntil(Condition isMet) {
        for (s32 bursts = 0; bursts != 400 && !isMet(); bursts++) {
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            equipmentGetWeaponLoad(itemOfHeldWeapon(gPlayerStatus.weapon))->primaryQty = 20;
            for (s32 i = 0; i != 2; i++) {
                Enemy& chaser = *enemyOf(sceneFindPlacedActor(i));
                chaser.hp = std::min<s16>(chaser.hp, 1);
            }
            hold(PAD_SQUARE, 8);
            hold(PAD_R1, 12);
        }
        return isMet();
    }

    /// Along the south and up the east side, as the room's clock ticks.
    void run(u16 frames) {
        gSaltreachWaterTowerRunElapsedFrames = 0;
        gSaltreachWaterTowerRunTimeLimitFrames = frames;
        tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_RUN);
        EXPECT_FALSE(isHidden(0) || isHidden(1));
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        goTo(4300, -4700);
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        goTo(4500, 2500);
    }
    void placeHer(s32 x, s32 z) {
        const ActorTransform place = {{x, 0, z, 0}, {}};
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), GAME_ACTOR_MESSAGE_PLACE,
                            taskMessageWord(&place), 0);
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), GAME_ACTOR_MESSAGE_END_SCRIPTED, 0, 0);
    }
};

TEST_F(TowerPlayed, ChasersComeAsLongAsTheyHaveLives) {
    startProgram();
    newGame("2,20,4,1,1,1");
    EXPECT_TRUE(sceneIsBattleActive());
    EXPECT_TRUE(fightUntil(isOver));
    EXPECT_EQ(gActor421600RemainingLives, 6);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what it brought";

    run(750);
    tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_END_RUN);
    EXPECT_TRUE(holdUntil(0, [] { return isHidden(0) && isHidden(1); }));
    hold(0, 2);
    EXPECT_TRUE(isOver());
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));

    run(900);
    tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_END_RUN);
    EXPECT_TRUE(holdUntil(0, [] { return isHidden(0) && isHidden(1); }));
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));

    placeHer(1900, -270);
    gGameSession->location.view = gMcSaveData[0].state.location.view = 9;
    gGameSession->viewDirty = 1;
    gActor421600RemainingLives = 3;
    tell(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_FINAL_BATTLE);
    EXPECT_TRUE(sceneIsBattleActive());
    EXPECT_TRUE(fightUntil(isOver));
    EXPECT_EQ(gActor421600RemainingLives, 0);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
}

} // namespace
