/*
 * Places Yrel and the golem in one room, sends each to a target, and checks how far they get,
 * which clip the golem ends in, and that a draw flag decides whether one of its parts is seen.
 */
#include "actors/park_scenes.h"
#include "shared/figures/figure_fixture.h"
#include "shared/figures/walker.h"

class Tunnel : public FigureTest {};

TEST_F(Tunnel, YrelAndTheGolemWalkEachInTheirWay) {
    constexpr s32 YREL = 0, GOLEM = 1, RADIO_JOINT = 8, GOLEM_WALKS = 4, YREL_WALKS = 15;
    placeCreature(&gActor451100QuietWalkTaskDesc);
    placeCreature(gActor451100PairWalkTaskDescs);
    startRoom();
    step(2);
    EXPECT_EQ(play(37, YREL), -1);
    EXPECT_EQ(play(18, GOLEM), -1);

    const ActorTransform west = {{-900, 0, 600, 0}, {}};
    const VECTOR golemsTarget = {-725, 0, 600, 0}, hers = {-790, 0, 600, 0};
    place(west, GOLEM);
    play(GOLEM_WALKS, GOLEM);
    tell(ACTOR_MESSAGE_WALK_TO, taskMessageWord(&golemsTarget), 0, GOLEM);
    step(10);
    EXPECT_NEAR(rootOf(creature(GOLEM)).coord.t[0], -730, 3);
    step(3);
    EXPECT_EQ(workOf<WalkerWork>(creature(GOLEM)).rig.clip, 1);

    // Her target is 110 units off, so even the longest first step, 60 in mode 0, isn't cut short
    // by reaching it. She is put back to the start for each mode.
    for (const auto& [mode, step1] : {std::pair{2, 25}, std::pair{1, 15}, std::pair{0, 60}}) {
        place(west, YREL);
        play(YREL_WALKS, YREL);
        tell(ACTOR_MESSAGE_WALK_TO, taskMessageWord(&hers), mode, YREL);
        step();
        EXPECT_NEAR(rootOf(creature(YREL)).coord.t[0], -900 + step1, 2) << mode;
    }

    show(WALKER_DRAWN, GOLEM);
    EXPECT_TRUE(isPartSeen(RADIO_JOINT, GOLEM));
    show(0, GOLEM);
    EXPECT_FALSE(isPartSeen(RADIO_JOINT, GOLEM));
}
