/*
 * Runs the library's projecting, averaging, clipping and lighting calls on the global unit and
 * compares what they store and return with fixed numbers. The fixture sets the unit up anew for
 * each test, with depth and screen distance both 1000, so a result can be traced from a vertex's
 * own coordinates. Tests then change single registers or use the setters before the call they
 * check. The last one switches on precise vertices and looks them up by the address and word of a
 * stored point.
 */
#include "vantic/gte.h"
#include "vantic/libgte.h"
#include "vantic/pgxp.h"

#include <gtest/gtest.h>

namespace {

constexpr s32 UNTOUCHED = 0x5555;

constexpr s32 screen(s32 x, s32 y) {
    // u16 keeps a negative x from filling y's half with ones.
    return s32(u32(y) << 16 | u16(x));
}

/// Looks along z at a picture 1000 units away, so that points in it keep their x and y.
class GteTransform : public testing::Test {
protected:
    GteTransform() {
        gte = {};
        // Must come before the lines below, as it sets values of its own for the depth cue. It
        // leaves the matrix alone.
        gte_init();
        gte.dqa = 128; // half of the far colour in the picture, more in front of it
        gte.dqb = 0;
        gte.m = {{{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, {0, 0, 1000}};
    }

    const SVECTOR topLeft{-100, -50, 0, 0}, topRight{100, -50, 0, 0}, bottomLeft{-100, 50, 0, 0};
    const SVECTOR nearBottomRight{50, 25, -500, 0}; // twice as large, and past the division's bound
    s32 sxy[4] = {UNTOUCHED, UNTOUCHED, UNTOUCHED, UNTOUCHED};
    s32 p = UNTOUCHED, otz = UNTOUCHED, flag = UNTOUCHED;
};

// Bit 17 for the quotient's bound, and bit 31, which sums up the errors.
constexpr u32 DIVIDED_TOO_FAR = 0x80020000;

TEST_F(GteTransform, OnePoint) {
    SetGeomOffset(160, 120);
    const SVECTOR origin{};
    EXPECT_EQ(RotTransPers(&origin, &sxy[0], &p, &flag), 250);
    EXPECT_EQ(sxy[0], screen(160, 120));
    EXPECT_EQ(p, 2048);
    EXPECT_EQ(flag, 0);

    VECTOR out{};
    EXPECT_EQ(RotTrans(&topLeft, &out, &flag), 0);
    EXPECT_EQ(out.vx, -100);
    EXPECT_EQ(out.vz, 1000);

    // No translation, and no bound either.
    const MATRIX doubled{{{8192, 0, 0}, {0, 4096, 0}, {32767, 32767, 32767}}, {1, 1, 1}};
    const SVECTOR large{32767, 32767, 32767, 0};
    ApplyMatrix(&doubled, &large, &out);
    EXPECT_EQ(out.vx, 65534);
    EXPECT_EQ(out.vz, 786384);
}

TEST_F(GteTransform, ThreeAndFourPoints) {
    EXPECT_EQ(RotTransPers3(&topLeft, &topRight, &bottomLeft, &sxy[0], &sxy[1], &sxy[2], &p, &flag), 250);
    EXPECT_EQ(sxy[0], screen(-100, -50));
    EXPECT_EQ(sxy[1], screen(100, -50));
    EXPECT_EQ(sxy[2], screen(-100, 50));
    // zsf3 is 341, and 341 * 3000 is 1023000, which gives 249 after the shift by 12.
    EXPECT_EQ(RotAverage3(&topLeft, &topRight, &bottomLeft, &sxy[0], &sxy[1], &sxy[2], &p, &flag), 249);

    // The flags of all points count, whichever came last.
    const SVECTOR* orders[][4] = {{&topLeft, &topRight, &bottomLeft, &nearBottomRight},
                                  {&nearBottomRight, &topRight, &bottomLeft, &topLeft}};
    for (const auto& [a, b, c, d] : orders) {
        const bool nearLast = d == &nearBottomRight;
        EXPECT_EQ(RotTransPers4(a, b, c, d, &sxy[0], &sxy[1], &sxy[2], &sxy[3], &p, &flag),
                  nearLast ? 125 : 250);
        // At depth 500 the quotient stops at 0x1FFFF, just under 2, so 50 and 25 end as 99 and 49.
        EXPECT_EQ(sxy[nearLast ? 3 : 0], screen(99, 49));
        EXPECT_EQ(sxy[nearLast ? 0 : 3], screen(-100, -50));
        EXPECT_EQ(p, nearLast ? 4095 : 2048);
        EXPECT_EQ(u32(flag), DIVIDED_TOO_FAR);
        // Three depths of 1000 and one of 500, times zsf4, which is 256 of 4096.
        EXPECT_EQ(RotAverage4(a, b, c, d, &sxy[0], &sxy[1], &sxy[2], &sxy[3], &p, &flag), 3500 / 16);
        EXPECT_EQ(u32(flag), DIVIDED_TOO_FAR);
        // The average has already cleared FLAG, so flag holds what was gathered before it.
        EXPECT_EQ(gte.flag, 0u);
    }
}

TEST_F(GteTransform, FacesTurnedAwayLeaveTheOutputs) {
    // The last two vertices are swapped, which turns the sign: sides of 200 and 100 give twice the
    // area, -20000.
    EXPECT_EQ(RotAverageNclip3(&topLeft, &bottomLeft, &topRight, &sxy[0], &sxy[1], &sxy[2], &p, &otz, &flag),
              -20000);
    EXPECT_EQ(flag, 0);
    // A vertex used twice makes the area 0, which counts as turned away.
    EXPECT_EQ(RotAverageNclip4(&topLeft, &topLeft, &topRight, &nearBottomRight, &sxy[0], &sxy[1], &sxy[2],
                               &sxy[3], &p, &otz, &flag),
              0);
    EXPECT_EQ(flag, 0) << "the fourth point is not even projected";
    for (const s32 output : {sxy[0], sxy[1], sxy[2], sxy[3], p, otz}) {
        EXPECT_EQ(output, UNTOUCHED);
    }

    EXPECT_EQ(RotAverageNclip3(&topLeft, &topRight, &bottomLeft, &sxy[0], &sxy[1], &sxy[2], &p, &otz, &flag),
              20000);
    EXPECT_EQ(sxy[2], screen(-100, 50));
    EXPECT_EQ(otz, 249);
    EXPECT_EQ(RotAverageNclip4(&topLeft, &topRight, &bottomLeft, &nearBottomRight, &sxy[0], &sxy[1], &sxy[2],
                               &sxy[3], &p, &otz, &flag),
              20000);
    EXPECT_EQ(sxy[3], screen(99, 49));
    EXPECT_EQ(otz, 3500 / 16);
    EXPECT_EQ(u32(flag), DIVIDED_TOO_FAR);
}

TEST_F(GteTransform, AreasAndDepthsWithoutProjection) {
    EXPECT_EQ(NormalClip(screen(-10, 0), screen(10, 0), screen(-10, 20)), 400);
    // 60 * 341 is 20460, just short of 5 * 4096.
    EXPECT_EQ(AverageZ3(10, 20, 30), 4);
    EXPECT_EQ(gte.otz, 4);
    // A negative scale takes the average below OTZ's bound, which leaves 0 there and raises bits
    // 18 and 31.
    gte.zsf4 = -4096;
    EXPECT_EQ(AverageZ4(1, 2, 3, 4), -10) << "only OTZ has bounds";
    EXPECT_EQ(gte.otz, 0);
    EXPECT_EQ(gte.flag, 0x80040000);
}

TEST_F(GteTransform, Constants) {
    EXPECT_EQ(SetGeomOffset(0x12345, -3), -3);
    EXPECT_EQ(gte.ofx, 0x2345);
    SetBackColor(255, 0, 1);
    EXPECT_EQ(gte.l1.t[0], 4080);
    const MATRIX m{{{1, 2, 3}, {4, 5, 6}, {7, 8, 9}}, {10, 11, 12}};
    SetLightMatrix(&m);
    EXPECT_EQ(gte.l1.m[2][2], 9);
    EXPECT_EQ(gte.l1.t[0], 4080) << "the background colour is not the matrix's translation";
}

TEST_F(GteTransform, ColoursRunUnshifted) {
    // Whole results fill the colour's range at once: a channel is dark or full.
    const SVECTOR normal{0, 0, 4096, 0};
    const CVECTOR colour{1, 0, 200, 0x34};
    CVECTOR out{};
    // The light matrices are zero, so the background is the only light. Its 16 * 4096 holds IR at
    // 32767; red, 1 * 32767 * 16, is far above 4095 and gives 255, while green has no colour and
    // blue no light.
    SetBackColor(1, 1, 0);
    NormalColorCol(&normal, &colour, &out);
    EXPECT_EQ(std::bit_cast<u32>(out), 0x340000FFu);
    NormalColorDpq(&normal, &colour, 0, &out);
    EXPECT_EQ(std::bit_cast<u32>(out), 0x340000FFu);
    EXPECT_EQ(DpqColor(&colour, 4096, &out), &out);
    EXPECT_EQ(out.cd, 0x34);
}

/// Each stored point must find the precise vertex of its own projection, not of one that took its place.
TEST_F(GteTransform, EffectsKeepPrecisePoints) {
    struct Precise {
        Precise() {
            Vantic_PgxpSetActive(1);
            Vantic_PgxpSetEffectEnabled(1);
            Vantic_GteSetPgxpEffectMode(1);
        }
        // Runs however the test is left, so that precise vertices do not stay active for later
        // tests.
        ~Precise() {
            Vantic_PgxpSetEffectEnabled(0);
            Vantic_PgxpSetActive(0);
        }
    } precise;

    gte.m.m[0][0] = 4096 + 20; // half a pixel at 100
    const auto expectPrecise = [this](s32 points) {
        // 100 * 4116 / 4096 is 100.488, a fraction that the stored whole numbers can't show.
        const float expected[] = {-100.488f, 100.488f, -100.488f, 100.488f};
        for (s32 i = 0; i < points; i++) {
            float x, y, z;
            ASSERT_EQ(Vantic_PgxpLookupVertex(&sxy[i], u32(sxy[i]), &x, &y, &z), 2) << i;
            EXPECT_NEAR(x, expected[i], 0.001) << i;
        }
    };
    const SVECTOR bottomRight{100, 50, 0, 0};
    RotAverageNclip3(&topLeft, &topRight, &bottomLeft, &sxy[0], &sxy[1], &sxy[2], &p, &otz, &flag);
    expectPrecise(3);
    RotAverage4(&topLeft, &topRight, &bottomLeft, &bottomRight, &sxy[0], &sxy[1], &sxy[2], &sxy[3], &p,
                &flag);
    expectPrecise(4);
    // The unit's own records moved up with its screen points.
    for (u32 i = 0; i < 3; i++) {
        EXPECT_EQ(pgxp_fifo[i].word, u32(Vantic_GteDataRead(12 + i))) << i;
    }

    s32 single;
    float x, y, z;
    RotTransPers(&topLeft, &single, &p, &flag);
    // RotTransPers stores the point without its precise vertex, so nothing is found for this
    // address.
    EXPECT_EQ(Vantic_PgxpLookupVertex(&single, u32(single), &x, &y, &z), 0);
}

} // namespace
