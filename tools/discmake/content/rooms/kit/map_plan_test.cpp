#include "discmake/content/rooms/kit/map_plan.h"

#include "mapui/map_tables.h"

#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

namespace {

void _expectApart(std::span<const MapPiece> pieces) {
    for (const MapPiece& piece : pieces) {
        for (const MapBox& box : mapBoxes(piece.room, piece.size)) {
            const std::string name = piece.room.name.front();
            EXPECT_TRUE(box.low.x >= MAP_CORNER.x && box.high.x <= MAP_OTHER_CORNER.x &&
                        box.low.y >= MAP_CORNER.y && box.high.y <= MAP_OTHER_CORNER.y)
                << name << " is cut off";
            for (const MapPiece& other : pieces) {
                for (const MapBox& taken : mapBoxes(other.room, other.size)) {
                    EXPECT_FALSE(&piece != &other && box.meets(taken))
                        << name << ", " << other.room.name.front();
                }
            }
        }
    }
}

TEST(MapPlan, ManyRoomsFitWithTheirNames) {
    std::vector<MapPiece> pieces;
    for (size_t i = 0; i != 16; i++) {
        const float wide = 2400 + static_cast<float>(i * i % 7) * 2100,
                    deep = 2100 + static_cast<float>(i % 5) * 1900;
        pieces.push_back({.room = {.stage = 4,
                                   .area = 1,
                                   .page = 1,
                                   .middle = {-7000, 19000},
                                   .name = {"NORTH WALK", "NUMBER " + std::to_string(i)}},
                          .size = {wide, deep}});
        if (i) {
            pieces[i].doors = {{{-7000 + wide / 2, 19000}, i - 1, {-7000, 19000}}};
        }
    }
    ASSERT_TRUE(mapLayOut(pieces));
    _expectApart(pieces);
}

TEST(MapPlan, EachRoomIsOnItsPage) {
    for (const MapPage& page : mapPages()) {
        std::vector<MapPiece> pieces;
        for (const MapRoom& room : mapRooms()) {
            if (room.stage == page.stage && room.page == page.number) {
                PlanPoint size = {};
                for (const PlanPoint corner : mapPlan(room).outline) {
                    size = {std::max(size.x, 2 * std::abs(corner.x - room.middle.x)),
                            std::max(size.z, 2 * std::abs(corner.z - room.middle.z))};
                }
                pieces.push_back({room, size});
            }
        }
        _expectApart(pieces);
    }
    for (const RoomPlan& plan : roomPlans()) {
        const std::string name = mapAreaName(plan.stage, plan.area);
        EXPECT_LT(name.size(), sizeof MenuMapAreaName::text) << name;
        EXPECT_EQ(std::ranges::count_if(mapRooms(),
                                        [&plan](const MapRoom& room) {
                                            return room.stage == plan.stage && room.area == plan.area;
                                        }),
                  !name.empty())
            << plan.module;
    }
}

} // namespace
