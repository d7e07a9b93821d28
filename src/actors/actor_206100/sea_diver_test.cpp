/*
 * Puts the diver into a plain test room and steps it frame by frame, reading its work, its tasks
 * and its joints. Two tests spawn it from its own descriptors, to see it circle outside and fold
 * its neck. The other two use the test room's descriptor, which starts it in the fight, so they
 * can go straight to shots and dives. In each test the creature is chosen before begin() starts
 * the room and places the player.
 */
#include "actors/actor_206100/sea_diver.h"
#include "actors/actor_206100/sea_diver_fixture.h"
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "main/tasks/task.h"
#include "shared/kit/joints.h"

#include <cmath>
#include <set>

namespace {

using namespace actor_206100;

class SeaDiver : public RoomTest {
protected:
    void begin() {
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 500, 2048);
        step(2);
    }
    static Work& diver() { return workOf<Work>(creature()); }
    /// All that have left its mouth so far; ask in each frame.
    s32 shots() {
        std::set<const Task*> flying;
        for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
            if (task->callback == shotTask && task->release) {
                flying.insert(task);
                mShots += !mFlying.contains(task);
            }
        }
        mFlying = flying;
        return mShots;
    }
    /// How large the head is drawn along an axis of its own; 4096 is its size.
    static double headSize(s32 axis) {
        const MATRIX head = inRoom(partOf(creature(), HEAD));
        // The length of a matrix column is the scale along that axis, whichever way the head is
        // turned.
        return std::hypot(head.m[0][axis], head.m[1][axis], head.m[2][axis]);
    }
    static s32 neckLength() {
        return distanceBetween(jointPlace(partOf(creature(), LOWER_NECK)),
                               jointPlace(partOf(creature(), HEAD)));
    }

private:
    std::set<const Task*> mFlying;
    s32 mShots = 0;
};

} // namespace

/// Where no bog diver can live, none of those that it sends is killed: it goes on sending, and stays outside.
TEST_F(SeaDiver, CountsTheDeadAlone) {
    placeCreature(gActor206100SeaDiverTaskDescriptors);
    begin();
    step(1500);
    EXPECT_EQ(creature()->state, CIRCLES);
    EXPECT_EQ(diver().killed, 0);
    EXPECT_LE(diver().sent, 2);
    EXPECT_TRUE(sceneIsBattleActive());
    EXPECT_TRUE(enemy()->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE);
}

TEST_F(SeaDiver, FoldsItsNeckBehindAHeadOfFullSize) {
    placeCreature(gActor206100SeaDiverTaskDescriptors);
    begin();
    // Time enough for the neck to straighten first and shrink after that.
    step(120);
    const s32 folded = neckLength();
    for (const s32 axis : {0, 1, 2}) {
        EXPECT_NEAR(headSize(axis), 7850, 200) << axis;
    }
    diver().isNeckFolded = false;
    step(40);
    // Folded, the neck goes down to a sixth of its length, so three times that shows it has
    // clearly stretched. The head must keep its size throughout, because it is scaled up by as
    // much as the neck is scaled down.
    EXPECT_GT(neckLength(), 3 * folded);
    for (const s32 axis : {0, 1, 2}) {
        EXPECT_NEAR(headSize(axis), 7850, 200) << axis;
    }
}

TEST_F(SeaDiver, SpitsSixTimesUnlessABlastEndsIt) {
    placeCreature(&gTestRoomSeaDiver);
    for (const bool isBlasted : {false, true}) {
        begin();
        // The count runs on from the first round into the second, so each round starts from its
        // own.
        const s32 before = shots();
        s32 seen = before;
        for (s32 frame = 0; frame < 160 && diver().phase != DIVES; frame++) {
            step();
            seen = shots();
            // The blast comes as soon as the second shot is out, and none may follow it.
            if (isBlasted && seen - before == 2) {
                hitCreature(hits::GRENADE);
            }
        }
        EXPECT_EQ(seen - before, isBlasted ? 2 : 6);
    }
}

/// Under water nobody can aim at it. It comes up again.
TEST_F(SeaDiver, DivesAndComesUp) {
    placeCreature(&gTestRoomSeaDiver);
    begin();
    const auto isLockable = [] { return !(enemy()->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE); };
    EXPECT_TRUE(isLockable());
    EXPECT_GE(framesUntil(400, [&] { return !isLockable(); }), 100);
    const s32 below = framesUntil(900, isLockable);
    EXPECT_GE(below, 45);
    EXPECT_LE(below, 200);
    const VECTOR3 place = placeOf(rootOf(creature()).coord);
    // The diver may go 400 from the middle, and one more is left for rounding.
    EXPECT_LE(std::hypot(place.vx, place.vz), 401);
    const s16 hp = enemy()->hp;
    // Once it can be aimed at again, a shot must hurt it.
    hitCreature(hits::SHOT);
    step(2);
    EXPECT_LT(enemy()->hp, hp);
}
