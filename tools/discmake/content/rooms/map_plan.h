// Where the rooms lie on the pages of the map.
#pragma once

#include "discmake/content/rooms/room_plan.h"

struct MapPage {
    u8 stage, number;
    const char* title;
};
/// Those that show a room of ours.
constexpr MapPage MAP_PAGES[] = {{1, 1, "Meridane"},  {1, 2, "Meridane"}, {2, 1, "Saltreach"},
                                 {3, 1, "Saltreach"}, {4, 1, "Mine"},     {4, 4, "Shelter"},
                                 {4, 5, "Shelter"}};

struct MapRoom {
    u8 stage, area, page;
    PlanPoint middle; // of the page, as the room counts
    s16 scale;        // units a pixel
};
/// The hallway lies behind the fountain's east wall, the square before the tower.
constexpr MapRoom MAP_ROOMS[] = {
    {.stage = 1, .area = 8, .page = 1, .middle = {8050, -4150}, .scale = 80},
    {.stage = 1, .area = 7, .page = 1, .middle = {-4050, -1550}, .scale = 80},
    {.stage = 1, .area = 11, .page = 1, .middle = {-12500, 9300}, .scale = 180},
    {.stage = 1, .area = 1, .page = 2, .middle = {2500, 2500}, .scale = 34},
    {.stage = 2, .area = 30, .page = 1, .middle = {135, 0}, .scale = 75},
    {.stage = 2, .area = 32, .page = 1, .middle = {13500, 3000}, .scale = 100},
    {.stage = 3, .area = 30, .page = 1, .middle = {135, 0}, .scale = 75},
    {.stage = 3, .area = 32, .page = 1, .middle = {13500, 3000}, .scale = 100},
    {.stage = 4, .area = 1, .page = 1, .middle = {5930, 3975}, .scale = 65},
    {.stage = 4, .area = 9, .page = 4, .middle = {-155, 1600}, .scale = 100},
    {.stage = 4, .area = 30, .page = 5, .middle = {-2300, 0}, .scale = 65},
    {.stage = 4, .area = 28, .page = 5, .middle = {4900, 0}, .scale = 65},
};

/// A place in pixels from the page's middle; y grows downwards.
struct MapPixel {
    float x, y;
};
constexpr MapPixel mapPixel(const MapRoom& room, PlanPoint at) {
    return {(at.x - room.middle.x) / room.scale, (room.middle.z - at.z) / room.scale};
}
const RoomPlan& mapPlan(const MapRoom& room);
const char* mapAreaName(const MapRoom& room);
