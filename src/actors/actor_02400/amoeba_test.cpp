/*
 * Places creatures in a simulated room, sets the heroine at chosen distances and checks when the
 * amoeba rises, what its touch and its spitting cost her, and how hits stun, hurt or kill it. Each
 * test calls place() before begin(), because begin() starts the room and so brings the placements
 * to life. After that the tests move her, deal hits, step frames or wait for a sound, and compare
 * heights, health and the scene's battle state.
 */
#include "actors/beasts.h"
#include "actors/strangers.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "main/tasks/task_rows.h"
#include "shared/kit/creature.h"

#include <algorithm>

namespace {

// An attack of hers, on the farthest-reaching row of distances.
constexpr s32 HURTING = 0x2130E;
enum Sound : s32 { STRIKES = 0x40180002, SPITS = 0x40180004 };

class Amoeba : public RoomTest {
protected:
    static constexpr s32 Z = ROOM_SOUTH + 400;

    void place(u16 mode = 0) { placeCreature(gActor02400Tasks, {.mode = mode, .x = ROOM_MIDDLE_X, .z = Z}); }
    // Starts another room first, so that the room under test is entered anew and its creatures
    // spawn again from their placements. Her hp and mp go back to 100 and 40, the figures that the
    // checks count from.
    void begin(s32 distance) {
        startRoom(ROOM_SECOND);
        startRoom();
        gPlayerStatus.hp = 100;
        gPlayerStatus.mp = 40;
        placePlayer(ROOM_MIDDLE_X, Z + distance, 2048);
        step(2);
    }
    /// In percent of its own, as the game shows it.
    static s32 height(s32 number = 0) { return rootOf(creature(number)).coord.m[1][1] * 100 / 4096; }
    s32 framesUntilHeard(s32 sound, s32 most) {
        return framesUntil(most, [&] { return std::ranges::count(soundsStarted, sound) != 0; });
    }
};

} // namespace

TEST_F(Amoeba, LiesFlatUntilSheComesNear) {
    place();
    begin(1510);
    step(40);
    EXPECT_EQ(height(), 37);
    EXPECT_FALSE(sceneIsBattleActive());
    // At 1510 it stayed flat and at 1490 it rises, so the waking distance lies between the two.
    placePlayer(ROOM_MIDDLE_X, Z + 1490, 2048);
    step(2);
    EXPECT_GE(height(), 100);
    EXPECT_TRUE(sceneIsBattleActive());

    begin(2500);
    // She is now at 2500, too far to wake it by coming near, so only the signal can.
    static constexpr TaskDesc POWER = taskRow(
        TASK_PRIORITY_PLAYER, [](Task*) { sceneLatchActionSignal(SCENE_COMBAT_ACTION_SIGNAL_CY_ACTIVE); });
    taskSpawnFromTableOnDefaultList(const_cast<TaskDesc*>(&POWER), 0, 0, 0);
    EXPECT_GE(framesUntil(30, [] { return height() >= 100; }), 0) << "it feels powers";
}

/// It crawls up, touches her, and spits at her. The other one lies far away, and wakes with that.
TEST_F(Amoeba, TouchesHerAndSpits) {
    place();
    placeCreature(gActor102400Tasks, {.x = ROOM_EAST - 300, .z = ROOM_NORTH - 300});
    begin(1000);
    ASSERT_GE(framesUntilHeard(STRIKES, 400), 8);
    EXPECT_EQ(gPlayerStatus.mp, 38);
    EXPECT_EQ(gPlayerStatus.hp, 100);
    EXPECT_EQ(height(1), 37);
    const s16 hp = enemy()->hp;
    placePlayer(ROOM_MIDDLE_X, Z + 2200, 2048);
    EXPECT_GE(framesUntilHeard(SPITS, 300), 90);
    EXPECT_GE(framesUntil(20, [] { return gPlayerStatus.hp < 100; }), 1);
    EXPECT_EQ(enemy()->hp, hp) << "its own fire";
    EXPECT_GE(height(1), 100);
    EXPECT_EQ(gPlayerStatus.mp, 38);
}

TEST_F(Amoeba, ItsFireHurtsWhoeverStandsBetween) {
    place(1);
    placeCreature(gActor04400MadChaserTaskDescs, {.x = ROOM_MIDDLE_X, .z = Z + 1500});
    begin(600);
    ASSERT_GE(framesUntilHeard(STRIKES, 400), 0);
    EXPECT_EQ(gPlayerStatus.mp, 35) << "the red one takes more";
    placePlayer(ROOM_MIDDLE_X, Z + 2600, 2048);
    ASSERT_GE(framesUntilHeard(SPITS, 300), 30);
    // Moves the second creature to the amoeba's own x, into the line of fire.
    rootOf(creature(1)).coord.t[0] = rootOf(creature(0)).coord.t[0];
    const s16 hp = enemy(1)->hp;
    EXPECT_GE(framesUntil(20, [hp] { return !enemy(1) || enemy(1)->hp < hp; }), 1);
}

/// Most shots only shake it. Too many at once stun it for six seconds.
TEST_F(Amoeba, TakesEachWeaponInItsWay) {
    place();
    begin(2500);
    s32 shots = 0;
    const auto isStunned = [&] {
        // Each call deals a hit and lets 16 frames go by, so asking is itself what wears it down.
        hitCreature(hits::GRAZE);
        shots++;
        step(16);
        return !(gWorldCollisionEnemyAttackListHead->flags & WORLD_COLLISION_BODY_PAIR_ENABLED);
    };
    while (shots < 20 && !isStunned()) {
    }
    EXPECT_GE(shots, 2);
    EXPECT_LT(shots, 20);
    EXPECT_EQ(enemy()->hp, 80);
    // The 16 frames stepped after the last shot already belong to the stun, which leaves about 345
    // of 361.
    EXPECT_NEAR(framesUntil(400,
                            [] {
                                return gWorldCollisionEnemyAttackListHead->flags &
                                       WORLD_COLLISION_BODY_PAIR_ENABLED;
                            }),
                361 - 16, 3);
    hitCreature(HURTING);
    step();
    EXPECT_LT(enemy()->hp, 80);
    EXPECT_GT(enemy()->hp, 0);

    for (const u16 mode : {0, 1}) {
        enemy()->place->mode = mode;
        begin(2500);
        EXPECT_EQ(enemy()->hp, mode ? 280 : 80);
        hitCreature(hits::POISON);
        step(3);
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        EXPECT_EQ(gSceneCombatState.bpReward, mode ? 420 : 86);
        if (!mode) {
            // The next turn reaches the placement through enemy(), so this creature must not be
            // stepped until it is gone.
            continue;
        }
        step(70);
        EXPECT_EQ(creature(), nullptr);
        EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
    }
}
