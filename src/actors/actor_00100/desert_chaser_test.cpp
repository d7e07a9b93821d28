/*
 * Plays a desert chaser and the heroine against each other in a test room, frame by frame, and
 * checks what it does, what is heard, what she suffers and what is left when it is gone. A test
 * forces a state, hits the chaser or changes its work, then steps the room. Where timing matters,
 * framesUntil counts the frames until a condition holds, so a lower bound catches a state that
 * ends too soon as well as one that doesn't end in time. The helpers reach the chaser through
 * creature(), so they need it alive.
 */
#include "shared/creatures/desert_chaser/desert_chaser.h"

#include "actors/strangers.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect.h"
#include "main/models/model_object.h"
#include "main/pads/pad.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task_fixture.h"

#include <algorithm>

namespace {

using namespace desert_chaser;

constexpr s16 FAR_EAST = ROOM_EAST - 300;

class DesertChaser : public RoomTest {
protected:
    /// Along the west wall, to the north: it doesn't see her in the east.
    DesertChaser() {
        // The creature is placed before the room starts and the heroine after it; the two steps
        // let the chaser spawn and run before a test begins.
        placeCreature(&gActor00100DesertChaserTaskDesc, {.x = ROOM_WEST + 350, .z = ROOM_MIDDLE_Z});
        startRoom();
        placePlayer(FAR_EAST, ROOM_MIDDLE_Z, 1024);
        step(2);
    }
    static ChaserWork& chaser() { return workOf<ChaserWork>(creature()); }
    static MATRIX& root() { return modelObjectFrameOf(creature())->coord; }
    s32 heard(s32 sound) const { return static_cast<s32>(std::ranges::count(soundsStarted, sound)); }

    void becomes(ChaserState state) {
        chaser().become(state);
        step();
    }
    /// It runs at her as it does after a noise.
    bool catchesHer() {
        becomes(CHASER_PURSUES);
        return framesUntil(200, [] { return chaser().hold.isOn; }) >= 0;
    }
};

} // namespace

TEST_F(DesertChaser, IsHeardOnceForEachStep) {
    s32 right = 0, left = 0;
    // Its walk takes 36 frames at 17 sixteenths a step.
    for (s32 frame = 0; frame < 50 * 36 * 16 / 17; frame++) {
        chaser().holdOff = 9; // it may notice her, but won't leap
        step();
        right += heard(CHASER_SOUND_STEP_1);
        left += heard(CHASER_SOUND_STEP_2);
        ASSERT_EQ(chaser().clips.main.clip, CHASER_WALK);
    }
    // The loop runs 1694 frames, 50 walk cycles of about 34 each. Where the walk stood at the
    // start can add or take a step.
    EXPECT_NEAR(right, 50, 1);
    EXPECT_NEAR(left, 50, 1);
}

TEST_F(DesertChaser, LeapsAtHerAndThrowsHer) {
    ASSERT_TRUE(catchesHer());
    EXPECT_EQ(chaser().state, CHASER_THROWS);
    EXPECT_EQ(gPlayerStatus.hp, 100 - 30);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    EXPECT_GE(framesUntil(120, [] { return !chaser().hold.isOn; }), 50) << "she has to get up";
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
    // States are compared by number: in this build's table the throw stands at 30 and the leap
    // back at 31.
    EXPECT_GT(chaser().previousState, CHASER_THROWS) << "it has leapt back meanwhile";
    EXPECT_GT(distanceTo(*modelObjectFrameOf(creature()), playerActorPlace()), 1000);
}

TEST_F(DesertChaser, FreesHerWhenAScriptRemovesIt) {
    ASSERT_TRUE(catchesHer());
    // The hold lasts at least 50 frames, so after 20 the script takes the chaser away in the
    // middle of it.
    step(20);
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_EXIT_PLACED_ACTORS, 0, 0);
    EXPECT_EQ(creature(), nullptr);
    EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
    gSceneCombatState = {};
    placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
    step(30);
    const s32 before = playerActorPlace().vz;
    gGameSession->padHeld = PAD_UP;
    step(30);
    EXPECT_GT(std::abs(playerActorPlace().vz - before), 200) << "she can walk";
}

TEST_F(DesertChaser, ForgetsHerWhenSheLeavesTheRoom) {
    ASSERT_TRUE(catchesHer());
    startRoom(ROOM_SECOND);
    step(2);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
}

/// Where a room has an edge, a wall that stops her flight doesn't save her.
TEST_F(DesertChaser, ThrowsHerOverAnEdge) {
    // The real build is a shared constant, so the test bends a copy and points this one chaser at
    // it.
    ChaserBuild build = *chaser().build;
    build.isAtEdge = [](const VECTOR3&) { return true; };
    build.leadsOverEdge = [](const VECTOR3&, s32) { return true; };
    chaser().build = &build;
    placePlayer(FAR_EAST, ROOM_SOUTH + 500, 3072);
    ASSERT_TRUE(catchesHer());
    EXPECT_GE(framesUntil(90, [] { return gPlayerStatus.hp <= 0; }), 20);
    EXPECT_EQ(playerActorPlace().vy, 6000);
    EXPECT_GT(gGameSession->deathSoundCountdown, 100);
}

TEST_F(DesertChaser, MeetsNobodyUntilItHasLeaptIn) {
    // Both bodies must have the flag, so one without it is enough for false.
    const auto meetsOthers = [] {
        return (chaser().front.body.flags & chaser().rear.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED) !=
               0;
    };
    becomes(CHASER_LEAPS_IN);
    EXPECT_FALSE(meetsOthers());
    // leapIn spends 30 frames fading in before the leap itself begins.
    EXPECT_GE(framesUntil(120, [] { return chaser().state == CHASER_ROAMS; }), 30);
    EXPECT_TRUE(meetsOthers());
}

TEST_F(DesertChaser, FallsOffAndPays) {
    becomes(CHASER_FALLS_OFF);
    step(60);
    EXPECT_GT(root().t[1], 3000);
    // After the lunge, fallOff keeps the task until its timer has passed 120, so many frames must
    // still go by.
    EXPECT_GE(framesUntil(120, [] { return !creature(); }), 60);
    EXPECT_EQ(gSceneCombatState.expReward, 75);
}

/// A graze shows on top of its walk. More of them within one flinch fell it.
TEST_F(DesertChaser, FlinchesAndFalls) {
    hitCreature(hits::GRAZE);
    step();
    EXPECT_TRUE(chaser().clips.isMixing);
    EXPECT_EQ(chaser().state, CHASER_TURNS_RIGHT) << "it knows where she is now";
    const s16 hp = enemy()->hp;
    EXPECT_LT(hp, 200);
    EXPECT_GE(framesUntil(40, [] { return !chaser().clips.isMixing; }), 8);

    // Raised so that the next hits can't kill it.
    enemy()->hp = 1000;
    hitCreature(hits::GRAZE);
    step(2);
    chaser().hitCooldown = 0;
    // Stands for grazes taken just before, so that one more fells it. The cooldown is cleared
    // above to let this hit count at once.
    chaser().recentDamage = 70;
    hitCreature(hits::GRAZE);
    step();
    EXPECT_EQ(chaser().state, CHASER_IS_KNOCKED_DOWN);
    EXPECT_GE(framesUntil(100, [] { return chaser().state == CHASER_LIES; }), 20);
    const s32 lay = framesUntil(100, [] { return chaser().state == CHASER_RISES; });
    EXPECT_GE(lay, 40);
    EXPECT_LE(lay, 57);
}

TEST_F(DesertChaser, BurstsIntoFourPieces) {
    enemy()->hp = 1;
    const s16 effects = gRoomEffectState->effectCount;
    hitCreature(hits::GRENADE);
    step();
    EXPECT_EQ(chaser().state, CHASER_BURSTS);
    step(6);
    EXPECT_EQ(tasksRunning(taskGetDesc(TASK_BANK_BURST_10, TASK_BANK10_BURST_MODEL_PART_SLOT)->callback), 4);
    EXPECT_GE(gRoomEffectState->effectCount, effects + 4);
    // Seven frames have run since the hit, and burst keeps the task until its timer is past 30.
    EXPECT_GE(framesUntil(60, [] { return !creature(); }), 20);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_EQ(gSceneCombatState.expReward, 75);
}

TEST_F(DesertChaser, BurnsAwayAndPaysOnce) {
    enemy()->hp = 1;
    hitCreature(hits::FELL);
    EXPECT_GE(framesUntil(120, [] { return chaser().state == CHASER_DIES; }), 20);
    // This element of the root matrix scales its height, which shrinks as the body sinks.
    const s16 height = root().m[1][1];
    step(40);
    EXPECT_LT(root().m[1][1], height / 2);
    EXPECT_GE(framesUntil(60, [] { return !creature(); }), 10);
    EXPECT_EQ(gSceneCombatState.expReward, 75);
    EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
}

/// The stun waits for a pose that a clip may not have.
TEST_F(DesertChaser, ShortStunDoesNotHang) {
    AnimationSet* sets[CHASER_CLIPS];
    AnimationContext& clips = chaser().clips.main.context;
    // The clip table is copied so that only this chaser has its stun replaced by the flinch.
    std::copy_n(clips.sets, std::size(sets), sets);
    sets[CHASER_STUN] = sets[CHASER_FLINCH];
    clips.sets = sets;
    enemy()->hp = 1000;
    hitCreature(hits::STUN);
    step();
    EXPECT_GE(framesUntil(200, [] { return chaser().state == CHASER_IS_STUNNED; }), 0);
    EXPECT_GE(framesUntil(2000, [] { return chaser().state == CHASER_RISES; }), 200);
}

TEST_F(DesertChaser, AWallNeverKills) {
    enemy()->hp = 10;
    becomes(CHASER_MEETS_WALL);
    // Damage from the wall stops at 1 hp, even for a chaser that came to it with 10.
    EXPECT_EQ(enemy()->hp, 1);
    EXPECT_EQ(heard(CHASER_SOUND_WALL), 1);
    EXPECT_EQ(heard(CHASER_SOUND_LIGHT_HIT), 0);
}

/// One that attacks calls the others.
TEST_F(DesertChaser, ListensToOthers) {
    chaserTellAll(CHASER_COMMAND_HOLD_OFF);
    // No step has run since the message, so _countHoldOff has not yet taken a frame off the 120.
    EXPECT_EQ(chaser().holdOff, 120);
    EXPECT_EQ(chaser().state, CHASER_PATROLS);
    chaserTellAll(CHASER_COMMAND_ATTACK);
    EXPECT_EQ(chaser().state, CHASER_ROAMS);
}
