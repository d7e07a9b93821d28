// The mesa as it is played: the arrival, a talk, the first chaser, and the ten that come after it.
#include "actors/actors.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/combat.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/places.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/mine_mesa/mesa_fixture.h"
#include "rooms/mine_mesa/mine_mesa.h"
#include "stages/shelter/rooms.h"

namespace {

constexpr s32 WEST = 3072, LONG = 200;

class MineMesaPlayed : public MesaTest {
protected:
    void talk() {
        EXPECT_TRUE(goTo(7400, 2400));
        EXPECT_TRUE(turnTo(WEST));
        for (const char* const which : {"first", "later"}) {
            EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->eventState != 0; })) << which;
            EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << which;
        }
        EXPECT_TRUE(gameFlagGetNibble(GAME_FLAG_MINE_MESA_FIRST_TALK_SEEN));
    }

    void fightTheFirst() {
        EXPECT_FALSE(gameFlagGetNibble(GAME_FLAG_MINE_MESA_BATTLE_STARTED));
        EXPECT_TRUE(goTo(9500, 1700));
        goTo(11500, 2500);
        EXPECT_TRUE(gameFlagGetNibble(GAME_FLAG_MINE_MESA_BATTLE_STARTED));
        const WorldCollisionTrigger* const places = gMineMesaRoomCollisionResources->actionTriggers;
        EXPECT_TRUE(places[0].flags & WORLD_COLLISION_TRIGGER_ENABLED) << "the tunnel's door";
        EXPECT_FALSE(places[1].flags & WORLD_COLLISION_TRIGGER_ENABLED) << "it could begin once more";
        EXPECT_TRUE(fightUntil([] { return gameFlagGetNibble(GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD) != 0; }));
        EXPECT_TRUE(TestCompanion::task());
        EXPECT_TRUE(
            pressUntil(PAD_CROSS, [] { return mine_mesa::enemyWave() && !gGameSession->eventState; }));
        EXPECT_FALSE(TestCompanion::task()) << "he has left";
    }

    void fightTheOthers() {
        EXPECT_TRUE(fightUntil([] { return !mine_mesa::enemyWave(); }));
        EXPECT_EQ(gSceneCombatState.expReward, 11 * 75);
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what it brought";
    }

    /// The tunnel is missing: she is back at its door, and the story doesn't begin again.
    void goIntoTheMine() {
        EXPECT_TRUE(goTo(9500, 1700));
        EXPECT_TRUE(goTo(2500, 1700));
        EXPECT_TRUE(goTo(900, 3560));
        goTo(100, 3560);
        EXPECT_TRUE(turnTo(WEST));
        press(PAD_CROSS);
        EXPECT_TRUE(gameFlagGetNibble(GAME_FLAG_MESA_TO_TUNNEL_ENTRANCE_SCENE));
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
        EXPECT_EQ(gGameSession->location.area, area::MineMesa);
        hold(0, 60);
        EXPECT_TRUE(mayWalk());
        EXPECT_FALSE(sceneIsBattleActive());
    }

    /// One shot fells each of them, and she has as many as she needs: this is about who comes.
    template <typename Condition> bool fightUntil(Condition isOver) {
        constexpr s32 BURSTS = 400, BURSTS_A_STAND = 8;
        constexpr s32 NEAR_THE_DROP = 2800; // over which they may throw her
        for (s32 i = 0; i != BURSTS && !isOver(); i++) {
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            equipmentGetWeaponLoad(itemOfHeldWeapon(gPlayerStatus.weapon))->primaryQty = 20;
            for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
                if (task->callback == gActor00100DesertChaserTaskDesc.callback && enemyOf(task)->hp > 1) {
                    enemyOf(task)->hp = 1;
                }
            }
            hold(PAD_SQUARE, 8);
            hold(PAD_R1, 12);
            const bool isTimeToGo = i % BURSTS_A_STAND == 0 || place()[2] < NEAR_THE_DROP;
            if (isTimeToGo && actor().mode == GAME_ACTOR_MODE_NORMAL) {
                press(PAD_CIRCLE); // she lowers her weapon
                goTo(10300, 3800); // they leap in here, and don't run into the car
            }
        }
        return isOver();
    }
};

TEST_F(MineMesaPlayed, TheCompanionLeavesAndTenChasersCome) {
    arrive();
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk, LONG)) << "the arrival has no end";
    EXPECT_EQ(gGameSession->location.view, 8);
    talk();
    fightTheFirst();
    fightTheOthers();
    goIntoTheMine();
}

} // namespace
