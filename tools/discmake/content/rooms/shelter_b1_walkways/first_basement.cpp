/*
 * Puts up a rail between two points out of an unseen block of full height, two bars and a row of
 * evenly spaced posts.
 */
#include "discmake/content/rooms/shelter_b1_walkways/first_basement.h"

#include <algorithm>
#include <cmath>

void first_basement::addRail(RoomPlan& room, PlanPoint from, PlanPoint to) {
    constexpr float BAR = 56, POST = 70, HEIGHT = 980, MIDDLE = 480, STEP = 1250;
    const float alongX = std::abs(to.x - from.x), alongZ = std::abs(to.z - from.z);
    const float length = std::max(alongX, alongZ);
    const PlanPoint middle = {(from.x + to.x) / 2, (from.z + to.z) / 2};
    const float width = std::max(alongX, BAR), depth = std::max(alongZ, BAR);
    room.props.push_back(block(middle.x, middle.z, width, depth, HEIGHT, {}, {.isSeen = false}));
    addBox(room, middle, width, depth, HEIGHT - BAR, BAR, YELLOW);
    addBox(room, middle, width, depth, MIDDLE, BAR, STEEL);
    // Rounded up, so that posts are at most 1250 apart: a length of 2580 makes 3 gaps of 860 and 4
    // posts. At least 1, or a rail of no length would divide 0 by 0.
    const float posts = std::max(std::ceil(length / STEP), 1.0f);
    for (float post = 0; post <= posts; post++) {
        const float share = post / posts;
        addBox(room, {from.x + (to.x - from.x) * share, from.z + (to.z - from.z) * share}, POST, POST, 0,
               HEIGHT - BAR, STEEL);
    }
}
