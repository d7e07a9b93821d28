// Where the rooms lie on the pages of the map. All of it comes by itself: rooms lie side by side where a door
// leads from one to the other, as large as there is room for them with their names.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

#include <array>
#include <span>

struct MapPage {
    u8 stage, number;
    const char* title;
};
/// All pages, also those without a room of ours: a flag may open them.
std::span<const MapPage> mapPages();

/// A place in pixels from the page's middle; y grows downwards.
struct MapPixel {
    float x, y;
};
/// The corners of a page without its title.
constexpr MapPixel MAP_CORNER = {-124, -80}, MAP_OTHER_CORNER = {124, 100};

constexpr float MAP_NAME_BELOW = 4, MAP_NAME_LINE = 7; // from the room's wall, and from line to line

struct MapBox {
    MapPixel low, high;

    bool meets(const MapBox& other) const {
        return low.x < other.high.x && other.low.x < high.x && low.y < other.high.y && other.low.y < high.y;
    }
};

struct MapRoom {
    u8 stage, area, page;
    PlanPoint middle;              // of the room
    s16 scale = 1;                 // its units a pixel
    MapPixel at = {};              // where the middle lies
    std::vector<std::string> name; // in lines, below it
    float nameWidth = 0;           // of the longest

    MapPixel pixel(PlanPoint place) const {
        return {at.x + (place.x - middle.x) / scale, at.y + (middle.z - place.z) / scale};
    }
};
const std::vector<MapRoom>& mapRooms();
const RoomPlan& mapPlan(const MapRoom& room);
/// Round the room, on its page.
std::vector<MapPixel> mapOutline(const MapRoom& room);
/// From an outline, in pixels; below 0 inside.
float mapDistance(std::span<const MapPixel> outline, MapPixel at);

/// Of the box round a plan's outline
PlanPoint planMiddle(const RoomPlan& room);
PlanPoint planSize(const RoomPlan& room);
/// Around the room, and around its name.
std::array<MapBox, 2> mapBoxes(const MapRoom& room, PlanPoint size);

const char* mapAreaName(u8 stage, u8 area);

// --- For any rooms

/// A way to another one.
struct MapDoor {
    PlanPoint at;
    size_t to;
    PlanPoint there; // in that room
};
struct MapPiece {
    MapRoom room;
    PlanPoint size;     // in its units
    float smallest = 0; // pixels that its longer side takes, for the marks in it
    std::vector<MapDoor> doors = {};
};
/// Gives each of a page's rooms its place and its scale. False when they are too many.
bool mapLayOut(std::span<MapPiece> rooms);
