/*
 * Builds small figures out of five chained coordinates, aims their heads and reads the result
 * back, either as a direction in the room or as angles of the head alone. The first test covers a
 * free turn, a turn cut by the limits, and missing tasks. The second starts from a head that is
 * already turned beyond its limit. Angles count 4096 to the full turn.
 */
#include "gameplay/animation/head_aim.h"

#include "main/frame/frame_fixture.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"

namespace {

constexpr s32 PARTS = 5;
constexpr s32 HEAD = 4;

// The model points at coords and the task at the model, all inside the same object, so a copied
// Figure would still refer to the first one's parts.
struct Figure {
    GfxCoord coords[PARTS] = {};
    TmdObject model = {};
    Task task = {};

    Figure(s32 x, s32 z, s32 yaw) {
        for (s32 i = 0; i < PARTS; i++) {
            gfxRotMatrixY(&coords[i].coord, i == 0 ? yaw : 0, 1);
            coords[i].parent = i == 0 ? &gGfxViewCoord : &coords[i - 1];
        }
        coords[0].coord.t[0] = x;
        coords[0].coord.t[2] = z;
        coords[HEAD].coord.t[1] = -1500;
        model.coords = coords;
        model.partCount = PARTS;
        task.bodyKind = TASK_BODY_MODEL;
        task.extra.tmd = &model;
    }

    /// In the room; the heads' way out is z.
    SVECTOR gaze() const {
        MATRIX rotation;
        SVECTOR unused, axis;
        gfxComposeNodeWorldTransform(&coords[HEAD], &rotation, &unused);
        gfxReadMatrixZAxis(&rotation, &axis);
        return axis;
    }
};

class HeadAim : public FrameTest {};

} // namespace

TEST_F(HeadAim, AHeadFollowsAsFarAsItsNeckAllows) {
    Figure subject(500, 200, 300), other(1500, 1400, 0);
    other.coords[HEAD].coord.t[1] = -1700;
    // The target stands at a yaw of about 453 and the body at 300, so the head adds about 153,
    // well within 1024. 1575 is the distance, the root of 1000² + 1200² + 200².
    animationAimHeadAtTask(&subject.task, &other.task, 1024, 512, 4096);
    // 1000 to the right, 1200 ahead, 200 up.
    const SVECTOR gaze = subject.gaze();
    EXPECT_NEAR(gaze.vx, 4096 * 1000 / 1575, 16);
    EXPECT_NEAR(gaze.vy, -4096 * 200 / 1575, 16);
    EXPECT_NEAR(gaze.vz, 4096 * 1200 / 1575, 16);

    // This rate is above 4096 and counts as 4096. The wanted yaw of 453 and pitch of 83 are then
    // cut to 100 and 20.
    AnimationHeadAim aim = {.yawLimit = 100, .pitchLimit = 20, .rate = 0x8100};
    Figure stiff(500, 200, 0);
    animationAimHeadAt(&stiff.task, &other.task, &aim);
    SVECTOR angles;
    gfxExtractSmallestEuler(&angles, &stiff.coords[HEAD].coord);
    EXPECT_NEAR(angles.vy, 100, 2);
    EXPECT_EQ(aim.lastPitch, 20);
    EXPECT_TRUE(aim.lastPitchValid);
    animationAimHeadAt(&stiff.task, nullptr, &aim);
    animationAimHeadAtTask(nullptr, &other.task, 1, 1, 4096);
}

TEST_F(HeadAim, AClipsOwnTurnIsBlendedAndKept) {
    Figure subject(0, 0, 0);
    GfxCoord point = {.coord = {.t = {2000, -1500, 2000}}}; // 512 to the right
    gfxRotMatrixY(&subject.coords[HEAD].coord, -600, 1);
    // The result, -322, lies outside the limit of 256 but is kept, since the head began at -600.
    animationAimHeadAtPoint(&subject.task, &point, 256, 256, 1024);
    SVECTOR angles;
    gfxExtractSmallestEuler(&angles, &subject.coords[HEAD].coord);
    EXPECT_NEAR(angles.vy, -600 + (512 + 600) / 4, 2);
    gfxRotMatrixY(&subject.coords[HEAD].coord, -600, 1);
    animationAimHeadAtPoint(&subject.task, &point, 256, 256, 0);
    gfxExtractSmallestEuler(&angles, &subject.coords[HEAD].coord);
    EXPECT_NEAR(angles.vy, -600, 2);
}
