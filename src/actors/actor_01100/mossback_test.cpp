/*
 * Puts one mossback into a test room with the heroine in front of it, runs frames and checks what
 * came of it. Most cases write its mood, state or hp straight into its work after begin, then
 * step, so that they needn't wait for it to choose. Results are read from her hp, its state, the
 * sounds started, the living effects and the count of open battles. Cases that loop call begin
 * again for a fresh mossback, so nothing read from the old one may be kept across that call.
 */
#include "actors/actor_01100/actor_01100.h"

#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/areas/room_reports_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/effect_ids.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>

namespace {

using namespace actor_01100;

constexpr u8 BRUTE = 49, LIES_IN_WAIT = 1;

// The work is looked up anew at each use, because the creature is replaced when the room restarts
// and is gone after its death.
class Mossback : public RoomTest {
protected:
    /// It looks to the north. She stands there.
    void begin(s32 distance, const AreaPlacement& how = {}) {
        // The placement is made once per test, so a later begin in the same test ignores its
        // second argument and just restarts the room.
        if (!mIsPlaced) {
            AreaPlacement place = how;
            place.x = ROOM_MIDDLE_X;
            place.z = ROOM_SOUTH + 500;
            placeCreature(gActor01100Tasks, place);
            mIsPlaced = true;
        }
        // Going through the other room and back drops the old creature and what it left, and
        // brings a new one.
        startRoom(ROOM_SECOND);
        startRoom();
        // She stands straight ahead of it, and 2048, half a turn, makes her face it.
        placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 500 + distance, 2048);
        step(3);
        // Set after the first frames, so that 999 is the mark from which later losses are counted.
        gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    }
    static Work& mossback() { return workOf<Work>(creature()); }
    s32 framesUntilHeard(s32 sound, s32 most = 300) {
        return framesUntil(most, [&] { return std::ranges::count(soundsStarted, sound) != 0; });
    }

private:
    bool mIsPlaced = false;
};

} // namespace

TEST_F(Mossback, PunchesHerFromAfar) {
    begin(2300);
    EXPECT_GE(framesUntil(100, [] { return sceneIsBattleActive(); }), 0);
    s16 longest = 0;
    const auto isHit = [&longest] {
        // The longest reach is gathered on each frame of the wait, because the arm may be shorter
        // again by the time her hp is read.
        longest = std::max({longest, mossback().left.stretch.length, mossback().right.stretch.length});
        return gPlayerStatus.hp < 999;
    };
    // The lower bound matters too: a punch that lands in under 25 frames would give her no
    // warning.
    EXPECT_GE(framesUntil(300, isHit), 25);
    EXPECT_NEAR(gPlayerStatus.hp, 999 - 20, 3);
    EXPECT_GT(longest, 4096) << "its arm is more than twice as long";
}

TEST_F(Mossback, WalksUpToHerAndLosesHerAgain) {
    begin(3200);
    mossback().mood = ENGAGED;
    mossback().become(ADVANCES);
    mossback().habit = LIES_IN_WAIT; // else it turns to her at once
    // Taken before the steps, so the stride is measured from where it stood: 46 * 27 is 1242, give
    // or take 120.
    const s32 from = rootOf(creature()).coord.t[2];
    step(70);
    EXPECT_NEAR(rootOf(creature()).coord.t[2] - from, 46 * 27, 120) << "a stride";
    placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 10000);
    mossback().habit = WANDERS;
    EXPECT_GE(framesUntil(600, [] { return mossback().mood == UNAWARE; }), 0);
}

/// The more it has lost lately, the harder it takes the next hit.
TEST_F(Mossback, TakesHitsByWhatItHasLost) {
    // The rows follow the limits in _weigh. A graze of 10 stays under 29 and 61, so the state
    // doesn't change. A shot of 40 is heavy by itself. Two of 60 add up to more than 100 even
    // after the decay between them.
    const struct {
        const char* name;
        s32 attack, hits;
        State state;
        s32 lost;
    } ROWS[] = {{"it hardly minds", hits::GRAZE, 1, FACES_HER, 10},
                {"a heavy one", hits::SHOT, 1, IS_FLINCHING, 40},
                {"two of the heaviest", hits::HEAVY, 2, IS_FALLING, 120}};
    for (const auto& row : ROWS) {
        SCOPED_TRACE(row.name);
        begin(2000);
        // Each row starts from the same hp, enough to outlive the 120 of the last one.
        enemy()->hp = 280;
        // It has to be aware of her: an unaware one flinches even at a graze, and the first row
        // would fail.
        mossback().mood = ENGAGED;
        mossback().become(FACES_HER);
        placePlayer(ROOM_MIDDLE_X + 2000, ROOM_SOUTH + 500);
        for (s32 i = 0; i < row.hits; i++) {
            hitCreature(row.attack);
            step(2);
        }
        EXPECT_EQ(mossback().state, row.state);
        EXPECT_NEAR(280 - enemy()->hp, row.lost, row.lost / 4);
    }
    // The hp isn't set this time, so the sums below count on a new mossback having 280.
    begin(2450);
    mossback().mood = UNAWARE;
    mossback().become(RESTS);
    hitCreature(hits::GRAZE);
    step();
    // A graze of 10 is doubled to 20. The wide margin lets a critical hit pass, and the next check
    // holds the floor.
    EXPECT_NEAR(280 - enemy()->hp, 20, 24) << "twice as much while it rests, or more by chance";
    EXPECT_GE(280 - enemy()->hp, 19);
}

TEST_F(Mossback, FallsAndIsPaidForOnce) {
    for (const s32 attack : {hits::SHOT, hits::GRENADE}) {
        SCOPED_TRACE(attack);
        begin(2300);
        // Cleared for each attack, or the second pass would find both rewards added together.
        gSceneCombatState.expReward = 0;
        enemy()->hp = 5;
        hitCreature(attack);
        step();
        // An explosion lays it down dead at once, while a shot lets it fall first.
        EXPECT_EQ(mossback().state, attack == hits::GRENADE ? LIES_DEAD : IS_FALLING);
        // The battle is over on the frame of the killing hit, long before the body goes.
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        if (attack == hits::SHOT) {
            step(5);
            hitCreature(hits::HEAVY); // it is dead already
        }
        EXPECT_GE(framesUntil(200, [] { return !creature(); }), 60);
        EXPECT_EQ(gSceneCombatState.expReward, 152);
        step(60);
        // Once it has gone, no body of it may be left in the list for attacks to find.
        EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
    }
}

/// What is still there of its last life costs no battle.
TEST_F(Mossback, ACorpseHoldsNoBattleOpen) {
    begin(2300);
    enemy()->spawnState = 2;
    // Saved before the room changes, so that the restart finds a dead one to bring back.
    areaSaveEnemyPose(enemy());
    const GameLocationKey here = gGameSession->location;
    areaSetSavedPoseRestoreEnabled(1, &here);
    startRoom(ROOM_SECOND);
    startRoom();
    step(4);
    ASSERT_TRUE(creature());
    EXPECT_EQ(mossback().state, LIES_DEAD);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    step(90);
    EXPECT_FALSE(creature());
    // Checked again after it goes, since a corpse that gave back a reference it didn't hold would
    // upset the count.
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
}

TEST_F(Mossback, ItsSpitGoesWithIt) {
    // The first pass lets the globs land and burst; the second takes the mossback away while they
    // fly.
    for (const bool isRemoved : {false, true}) {
        begin(1500);
        mossback().mood = ENGAGED;
        mossback().become(SPITS);
        EXPECT_NEAR(framesUntilHeard(SOUND_SPITS, 60), 32, 2);
        step(2);
        // One glow for each glob.
        EXPECT_EQ(effectsLiving(EFFECT_PROJECTILE_GLOW_SPRITE), 3);
        if (isRemoved) {
            enemyDestroy(enemy(), creature());
            step(2);
            // The globs are its children, so they and their attack bodies must end with it.
            EXPECT_EQ(effectsLiving(EFFECT_PROJECTILE_GLOW_SPRITE), 0);
            EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
        } else {
            EXPECT_GE(framesUntilHeard(SOUND_SPIT_BURSTS, 90), 10);
        }
    }
}

TEST_F(Mossback, ABrutesCloudsHurtOnceEach) {
    begin(1100, {.entryId = BRUTE});
    // Shows that the entry asked for was the one placed, before its clouds are tried.
    EXPECT_EQ(enemy()->hp, 450);
    mossback().mood = ENGAGED;
    mossback().become(SPITS);
    // This sound comes from _beginCloud, so a cloud is there before she is moved.
    EXPECT_GE(framesUntilHeard(SOUND_CLOUD, 60), 30);
    // She is put 500 in front of it, inside the reach of the clouds.
    placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 1000, 2048);
    mossback().become(RESTS); // so that nothing else hurts her
    // As long as a cloud lives, so a second hit from the same one would show.
    step(90);
    // Two clouds may take 17 each at most, and at least one has to take 13.
    EXPECT_GE(gPlayerStatus.hp, 999 - 2 * 17);
    EXPECT_LE(gPlayerStatus.hp, 999 - 13);
}

TEST_F(Mossback, IsHiddenByAScript) {
    begin(2300);
    const auto show = [](s32 isShown) {
        taskMessageDispatch(creature(), ACTOR_MESSAGE_SET_MODEL_DRAW, isShown, 0);
    };
    show(0);
    step(60);
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
    // One that can't be seen must not be offered as a target either.
    EXPECT_TRUE(enemy()->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE);
    EXPECT_EQ(gPlayerStatus.hp, 999);
    show(1);
    EXPECT_GE(framesUntil(300, [] { return gPlayerStatus.hp < 999; }), 20);
}

/// In the corridor where its death begins a scene, the room takes it away.
TEST_F(Mossback, ItsDeathIsReportedOnce) {
    // The room's task is set before begin, because begin is what starts the room.
    useRoomTask(roomThatCounts);
    begin(2300);
    gRoomReports = 0;
    const GameLocationKey here = gGameSession->location;
    // Its own place and the session's are both changed to the corridor without loading it.
    enemy()->placeKey = STAGE_VERDANCE << 8 | area::ShelterB6Corridor;
    gGameSession->location.stage = STAGE_VERDANCE;
    gGameSession->location.area = area::ShelterB6Corridor;
    // Set before the killing shot, so the report falls due while a scene is running and has to
    // wait.
    gGameSession->eventState = 1;
    enemy()->hp = 1;
    hitCreature(hits::SHOT);
    step(150);
    EXPECT_EQ(gRoomReports, 0) << "a scene runs";
    gGameSession->eventState = 0;
    step(10);
    EXPECT_EQ(gRoomReports, 1);
    // The reference stays held and the body stays there: this death leaves both to the room.
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    EXPECT_TRUE(creature());
    // The session is shared, so the real location is put back.
    gGameSession->location = here;
}
