/*
 * Checks that the soldier's radio sounds start once a pose, and that a clip number beyond his list
 * is refused. The fixture places him and lets the room run first; hearAt then forces a pose on one
 * slot, runs a step and returns the sounds it started. Calls within a test share the remembered
 * pose, so their order matters.
 */
#include "shared/figures/figure_fixture.h"
#include "shared/figures/walker.h"
#include "stages/meridane/actors/tower_figures.h"

#include <vector>

namespace {

class RadioSoldier : public FigureTest {
protected:
    RadioSoldier() {
        placeCreature(gRoofGardenSwatMemberViewFigureTasks);
        startRoom();
        step(2);
    }
    /// His clip has come to this pose.
    std::vector<s32> hearAt(s32 slot, u16 pose) {
        AnimationSlot& shown = workOf<WalkerWork>(creature()).rig.context.slots[slot];
        soundsStarted.clear();
        shown.currentPose.indices.recordIndex = pose;
        // A full span is left, so the forced pose is still current when the cues are read.
        shown.timeLeft = shown.timeSpan = 160;
        shown.poseEncoding = UINT8_MAX; // the test's clip has no such pose to show
        step();
        return soundsStarted;
    }
};

TEST_F(RadioSoldier, IsHeardOnceAPose) {
    const std::vector<s32> nothing, noise = {0x510D0011}, answer = {0x510D000D};
    EXPECT_EQ(play(4), 0);
    EXPECT_EQ(hearAt(19, 200), noise);
    EXPECT_EQ(hearAt(19, 200), nothing);
    EXPECT_EQ(hearAt(19, 201), nothing);
    EXPECT_EQ(hearAt(19, 200), nothing) << "only after another one";
    EXPECT_EQ(hearAt(19, 202), answer);
    EXPECT_EQ(hearAt(19, 200), noise);
}

TEST_F(RadioSoldier, RefusesAClipThatHeHasNot) {
    EXPECT_EQ(play(6), -1);
    EXPECT_EQ(workOf<WalkerWork>(creature()).rig.clip, 1);
    // 2 and 3 differ in bit 0 alone, which decides here whether he is seen.
    show(2);
    EXPECT_FALSE(isSeen(creature()));
    EXPECT_FALSE(isPartSeen(8));
    show(3);
    EXPECT_TRUE(isPartSeen(8));
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_NO_BUFFER);
}

} // namespace
