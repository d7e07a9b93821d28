/*
 * Puts one stinger and the player into a test room, forces an action or a hit, lets frames pass
 * and compares energy, health, tasks and collision lists with what the action should leave. The
 * fixture builds the room and runs two frames before a test begins, so the stinger may already
 * have noticed her by then. Bounds on framesUntil are lower limits taken from the clip frames; a
 * bound of 0 asks only that the event came in time.
 */
#include "actors/actor_00300/actor_00300.h"

#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task_fixture.h"

#include <algorithm>
#include <utility>

namespace {

using namespace actor_00300;

// The stinger keeps a pointer to these, so they must outlive it.
constexpr PatrolPoint ROUND[] = {{700, 300}, {700, 900}};

class Stinger : public RoomTest {
protected:
    /// It looks to the north, where she stands.
    Stinger() {
        placeCreature(gActor00300Tasks, {.x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 800});
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 500, 2048);
        step(2);
        // Replaces whatever choosePatrol found, so the tests don't depend on the table of rooms.
        stinger().patrolPoints = ROUND;
        stinger().patrolPointCount = 2;
    }
    // Fetched anew on each call, because the creature changes when a room starts again. It must
    // still be alive.
    static Work& stinger() { return workOf<Work>(creature()); }
    s32 heard(s32 sound) const { return static_cast<s32>(std::ranges::count(soundsStarted, sound)); }

    static s32 fireballs() { return tasksRunning(fireballTask); }
    /// As it chooses when it has seen her.
    void starts(Action action, Attack attack = ATTACK_DRAIN) {
        stinger().enter(action);
        stinger().timer = 90;
        stinger().attackTimer = 900;
        stinger().fireballAttack = attack;
    }
};

} // namespace

TEST_F(Stinger, WalksItsRoundUntilItSeesHer) {
    placePlayer(ROOM_WEST + 300, ROOM_SOUTH + 300);
    step(2);
    // During the fixture's two frames she stood in view, so the alert has to be emptied and the
    // round begun again.
    stinger().alertTimer = 0;
    stinger().enter(ACTION_PATROL);
    // Stops on an alarm as well, since patrol is action 0. At least 20 frames show that it walked
    // there.
    EXPECT_GE(framesUntil(300, [] { return stinger().patrolPoint == 1 || stinger().action; }), 20);
    placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 500, 2048);
    EXPECT_GE(framesUntil(300, [] { return stinger().action == ACTION_PURSUE; }), 0);
    EXPECT_EQ(stinger().mp, 40);
}

TEST_F(Stinger, DoesNothingWithoutARound) {
    stinger().patrolPoints = nullptr;
    // Without a round even a heavy hit goes unnoticed: health stays at 400.
    hitCreature(hits::FELL);
    step(60);
    EXPECT_EQ(enemy()->hp, 400);
    EXPECT_EQ(stinger().action, ACTION_PATROL);
}

TEST_F(Stinger, ThrowsAFireballThatHitsHer) {
    starts(ACTION_FIREBALL, ATTACK_FIREBALL_POISON);
    const s32 charged = framesUntil(250, [] { return fireballs() == 1; });
    // 98 frames of charge and 14 of release before the fireball leaves.
    EXPECT_GE(charged, 98 + 14);
    EXPECT_EQ(gPlayerStatus.hp, 100);
    EXPECT_GE(framesUntil(30, [] { return gPlayerStatus.hp < 100; }), 1);
    creature()->state = TASK_DEATH; // it outlives who threw it
    EXPECT_GE(framesUntil(120, [] { return fireballs() == 0; }), 50);
}

TEST_F(Stinger, LeavesNoFireballBehindInTheNextRoom) {
    starts(ACTION_FIREBALL, ATTACK_FIREBALL_DARKNESS);
    ASSERT_GE(framesUntil(250, [] { return fireballs() == 1; }), 0);
    startRoom(ROOM_SECOND);
    step(2);
    EXPECT_EQ(fireballs(), 0);
    // The fireball's attack body must leave the list along with its task.
    EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
}

TEST_F(Stinger, DrainsHerEnergyOnceAStrike) {
    GfxCoord& root = rootOf(creature());
    // Straight ahead and within the arm's reach.
    placePlayer(root.coord.t[0], root.coord.t[2] + 1100, 2048);
    gPlayerStatus.mp = 50;
    starts(ACTION_DRAIN);
    EXPECT_TRUE(drainArmOf(creature())->extra.tmd->flags & TMD_HIDDEN);
    // Twenty steps of 256, complete at frame 35 of the clip, after at least one frame of aiming.
    ASSERT_GE(framesUntil(150, [] { return stinger().drainScaleY == 5120; }), 36);
    EXPECT_FALSE(drainArmOf(creature())->extra.tmd->flags & TMD_HIDDEN);
    EXPECT_GE(framesUntil(60, [] { return stinger().action == ACTION_PURSUE; }), 15);
    // The strike body is on from frame 32 to 55, yet only 20 moves from her 50 to its 40.
    EXPECT_EQ(gPlayerStatus.mp, 30);
    EXPECT_EQ(stinger().mp, 60);
    step();
    EXPECT_TRUE(drainArmOf(creature())->extra.tmd->flags & TMD_HIDDEN);
}

TEST_F(Stinger, StrikesNoLongerWhenItIsStunned) {
    const auto strikes = [] { return stinger().drain.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED; };
    starts(ACTION_DRAIN);
    ASSERT_GE(framesUntil(150, strikes), 32);
    // Stunned in the middle of the strike, where the drain's own ending never runs.
    enemy()->reactionFlags |= ENEMY_REACTION_BUILDUP;
    step();
    EXPECT_FALSE(strikes());
}

TEST_F(Stinger, FightsWithoutItsArmWhenThereIsNone) {
    // The row is emptied just long enough for the room to start without an arm. It is put back
    // before the first check, so a failure can't spoil the table for other tests.
    TaskDesc& arm = gActor00300Tasks[ROW_DRAIN_ARM];
    const TaskDesc whole = std::exchange(arm, {});
    startRoom();
    step(2);
    arm = whole;
    ASSERT_FALSE(drainArmOf(creature()));
    stinger().patrolPoints = ROUND;
    gPlayerStatus.mp = 50;
    starts(ACTION_DRAIN);
    // The strike still plays out its 55 frames, but no energy moves.
    EXPECT_GE(framesUntil(250, [] { return stinger().action == ACTION_PURSUE; }), 55);
    EXPECT_EQ(stinger().mp, 40);
    EXPECT_EQ(gPlayerStatus.mp, 50);
}

TEST_F(Stinger, HealsItselfBelowHalfOfItsHealth) {
    // With 24 energy it can afford either choice, so health alone decides: 200 of 400 leads to
    // fire and leaves 19, 199 to healing and leaves 4. A fireball draw of 0 costs the same 5, so
    // chance doesn't matter.
    for (const auto& [hp, action] : {std::pair{s16{200}, false}, {s16{199}, true}}) {
        stinger().enter(ACTION_PURSUE);
        stinger().alertTimer = 400;
        enemy()->hp = hp;
        stinger().mp = 24;
        ASSERT_GE(framesUntil(200, [] { return stinger().mp != 24; }), 0);
        EXPECT_EQ(stinger().action == ACTION_HEAL, action) << hp;
        EXPECT_EQ(stinger().mp, action ? 4 : 19);
    }
    // The second case goes on: 100 health arrives after 51 frames of charge and 19 of release.
    EXPECT_GE(framesUntil(100, [] { return enemy()->hp == 299; }), 51 + 19);
}

/// A graze only twists its chest, a heavy hit fells it; the last one burns it.
TEST_F(Stinger, FallsAndDiesAndPays) {
    hitCreature(hits::GRAZE);
    step();
    EXPECT_NE(stinger().twist.angles.vx, 0);
    EXPECT_EQ(stinger().action, ACTION_PURSUE);

    // Otherwise the cooldown from the graze could swallow this hit.
    stinger().hits.cooldown = 0;
    hitCreature(hits::FELL);
    step(3);
    EXPECT_EQ(stinger().step, HURT_DOWN);
    // Falling takes 32 or 34 frames and getting up 43.
    EXPECT_GE(framesUntil(100, [] { return stinger().action == ACTION_PURSUE; }), 70);

    stinger().hits.cooldown = 0;
    // With 1 health left a graze is enough, and as it doesn't burst, the whole fall comes before
    // the end.
    enemy()->hp = 1;
    hitCreature(hits::GRAZE);
    EXPECT_GE(framesUntil(150, [] { return !creature(); }), 32 + 60);
    EXPECT_EQ(gSceneCombatState.expReward, 105);
    EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
    EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
}

TEST_F(Stinger, BurstsIntoFivePieces) {
    const auto pieces = [] { return effectsLiving(EFFECT_BURST_BODY_PART_BANK4); };
    enemy()->hp = 1;
    hitCreature(hits::GRENADE);
    // The model is hidden first; the pieces appear within the two frames that follow.
    step(2);
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
    EXPECT_EQ(pieces(), 0);
    step(2);
    EXPECT_EQ(pieces(), 5);
    EXPECT_GE(framesUntil(90, [] { return !creature(); }), 50);
}

TEST_F(Stinger, ObeysAScene) {
    const auto tell = [](s32 message, TaskMessageWord word) {
        taskMessageDispatch(creature(), message, word, 0);
    };
    // While an event runs the stinger is hidden until the scene asks for it to be drawn.
    gGameSession->eventState = 1;
    step();
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
    tell(ACTOR_MESSAGE_SET_MODEL_DRAW, 1);
    step();
    EXPECT_FALSE(creature()->extra.tmd->flags & TMD_HIDDEN);
    // Command 0 leaves it alone, command 1 removes it at once, without a frame in between.
    const ActorCommand stays = {.context = {}, .command = 0}, goes = {.context = {}, .command = 1};
    tell(ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&stays));
    EXPECT_NE(creature(), nullptr);
    tell(ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&goes));
    EXPECT_EQ(creature(), nullptr);
    // The session is global, so the event is ended here for whatever runs next.
    gGameSession->eventState = 0;
}
