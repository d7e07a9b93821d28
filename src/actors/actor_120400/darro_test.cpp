/*
 * Sends Darro the messages that a scene would send, and checks over the next frames how he walks,
 * which clip runs, and when his hands and his drawing buffer come and go. The fixture places him,
 * starts the room and lets two frames pass, so a test begins with a running figure whose hands are
 * still hidden. The tests then tell him something, step the room, and read his root matrix, his
 * FigureWork or the models of body and hands.
 */
#include "actors/town_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task_fixture.h"
#include "shared/figures/figure.h"
#include "shared/kit/attach.h"
#include "vantic/libgte.h"

#include <cmath>
#include <utility>

namespace {

constexpr s32 WALK = 16, LISTEN = 8;

class Darro : public RoomTest {
protected:
    Darro() {
        // Both offsets differ from zero and from each other, so that HisHandsAreSeenWithHim can
        // tell whether the hands took them over from the body.
        placeCreature(gActor120400DarroCalderTaskDescriptors, {.texturePageOffset = 3, .clutRowOffset = 5});
        startRoom();
        step(2);
    }
    static s32 tell(s32 message, const void* first, const void* second = nullptr) {
        return taskMessageDispatch(creature(), message, taskMessageWord(first), taskMessageWord(second));
    }
    static s32 show(s32 mode) {
        return taskMessageDispatch(creature(), ACTOR_MESSAGE_SET_MODEL_DRAW, mode, 0);
    }
    static const GfxCoord& root() { return *modelObjectFrameOf(creature()); }
    // A turn has 4096 units, and ratan2 answers within half a turn to either side: a heading of
    // 3072 reads as -1024.
    static s32 yaw() { return ratan2(root().coord.m[0][2], root().coord.m[2][2]); }
    static const FigureWork& work() { return workOf<FigureWork>(creature()); }
    static const TmdObject& body() { return *creature()->extra.tmd; }
    static const TmdObject& hand(s32 joint) { return *attachedPartOn(creature(), joint)->extra.tmd; }
    // Gives the number of frames until the walk is over. The limit of 500 keeps a figure that
    // never arrives from hanging the test.
    s32 walk() {
        s32 frames = 0;
        while (work().walk.step && frames < 500) {
            step();
            frames++;
        }
        return frames;
    }
};

} // namespace

TEST_F(Darro, WalksThereAndTurnsAsHeIsTold) {
    show(1);
    const ActorTransform start = {{-700, 0, 300, 0}, {0, 500, 0, 0}};
    tell(ACTOR_MESSAGE_PLACE, &start);
    EXPECT_NEAR(yaw(), 500, 2);
    const ActorTransform target = {{900, 0, 1400, 0}, {0, 3072, 0, 0}};
    tell(ACTOR_MESSAGE_WALK_TO, &target);
    EXPECT_EQ(work().rig.clip, WALK);
    step(12);
    const s32 before = root().coord.t[0];
    step();
    // He moves 32 units a frame along the straight line. That line goes 1600 aside and 1100 ahead,
    // about 1942 in all, so x changes by some 26 a frame.
    EXPECT_NEAR(root().coord.t[0] - before, 32 * 1600 / std::hypot(1600, 1100), 2);

    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    const s32 paused = root().coord.t[0];
    step(5);
    EXPECT_EQ(root().coord.t[0], paused);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;

    // At 32 units a frame the whole way takes about 61 frames; the rest of the 150 is room for
    // turning.
    EXPECT_LT(walk(), 150);
    EXPECT_NEAR(root().coord.t[0], 900, 40);
    EXPECT_NEAR(root().coord.t[2], 1400, 40);
    EXPECT_NEAR(yaw(), 3072 - 4096, 2);
    // No clips came with the order, so he ends in clip 1, his rest.
    EXPECT_EQ(work().rig.clip, 1);
    const s32 there = root().coord.t[2];
    step(20);
    EXPECT_EQ(root().coord.t[2], there);
}

/// South is half a turn to either side: who arrives from the north already looks there.
TEST_F(Darro, TurnsTheShortWayRound) {
    const ActorTransform start = {{0, 0, 900, 0}, {}};
    for (const auto& [x, turns] : {std::pair{0, 2}, {60, 4}, {-60, 4}}) {
        tell(ACTOR_MESSAGE_PLACE, &start);
        const ActorTransform target = {{x, 0, 0, 0}, {0, 2048, 0, 0}};
        tell(ACTOR_MESSAGE_WALK_TO, &target);
        // The first loop passes the frames before he sets out, the second the way itself. What
        // walk() counts afterwards is just the last turn. With x at 60 he arrives about 43 units
        // short of half a turn, with -60 as far off on the other side; the long way round would be
        // nearly a full turn.
        while (work().walk.step && work().walk.velocity.vz == 0) {
            step();
        }
        while (work().walk.velocity.vz != 0) {
            step();
        }
        EXPECT_LE(walk(), turns) << x;
        EXPECT_NEAR(std::abs(yaw()), 2048, 2);
    }
}

TEST_F(Darro, ArrivesInTheClipThatTheScriptNames) {
    // The target is where he already stands, so the test needs no long way. The first clip runs
    // until he arrives, the second from then on.
    const ActorTransform here = {{root().coord.t[0], 0, root().coord.t[2], 0}, {}};
    const ActorMotionWalkAnim clips = {14, LISTEN};
    tell(ACTOR_MESSAGE_WALK_TO, &here, &clips);
    EXPECT_EQ(work().rig.clip, 14);
    walk();
    EXPECT_EQ(work().rig.clip, LISTEN);
}

/// Some figures go on in the clip that runs when they are sent on, others begin it anew.
TEST_F(Darro, MayKeepTheClipThatRuns) {
    const ActorTransform target = {{900, 0, 1400, 0}, {}};
    // The figure reads its traits through a pointer, so the test can point it to a copy and change
    // keepsClip there.
    FigureSpec traits = *work().traits;
    workOf<FigureWork>(creature()).traits = &traits;
    for (const bool keeps : {false, true}) {
        traits.keepsClip = keeps;
        tell(ACTOR_MESSAGE_WALK_TO, &target);
        step(12);
        tell(ACTOR_MESSAGE_WALK_TO, &target);
        // Slot 1 shows what the blend starts from: the walk clip itself if it was kept, a captured
        // pose if the clip began anew.
        const u16 leaves = work().rig.context.slots[1].currentPose.indices.setIndex;
        EXPECT_EQ(leaves, keeps ? WALK : ANIMATION_SET_CAPTURED);
    }
}

TEST_F(Darro, HisHandsAreSeenWithHim) {
    ASSERT_TRUE(attachedPartOn(creature(), 8) && attachedPartOn(creature(), 12));
    EXPECT_EQ(hand(8).texturePageOffset, 3);
    EXPECT_EQ(hand(12).clutRowOffset, 5);
    EXPECT_EQ(hand(8).coords->parent, &body().coords[8]);
    EXPECT_TRUE(hand(8).flags & TMD_HIDDEN);
    show(1);
    step();
    EXPECT_FALSE(hand(8).flags & TMD_HIDDEN);
    EXPECT_TRUE(body().buffer && hand(12).buffer);
    EXPECT_EQ(show(4), 1);
    EXPECT_FALSE(body().flags & TMD_HIDDEN);

    show(2);
    step(2);
    // A release takes effect late: the buffer is still there after two frames and gone after the
    // third.
    EXPECT_TRUE(body().buffer) << "the last pictures may still need it";
    EXPECT_TRUE(hand(12).flags & TMD_HIDDEN);
    step();
    EXPECT_FALSE(body().buffer);
}

TEST_F(Darro, KeepsHisBufferWhenHeIsShownAgainAtOnce) {
    for (const s32 mode : {1, 3}) {
        show(1);
        show(2);
        // Two frames is just before the buffer would go. Five more frames then show that the
        // pending release was called off.
        step(2);
        show(mode);
        step(5);
        EXPECT_TRUE(body().buffer) << mode;
    }
}

TEST_F(Darro, TakesHisHandsAlong) {
    const Task* const left = attachedPartOn(creature(), 8);
    // Read beforehand, because the hand's task must not be touched once the body is destroyed.
    const TaskFunc following = left->callback;
    enemyDestroy(enemy(), creature());
    EXPECT_EQ(tasksRunning(following), 0);
    step(5);
}
