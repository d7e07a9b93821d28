// What the rooms of a stage have in common: finishes, doors, light, sky, and the furniture that suits them.
#pragma once

#include "discmake/content/rooms/kit/looks/furniture.h"

#include <span>

/// What hangs on long walls.
struct Hanging {
    Finish finish = {};
    float above = 0, width = 0, height = 0;
    float frame = 60, depth = 55;
};

/// What lies on the floor.
struct FloorCover {
    Finish finish;
    float width, depth;
};

struct Look {
    Finish floor, walls, ceiling;
    FurnitureFinishes furniture = {};
    std::span<const Hanging> hangings = {}; // in turn
    float wainscot = 0;
    Finish wainscotFinish = {};
    Finish doorLeaf = {}, doorFrame = {};
    /// The lamps' colours; every third one has the other.
    u32 light = color(255, 232, 196), otherLight = color(255, 214, 150);
    Light ambient = {0.03f, 0.034f, 0.05f};
    std::span<const FloorCover> onFloor = {};
    std::span<const Furniture> atWalls = {}, inMiddle = {};
    std::span<const Furniture> beyond = {}; // its parapets
    WorldCollisionFootstepSounds steps = STEPS_ON_STONE;
    bool isOutside = false;
    Sky sky = Sky::NONE;
};

/// Chooses by the words in the room's name.
const Look& lookOf(const RoomPlan& room);
