// How the promenade looks, and its ground: the second state of the room has walls of its own.
#include "rooms/kit/views.h"
#include "stages/meridane/rooms.h"

namespace {

// --- Floor and walls

WorldCollisionGrid _gMeridanePromenadeRoom1CollisionGrid, _gMeridanePromenadeRoom2CollisionGrid;
WorldCollisionTrigger _gMeridanePromenadeViewBoundaryTriggers[6];
WorldCollisionTrigger _gMeridanePromenadeActionTriggers[6];
CY_COLLISION("meridane_promenade_collision_04E1C", _gMeridanePromenadeRoom1CollisionGrid);
CY_COLLISION("meridane_promenade_collision_05610", _gMeridanePromenadeRoom2CollisionGrid);
ROOM_TABLE("meridane_promenade", _gMeridanePromenadeRoom1CollisionGrid);
ROOM_TABLE("meridane_promenade", _gMeridanePromenadeRoom2CollisionGrid);
ROOM_TABLE("meridane_promenade", _gMeridanePromenadeViewBoundaryTriggers);
ROOM_TABLE("meridane_promenade", _gMeridanePromenadeActionTriggers);

// --- Surfaces

#define SURFACE(number)                                                                                      \
    WorldCollisionFootstepSounds _gMeridanePromenadeSurfaceClass##number##FootstepSounds;                    \
    WorldCollisionSurfaceProperties _gMeridanePromenadeSurfaceClass##number##Properties = {                  \
        .footstepSounds = &_gMeridanePromenadeSurfaceClass##number##FootstepSounds};                         \
    ROOM_TABLE("meridane_promenade", _gMeridanePromenadeSurfaceClass##number##FootstepSounds);               \
    ROOM_TABLE("meridane_promenade", _gMeridanePromenadeSurfaceClass##number##Properties)
SURFACE(1);
SURFACE(2);
SURFACE(3);
SURFACE(4);
SURFACE(7);
#undef SURFACE
WorldCollisionSurfaceProperties _gMeridanePromenadeDefaultSurfaceProperties;
ROOM_TABLE("meridane_promenade", _gMeridanePromenadeDefaultSurfaceProperties);

// --- Lights and views

WorldCoordPointLight _gMeridanePromenadePointLights[25];
WorldCoordRoomLights _gMeridanePromenadeRoomLights = {.pointLights = _gMeridanePromenadePointLights};
ROOM_TABLE("meridane_promenade", _gMeridanePromenadePointLights);
ROOM_TABLE("meridane_promenade", _gMeridanePromenadeRoomLights);

ROOM_NO_SPRITES("meridane_promenade", _gMeridanePromenadeViews1And13);
ROOM_SPRITES("meridane_promenade", _gMeridanePromenadeView2, 74, 11);
ROOM_SPRITES("meridane_promenade", _gMeridanePromenadeView3, 17, 5);
ROOM_SPRITES("meridane_promenade", _gMeridanePromenadeView4, 56, 9);
ROOM_SPRITES("meridane_promenade", _gMeridanePromenadeView5, 83, 9);
ROOM_SPRITES("meridane_promenade", _gMeridanePromenadeView6, 63, 9);
ROOM_SPRITES("meridane_promenade", _gMeridanePromenadeView7, 32, 8);
ROOM_SPRITES("meridane_promenade", _gMeridanePromenadeView8, 46, 9);
ROOM_SPRITES("meridane_promenade", _gMeridanePromenadeView9, 78, 10);
ROOM_NO_SPRITES("meridane_promenade", _gMeridanePromenadeView10);
ROOM_NO_SPRITES("meridane_promenade", _gMeridanePromenadeView11);
ROOM_NO_SPRITES("meridane_promenade", _gMeridanePromenadeView12);

u8 _gMeridanePromenadeRoom2ViewMap[16];
ROOM_TABLE("meridane_promenade", _gMeridanePromenadeRoom2ViewMap);

} // namespace

// --- What the stage's tables name, by room state, view, way in and surface class

WorldCollisionRoomResources gMeridanePromenadeRoomCollisionResources[2] = {
    {&_gMeridanePromenadeRoom1CollisionGrid, _gMeridanePromenadeViewBoundaryTriggers,
     _gMeridanePromenadeActionTriggers, nullptr},
    {&_gMeridanePromenadeRoom2CollisionGrid, _gMeridanePromenadeViewBoundaryTriggers,
     _gMeridanePromenadeActionTriggers, nullptr},
};
WorldCoordRoomLighting gMeridanePromenadeRoomLightingTable[2] = {{.lights = &_gMeridanePromenadeRoomLights},
                                                                 {.lights = &_gMeridanePromenadeRoomLights}};
s16 gMeridanePromenadeViewCounts[2];
u8* gMeridanePromenadeViewMaps[2] = {gViewIdentityMap, _gMeridanePromenadeRoom2ViewMap};
ViewCamera gMeridanePromenadeViewCameras[13];
SpriteView gMeridanePromenadeSpriteViews[13] = {
    NO_SPRITES_OF(_gMeridanePromenadeViews1And13), SPRITES_OF(_gMeridanePromenadeView2),
    SPRITES_OF(_gMeridanePromenadeView3),          SPRITES_OF(_gMeridanePromenadeView4),
    SPRITES_OF(_gMeridanePromenadeView5),          SPRITES_OF(_gMeridanePromenadeView6),
    SPRITES_OF(_gMeridanePromenadeView7),          SPRITES_OF(_gMeridanePromenadeView8),
    SPRITES_OF(_gMeridanePromenadeView9),          NO_SPRITES_OF(_gMeridanePromenadeView10),
    NO_SPRITES_OF(_gMeridanePromenadeView11),      NO_SPRITES_OF(_gMeridanePromenadeView12),
    NO_SPRITES_OF(_gMeridanePromenadeViews1And13),
};
DirectionWarpEntry gMeridanePromenadeWarpEntries[5];
WorldCollisionSurfaceProperties* gMeridanePromenadeSurfacePropertiesByClass[8] = {
    &_gMeridanePromenadeDefaultSurfaceProperties, &_gMeridanePromenadeSurfaceClass1Properties,
    &_gMeridanePromenadeSurfaceClass2Properties,  &_gMeridanePromenadeSurfaceClass3Properties,
    &_gMeridanePromenadeSurfaceClass4Properties,  &_gMeridanePromenadeDefaultSurfaceProperties,
    &_gMeridanePromenadeDefaultSurfaceProperties, &_gMeridanePromenadeSurfaceClass7Properties,
};
ROOM_TABLE("meridane_promenade", gMeridanePromenadeRoomCollisionResources);
ROOM_TABLE("meridane_promenade", gMeridanePromenadeRoomLightingTable);
ROOM_TABLE("meridane_promenade", gMeridanePromenadeViewCounts);
ROOM_TABLE("meridane_promenade", gMeridanePromenadeViewMaps);
ROOM_TABLE("meridane_promenade", gMeridanePromenadeViewCameras);
ROOM_TABLE("meridane_promenade", gMeridanePromenadeSpriteViews);
ROOM_TABLE("meridane_promenade", gMeridanePromenadeWarpEntries);
ROOM_TABLE("meridane_promenade", gMeridanePromenadeSurfacePropertiesByClass);
