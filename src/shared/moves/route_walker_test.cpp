/*
 * Drives the route walker frame by frame in a started room and checks its cursors, heading, speed
 * and height. The tests put the root and the heroine where one rule alone decides, often a unit
 * inside or outside a limit. The target speed is 0 unless a test sets it, so the creature stays
 * where it was put while its choices are looked at. The walker keeps its state between the walks
 * of a test, and some checks build on the ones before.
 */
#include "shared/moves/route_walker.h"

#include "gameplay/areas/room_fixture.h"
#include "shared/kit/joints.h"

#include <vector>

namespace {

// They lie 800 apart, so with the smallest radius of 300 it can't be at two of them at once.
constexpr RoutePoint POINTS[] = {{100, 3000}, {900, 3000}, {1700, 3000}, {2500, 3000}, {3300, 3000}};
constexpr u8 CHAIN[] = {4, 2, 0, 1, 3}; // along it one goes west and back

/// It stands at the origin and looks north.
class RouteWalkerTest : public RoomTest {
protected:
    RouteWalkerTest() {
        startRoom();
        step(2);
    }
    // No rotation means a heading of 0, towards larger z.
    GfxCoord root = {.coord = {{{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, {0, 0, 0}}};
    RouteWalker walker = {.points = POINTS, .chain = CHAIN, .turnLimit = 96, .speedStep = 6, .scale = 4096};

    void walk(s32 frames = 1) {
        for (s32 i = 0; i != frames; i++) {
            routeWalk(root, walker);
        }
    }
    void standAt(s32 x, s32 z) {
        root.coord.t[0] = x;
        root.coord.t[2] = z;
    }
};

} // namespace

TEST_F(RouteWalkerTest, GoesRoundAndPassesEachPointAsOftenAsItIsNamed) {
    constexpr u8 ROUND[] = {2, 2, 2, 3, ROUTE_END};
    walker.round = ROUND;
    walker.goal = ROUTE_ROUND;
    // 299 from point 2, just inside the radius. Its three entries take three frames, then point 3
    // is too far away.
    standAt(1700, 2701);
    std::vector<s32> arrived;
    for (s32 frame = 0; frame != 5; frame++) {
        walk();
        arrived.push_back(walker.hasArrived);
    }
    EXPECT_EQ(arrived, (std::vector{1, 1, 1, 0, 0}));
    EXPECT_EQ(walker.point, 3);
    standAt(2500, 2600);
    walk();
    EXPECT_FALSE(walker.hasArrived) << "400 away";
    // The radius grows to 404, which takes in the 400. The test for arrival comes before the step,
    // so the place is still the same.
    walker.speedTarget = 101; // four frames of it
    walk();
    EXPECT_TRUE(walker.hasArrived);
    EXPECT_EQ(walker.point, 2) << "the round begins anew at once";
}

TEST_F(RouteWalkerTest, TurnsToEitherSideForWhatIsRightBehindIt) {
    walker.goal = ROUTE_TO_HER;
    // Right behind it, the turn is 2048 and is cut to the limit of 96.
    placePlayer(0, -1000);
    walk();
    EXPECT_EQ(headingOf(root.coord), 96);
    // Now it looks south and she is north of it. A heading of half a turn may read as 2048 or
    // -2048, hence the absolute value below.
    root.coord = {{{-4096, 0, 0}, {0, 4096, 0}, {0, 0, -4096}}, {0, 0, -2000}};
    faceScaled(root, -2048, 2048); // half as large
    walker.scale = 2048;
    walk();
    EXPECT_NEAR(std::abs(headingOf(root.coord)), 2048 - 96, 1);
    EXPECT_NEAR(root.coord.m[1][1], 2048, 1) << "as large as before";

    const s32 yaw = headingOf(root.coord);
    walker.goal = ROUTE_STAYS;
    walk();
    EXPECT_EQ(headingOf(root.coord), yaw);
}

TEST_F(RouteWalkerTest, EasesIntoItsSpeed) {
    walker.speedTarget = 160;
    walk(26);
    EXPECT_EQ(walker.speed, 156);
    // The sum of 6, 12 and so on up to 156 is 2106, as the speed rises before each step. Rounding
    // may cost one unit a frame.
    EXPECT_NEAR(root.coord.t[2], 6 * 26 * 27 / 2, 26);
    walk();
    EXPECT_EQ(walker.speed, 160);
    gMcSaveData[0].state.actorsFrozen = 1;
    const s32 z = root.coord.t[2];
    walk();
    EXPECT_EQ(root.coord.t[2], z);
}

TEST_F(RouteWalkerTest, WalksAlongTheChainTowardsHer) {
    walker.goal = ROUTE_BY_POINTS;
    const struct {
        s16 its, hers; // x
        u8 point, cursor;
    } ROWS[] = {
        {3300, 1700, 2, 1}, // east of her it goes on along the chain
        {2500, 900, 1, 3},  // and from its other end back
        {100, 100, 1, 3},   // where she is: one farther
        {2500, 2500, 3, 4}, // which the last point has not
    };
    for (const auto& [its, hers, point, cursor] : ROWS) {
        SCOPED_TRACE(std::to_string(its) + " to " + std::to_string(hers));
        // The points are 1000 away on z, so it arrives at none, and the cursor shows the plan
        // alone.
        standAt(its, 2000);
        placePlayer(hers, 2100);
        walk();
        EXPECT_EQ(walker.point, point);
        EXPECT_EQ(walker.chainCursor, cursor);
    }
    // It comes to the point before it has a new plan, at either end.
    for (const s32 x : {2500, 3300}) {
        // Only 10 from the nearest point. At 2500 it is at its point in each frame while the
        // cursor is already on the last entry, so the clamp alone holds it there.
        standAt(x, 2990);
        placePlayer(x, 2100);
        walk(5);
        EXPECT_LT(walker.chainCursor, std::size(CHAIN));
    }
}

TEST_F(RouteWalkerTest, StaysWhereNoPointLeadsToHer) {
    walker.goal = ROUTE_BY_POINTS;
    // Only points 4 and 2 are left, and she is nearest to point 0, so no pair is found.
    walker.chain = std::span(CHAIN).first(2);
    standAt(3300, 2000);
    placePlayer(100, 2000);
    walk(3);
    EXPECT_LT(walker.chainCursor, 2);
    // From here on nothing is compared: the walks just have to return with empty lists.
    walker.points = {};
    walk();
    walker.chain = {};
    walk();
}

TEST_F(RouteWalkerTest, IsLiftedAndSinksByStepsOnAFloor) {
    WorldCollisionContact floor[] = {{}, {}};
    followFloor(root, floor, 1);
    EXPECT_EQ(root.coord.t[1], 16) << "in the air";
    floor[0] = {.flags = WORLD_COLLISION_CONTACT_USED, .key = WORLD_COLLISION_CONTACT_FACE};
    // The normal points up, so a depth of 20 pushes by -20.
    floor[0].response.direction = {0, -4096, 0, 0};
    for (const auto& [depth, way] : {std::pair{20, -4}, {47, -31}, {48, 0}, {49, -32}, {300, -32}}) {
        floor[0].distance = depth;
        // Set back each time, so that the height is the way of one frame.
        root.coord.t[1] = 0;
        followFloor(root, floor, 1);
        EXPECT_EQ(root.coord.t[1], way) << depth << " deep in the floor";
    }
}
