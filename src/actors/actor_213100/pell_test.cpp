/*
 * Places one figure in a room, steps it, and checks two rules. The first test changes the camera's
 * view and its ready mark, and compares whether the whole figure and its right hand are seen. The
 * second plays clips and reads the height of the left hand, which tells whether a clip began anew
 * or just went on.
 */
#include "actors/tower_scenes.h"
#include "main/tasks/session.h"
#include "shared/figures/figure.h"
#include "shared/figures/figure_fixture.h"
#include "shared/figures/person_parts.h"
#include "shared/kit/joints.h"

class ParkingPell : public FigureTest {};

/// Whatever a script last said, the camera decides once its view is there.
TEST_F(ParkingPell, IsSeenInTheViewThatLooksAtHer) {
    placeCreature(gActor213100PellHeldModelTaskDescriptors);
    startRoom();
    step(2);
    const auto look = [this](u8 view, bool isReady) {
        gGameSession->location.view = view;
        gGameSession->viewReady = isReady;
        step();
        EXPECT_EQ(isSeen(creature()), isPartSeen(PERSON_RIGHT_HAND));
        return isSeen(creature());
    };
    EXPECT_FALSE(look(1, true));
    EXPECT_TRUE(look(4, true));
    EXPECT_FALSE(look(2, true));
    show(ACTOR_DRAW_SHOW);
    // Until the view is ready the script's word stands; once it is, view 2 hides her again.
    EXPECT_TRUE(look(2, false));
    EXPECT_FALSE(look(2, true));
    show(ACTOR_DRAW_SHOW);
    EXPECT_EQ(show(9), 1);
}

/// While she talks her free hand is up, and then it sinks.
TEST_F(ParkingPell, GoesOnWithHerClipUnlessItComesFromElsewhere) {
    constexpr s32 TALKS = 3, UNTIL_IT_IS_DOWN = 46, CLEARLY = 100;
    placeCreature(gActor213100PellHeldModelTaskDescriptors);
    startRoom();
    step(2);
    const auto heightAfter = [this](s32 frames) {
        step(frames);
        return -jointPlace(partOf(creature(), PERSON_LEFT_HAND)).vy;
    };
    play(TALKS);
    const s32 up = heightAfter(2), down = heightAfter(UNTIL_IT_IS_DOWN);
    ASSERT_GT(up, down + CLEARLY);
    // Asking for the same clip again must not start it over, or the hand would be up after two
    // frames.
    play(TALKS);
    EXPECT_LT(heightAfter(2), down + CLEARLY);
    AnimationPlayRequest fromElsewhere = *scriptPose(TALKS);
    // The clip number stays the same, but another source index makes it a new request, so this
    // time the hand does rise.
    fromElsewhere.source.index = 2;
    tell(ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(&fromElsewhere));
    EXPECT_GT(heightAfter(2), down + CLEARLY);
}
