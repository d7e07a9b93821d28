// Colour tables that a room's code uploads by itself, in the middle of a scene. They lie beside its captions.
#pragma once

#include "discmake/chunks.h"

struct RoomResource {
    u8 stage, area;
    u8 number; // by which the code names it
    /// A paletteChunk().
    Chunk (*make)();
};

/// Registers one by a static object.
struct RoomResourceContent {
    explicit RoomResourceContent(const RoomResource& resource);
};

/// Those of a room join the ones that it has.
void addRoomResources(std::vector<BundleResource>& resources, u8 stage, u8 area);
