// What the tables of a stage name of each room. A stage with a list of rooms includes this for the list:
//
//     #define ROOM(area, name, task) ROOM_DATA(name, task);
//     #include "stages/shelter/rooms.def"
//     #undef ROOM
#pragma once

#include "gameplay/areas/room_tables.h"
#include "main/tasks/awaited.h"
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
    extern AreaVariant g##name##AreaVariants[];                                                              \
    /* things; many rooms have none */                                                                       \
    extern AreaObjectPlace g##name##ObjectPlaces[];                                                          \
    extern AreaObjectSpawn g##name##ObjectSpawns[];                                                          \
    extern TaskRoutine task

/// For the stage's tables alone: what is missing reads null.
#define AWAITED_ROOM_DATA(name, task)                                                                        \
    AWAITED(g##name##RoomCollisionResources);                                                                \
    AWAITED(g##name##RoomLightingTable);                                                                     \
    AWAITED(g##name##ViewCounts);                                                                            \
    AWAITED(g##name##ViewMaps);                                                                              \
    AWAITED(g##name##ViewCameras);                                                                           \
    AWAITED(g##name##SpriteViews);                                                                           \
    AWAITED(g##name##WarpEntries);                                                                           \
    AWAITED(g##name##SurfacePropertiesByClass);                                                              \
    AWAITED(g##name##AreaVariants);                                                                          \
    AWAITED(g##name##ObjectPlaces);                                                                          \
    AWAITED(g##name##ObjectSpawns);                                                                          \
    AWAITED(task)
