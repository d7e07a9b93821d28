// The heroine takes aim and keeps it.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/scenes/enemy.h"

namespace {

// Plays through taking aim with the pad and two enemies, the posts: start() sets the scene, aim()
// brings her into the stance, and hold() keeps buttons down for some frames. The tests then read
// her state, her lock and the marks on the posts. Some write status flags, angles or pending hits
// straight into the game's state, so that a single rule shows without the events that would lead
// to it.
class PlayerTarget : public AimTest {
protected:
    // The enemies stay, but neither can be locked on any more, so they bring no battle about.
    void removePosts() {
        worldTargetDisableNodeLockOn(&enemy(0)->node);
        worldTargetDisableNodeLockOn(&enemy(1)->node);
    }
    static bool isTargeted(s32 post) { return enemy(post)->node.state.parts.targeted; }
};

TEST_F(PlayerTarget, IsWhoeverStandsAhead) {
    start(15);
    hold(PAD_SQUARE, 1);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_ENTRY_STATE);
    aim();
    EXPECT_TRUE(sceneIsBattleActive());
    EXPECT_TRUE(isTargeted(0));
    EXPECT_NEAR(actor().rotation.vy, 1024, 100) << "she faces it";

    // Letting go makes the next hold(PAD_SQUARE) a new press, which is what moves the lock on.
    hold(0, 30);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE) << "the battle holds the weapon up";
    hold(PAD_SQUARE, 1);
    EXPECT_TRUE(isTargeted(1)) << "the next one";
    EXPECT_FALSE(isTargeted(0));
    hold(PAD_CROSS, 1);
    EXPECT_FALSE(isTargeted(1));
    hold(PAD_SQUARE, 1);
    EXPECT_TRUE(actor().targetNode);
}

TEST_F(PlayerTarget, WithoutOneTheButtonHoldsTheWeaponUp) {
    start(15);
    removePosts();
    hold(PAD_SQUARE, 80);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_ENTRY_STATE);
    EXPECT_FALSE(sceneIsBattleActive());
    hold(0, 1);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_EXIT_STATE);
    hold(PAD_SQUARE, 1);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_ENTRY_STATE);
    hold(0, 60);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE);
}

TEST_F(PlayerTarget, SheLowersTheWeaponAfterAFreeze) {
    start(15);
    removePosts();
    hold(PAD_SQUARE, 80);
    gPlayerStatus.statusFlags = PLAYER_STATUS_PARALYSIS;
    // 900 ticks outlast the frames up to the clearing of the flags, so the paralysis can't run out
    // by itself. With a counter of 0 the flag would go at the first tick.
    actor().paralysisTicks = 900;
    hold(PAD_SQUARE, 100);
    ASSERT_EQ(actor().state, PLAYER_ACTOR_NORMAL_PARALYSIS_STATE);
    for (s32 press = 0; press < 16; press++) {
        hold(PAD_CIRCLE, 1);
        hold(0, 1);
    }
    gPlayerStatus.statusFlags = 0;
    hold(0, 60);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE);
}

TEST_F(PlayerTarget, TurnsHerAsFastAsWeaponAndArmourAllow) {
    constexpr u8 LEATHER_JACKET = 1, TACTICAL_VEST = 6;
    start(15);
    aim();
    for (const auto& [armor, step] : {std::pair{LEATHER_JACKET, 112}, {TACTICAL_VEST, 168}}) {
        gPlayerStatus.armor = armor;
        // From 3000 a post near 1024 lies about 1976 back, less than half a circle, so she turns
        // down, and by a full step. The vest's 168 is 112 and half of it.
        actor().rotation.vy = 3000;
        playerActorTrackLockTarget(player());
        EXPECT_EQ(actor().rotation.vy, 3000 - step);
    }
}

TEST_F(PlayerTarget, TiltsHerBySteps) {
    start(15);
    aim();
    for (const auto& [height, way] : {std::pair{-4000, 48}, {1500, -48}}) {
        // Y points down, so -4000 is above her and tilts her up.
        enemy(0)->bodyPos.vy = height;
        actor().part2Pitch = actor().part3Pitch = 0;
        playerActorAimPitchToLock(player());
        EXPECT_EQ(actor().part2Pitch, way);
        EXPECT_EQ(actor().part2Roll, way / 5 * 3);
        EXPECT_EQ(actor().part3Pitch, way);
        EXPECT_EQ(actor().part3Roll, way / 5 * 2);
    }
    enemy(0)->bodyPos.vy = -9000;
    hold(0, 40);
    // 288 is six steps of 48, which fit well into the 40 frames.
    EXPECT_EQ(actor().part2Pitch, 288);
    EXPECT_LE(actor().part3Pitch, 256) << "a step that leads too far isn't taken";
    EXPECT_GT(actor().part3Pitch, 256 - 48);
}

TEST_F(PlayerTarget, IsLeftAloneWhileSheWalks) {
    start(15);
    aim();
    hold(PAD_UP, 5);
    EXPECT_EQ(actor().movementMode, GAME_ACTOR_MOVEMENT_RUN);
    EXPECT_EQ(actor().aimTrackingState, GAME_ACTOR_AIM_TRACKING_DECAY);
    hold(PAD_DOWN, 1);
    EXPECT_EQ(actor().movementMode, GAME_ACTOR_MOVEMENT_BACKWARD_WALK);
    // The lock was kept all the while; standing still is enough to aim again.
    hold(0, 1);
    EXPECT_EQ(actor().aimTrackingState, GAME_ACTOR_AIM_TRACKING_TARGET);
    EXPECT_TRUE(isTargeted(0));
}

TEST_F(PlayerTarget, IsKeptThroughAHit) {
    start(15);
    aim();
    for (const u8 reaction : {GAME_ACTOR_REACTION_ORDINARY, GAME_ACTOR_REACTION_POISON,
                              GAME_ACTOR_REACTION_HIT_FLASHES, GAME_ACTOR_REACTION_BODY_BLAST}) {
        SCOPED_TRACE(s32{reaction});
        // The hit is written in by hand and needs no enemy to strike.
        actor().hitRegion = PLAYER_ACTOR_HIT_REGION_OTHER_BODY;
        actor().damageReaction = reaction;
        actor().pendingDamage = 5;
        playerActorEnterPendingHit(player());
        EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_DAMAGE);
        hold(0, 60);
        EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
        EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);
        EXPECT_TRUE(isTargeted(0));
    }
}

TEST_F(PlayerTarget, CannotBeSeenInTheDark) {
    start(15);
    aim();
    gPlayerStatus.statusFlags = PLAYER_STATUS_DARKNESS;
    actor().effectTimer.darknessTicks = 600;
    // The flag was set without _startAilment, so the lock is still there. The change of movement
    // enters the stance anew, and that takes it off.
    hold(PAD_UP, 1);
    EXPECT_FALSE(isTargeted(0));
    hold(0, 1);
    hold(PAD_SQUARE, 1);
    EXPECT_FALSE(actor().targetNode);
    EXPECT_NE(actor().aimTrackingState, GAME_ACTOR_AIM_TRACKING_TARGET);
}

} // namespace
