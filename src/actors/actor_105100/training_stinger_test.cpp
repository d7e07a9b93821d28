/*
 * Plays the stinger in a test room, frame by frame, and checks what shots, its charge, healing, a
 * throw and its death lead to. The fixture puts it near the south wall and her near the north one;
 * the tests then write straight into its Work, her status or the shared combat signals and step on
 * until something shows. framesUntil() gives -1 when its frames run out, which one test expects.
 * begin() starts the room afresh, so a test can run several cases.
 */
#include "actors/actor_105100/training_stinger.h"

#include "actors/bosses.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/tasks/session.h"
#include "shared/grips/hold_ends_fixture.h"

#include <algorithm>

namespace {

using namespace actor_105100;

class TrainingStinger : public HoldEndsTest {
protected:
    TrainingStinger() {
        placeCreature(gActor105100TaskDescriptors, {.x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 700});
        begin();
    }
    void begin() {
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 400, 2048);
        step(2);
    }
    static Work& stinger() { return workOf<Work>(creature()); }
    static s32 rings() {
        return effectsLiving(EFFECT_SHELTER_B6_TRAINING_SUMMON_RING) +
               effectsLiving(EFFECT_SHELTER_B6_TRAINING_CHARGE_RING);
    }
    static s32 fireballsAndBeams() { return tasksRunning(fireballTask) + tasksRunning(beamTask); }
    /// What a hit costs it.
    s32 costOf(s32 key, bool isShielded) {
        // The shield is set by hand, and the cooldown cleared so that a hit right after another
        // one still counts.
        stinger().isShielded = isShielded;
        stinger().hits.cooldown = 0;
        const s16 hp = enemy()->hp;
        hitCreature(key);
        step();
        return hp - enemy()->hp;
    }
    /// A power that hurts.
    static s32 power() {
        // Looks for the first key that does 10 or more, so the test doesn't hang on the figures of
        // one power. It relies on there being such a key.
        s32 key = 0x28000;
        while (damageComputePlayerAttack(static_cast<u32>(key), 0, 0, 0) < 10) {
            key++;
        }
        return key;
    }
    void staysAlive() {
        // Her health and status are reset before the step, so a long run isn't ended by her death.
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        gPlayerStatus.statusFlags = 0;
        step();
    }
};

TEST_F(TrainingStinger, ItsShieldHalvesShotsAndStopsPowers) {
    const s32 open = costOf(hits::SHOT, false);
    EXPECT_GE(open, 30);
    EXPECT_NEAR(costOf(hits::SHOT, true), open / 2, 4);
    EXPECT_GE(costOf(power(), false), 5);
    EXPECT_EQ(costOf(power(), true), 0);
}

/// It raises its shield at once, and what it calls next doesn't count.
TEST_F(TrainingStinger, EnoughDamageBreaksItsCharge) {
    // One shot is too little on top of 350 and enough on top of 400. damageTimer keeps the written
    // damage from being forgotten during the three steps.
    for (const s16 before : {s16{350}, s16{400}}) {
        SCOPED_TRACE(before);
        begin();
        stinger().enter(CHARGES);
        step(60);
        EXPECT_EQ(rings(), 1);
        EXPECT_FALSE(stinger().isShielded);
        stinger().damage = before;
        stinger().damageTimer = 100;
        hitCreature(hits::SHOT);
        step(3);
        EXPECT_EQ(stinger().isCharging, before == 350);
        EXPECT_EQ(rings(), before == 350);
    }
    // With 3 calls it would charge next; as its charge was just broken, it makes an uncounted call
    // instead.
    stinger().calls = 3;
    EXPECT_GE(framesUntil(100, [] { return stinger().action == RAISES_SHIELD; }), 0);
    EXPECT_GE(framesUntil(100, [] { return stinger().isShielded; }), 0);
    EXPECT_GE(framesUntil(100, [] { return stinger().call != NO_CALL; }), 0);
    EXPECT_EQ(stinger().calls, 3);
}

TEST_F(TrainingStinger, ItsStrikeReachesHerAnywhere) {
    placePlayer(ROOM_EAST - 300, ROOM_NORTH - 300);
    stinger().enter(CHARGES);
    // 188 frames of charge and 12 of the strike clip make about 200: not within 195, but within
    // the 20 after.
    EXPECT_EQ(framesUntil(195, [] { return gPlayerStatus.hp < 100; }), -1);
    EXPECT_GE(framesUntil(20, [] { return gPlayerStatus.hp < 100; }), 0);
    const s16 hp = gPlayerStatus.hp;
    step(20);
    EXPECT_EQ(gPlayerStatus.hp, hp) << "once";
}

TEST_F(TrainingStinger, DoesNotDieWithHer) {
    gPlayerStatus.hp = 0;
    enemy()->hp = 10;
    costOf(hits::SHOT, false);
    EXPECT_EQ(enemy()->hp, 1);
    EXPECT_EQ(creature()->state, TASK_UPDATE);
}

TEST_F(TrainingStinger, IsHealedAndStaggersWithYrel) {
    u8& signals = gSceneCombatState.pairedEnemySignals;
    step(5);
    EXPECT_EQ(signals, 0);
    enemy()->hp = 3950;
    step();
    EXPECT_EQ(signals, SCENE_COMBAT_PAIRED_HEAL_REQUEST);
    // The test gives the answer itself. It was 50 short, and the healing has to stop at 4000.
    signals = SCENE_COMBAT_PAIRED_HEAL_READY;
    step();
    EXPECT_EQ(enemy()->hp, 4000) << "no more than it had";
    EXPECT_EQ(effectsLiving(EFFECT_SHELTER_B6_TRAINING_ROOM_HEAL_SPIRAL), 1);

    signals = SCENE_COMBAT_PAIRED_RESET_REQUEST;
    step();
    EXPECT_EQ(stinger().action, STAGGERS);
    EXPECT_FALSE(stinger().isShielded);
    EXPECT_EQ(signals, 0);

    // One blast may break her machine and kill it.
    enemy()->hp = 1;
    // A reset and a deadly shot in the same frame: its death has to win over the stagger.
    signals = SCENE_COMBAT_PAIRED_RESET_REQUEST;
    costOf(hits::SHOT, false);
    EXPECT_EQ(creature()->state, TASK_DEATH);
}

/// It is removed while she flies, too.
TEST_F(TrainingStinger, SheIsFreeHoweverItsThrowEnds) {
    endInEachWay(
        [this] {
            begin();
            sceneEngageBattle();
            const s32* const place = rootOf(creature()).coord.t;
            placePlayer(place[0], place[2] + 500, 2048);
            ASSERT_GE(framesUntil(20, [] { return stinger().thrown.isOn(); }), 0);
            step(5);
        },
        {});
}

/// Whatever it calls ends with the call.
TEST_F(TrainingStinger, FiveMinutesLeaveNothingBehind) {
    constexpr s32 FRAMES = 5 * 60 * 30;
    leaveDrawingOut();
    s32 mostRings = 0, calls = 0;
    Action last = RESTS;
    for (s32 frame = 0; frame != FRAMES; frame++) {
        staysAlive();
        // Counts each change of action, returns to RESTS included.
        calls += stinger().action != last;
        last = stinger().action;
        mostRings = std::max(mostRings, rings());
        // 225 shots over 9000 frames, with its life refilled before each so that none kills it.
        if (frame % 40 == 0) {
            enemy()->hp = 4000;
            hitCreature(hits::SHOT);
        }
    }
    EXPECT_GT(calls, 60);
    EXPECT_LE(mostRings, 2);

    enemy()->hp = 1;
    for (s32 shot = 0; shot != 20 && enemy()->hp > 0; shot++) {
        hitCreature(hits::SHOT);
        staysAlive();
    }
    EXPECT_GE(framesUntil(300, [] { return !creature(); }), 0);
    step(60);
    EXPECT_EQ(fireballsAndBeams(), 0);
    EXPECT_EQ(rings(), 0);
    EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
}

} // namespace
