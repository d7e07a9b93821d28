// The tables of a stage, by which the engine finds its rooms. Whoever includes this tells the stage, its list
// of rooms and what the engine calls its tables:
//
//     #define STAGE 4
//     #define ROOMS "stages/shelter/rooms.def"
//     #define OF_STAGE(table) gMapShelter##table
//     #define AREA_RECORDS _gAreaMineShelterRecords
//     #include "stages/stage_tables.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/saved_slots.h"
#include "stages/room_data.h"

#define NO_ROOM(area)
#define ROOM(area, name, task, things) ROOM_DATA(name, task);
#include ROOMS
#undef ROOM
#undef NO_ROOM

/// In all tables below an area without a room is an empty row.
#define NO_ROOM(area) {},

namespace {

constexpr TaskDesc _room(s32 area, TaskFunc task) {
    TaskDesc row = taskRow(TASK_PRIORITY_CONTROLLER, task);
    row.data.value = STAGE * 10000 + area * 100;
    return row;
}

// By area - 1
#define ROOM(area, name, task, things) g##name##RoomCollisionResources,
WorldCollisionRoomResources* _gCollisionRooms[] = {
#include ROOMS
};
#undef ROOM
#define ROOM(area, name, task, things) g##name##SpriteViews,
SpriteView* _gSpriteViews[] = {
#include ROOMS
};
#undef ROOM
#define ROOM(area, name, task, things) g##name##ViewCounts,
s16* _gViewCounts[] = {
#include ROOMS
};
#undef ROOM
#define ROOM(area, name, task, things) g##name##ViewCameras,
ViewCamera* _gViewCameras[] = {
#include ROOMS
};
#undef ROOM
#define ROOM(area, name, task, things) g##name##ViewMaps,
u8** _gViewMaps[] = {
#include ROOMS
};
#undef ROOM

} // namespace

#define ROOM(area, name, task, things) g##name##WarpEntries,
DirectionWarpEntry* OF_STAGE(AreaWarpEntries)[] = {
#include ROOMS
};
#undef ROOM
#define ROOM(area, name, task, things) g##name##RoomLightingTable,
WorldCoordRoomLighting* OF_STAGE(RoomLightingTables)[] = {
#include ROOMS
};
#undef ROOM
#define ROOM(area, name, task, things) g##name##SurfacePropertiesByClass,
WorldCollisionSurfaceProperties** OF_STAGE(SurfacePropertiesByArea)[] = {
#include ROOMS
};
#undef ROOM

WorldCollisionStageResources OF_STAGE(WorldCollisionResources) = {_gCollisionRooms};
SpriteAreaTable OF_STAGE(SpriteAreaTable) = {_gSpriteViews};
ViewCountTable OF_STAGE(ViewCountTable) = {_gViewCounts};
ViewCameraTable OF_STAGE(ViewCameraTable) = {_gViewCameras};
ViewIndexTable OF_STAGE(ViewIndexTable) = {_gViewMaps};

#define ROOM(area, name, task, things) _room(area, {task}),
TaskDesc OF_STAGE(RoomTaskDescriptors)[] = {
#include ROOMS
    TASK_ROW_END,
};
#undef ROOM

/// By area: who stands there in each variant, and where the saved game keeps the variant.
#define ROOM(area, name, task, things) {g##name##AreaVariants, areaSavedSlot(STAGE, area)},
AreaRecord AREA_RECORDS[] = {
    {},
#include ROOMS
};
#undef ROOM

/// By area
#define NO_THINGS(name)                                                                                      \
    {}
#define THINGS(name)                                                                                         \
    {                                                                                                        \
        { g##name##ObjectPlaces }                                                                            \
    }
#define THINGS_WITH_MODELS(name)                                                                             \
    { {g##name##ObjectPlaces}, g##name##ObjectSpawns }
#define ROOM(area, name, task, things) things(name),
AreaObjectRoom OF_STAGE(ObjectRooms)[] = {
    {},
#include ROOMS
    {.places = {.endMark = -1}},
};
#undef ROOM
#undef THINGS_WITH_MODELS
#undef THINGS
#undef NO_THINGS
#undef NO_ROOM
