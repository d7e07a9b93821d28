/*
 * Drives Oskvar's arms frame by frame through the parts fixture: orders and hits go to an arm's
 * slot, and the outcome is read from its hit points, its slot, its model and the player's mode.
 * The tests cover wearing an arm down and tearing it off, the flight of a torn arm, the throw that
 * a blow causes, and her recovery once the arm has gone. Frame numbers are part of what is tested,
 * so a change to the timing of the attack or the wait shows up here.
 */
#include "actors/actor_503500/arm.h"

#include "actors/actor_503500/parts_fixture.h"
#include "shared/kit/joints.h"

namespace {

using namespace actor_503500;

class OskvarsArms : public OskvarsParts {
protected:
    void expose(Slot arm) {
        order(arm, ORDER_BECOME_TARGET);
        step(2);
    }
    bool canBeHit(Slot arm) {
        for (const WorldCollisionBody* body = gWorldCollisionEnemyBodyListHead; body; body = body->next) {
            // A body is recognised by its contact array, which is the one the part's recs point
            // to. An arm without a body in the list can't be hit.
            if (body->context.contacts == part(arm)->recs) {
                return body->flags & WORLD_COLLISION_BODY_PAIR_ENABLED;
            }
        }
        return false;
    }
    /// Below the hand that strikes, in the frames in which it hurts. Gives whether it throws her.
    bool isThrownBy(Slot arm, s32 from, s32 to) {
        const s32 hand = isLeft(arm) ? LEFT_HAND : RIGHT_HAND;
        order(arm);
        step(2);
        // Two steps have passed since the order, so the count begins at 2. Outside the window she
        // stands at ROOM_WEST + 300, out of the hand's way, so that a throw tells something about
        // the frames from `from` to `to`.
        for (s32 frame = 2; torso()->isBusy[arm] && actor().mode != GAME_ACTOR_MODE_SCRIPTED; frame++) {
            const VECTOR3 place = jointPlace(partOf(torsoTask(), hand));
            placePlayer(frame < from || frame > to ? ROOM_WEST + 300 : place.vx, place.vz);
            rootOf(player()).coord.t[1] = place.vy + 800;
            step();
        }
        return actor().mode == GAME_ACTOR_MODE_SCRIPTED;
    }
};

/// It strikes on without hit points, and has some again after a while. Only a blast tears it off then.
TEST_F(OskvarsArms, IsOnlyTornOffWhenItIsSpent) {
    const Slot arm = SLOT_ARM_RIGHT;
    const s32 blast = attackThat(DAMAGE_PLAYER_REACTION_EXPLOSION),
              shot = attackThat(DAMAGE_PLAYER_REACTION_STAGGER);
    EXPECT_FALSE(canBeHit(arm));
    expose(arm);
    EXPECT_TRUE(canBeHit(arm));

    hit(arm, blast);
    step(40);
    ASSERT_FALSE(isSlotEmpty(arm));
    EXPECT_LT(part(arm)->hp, 1000);
    part(arm)->hp = 1;
    hit(arm, shot);
    step();
    ASSERT_FALSE(isSlotEmpty(arm));
    EXPECT_EQ(part(arm)->hp, 0);
    step(300);
    hit(arm, shot); // that doesn't make it wait any longer
    // The arm has now been spent for 1 + 300 + 298 = 599 frames, and 4 more must bring its hit
    // points back. Had the second shot begun the wait anew, they would still be 0 then.
    step(298);
    EXPECT_EQ(part(arm)->hp, 0);
    step(4);
    EXPECT_EQ(part(arm)->hp, 100);

    part(arm)->hp = 1;
    hit(arm, blast);
    step(2);
    EXPECT_TRUE(isSlotEmpty(arm));
}

/// Its own model is seen from then on, where the torso's mesh had it.
TEST_F(OskvarsArms, FliesOffFallsAndBurns) {
    const Slot arm = SLOT_ARM_LEFT;
    const Task* const task = part(arm)->task;
    expose(arm);
    EXPECT_TRUE(task->extra.tmd->flags & TMD_HIDDEN);
    part(arm)->hp = 1;
    hit(arm, attackThat(DAMAGE_PLAYER_REACTION_EXPLOSION));
    step(20);
    EXPECT_TRUE(task->extra.tmd->flags & TMD_HIDDEN);
    VECTOR3 hand = {};
    while (task->extra.tmd->flags & TMD_HIDDEN) {
        // Read before the step, so after the loop it holds the hand's last place before the arm's
        // own model appeared.
        hand = jointPlace(partOf(torsoTask(), LEFT_HAND));
        step();
    }
    EXPECT_LT(distanceBetween(hand, jointPlace(partOf(task, 3))), 300);
    EXPECT_EQ(torso()->shoulders[0].scale.vx, 0) << "the torso has none any more";
    step(45);
    const s32 height = rootOf(task).coord.t[1];
    step(20);
    // Y grows downwards, so a larger value means that it has fallen.
    EXPECT_GT(rootOf(task).coord.t[1], height + 100);
    EXPECT_GE(framesUntil(60, [&] { return !isThere(task); }), 10);
    EXPECT_EQ(shownEffects(), 0);
}

TEST_F(OskvarsArms, ThrowsWhomItHitsAndLetsHerGo) {
    EXPECT_FALSE(isThrownBy(SLOT_ARM_RIGHT, 0, 110)) << "before it swings";
    const s32 hp = gPlayerStatus.hp;
    ASSERT_TRUE(isThrownBy(SLOT_ARM_RIGHT, 123, 140));
    const VECTOR3 from = playerActorPlace();
    step(8);
    EXPECT_LT(gPlayerStatus.hp, hp);
    EXPECT_GT(distanceBetween(from, playerActorPlace()), 200);
    EXPECT_GE(framesUntil(400, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }), 20);

    // Without the orbs in that shoulder it is faster.
    taskKill(part(SLOT_LARGE_ORB_EMITTER_LEFT)->task);
    step(60);
    gPlayerStatus.hp = gPlayerStatus.hpMax;
    EXPECT_TRUE(isThrownBy(SLOT_ARM_LEFT, 82, 94));
    EXPECT_GE(framesUntil(400, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }), 20);
}

/// The arm is torn off meanwhile.
TEST_F(OskvarsArms, SheGetsUpAlsoWhenItHasGone) {
    ASSERT_TRUE(isThrownBy(SLOT_ARM_RIGHT, 123, 140));
    taskKill(part(SLOT_ARM_RIGHT)->task);
    EXPECT_GE(framesUntil(400, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }), 40);
}

} // namespace
