// By these tables the engine finds the city's rooms. Those of rooms whose modules are missing read null.
#include "stages/meridane/rooms.h"

[[gnu::weak]] extern RoomArray<WorldCollisionRoomResources> MERIDANE_ROOMS_COLLISION;
[[gnu::weak]] extern RoomArray<WorldCoordRoomLighting> MERIDANE_ROOMS(RoomLightingTable);
[[gnu::weak]] extern RoomArray<s16> MERIDANE_ROOMS(ViewCounts);
[[gnu::weak]] extern RoomArray<u8*> MERIDANE_ROOMS(ViewMaps);
[[gnu::weak]] extern RoomArray<ViewCamera> MERIDANE_ROOMS(ViewCameras);
[[gnu::weak]] extern RoomArray<SpriteView> MERIDANE_ROOMS(SpriteViews);
[[gnu::weak]] extern RoomArray<DirectionWarpEntry> MERIDANE_ROOMS_WARPS;
[[gnu::weak]] extern RoomArray<WorldCollisionSurfaceProperties*> MERIDANE_ROOMS(SurfacePropertiesByClass);
[[gnu::weak]] extern RoomArray<AreaVariant> MERIDANE_ROOMS_VARIANTS;
[[gnu::weak]] TaskRoutine MERIDANE_ROOM_TASKS;

namespace {

constexpr s32 AREAS = 20;

// By area - 1
WorldCollisionRoomResources* _gMeridaneStageWorldCollisionAreaRooms[AREAS] = {MERIDANE_ROOMS_COLLISION};
SpriteView* _gMeridaneStageAreaSpriteViews[AREAS] = {MERIDANE_ROOMS(SpriteViews)};
s16* _gMeridaneStageAreaViewCounts[AREAS] = {MERIDANE_ROOMS(ViewCounts)};
ViewCamera* _gMeridaneStageAreaCameras[AREAS] = {MERIDANE_ROOMS(ViewCameras)};
u8** _gMeridaneStageAreaViewMaps[AREAS] = {MERIDANE_ROOMS(ViewMaps)};
ROOM_TABLE("meridane_stage", _gMeridaneStageWorldCollisionAreaRooms);
ROOM_TABLE("meridane_stage", _gMeridaneStageAreaSpriteViews);
ROOM_TABLE("meridane_stage", _gMeridaneStageAreaViewCounts);
ROOM_TABLE("meridane_stage", _gMeridaneStageAreaCameras);
ROOM_TABLE("meridane_stage", _gMeridaneStageAreaViewMaps);

/// `roomState` 0 serves them all.
constexpr TaskDesc _room(s32 area, TaskFunc task, s32 roomState = 0) {
    TaskDesc row = taskRow(TASK_PRIORITY_CONTROLLER, task);
    row.data.value = 10000 + area * 100 + roomState;
    return row;
}

} // namespace

DirectionWarpEntry* gMeridaneStageAreaWarpEntries[AREAS] = {MERIDANE_ROOMS_WARPS};
WorldCoordRoomLighting* gMeridaneStageAreaRoomLightingTables[AREAS] = {MERIDANE_ROOMS(RoomLightingTable)};
WorldCollisionSurfaceProperties** gMeridaneStageSurfacePropertiesByArea[AREAS] = {
    MERIDANE_ROOMS(SurfacePropertiesByClass)};
ROOM_TABLE("meridane_stage", gMeridaneStageAreaWarpEntries);
ROOM_TABLE("meridane_stage", gMeridaneStageAreaRoomLightingTables);
ROOM_TABLE("meridane_stage", gMeridaneStageSurfacePropertiesByArea);

WorldCollisionStageResources gMeridaneStageWorldCollisionResources = {_gMeridaneStageWorldCollisionAreaRooms};
SpriteAreaTable gMeridaneStageSpriteAreaTable = {_gMeridaneStageAreaSpriteViews};
ViewCountTable gMeridaneStageViewCountTable = {_gMeridaneStageAreaViewCounts};
ViewCameraTable gMeridaneStageViewCameraTable = {_gMeridaneStageAreaCameras};
ViewIndexTable gMeridaneStageViewIndexTable = {_gMeridaneStageAreaViewMaps};
ROOM_TABLE("meridane_stage", gMeridaneStageWorldCollisionResources);
ROOM_TABLE("meridane_stage", gMeridaneStageSpriteAreaTable);
ROOM_TABLE("meridane_stage", gMeridaneStageViewCountTable);
ROOM_TABLE("meridane_stage", gMeridaneStageViewCameraTable);
ROOM_TABLE("meridane_stage", gMeridaneStageViewIndexTable);

/// The plaza has no row: the actors of its variants play its scenes.
TaskDesc gMeridaneStageRoomTaskDescriptors[] = {
    _room(1, meridaneSquareRoomTask),
    _room(2, meridaneEastElevatorHallRoomTask),
    _room(3, meridanePatioRoomTask),
    _room(4, meridaneCafeteriaRoomTask),
    _room(6, meridaneSecurityRoomMessageTask),
    _room(7, meridaneHallwayRoomTask),
    _room(8, meridaneFountainRoomTask),
    _room(9, meridaneForkedRoadRoomTask),
    _room(10, meridaneObservatoryRoomTask),
    _room(11, meridanePromenadeRoomTask),
    _room(12, meridaneSanctuaryRoomTask),
    _room(13, meridaneRoofGardenRoomTask),
    _room(14, meridaneBridgeRoomTask),
    _room(15, meridaneFireEscapeRoomTask),
    _room(16, meridaneHelicopterLandingPadRoomTask),
    _room(17, meridaneWestElevatorHallRoomTask, 1),
    _room(18, brinR18BriefingTask, 1),
    _room(19, brinParkingRoomTask),
    _room(20, brinShootingGalleryRoomTask),
    _room(21, brinR21RoomTask),
    TASK_ROW_END,
};

/// By area: who stands there in each variant, and where the saved game keeps the variant.
AreaRecord _gAreaMeridaneRecords[AREAS + 1] = {
    {},
    {gMeridaneSquareAreaVariants, areaSavedSlot(1, 1)},
    {gMeridaneEastElevatorHallAreaVariants, areaSavedSlot(1, 2)},
    {gMeridanePatioAreaVariants, areaSavedSlot(1, 3)},
    {gMeridaneCafeteriaAreaVariants, areaSavedSlot(1, 4)},
    {gMeridanePlazaAreaVariants, areaSavedSlot(1, 5)},
    {gMeridaneSecurityRoomAreaVariants, areaSavedSlot(1, 6)},
    {gMeridaneHallwayAreaVariants, areaSavedSlot(1, 7)},
    {gMeridaneFountainAreaVariants, areaSavedSlot(1, 8)},
    {gMeridaneForkedRoadAreaVariants, areaSavedSlot(1, 9)},
    {gMeridaneObservatoryAreaVariants, areaSavedSlot(1, 10)},
    {gMeridanePromenadeAreaVariants, areaSavedSlot(1, 11)},
    {gMeridaneSanctuaryAreaVariants, areaSavedSlot(1, 12)},
    {gMeridaneRoofGardenAreaVariants, areaSavedSlot(1, 13)},
    {gMeridaneBridgePlacementVariants, areaSavedSlot(1, 14)},
    {gMeridaneFireEscapeAreaVariants, areaSavedSlot(1, 15)},
    {gMeridaneHelicopterLandingPadAreaVariants, areaSavedSlot(1, 16)},
    {nullptr, areaSavedSlot(1, 17)}, // nobody is ever placed in the west elevator hall
    {gBrinR18AreaVariants, areaSavedSlot(1, 18)},
    {gBrinParkingAreaVariants, areaSavedSlot(1, 19)},
    {gBrinShootingGalleryAreaVariants, areaSavedSlot(1, 20)}, // none: the gallery remembers nothing
};
