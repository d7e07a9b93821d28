/*
 * Tests when frames are composed and what the arithmetic gives. Most cases share a three-frame
 * chain, whose turned arm makes a wrong order of multiplication visible. The lists and the pass
 * counter are global, so they are reset before and after each of these cases. Stamps start at 0,
 * which makes the first call compose everything it reaches.
 */
#include "main/models/coord.h"

#include "main/models/model_object.h"

#include <gtest/gtest.h>

namespace {

// Turns x onto y: the first column is (0, 4096, 0).
constexpr MATRIX QUARTER_TURN_Z = {{{0, -4096, 0}, {4096, 0, 0}, {0, 0, 4096}}, {}};

// A root, an arm that hangs from it and a hand that hangs from the arm.
class Compose : public testing::Test {
protected:
    void SetUp() override {
        actorRenderResetLists();
        arm.parent = &root;
        hand.parent = &arm;
        root.coord.t[0] = 1000;
        arm.coord = QUARTER_TURN_Z;
        hand.coord.t[0] = 50;
    }
    void TearDown() override { actorRenderResetLists(); }

    GfxCoord root{.coord = IDENTITY}, arm{.coord = IDENTITY}, hand{.coord = IDENTITY};
};

} // namespace

TEST_F(Compose, AChainIsComposedFromTheTop) {
    // The hand's (50, 0, 0) is turned by the arm to (0, 50, 0), then the root adds 1000 to x.
    actorRenderComposeCoord(&hand);
    EXPECT_EQ(hand.workm.t[0], 1000);
    EXPECT_EQ(hand.workm.t[1], 50);
    EXPECT_EQ(hand.workm.m[1][0], 4096);
}

TEST_F(Compose, OnlyAZeroStampAsksForMore) {
    actorRenderComposeCoord(&arm);
    root.coord.t[0] = 2000;
    // The lists are empty, so this only moves the counter from 1 to 2. The next call therefore
    // walks up to the root again, but finds equal stamps and leaves the arm alone.
    actorRenderComposeAndDrawActiveModels(nullptr);
    actorRenderComposeCoord(&arm);
    EXPECT_EQ(arm.workm.t[0], 1000) << "nobody marked the root";
    root.composeStamp = 0;
    // The root gets stamp 2, which is newer than the arm's 1, so the arm follows.
    actorRenderComposeCoord(&arm);
    EXPECT_EQ(arm.workm.t[0], 2000);
    // Once composed in the same pass as its parent, a frame waits for the next.
    root.coord.t[0] = 3000;
    root.composeStamp = 0;
    actorRenderComposeCoord(&arm);
    EXPECT_EQ(root.workm.t[0], 3000);
    EXPECT_EQ(arm.workm.t[0], 2000);
}

TEST_F(Compose, TheWalkEndsBelowTheExcludedAncestor) {
    actorRenderComposeCoordRelative(&hand, &root);
    EXPECT_EQ(hand.workm.t[0], 0);
    EXPECT_EQ(hand.workm.t[1], 50);
    // Without this the hand would keep its stamp of 1 and the matrix relative to the root. Its
    // parent is now the excluded one, so it takes its own `coord`, with x at 50.
    hand.composeStamp = 0;
    actorRenderComposeCoordRelative(&hand, &arm);
    EXPECT_EQ(hand.workm.t[0], 50);
}

// The first pass after a reset draws with composed frames, those of listed bodies included.
TEST_F(Compose, APassRefreshesEveryListedFrame) {
    ModelObjectCoordBody body{.coord = &arm};
    // The body's own next pointer is null, which ends the walk after one node.
    gModelObjectCoordBodyList = {&body.link, &body.link};
    actorRenderComposeAndDrawActiveModels(nullptr);
    EXPECT_EQ(arm.workm.t[0], 1000);
    EXPECT_EQ(arm.workm.m[1][0], 4096);
    EXPECT_EQ(gActorRenderCoordPassCounter, 2);
}

TEST_F(Compose, TranslationsKeepAllTheirBits) {
    root.coord = {{{4096, 0, 0}, {2048, 2048, 0}, {0, 0, -4096}}, {7, 0, -1}};
    // The first row gives 7 - 1 = 6 and the third -1 + 0x7FFFFFFF. The second takes half of each
    // of two components, where pieces rounded alone may be off by one.
    placeAt(arm.coord, -1, 0x7FFFFFFF, -0x7FFFFFFF);
    actorRenderComposeCoord(&arm);
    EXPECT_EQ(arm.workm.t[0], 6);
    EXPECT_NEAR(arm.workm.t[1], 0x3FFFFFFF, 1);
    EXPECT_EQ(arm.workm.t[2], 0x7FFFFFFE);
}

TEST_F(Compose, ARelativeTransformLeadsBack) {
    MATRIX reference = QUARTER_TURN_Z, target = IDENTITY, out;
    reference.t[0] = 100000;
    target.t[0] = 100300;
    target.t[1] = -40000;
    // The difference (300, -40000, 0) is turned back a quarter, which gives (-40000, -300, 0).
    gfxMakeRelativeTransform(&reference, &target, &out);
    EXPECT_EQ(out.t[0], -40000);
    EXPECT_EQ(out.t[1], -300);
    EXPECT_EQ(out.m[0][1], 4096);
    // Here the output is also the target.
    gfxMakeRelativeTransform(&reference, &target, &target);
    EXPECT_EQ(target.t[0], -40000);
}
