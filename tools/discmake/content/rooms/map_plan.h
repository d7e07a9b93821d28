// Where the rooms lie on the pages of the map.
#pragma once

#include "discmake/content/rooms/room_plan.h"

constexpr u8 MAP_PAGES = 2;

struct MapRoom {
    u8 area, page;
    PlanPoint middle; // of the page, as the room counts
    s16 scale;        // units a pixel
};
/// The hallway lies behind the fountain's east wall, the square before the tower.
constexpr MapRoom MAP_ROOMS[] = {
    {.area = 8, .page = 1, .middle = {8050, -4150}, .scale = 80},
    {.area = 7, .page = 1, .middle = {-4050, -1550}, .scale = 80},
    {.area = 1, .page = 2, .middle = {2500, 2500}, .scale = 34},
};

/// A place in pixels from the page's middle; y grows downwards.
struct MapPixel {
    float x, y;
};
constexpr MapPixel mapPixel(const MapRoom& room, PlanPoint at) {
    return {(at.x - room.middle.x) / room.scale, (room.middle.z - at.z) / room.scale};
}
const RoomPlan& mapPlan(const MapRoom& room);
/// By area.
const char* mapAreaName(u8 area);
