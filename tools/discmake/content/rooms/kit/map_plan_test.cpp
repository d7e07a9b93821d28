/*
 * Checks where rooms, their names and marks lie on the map's pages. One test gives sixteen
 * invented rooms to mapLayOut; the others take the finished rooms of mapRooms. Both kinds end in
 * _expectApart, which wants every box inside the page and clear of other rooms' boxes. The rest
 * compares rooms with their names, with their copies by night and with the marks.
 */
#include "discmake/content/rooms/kit/map_plan.h"

#include "discmake/content/rooms/kit/map_marks.h"
#include "main/memory/stages.h"
#include "mapui/map_tables.h"

#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

namespace {

// Boxes that only touch pass, since meets compares strictly. Each room needs at least one line of
// name for the messages.
void _expectApart(std::span<const MapPiece> pieces) {
    for (const MapPiece& piece : pieces) {
        for (const MapBox& box : mapBoxes(piece.room, piece.size)) {
            const std::string name = piece.room.name.front();
            EXPECT_TRUE(box.low.x >= MAP_CORNER.x && box.high.x <= MAP_OTHER_CORNER.x &&
                        box.low.y >= MAP_CORNER.y && box.high.y <= MAP_OTHER_CORNER.y)
                << name << " is cut off";
            for (const MapPiece& other : pieces) {
                for (const MapBox& taken : mapBoxes(other.room, other.size)) {
                    // Rooms are told apart by address, so both loops must run over the same span.
                    // A room's own outline and name are not held against each other.
                    EXPECT_FALSE(&piece != &other && box.meets(taken))
                        << name << ", " << other.room.name.front();
                }
            }
        }
    }
}

TEST(MapPlan, ManyRoomsFitWithTheirNames) {
    std::vector<MapPiece> pieces;
    // The remainders mix narrow, wide, shallow and deep rooms without chance: room 3 has 9 % 7 = 2
    // and 3 % 5 = 3, so it is 6600 wide and 7800 deep.
    for (size_t i = 0; i != 16; i++) {
        const float wide = 2400 + static_cast<float>(i * i % 7) * 2100,
                    deep = 2100 + static_cast<float>(i % 5) * 1900;
        pieces.push_back({.room = {.stage = 4,
                                   .area = 1,
                                   .page = 1,
                                   .middle = {-7000, 19000},
                                   .name = {"NORTH WALK", "NUMBER " + std::to_string(i)}},
                          .size = {wide, deep}});
        // A chain: the door in the wall at high x leads to the room before. Room 0 has none before
        // it, and the links are told from one side only.
        if (i) {
            pieces[i].doors = {{{-7000 + wide / 2, 19000}, i - 1, {-7000, 19000}}};
        }
    }
    // Stops here on failure, since places from a layout that failed would say nothing.
    ASSERT_TRUE(mapLayOut(pieces));
    _expectApart(pieces);
}

TEST(MapPlan, EachRoomIsOnItsPage) {
    for (const MapPage& page : mapPages()) {
        std::vector<MapPiece> pieces;
        for (const MapRoom& room : mapRooms()) {
            if (room.stage == page.stage && room.page == page.number) {
                pieces.push_back({room, planSize(mapPlan(room))});
            }
        }
        _expectApart(pieces);
    }
    for (const RoomPlan& plan : roomPlans()) {
        const std::string name = mapAreaName(plan.stage, plan.area);
        // Strictly less, which leaves a byte for the closing zero.
        EXPECT_LT(name.size(), sizeof MenuMapAreaName::text) << name;
        // The bool counts as 1 or 0: an area with a name is on the map exactly once, one without a
        // name not at all.
        EXPECT_EQ(std::ranges::count_if(mapRooms(),
                                        [&plan](const MapRoom& room) {
                                            return room.stage == plan.stage && room.area == plan.area;
                                        }),
                  !name.empty())
            << plan.module;
    }
}

TEST(MapPlan, SaltreachIsTheSameByNight) {
    for (const MapRoom& room : mapRooms()) {
        if (room.stage == STAGE_SALTREACH) {
            const MapRoom& byNight = *std::ranges::find_if(mapRooms(), [&room](const MapRoom& other) {
                return other.stage == STAGE_SALTREACH_NIGHT && other.area == room.area;
            });
            EXPECT_TRUE(room.page == byNight.page && room.at.x == byNight.at.x && room.at.y == byNight.at.y)
                << mapAreaName(room.stage, room.area);
        }
    }
}

TEST(MapPlan, MarksLieInTheirRoomsAndCoverNothing) {
    for (const PageMark& mark : mapMarks()) {
        SCOPED_TRACE(mapAreaName(mark.stage, mark.area));
        for (const MapRoom& room : mapRooms()) {
            if (room.stage == mark.stage && room.page == mark.page) {
                // One comparison for both cases: inside its own room, and outside all others of
                // the page. A mark right on a wall has distance 0 and counts as outside.
                EXPECT_EQ(mapDistance(mapOutline(room), mark.at) < 0, room.area == mark.area);
                MapBox name = mapBoxes(room, planSize(mapPlan(room)))[1];
                // Lowers the box's upper edge past the gap under the wall, so that a mark may
                // reach into the gap but not into the letters.
                name.low.y += MAP_NAME_BELOW;
                EXPECT_FALSE(name.meets(mark.box())) << room.name.front();
            }
        }
        for (const PageMark& other : mapMarks()) {
            // Two goals may overlap; a goal and any other mark may not.
            const bool areBothGoals =
                mark.mark.kind == MENU_MAP_ICON_OBJECTIVE && other.mark.kind == MENU_MAP_ICON_OBJECTIVE;
            EXPECT_FALSE(&mark != &other && !areBothGoals && mark.stage == other.stage &&
                         mark.page == other.page && mark.box().meets(other.box()));
        }
    }
}

} // namespace
