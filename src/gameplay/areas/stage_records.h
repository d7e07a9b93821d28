// One checked look-up for each of the stages' tables. Some areas have no room, and data of the disc may be
// missing: what isn't there is null or 0.
#pragma once

#include "main/saves/savedata.h"
#include "vantic/types.h"

struct AreaObjectRoom;
struct AreaRecord;
struct DirectionWarpEntry;
struct SpriteView;
struct ViewCamera;
struct WorldCollisionRoomResources;
struct WorldCoordRoomLighting;

AreaRecord* stageAreaRecord(u32 stage, u32 area);
AreaObjectRoom* stageObjectRoom(u32 stage, u32 area);
DirectionWarpEntry* stageWarpEntry(const GameLocationKey& location, u32 warp);

// By area and room state
WorldCollisionRoomResources* stageRoomCollision(const GameLocationKey& location);
WorldCoordRoomLighting* stageRoomLighting(const GameLocationKey& location);
s32 stageViewCount(const GameLocationKey& location);

/// The number of the picture and the camera that a view shows, from 1; 0 for none. In a room without a map
/// view n shows picture n.
u8 stageMappedView(const GameLocationKey& location, u32 view);
ViewCamera* stageViewCamera(const GameLocationKey& location, u32 mappedView);
/// The sprites that stand in front of the characters; `spriteVariant` is the session's.
SpriteView* stageSpriteView(const GameLocationKey& location, u32 view, u32 spriteVariant);
