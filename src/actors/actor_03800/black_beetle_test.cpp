/*
 * Runs the beetle's task frame by frame in a test room and checks what can be seen of it: hp, the
 * matrix of its root, sounds, rewards and the state of the battle. Each test calls begin(), which
 * puts creature and heroine in place and runs two frames. Then it gives a cue, such as a noise, a
 * hit or a phase of the shrine, and lets time pass with step() or framesUntil(). The lower bounds
 * on framesUntil() keep a reaction from coming too early.
 */
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect.h"
#include "main/models/angles.h"
#include "main/models/model_object.h"
#include "main/tasks/task_fixture.h"
#include "main/tasks/task_rows.h"
#include "shared/moves/steering.h"
#include "vantic/libgte.h"

namespace {

constexpr s32 LANDS = 0x40260002;
constexpr u16 ON_CEILING = 20, AT_SHRINE = 30;

class BlackBeetle : public RoomTest {
protected:
    /// She stands in the north, and the beetle looks there.
    void begin(AreaPlacement how = {}) {
        placeCreature(&gActor03800BlackBeetleTaskDesc, how);
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300);
        step(2);
    }
    /// As long as the room is there, and after she has begun her frame.
    static void makeNoise() {
        // The task doesn't end itself, so it latches the signal anew whenever it runs.
        static constexpr TaskDesc NOISE =
            taskRow(TASK_PRIORITY_PLAYER, [](Task*) { sceneLatchActionSignal(1); });
        TaskDesc row = NOISE;
        taskSpawnFromTable(&row, 0, 0, nullptr);
    }
    static const MATRIX& root() { return modelObjectFrameOf(creature())->coord; }
    /// The way of its head, also upside down.
    static s32 facing() { return ratan2(root().m[0][2], root().m[2][2]); }
    // The hit is only set up by hitCreature(); the one frame after it takes the hp away.
    s32 damageOf(s32 key) {
        const s32 before = enemy()->hp;
        hitCreature(key);
        step();
        return before - enemy()->hp;
    }
};

} // namespace

TEST_F(BlackBeetle, ChargesAtANoiseAndButtsTheHarderTheFasterItIs) {
    begin({.z = ROOM_SOUTH + 500});
    step(60);
    EXPECT_FALSE(sceneIsBattleActive()) << "it doesn't see her";

    makeNoise();
    EXPECT_GE(framesUntil(90, [] { return gPlayerStatus.hp < 100; }), 40);
    EXPECT_NEAR(gPlayerStatus.hp, 100 - 18, 1);
    EXPECT_TRUE(sceneIsBattleActive());
    // South has the smaller z and she stands in the north, so a falling z means away from her.
    const s32 z = root().t[2];
    step(15);
    EXPECT_LT(root().t[2], z - 1000) << "it leaps back";
}

TEST_F(BlackBeetle, LiesHelplessOnItsBackForAWhile) {
    begin();
    // Taken while it still stands, as the measure for the same hit on its back: if this takes 5,
    // the later one must take 11 or more.
    const s32 graze = damageOf(hits::GRAZE);
    s32 z = root().t[2];
    damageOf(hits::FELL);
    step(40);
    EXPECT_LT(root().t[2], z - 1000) << "it slides away from her";
    EXPECT_GT(damageOf(hits::GRAZE), 2 * graze);
    step(30);
    // Measured anew after the slide, so that the first growth of z is its way back to her.
    z = root().t[2];
    const s32 lay = framesUntil(600, [z] { return root().t[2] > z; });
    EXPECT_GE(lay, 240);
    EXPECT_LT(lay, 600) << "it gets up and comes for her";
}

TEST_F(BlackBeetle, DropsFromTheCeilingWhenItHearsHer) {
    begin({.mode = ON_CEILING, .y = -1400});
    step(100);
    EXPECT_EQ(root().t[1], -1400);
    // In the matrix 4096 stands for one, so -4000 allows a tilt of some 12 degrees from fully
    // upside down.
    EXPECT_LT(root().m[1][1], -4000) << "upside down";
    makeNoise();
    EXPECT_GE(framesUntil(60, [] { return root().m[1][1] > 4000; }), 15);
    step(10);
    EXPECT_NEAR(root().t[1], 0, 150);
}

/// A stun that is still to come when it lands doesn't throw it off again.
TEST_F(BlackBeetle, AStunThrowsItOffItsPerchOnce) {
    begin({.mode = ON_CEILING, .y = -1400, .yaw = 700});
    // The flag is set by hand, so no hit takes hp or pushes it.
    enemy()->reactionFlags |= ENEMY_REACTION_BUILDUP;
    s32 hung = 0;
    EXPECT_GE(framesUntil(60,
                          [&hung] {
                              const bool lies = root().m[1][1] > 4000;
                              // Keeps the facing of the last frame before it lies upright, to
                              // compare with the one after the fall.
                              hung = lies ? hung : facing();
                              return lies;
                          }),
              1);
    EXPECT_NEAR(yawDifference(hung, facing()), 0, 2) << "it doesn't turn as it falls";
    // Upside down, its head points half a turn away from the yaw it was placed with.
    EXPECT_NEAR(yawDifference(700 + HALF_TURN, hung), 0, 200);
    EXPECT_EQ(std::ranges::count(soundsStarted, LANDS), 1);
    step(20);
    // The first landing has left the list by now, and no second one may have come.
    EXPECT_EQ(std::ranges::count(soundsStarted, LANDS), 0);
    EXPECT_FALSE(enemy()->reactionFlags & ENEMY_REACTION_BUILDUP);
    EXPECT_GE(framesUntil(3000, [] { return gPlayerStatus.hp < 100; }), 240)
        << "it gets up and comes for her";
}

/// Killed under the ceiling, it falls first.
TEST_F(BlackBeetle, DiesWhereItFalls) {
    begin({.mode = ON_CEILING, .y = -1400});
    enemy()->hp = 1;
    hitCreature(hits::FELL);
    step();
    // The stun comes after the deadly hit and must neither keep it alive nor cost the reward.
    enemy()->reactionFlags |= ENEMY_REACTION_BUILDUP;
    EXPECT_GE(framesUntil(200, [] { return !creature(); }), 70);
    EXPECT_EQ(gSceneCombatState.bpReward, 53);
}

TEST_F(BlackBeetle, BurstsIntoMorePiecesWhenItIsTheLast) {
    // Placed before begin() starts the room, so both beetles are there from the first frame.
    placeCreature(&gActor03800BlackBeetleTaskDesc, {.x = ROOM_WEST + 600, .z = ROOM_MIDDLE_Z});
    begin();
    for (const s32 number : {0, 1}) {
        enemy(number)->hp = 1;
        hitCreature(hits::GRENADE, number);
        step(5);
        // The first one's 2 pieces are still flying when the second bursts into 3, which makes 5.
        EXPECT_EQ(tasksRunning(taskGetDesc(TASK_BANK_WORLD, TASK_BANK4_BURST_MODEL_PART_SLOT)->callback),
                  number == 0 ? 2 : 2 + 3);
    }
    step(70);
    EXPECT_EQ(creature(1), nullptr);
    EXPECT_EQ(gSceneCombatState.bpReward, 2 * 53);
}

/// The scene may have been over before it was there.
TEST_F(BlackBeetle, CanBeHitAtTheShrineAlsoWhenItMissedTheScene) {
    begin({.mode = AT_SHRINE});
    const auto canBeHit = [] {
        const WorldCollisionBody* body = gWorldCollisionEnemyBodyListHead;
        // A beetle whose body isn't in the list at all ends at null and counts as one that can't
        // be hit.
        while (body && body->context.contacts != enemy()->recs) {
            body = body->next;
        }
        return body && body->flags & WORLD_COLLISION_BODY_PAIR_ENABLED;
    };
    EXPECT_FALSE(canBeHit());
    // Goes straight to phase 2; the next test passes through phase 1 first.
    gSceneCombatState.shrineEnemyPhase = 2;
    step(100);
    EXPECT_TRUE(canBeHit());
    EXPECT_TRUE(sceneIsBattleActive());
}

TEST_F(BlackBeetle, IsNotThereUntilTheShrineCallsIt) {
    begin({.mode = AT_SHRINE});
    placePlayer(root().t[0], root().t[2] + 250);
    step(30);
    EXPECT_EQ(gPlayerStatus.hp, 100) << "what isn't there can't hurt her";
    EXPECT_FALSE(sceneIsBattleActive());
    placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300);
    EXPECT_EQ(enemy()->node.state.parts.flags, WORLD_TARGET_NOT_LOCKABLE);
    gSceneCombatState.shrineEnemyPhase = 1;
    step();
    EXPECT_TRUE(sceneIsBattleActive());
    gSceneCombatState.shrineEnemyPhase = 2;
    // A copy, since root() refers to the live matrix, which would be equal to itself in every
    // frame.
    const MATRIX before = root();
    EXPECT_GE(framesUntil(150, [&] { return root().t[0] != before.t[0] || root().t[2] != before.t[2]; }), 89);
}
