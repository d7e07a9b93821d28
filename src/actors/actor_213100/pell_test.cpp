#include "actors/actors.h"
#include "main/tasks/session.h"
#include "shared/actor/figure.h"
#include "shared/actor/figure_fixture.h"

class ParkingPell : public FigureTest {};

/// Whatever a script last said, the camera decides once its view is there.
TEST_F(ParkingPell, IsSeenInTheViewThatLooksAtHer) {
    constexpr s32 HAND = 8;
    placeCreature(gActor213100PellHeldModelTaskDescriptors);
    startRoom();
    step(2);
    const auto look = [this](u8 view, bool isReady) {
        gGameSession->location.view = view;
        gGameSession->viewReady = isReady;
        step();
        EXPECT_EQ(isSeen(creature()), isPartSeen(HAND));
        return isSeen(creature());
    };
    EXPECT_FALSE(look(1, true));
    EXPECT_TRUE(look(4, true));
    EXPECT_FALSE(look(2, true));
    show(ACTOR_DRAW_SHOW);
    EXPECT_TRUE(look(2, false));
    EXPECT_FALSE(look(2, true));
    show(ACTOR_DRAW_SHOW);
    EXPECT_EQ(show(9), 1);
}

TEST_F(ParkingPell, GoesOnWithHerClipUnlessItComesFromElsewhere) {
    constexpr s32 TALKS = 3, UPPER_ARM = 6;
    placeCreature(gActor213100PellHeldModelTaskDescriptors);
    startRoom();
    step(2);
    play(TALKS);
    step(9);
    const AnimationSlot& arm = workOf<Figure<19>>(creature()).slots[UPPER_ARM];
    const s16 left = arm.timeLeft;
    play(TALKS);
    EXPECT_EQ(arm.timeLeft, left);
    AnimationPlayRequest fromElsewhere = *scriptPose(TALKS);
    fromElsewhere.source.index = 2;
    tell(ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(&fromElsewhere));
    EXPECT_NE(arm.timeLeft, left);
}
