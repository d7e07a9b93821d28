/*
 * Places the president and the staff officer in a test room and drives them by messages alone, as
 * scripts would. Small helpers wrap the messages for playing a clip, walking and commands, and
 * others read back position, direction and the walker's state. The tests check each way of walking
 * with its step and its arrival, the turn, the refusal of clips beyond a figure's list, and which
 * of the officer's two things is visible. Time passes only through step(), so the frame counts in
 * the tests are part of what they check.
 */
#include "actors/shelter_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "main/models/model_object.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "shared/figures/walker.h"
#include "shared/kit/attach.h"
#include "vantic/libgte.h"

#include <cmath>

namespace {

// Clip numbers of the president, counted from 1; they must agree with his walker's settings.
constexpr s32 WALK = 2, TURN = 3, ARRIVED = 13;

class Officers : public RoomTest {
protected:
    // The order of placing gives the numbers: the president is creature 0, the helpers' default,
    // and the officer is 1.
    Officers() {
        placeCreature(&gActor143900ScriptedWalkerTaskDesc, {.x = -900, .z = 100});
        placeCreature(gActor143900SecondScriptedWalkerTaskDescriptors);
        startRoom();
        step(2);
    }
    // Returns the figure's answer: 0 when the clip was taken, -1 when it was refused. Blending is
    // on only if a number of frames is given.
    static s32 play(s32 clip, s32 blendFrames = 0, s32 number = 0) {
        const AnimationPlayRequest request = {
            .animationId = clip, .blend = blendFrames != 0, .blendFrames = blendFrames};
        return taskMessageDispatch(creature(number), ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(&request),
                                   0);
    }
    static void walkTo(VECTOR target, s32 mode) {
        taskMessageDispatch(creature(), ACTOR_MESSAGE_WALK_TO, taskMessageWord(&target), mode);
    }
    static void command(u16 number, s32 who = 0) {
        const ActorCommand command = {.context = {}, .command = number};
        taskMessageDispatch(creature(who), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&command), 0);
    }
    static const MATRIX& place() { return modelObjectFrameOf(creature())->coord; }
    // Taken from the matrix, not from the walker's own field, so it shows the direction in which
    // he is really drawn; 4096 is a full turn.
    static s32 yaw() { return ratan2(place().m[0][2], place().m[2][2]); }
    static WalkerWork& president() { return workOf<WalkerWork>(creature()); }
};

} // namespace

TEST_F(Officers, ThePresidentWalksInEachOfHisWays) {
    // From (-900, 100) to (100, 767) is 1000 by 667, a direction of about 640. Walking backwards
    // he faces half a turn, 2048, away from it. Mode 7 stands for one without a step of its own.
    const struct {
        s32 mode, step, yaw;
    } cases[] = {{0, 60, 640}, {1, 15, 640 - 2048}, {2, 25, 640}, {7, 0, 640}};
    const ActorTransform start = {{-900, 0, 100, 0}, {0, 300, 0, 0}};
    for (const auto& way : cases) {
        taskMessageDispatch(creature(), ACTOR_MESSAGE_PLACE, taskMessageWord(&start), 0);
        play(1);
        walkTo({100, 0, 767, 0}, way.mode);
        EXPECT_NEAR(yaw(), way.yaw, 4) << way.mode;
        // The walk has been ordered, but until clip 2 plays he may only face his target, not move.
        step(3);
        EXPECT_EQ(place().t[0], -900) << "he waits for his walking clip";
        EXPECT_EQ(play(WALK, 6), 0);
        step();
        EXPECT_NEAR(std::hypot(place().t[0] + 900, place().t[2] - 100), way.step, 2) << way.mode;
        const s32 distance = 1202, length = way.step ? way.step : 25;
        // 1202 / 60 is 20 whole steps. One is done and 18 follow, so after 19 he must still be
        // walking; two more frames bring him to the arrival clip.
        step(distance / length - 2);
        EXPECT_EQ(president().rig.clip, WALK) << way.mode;
        step(2);
        EXPECT_EQ(president().rig.clip, ARRIVED) << way.mode;
        // Only whole steps are taken, so up to one step remains, here 1202 % 60 = 2. In mode 7 the
        // entire distance remains.
        const s32 left = way.step ? distance % length : distance;
        EXPECT_NEAR(std::hypot(place().t[0] - 100, place().t[2] - 767), left, 60) << way.mode;
    }
}

TEST_F(Officers, HeTurnsByAQuarter) {
    const s32 before = president().yaw;
    command(0);
    play(TURN);
    step(60);
    // 20 frames of 51 make 1020, just short of the exact quarter of 1024. The 60 frames waited
    // also show that he stops turning by himself.
    EXPECT_EQ(president().yaw - before, 20 * 51);
}

TEST_F(Officers, RefuseClipsThatTheyDontHave) {
    // The president has 19 clips and the officer 10, so both numbers lie past the end. A refusal
    // must leave the running clip alone.
    EXPECT_EQ(play(20), -1);
    EXPECT_EQ(play(12, 0, 1), -1);
    EXPECT_EQ(president().rig.clip, 1);
}

TEST_F(Officers, TheStaffOfficerShowsOneThingAtATime) {
    const auto isShown = [](s32 joint) {
        return !(attachedPartOn(creature(1), joint)->extra.tmd->flags & TMD_HIDDEN);
    };
    command(1, 1);
    EXPECT_TRUE(!isShown(1) && isShown(12));
    command(0, 1);
    EXPECT_TRUE(isShown(1) && !isShown(12));
    taskMessageDispatch(creature(1), ACTOR_MESSAGE_SET_MODEL_DRAW, 0, 0);
    EXPECT_TRUE(!isShown(1) && !isShown(12));
    taskMessageDispatch(creature(1), ACTOR_MESSAGE_SET_MODEL_DRAW, 1, 0);
    // Drawing the whole figure again shows both things, whatever was chosen before; a new command
    // is needed to leave only one.
    EXPECT_TRUE(isShown(1) && isShown(12));
}
