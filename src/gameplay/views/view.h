// The views of a room: a still picture, the camera that saw it, and the sprites in front of the characters.
#pragma once

#include "main/saves/savedata.h"
#include "main/tasks/task_types.h"
#include "vantic/gte_types.h"

struct ViewCamera {
    MATRIX transform;
    u32 screenDistance;
};
static_assert(sizeof(ViewCamera) == 36);

struct SpriteSource {
    u16 tpage, clut;
    s16 w, h;
    s16 x0, y0;
    u16 depth;
    u8 u0, v0;
    u8 r0, g0, b0, codeFlags;
};
static_assert(sizeof(SpriteSource) == 20);

struct SpriteBatch {
    u16 firstSprite, spriteCount;
    u8 hidden; // rooms write it while they are played
    u8 skipCachedPackets;
    u8 reserved[2];
};
static_assert(sizeof(SpriteBatch) == 8);

struct SpriteDrawArea {
    RECT clipRect;
    u16 restoreDepth;
};
static_assert(sizeof(SpriteDrawArea) == 10);

struct SpriteView {
    SpriteSource* sources;
    SpriteBatch* batches;
    SpriteDrawArea* drawAreas;
};

// One-pointer records, as the disc has them; by area - 1, then by room state - 1 or view - 1.
struct SpriteAreaTable {
    SpriteView** areaViews;
};
struct ViewCountTable {
    s16** viewCounts;
};
struct ViewCameraTable {
    ViewCamera** cameras;
};
struct ViewIndexTable {
    u8*** viewMaps;
};

// By stage - 1; the sprites then by sprite variant - 1.
extern SpriteAreaTable* gSpriteAreaTables[5];
extern ViewCountTable* gViewCountTables[5];
extern ViewCameraTable* gViewCameraTables[5];
extern ViewIndexTable* gViewIndexTables[5];
/// View n shows picture n.
extern u8 gViewIdentityMap[];

/// The number of the current view's picture and camera, from 1; 0 for none.
u8 viewGetMappedIndex();
s8 viewFindLogicalIndex(s32 mappedViewIndex);
ViewCamera* viewGetMappedCamera(const GameLocationKey* location);
void viewApplyCamera(const ViewCamera* camera);
void viewApplyCurrentCamera();
s32 viewQueueCamera(const ViewCamera* camera);
void viewQueueCurrentCameraAndPackets();
void viewApplyCameraTask(Task* task);
/// Applies the camera that the task has as its body, seen from the place that its work tells (three words).
void viewApplyCoordTask(Task* task);
/// What lies behind `restoreDepth` shows in `clipRect` only. Null for a view without such an area.
SpriteDrawArea* spriteGetViewDrawAreas();

/// After the creatures and placed things, before the effects.
constexpr u8 VIEW_DRAW_PRIORITY = 0x68;
/// Draws the room's sprites and models in each frame. Spawned with the room; one row.
extern TaskDesc gViewDrawTaskDesc[];
