// The heroine is led through a room by messages.
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/carrying_clip_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_place.h"
#include "gameplay/heroine/player_script.h"
#include "main/models/angles.h"
#include "main/pads/pad.h"
#include "main/tasks/message_ids.h"

#include <cstdlib>

namespace {

// Checks how the heroine obeys scripted orders: the tests send her messages, mostly let the room
// run until the motion is done, and read back her place, clip and mode. tell() carries an order to
// her and returns her answer, and await() counts the frames it takes. An order that takes control
// leaves her in scripted mode even when its motion has ended, so a test that wants her free has to
// send the end message, as giveBack() does.
class Led : public RoomTest {
protected:
    Led() {
        startRoom();
        step(2);
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
    }
    static s32 tell(s32 messageId, const void* first = nullptr, const void* second = nullptr) {
        return taskMessageDispatch(player(), messageId, taskMessageWord(first), taskMessageWord(second));
    }
    /// Frames until what she was told is done; -1 when it never is.
    s32 await() {
        // Asks before it steps, so an order that is done at once counts as 0 frames. A motion that
        // ends with the 400th step still gives -1, because nothing asks again after it.
        for (s32 frame = 0; frame < 400; frame++) {
            if (!tell(GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING)) {
                return frame;
            }
            step();
        }
        return -1;
    }
    static const s32* place() { return gHostPlayerCoordMtx->t; }
    s32 clip() { return actor().animationSlots[1].nextPose.indices.setIndex; }
    void giveBack() { EXPECT_EQ(tell(GAME_ACTOR_MESSAGE_END_SCRIPTED), 0); }
};

} // namespace

TEST_F(Led, WalksOrRunsToAPointAndIsFreeAgain) {
    struct {
        s32 message, pace;
        VECTOR3 to;
    } const cases[] = {{GAME_ACTOR_MESSAGE_MOVE_TO, 36, {ROOM_EAST - 600, 0, ROOM_MIDDLE_Z + 300}},
                       {GAME_ACTOR_MESSAGE_RUN_TO, 81, {ROOM_WEST + 600, 0, ROOM_MIDDLE_Z - 200}}};
    gGameSession->padHeld = PAD_DOWN; // doesn't count
    for (const auto& [message, pace, to] : cases) {
        SCOPED_TRACE(message);
        // Counts the way along x from where the last case left her. The way along z and the turn
        // go into the 45 spare frames: 1800 units at 36 a frame may take 45 to 95 frames.
        const s32 way = std::abs(to.vx - place()[0]);
        const ActorTransform target = {.pos = {to.vx, to.vy, to.vz}};
        tell(message, &target);
        const s32 frames = await();
        EXPECT_GE(frames, way / pace - 5);
        EXPECT_LE(frames, way / pace + 45) << "with the turn";
        EXPECT_NEAR(place()[0], to.vx, 104);
        EXPECT_NEAR(place()[2], to.vz, 104);
        EXPECT_EQ(clip(), PLAYER_ANIMATION_IDLE);
        // Arriving doesn't free her; she waits in scripted mode for the end message.
        EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    }
    giveBack();
    gGameSession->padHeld = PAD_UP;
    const s32 before = place()[0];
    step(10);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
    EXPECT_LT(place()[0], before - 100) << "the pad leads her, the way she faces";
    EXPECT_EQ(tell(GAME_ACTOR_MESSAGE_END_SCRIPTED), 1) << "she is free already";
}

TEST_F(Led, TurnsTheShortWay) {
    struct {
        // Angles are 4096ths of a circle. From 4090 to 5 it is 11 units over the seam, not 4085
        // back, and from 100 to 3900 it is 296 back, not 3800 ahead.
        s16 from, to, frames;
    } const cases[] = {{0, FACING_EAST, 16}, {4090, 5, 1},   {5, 4090, 1},
                       {100, 3900, 5},       {3900, 100, 5}, {700, 700, 1}};
    for (const auto& [from, to, frames] : cases) {
        SCOPED_TRACE(from);
        actor().rotation.vy = from;
        const ActorTransform facing = {.rot = {0, to, 0, 0}};
        tell(GAME_ACTOR_MESSAGE_TURN_TO_YAW, &facing);
        EXPECT_NEAR(await(), frames, 1);
        EXPECT_EQ(actor().rotation.vy, to);
    }
}

TEST_F(Led, CountsItsStepsOnSilentGroundToo) {
    // The silent pass has to come second, because the sounds taken from the surface aren't put
    // back inside the loop.
    for (const bool isSilent : {false, true}) {
        SCOPED_TRACE(isSilent);
        if (isSilent) {
            surfaces()[1].footstepSounds = nullptr;
        }
        placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 600);
        const GameActorWalkSteps four = {.stepCount = 4};
        tell(GAME_ACTOR_MESSAGE_WALK_STEPS, &four);
        const s32 frames = await();
        // If the steps were counted by their sounds, the silent walk would never end, and await()
        // would give -1.
        EXPECT_GT(frames, 20);
        EXPECT_NEAR(place()[2], ROOM_SOUTH + 600 + 36 * frames, 36 * 5);
    }
}

TEST_F(Led, ClimbsStairsUpAndDown) {
    for (const s32 steps : {1, 2, 5}) {
        SCOPED_TRACE(steps);
        placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 400);
        GameActorStairClimb climb = {.descend = 0, .stepCount = steps};
        tell(GAME_ACTOR_MESSAGE_CLIMB_STAIRS, &climb);
        ASSERT_GT(await(), 0);
        const s32 height = -place()[1], depth = place()[2] - (ROOM_SOUTH + 400);
        EXPECT_NEAR(height, 205 * steps, 40 * steps);
        EXPECT_GT(depth, height);

        climb.descend = 1;
        tell(GAME_ACTOR_MESSAGE_CLIMB_STAIRS, &climb);
        ASSERT_GT(await(), 0);
        EXPECT_LT(-place()[1], height) << "down again";
    }
}

TEST_F(Led, AShoveKeepsHerInControlWhenAsked) {
    GameActorMoveBy shove = {.displacement = {40, 0, -30}, .collisionRequests = 7, .keepControl = 1};
    tell(GAME_ACTOR_MESSAGE_MOVE_BY, &shove);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
    EXPECT_EQ(place()[0], ROOM_MIDDLE_X + 40);
    EXPECT_EQ(place()[2], ROOM_MIDDLE_Z - 30);
    // The shove goes 30 south while she faces the other way, so it counts as a backward move.
    EXPECT_EQ(actor().movementSign, -1) << "she looks north";
    shove.keepControl = 0;
    tell(GAME_ACTOR_MESSAGE_MOVE_BY, &shove);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    giveBack();
    EXPECT_EQ(tell(GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING), 0);
}

/// Scenes end with clips that have carried her away from her root.
TEST_F(Led, StaysWhereTheLastClipHasCarriedHer) {
    CarryingClip carrying;
    const AnimationPlayRequest request = {.source = {.sets = carrying.sets()},
                                          .animationId = CarryingClip::NUMBER};
    placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 300);
    tell(ANIMATION_MESSAGE_INSTALL_AND_PLAY, &request);
    step(5);
    const CarryingClip::Place there = CarryingClip::bodyOf(player());
    // Unless the clip has really carried her off, the checks below would prove nothing.
    ASSERT_GT(std::abs(there.z - ROOM_MIDDLE_Z), 500);
    giveBack();
    for (s32 frame = 0; frame < 12; frame++) {
        step();
        const CarryingClip::Place now = CarryingClip::bodyOf(player());
        EXPECT_NEAR(now.x, there.x, 60) << frame;
        EXPECT_NEAR(now.z, there.z, 60) << frame;
    }
}

TEST_F(Led, InABattleSheRaisesHerWeaponAgain) {
    for (const bool isBattle : {false, true}) {
        const ActorTransform facing = {.rot = {0, FACING_EAST, 0, 0}};
        // The turn puts her under orders, so that giveBack() has something to end. On the second
        // pass she faces east already, and it must take control all the same.
        tell(GAME_ACTOR_MESSAGE_TURN_TO_YAW, &facing);
        await();
        gSceneCombatState.signals.parts.battlePhase =
            isBattle ? SCENE_COMBAT_BATTLE_ENGAGED : SCENE_COMBAT_BATTLE_IDLE;
        giveBack();
        EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
        EXPECT_EQ(actor().state,
                  isBattle ? PLAYER_ACTOR_NORMAL_AIM_ENTRY_STATE : PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE);
    }
    sceneResetCombatState();
}

TEST_F(Led, PressesHerselfFree) {
    const GameActorButtonPressHold hold = {.pressCount = 3};
    actor().recoveryTicks = 5;
    EXPECT_EQ(tell(GAME_ACTOR_MESSAGE_AWAIT_BUTTON_PRESSES, &hold), 1) << "not so soon after a hit";
    actor().recoveryTicks = 0;
    EXPECT_EQ(tell(GAME_ACTOR_MESSAGE_AWAIT_BUTTON_PRESSES, &hold), 0);
    // Each pass checks first that she isn't free yet, so two presses can't be enough. If a held
    // button counted on each frame, the first press of 4 frames would already make up the 3.
    for (s32 press = 1; press <= 3; press++) {
        EXPECT_EQ(actor().recoveryTicks, 0);
        gGameSession->padHeld = PAD_CROSS;
        step(4); // held down it counts once
        gGameSession->padHeld = 0;
        step();
    }
    EXPECT_GT(actor().recoveryTicks, 0);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED) << "until the creature lets go";
}

TEST_F(Led, AClipKeepsItsPaceWithinBounds) {
    // Pairs of the rate asked for and the rate she gets. It is held between 1 and 127, so 0 and -4
    // both give 1, and a clip can't stand still or run backwards.
    for (const auto& [asked, given] : {std::pair{0, 1}, {-4, 1}, {40, 40}, {200, 127}}) {
        taskMessageDispatch(player(), ANIMATION_MESSAGE_SET_RATE, asked, 0);
        EXPECT_EQ(actor().animationRate, given);
        EXPECT_EQ(actor().animationSlots[3].rate, given);
    }
}
