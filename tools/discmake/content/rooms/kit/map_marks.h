// What lies on the map's rooms: telephones and boxes, her goals, and the doors that she may find shut.
#pragma once

#include "discmake/content/rooms/kit/map_plan.h"
#include "mapui/map_tables.h"

#include <span>

/// Where the map's star is.
struct MapGoal {
    u8 objective; // an Objective, or 0 for who has none
    u8 stage, area;
};
std::span<const MapGoal> mapGoals();

constexpr u8 MAP_MARK_OF_DOOR = MENU_MAP_ICON_OBJECTIVE + 1; // beside the kinds of icons

struct RoomMark {
    u8 kind;
    u16 condition; // the goal, or the flag of a door that was found shut
    PlanPoint at;
};
/// From the room's plan, its code, and the list of goals.
std::vector<RoomMark> roomMarks(const RoomPlan& room);

/// Pixels that a mark's picture takes to each side of its middle.
float mapMarkReach(u8 kind);

struct PageMark {
    u8 stage, area, page;
    RoomMark mark;
    MapPixel at;

    MapBox box() const {
        const float reach = mapMarkReach(mark.kind);
        return {{at.x - reach, at.y - reach}, {at.x + reach, at.y + reach}};
    }
};
/// Of all rooms. Goals of one room share a place: there is one at a time.
const std::vector<PageMark>& mapMarks();
