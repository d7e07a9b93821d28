/*
 * Throws the heroine about an empty room and counts frames, distance and landings until she is
 * free. There is no creature: the tests own the PlayerThrow and call run() before each frame, as a
 * thrower would. Each begins with her 500 east of the point that she is thrown from, so a throw
 * away from it goes along x.
 */
#include "shared/grips/throw.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/heroine/carrying_clip_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_status.h"
#include "shared/moves/steering.h"

namespace {

class Throw : public RoomTest {
protected:
    Throw() {
        startRoom();
        step(2);
        placePlayer(ROOM_WEST + 900, ROOM_MIDDLE_Z);
    }
    /// Until she is free, or nothing more happens.
    s32 framesOf(const ThrowSpec& how) {
        // 400 frames are more than these throws take, so -1 tells that she isn't getting up.
        for (s32 frame = 0; frame != 400; frame++) {
            if (!thrown.isOn()) {
                return frame;
            }
            thrown.run(how);
            // lands() has to be asked between run() and the next run(), or the landing is missed.
            landed += thrown.lands();
            step();
        }
        return -1;
    }
    static s32 x() { return playerActorRoot(player()).coord.t[0]; }

    /// All numbers are the same clip, which carries nobody far.
    CarryingClip clip;
    const ThrowSpec level = {.clips = clip.sets(),
                             .falls = {CarryingClip::NUMBER, CarryingClip::NUMBER},
                             .getsUp = {CarryingClip::NUMBER, CarryingClip::NUMBER},
                             .speed = 100,
                             .flies = 16,
                             .lies = {16, 14}};
    PlayerThrow thrown = {};
    s32 landed = 0;
    const VECTOR3 thrower = {ROOM_WEST + 400, 0, ROOM_MIDDLE_Z};
};

} // namespace

TEST_F(Throw, SheFliesGetsUpAndIsFree) {
    const s32 from = x();
    ASSERT_TRUE(thrown.away(level, thrower));
    // A second throw has no hold of its own on her and finds her scripted, so it is refused.
    EXPECT_FALSE(PlayerThrow{}.away(level, thrower)) << "one at a time";
    for (s32 frame = 0; frame != 16; frame++) {
        thrown.run(level);
        step();
    }
    // 16 frames at 100 each.
    EXPECT_NEAR(x() - from, 1600, 20);
    // She lies for 16 frames before she may get up, and that clip takes time too.
    EXPECT_GT(framesOf(level), 16);
    EXPECT_EQ(landed, 1);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
    EXPECT_EQ(actor().animationSets, playerWeaponClips());
}

/// She slides until she stops, and a wall stops her at once. Then she raises her weapon.
TEST_F(Throw, AHeavyBlowEndsAtAWall) {
    // From 256 down to 4 in steps of 3 she would be pushed 85 times. The wall 700 away is reached
    // by the third push, as 256 + 253 + 250 = 759, and cuts that short.
    ThrowSpec heavy = level;
    heavy.speed = 256;
    heavy.slowdown = 3;
    heavy.raisesWeapon = true;
    s32 frames[2];
    for (const bool isNear : {false, true}) {
        placePlayer(isNear ? ROOM_EAST - 700 : ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
        ASSERT_TRUE(thrown.hold.seize(0)) << "or the hold is asked first";
        // Near the east wall she is thrown at it; from the middle she goes the other way, half a
        // turn round.
        ASSERT_TRUE(thrown.along(heavy, thrower, isNear ? 1024 : 1024 + 2048));
        frames[isNear] = framesOf(heavy);
        EXPECT_LE(x(), ROOM_EAST);
        EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
        step(60);
    }
    EXPECT_GT(frames[1], 16);
    EXPECT_GT(frames[0], frames[1]);
}

TEST_F(Throw, TheDeadStayDown) {
    ASSERT_TRUE(thrown.away(level, thrower));
    // No hit is dealt here, so health and state are set by hand, to what they are after a death in
    // a grip.
    gPlayerStatus.hp = 0;
    actor().state = PLAYER_ACTOR_SCRIPTED_ATTACK_STATE;
    EXPECT_EQ(framesOf(level), -1);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    // A new throw can't take her either: she is still scripted, and dead.
    EXPECT_FALSE(PlayerThrow{}.away(level, thrower));
}

/// The thrower goes in the middle.
TEST_F(Throw, EndsWithItsThrower) {
    ASSERT_TRUE(thrown.away(level, thrower));
    // One run of 16, so she is in the air when the throw ends.
    thrown.run(level);
    thrown.end();
    step(2);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
}
