/*
 * Holds the heroine or her companion with a bare PlayerHold and checks what becomes of their mode,
 * clips, place and health. No creature drives the hold: the tests call it themselves and let
 * frames pass in between, which also gives her time before she can be seized again. The one
 * creature in the room stands still and counts the messages that somebody has got free.
 */
#include "shared/grips/hold.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/damage.h"
#include "gameplay/heroine/carrying_clip_fixture.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task_rows.h"

#include <cstdlib>

namespace {

constexpr DamageAttack BITE = {.power = 12}, FATAL = {.power = 9999};

class Hold : public RoomTest {
protected:
    // The count is static and would carry over from the test before. The companion joins before
    // the room starts, and his health is set once it runs.
    Hold() {
        _gReleases = 0;
        placeCreature(_gCreature);
        TestCompanion::join();
        startRoom();
        step(2);
        gMcSaveData[0].state.companionHp = gMcSaveData[0].state.companionHpMax = 60;
    }
    /// How often creatures heard that somebody got free.
    static s32 releases() { return _gReleases; }

    CarryingClip clip;
    PlayerHold hold = {};

private:
    static s32 _hear(Task*, s32, TaskMessageWord, TaskMessageWord) {
        _gReleases++;
        return 0;
    }
    // Without this table the creature would not hear the release message, and the count would stay
    // 0.
    static void _stand(Task* task) { task->msgTable = _gMessages; }

    static s32 _gReleases;
    static constexpr TaskMessageEntry _gMessages[] = {{ACTOR_MESSAGE_RELEASE_HOLD, _hear},
                                                      {TASK_MESSAGE_TABLE_END, nullptr}};
    static TaskDesc _gCreature[];
};
s32 Hold::_gReleases;
TaskDesc Hold::_gCreature[] = {taskRowWithCoord(TASK_PRIORITY_CREATURE, _stand), TASK_ROW_END};

} // namespace

TEST_F(Hold, CanEndBeforeSheHasPlayedAClip) {
    ASSERT_TRUE(hold.seize(8));
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    hold.end();
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
}

TEST_F(Hold, PressesCountUntilSheIsLetGo) {
    ASSERT_TRUE(hold.seize(4));
    hold.play(clip.sets(), CarryingClip::NUMBER);
    // One press short of the four that free her.
    struggle(3);
    EXPECT_EQ(releases(), 0);
    ASSERT_TRUE(hold.playWithoutPresses(clip.sets(), CarryingClip::NUMBER));
    // Six presses would be enough for the four asked above, had playWithoutPresses() not stopped
    // the count.
    struggle(6);
    EXPECT_EQ(releases(), 0) << "the creature has let go already";
    hold.end();
    step(20);

    ASSERT_TRUE(hold.seize(4));
    struggle(4);
    // The total for the whole test: neither the early presses nor hold.end() added to it.
    EXPECT_EQ(releases(), 1);
}

TEST_F(Hold, EndsWhereSheWasSeizedOrWhereSheWasCarried) {
    // The clip carries her along z. The default end leaves her where it took her, over 500 away;
    // with the root offset kept she is back at the middle.
    for (const PlayerActorEndScripted how :
         {PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET, PLAYER_ACTOR_END_SCRIPTED_DEFAULT}) {
        placePlayer(ROOM_MIDDLE_X + 600, ROOM_MIDDLE_Z);
        ASSERT_TRUE(hold.seize(4));
        hold.play(clip.sets(), CarryingClip::NUMBER);
        step(5);
        hold.end(how);
        // She has to be free for a while, or the second seize() would be refused.
        step(30);
        EXPECT_EQ(std::abs(playerActorRoot(player()).coord.t[2] - ROOM_MIDDLE_Z) > 500,
                  how == PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
    }
}

TEST_F(Hold, WallsStopHerUnlessTheClipPassesThem) {
    for (const bool passes : {false, true}) {
        placePlayer(ROOM_EAST - 600, ROOM_MIDDLE_Z);
        // Has to come before play(), which copies it into the request.
        hold.passesWalls = passes;
        hold.push = {.displacement = {100, 0, 0, 0}, .collisionRequests = 0, .keepControl = 1};
        ASSERT_TRUE(hold.seize(99));
        hold.play(clip.sets(), CarryingClip::NUMBER);
        step();
        // 12 pushes of 100 make 1200 from a start 600 short of the wall. Nothing but the wall can
        // keep her on this side of it.
        for (s32 frame = 0; frame < 12; frame++) {
            hold.move();
            step();
        }
        EXPECT_EQ(playerActorRoot(player()).coord.t[0] > ROOM_EAST, passes);
        // She may be beyond the wall by now, so she is put back into the room before she gets
        // control again.
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
        hold.end();
        step(20);
    }
}

TEST_F(Hold, TakesTheCompanionToo) {
    // Has to be set before seize(), since it decides whose task gets the messages.
    hold.isOnCompanion = true;
    ASSERT_TRUE(hold.seize(5));
    hold.play(clip.sets(), CarryingClip::NUMBER);
    hold.turnHer(700);
    step(3);
    GameActor& his = TestCompanion::actor();
    EXPECT_EQ(his.mode, GAME_ACTOR_MODE_SCRIPTED);
    EXPECT_EQ(his.animationSets, clip.sets());
    EXPECT_EQ(his.rotation.vy, 700);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL) << "she is free";
    const s16 hp = gPlayerStatus.hp;
    // False because he survives the bite; the next lines tell whose health it took.
    EXPECT_FALSE(hold.hurt(damagePackAttackKey(&BITE, 0)));
    EXPECT_LT(gMcSaveData[0].state.companionHp, 60);
    EXPECT_EQ(gPlayerStatus.hp, hp);
    hold.end();
    step();
    EXPECT_EQ(his.mode, GAME_ACTOR_MODE_NORMAL);
    EXPECT_NE(his.animationSets, clip.sets());
}

/// Else they would get up in its clips, and stay in them.
TEST_F(Hold, LeavesTheDeadAlone) {
    // The hold is never on in this test: both die of a plain hit, outside a grip, and fall as
    // usual.
    for (const bool isOnCompanion : {false, true}) {
        SCOPED_TRACE(isOnCompanion);
        hold.isOnCompanion = isOnCompanion;
        const GameActor& victim = *gameActorOf(hold.whom());
        EXPECT_TRUE(hold.hurt(damagePackAttackKey(&FATAL, 0)));
        step(60);
        ASSERT_EQ(victim.mode, GAME_ACTOR_MODE_DAMAGE);
        // Both ways into a hold have to refuse, and neither may leave `isOn` set or take the
        // victim out of the damage mode.
        EXPECT_FALSE(hold.seize(5));
        EXPECT_FALSE(hold.playWithoutPresses(clip.sets(), CarryingClip::NUMBER));
        EXPECT_FALSE(hold.isOn);
        EXPECT_EQ(victim.mode, GAME_ACTOR_MODE_DAMAGE);
    }
}

/// What kills her outside a battle, too.
TEST_F(Hold, WhoDiesInAGripStaysInIt) {
    // Static, because the constant below keeps a pointer into it.
    static constexpr DamageAttack ATTACKS[] = {BITE, FATAL};
    static constexpr EnemyParams KILLER = {.attacks = ATTACKS};
    const Enemy killer = {.param = &KILLER};
    ASSERT_TRUE(hold.seize(5));
    // Row 0 is the bite, which she survives, so the fade of 70 must not reach the session.
    EXPECT_FALSE(hold.hurtInGrip(&killer, 0, {.fadeFrames = 70}));
    EXPECT_NE(gGameSession->deathFadeFrames, 70);
    EXPECT_TRUE(hold.hurtInGrip(&killer, 1, {.fadeFrames = 70, .cryFrames = 30}));
    EXPECT_EQ(gGameSession->deathFadeFrames, 70);
    EXPECT_EQ(gGameSession->deathSoundCountdown, 30);
    // play() doesn't ask whether she lives, so the creature can go on with her body. 60 frames
    // later she is still in its clip and hasn't fallen out of the scripted mode.
    hold.play(clip.sets(), CarryingClip::NUMBER);
    step(60);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    EXPECT_EQ(actor().animationSets, clip.sets());
}
