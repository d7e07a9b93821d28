/*
 * Plays the creature frame by frame in the room of the shared fixture and checks its states,
 * sounds, place and the player's health. A test puts it into a state or waits until it gets there,
 * then hits it, moves the player or sends a command. Most waits also demand a least number of
 * frames, so a state that ends too early fails as well. Expected numbers such as damage and step
 * counts follow from the creature's own tables and have to change with them.
 */
#include "actors/strangers.h"
#include "shared/creatures/stranger/stranger_fixture.h"

#include "main/memory/random.h"

#include <algorithm>

namespace {

using namespace stranger;

class GrinningStranger : public StrangerTest {
protected:
    explicit GrinningStranger(u8 variant = 0) : StrangerTest(gActor301900GrinningStrangerTaskDesc, variant) {}
    // Steps are added up after every frame in one of the tests, so this has to count the sounds of
    // a single frame.
    s32 heard(s32 sound) const { return static_cast<s32>(std::ranges::count(soundsStarted, sound)); }
};

} // namespace

TEST_F(GrinningStranger, ComesAndStrikesOnce) {
    EXPECT_EQ(stranger().state, STRANGER_PATROLS);
    ASSERT_GE(framesUntilIt(STRANGER_NOTICES), 0);
    step();
    EXPECT_TRUE(sceneIsBattleActive());
    ASSERT_GE(framesUntilIt(STRANGER_CHASES), 10);
    ASSERT_GE(framesUntilIt(STRANGER_ATTACKS), 0);
    EXPECT_NEAR(root().coord.t[1], 0, 2) << "it stands on the floor";
    const s16 hp = gPlayerStatus.hp;
    // The arm is switched on when the blow's timer reaches 22, so she can't lose health much
    // sooner.
    EXPECT_GE(framesUntil(60, [hp] { return gPlayerStatus.hp < hp; }), 20);
    EXPECT_EQ(gPlayerStatus.hp, hp - 16);
    EXPECT_GE(framesUntil(60, [] { return stranger().state != STRANGER_ATTACKS; }), 5);
    // The arm still swings after the hit, but the first contact has switched it off.
    EXPECT_EQ(gPlayerStatus.hp, hp - 16);
}

TEST_F(GrinningStranger, FallsAndRises) {
    becomes(STRANGER_STARES);
    hitCreature(hits::FELL);
    step();
    EXPECT_EQ(stranger().state, STRANGER_FALLS);
    EXPECT_EQ(heard(STRANGER_SOUND_HURT), 1);
    EXPECT_GE(framesUntilIt(STRANGER_LIES), 20);
    EXPECT_GE(framesUntilIt(STRANGER_RISES), 0);
    // Cleared so that the next hit counts at once.
    stranger().hitCooldown = 0;
    hitCreature(hits::FELL);
    step();
    EXPECT_EQ(stranger().state, STRANGER_FALLS_AGAIN);
    EXPECT_GE(framesUntilIt(STRANGER_CHASES), 40);

    // Far above its usual 160, so that it survives the hits to come.
    enemy()->hp = 1000;
    stranger().hitCooldown = 0;
    hitCreature(hits::STUN);
    EXPECT_GE(framesUntilIt(STRANGER_IS_STUNNED), 10);
    // After the first 32 the rate runs through 16, 8, 4, 2 and the same with a minus sign, then
    // begins again at 16.
    for (const s32 rate : {32, 16, 8, 4, 2, -16, -8, -4, -2, 16, 8}) {
        step();
        EXPECT_EQ(stranger().clips.rate, rate) << "it twitches";
    }
    EXPECT_GE(framesUntilIt(STRANGER_LIES, 3000), 100);
}

TEST_F(GrinningStranger, IsWeakFromBehind) {
    const auto damageFrom = [this](s32 ahead) {
        becomes(STRANGER_STARES);
        enemy()->hp = 1000;
        stranger().hitCooldown = 0;
        hitCreature(hits::GRAZE);
        // The third column of the matrix is the way it faces, with 4096 as one, hence the shift by
        // 12. A negative distance puts the hit behind its back.
        const MATRIX& place = modelObjectFrameOf(creature())->workm;
        enemy()->recs->point = {static_cast<s16>(place.t[0] + (place.m[0][2] * ahead >> 12)), 0,
                                static_cast<s16>(place.t[2] + (place.m[2][2] * ahead >> 12)), 0};
        // The same seed for both hits, so that only the side makes the difference.
        gRandomLcgState = 1;
        step();
        return 1000 - enemy()->hp;
    };
    const s32 fromAhead = damageFrom(500);
    EXPECT_GT(fromAhead, 0);
    EXPECT_EQ(damageFrom(-500), 2 * fromAhead);
}

/// The same clip, four times as fast at a run.
TEST_F(GrinningStranger, IsHeardAtEachStep) {
    const auto steps = [this](StrangerState state, s32 frames) {
        becomes(state);
        s32 count = 0;
        for (s32 frame = 0; frame < frames; frame++) {
            step();
            count += heard(STRANGER_SOUND_STEP_1) + heard(STRANGER_SOUND_STEP_2);
        }
        return count;
    };
    // Two steps in 80 frames make 10 in 400. At a run the clip takes 20 frames, so 39 frames hold
    // about 4.
    EXPECT_NEAR(steps(STRANGER_PLAYS_WALK, 5 * 80), 10, 1);
    placePlayer(ROOM_EAST - 300, ROOM_NORTH - 300, 0);
    // The timer gains at most 2 a frame and can't pass 1000 here, so no dodge interrupts the run.
    stranger().tuning.dodgeDelay = 1000;
    EXPECT_NEAR(steps(STRANGER_CHASES, 39), 4, 1);
}

TEST_F(GrinningStranger, DodgesInTurnToEachSide) {
    // A fixed side to begin with, as the signs expected below depend on it.
    stranger().dodgeSide = 1;
    const auto leapsTo = [this] {
        root().coord.t[0] = ROOM_MIDDLE_X;
        root().coord.t[2] = ROOM_SOUTH + 600;
        becomes(STRANGER_DODGES);
        EXPECT_GE(framesUntilIt(STRANGER_CHASES), 28);
        return root().coord.t[0] - ROOM_MIDDLE_X;
    };
    const s32 first = leapsTo(), second = leapsTo(), third = leapsTo();
    EXPECT_GT(first, 1500);
    EXPECT_LT(second, -700);
    EXPECT_GT(third, 700);
    EXPECT_LT(third, first) << "only the first one goes so far aside";
}

TEST_F(GrinningStranger, ObeysScripts) {
    EXPECT_EQ(command(0x1002, 2), 1);
    step(60);
    EXPECT_EQ(stranger().state, STRANGER_WATCHES);
    EXPECT_EQ(root().coord.t[0], -1429);
    EXPECT_EQ(headingOf(root().coord), -1024);
    hitCreature(hits::FELL);
    // Command 5 has no row for this place and is refused, while 1 has one.
    EXPECT_EQ(command(0x301, 5), 0);
    EXPECT_EQ(command(0x301, 1), 1);
    EXPECT_EQ(stranger().state, STRANGER_SLEEPS);
}

/// Whom it falls on isn't hurt by a blow that a script has ended.
TEST_F(GrinningStranger, EndsItsBlowWhenAScriptLaysItDown) {
    becomes(STRANGER_ATTACKS);
    // Waits until the arm can hurt, or the test would pass without proving anything.
    ASSERT_GE(framesUntil(
                  60, [] { return (stranger().strike.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED) != 0; }),
              15);
    tell(ACTOR_MESSAGE_PLAY_ANIMATION, 0);
    step();
    const VECTOR3 arm = jointPlace(partOf(creature(), STRANGER_STRIKING_ARM));
    const s16 hp = gPlayerStatus.hp;
    placePlayer(arm.vx, arm.vz);
    step(5);
    EXPECT_EQ(gPlayerStatus.hp, hp);
}

/// Other strangers do what this one never does.
TEST_F(GrinningStranger, HasStatesThatNothingEnters) {
    for (const StrangerState state : {STRANGER_PLAYS_WALK, STRANGER_PLAYS_RUN, STRANGER_PLAYS_DOWN}) {
        becomes(state);
        step(200);
        EXPECT_EQ(stranger().state, state);
    }
    becomes(STRANGER_BACKS_OFF);
    EXPECT_GE(framesUntilIt(STRANGER_CHASES), 18);
    becomes(STRANGER_CIRCLES);
    EXPECT_GE(framesUntilIt(STRANGER_SLIDES, 1000), 5);
    EXPECT_GE(framesUntilIt(STRANGER_TURNS_AROUND), 1);
    EXPECT_GE(framesUntilIt(STRANGER_CIRCLES), 2);
    becomes(STRANGER_APPROACHES);
    // This state doesn't end by itself, so the distance is checked in place of a change of state.
    EXPECT_GE(framesUntil(200, [] { return isSheWithin(*modelObjectFrameOf(creature()), 900); }), 10);
}
