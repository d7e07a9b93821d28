// By these tables the engine finds the rooms of mine and shelter. Those of missing rooms read null.
#include "gameplay/areas/area.h"
#include "stages/room_data.h"

#define ROOM(area, name, task) WEAK_ROOM_DATA(name, task);
#include "stages/shelter/rooms.def"
#undef ROOM

namespace {

constexpr s32 AREAS = 49;
constexpr u32 STAGE = 4;

constexpr TaskDesc _room(s32 area, TaskFunc task) {
    TaskDesc row = taskRow(TASK_PRIORITY_CONTROLLER, task);
    row.data.value = static_cast<s32>(STAGE) * 10000 + area * 100;
    return row;
}

// By area - 1
#define ROOM(area, name, task) g##name##RoomCollisionResources,
WorldCollisionRoomResources* _gMapShelterCollisionRooms[] = {
#include "stages/shelter/rooms.def"
};
#undef ROOM
#define ROOM(area, name, task) g##name##SpriteViews,
SpriteView* _gMapShelterSpriteViews[] = {
#include "stages/shelter/rooms.def"
};
#undef ROOM
#define ROOM(area, name, task) g##name##ViewCounts,
s16* _gMapShelterViewCounts[] = {
#include "stages/shelter/rooms.def"
};
#undef ROOM
#define ROOM(area, name, task) g##name##ViewCameras,
ViewCamera* _gMapShelterViewCameras[] = {
#include "stages/shelter/rooms.def"
};
#undef ROOM
#define ROOM(area, name, task) g##name##ViewMaps,
u8** _gMapShelterViewMaps[] = {
#include "stages/shelter/rooms.def"
};
#undef ROOM

} // namespace

#define ROOM(area, name, task) g##name##WarpEntries,
DirectionWarpEntry* gMapShelterAreaWarpEntries[AREAS] = {
#include "stages/shelter/rooms.def"
};
#undef ROOM
#define ROOM(area, name, task) g##name##RoomLightingTable,
WorldCoordRoomLighting* gMapShelterRoomLightingTables[AREAS] = {
#include "stages/shelter/rooms.def"
};
#undef ROOM
#define ROOM(area, name, task) g##name##SurfacePropertiesByClass,
WorldCollisionSurfaceProperties** gMapShelterSurfacePropertiesByArea[AREAS] = {
#include "stages/shelter/rooms.def"
};
#undef ROOM

WorldCollisionStageResources gMapShelterWorldCollisionResources = {_gMapShelterCollisionRooms};
SpriteAreaTable gMapShelterSpriteAreaTable = {_gMapShelterSpriteViews};
ViewCountTable gMapShelterViewCountTable = {_gMapShelterViewCounts};
ViewCameraTable gMapShelterViewCameraTable = {_gMapShelterViewCameras};
ViewIndexTable gMapShelterViewIndexTable = {_gMapShelterViewMaps};

#define ROOM(area, name, task) _room(area, task),
TaskDesc gMapShelterRoomTaskDescriptors[] = {
#include "stages/shelter/rooms.def"
    TASK_ROW_END,
};
#undef ROOM

/// By area: who stands there in each variant, and where the saved game keeps the variant.
#define ROOM(area, name, task) {g##name##AreaVariants, areaSavedSlot(STAGE, area)},
AreaRecord _gAreaMineShelterRecords[AREAS + 1] = {
    {},
#include "stages/shelter/rooms.def"
};
#undef ROOM
