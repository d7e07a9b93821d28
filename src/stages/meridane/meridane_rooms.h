// The city's rooms: what the stage's tables and the rooms name of each other.
#pragma once

#include "gameplay/areas/room_records.h"
#include "main/tasks/task_rows.h"

/// One table of each room, by area: MERIDANE_ROOMS(ViewMaps) is gMeridaneSquareViewMaps and so on.
#define MERIDANE_ROOMS(TABLE)                                                                                \
    gMeridaneSquare##TABLE, gMeridaneEastElevatorHall##TABLE, gMeridanePatio##TABLE,                         \
        gMeridaneCafeteria##TABLE, gMeridanePlaza##TABLE, gMeridaneSecurityRoom##TABLE,                      \
        gMeridaneHallway##TABLE, gMeridaneFountain##TABLE, gMeridaneForkedRoad##TABLE,                       \
        gMeridaneObservatory##TABLE, gMeridanePromenade##TABLE, gMeridaneSanctuary##TABLE,                   \
        gMeridaneRoofGarden##TABLE, gMeridaneBridge##TABLE, gMeridaneFireEscape##TABLE,                      \
        gMeridaneHelicopterLandingPad##TABLE, gMeridaneWestElevatorHall##TABLE, gBrinR18##TABLE,             \
        gBrinParking##TABLE, gBrinShootingGallery##TABLE

// Two rooms call their ways in differently, and nobody agrees about the collision.
#define MERIDANE_ROOMS_WARPS                                                                                 \
    gMeridaneSquareWarpEntries, gMeridaneEastElevatorHallWarpEntries, gMeridanePatioWarpEntries,             \
        gMeridaneCafeteriaWarps, gMeridanePlazaWarpEntries, gMeridaneSecurityRoomWarpEntries,                \
        gMeridaneHallwayWarpEntries, gMeridaneFountainWarpEntries, gMeridaneForkedRoadWarpEntries,           \
        gMeridaneObservatoryWarpEntries, gMeridanePromenadeWarpEntries, gMeridaneSanctuaryWarpEntries,       \
        gMeridaneRoofGardenWarpEntries, gMeridaneBridgeWarpEntries, gMeridaneFireEscapeWarpEntries,          \
        gMeridaneHelicopterLandingPadWarps, gMeridaneWestElevatorHallWarpEntries, gBrinR18WarpEntries,       \
        gBrinParkingWarpEntries, gBrinShootingGalleryWarpEntries
#define MERIDANE_ROOMS_COLLISION                                                                             \
    gMeridaneSquareRoomCollisionResources, gMeridaneEastElevatorHallRoomCollisionResources,                  \
        gMeridanePatioRoomCollisionResources, gMeridaneCafeteriaCollisionRooms,                              \
        gMeridanePlazaRoomCollisionResources, gMeridaneSecurityRoomRoomCollisionResources,                   \
        gMeridaneHallwayRoomCollisionResources, gMeridaneFountainRoomCollisionResources,                     \
        gMeridaneForkedRoadRoomCollisionResources, gMeridaneObservatoryRoomCollisionResources,               \
        gMeridanePromenadeRoomCollisionResources, gMeridaneSanctuaryRoomCollisionResources,                  \
        gMeridaneRoofGardenCollisionRoomResources, gMeridaneBridgeRoomCollisionResources,                    \
        gMeridaneFireEscapeCollisionRoomResources, gMeridaneHelicopterLandingPadCollisionRoomResources,      \
        gMeridaneWestElevatorHallCollisionRoomResources, gBrinR18CollisionRoomResources,                     \
        gBrinParkingRoomCollisionResources, gBrinShootingGalleryCollisionRoomResources

/// Nobody is ever placed in the west elevator hall.
#define MERIDANE_ROOMS_VARIANTS                                                                              \
    gMeridaneSquareAreaVariants, gMeridaneEastElevatorHallAreaVariants, gMeridanePatioAreaVariants,          \
        gMeridaneCafeteriaAreaVariants, gMeridanePlazaAreaVariants, gMeridaneSecurityRoomAreaVariants,       \
        gMeridaneHallwayAreaVariants, gMeridaneFountainAreaVariants, gMeridaneForkedRoadAreaVariants,        \
        gMeridaneObservatoryAreaVariants, gMeridanePromenadeAreaVariants, gMeridaneSanctuaryAreaVariants,    \
        gMeridaneRoofGardenAreaVariants, gMeridaneBridgePlacementVariants, gMeridaneFireEscapeAreaVariants,  \
        gMeridaneHelicopterLandingPadAreaVariants, gBrinR18AreaVariants, gBrinParkingAreaVariants,           \
        gBrinShootingGalleryAreaVariants
/// The plaza has none: the actors of its variants play its scenes.
#define MERIDANE_ROOM_TASKS                                                                                  \
    meridaneSquareRoomTask, meridaneEastElevatorHallRoomTask, meridanePatioRoomTask,                         \
        meridaneCafeteriaRoomTask, meridaneSecurityRoomMessageTask, meridaneHallwayRoomTask,                 \
        meridaneFountainRoomTask, meridaneForkedRoadRoomTask, meridaneObservatoryRoomTask,                   \
        meridanePromenadeRoomTask, meridaneSanctuaryRoomTask, meridaneRoofGardenRoomTask,                    \
        meridaneBridgeRoomTask, meridaneFireEscapeRoomTask, meridaneHelicopterLandingPadRoomTask,            \
        meridaneWestElevatorHallRoomTask, brinR18BriefingTask, brinParkingRoomTask,                          \
        brinShootingGalleryRoomTask, brinR21RoomTask

/// The disc has the rooms' tables of pointers, too, and their counts of views: rooms/kit/room_tables.h.
#define ROOM_POINTERS_ON_DISC

template <typename Record> using RoomArray = Record[];

// By room state
extern RoomArray<WorldCollisionRoomResources> MERIDANE_ROOMS_COLLISION;
extern RoomArray<WorldCoordRoomLighting> MERIDANE_ROOMS(RoomLightingTable);
extern RoomArray<s16> MERIDANE_ROOMS(ViewCounts);
extern RoomArray<u8*> MERIDANE_ROOMS(ViewMaps);
// By view
extern RoomArray<ViewCamera> MERIDANE_ROOMS(ViewCameras);
extern RoomArray<SpriteView> MERIDANE_ROOMS(SpriteViews);
// By warp, surface class and variant
extern RoomArray<DirectionWarpEntry> MERIDANE_ROOMS_WARPS;
extern RoomArray<WorldCollisionSurfaceProperties*> MERIDANE_ROOMS(SurfacePropertiesByClass);
extern RoomArray<AreaVariant> MERIDANE_ROOMS_VARIANTS;

// What answers the engine while a room is played. The plaza's scenes do without.
TaskRoutine MERIDANE_ROOM_TASKS;

// The models of the things to take, and their tasks
TaskRoutine meridaneCafeteriaStimPickupTask, meridaneCafeteriaVessopPickupTask,
    meridaneHallwayBlueKeyPickupTask, meridaneSanctuaryItemVisibilityTask, meridaneRoofGardenPickupModelTask,
    meridaneHelicopterLandingPadLiftTask, meridaneHelicopterLandingPadPickupModelTask;
extern TmdSource gMeridaneCafeteriaStimPickupModel, gMeridaneCafeteriaVessopJournalModel,
    gMeridaneSecurityRoomItemBoxModel, gMeridaneHallwayBlueKeyPickupModel,
    gMeridaneSanctuaryRedKeyPickupModel, gMeridaneSanctuaryItemBoxModel,
    gMeridaneRoofGardenArmoryCardkeyPickupModel, gMeridaneHelicopterLandingPadLiftModel,
    gMeridaneHelicopterLandingPadAmmunitionPickupModel;

// The shooting gallery's panels, in place of those after a battle and of the item menu; and the choice with
// which a new game begins after a finished one
struct UiObjectDesc;
extern const UiObjectDesc gBrinShootingGalleryResultPanelDesc, gBrinShootingGalleryWeaponSelectPanelDesc;
void brinShootingGalleryOpenCarryoverModeMenu();

// Climbing the fountain's rim, for the engine's tables
TaskRoutine meridaneFountainClimbTask;
void meridaneFountainStartClimb(s32 actionId, s32 control);

// Who stands in a room: gMeridaneStageHallwayVariant1Placements and its like
#define PLACEMENTS(variant, rows) extern AreaPlacement gMeridaneStage##variant##Placements[rows];
#include "stages/meridane/placements.def"
#undef PLACEMENTS
