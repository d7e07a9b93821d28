// Where the doors lead of rooms whose plans don't tell.
#pragma once

#include "main/memory/stages.h"

#include <span>

struct Neighbour {
    u8 area = 0;
    u8 entry = 0; // only where the door there leads elsewhere

    constexpr Neighbour() = default;
    constexpr Neighbour(area::Area room, u8 wayIn = 0) : area(room), entry(wayIn) {}
};

/// By way in, from 1 on, what lies behind its door; area 0 where none leads on. Empty for a room that isn't
/// listed. Of two ways into the same room the first leads to the first one there.
std::span<const Neighbour> roomNeighbours(u8 stage, u8 area);
