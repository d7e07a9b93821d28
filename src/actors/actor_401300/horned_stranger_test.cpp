/*
 * Drives the horned stranger's task frame by frame in the fixture's room and checks the heroine,
 * the creature and the battle counters after it. A typical test places her, turns the creature
 * with facesHer(), forces a state with becomes(), then steps a number of frames or waits for a
 * condition. A wait that runs out gives -1, so a bound of 0 only asks that the thing happens, and
 * a higher one that it doesn't happen too early. Much of what is checked lives in globals, so a
 * test that repeats its scene in a loop sets up again what the last pass has changed.
 */
#include "actors/actor_401300/actor_401300.h"

#include "actors/strangers.h"
#include "gameplay/effects/effect_fixture.h"
#include "shared/creatures/stranger/stranger_fixture.h"
#include "stages/verdance/verdance_areas.h"

namespace {

using namespace actor_401300;

// Area in the high byte, stage in the low one. The creature's placeKey, set in HornedOnPath, has
// them the other way round.
constexpr u16 IN_FOREST = area::VerdanceForestZone << 8 | STAGE_VERDANCE;

class Horned : public StrangerTest {
protected:
    explicit Horned(u8 variant = 0) : StrangerTest(gActor401300HornedStrangerTaskDesc, variant) {}
    static Work& horned() { return workOf<Work>(creature()); }
    /// Towards her, whatever it has just done.
    void facesHer() {
        // strangerFace() takes a heading in the room, turnTo() gives a turn from the present one,
        // hence the sum. Move her and the creature first: the angle holds only for where both
        // stand now.
        strangerFace(creature(), horned(), headingOf(root().coord) + turnTo(root(), playerActorPlace()));
    }
    static s32 herZ() { return playerActorPlace().vz; }
};

// Variant 2 is hidden and out of the battle until a command brings it in.
struct HornedCalled : Horned {
    HornedCalled() : Horned(2) {}
};
// Variant 16 goes over to stalking one frame after it should chase.
struct HornedStalking : Horned {
    HornedStalking() : Horned(16) {}
};
// Variant 32 begins with 80 hit points, and after a stun it stays down instead of rising.
struct HornedWounded : Horned {
    HornedWounded() : Horned(32) {}
};

} // namespace

/// From in front she is thrown on her back, from behind on her face: always away from it.
TEST_F(Horned, RamsHer) {
    // A full turn is 4096. The creature comes from the south, so at 2048 she faces it and at 0 she
    // has her back to it.
    for (const s32 herYaw : {2048, 0}) {
        SCOPED_TRACE(herYaw);
        // The last charge has carried it off and hurt her, so both are put back for the second
        // pass.
        root().coord.t[2] = ROOM_SOUTH + 600;
        gPlayerStatus.hp = 100;
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, herYaw);
        facesHer();
        becomes(STATE_CHARGES);
        ASSERT_GE(framesUntil(100, [] { return horned().hold.isOn; }), 10);
        EXPECT_EQ(gPlayerStatus.hp, 60);
        EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
        // The turn she would need to face it: near 0 from in front, near half a turn from behind.
        // That can come out as 2048 or -2048, hence the abs. 40 units are about 3.5 degrees.
        EXPECT_NEAR(std::abs(playerTurnTo(root())), herYaw ? 0 : 2048, 40);
        step(12);
        EXPECT_GT(herZ(), ROOM_MIDDLE_Z + 300);
        ASSERT_GE(framesUntil(200, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }), 20);
        EXPECT_EQ(gPlayerStatus.hp, 60) << "once";
        // Waits until it has recovered, so that the next pass doesn't start in the middle of this
        // one.
        ASSERT_GE(framesUntilIt(STRANGER_NOTICES), 0);
    }
}

TEST_F(Horned, StaggersBackFromAWall) {
    placePlayer(ROOM_EAST - 300, ROOM_NORTH - 300); // to its left: it can't turn so fast
    // A quarter turn: it looks at the east wall, 900 away.
    strangerFace(creature(), horned(), 1024);
    root().coord.t[0] = ROOM_EAST - 900;
    becomes(STATE_CHARGES);
    EXPECT_EQ(framesUntil(100, [] { return horned().clips.main.clip == CLIP_RECOIL; }), 27)
        << "seven frames against the wall, the first twenty don't count";
    const s32 x = root().coord.t[0];
    step(14);
    // The recoil throws it back west, on average by more than 50 units a frame.
    EXPECT_LT(root().coord.t[0], x - 700);
    EXPECT_GE(framesUntilIt(STRANGER_NOTICES), 0);
}

TEST_F(Horned, LeapsAtHer) {
    // The creature stays where the fixture has put it, so the step of 166 below belongs to this
    // distance.
    placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 1300, 2048);
    facesHer();
    becomes(STATE_LEAPS);
    ASSERT_GE(framesUntil(60, [] { return horned().hold.isOn; }), 15);
    EXPECT_EQ(gPlayerStatus.hp, 50);
    EXPECT_EQ(horned().leapStep, 166) << "beyond her";
    ASSERT_GE(framesUntilIt(STRANGER_NOTICES), 20);
    EXPECT_GE(framesUntil(200, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }), 0);
}

TEST_F(Horned, ChoosesByDistance) {
    // Each row lists the states that are accepted at that distance. At 1500 it is too far to
    // strike and too near to charge, so it goes on chasing.
    const struct {
        s32 distance;
        std::initializer_list<s16> attacks;
    } ROWS[] = {
        {900, {STRANGER_ATTACKS, STATE_STRIKES_OTHERWISE}},
        {1500, {STRANGER_CHASES}},
        {2600, {STATE_CHARGES, STATE_LEAPS}},
    };
    for (const auto& [distance, attacks] : ROWS) {
        SCOPED_TRACE(distance);
        becomes(STRANGER_CHASES);
        // It decides about 40 frames into a chase: after 38 it must still be undecided, and the
        // two steps below bring the choice. Both are placed only in between, because the chase has
        // moved it meanwhile.
        step(38);
        EXPECT_EQ(horned().state, STRANGER_CHASES) << "never at once";
        root().coord.t[2] = ROOM_SOUTH + 600;
        root().coord.t[0] = ROOM_MIDDLE_X;
        placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 600 + distance);
        facesHer();
        step(2);
        EXPECT_NE(std::ranges::find(attacks, horned().state), attacks.end()) << horned().state;
    }
}

/// Whatever takes the creature away, she is free.
TEST_F(Horned, LetsHerGoWhenItDies) {
    placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2048);
    facesHer();
    becomes(STATE_CHARGES);
    ASSERT_GE(framesUntil(100, [] { return horned().hold.isOn; }), 0);
    enemy()->hp = 1;
    hitFrom(500, hits::GRENADE);
    step();
    // The killing hit doesn't end the hold. She is let go some frames later, and the reward
    // follows within a frame of that.
    EXPECT_TRUE(horned().hold.isOn) << "she falls first";
    EXPECT_EQ(gSceneCombatState.expReward, 0);
    ASSERT_GE(framesUntil(200, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }), 20);
    step();
    EXPECT_EQ(gSceneCombatState.expReward, 115);
}

TEST_F(Horned, FallsAgainOnlyEarlyAsItRises) {
    for (const s32 frames : {11, 12}) {
        SCOPED_TRACE(frames);
        becomes(STRANGER_RISES);
        // hitFrom() takes the last frame itself, so the hit lands in frame 11 or 12 of the rising.
        // Up to 11 it falls again; from 12 on it is an ordinary fall, on its face since the hit
        // comes from behind.
        step(frames - 1);
        enemy()->hp = 400;
        hitFrom(-500, hits::FELL);
        EXPECT_EQ(horned().state, frames < 12 ? STRANGER_FALLS_AGAIN : STRANGER_FALLS_ON_FACE);
    }
}

/// Scripts lay it down by the number of a clip: only with the first one it rises again.
TEST_F(Horned, LiesAsScriptsWantIt) {
    for (const s32 number : {0, 1}) {
        SCOPED_TRACE(number);
        becomes(STRANGER_STARES);
        const AnimationPlayRequest request = {.animationId = number};
        tell(ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(&request));
        step(30);
        EXPECT_EQ(horned().state, number ? STRANGER_LIES : STRANGER_RISES_FROM_FACE);
    }
    // The pass with number 1 has left it lying. There a deadly graze makes it burn without another
    // fall.
    enemy()->hp = 1;
    hitFrom(500, hits::GRAZE);
    EXPECT_GE(framesUntilIt(STRANGER_BURNS, 3), 0);
}

namespace {

/// On the woodland path, as far as it can tell.
struct HornedOnPath : Horned {
    HornedOnPath() {
        // Static, so it would keep what an earlier test has heard.
        _gHeard = 0;
        useRoomTask([](Task* task) {
            // The task keeps a pointer to this table after the lambda has returned, hence static.
            static constexpr TaskMessageEntry MESSAGES[] = {{ROOM_MESSAGE_ACTOR_EVENT, onMessage<_hear>},
                                                            {TASK_MESSAGE_TABLE_END, nullptr}};
            gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM);
            task->msgTable = MESSAGES;
        });
        // Makes the creature, so its room has to be there before, and its placeKey can only be set
        // afterwards.
        begin();
        enemy()->placeKey = STAGE_VERDANCE << 8 | area::VerdanceWoodlandPath;
        gGameSession->location.stage = STAGE_VERDANCE;
        gGameSession->location.area = area::VerdanceWoodlandPath;
    }
    // These globals outlive the fixture, and later tests expect the usual room.
    ~HornedOnPath() override {
        gGameSession->location.stage = ROOM_STAGE;
        gGameSession->location.area = ROOM_FIRST;
        gRoomEffectWaterSprayId = 0;
    }
    static s32 _hear(s32 hp) {
        _gHeard = hp;
        return 1;
    }
    static inline s32 _gHeard;
};

} // namespace

/// Its room hears how much is left of it.
TEST_F(HornedOnPath, LeapsAwayWhenItHasRisen) {
    enemy()->hp = 210;
    becomes(STRANGER_RISES);
    ASSERT_GE(framesUntilIt(STATE_LEAPS_AWAY), 10);
    ASSERT_GE(framesUntil(300, [] { return horned().clips.main.clip == CLIP_LEAP; }), 10);
    hitCreature(hits::GRAZE);
    step();
    EXPECT_EQ(enemy()->hp, 210) << "nothing hits it in the air";
    ASSERT_GE(framesUntilIt(STRANGER_IS_HIDDEN, 60), 5);
    EXPECT_EQ(_gHeard, 210);
    step(3);
    // The model may be hidden a few frames later than the state says.
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
}

TEST_F(HornedOnPath, SplashesInTheBrook) {
    gRoomEffectWaterSprayId = EffectRow::waterDriftTask;
    // Dry ground comes first, so no spray left over from the brook can be counted there.
    for (const bool isInBrook : {false, true}) {
        SCOPED_TRACE(isInBrook);
        root().coord.t[2] = isInBrook ? 200 : -900;
        becomes(STRANGER_CHASES);
        step(2);
        EXPECT_EQ(effectsLiving(gRoomEffectWaterSprayId) > 0, isInBrook);
    }
}

/// A room keeps a few of them, and calls them when it needs one.
TEST_F(HornedCalled, ComesAgainAndAgain) {
    constexpr s16 AVAILABLE = -999;
    EXPECT_EQ(enemy()->hp, AVAILABLE);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    // Accepted, but with -999 hit points it stays hidden. The loop sends the same command after
    // giving it 300, and then it leaps in.
    EXPECT_EQ(command(IN_FOREST, 11), 1);
    step(5);
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN) << "it has no hit points yet";
    for (s32 visit = 1; visit <= 2; visit++) {
        SCOPED_TRACE(visit);
        enemy()->hp = 300;
        // The test joins the battle on its behalf, as command 11 doesn't. Its death has to give
        // this reference back.
        sceneAcquireBattleRef(0);
        EXPECT_EQ(command(IN_FOREST, 11), 1);
        step(2);
        EXPECT_EQ(horned().state, STATE_LEAPS_IN);
        EXPECT_FALSE(creature()->extra.tmd->flags & TMD_HIDDEN);
        ASSERT_GE(framesUntilIt(STRANGER_CHASES), 30);
        gSceneCombatState.expReward = 0;
        enemy()->hp = 1;
        hitFrom(500, hits::FELL);
        EXPECT_EQ(gSceneCombatState.expReward, 115) << "at once";
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        ASSERT_GE(framesUntil(300, [] { return enemy()->hp == AVAILABLE; }), 60);
        EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
    }
    // Command 12 does more by itself: it gives 420 hit points, joins the battle, and lets it
    // notice her without a leap.
    EXPECT_EQ(command(IN_FOREST, 12), 1);
    EXPECT_EQ(enemy()->hp, 420);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    step();
    EXPECT_EQ(horned().state, STRANGER_NOTICES);
}

/// Its room may have none left, and give it the hit points of nobody.
TEST_F(HornedCalled, DiesOfTheFirstHitWhenItComesWithoutHitPoints) {
    EXPECT_EQ(command(IN_FOREST, 12), 1);
    // Takes away the 420 of the command. Having no hit points doesn't kill it, only the next hit
    // does.
    enemy()->hp = 0;
    step(60);
    EXPECT_EQ(gSceneCombatState.expReward, 0) << "it isn't dead";
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    hitFrom(500, hits::FELL);
    EXPECT_EQ(gSceneCombatState.expReward, 115);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_GE(framesUntilIt(STRANGER_IS_HIDDEN, 300), 60);
}

TEST_F(HornedStalking, FollowsHerAtAWalkAndStrikes) {
    becomes(STRANGER_CHASES);
    step();
    EXPECT_EQ(horned().state, STRANGER_STALKS);
    // The first loss must come from a walk of at least 60 frames, and costs 30.
    ASSERT_GE(framesUntil(400, [] { return gPlayerStatus.hp < 100; }), 60);
    EXPECT_EQ(gPlayerStatus.hp, 70);
}

TEST_F(HornedWounded, LiesUntilItDies) {
    EXPECT_EQ(enemy()->hp, 80);
    hitFrom(500, hits::STUN);
    EXPECT_EQ(horned().state, STRANGER_IS_STUNNED);
    ASSERT_GE(framesUntilIt(STRANGER_IS_WOUNDED, 3000), 100);
    step(600);
    EXPECT_EQ(horned().state, STRANGER_IS_WOUNDED);
    enemy()->hp = 1;
    hitFrom(500, hits::GRAZE);
    EXPECT_GE(framesUntilIt(STRANGER_BURNS, 5), 0);
}
