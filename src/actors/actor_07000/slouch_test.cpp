/*
 * Runs a slouch through whole frames of a room and checks, by the sounds it starts and her lost
 * health, when it lashes and spits and how much that hurts. The fixture places the creature,
 * begin() restarts the room and puts her at a given distance, and the tests then step frame by
 * frame. Two tests loop and call begin() anew each round, so nothing carries over from the hit
 * before. The last test needs no room: it feeds distances to the arm's stretch alone.
 */
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/effect_ids.h"
#include "main/models/gfx.h"
#include "shared/kit/arm_stretch.h"
#include "shared/kit/creature.h"

#include <algorithm>

namespace {

constexpr s32 LASH = 0x40460001, SPIT = 0x40460002, SPIT_BURSTS = 0x40460007;

class Slouch : public RoomTest {
protected:
    Slouch() { placeCreature(gActor107000SlouchTaskDescs, {.x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 500}); }
    /// It looks to the north. She stands there, or behind it.
    void begin(s32 distance) {
        startRoom(ROOM_SECOND);
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 500 + distance, 2048);
        step(2);
    }
    s32 framesUntilHeard(s32 sound, s32 most = 300) {
        return framesUntil(most, [&] { return std::ranges::count(soundsStarted, sound) != 0; });
    }
};

} // namespace

TEST_F(Slouch, LashesHerFromAfar) {
    begin(2400);
    const s16 hp = gPlayerStatus.hp;
    // A sound that never comes gives a negative count, so this bound catches both a missing lash
    // and one earlier than frame 40.
    EXPECT_GE(framesUntilHeard(LASH, 600), 40);
    ASSERT_GE(framesUntil(10, [hp] { return gPlayerStatus.hp < hp; }), 0);
    EXPECT_NEAR(gPlayerStatus.hp, hp - 20, 3);
    EXPECT_TRUE(sceneIsBattleActive());
}

/// Here it doesn't see her.
TEST_F(Slouch, AnswersByWhatItHasLost) {
    const struct {
        s32 attack, spits, lashes; // frames until then; -1: it only flinches
    } ANSWERS[] = {{hits::GRAZE, -1, 41}, {hits::SHOT, -1, -1}, {hits::HEAVY, 3, 31}};
    for (const auto& [attack, spits, lashes] : ANSWERS) {
        SCOPED_TRACE(attack);
        begin(2300);
        // Half a turn, as 4096 is a full one: its back is to her when the hit comes.
        gfxRotMatrixY(&rootOf(creature()).coord, 2048, 1);
        step(3);
        hitCreature(attack);
        step();
        s32 spat = -1, lashed = -1;
        for (s32 frame = 1; frame <= 56; frame++) {
            step();
            // The sounds are those of the latest step, so the frame kept is the last in which the
            // sound started.
            spat = std::ranges::count(soundsStarted, SPIT) ? frame : spat;
            lashed = std::ranges::count(soundsStarted, LASH) ? frame : lashed;
        }
        // Frames count from 1, so with -1 expected and a tolerance of 1 nothing but silence
        // passes.
        EXPECT_NEAR(spat, spits, 1);
        EXPECT_NEAR(lashed, lashes, 1);
    }
}

/// What it spits lands somewhere near her, and bursts; or it goes with the slouch.
TEST_F(Slouch, SpitsInAnArc) {
    for (const bool isRemoved : {false, true}) {
        begin(2300);
        hitCreature(hits::HEAVY);
        ASSERT_GE(framesUntilHeard(SPIT, 10), 0);
        step(2);
        const s32 glows = effectsLiving(EFFECT_PROJECTILE_GLOW_SPRITE);
        EXPECT_EQ(glows, 1);
        if (isRemoved) {
            enemyDestroy(enemy(), creature());
            step();
            // The spit's attack body has to leave the list along with its owner.
            EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
        } else {
            EXPECT_GE(framesUntilHeard(SPIT_BURSTS, 80), 10);
            step(31);
        }
        EXPECT_EQ(effectsLiving(EFFECT_PROJECTILE_GLOW_SPRITE), 0);
    }
}

/// It spits as soon as it recoils; its arm needs longer.
TEST_F(Slouch, ItsSpitHurtsHer) {
    begin(800);
    hitCreature(hits::HEAVY);
    step(24);
    EXPECT_NEAR(gPlayerStatus.hp, 100 - 12, 2);
}

// From 900 on the target grows by 5.12 for each unit: 1900 gives 1000 * 5.12 = 5120, and 2700
// gives 9216. One unit farther it drops to 8192.
TEST(ArmStretch, ReachesAsFarAsShe) {
    const struct {
        s32 distance;
        s16 target;
    } REACHES[] = {{899, 0}, {900, 0}, {1900, 5120}, {2700, 9216}, {2701, 8192}};
    for (const auto& [distance, target] : REACHES) {
        ArmStretch arm = {};
        arm.aimAt(distance);
        EXPECT_EQ(arm.target, target) << distance;
        // Twelve calls must cover even 9216, and stop there without overshooting.
        for (s32 frame = 0; frame < 12; frame++) {
            arm.grow();
        }
        EXPECT_EQ(arm.length, target);
    }
}
