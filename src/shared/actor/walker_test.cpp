/*
 * Checks two extras of a scripted walker in a room: that each cue of a walking clip sounds once,
 * and that the weight of its look at the heroine rises and falls evenly.
 */
#include "shared/actor/walker.h"

#include "actors/actors.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/scripts/script_rows.h"

#include <algorithm>

namespace {

constexpr s32 STEP_LEFT = 0x10000073, STEP_RIGHT = 0x10000074;

class WalkerExtras : public RoomTest {
protected:
    WalkerExtras() {
        placeCreature(&gActor143900ScriptedWalkerTaskDesc);
        startRoom();
        step(2);
    }
};

} // namespace

/// His walk has a cue for either foot.
TEST_F(WalkerExtras, SoundEachStepOnce) {
    const AnimationRecord records[] = {{0, 1, 4}, {0, 9, 0x24}, {0, 9, 4}, {0, 9, 0x14}, {0, 0, 0x80}};
    const u16 starts[20] = {};
    const u32 turns[] = {0};
    const AnimationSet walk = {records, starts, {nullptr, nullptr, nullptr, nullptr, turns}};
    const AnimationSet* const clips[] = {nullptr, nullptr, &walk};
    ClipRig& rig = workOf<WalkerWork>(creature()).rig;
    // Puts the test's own clip in place of the walker's, as number 2. The tables are locals, so
    // the walker may play them only until this test returns.
    rig.context.sets = const_cast<AnimationSet**>(clips);
    walkerPlay(creature(), *scriptPose(2));

    s32 left = 0, right = 0;
    for (s32 frame = 0; frame < 84; frame++) {
        step();
        // Called after the frame is stepped, as the walker has to be updated first.
        walkerSoundSteps(creature());
        left += static_cast<s32>(std::ranges::count(soundsStarted, STEP_LEFT));
        right += static_cast<s32>(std::ranges::count(soundsStarted, STEP_RIGHT));
    }
    EXPECT_EQ(left, 3);
    EXPECT_EQ(right, 3);
}

TEST_F(WalkerExtras, TheHeadTurnsWithinEightFrames) {
    s16 weight = 0;
    for (s32 frame = 1; frame <= 10; frame++) {
        walkerLookAtPlayer(creature(), weight, true);
        // 512 a frame reaches 4096 in frame 8; frames 9 and 10 show that it stays there.
        EXPECT_EQ(weight, std::min(frame * 512, 4096));
    }
    for (s32 frame = 1; frame <= 10; frame++) {
        // The weight is carried over from the loop above, so the way back starts at 4096 and is
        // held at 0 from frame 8 on.
        walkerLookAtPlayer(creature(), weight, false);
        EXPECT_EQ(weight, std::max(4096 - frame * 512, 0));
    }
}
