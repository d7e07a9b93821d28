/*
 * Puts a single rat into a room and runs the game frame by frame to see what follows from a touch,
 * a deadly hit, a heavy hit, a stun and its removal by a script. The fixture leaves the heroine in
 * a corner, so a test that needs her near moves her there itself. Times and distances are checked
 * as bounds, since random numbers decide much of what the rat does.
 */
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/heroine/player_status.h"
#include "main/models/model_object.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"

namespace {

// Looked for among the started sounds: one after the heavy hit, none while it lies stunned.
constexpr s32 SQUEAK = 0x40070002;

class Rat : public RoomTest {
protected:
    /// In the middle of the room, facing north. The eighth row always bites again.
    Rat() {
        placeCreature(&gActor300700RatTaskDesc, {.rowIndex = 7});
        startRoom();
        placePlayer(ROOM_WEST + 400, ROOM_SOUTH + 400);
        step(2);
    }
    static const GfxCoord& root() { return *modelObjectFrameOf(creature()); }
};

} // namespace

TEST_F(Rat, BitesWhoeverTouchesItsSensor) {
    step(20);
    EXPECT_FALSE(sceneIsBattleActive()) << "she is far away";
    EXPECT_NEAR(root().coord.t[1], 0, 150) << "it stands on the floor";

    const MATRIX& rat = root().coord;
    // The third column of its matrix is the way it faces, with 4096 for 1. At 900 units she is
    // within the sensor's 450 to 1050 but beyond the 700 of a bite, so it must run first.
    placePlayer(rat.t[0] + rat.m[0][2] * 900 / 4096, rat.t[2] + rat.m[2][2] * 900 / 4096);
    EXPECT_GE(framesUntil(4, [] { return sceneIsBattleActive(); }), 0);
    const s16 hp = gPlayerStatus.hp;
    EXPECT_GE(framesUntil(100, [hp] { return gPlayerStatus.hp < hp; }), 20)
        << "its jaws take a while to close";
    EXPECT_TRUE(gPlayerStatus.statusFlags & PLAYER_STATUS_POISON);
}

TEST_F(Rat, FallsFlatAndPays) {
    hitCreature(hits::DEADLY);
    step(2);
    EXPECT_EQ(enemy()->recs, nullptr) << "nobody can hit it any more";
    EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_EQ(gSceneCombatState.bpReward, 22);
    const s32 height = root().coord.m[1][1];
    step(40);
    // The corpse is flattened: its upright axis shrinks to less than a third.
    EXPECT_LT(root().coord.m[1][1], height / 3);
    EXPECT_GE(framesUntil(30, [] { return !creature(); }), 0);
}

TEST_F(Rat, SlidesAwayFromAHeavyHitAndComesBack) {
    placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z - 900);
    const s32 before = root().coord.t[2];
    // Far above its 18, so that the hit fells it without killing it.
    enemy()->hp = 1000;
    hitCreature(hits::FELL);
    step();
    EXPECT_EQ(std::ranges::count(soundsStarted, SQUEAK), 1);
    step(11);
    EXPECT_LT(enemy()->hp, 1000);
    // She stands on the lower z side, so away from her is up. At 50 units a frame this takes at
    // least 7 frames of sliding.
    EXPECT_GT(root().coord.t[2], before + 300);
    EXPECT_GE(framesUntil(120, [] { return sceneIsBattleActive(); }), 0) << "now it knows where she is";
}

/// Hits hurt it while it is stunned, but don't end that.
TEST_F(Rat, LiesStunnedUntilItWearsOff) {
    enemy()->hp = 1000;
    hitCreature(hits::STUN);
    step(60);
    const MATRIX lies = root().coord;
    const s32 hp = enemy()->hp;
    hitCreature(hits::GRAZE);
    step();
    EXPECT_EQ(std::ranges::count(soundsStarted, SQUEAK), 0);
    step(60);
    EXPECT_LT(enemy()->hp, hp);
    EXPECT_EQ(root().coord.t[0], lies.t[0]);
    EXPECT_EQ(root().coord.t[2], lies.t[2]);
    EXPECT_TRUE(enemy()->reactionFlags & ENEMY_REACTION_BUILDUP);
    EXPECT_GE(framesUntil(2000, [] { return sceneIsBattleActive(); }), 600) << "40 steps of 31 frames";
}

TEST_F(Rat, LeavesNoBodyBehindWhenAScriptRemovesIt) {
    EXPECT_NE(gWorldCollisionEnemyAttackListHead, nullptr);
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_EXIT_PLACED_ACTORS, 0, 0);
    EXPECT_EQ(creature(), nullptr);
    EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
    EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
    step(2);
}
