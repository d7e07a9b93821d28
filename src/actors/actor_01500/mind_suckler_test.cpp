/*
 * Runs the mind suckler in a small test room and checks it by its place, its hit points and the
 * state of the battle. The fixture hangs it on the south wall with the heroine far off; each test
 * then moves her, moves the creature or hits it, and counts the frames until something happens.
 * The lower bounds matter as much as the limits: they show that it didn't skip its alert or its
 * fall.
 */
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/effect_ids.h"
#include "main/models/model_object.h"

namespace {

class MindSuckler : public RoomTest {
protected:
    /// On the south wall, with its face to it.
    void begin(u16 mode = 0, s16 z = ROOM_SOUTH + 20) {
        placeCreature(&gActor01500MindSucklerTaskDesc,
                      {.mode = mode, .x = ROOM_MIDDLE_X, .y = -1800, .z = z, .yaw = 2048});
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300, 2048);
        step(3);
    }
    static const MATRIX& root() { return modelObjectFrameOf(creature())->coord; }
};

} // namespace

TEST_F(MindSuckler, HangsThereUntilSheComesNearThenDivesAtHerHead) {
    begin();
    step(100);
    EXPECT_EQ(root().t[1], -1800);
    EXPECT_NEAR(root().t[2], ROOM_SOUTH, 60);
    EXPECT_FALSE(sceneIsBattleActive());
    // Just inside the 2500 at which it notices her.
    placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 2300);
    step(2);
    EXPECT_TRUE(sceneIsBattleActive());
    const s16 hp = gPlayerStatus.hp;
    // The alert takes 90 frames and the take-off clip runs to frame 59 before it can hunt.
    EXPECT_GE(framesUntil(1200, [hp] { return gPlayerStatus.hp < hp; }), 150);
    EXPECT_LT(root().t[1], -1300) << "from above";
}

/// On a wall that it meets in its flight, with its face to it.
TEST_F(MindSuckler, RestsOnTheWay) {
    begin();
    placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 2300);
    ASSERT_GE(framesUntil(200, [] { return root().t[2] > ROOM_SOUTH + 900; }), 90);
    step(15); // it hovers
    // Nearer to the wall than the probe's radius of 300.
    modelObjectFrameOf(creature())->coord.t[0] = ROOM_WEST + 250;
    modelObjectFrameOf(creature())->coord.t[1] = -1000; // the walls are low here
    step(30);
    const s32 x = root().t[0];
    // The wall's direction is +x, a yaw of 1024; half a turn more gives 3072, whose sine is -4096.
    EXPECT_LT(root().m[0][2], -4000) << "it looks west";
    step(5);
    EXPECT_EQ(root().t[0], x);
    EXPECT_GE(framesUntil(200, [] { return root().t[0] > ROOM_WEST + 900; }), 25);
}

TEST_F(MindSuckler, FallsWhenBadlyHurtAndCrawls) {
    begin();
    hitCreature(hits::SHOT);
    // At 128 a frame it needs about 13 frames from -1800.
    EXPECT_GE(framesUntil(60, [] { return root().t[1] > -150; }), 8);
    // Half a turn at 5 a frame takes 410 frames.
    step(450); // it has to turn round
    const s32 z = root().t[2];
    step(60);
    // At 5 a frame it covers about 300.
    EXPECT_GT(root().t[2], z + 200) << "to her";
    EXPECT_GT(enemy()->hp, 0);
    // It already crawls, so this death needs no fall.
    hitCreature(hits::SHOT);
    EXPECT_GE(framesUntil(10, [] { return gSceneCombatState.battleRefs == 0; }), 0);
    step(70);
    EXPECT_EQ(creature(), nullptr);
}

/// A grenade leaves no time to fall.
TEST_F(MindSuckler, IsTornIntoFour) {
    begin();
    enemy()->hp = 1;
    hitCreature(hits::GRENADE);
    EXPECT_GE(framesUntil(8, [] { return effectsLiving(EFFECT_BURST_BODY_PART_BANK4) == 4; }), 1);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
}

TEST_F(MindSuckler, DropsFromTheCeilingWhenStunned) {
    begin(1, ROOM_MIDDLE_Z);
    enemy()->hp = 50;
    hitCreature(hits::STUN);
    EXPECT_GE(framesUntil(60, [] { return root().t[1] > -150; }), 8);
}

/// It falls for ever, and the battle must not wait for it.
TEST_F(MindSuckler, IsGoneBelowTheRoom) {
    begin();
    // Past the 5000 below her at which it counts as fallen out.
    modelObjectFrameOf(creature())->coord.t[1] = 5100;
    step(2);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_GE(framesUntil(80, [] { return !creature(); }), 0);
    EXPECT_EQ(effectsLiving(EFFECT_BURST_BODY_PART_BANK4), 0);
}
