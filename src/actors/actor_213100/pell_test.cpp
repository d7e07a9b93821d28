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
    constexpr s32 RESTS = 5;
    placeCreature(gActor213100PellHeldModelTaskDescriptors);
    startRoom();
    step(9);
    const AnimationSlot& hips = workOf<Figure<19>>(creature()).slots[1];
    const s16 left = hips.timeLeft;
    play(RESTS);
    EXPECT_EQ(hips.timeLeft, left);
    AnimationPlayRequest fromElsewhere = *scriptPose(RESTS);
    fromElsewhere.source.index = 2;
    tell(ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(&fromElsewhere));
    EXPECT_NE(hips.timeLeft, left);
}
