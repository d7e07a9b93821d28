/*
 * Checks that she walks backwards until command 2 reaches her, then forwards, and that she ends up
 * standing whichever clips the walk message names. It runs once for each of two task rows, with
 * her at the origin of a room begun anew. Each walk starts where the one before it ended, so their
 * order counts.
 */
#include "actors/park_scenes.h"
#include "actors/scenes_fixture.h"
#include "shared/figures/figure.h"
#include "shared/figures/figure_fixture.h"

#include <cstdlib>

namespace {

constexpr s32 STANDS = 1, WALKS = 2, BACKS_OFF = 3;

class MaskedYrel : public FigureTest, public testing::WithParamInterface<TaskDesc*> {
protected:
    void SetUp() override {
        placeCreature(GetParam());
        startRoom();
        step(2);
        show(ACTOR_DRAW_SHOW);
        place({{0, 0, 0, 0}, {}});
    }
    void walkTo(const ActorTransform& where) {
        constexpr ActorMotionWalkAnim CLIPS = {.animationId = BACKS_OFF, .nextAnimId = WALKS};
        tell(ACTOR_MESSAGE_WALK_TO, taskMessageWord(&where), taskMessageWord(isTold ? &CLIPS : nullptr));
    }
    static s32 z() { return rootOf(creature()).coord.t[2]; }
    /// How far her front points to the north.
    static s32 front() { return rootOf(creature()).coord.m[2][2]; }

    bool isTold = false; // which clips to play
};

TEST_P(MaskedYrel, BacksOffUntilSheIsToldToGoAhead) {
    constexpr ActorTransform NORTH = {{0, 0, 900, 0}, {0, 1024, 0, 0}}, BACK = {{0, 0, 100, 0}, {}};
    walkTo(NORTH);
    step(12);
    // Twelve full frames would make 153; the range from 90 to 150 leaves room for those spent on
    // the turn.
    EXPECT_NEAR(z(), 12 * 10, 30) << "12.8 a frame, once she has turned";
    EXPECT_LT(front(), -4000) << "her back comes first";
    EXPECT_EQ(sceneClipOf(creature()), BACKS_OFF);
    step(100);
    EXPECT_NEAR(z(), 900, 20);
    // A yaw of 1024 is a quarter turn, and its cosine is 0.
    EXPECT_LT(std::abs(front()), 100) << "she stands as she was told";
    EXPECT_EQ(sceneClipOf(creature()), STANDS);

    command(2);
    walkTo(BACK);
    step(12);
    // Ten of the twelve frames at 32 each make 320, so she is near 580.
    EXPECT_NEAR(z(), 900 - 10 * 32, 40);
    EXPECT_LT(front(), -4000) << "now she faces the way";
    EXPECT_EQ(sceneClipOf(creature()), WALKS);

    command(1);
    isTold = true;
    walkTo(NORTH);
    step(150);
    EXPECT_EQ(sceneClipOf(creature()), STANDS) << "whatever clip she was told to end with";
}

INSTANTIATE_TEST_SUITE_P(InBothRooms, MaskedYrel,
                         testing::Values(&gActor350500MaskedYrelReverseWalkTaskDesc,
                                         &gActor350700MaskedYrelReverseWalkTaskDesc));

} // namespace
