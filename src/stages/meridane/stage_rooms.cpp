// By these tables the engine finds the city's rooms.
#include "gameplay/areas/saved_slots.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

// Areas count from 1, so a table by area - 1 has exactly this many rows, and the area records,
// whose row 0 is empty, have one more. BrinR21 has a room task but no area record.
constexpr s32 AREAS = 20;

// By area - 1
WorldCollisionRoomResources* _gMeridaneStageWorldCollisionAreaRooms[AREAS] = {MERIDANE_ROOMS_COLLISION};
// The room list is handed the last part of a record's name and completes it to the names in
// room_data.h, such as gMeridanePatioSpriteViews. Tables made from this one list agree on which
// row is which area.
SpriteView* _gMeridaneStageAreaSpriteViews[AREAS] = {MERIDANE_ROOMS(SpriteViews)};
// Each area has one count per room state, so the number of views may change with the state.
s16* _gMeridaneStageAreaViewCounts[AREAS] = {MERIDANE_ROOMS(ViewCounts)};
// Within an area the cameras go by view, like the sprite views, and not by room state.
ViewCamera* _gMeridaneStageAreaCameras[AREAS] = {MERIDANE_ROOMS(ViewCameras)};
// The area comes first, then the room state; what remains is a row of bytes.
u8** _gMeridaneStageAreaViewMaps[AREAS] = {MERIDANE_ROOMS(ViewMaps)};
// Apart from the stage, the variable's own name is all that a binding is given to find its table
// by, so these variables cannot be renamed here alone.
ROOM_TABLE("meridane_stage", _gMeridaneStageWorldCollisionAreaRooms);
ROOM_TABLE("meridane_stage", _gMeridaneStageAreaSpriteViews);
ROOM_TABLE("meridane_stage", _gMeridaneStageAreaViewCounts);
ROOM_TABLE("meridane_stage", _gMeridaneStageAreaCameras);
ROOM_TABLE("meridane_stage", _gMeridaneStageAreaViewMaps);

/// `roomState` 0 serves them all.
constexpr TaskDesc _room(s32 area, TaskFunc task, s32 roomState = 0) {
    TaskDesc row = taskRow(TASK_PRIORITY_CONTROLLER, task);
    // The number packs area and room state: area 8 in state 0 gives 10800, area 17 in state 1
    // gives 11701. The state must stay below 100, or it would run into the next area's numbers.
    row.data.value = 10000 + area * 100 + roomState;
    return row;
}

constexpr AreaSavedState* _saved(area::Area area) {
    // The slot follows the area passed in and not the record's row, so in the records below the
    // two must agree.
    return areaSavedSlot(STAGE_MERIDANE, area);
}

} // namespace

// The warps, like the collision rooms, have a list of their own, which takes no name part.
DirectionWarpEntry* gMeridaneStageAreaWarpEntries[AREAS] = {MERIDANE_ROOMS_WARPS};
// Within an area this goes by room state, so the light may differ between a room's states.
WorldCoordRoomLighting* gMeridaneStageAreaRoomLightingTables[AREAS] = {MERIDANE_ROOMS(RoomLightingTable)};
// The area gives a table of pointers, and the surface class picks one of them.
WorldCollisionSurfaceProperties** gMeridaneStageSurfacePropertiesByArea[AREAS] = {
    MERIDANE_ROOMS(SurfacePropertiesByClass)};
ROOM_TABLE("meridane_stage", gMeridaneStageAreaWarpEntries);
ROOM_TABLE("meridane_stage", gMeridaneStageAreaRoomLightingTables);
ROOM_TABLE("meridane_stage", gMeridaneStageSurfacePropertiesByArea);

// The view and collision tables above are private to this file. Code elsewhere gets at them
// through these five records, so each must point to the table of its own kind.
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
    _room(area::MeridaneSquare, meridaneSquareRoomTask),
    _room(area::MeridaneEastElevatorHall, meridaneEastElevatorHallRoomTask),
    _room(area::MeridanePatio, meridanePatioRoomTask),
    _room(area::MeridaneCafeteria, meridaneCafeteriaRoomTask),
    _room(area::MeridaneSecurityRoom, meridaneSecurityRoomMessageTask),
    _room(area::MeridaneHallway, meridaneHallwayRoomTask),
    _room(area::MeridaneFountain, meridaneFountainRoomTask),
    _room(area::MeridaneForkedRoad, meridaneForkedRoadRoomTask),
    _room(area::MeridaneObservatory, meridaneObservatoryRoomTask),
    _room(area::MeridanePromenade, meridanePromenadeRoomTask),
    _room(area::MeridaneSanctuary, meridaneSanctuaryRoomTask),
    _room(area::MeridaneRoofGarden, meridaneRoofGardenRoomTask),
    _room(area::MeridaneBridge, meridaneBridgeRoomTask),
    _room(area::MeridaneFireEscape, meridaneFireEscapeRoomTask),
    _room(area::MeridaneHelicopterLandingPad, meridaneHelicopterLandingPadRoomTask),
    _room(area::MeridaneWestElevatorHall, meridaneWestElevatorHallRoomTask, 1),
    _room(area::BrinR18, brinR18BriefingTask, 1),
    _room(area::BrinParking, brinParkingRoomTask),
    _room(area::BrinShootingGallery, brinShootingGalleryRoomTask),
    _room(area::BrinR21, brinR21RoomTask),
    TASK_ROW_END,
};

/// By area: who stands there in each variant, and where the saved game keeps the variant.
AreaRecord _gAreaMeridaneRecords[AREAS + 1] = {
    {},
    {gMeridaneSquareAreaVariants, _saved(area::MeridaneSquare)},
    {gMeridaneEastElevatorHallAreaVariants, _saved(area::MeridaneEastElevatorHall)},
    {gMeridanePatioAreaVariants, _saved(area::MeridanePatio)},
    {gMeridaneCafeteriaAreaVariants, _saved(area::MeridaneCafeteria)},
    {gMeridanePlazaAreaVariants, _saved(area::MeridanePlaza)},
    {gMeridaneSecurityRoomAreaVariants, _saved(area::MeridaneSecurityRoom)},
    {gMeridaneHallwayAreaVariants, _saved(area::MeridaneHallway)},
    {gMeridaneFountainAreaVariants, _saved(area::MeridaneFountain)},
    {gMeridaneForkedRoadAreaVariants, _saved(area::MeridaneForkedRoad)},
    {gMeridaneObservatoryAreaVariants, _saved(area::MeridaneObservatory)},
    {gMeridanePromenadeAreaVariants, _saved(area::MeridanePromenade)},
    {gMeridaneSanctuaryAreaVariants, _saved(area::MeridaneSanctuary)},
    {gMeridaneRoofGardenAreaVariants, _saved(area::MeridaneRoofGarden)},
    {gMeridaneBridgePlacementVariants, _saved(area::MeridaneBridge)},
    {gMeridaneFireEscapeAreaVariants, _saved(area::MeridaneFireEscape)},
    {gMeridaneHelicopterLandingPadAreaVariants, _saved(area::MeridaneHelicopterLandingPad)},
    {nullptr, _saved(area::MeridaneWestElevatorHall)}, // nobody is ever placed there
    {gBrinR18AreaVariants, _saved(area::BrinR18)},
    {gBrinParkingAreaVariants, _saved(area::BrinParking)},
    {gBrinShootingGalleryAreaVariants, _saved(area::BrinShootingGallery)}, // none: it remembers nothing
};
