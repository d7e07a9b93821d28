/*
 * Runs the second odd stranger frame by frame in the shared fixture and checks what sets it apart:
 * its repeated roar, its shorter reach, its waking, its falls while rising and its snoring. A test
 * puts it into a state directly or gives it a command, then steps until a state or sound comes.
 * The counts and distances expected follow the constants of its traits, attacks and states, so
 * both must change together.
 */
#include "actors/strangers.h"
#include "shared/creatures/stranger/stranger_fixture.h"

#include <algorithm>
#include <functional>

namespace {

using namespace stranger;

class SecondOddStranger : public StrangerTest {
protected:
    SecondOddStranger() : StrangerTest(gActor401000StrangerTaskDesc) {}
};

} // namespace

TEST_F(SecondOddStranger, RoarsAgainAsItChases) {
    placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300, 0); // she doesn't aim at it
    becomes(STRANGER_CHASES);
    stranger().grabPause = 255;
    // The 76 is roarsAfter in its traits.
    EXPECT_EQ(framesUntilIt(STRANGER_NOTICES, 100), 76);
    EXPECT_GE(framesUntilIt(STRANGER_CHASES, 100), 20);
}

TEST_F(SecondOddStranger, SeizesHerOnlyFromNear) {
    becomes(STRANGER_CHASES);
    ASSERT_GE(framesUntilIt(STRANGER_PULLS_HER_IN, 400), 0);
    const s16 hp = gPlayerStatus.hp;
    ASSERT_GE(framesUntilIt(STRANGER_STRIKES_HER), 20);
    step();
    // The power of the first row of its attacks.
    EXPECT_EQ(gPlayerStatus.hp, hp - 20);

    begin();
    becomes(STRANGER_ATTACKS);
    // She is moved along each time the condition is asked, so running can't bring it nearer than
    // 1300, which is beyond its catchWithin of 1100.
    const s32 frames = framesUntil(100, [] {
        const VECTOR3 place = placeOf(root().coord);
        placePlayer(place.vx, place.vz + 1300);
        return stranger().state != STRANGER_ATTACKS;
    });
    EXPECT_GE(frames, 20);
    EXPECT_EQ(stranger().state, STRANGER_CHASES) << "the first kind reaches as far as that";
}

/// In its corner it stands bent, and can be shot. Then it turns to her and runs.
TEST_F(SecondOddStranger, WakesInItsCorner) {
    constexpr s32 STANDS_BENT = 49;
    EXPECT_EQ(command(STRANGER_IN_TOILET, 2), 1);
    step();
    const s32 yaw = headingOf(root().coord);
    // With the step before, these 47 make 48 frames, still inside the 49 in which _rouse leaves
    // the heading alone.
    step(STANDS_BENT - 2);
    EXPECT_EQ(headingOf(root().coord), yaw);
    EXPECT_TRUE(stranger().body.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED);
    hitFrom(500, hits::GRAZE);
    EXPECT_EQ(stranger().state, STRANGER_WATCHES);
    EXPECT_GE(framesUntilIt(STRANGER_CHASES, 40), 1);
    EXPECT_NE(headingOf(root().coord), yaw);
}

/// A light hit fells it again only as long as it has hardly begun to rise.
TEST_F(SecondOddStranger, FallsAgainAsItRises) {
    const struct {
        StrangerState rises;
        s32 after;
        StrangerState then;
    } ROWS[] = {
        {STRANGER_RISES, 5, STRANGER_FALLS_AGAIN},
        {STRANGER_RISES, 16, STRANGER_RISES},
        {STRANGER_RISES_FROM_FACE, 25, STRANGER_FALLS_AGAIN_ON_FACE},
        {STRANGER_RISES_FROM_FACE, 36, STRANGER_RISES_FROM_FACE},
    };
    // The rows close in on the limit from both sides: between 5 and 16 frames for one way of
    // rising, between 25 and 36 for that from its face.
    for (const auto& [rises, after, then] : ROWS) {
        SCOPED_TRACE(after);
        // Far above its hpMax of 180, so that no hit ends a row by killing it.
        enemy()->hp = 1000;
        becomes(rises);
        step(after);
        hitFrom(500, hits::GRAZE);
        EXPECT_EQ(stranger().state, then);
    }
}

/// It snores in a loop: however its sleep ends, that must end, too.
TEST_F(SecondOddStranger, SnoresOnlyInItsSleep) {
    const auto snores = [](s32 sound) {
        constexpr s32 SNORES = 0x51030008, VOICES = 0xF00;
        // The bits in VOICES are ignored: 0x51030208 counts as a snore just as 0x51030008 does.
        return (sound & ~VOICES) == SNORES;
    };
    const std::function<void()> ENDS[] = {
        [] { tell(ACTOR_MESSAGE_SET_MODEL_DRAW, 0); },
        [] { tell(ACTOR_MESSAGE_PLAY_ANIMATION, 0); },
        [] { stranger().tuning.noticesWithin = 9999; },
    };
    for (const auto& end : ENDS) {
        // Set anew in each round, so that she doesn't wake it before end() has its turn.
        stranger().tuning.noticesWithin = 1;
        EXPECT_EQ(command(STRANGER_ON_PATIO, 1), 1);
        step();
        EXPECT_EQ(std::ranges::count_if(soundsStarted, snores), 1);
        step(3);
        end();
        EXPECT_GE(framesUntil(4, [this, snores] { return std::ranges::any_of(soundsStopped, snores); }), 1);
    }
}
