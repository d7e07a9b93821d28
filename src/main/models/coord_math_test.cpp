/*
 * Tests transforms between frames, placement and angle extraction with real rotations, mostly by
 * comparing places in the room before and after an operation. The fixture turns and moves the
 * camera, so a result that wrongly includes it would be far off. Rotations are in 4096ths and get
 * rounded at each step, hence the tolerances.
 */
#include "main/models/coord_math.h"

#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "vantic/libgte.h"

namespace {

MATRIX _turned(s32 x, s32 y, s32 z, s32 tx = 0, s32 ty = 0, s32 tz = 0) {
    const SVECTOR angles = shortVector(x, y, z);
    MATRIX matrix = {};
    RotMatrix(&angles, &matrix);
    placeAt(matrix, tx, ty, tz);
    return matrix;
}

// Compares the nine rotation elements only; translations need their own checks.
void _expectNear(const MATRIX& a, const MATRIX& b, s32 rotation = 6) {
    for (s32 i = 0; i < 9; i++) {
        EXPECT_NEAR(a.m[i / 3][i % 3], b.m[i / 3][i % 3], rotation) << i;
    }
}

/// An arm in a room that is seen from a turned camera.
class CoordMath : public FrameTest {
protected:
    // The arm hangs from the body, while the body and the other frame hang from the view side by
    // side. That gives a chain two deep and a second parent to move to.
    CoordMath() {
        gGfxViewCoord.coord = _turned(100, 900, -50, 300, 200, 5000);
        gGfxViewCoord.composeStamp = 0;
        body.parent = other.parent = &gGfxViewCoord;
        arm.parent = &body;
    }
    // The view frame is global and would otherwise stay turned for later tests.
    ~CoordMath() override { gfxResetView(); }

    GfxCoord body{.coord = _turned(0, 1024, 0, 1000, -100, 2000)};
    GfxCoord arm{.coord = _turned(0, 0, 300, 0, 0, 250)};
    GfxCoord other{.coord = _turned(0, -700, 0, -400, 0, 90)};
};

} // namespace

TEST_F(CoordMath, APlaceInTheRoomLeavesTheCameraOut) {
    MATRIX rotation;
    SVECTOR place;
    gfxComposeNodeWorldTransform(&arm, &rotation, &place);
    // The body's quarter turn about y lays the arm's 250 along z onto x, so 1000 becomes 1250. The
    // arm's z axis then has no z part left, which is the 0 expected below.
    EXPECT_EQ(place.vx, 1250);
    EXPECT_EQ(place.vy, -100);
    EXPECT_EQ(place.vz, 2000);
    EXPECT_EQ(rotation.m[2][2], 0);
}

TEST_F(CoordMath, ANewParentMovesNothing) {
    MATRIX before, after;
    SVECTOR from, to;
    gfxComposeNodeWorldTransform(&arm, &before, &from);
    // The two parents are turned by 1024 and -700, so the arm's local matrix has to change a lot
    // for its place in the room to stay.
    gfxReparentCoord(&other, &arm);
    EXPECT_EQ(arm.parent, &other);
    EXPECT_EQ(arm.composeStamp, 0u);
    gfxComposeNodeWorldTransform(&arm, &after, &to);
    _expectNear(before, after);
    EXPECT_NEAR(from.vx, to.vx, 3);
    EXPECT_NEAR(from.vy, to.vy, 3);
    EXPECT_NEAR(from.vz, to.vz, 3);
}

TEST_F(CoordMath, BodiesArePlacedAtAPointOfAFrame) {
    const SVECTOR offset = {0, 0, 60, 0};
    ModelObjectCoordBody frame = {};
    frame.coord = &frame.ownedCoord;
    Task task = {};
    task.bodyKind = TASK_BODY_COORD;
    task.extra.coordBody = &frame;
    // A null task is handed back and nothing is placed.
    EXPECT_EQ(actorRenderCopyCoordBodyTransform(nullptr, &arm, &offset), nullptr);
    EXPECT_EQ(actorRenderCopyCoordBodyTransform(&task, &arm, &offset), &task);
    EXPECT_EQ(frame.ownedCoord.parent, &gGfxViewCoord);
    // The arm turns about its own z, so the offset of 60 still points along the room's x: 1250 +
    // 60 = 1310. The way there leads through the camera's rotation and back, which costs more
    // precision than a direct composition.
    EXPECT_NEAR(frame.ownedCoord.coord.t[0], 1310, 8);
    EXPECT_NEAR(frame.ownedCoord.coord.t[1], -100, 8);
    EXPECT_NEAR(frame.ownedCoord.coord.t[2], 2000, 8);
    MATRIX rotation;
    SVECTOR unused;
    gfxComposeNodeWorldTransform(&arm, &rotation, &unused);
    _expectNear(frame.ownedCoord.coord, rotation, 8);
}

TEST(GfxAngles, BothSetsMakeTheSameRotation) {
    // A y of -1400 lies beyond a quarter turn. The other set for this rotation is (-1948, -648,
    // -1988), with a sum of 4584 against 1560, so the smallest one must be the set put in.
    const MATRIX matrix = _turned(100, -1400, 60);
    SVECTOR angles;
    EXPECT_EQ(gfxExtractEulerAngles(&matrix, &angles), angles.vz);
    MATRIX again = {};
    _expectNear(*RotMatrix(&angles, &again), matrix);
    EXPECT_EQ(gfxExtractSmallestEuler(&angles, &matrix), &angles);
    EXPECT_NEAR(angles.vx, 100, 2);
    EXPECT_NEAR(angles.vy, -1400, 2);
    EXPECT_NEAR(angles.vz, 60, 2);
}

TEST(GfxAngles, BlendedRotationsStayRotations) {
    const MATRIX from = _turned(0, 0, 0), to = _turned(0, 900, 0);
    // The 7 shows whether blending writes the translation.
    MATRIX mixed = {.t = {7}};
    gfxBlendOrthonormalRotation(&from, &to, &mixed, 2048);
    // Halfway between two turns about the same axis lies half the angle, but only because the axes
    // are brought back to full length.
    _expectNear(mixed, _turned(0, 450, 0), 4);
    EXPECT_EQ(mixed.t[0], 7);
    gfxBlendOrthonormalRotation(&from, &to, &mixed, 4096);
    _expectNear(mixed, to, 4);
}
