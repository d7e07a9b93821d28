/*
 * Drives a generator and its life support frame by frame in a test room. Hits are given as attack
 * keys, some frames are stepped so that both tasks can answer, and then hit points, a story flag
 * and the battle's counters are compared. The tests cover the protection by the life support, its
 * loss, and the orders that dismiss a dead generator.
 */
#include "actors/actor_105300/generator.h"

#include "actors/bosses.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound_fixture.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"
#include "main/tasks/task_children.h"

#include <algorithm>

namespace {

using namespace actor_105300;

class Generator : public RoomTest {
protected:
    Generator() {
        placeCreature(gActor105300GeneratorTasks, {.z = ROOM_SOUTH + 500});
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 500, 2048);
        step(3);
    }
    static Task* support() {
        return taskChild(creature(), gActor105300GeneratorTasks[ROW_LIFE_SUPPORT].callback);
    }
    /// Until nothing protects it from the next one.
    void hit(s32 key = hits::SHOT) {
        hitCreature(key);
        step(12);
    }
    void hitSupport(s32 key) {
        // The key goes straight into the first contact record, as if a collision had left it
        // there.
        enemyOf(support())->recs[0].key = key;
        step(12);
    }
    void breakSupport() {
        // Thirty shots bound the loop, so a life support that takes no damage fails the assertion
        // below instead of hanging the test.
        for (s32 shots = 0; shots != 30 && enemyOf(support())->hp > 0; shots++) {
            hitSupport(hits::SHOT);
        }
        ASSERT_LE(enemyOf(support())->hp, 0);
        step(2);
    }
    static s32 ask() { return taskMessageDispatch(creature(), ACTOR_MESSAGE_IS_PRESENT, 0, 0); }
    void release(u16 order) {
        const ActorCommand command = {.context = {}, .command = order};
        taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&command), 0);
        step();
    }
};

TEST_F(Generator, CannotBeKilledWhileItsLifeSupportStands) {
    enemy()->hp = 100;
    hitCreature(hits::SHOT);
    step();
    EXPECT_GE(enemy()->hp, 95);
    EXPECT_LE(enemy()->hp, 98);
    const s16 hurt = enemy()->hp;
    step(50);
    EXPECT_EQ(enemy()->hp, hurt + 10); // one in five frames
    // A shot cost 2 to 5 above, enough to kill from 2, so what remains shows that the last point
    // is held.
    enemy()->hp = 2;
    hitCreature(hits::SHOT);
    step();
    EXPECT_GE(enemy()->hp, 1);
    EXPECT_EQ(ask(), 1);
}

/// However that went: broken, taken away by a scene, or never there.
TEST_F(Generator, BearsShotsNoMoreOnceItsLifeSupportIsGone) {
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_POWER_PLANT_2_LIFE_SUPPORT_DOWN), 0);
    taskKill(support());
    step();
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_POWER_PLANT_2_LIFE_SUPPORT_DOWN), 1);
    enemy()->hp = 100;
    // At one point in five frames these twenty would give back 4, so an unchanged 100 shows that
    // the healing has stopped too.
    step(20);
    EXPECT_EQ(enemy()->hp, 100);
    hit();
    EXPECT_LE(enemy()->hp, 70);
}

TEST_F(Generator, ItsLifeSupportFeelsShotsButNoPowers) {
    // The search ends at a key worth at least 10 damage, so the full 250 afterwards comes from the
    // refusal of powers and not from a weak attack.
    s32 power = 0x28000;
    while (damageComputePlayerAttack(static_cast<u32>(power), 0, 0, 0) < 10) {
        power++;
    }
    hitSupport(power);
    EXPECT_EQ(enemyOf(support())->hp, 250);
    breakSupport();
    step(70);
    EXPECT_FALSE(support());
    EXPECT_TRUE(creature());
}

/// Dead, it smoulders until it may sink, and the battle goes on until it may end: in any order.
TEST_F(Generator, GoesWhenItsRoomSaysSo) {
    for (const bool sinksFirst : {true, false}) {
        SCOPED_TRACE(sinksFirst);
        startRoom();
        step(3);
        breakSupport();
        enemy()->hp = 1;
        hit();
        EXPECT_EQ(ask(), 0);
        release(0);
        release(4);
        step(300);
        EXPECT_EQ(gSceneCombatState.battleRefs, 1);
        EXPECT_EQ(gSceneCombatState.generatorDeathStarted, 0);
        // Order 1 starts the sinking and 2 ends the battle. With 1 first, the flag is 1 and one
        // reference stays; with 2 first, both are 0. Either alone keeps the task alive.
        release(sinksFirst ? 1 : 2);
        EXPECT_EQ(gSceneCombatState.generatorDeathStarted, sinksFirst);
        EXPECT_EQ(gSceneCombatState.battleRefs, sinksFirst);
        step(200);
        ASSERT_TRUE(creature());
        release(sinksFirst ? 2 : 1);
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        step(130);
        EXPECT_FALSE(creature());
    }
}

} // namespace
