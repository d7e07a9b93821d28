/*
 * Runs the creature of gActor02500Tasks in a test room and checks its sting, its way out of the
 * ground, the puddle it leaves and how it takes hits. Each test places its creatures first and
 * then calls begin(), which starts the room, puts the player down and sets her health. From there
 * the tests count frames until a sound starts, a value changes or a task ends. Most bounds are
 * windows, with the longest wait as argument and the shortest as expected result; a wait that runs
 * out gives -1 and so fails them too.
 */
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/heroine/player_status.h"
#include "main/models/model_object.h"
#include "main/tasks/task_fixture.h"

namespace {

constexpr u16 LEADS = 1, FOLLOWS = 2;
constexpr s32 EMERGES = 0x40190003, STINGS = 0x40190005, PUDDLE_TOUCHED = 0x40190007;

class Scorpion : public RoomTest {
protected:
    void begin(s32 x, s32 z) {
        startRoom();
        placePlayer(x, z);
        step(2);
        // Set after the first two frames, so that nothing the start of the room does to her health
        // remains. Damage can then be read as the distance from 999, and any poison comes from the
        // test itself.
        gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
        gPlayerStatus.statusFlags = 0;
    }
    s32 framesUntilHeard(s32 most, s32 sound) {
        // The count must be exactly one: two starts of the same sound in the list don't match.
        return framesUntil(most, [&] { return std::ranges::count(soundsStarted, sound) == 1; });
    }
    static const MATRIX& root(s32 number = 0) { return modelObjectFrameOf(creature(number))->coord; }
    static bool isPoisoned() { return gPlayerStatus.statusFlags & PLAYER_STATUS_POISON; }
    static s32 puddles() { return tasksRunning(gActor02500Tasks[1].callback); }
};

} // namespace

TEST_F(Scorpion, RunsAtHerAndPoisonsHerWithItsTail) {
    placeCreature(gActor02500Tasks, {.x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 500});
    begin(ROOM_MIDDLE_X, ROOM_SOUTH + 1500);
    EXPECT_GE(framesUntilHeard(200, STINGS), 41);
    EXPECT_GE(framesUntil(4, [] { return gPlayerStatus.hp < 999; }), 0);
    // The sting takes 10, give or take one, so 988 to 990 pass.
    EXPECT_NEAR(gPlayerStatus.hp, 999 - 10, 1);
    EXPECT_TRUE(isPoisoned());
}

/// Those with a higher number come ten frames later.
TEST_F(Scorpion, BuriedOnesComeOutOneAfterTheOther) {
    placeCreature(gActor02500Tasks, {.mode = LEADS, .x = -900, .z = ROOM_SOUTH + 500});
    placeCreature(gActor02500Tasks, {.mode = FOLLOWS, .x = 500, .z = ROOM_SOUTH + 500});
    placeCreature(gActor02500Tasks, {.mode = FOLLOWS, .x = 1900, .z = ROOM_SOUTH + 500});
    begin(ROOM_EAST - 400, ROOM_NORTH - 400);
    step(60);
    EXPECT_EQ(enemy(0)->recs, nullptr) << "nobody can hit it in the ground";
    EXPECT_TRUE(creature(0)->extra.tmd->flags & TMD_HIDDEN);
    EXPECT_TRUE(enemy(1)->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE);

    // Now she stands 1800 units from the leader, straight ahead in z. The followers lie further
    // off to the side, yet they come out too, each after the one before it.
    placePlayer(-900, ROOM_SOUTH + 2300);
    EXPECT_GE(framesUntilHeard(10, EMERGES), 0);
    // The sound comes first, and the body can be hit only ten frames after it.
    EXPECT_EQ(framesUntil(20, [] { return enemy(0)->recs != nullptr; }), 10);
    EXPECT_FALSE(enemy(1)->recs);
    EXPECT_GE(framesUntil(20, [] { return enemy(1)->recs != nullptr; }), 9);
    EXPECT_FALSE(enemy(2)->recs);
    EXPECT_EQ(framesUntil(20, [] { return enemy(2)->recs != nullptr; }), 10);
    EXPECT_GE(framesUntil(40, [] { return sceneIsBattleActive(); }), 0);
}

TEST_F(Scorpion, LeavesAPuddleThatPoisonsOnce) {
    placeCreature(gActor02500Tasks, {.x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 500});
    placeCreature(gActor02500Tasks,
                  {.mode = FOLLOWS, .x = ROOM_EAST - 400, .z = ROOM_NORTH - 400}); // fights on
    begin(ROOM_WEST + 300, ROOM_NORTH - 300);
    // With one point left the next hit is sure to kill, whatever its exact damage.
    enemy()->hp = 1;
    hitCreature(hits::DEADLY);
    EXPECT_GE(framesUntil(30, [] { return puddles() == 1; }), 15);
    EXPECT_GE(framesUntil(80, [] { return !creature(); }), 40);
    EXPECT_EQ(puddles(), 1) << "it outlasts the scorpion";
    gPlayerStatus.hp = 999;
    // This is where the scorpion was placed, so she now stands in its puddle.
    placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 500);
    EXPECT_GE(framesUntilHeard(4, PUDDLE_TOUCHED), 0);
    step();
    EXPECT_TRUE(isPoisoned());
    // She hasn't moved, so a puddle that could poison twice would be heard again within these 25
    // frames.
    EXPECT_EQ(framesUntilHeard(25, PUDDLE_TOUCHED), -1) << "it dries up";
    EXPECT_GE(framesUntil(10, [] { return puddles() == 0; }), 0);
}

TEST_F(Scorpion, OneThatBurstsLeavesNone) {
    placeCreature(gActor02500Tasks, {.x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 500});
    placeCreature(gActor02500Tasks, {.mode = FOLLOWS, .x = ROOM_EAST - 400, .z = ROOM_NORTH - 400});
    begin(ROOM_WEST + 300, ROOM_NORTH - 300);
    enemy()->hp = 1;
    hitCreature(hits::GRENADE);
    step(30);
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
    EXPECT_EQ(puddles(), 0);
}

TEST_F(Scorpion, APuddleGoesWithTheRoom) {
    placeCreature(gActor02500Tasks, {.x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 500});
    placeCreature(gActor02500Tasks, {.mode = FOLLOWS, .x = ROOM_EAST - 400, .z = ROOM_NORTH - 400});
    begin(ROOM_WEST + 300, ROOM_NORTH - 300);
    enemy()->hp = 1;
    hitCreature(hits::DEADLY);
    // An assertion, because without a puddle the checks after leaving would pass and prove
    // nothing.
    ASSERT_GE(framesUntil(30, [] { return puddles() == 1; }), 0);
    leaveBy();
    step(3);
    EXPECT_EQ(puddles(), 0);
    // The task count alone wouldn't show an attack body that stayed linked after its puddle had
    // gone.
    EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
}

/// Its tail makes up for it.
TEST_F(Scorpion, DoesNotFlinchWhileItStings) {
    placeCreature(gActor02500Tasks, {.x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 500});
    begin(ROOM_MIDDLE_X, ROOM_SOUTH + 1500);
    // Enough health to outlive the graze, so that only a flinch could delay the next sting.
    enemy()->hp = 900;
    ASSERT_GE(framesUntilHeard(200, STINGS), 41);
    step(50); // it has begun anew
    hitCreature(hits::GRAZE);
    EXPECT_GE(framesUntilHeard(35, STINGS), 20);
}
