// What the engine's tables hold for each area of a stage: its ways in and the triggers of its rooms.
#pragma once

#include "vantic/gte_types.h"

struct GfxCoord;
struct WorldCollisionGrid;
struct WorldCollisionOccluder;

struct ActorSpawnTransform {
    s32 yaw; // 4096 to the turn, in the low half
    s32 x, y, z;
};

/// A door or exit: where somebody stands who comes in by it.
struct DirectionWarpEntry {
    ActorSpawnTransform player;
    u8 reserved_10[4];
    ActorSpawnTransform companion;
    u8 reserved_24[4];
    s32 arrivalSound, departureSound, blockedSound; // 0 is none
    u8 initialView;
    u8 flags;
    u16 mapFlagId;
};
static_assert(sizeof(DirectionWarpEntry) == 56);

constexpr u8 WORLD_COLLISION_TRIGGER_LAST = 0x80; // of an array
constexpr u8 WORLD_COLLISION_ACTION_WARP = 0;     // the low byte of `control`

struct WorldCollisionTrigger {
    WorldCollisionTrigger* next;
    WorldCollisionTrigger** prevLink;
    GfxCoord* coord;
    SVECTOR origin;
    SVECTOR vertices[4];
    SVECTOR normal;
    SVECTOR facingNormal;
    u16 radius;
    u16 control;
    u8 parameter0; // a warp's destination area
    u8 parameter1; // a warp's entries: the one here in the high half, the destination's in the low half
    u8 flags;
    s8 hit;
};
static_assert(sizeof(WorldCollisionTrigger) == 88);
constexpr bool isListLast(const WorldCollisionTrigger& trigger) {
    return trigger.flags & WORLD_COLLISION_TRIGGER_LAST;
}

/// One for each room state of an area. Any of them may be null.
struct WorldCollisionRoomResources {
    WorldCollisionGrid* grid;
    WorldCollisionTrigger* viewBoundaryTriggers;
    WorldCollisionTrigger* actionTriggers;
    WorldCollisionOccluder* occluders;
};
static_assert(sizeof(WorldCollisionRoomResources) == 32);

struct WorldCollisionStageResources {
    WorldCollisionRoomResources** areaRooms; // by area - 1
};

// By stage - 1; the first one then by area - 1.
extern DirectionWarpEntry** gDirectionAreaWarpEntriesByStage[5];
extern WorldCollisionStageResources* gWorldCollisionStageResources[5];
