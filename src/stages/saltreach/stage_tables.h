// The tables of Saltreach, which is a stage by day and one by night. Whoever includes this tells which:
//
//     #define STAGE 2
//     #define OF_STAGE(table) gMapSaltreach##table
//     #define AREA_RECORDS _gAreaSaltreachRecords
//     #define SALTREACH_ROOM(area, name, day, night) ROOM(area, Saltreach##name, day)
//
// By these tables the engine finds the rooms. Those of missing rooms read null.
#include "gameplay/areas/area.h"
#include "stages/room_data.h"

#define ROOM(area, name, task) WEAK_ROOM_DATA(name, task);
#include "stages/saltreach/rooms.def"
#undef ROOM

namespace {

constexpr s32 AREAS = 38;

constexpr TaskDesc _room(s32 area, TaskFunc task) {
    TaskDesc row = taskRow(TASK_PRIORITY_CONTROLLER, task);
    row.data.value = STAGE * 10000 + area * 100;
    return row;
}

// By area - 1
#define ROOM(area, name, task) g##name##RoomCollisionResources,
WorldCollisionRoomResources* _gCollisionRooms[AREAS] = {
#include "stages/saltreach/rooms.def"
};
#undef ROOM
#define ROOM(area, name, task) g##name##SpriteViews,
SpriteView* _gSpriteViews[AREAS] = {
#include "stages/saltreach/rooms.def"
};
#undef ROOM
#define ROOM(area, name, task) g##name##ViewCounts,
s16* _gViewCounts[AREAS] = {
#include "stages/saltreach/rooms.def"
};
#undef ROOM
#define ROOM(area, name, task) g##name##ViewCameras,
ViewCamera* _gViewCameras[AREAS] = {
#include "stages/saltreach/rooms.def"
};
#undef ROOM
#define ROOM(area, name, task) g##name##ViewMaps,
u8** _gViewMaps[AREAS] = {
#include "stages/saltreach/rooms.def"
};
#undef ROOM

} // namespace

#define ROOM(area, name, task) g##name##WarpEntries,
DirectionWarpEntry* OF_STAGE(AreaWarpEntries)[AREAS] = {
#include "stages/saltreach/rooms.def"
};
#undef ROOM
#define ROOM(area, name, task) g##name##RoomLightingTable,
WorldCoordRoomLighting* OF_STAGE(RoomLightingTables)[AREAS] = {
#include "stages/saltreach/rooms.def"
};
#undef ROOM
#define ROOM(area, name, task) g##name##SurfacePropertiesByClass,
WorldCollisionSurfaceProperties** OF_STAGE(SurfacePropertiesByArea)[AREAS] = {
#include "stages/saltreach/rooms.def"
};
#undef ROOM

WorldCollisionStageResources OF_STAGE(WorldCollisionResources) = {_gCollisionRooms};
SpriteAreaTable OF_STAGE(SpriteAreaTable) = {_gSpriteViews};
ViewCountTable OF_STAGE(ViewCountTable) = {_gViewCounts};
ViewCameraTable OF_STAGE(ViewCameraTable) = {_gViewCameras};
ViewIndexTable OF_STAGE(ViewIndexTable) = {_gViewMaps};

#define ROOM(area, name, task) _room(area, task),
TaskDesc OF_STAGE(RoomTaskDescriptors)[] = {
#include "stages/saltreach/rooms.def"
    TASK_ROW_END,
};
#undef ROOM

/// By area: who stands there in each variant, and where the saved game keeps the variant.
#define ROOM(area, name, task) {g##name##AreaVariants, areaSavedSlot(STAGE, area)},
AreaRecord AREA_RECORDS[AREAS + 1] = {
    {},
#include "stages/saltreach/rooms.def"
};
#undef ROOM
