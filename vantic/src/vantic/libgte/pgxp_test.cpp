/*
 * Follows precise vertices from projection through storing and copying to lookup, and checks when
 * they are forgotten and how they decide culling. The fixture sets a simple view and switches
 * recording on, then off again, since all this state is global. Records are keyed by address, so
 * the tests use local words as packets and pass the value expected there. Effects and frames are
 * advanced by hand where a test needs them.
 */
#include "vantic/gte.h"
#include "vantic/libgte.h"
#include "vantic/pgxp.h"

#include <gtest/gtest.h>

namespace {

class Pgxp : public testing::Test {
protected:
    void SetUp() override {
        InitGeom();
        // With the distance of 1000 from InitGeom and this depth of 3000, screen positions are a
        // third of x and y.
        const MATRIX view = {{{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, {0, 0, 3000}};
        SetRotMatrix(&view);
        SetTransMatrix(&view);
        Vantic_PgxpSetActive(1);
        Vantic_PgxpSetCulling(1);
    }
    void TearDown() override {
        // Switching off also empties the cache, so a later test whose locals reuse these addresses
        // finds nothing old. The effect switch is not reset by that and needs its own call.
        Vantic_PgxpSetActive(0);
        Vantic_PgxpSetEffectEnabled(0);
    }

    static u32 word(s32 x, s32 y) { return u32(y) << 16 | u16(x); }
    // The lookup writes its result into the fixture's x, y and z, which keep their old values when
    // nothing is found.
    s32 find(const u32* address, u32 value) { return Vantic_PgxpLookupVertex(address, value, &x, &y, &z); }
    s32 find(const u32* address) { return find(address, *address); }

    float x = 0, y = 0, z = 0;
};

} // namespace

TEST_F(Pgxp, AProjectedPointFollowsItsScreenWord) {
    const SVECTOR v = {100, -50, 0, 0};
    Vantic_GteLdv0(&v);
    Vantic_GteRtps();
    u32 packet = 0, copy = 0, queue = 0;
    Vantic_GteStoreSxyTo(14, &packet);
    // 100 / 3 is 33.3 and -50 / 3 is -16.7; the unit rounds both down, to 33 and -17.
    EXPECT_EQ(packet, word(33, -17));
    ASSERT_EQ(find(&packet), 1);
    EXPECT_NEAR(x, 100 / 3.0, 1e-4);
    EXPECT_NEAR(y, -50 / 3.0, 1e-4);
    EXPECT_EQ(z, 3000);

    copy = packet;
    Vantic_GteCopyPgxpSxy(&packet, &copy, packet);
    EXPECT_EQ(find(&copy), 1);
    // What is queued outlives its frame.
    Vantic_GteCopyQueuedPgxpSxy(&copy, &queue, copy);
    Vantic_PgxpNextFrame();
    // The plain copy belongs to the frame before, so it no longer counts.
    EXPECT_EQ(find(&copy), 0);
    EXPECT_EQ(find(&queue, copy), 1);
}

TEST_F(Pgxp, AStalePointIsNeverFound) {
    u32 source = 0, destination = word(1, 2);
    Vantic_GteStorePgxpVertex(&destination, destination, 1.25f, 2.5f, 10);
    EXPECT_EQ(find(&destination), 1);
    EXPECT_EQ(find(&destination, word(1, 3)), 0) << "the word was changed since";
    // Nothing was ever recorded for source, so the copy has no precise point to pass on and
    // removes the one at destination.
    Vantic_GteCopyPgxpSxy(&source, &destination, destination);
    EXPECT_EQ(find(&destination), 0) << "a copy of a plain word took its place";

    Vantic_GteStorePgxpVertex(&destination, destination, 1.25f, 2.5f, 10);
    Vantic_PgxpSetActive(0);
    EXPECT_EQ(find(&destination), 0);
    Vantic_PgxpSetActive(1);
    EXPECT_EQ(find(&destination), 0) << "switching off forgets all";
}

TEST_F(Pgxp, WhileOffOnlyTheWordIsStored) {
    Vantic_PgxpSetActive(0);
    const SVECTOR v = {100, -50, 0, 0};
    Vantic_GteLdv0(&v);
    Vantic_GteRtps();
    u32 packet = 0;
    Vantic_GteStoreSxyTo(14, &packet);
    EXPECT_EQ(packet, word(33, -17));
    Vantic_PgxpSetActive(1);
    // Switching on later does not bring the point back, because none was recorded when it was
    // projected.
    EXPECT_EQ(find(&packet), 0);
    EXPECT_EQ(Vantic_GteGetLastPgxpVertex(&x, &y, &z), 0);
}

TEST_F(Pgxp, PointsOutOfBoundsKeepTheWholePixel) {
    // With vx = 300 the precise x is 100. Against pixel 115 the distance to its centre is 15.5,
    // within the limit of 16; against 117 it is 17.5, so the pixel's centre is used.
    const struct {
        s32 vx, screenX;
        float expected;
    } rows[] = {
        {3069, 1023, 1023.5f}, // on the edge of what the unit can hold
        {300, 117, 117.5f},    // 17 pixels away
        {300, 115, 100.0f},
    };
    for (const auto& row : rows) {
        PgxpVertex vertex;
        PgxpRecordVertex(&vertex, 1, 0, row.vx, 0, 0, row.screenX, 0);
        EXPECT_EQ(vertex.x, row.expected);
        // The precise y is 0, and 0.5 shows that it was replaced along with x.
        EXPECT_EQ(vertex.y, row.expected == 100 ? 0 : 0.5f) << "both follow";
        EXPECT_EQ(vertex.word, word(row.screenX, 0));
    }
}

TEST_F(Pgxp, AFloatMatrixStandsInForTheUnits) {
    const double rotation[9] = {0.5, 0, 0, 0, 1, 0, 0, 0, 1};
    const double translation[3] = {0, 0, 2000};
    Vantic_GteSetPgxpMatrix(rotation, translation);
    u32 packet = word(5, 10);
    // x is 20.5 * 0.5 * 1000 / 2000 = 5.125, and y, which is not halved by the matrix, is 10.25.
    Vantic_GteProjectFloatVertex(20.5, 20.5, 0, &packet, packet);
    ASSERT_EQ(find(&packet), 1);
    EXPECT_EQ(x, 5.125f);
    EXPECT_EQ(y, 10.25f);
    Vantic_GteClearPgxpMatrix();
    // The unit's own matrix applies again: its depth of 3000 less 1000 gives the scale 1 / 2, and
    // x is 10.25.
    Vantic_GteProjectFloatVertex(20.5, 20.5, -1000, &packet, packet);
    ASSERT_EQ(find(&packet), 1);
    EXPECT_EQ(x, 10.25f);
}

// Eight addresses share a set; the one written longest ago makes room.
TEST_F(Pgxp, ANinthAddressOfASetPushesOutTheOldest) {
    // The addresses differ only from bit 40 upwards, which the choice of the set ignores. They are
    // only compared and not read, so they need not point to memory.
    const auto address = [](u64 i) { return reinterpret_cast<u32*>(i << 40 | 0x1000); };
    for (u64 i = 1; i <= 9; ++i) {
        Vantic_GteStorePgxpVertex(address(i), 7, 1, 1, 1);
    }
    EXPECT_EQ(find(address(1), 7), 0);
    for (u64 i = 2; i <= 9; ++i) {
        EXPECT_EQ(find(address(i), 7), 1) << i;
    }
}

TEST_F(Pgxp, EffectsAreShownOnRequest) {
    u32 packet = 7;
    Vantic_GteSetPgxpEffectMode(1);
    Vantic_GteStorePgxpVertex(&packet, packet, 1, 1, 1);
    // The record is there, but stays hidden until effects are enabled.
    EXPECT_EQ(find(&packet), 0);
    Vantic_PgxpSetEffectEnabled(1);
    EXPECT_EQ(find(&packet), 2);
}

TEST_F(Pgxp, PreciseAreaDecidesWhatFacesTheViewer) {
    // Each word's value is its own index, which the calls below pass as the word to match.
    u32 p[4] = {0, 1, 2, 3};
    // Lays out the corners (0, 0), (x1, 0), (0, y2) and (x3, y2).
    const auto place = [&](float x1, float y2, float x3) {
        Vantic_GteStorePgxpVertex(&p[0], p[0], 0, 0, 1);
        Vantic_GteStorePgxpVertex(&p[1], p[1], x1, 0, 1);
        Vantic_GteStorePgxpVertex(&p[2], p[2], 0, y2, 1);
        Vantic_GteStorePgxpVertex(&p[3], p[3], x3, y2, 1);
    };
    const auto three = [&](s32 n) { return Vantic_GtePgxpNclip3(&p[0], 0, &p[1], 1, &p[2], 2, n); };
    const auto four = [&](s32 n) { return Vantic_GtePgxpNclip4(&p[0], 0, &p[1], 1, &p[2], 2, &p[3], 3, n); };

    place(0.5f, 0.5f, 0.5f);
    // The doubled area is 0.5 * 0.5 = 0.25, so the undecided 0 becomes 1.
    EXPECT_EQ(three(0), 1);
    EXPECT_EQ(three(40), 40);
    place(0.5f, -0.5f, 0.5f);
    EXPECT_EQ(three(3), -1);
    EXPECT_EQ(four(-40), -40);
    // The doubled area is 0.00005, below the limit of 0.0001.
    place(0.5f, 0.0001f, 0.5f);
    EXPECT_EQ(three(-3), -3) << "too flat to tell";
    // The first triangle is flat, the whole is not.
    place(0, 0.5f, 0.5f);
    EXPECT_EQ(three(0), 0);
    EXPECT_EQ(four(0), 1);
    place(0.5f, 0.5f, 0.5f);
    // With culling off and no effect mode set, the unit's result passes through.
    Vantic_PgxpSetCulling(0);
    EXPECT_EQ(three(0), 0);
}
