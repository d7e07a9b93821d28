// The square with the telephone, where the heroine arrives. It has no task: the engine's default answers open
// all its doors.
#include "rooms/kit/views.h"
#include "stages/meridane/rooms.h"

// A character whose module may be missing.
[[gnu::weak]] extern TaskDesc gSquareGrinningStrangerTaskDesc;

namespace {

WorldCollisionGrid _gMeridaneSquareCollisionGrid;
WorldCollisionTrigger _gMeridaneSquareViewBoundaryTriggers[16];
WorldCollisionTrigger _gMeridaneSquareActionTriggers[26];
CY_COLLISION("meridane_square_collision_07BDC", _gMeridaneSquareCollisionGrid);
ROOM_TABLE("meridane_square", _gMeridaneSquareCollisionGrid);
ROOM_TABLE("meridane_square", _gMeridaneSquareViewBoundaryTriggers);
ROOM_TABLE("meridane_square", _gMeridaneSquareActionTriggers);

WorldCollisionFootstepSounds _gMeridaneSquareFootstepSounds;
WorldCollisionSurfaceProperties _gMeridaneSquareDefaultSurfaceProperties;
WorldCollisionSurfaceProperties _gMeridaneSquareClass4SurfaceProperties = {
    .footstepSounds = &_gMeridaneSquareFootstepSounds};
ROOM_TABLE("meridane_square", _gMeridaneSquareFootstepSounds);
ROOM_TABLE("meridane_square", _gMeridaneSquareDefaultSurfaceProperties);
ROOM_TABLE("meridane_square", _gMeridaneSquareClass4SurfaceProperties);

WorldCoordPointLight _gMeridaneSquarePointLights[16];
WorldCoordRoomLights _gMeridaneSquareRoomLights = {.pointLights = _gMeridaneSquarePointLights};
WorldCoordRoomAmbientEntry _gMeridaneSquareAmbientTable[16];
ROOM_TABLE("meridane_square", _gMeridaneSquarePointLights);
ROOM_TABLE("meridane_square", _gMeridaneSquareRoomLights);
ROOM_TABLE("meridane_square", _gMeridaneSquareAmbientTable);

ROOM_NO_SPRITES("meridane_square", _gMeridaneSquareView1);
ROOM_NO_SPRITES("meridane_square", _gMeridaneSquareView2);
ROOM_SPRITES("meridane_square", _gMeridaneSquareView3, 73, 11);
ROOM_SPRITES("meridane_square", _gMeridaneSquareView4, 41, 5);
ROOM_SPRITES("meridane_square", _gMeridaneSquareView5, 31, 5);
ROOM_SPRITES("meridane_square", _gMeridaneSquareView6, 91, 12);
ROOM_SPRITES("meridane_square", _gMeridaneSquareView7, 94, 18);
ROOM_SPRITES("meridane_square", _gMeridaneSquareView8, 53, 13);
ROOM_NO_SPRITES("meridane_square", _gMeridaneSquareView9);
ROOM_NO_SPRITES("meridane_square", _gMeridaneSquareView10);
ROOM_NO_SPRITES("meridane_square", _gMeridaneSquareView11);
ROOM_NO_SPRITES("meridane_square", _gMeridaneSquareView12);
ROOM_NO_SPRITES("meridane_square", _gMeridaneSquareView13);
ROOM_NO_SPRITES("meridane_square", _gMeridaneSquareView14);
ROOM_NO_SPRITES("meridane_square", _gMeridaneSquareView15);

AreaResource _gMeridaneSquareVariant1Resources[2] = {{.taskTable = &gSquareGrinningStrangerTaskDesc}};
ROOM_TABLE("meridane_square", _gMeridaneSquareVariant1Resources);

} // namespace

// --- By which the stage finds the room

WorldCollisionRoomResources gMeridaneSquareRoomCollisionResources[1] = {{
    .grid = &_gMeridaneSquareCollisionGrid,
    .viewBoundaryTriggers = _gMeridaneSquareViewBoundaryTriggers,
    .actionTriggers = _gMeridaneSquareActionTriggers,
}};
WorldCollisionSurfaceProperties* gMeridaneSquareSurfacePropertiesByClass[8] = {
    &_gMeridaneSquareDefaultSurfaceProperties, &_gMeridaneSquareDefaultSurfaceProperties,
    &_gMeridaneSquareDefaultSurfaceProperties, &_gMeridaneSquareDefaultSurfaceProperties,
    &_gMeridaneSquareClass4SurfaceProperties,  &_gMeridaneSquareDefaultSurfaceProperties,
    &_gMeridaneSquareDefaultSurfaceProperties, &_gMeridaneSquareDefaultSurfaceProperties,
};
DirectionWarpEntry gMeridaneSquareWarpEntries[7];
ROOM_TABLE("meridane_square", gMeridaneSquareRoomCollisionResources);
ROOM_TABLE("meridane_square", gMeridaneSquareSurfacePropertiesByClass);
ROOM_TABLE("meridane_square", gMeridaneSquareWarpEntries);

s16 gMeridaneSquareViewCounts[1];
u8* gMeridaneSquareViewMaps[1] = {gViewIdentityMap};
ViewCamera gMeridaneSquareViewCameras[15];
WorldCoordRoomLighting gMeridaneSquareRoomLightingTable[1] = {
    {&_gMeridaneSquareRoomLights, _gMeridaneSquareAmbientTable}};
SpriteView gMeridaneSquareSpriteViews[15] = {
    NO_SPRITES_OF(_gMeridaneSquareView1),  NO_SPRITES_OF(_gMeridaneSquareView2),
    SPRITES_OF(_gMeridaneSquareView3),     SPRITES_OF(_gMeridaneSquareView4),
    SPRITES_OF(_gMeridaneSquareView5),     SPRITES_OF(_gMeridaneSquareView6),
    SPRITES_OF(_gMeridaneSquareView7),     SPRITES_OF(_gMeridaneSquareView8),
    NO_SPRITES_OF(_gMeridaneSquareView9),  NO_SPRITES_OF(_gMeridaneSquareView10),
    NO_SPRITES_OF(_gMeridaneSquareView11), NO_SPRITES_OF(_gMeridaneSquareView12),
    NO_SPRITES_OF(_gMeridaneSquareView13), NO_SPRITES_OF(_gMeridaneSquareView14),
    NO_SPRITES_OF(_gMeridaneSquareView15),
};
ROOM_TABLE("meridane_square", gMeridaneSquareViewCounts);
ROOM_TABLE("meridane_square", gMeridaneSquareViewMaps);
ROOM_TABLE("meridane_square", gMeridaneSquareViewCameras);
ROOM_TABLE("meridane_square", gMeridaneSquareRoomLightingTable);
ROOM_TABLE("meridane_square", gMeridaneSquareSpriteViews);

AreaVariant gMeridaneSquareAreaVariants[3] = {
    {},
    {gMeridaneStageSquareVariant1Placements, _gMeridaneSquareVariant1Resources},
};
ROOM_TABLE("meridane_square", gMeridaneSquareAreaVariants);
