/*
 * Walks placed creatures through a room frame by frame and compares their position, yaw, clip and
 * sounds with numbers worked out beforehand. One fixture leaves the placing to its test, which
 * sends three walkers west side by side; the other has a single walker ready for the tests of step
 * sounds and head turning. Creatures are placed before startRoom(), and two frames pass before a
 * test touches their work.
 */
#include "shared/figures/walker.h"

#include "actors/shelter_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/scripts/script_rows.h"
#include "vantic/libgte.h"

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

class Walkers : public RoomTest {};

} // namespace

TEST_F(Walkers, GoWestAndStandInTheirArrivalClip) {
    // ratan2() answers from -2048 to 2048, so a yaw of 3072 comes back as -1024.
    constexpr s32 EAST = 1600, WEST = -600, YAW = 3072 - 4096;
    const struct {
        const char* name;
        TaskDesc* tasks;
        s16 walkingClip, arrivalClip;
        s32 step;
    } walkers[] = {{"president", &gActor143900ScriptedWalkerTaskDesc, 2, 13, 60},
                   {"staff officer", gActor143900SecondScriptedWalkerTaskDescriptors, 2, 2, 60},
                   {"soldier", &gActor160600PlacedActorTask, 4, 1, 12}};
    s16 z = -500;
    for (const auto& walker : walkers) {
        // The rows are at z 0, 500 and 1000, so that the walkers don't share a path.
        placeCreature(walker.tasks, {.x = EAST, .z = z += 500});
    }
    startRoom();
    step(2);
    for (s32 i = 0; i < std::ssize(walkers); i++) {
        SCOPED_TRACE(walkers[i].name);
        const WalkerWork& walker = workOf<WalkerWork>(creature(i));
        const MATRIX& place = rootOf(creature(i)).coord;
        walkerWalkTo(creature(i), {WEST, 0, place.t[2], 0}, 0);
        EXPECT_NEAR(ratan2(place.m[0][2], place.m[2][2]), YAW, 2);
        walkerPlay(creature(i), *scriptPose(walkers[i].walkingClip));
        // The 2200 units take 36 whole frames at 60 a step, or 183 at 12. The 3 spare frames cover
        // what the division drops.
        step((EAST - WEST) / walkers[i].step + 3);
        EXPECT_NEAR(place.t[0], WEST, 60);
        EXPECT_NEAR(ratan2(place.m[0][2], place.m[2][2]), YAW, 2);
        EXPECT_EQ(walker.rig.clip, walkers[i].arrivalClip);
    }
}

/// His walk has a cue for either foot.
TEST_F(WalkerExtras, SoundEachStepOnce) {
    const AnimationRecord records[] = {{0, 1, 4}, {0, 9, 0x24}, {0, 9, 4}, {0, 9, 0x14}, {0, 0, 0x80}};
    const u16 starts[20] = {};
    const u32 turns[] = {0};
    const AnimationSet walk = {records, starts, {nullptr, nullptr, nullptr, nullptr, turns}};
    const AnimationSet* const clips[] = {nullptr, nullptr, &walk};
    ClipRig& rig = workOf<WalkerWork>(creature()).rig;
    // The table and all it points to are locals, which outlive the frames played below. The set
    // lies at index 2, the number played next.
    rig.context.sets = const_cast<AnimationSet**>(clips);
    walkerPlay(creature(), *scriptPose(2));

    s32 left = 0, right = 0;
    for (s32 frame = 0; frame < 84; frame++) {
        step();
        walkerSoundSteps(creature());
        left += static_cast<s32>(std::ranges::count(soundsStarted, STEP_LEFT));
        right += static_cast<s32>(std::ranges::count(soundsStarted, STEP_RIGHT));
    }
    EXPECT_EQ(left, 3);
    EXPECT_EQ(right, 3);
}

TEST_F(WalkerExtras, TheHeadTurnsWithinEightFrames) {
    s16 weight = 0;
    // 8 * 512 = 4096, so frames 9 and 10 show that the weight stops there.
    for (s32 frame = 1; frame <= 10; frame++) {
        walkerLookAtPlayer(creature(), weight, 512);
        EXPECT_EQ(weight, std::min(frame * 512, 4096));
    }
    // Starts from the 4096 that the first loop left; frames 9 and 10 show that it doesn't fall
    // below 0.
    for (s32 frame = 1; frame <= 10; frame++) {
        walkerLookAtPlayer(creature(), weight, -512);
        EXPECT_EQ(weight, std::max(4096 - frame * 512, 0));
    }
}
