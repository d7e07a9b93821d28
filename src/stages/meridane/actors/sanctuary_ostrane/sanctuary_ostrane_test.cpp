/*
 * Checks in one continuous run that the golem rests until a valid clip is asked for, and that it
 * can be placed, hidden and shown by message.
 */
#include "shared/figures/figure_fixture.h"
#include "stages/meridane/actors/tower_figures.h"

namespace {

class SanctuaryOstrane : public FigureTest {};

TEST_F(SanctuaryOstrane, PlaysFromTheFirstFrameWhateverIsAskedOfIt) {
    placeCreature(&gSanctuaryOstraneTaskDesc);
    startRoom();
    step(3);
    const auto pose = [] {
        const Task* const body = creature();
        return partOf(body, 3).coord.m[1][2];
    };
    const s16 rest = pose();
    EXPECT_EQ(play(0), -1);
    EXPECT_EQ(play(6), -1);
    step(5);
    EXPECT_EQ(pose(), rest) << "nothing plays yet";
    EXPECT_EQ(play(4), 0);
    place({{1200, -30, -700, 0}, {0, 1024, 0, 0}});
    step();
    EXPECT_EQ(rootOf(creature()).coord.t[2], -700);
    // A yaw of 1024 is a quarter of the 4096 in a full turn; its sine is 1, stored as 4096.
    EXPECT_EQ(rootOf(creature()).coord.m[0][2], 4096);
    show(0);
    EXPECT_FALSE(isSeen(creature()));
    show(1);
    EXPECT_TRUE(isSeen(creature()));
}

} // namespace
