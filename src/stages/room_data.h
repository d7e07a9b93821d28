// What the tables of a stage name of each room. A stage with a list of rooms includes this for the list:
//
//     #define ROOM(area, name, task, things) ROOM_DATA(name, task);
//     #define NO_ROOM(area)
//     #include "stages/shelter/rooms.def"
//     #undef NO_ROOM
//     #undef ROOM
#pragma once

#include "gameplay/areas/room_records.h"
#include "main/tasks/task_rows.h"

#define ROOM_DATA(name, task)                                                                                \
    /* by room state */                                                                                      \
    extern WorldCollisionRoomResources g##name##RoomCollisionResources[];                                    \
    extern WorldCoordRoomLighting g##name##RoomLightingTable[];                                              \
    extern s16 g##name##ViewCounts[];                                                                        \
    extern u8* g##name##ViewMaps[];                                                                          \
    /* by view */                                                                                            \
    extern ViewCamera g##name##ViewCameras[];                                                                \
    extern SpriteView g##name##SpriteViews[];                                                                \
    /* by warp, surface class and variant */                                                                 \
    extern DirectionWarpEntry g##name##WarpEntries[];                                                        \
    extern WorldCollisionSurfaceProperties* g##name##SurfacePropertiesByClass[];                             \
    extern AreaVariants g##name##AreaVariants;                                                               \
    /* for rooms with things */                                                                              \
    extern AreaObjectPlace g##name##ObjectPlaces[];                                                          \
    extern AreaObjectSpawn g##name##ObjectSpawns[];                                                          \
    ROOM_TASK(task)
#define ROOM_TASK(...) __VA_OPT__(extern TaskRoutine __VA_ARGS__)
