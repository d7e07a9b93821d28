/*
 * Checks the matrix functions in three ways: against products worked out in double precision,
 * against fixed tables that must match exactly, and by properties such as rows being
 * perpendicular. The helpers turn a MATRIX into nine doubles, still scaled by 4096, so that
 * results and references can be compared element by element. Several tests also read the unit's
 * registers, which are global and hold whatever the last call left there. The stack test needs the
 * matrix stack to be empty when it starts, and empties it again.
 */
#include "vantic/gte.h"
#include "vantic/libgte.h"

#include <array>
#include <cmath>
#include <gtest/gtest.h>
#include <numbers>
#include <random>

namespace {

using Rotation = std::array<double, 9>;

// The translation is not zero, so that a function that wrongly clears or changes it is noticed.
constexpr MATRIX IDENTITY = {{{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, {1, 2, 3}};

Rotation _rows(const MATRIX& m) {
    Rotation rows;
    for (s32 i = 0; i < 9; ++i) {
        rows[i] = m.m[i / 3][i % 3];
    }
    return rows;
}

// One loop runs over all 27 terms: i / 9 is the row, i % 3 the column and i / 3 % 3 the index
// summed over. For i = 14 it adds a[4] * b[5] / 4096 to element 5.
Rotation _times(const Rotation& a, const Rotation& b) {
    Rotation product{};
    for (s32 i = 0; i < 27; ++i) {
        product[i / 9 * 3 + i % 3] += a[i / 9 * 3 + i / 3 % 3] * b[i / 3 % 3 * 3 + i % 3] / 4096;
    }
    return product;
}

// A turn about axis 0, 1 or 2.
Rotation _turn(s32 axis, s32 angle) {
    // A full turn is 4096 steps, so 2048 steps are pi.
    const double s = 4096 * std::sin(angle * std::numbers::pi / 2048);
    const double c = 4096 * std::cos(angle * std::numbers::pi / 2048);
    // The other two axes follow in cyclic order, which gives each axis the right sign. For axis 1
    // they are 2 and 0, so -s lands in row 2 and s in row 0.
    const s32 a = (axis + 1) % 3, b = (axis + 2) % 3;
    Rotation turn{};
    turn[axis * 4] = 4096;
    turn[a * 4] = turn[b * 4] = c;
    turn[a * 3 + b] = -s;
    turn[b * 3 + a] = s;
    return turn;
}

void _expectNear(const MATRIX& m, const Rotation& expected, double tolerance) {
    const Rotation rows = _rows(m);
    for (s32 i = 0; i < 9; ++i) {
        EXPECT_NEAR(rows[i], expected[i], tolerance) << "element " << i;
    }
}

} // namespace

TEST(Matrix, TurnsAreProductsOfTheirAxes) {
    std::mt19937 random(1);
    // The range is that of s16, so negative angles and those of several turns are covered.
    std::uniform_int_distribution<s32> angle(-32768, 32767);
    for (s32 i = 0; i < 2000; ++i) {
        const SVECTOR r = {s16(angle(random)), s16(angle(random)), s16(angle(random)), 0};
        const Rotation x = _turn(0, r.vx), y = _turn(1, r.vy), z = _turn(2, r.vz);
        MATRIX m = IDENTITY;
        // The tolerance of 4 in 4096 leaves room for the shifts, each of which rounds down.
        _expectNear(*RotMatrix(&r, &m), _times(x, _times(y, z)), 4);
        _expectNear(*RotMatrixYXZ(&r, &m), _times(y, _times(x, z)), 4);
        _expectNear(*RotMatrixZYX(&r, &m), _times(z, _times(y, x)), 4);
        EXPECT_EQ(m.t[2], 3);

        m = IDENTITY;
        // The innermost call runs first, and each later one multiplies from the left, which gives
        // the same X * Y * Z as RotMatrix.
        RotMatrixX(r.vx, RotMatrixY(r.vy, RotMatrixZ(r.vz, &m)));
        _expectNear(m, _times(x, _times(y, z)), 4);
        // One bad triple is enough; going on could repeat the failure thousands of times.
        if (HasFailure()) {
            break;
        }
    }
}

// Worked out apart from this code, in the console's order of shifts.
TEST(Matrix, TurnsAreTheConsolesToTheLastBit) {
    // The second set of angles lies next to zero and to half a turn. Sines of about 6 in 4096 make
    // small negative products, where rounding down shows.
    const struct {
        MATRIX* (*function)(const SVECTOR*, MATRIX*);
        SVECTOR angles;
        Rotation rows;
    } rows[] = {
        {RotMatrix, {300, -700, 1500}, {-1303, -1456, -3600, 3801, -1257, -868, -798, -3617, 1749}},
        {RotMatrixYXZ, {300, -700, 1500}, {-2495, -389, -3226, 2734, -2448, -1819, -1755, -3262, 1749}},
        {RotMatrixZYX, {300, -700, 1500}, {-1303, -1668, 3506, 1455, -3640, -1190, 3600, 867, 1749}},
        {RotMatrix, {-1, 2047, -2900}, {1068, 3954, 6, 3955, -1068, -6, -5, 7, -4096}},
        {RotMatrixYXZ, {-1, 2047, -2900}, {1067, 3954, 6, 3954, -1068, 6, 7, 3, -4096}},
        {RotMatrixZYX, {-1, 2047, -2900}, {1068, -3954, -8, -3954, -1069, 4, -6, 6, -4096}},
    };
    for (const auto& row : rows) {
        // The matrix starts without values, which is fine because only the rotation is read and
        // each function fills all of it.
        MATRIX m;
        EXPECT_EQ(_rows(*row.function(&row.angles, &m)), row.rows);
    }
}

TEST(Matrix, ProductsLimitTheirElementsAndLeaveTheUnitsRegisters) {
    MATRIX identity = IDENTITY;
    MulMatrix(&identity, &IDENTITY);
    EXPECT_EQ(_rows(identity), _rows(IDENTITY));
    EXPECT_EQ(gte.flag, 0u);

    // The first row gives (32767 * 4096 + 32767 * 4096) >> 12 = 65534, which MAC1 holds but IR1
    // limits to 32767. This happens in the last column, the one whose state the registers still
    // show afterwards.
    MATRIX big = {{{32767, 32767, 0}, {0, 4096, 0}, {0, 0, 4096}}, {}};
    const MATRIX column = {{{0, 0, 4096}, {0, 0, 4096}, {0, 0, 1}}, {}};
    MulMatrix(&big, &column);
    EXPECT_EQ(big.m[0][2], 32767);
    EXPECT_EQ(gte.mac[1], 65534);
    EXPECT_EQ(gte.flag, GTE_FLAG_ERROR | GTE_FLAG_IR1);
    EXPECT_EQ(gte.v[0].vy, 4096);
}

TEST(Matrix, CompositionAddsTheTurnedTranslation) {
    // A quarter turn about Z makes (5, 6, 7) into (-6, 5, 7), so the sums are 94 and 205. The
    // third one wraps past the largest s32. The output is also the first input.
    MATRIX a = {{{0, -4096, 0}, {4096, 0, 0}, {0, 0, 4096}}, {100, 200, 0x7FFFFFFF}};
    const MATRIX b = {{{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, {0x10005, 6, 7}};
    CompMatrix(&a, &b, &a);
    EXPECT_EQ(a.m[1][0], 4096);
    EXPECT_EQ(a.t[0], 94);
    EXPECT_EQ(a.t[1], 205); // only the low half of b's translation counts
    EXPECT_EQ(a.t[2], s32(0x80000006));
}

TEST(Matrix, OrthonormalisingKeepsOneRow) {
    const MATRIX skewed = {{{4096, 300, 0}, {0, 4096, 0}, {0, 500, 4096}}, {}};
    const struct {
        s32 (*function)(const MATRIX*, MATRIX*);
        s32 kept;
    } rows[] = {{MatrixNormal_0, 1}, {MatrixNormal_1, 1}, {MatrixNormal_2, 2}};
    for (const auto& row : rows) {
        MATRIX m = skewed;
        EXPECT_EQ(row.function(&m, &m), m.m[2][2]);
        const Rotation r = _rows(m);
        // Rows times their transpose gives the dot products of the rows: 4096 on the diagonal for
        // unit length, and 0 elsewhere for right angles.
        const Rotation transposed = {r[0], r[3], r[6], r[1], r[4], r[7], r[2], r[5], r[8]};
        // The table of inverse roots is exact to one part in 128.
        const Rotation square = _times(r, transposed);
        for (s32 i = 0; i < 9; ++i) {
            // The diagonal holds squared lengths, which doubles the relative error: two parts in
            // 128 of 4096 are 64.
            EXPECT_NEAR(square[i], i % 4 == 0 ? 4096 : 0, i % 4 == 0 ? 64 : 4);
        }
        const s16(&kept)[3] = skewed.m[row.kept];
        // The cross product of the old and new row is near zero when they point the same way,
        // whatever their lengths.
        EXPECT_NEAR(m.m[row.kept][1] * kept[2], m.m[row.kept][2] * kept[1], 4096 * 4);
    }
}

TEST(Matrix, ScalingWorksOnColumnsAndTransposingInPlace) {
    MATRIX m = {{{4096, 4096, 4096}, {100, 200, 300}, {-1, -1, -1}}, {}};
    // The third factor needs 64 bits: 4096 * 0x10001000 >> 12 is 0x10001000, whose low 16 bits are
    // 4096 again.
    const VECTOR half = {2048, 4096, 0x10001000, 0};
    ScaleMatrix(&m, &half);
    EXPECT_EQ(_rows(m), (Rotation{2048, 4096, 4096, 50, 200, 300, -1, -1, -1}));
    TransposeMatrix(&m, &m);
    EXPECT_EQ(_rows(m), (Rotation{2048, 50, -1, 4096, 200, -1, 4096, 300, -1}));
}

TEST(Matrix, TheStackHoldsTwenty) {
    MATRIX m = IDENTITY;
    // The loop counter is itself the translation, so each pushed matrix carries its own number.
    for (m.t[0] = 0; m.t[0] < 20; ++m.t[0]) {
        SetRotMatrix(&m);
        SetTransMatrix(&m);
        PushMatrix();
    }
    // The unit now holds 20, which the refused push must not store: the first pop has to give 19.
    SetTransMatrix(&m);
    testing::internal::CaptureStderr();
    PushMatrix();
    EXPECT_NE(testing::internal::GetCapturedStderr().find("Can't push matrix,stack(max 20) is full!"),
              std::string::npos);
    for (s32 i = 19; i >= 0; --i) {
        PopMatrix();
        EXPECT_EQ(ReadRotMatrix(&m)->t[0], i);
    }
    testing::internal::CaptureStderr();
    PopMatrix();
    EXPECT_NE(testing::internal::GetCapturedStderr().find("Can't pop matrix,stack is empty!"),
              std::string::npos);
    // The failed pop leaves the unit's matrix as the last good one set it.
    EXPECT_EQ(ReadRotMatrix(&m)->t[0], 0);
}
