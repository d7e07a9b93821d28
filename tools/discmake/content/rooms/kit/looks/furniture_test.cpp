/*
 * Puts up the kinds of furniture one after another against the eastern wall of a bare hall and
 * measures the result. The boxes round the props are joined into one, which has to reach the wall
 * and keep to furnitureSize. Then the action is checked: she stands on the floor in front, faces
 * the thing, and the action's parameter leads to the caption with the given text.
 */
#include "discmake/content/rooms/kit/looks/furniture.h"

#include "discmake/content/rooms/kit/ground/room_fences.h"

#include <gtest/gtest.h>

namespace {

RoomPlan _hall() {
    return {.stage = 4,
            .area = 9,
            .module = "shelter",
            .outline = {{-400, 300}, {-400, 5300}, {6600, 5300}, {6600, 300}}};
}

TEST(Furniture, StandsBeforeItsWallAndWithinItsSize) {
    constexpr float ROUNDED = 20;
    for (u8 number = 0; number != static_cast<u8>(Furniture::COUNT); number++) {
        const Furniture thing = static_cast<Furniture>(number);
        if (thing == Furniture::TREE) {
            continue; // grows beyond the place that it takes
        }
        RoomPlan room = _hall();
        putUp(room, thing, {.wall = 2, .at = 2900}, "Look.");
        const FurnitureSize size = furnitureSize(thing);
        ASSERT_GT(room.props.size(), 1u);
        Box whole;
        for (const PlanProp& prop : room.props) {
            whole.add(boxAround(prop.solid));
        }
        // The third wall is the eastern one.
        EXPECT_NEAR(whole.high.x, 6600, 150) << int{number};
        EXPECT_GE(whole.low.x, 6600 - size.depth - ROUNDED) << int{number};
        EXPECT_LE(whole.high.z - whole.low.z, size.width + 2 * ROUNDED) << int{number};
        // Heights grow towards negative y, so the thing's top is its lowest y.
        EXPECT_NEAR(-whole.low.y, size.height, 100) << int{number};

        ASSERT_EQ(room.actions.size(), 1u);
        EXPECT_TRUE(isOnFloor(room, room.actions[0].middle));
        EXPECT_LT(room.actions[0].middle.x, whole.low.x) << "she stands before it";
        EXPECT_EQ(room.actions[0].facing, 1024);
        EXPECT_EQ(room.captions.at(room.actions[0].parameter0).texts[0].text, "Look.");
    }
}

} // namespace
