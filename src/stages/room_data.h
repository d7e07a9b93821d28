// What the tables of a stage name of each room. A stage with a list of rooms includes this for the list:
//
//     #define ROOM(area, name, task) ROOM_DATA(name, task);
//     #include "stages/shelter/rooms.def"
//     #undef ROOM
#pragma once

#include "gameplay/areas/room_tables.h"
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
#define WEAK_ROOM_DATA(name, task)                                                                           \
    [[gnu::weak]] extern WorldCollisionRoomResources g##name##RoomCollisionResources[];                      \
    [[gnu::weak]] extern WorldCoordRoomLighting g##name##RoomLightingTable[];                                \
    [[gnu::weak]] extern s16 g##name##ViewCounts[];                                                          \
    [[gnu::weak]] extern u8* g##name##ViewMaps[];                                                            \
    [[gnu::weak]] extern ViewCamera g##name##ViewCameras[];                                                  \
    [[gnu::weak]] extern SpriteView g##name##SpriteViews[];                                                  \
    [[gnu::weak]] extern DirectionWarpEntry g##name##WarpEntries[];                                          \
    [[gnu::weak]] extern WorldCollisionSurfaceProperties* g##name##SurfacePropertiesByClass[];               \
    [[gnu::weak]] extern AreaVariant g##name##AreaVariants[];                                                \
    [[gnu::weak]] extern AreaObjectPlace g##name##ObjectPlaces[];                                            \
    [[gnu::weak]] extern AreaObjectSpawn g##name##ObjectSpawns[];                                            \
    [[gnu::weak]] extern TaskRoutine task
