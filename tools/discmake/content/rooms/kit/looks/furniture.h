// Things to put up with one word. A room's plan says after its outline:
//
//     putUp(room, Furniture::BENCH, {.wall = 2, .at = 1800}, "Somebody slept here.");
//     putUp(room, Furniture::TREE, {{3000, 2400}});
//
// They are made of what suits the room's stage (stage_looks.h).
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

enum class Furniture : u8 {
    BENCH,
    SOFA,
    BED, // its head to the wall
    TABLE,
    COUNTER,
    SHELF,
    CABINET,
    LOCKERS,
    CRATES,
    BARRELS,
    PIPES, // with a valve
    MACHINE,
    CONSOLE, // a desk with screens
    TANK,    // of glass, and something in it glows
    PLANT,   // in a pot
    TREE,
    HEDGE,
    BASIN, // of water
    STATUE,
    ROCKS,
    COUNT,
};

/// What a stage's furniture is made of.
struct FurnitureFinishes {
    Finish body = {}, trim = {};
    Finish cloth = {.color = color(96, 46, 40)};
};

struct FurnitureSize {
    float width, depth, height;
};
FurnitureSize furnitureSize(Furniture thing);
/// What she says of it, by chance.
const char* furnitureLine(Furniture thing, u32 chance);

/// A thing stands there with its back to the wall.
struct PlaceAtWall {
    u32 wall;
    float at;
};
/// Its front looks the way of `yaw`.
struct PlaceAnywhere {
    PlanPoint middle;
    s32 yaw = 0;
    bool isInReach = true; // else nothing has to keep her away
};
PlaceAnywhere furniturePlace(const RoomPlan& room, Furniture thing, const PlaceAtWall& place);

/// What she says when she stands before it and looks at it. The caption follows those that the plan has.
void addFurnitureLine(RoomPlan& room, Furniture thing, const PlaceAnywhere& place, const char* text);

/// `text` is such a line, if any.
void putUp(RoomPlan& room, Furniture thing, const PlaceAnywhere& place, const char* text = nullptr);
void putUp(RoomPlan& room, Furniture thing, const PlaceAtWall& place, const char* text = nullptr);
