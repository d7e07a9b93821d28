/*
 * Checks the geometry unit's registers as callers see them: by number through the data and control
 * calls, and by field through the global gte. Writing on one side and reading on the other makes
 * width, sign and placement show. Since gte outlives a test, it is zeroed first wherever older
 * contents would matter. The GteMoves tests then run the helpers that carry registers to and from
 * primitives, vectors and matrices.
 */
#include "vantic/gte.h"
#include "vantic/libgte.h"

#include <gtest/gtest.h>

namespace {

struct Row {
    u32 reg, written, read;
};

TEST(GteRegisters, DataRegistersKeepTheirWidthAndSign) {
    constexpr u32 WORD = 0x89ABCDEF, HALF = 0xCDEF, SIGNED = 0xFFFFCDEF;
    // Number 30 is left out, as a write to it also changes 31; the two have a test of their own.
    const Row rows[] = {
        {0, WORD, WORD},
        {1, WORD, SIGNED},
        {2, WORD, WORD},
        {3, WORD, SIGNED},
        {4, WORD, WORD},
        {5, WORD, SIGNED},
        {6, WORD, WORD},
        {7, WORD, HALF},
        {8, WORD, SIGNED},
        {9, WORD, SIGNED},
        {10, WORD, SIGNED},
        {11, WORD, SIGNED},
        {12, 0x0002FFFF, 0x0002FFFF},
        {13, WORD, WORD},
        {14, WORD, WORD},
        {15, WORD, WORD},
        {16, WORD, HALF},
        {17, WORD, HALF},
        {18, WORD, HALF},
        {19, WORD, HALF},
        {20, WORD, WORD},
        {21, WORD, WORD},
        {22, WORD, WORD},
        {23, WORD, WORD},
        {24, WORD, WORD},
        {25, WORD, WORD},
        {26, WORD, WORD},
        {27, WORD, WORD},
        {28, WORD, 0},
        {29, WORD, 0},
        {31, WORD, 0},
        {32, WORD, 0},
    };
    for (const Row& row : rows) {
        gte = {};
        Vantic_GteDataWrite(row.reg, row.written);
        // Reading every register after each single write catches one that leaks into a neighbour.
        // Number 32 is past the last one and must read 0.
        for (u32 reg = 0; reg <= 32; reg++) {
            EXPECT_EQ(u32(Vantic_GteDataRead(reg)), reg == row.reg ? row.read : 0)
                << reg << " after " << row.reg;
        }
    }
}

TEST(GteRegisters, ControlRegistersKeepTheirWidthAndSign) {
    constexpr u32 WORD = 0x89ABCDEF;
    gte = {};
    for (u32 reg = 0; reg <= 32; reg++) {
        Vantic_GteCtrlWrite(reg, WORD + reg);
    }
    for (u32 reg = 0; reg <= 32; reg++) {
        // These hold a single 16-bit number and extend its sign; 26 has 16 bits without a sign,
        // and 24 and 25 keep the upper half alone.
        const bool isSigned = reg == 4 || reg == 12 || reg == 20 || reg == 27 || reg == 29 || reg == 30;
        const u32 expected = reg == 32                ? 0
                             : reg == 26              ? 0xCDEF + reg
                             : reg == 24 || reg == 25 ? 0x89AB0000
                             : isSigned               ? u32(s16(WORD + reg))
                                                      : WORD + reg;
        EXPECT_EQ(u32(Vantic_GteCtrlRead(reg)), expected) << reg;
    }
    EXPECT_EQ(gte.m.m[0][1], s16(0x89AB));
    EXPECT_EQ(gte.m.m[2][2], s16(0xCDEF + 4));
    EXPECT_EQ(gte.l1.t[0], s32(WORD + 13));

    // The half in the lower 16 bits is dropped, not rounded up to 161.
    Vantic_GteCtrlWrite(24, (160 << 16) + 0x8000);
    EXPECT_EQ(gte.ofx, 160);
}

TEST(GteRegisters, ANegativeValueIsReadAsOne) {
    gte = {};
    gte.ir[1] = -7000;
    gte.m.t[2] = -9;
    // Halving shows that the return type is signed: as an unsigned number, -7000 would give
    // 2147480148.
    EXPECT_EQ(Vantic_GteDataRead(9) / 2, -3500);
    EXPECT_LT(Vantic_GteCtrlRead(7), 0);
}

TEST(GteRegisters, LeadingBitsThatEqualTheSign) {
    const Row rows[] = {{30, 0, 32},         {30, 0xFFFFFFFF, 32}, {30, 1, 31},
                        {30, 0x80000000, 1}, {30, 0x40000000, 1},  {30, 0xFFFF0000, 16}};
    for (const Row& row : rows) {
        // The write to 30 makes the count that 31 returns; 0x40000000 gives 1, since only its top
        // bit equals the sign.
        Vantic_GteDataWrite(row.reg, row.written);
        EXPECT_EQ(u32(Vantic_GteDataRead(30)), row.written);
        EXPECT_EQ(u32(Vantic_GteDataRead(31)), row.read) << row.written;
    }
}

TEST(GteRegisters, StartKeepsMatricesAndBlackensTheFarColour) {
    gte = {};
    gte.m.m[0][0] = 4096;
    gte.l2.t[1] = 7;
    gte.ofx = 5;
    // InitGeom leaves the far colour at 7 while gte_init clears it, and neither touches the
    // matrix.
    InitGeom();
    EXPECT_EQ(gte.l2.t[1], 7);
    EXPECT_EQ(gte_init(), 0);
    EXPECT_EQ(gte.l2.t[1], 0);
    EXPECT_EQ(gte.m.m[0][0], 4096);
    const u32 expected[] = {0, 0, 1000, u32(-4194), 320, 341, 256};
    for (u32 i = 0; i < std::size(expected); i++) {
        EXPECT_EQ(u32(Vantic_GteCtrlRead(24 + i)), expected[i]) << 24 + i;
    }
}

TEST(GteMoves, PrimitivesTakeWholeWords) {
    gte = {};
    gte.sxy[0] = {-5, 7};
    gte.sxy[1] = {1, 2};
    gte.sxy[2] = {3, 4};
    gte.rgb[0] = {10, 11, 12, 0x34};
    gte.rgb[1] = {20, 21, 22, 0x35};
    gte.rgb[2] = {30, 31, 32, 0x36};

    u32 points[3];
    Vantic_GteStsxy3(&points[0], &points[1], &points[2]);
    // y lies in the upper half, and -5 becomes 0xFFFB below it without spilling over.
    EXPECT_EQ(points[0], 0x0007FFFBu);

    POLY_GT3 triangle{};
    Vantic_GteStsxy3Gt3(&triangle);
    Vantic_GteStRgb3Gt3(&triangle);
    EXPECT_EQ(triangle.x0, -5);
    EXPECT_EQ(triangle.y2, 4);
    EXPECT_EQ(triangle.code, 0x34);
    EXPECT_EQ(triangle.g1, 21);
    EXPECT_EQ(triangle.u0 | triangle.v0 | triangle.clut | triangle.u2, 0);

    POLY_G4 quad{};
    // Marks the fields beside the written ones: three colours must reach neither the fourth nor a
    // point.
    quad.r3 = 99;
    quad.x2 = 98;
    Vantic_GteStRgb3G4(&quad);
    EXPECT_EQ(quad.b2, 32);
    EXPECT_EQ(quad.r3, 99);
    EXPECT_EQ(quad.x2, 98);
}

TEST(GteMoves, NarrowAndWidenAsTheConsole) {
    gte = {};
    // Each operand fills a whole register, so 69632, which is 0x11000, leaves 4096 in its own
    // entry and 1 in the entry beside it.
    const VECTOR operand{69632, -1, 0x18000, 0};
    Vantic_GteLdopv1(&operand);
    EXPECT_EQ(gte.m.m[0][0], 4096);
    EXPECT_EQ(gte.m.m[0][1], 1);
    EXPECT_EQ(gte.m.m[1][2], -1);
    EXPECT_EQ(gte.m.m[2][2], -32768);

    s32 depth;
    gte.sz[3] = 65535;
    EXPECT_EQ(Vantic_GteStszotz(&depth), 16383);
    EXPECT_EQ(depth, 16383);

    const u32 colours[] = {1, 2, 0x34030303};
    Vantic_GteLdRgb3c(colours);
    EXPECT_EQ(u32(Vantic_GteDataRead(6)), 0x34030303u);
    EXPECT_EQ(u32(Vantic_GteDataRead(21)), 2u);

    MATRIX m{{{1, 2, 3}, {4, 5, 6}, {7, 8, 9}}, {}};
    // Both take a column by the address of its first entry and step over three numbers per row.
    Vantic_GteLdClmv(&m.m[0][1]);
    Vantic_GteStClmv(&m.m[0][2]);
    EXPECT_EQ(m.m[0][2], 2);
    EXPECT_EQ(m.m[1][2], 5);
    EXPECT_EQ(m.m[2][2], 8);
}

} // namespace
