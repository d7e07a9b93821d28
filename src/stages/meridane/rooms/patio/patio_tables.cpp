// The patio's tables: its ground, views and lights, the ways in, and who stands there.
#include "actors/actors.h"
#include "enemies/stranger/lesser/lesser_stranger.h"
#include "rooms/kit/views.h"
#include "stages/meridane/rooms.h"

// Strangers whose modules may be missing
[[gnu::weak]] extern TaskDesc gPatioLeapingStrangersTaskDesc, gActor401000StrangerTaskDesc;

#define ROOM_NAME MeridanePatio
#define ROOM_MODULE "meridane_patio"
#define ROOM_STATES(same) same, same, same
#define ROOM_POINT_LIGHTS 24
#include "rooms/kit/room_tables.h"

namespace {

// --- Its ground. In its first state other things happen there than later.

WorldCollisionGrid _gMeridanePatioCollisionGrid;
WorldCollisionTrigger _gMeridanePatioViewBoundaryTriggers[14];
WorldCollisionTrigger _gMeridanePatioRoom1ActionTriggers[12], _gMeridanePatioRooms2And3ActionTriggers[12];
WorldCollisionOccluder _gMeridanePatioOccluders[2];
CY_COLLISION("meridane_patio_collision_06838", _gMeridanePatioCollisionGrid);
ROOM_TABLE("meridane_patio", _gMeridanePatioCollisionGrid);
ROOM_TABLE("meridane_patio", _gMeridanePatioViewBoundaryTriggers);
ROOM_TABLE("meridane_patio", _gMeridanePatioRoom1ActionTriggers);
ROOM_TABLE("meridane_patio", _gMeridanePatioRooms2And3ActionTriggers);
ROOM_TABLE("meridane_patio", _gMeridanePatioOccluders);

ROOM_TABLE_OF("meridane_patio", WorldCollisionFootstepSounds, _gMeridanePatioClass4FootstepSounds);
ROOM_TABLE_OF("meridane_patio", WorldCollisionSurfaceProperties, _gMeridanePatioDefaultSurfaceProperties);
ROOM_TABLE_OF("meridane_patio", WorldCollisionSurfaceProperties, _gMeridanePatioClass1SurfaceProperties);
ROOM_TABLE_OF("meridane_patio", WorldCollisionSurfaceProperties, _gMeridanePatioClass2SurfaceProperties);
ROOM_TABLE_OF("meridane_patio", WorldCollisionSurfaceProperties, _gMeridanePatioClass3SurfaceProperties);
WorldCollisionSurfaceProperties _gMeridanePatioClass4SurfaceProperties = {
    .footstepSounds = &_gMeridanePatioClass4FootstepSounds};
ROOM_TABLE("meridane_patio", _gMeridanePatioClass4SurfaceProperties);

// --- Its views

ROOM_NO_SPRITES("meridane_patio", _gMeridanePatioView1);
ROOM_SPRITES("meridane_patio", _gMeridanePatioView2, 27, 7);
ROOM_SPRITES("meridane_patio", _gMeridanePatioView3, 45, 15);
ROOM_SPRITES("meridane_patio", _gMeridanePatioView4, 15, 5);
ROOM_NO_SPRITES("meridane_patio", _gMeridanePatioView5);
ROOM_SPRITES("meridane_patio", _gMeridanePatioView6, 13, 4);
ROOM_SPRITES("meridane_patio", _gMeridanePatioView7, 21, 5);
ROOM_SPRITES("meridane_patio", _gMeridanePatioView8, 56, 20);
ROOM_SPRITES("meridane_patio", _gMeridanePatioView9, 47, 15);
ROOM_NO_SPRITES("meridane_patio", _gMeridanePatioView10);
ROOM_NO_SPRITES("meridane_patio", _gMeridanePatioView11);
ROOM_NO_SPRITES("meridane_patio", _gMeridanePatioView12);
ROOM_NO_SPRITES("meridane_patio", _gMeridanePatioView14);
ROOM_NO_SPRITES("meridane_patio", _gMeridanePatioView15);
ROOM_NO_SPRITES("meridane_patio", _gMeridanePatioView16);
ROOM_SPRITES("meridane_patio", _gMeridanePatioView18, 20, 3);
ROOM_SPRITES("meridane_patio", _gMeridanePatioView19, 30, 3);
SpriteBatch _gMeridanePatioUnusedBackgroundSpriteBatches1[2],
    _gMeridanePatioUnusedBackgroundSpriteBatches2[2];
ROOM_TABLE("meridane_patio", _gMeridanePatioUnusedBackgroundSpriteBatches1);
ROOM_TABLE("meridane_patio", _gMeridanePatioUnusedBackgroundSpriteBatches2);

u8 _gMeridanePatioRoom2ViewMap[20], _gMeridanePatioRoom3ViewMap[20];
ROOM_TABLE("meridane_patio", _gMeridanePatioRoom2ViewMap);
ROOM_TABLE("meridane_patio", _gMeridanePatioRoom3ViewMap);

// --- Who stands here, by variant. The last row of each is the end.

/// Another kind stands in for the grinning stranger: it neither leaps nor bites.
constexpr TaskDesc* GRINNING_STRANGER = &gLesserStrangerTaskDesc;

AreaResource _gMeridanePatioVariant1ActorResources[3] = {{.taskTable = GRINNING_STRANGER},
                                                         {.taskTable = &gPatioSwatMemberTaskDesc}};
AreaResource _gMeridanePatioVariant2ActorResources[3] = {{.taskTable = &gPatioLeapingStrangersTaskDesc},
                                                         {.taskTable = GRINNING_STRANGER}};
AreaResource _gMeridanePatioVariant3ActorResources[3] = {{.taskTable = &gActor00700RatTaskDesc},
                                                         {.taskTable = &gActor00700MothTaskDesc}};
AreaResource _gMeridanePatioVariant4ActorResources[3] = {{.taskTable = &gActor300700MothTaskDesc},
                                                         {.taskTable = &gActor401000StrangerTaskDesc}};
AreaResource _gMeridanePatioVariant5ActorResources[2] = {{.taskTable = &gActor401000StrangerTaskDesc}};
AreaResource _gMeridanePatioVariant10ActorResources[1];
ROOM_TABLE("meridane_patio", _gMeridanePatioVariant1ActorResources);
ROOM_TABLE("meridane_patio", _gMeridanePatioVariant2ActorResources);
ROOM_TABLE("meridane_patio", _gMeridanePatioVariant3ActorResources);
ROOM_TABLE("meridane_patio", _gMeridanePatioVariant4ActorResources);
ROOM_TABLE("meridane_patio", _gMeridanePatioVariant5ActorResources);
ROOM_TABLE("meridane_patio", _gMeridanePatioVariant10ActorResources);

} // namespace

// --- By which the stage finds the room

#define STATE(triggers)                                                                                      \
    { &_gMeridanePatioCollisionGrid, _gMeridanePatioViewBoundaryTriggers, triggers, _gMeridanePatioOccluders }
WorldCollisionRoomResources gMeridanePatioRoomCollisionResources[3] = {
    STATE(_gMeridanePatioRoom1ActionTriggers),
    STATE(_gMeridanePatioRooms2And3ActionTriggers),
    STATE(_gMeridanePatioRooms2And3ActionTriggers),
};
#undef STATE
WorldCollisionSurfaceProperties* gMeridanePatioSurfacePropertiesByClass[9] = {
    &_gMeridanePatioDefaultSurfaceProperties, &_gMeridanePatioClass1SurfaceProperties,
    &_gMeridanePatioClass2SurfaceProperties,  &_gMeridanePatioClass3SurfaceProperties,
    &_gMeridanePatioClass4SurfaceProperties,  &_gMeridanePatioDefaultSurfaceProperties,
    &_gMeridanePatioDefaultSurfaceProperties, &_gMeridanePatioDefaultSurfaceProperties,
    &_gMeridanePatioDefaultSurfaceProperties,
};
DirectionWarpEntry gMeridanePatioWarpEntries[4];
ROOM_TABLE("meridane_patio", gMeridanePatioRoomCollisionResources);
ROOM_TABLE("meridane_patio", gMeridanePatioSurfacePropertiesByClass);
ROOM_TABLE("meridane_patio", gMeridanePatioWarpEntries);

s16 gMeridanePatioViewCounts[3];
u8* gMeridanePatioViewMaps[3] = {gViewIdentityMap, _gMeridanePatioRoom2ViewMap, _gMeridanePatioRoom3ViewMap};
ViewCamera gMeridanePatioViewCameras[19];
SpriteView gMeridanePatioSpriteViews[19] = {
    NO_SPRITES_OF(_gMeridanePatioView1),
    SPRITES_OF(_gMeridanePatioView2),
    SPRITES_OF(_gMeridanePatioView3),
    SPRITES_OF(_gMeridanePatioView4),
    NO_SPRITES_OF(_gMeridanePatioView5),
    SPRITES_OF(_gMeridanePatioView6),
    SPRITES_OF(_gMeridanePatioView7),
    SPRITES_OF(_gMeridanePatioView8),
    SPRITES_OF(_gMeridanePatioView9),
    NO_SPRITES_OF(_gMeridanePatioView10),
    NO_SPRITES_OF(_gMeridanePatioView11),
    NO_SPRITES_OF(_gMeridanePatioView12),
    {.batches = _gMeridanePatioUnusedBackgroundSpriteBatches1},
    NO_SPRITES_OF(_gMeridanePatioView14),
    NO_SPRITES_OF(_gMeridanePatioView15),
    NO_SPRITES_OF(_gMeridanePatioView16),
    {.batches = _gMeridanePatioUnusedBackgroundSpriteBatches2},
    SPRITES_OF(_gMeridanePatioView18),
    SPRITES_OF(_gMeridanePatioView19),
};
ROOM_TABLE("meridane_patio", gMeridanePatioViewCounts);
ROOM_TABLE("meridane_patio", gMeridanePatioViewMaps);
ROOM_TABLE("meridane_patio", gMeridanePatioViewCameras);
ROOM_TABLE("meridane_patio", gMeridanePatioSpriteViews);

AreaVariant gMeridanePatioAreaVariants[12] = {
    {},
    {gMeridaneStagePatioVariant1Placements, _gMeridanePatioVariant1ActorResources},
    {gMeridaneStagePatioVariant2Placements, _gMeridanePatioVariant2ActorResources},
    {gMeridaneStagePatioVariant3Placements, _gMeridanePatioVariant3ActorResources},
    {gMeridaneStagePatioVariant4Placements, _gMeridanePatioVariant4ActorResources},
    {gMeridaneStagePatioVariant5Placements, _gMeridanePatioVariant5ActorResources},
    {},
    {},
    {},
    {},
    {gMeridaneStagePatioVariant10Placements, _gMeridanePatioVariant10ActorResources},
};
ROOM_TABLE("meridane_patio", gMeridanePatioAreaVariants);
