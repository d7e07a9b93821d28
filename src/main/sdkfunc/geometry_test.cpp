/*
 * Checks the geometry functions against small results that can be worked out by hand, with 4096
 * standing for one. Many calls use one object as both input and output, which holds the functions
 * to working in place. Matrices and vectors loaded into the geometry unit stay there for later
 * calls in the same test, so the order of statements matters.
 */
#include "vantic/libgte.h"

#include <gtest/gtest.h>

namespace {

constexpr MATRIX QUARTER_TURN_Z = {{{0, -4096, 0}, {4096, 0, 0}, {0, 0, 4096}}, {10, 20, 30}};

void _expectRotation(const MATRIX& m, const s16 (&rows)[3][3]) {
    for (s32 i = 0; i < 9; i++) {
        EXPECT_EQ(m.m[i / 3][i % 3], rows[i / 3][i % 3]) << "element " << i;
    }
}

} // namespace

TEST(EngineGeometry, RowsAreNormalisedExactly) {
    MATRIX m = {{{100, 0, 0}, {0, 0, 0}, {3, 4, 0}}, {}};
    // The returned 0 is the last element of the row (3, 4, 0) after scaling.
    EXPECT_EQ(MatrixNormal(&m, &m), 0);
    _expectRotation(m, {{4096, 0, 0}, {0, 0, 0}, {2458, 3277, 0}});
}

TEST(EngineGeometry, ProductsTakeTheirFactorsInOrder) {
    const MATRIX scale = {{{2048, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, {}};
    MATRIX m = scale;
    // The 2048 has to land in the second row; with the factors swapped it would be in the first,
    // as in the MulRotMatrix() case below.
    MulMatrix0(&QUARTER_TURN_Z, &m, &m);
    _expectRotation(m, {{0, -4096, 0}, {2048, 0, 0}, {0, 0, 4096}});

    // 16384 * 16384 >> 12 is 65536, which must stop at 32767, while 1 * 1 >> 12 vanishes.
    const MATRIX large = {{{-16384, 0, 0}, {0, 16384, 0}, {0, 0, 1}}, {}};
    MulMatrix0(&large, &large, &m);
    _expectRotation(m, {{32767, 0, 0}, {0, 32767, 0}, {0, 0, 0}});

    SetRotMatrix(&scale);
    m = QUARTER_TURN_Z;
    MulRotMatrix(&m);
    _expectRotation(m, {{0, -2048, 0}, {4096, 0, 0}, {0, 0, 4096}});
    // The translation that came with QUARTER_TURN_Z survives the product.
    EXPECT_EQ(m.t[0], 10);

    const SVECTOR angles = {1024, 1024, 1024, 0};
    RotMatrixZXY(&angles, &m);
    _expectRotation(m, {{-4096, 0, 0}, {0, 0, 4096}, {0, 4096, 0}});

    const VECTOR factors = {4096, 2048, 0, 0};
    m = {{{100, 100, 100}, {100, 100, -100}, {1, 2, 3}}, {}};
    ScaleMatrixL(&m, &factors);
    _expectRotation(m, {{100, 100, 100}, {50, 50, -50}, {0, 0, 0}});
}

TEST(EngineGeometry, LongVectorsKeepTheirFractions) {
    // 0x12345678 times 4096 needs more than 32 bits, so this fails if the products are summed in
    // an s32.
    VECTOR v = {0x12345678, 0x10000, -5, 0};
    ApplyMatrixLV(&QUARTER_TURN_Z, &v, &v);
    EXPECT_EQ(v.vx, -0x10000);
    EXPECT_EQ(v.vy, 0x12345678);
    ApplyTransposeMatrixLV(&QUARTER_TURN_Z, &v, &v);
    EXPECT_EQ(v.vx, 0x12345678);
    EXPECT_EQ(v.vy, 0x10000);
    EXPECT_EQ(v.vz, -5);
}

TEST(EngineGeometry, ShortVectorsAreTurnedAndMoved) {
    SVECTOR v = {1, 2, 3, 0};
    ApplyMatrixSV(&QUARTER_TURN_Z, &v, &v);
    EXPECT_EQ(v.vx, -2);
    EXPECT_EQ(v.vy, 1);

    SetRotMatrix(&QUARTER_TURN_Z);
    SetTransMatrix(&QUARTER_TURN_Z);
    // Starts at -1 so that the 0 expected below proves the flag was written.
    s32 flag = -1;
    RotTransSV(&v, &v, &flag);
    // (-2, 1, 3) turns into (-1, -2, 3), and the translation (10, 20, 30) makes it (9, 18, 33).
    EXPECT_EQ(v.vx, 9);
    EXPECT_EQ(v.vy, 18);
    EXPECT_EQ(v.vz, 33);
    EXPECT_EQ(flag, 0);

    // The quarter turn is still loaded: x becomes -18 + 40000 = 39982, beyond an s16.
    const VECTOR far = {40000, 0, 0, 0};
    SetTransVector(&far);
    RotTransSV(&v, &v, nullptr);
    EXPECT_EQ(v.vx, 32767);
}

TEST(EngineGeometry, MixesColoursAndShapes) {
    const u8 lit[3] = {31, 0, 8}, dark[3] = {0, 16, 8};
    u8 mixed[3];
    LoadAverageCol(lit, dark, 3072, 1024, mixed);
    // 31 * 3072 / 4096 is 23.25, and the fraction is dropped.
    EXPECT_EQ(mixed[0], 23);
    EXPECT_EQ(mixed[1], 4);
    EXPECT_EQ(mixed[2], 8);

    SVECTOR vertices[2] = {{100, 100, 100, 7}, {0, 0, 0, 0}};
    const SVECTOR deltas[2] = {{8, -8, 0, 9}, {1, -1, 4096, 0}};
    gteMIMefunc(vertices, deltas, 2, 2048);
    EXPECT_EQ(vertices[0].vx, 104);
    EXPECT_EQ(vertices[0].vy, 96);
    // The delta's own pad of 9 must not be added.
    EXPECT_EQ(vertices[0].pad, 7);
    EXPECT_EQ(vertices[1].vz, 2048);
}
