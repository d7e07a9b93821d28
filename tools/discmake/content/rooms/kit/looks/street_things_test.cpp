/*
 * Checks where putUpTelephone lets her stand and how putUpCar lies in the room when turned. Both
 * work in the same empty yard, which is wide enough that the spot before the telephone is on the
 * floor in all four directions.
 */
#include "discmake/content/rooms/kit/looks/street_things.h"

#include "discmake/content/rooms/kit/ground/room_fences.h"

#include <gtest/gtest.h>

namespace {

RoomPlan _yard() {
    return {.stage = 2,
            .area = 1,
            .module = "yard",
            .outline = {{-4000, -4000}, {-4000, 4000}, {4000, 4000}, {4000, -4000}}};
}
Box _around(const RoomPlan& room) {
    Box whole;
    for (const PlanProp& prop : room.props) {
        whole.add(boxAround(prop.solid));
    }
    return whole;
}

TEST(StreetThings, SheTelephonesFromBeforeIt) {
    // North, east, south, west
    constexpr PlanPoint AHEAD[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
    for (const TelephoneOn on : {TelephoneOn::WALL, TelephoneOn::POST, TelephoneOn::DESK}) {
        for (s32 way = 0; way != 4; way++) {
            SCOPED_TRACE(testing::Message() << static_cast<s32>(on) << ", way " << way);
            RoomPlan room = _yard();
            putUpTelephone(room, {.at = {100, 200}, .yaw = way * 1024, .on = on}, 22);
            ASSERT_EQ(room.actions.size(), 1u);
            const PlanAction& use = room.actions[0];
            EXPECT_EQ(use.parameter0, 22);
            EXPECT_EQ(use.facing, (way + 2) % 4 * 1024) << "she looks at it";
            EXPECT_TRUE(isOnFloor(room, use.middle));
            // Measures along the way the telephone looks, so one number serves all four turns. It
            // is 550: 100 of distance and half of the 900 deep square.
            const float ahead = (use.middle.x - 100) * AHEAD[way].x + (use.middle.z - 200) * AHEAD[way].z;
            EXPECT_NEAR(ahead, 550, 1);
        }
    }
}

TEST(StreetThings, ACarStandsAsItIsTurned) {
    RoomPlan lengthwise = _yard(), across = _yard();
    putUpCar(lengthwise, {.at = {0, 0}});
    putUpCar(across, {.at = {0, 0}, .yaw = 1024});
    const Box along = _around(lengthwise), turned = _around(across);
    // The bumpers are centred on the ends and 90 thick, which makes 3700 + 90 = 3790.
    EXPECT_NEAR(along.high.z - along.low.z, 3800, 60);
    EXPECT_NEAR(turned.high.x - turned.low.x, 3800, 60);
    // The wheels are widest: 625 + 340 = 965 on each side, 1930 in all.
    EXPECT_LT(along.high.x - along.low.x, 2000);
}

} // namespace
