/*
 * Checks the matrix helpers and the default lights against fixed-point values worked out by hand,
 * where 4096 is one and also a full turn. Rotations, angles, unit vectors, bases and lights each
 * have a test. A shared helper compares the nine rotation elements, while translations are checked
 * separately because the functions must leave them alone.
 */
#include "main/models/gfx.h"

#include <gtest/gtest.h>

namespace {

void _expectRotation(const MATRIX& m, const s16 (&rows)[3][3], s32 tolerance = 0) {
    for (s32 i = 0; i < 9; i++) {
        EXPECT_NEAR(m.m[i / 3][i % 3], rows[i / 3][i % 3], tolerance) << "element " << i;
    }
}

} // namespace

TEST(Gfx, RotationsReplaceOrMultiplyFromTheRight) {
    MATRIX m = {{{1, 2, 3}, {4, 5, 6}, {7, 8, 9}}, {10, 20, 30}};
    gfxRotMatrixY(&m, 1024, 1);
    _expectRotation(m, {{0, 0, 4096}, {0, 4096, 0}, {-4096, 0, 0}});
    // The order matters: multiplied from the left, the first row would stay {0, 0, 4096}.
    gfxRotMatrixX(&m, 1024, 0);
    _expectRotation(m, {{0, 4096, 0}, {0, 0, -4096}, {-4096, 0, 0}});
    gfxRotMatrixZ(&m, -1024, 0);
    _expectRotation(m, {{-4096, 0, 0}, {0, 0, -4096}, {0, -4096, 0}});
    // Neither replacing nor multiplying has touched the translation given at the start.
    EXPECT_EQ(m.t[2], 30);

    SVECTOR axis;
    gfxReadMatrixYAxis(&m, &axis);
    EXPECT_EQ(axis.vz, -4096);
}

TEST(Gfx, AnglesComeBackFromTheirMatrix) {
    // Each y is less than 1024, a quarter turn, as otherwise an equivalent but different triple
    // would come back.
    const SVECTOR rows[] = {{0, 0, 0, 0}, {300, -700, 1500, 0}, {-900, 900, -2000, 0}, {2000, 100, 5, 0}};
    for (const SVECTOR& angles : rows) {
        MATRIX m;
        gfxRotMatrixXYZ(&m, &angles, 1);
        SVECTOR back;
        gfxMatrixToEuler(&m, &back);
        EXPECT_NEAR(back.vx, angles.vx, 3);
        EXPECT_NEAR(back.vy, angles.vy, 3);
        EXPECT_NEAR(back.vz, angles.vz, 3);
    }
}

TEST(Gfx, DirectionsOfAnyLengthBecomeUnits) {
    const struct {
        s32 direction[3];
        SVECTOR unit;
    } rows[] = {
        {{0, 0, 100}, {0, 0, 4096, 0}},
        {{INT32_MAX, 0, INT32_MIN}, {2896, 0, -2896, 0}},
        {{0, 0, 0}, {0, 0, 0, 0}},
    };
    // The extreme row would overflow 32-bit squares; its 2896 is 4096 divided by the square root
    // of 2. A zero direction stays zero.
    for (const auto& row : rows) {
        SVECTOR unit;
        gfxNormalizeLightDirection(row.direction, &unit);
        EXPECT_EQ(unit.vx, row.unit.vx);
        EXPECT_EQ(unit.vy, row.unit.vy);
        EXPECT_EQ(unit.vz, row.unit.vz);
    }
    const SVECTOR z = {0, 0, 4096, 0};
    EXPECT_EQ(gfxDotProduct(&z, &z), 4096);
}

TEST(Gfx, ABasisFollowsItsAxisAndHint) {
    MATRIX m = {};
    m.t[0] = 5;
    const SVECTOR short_z = {3, 0, 0, 0}, hint = {100, 4096, 0, 0};
    gfxBuildOrthonormalBasis(&m, &short_z, &hint);
    _expectRotation(m, {{0, 0, 4096}, {0, 4096, 0}, {-4096, 0, 0}});
    EXPECT_EQ(m.t[0], 5);
}

TEST(Gfx, DefaultLightsShineAgainstTheirDirections) {
    gfxResetDefaultLights();
    // The first light points along (100, 100, 100), so each part is 4096 divided by the square
    // root of 3, about 2365, with its sign turned.
    _expectRotation(GsLIGHTWSMATRIX, {{-2365, -2365, -2365}, {-721, 1803, 3606}, {788, -788, -3941}});
    _expectRotation(gGfxDefaultColorMatrix, {{3328, 2048, 1536}, {3328, 2048, 1536}, {3328, 2048, 1536}});
    EXPECT_EQ(gGfxDefaultColorMatrix.t[1], 64);
}
