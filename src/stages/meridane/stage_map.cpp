// The city on the map menu.
#include "mapui/map_tables.h"

// MAP_MODEL(Square) declares _gMeridaneStageSquareMapModel, which is the name the shapes below
// point to.
#define MAP_MODEL(Room) static CY_MODEL("meridane_stage", _gMeridaneStage##Room##MapModel, 1)
MAP_MODEL(Square);
MAP_MODEL(EastElevatorHall);
MAP_MODEL(Patio);
MAP_MODEL(Cafeteria);
MAP_MODEL(SecurityRoom);
MAP_MODEL(Hallway);
MAP_MODEL(Fountain);
MAP_MODEL(ForkedRoad);
MAP_MODEL(Observatory);
MAP_MODEL(Promenade);
MAP_MODEL(Sanctuary);
MAP_MODEL(RoofGarden);
MAP_MODEL(Bridge);
MAP_MODEL(FireEscape);
MAP_MODEL(HelicopterLandingPad);
MAP_MODEL(WestElevatorHall);

// By area
MenuMapArea gMeridaneStageAreas[22];
// The row is the area's number: Square is 1, WestElevatorHall 17. Row 0 is no area, row 5, the
// plaza, has no model, and the last three rows are not written and stay empty.
MenuMapAreaShape gMeridaneStageAreaShapes[21] = {
    {},
    {&_gMeridaneStageSquareMapModel},
    {&_gMeridaneStageEastElevatorHallMapModel},
    {&_gMeridaneStagePatioMapModel},
    {&_gMeridaneStageCafeteriaMapModel},
    {},
    {&_gMeridaneStageSecurityRoomMapModel},
    {&_gMeridaneStageHallwayMapModel},
    {&_gMeridaneStageFountainMapModel},
    {&_gMeridaneStageForkedRoadMapModel},
    {&_gMeridaneStageObservatoryMapModel},
    {&_gMeridaneStagePromenadeMapModel},
    {&_gMeridaneStageSanctuaryMapModel},
    {&_gMeridaneStageRoofGardenMapModel},
    {&_gMeridaneStageBridgeMapModel},
    {&_gMeridaneStageFireEscapeMapModel},
    {&_gMeridaneStageHelicopterLandingPadMapModel},
    {&_gMeridaneStageWestElevatorHallMapModel},
};
// Unlike the areas and the shapes, the names begin with the first area, so that of area 17 is in
// row 16.
MenuMapAreaName gMeridaneStageAreaNames[21]; // by area - 1
ROOM_TABLE("meridane_stage", gMeridaneStageAreas);
ROOM_TABLE("meridane_stage", gMeridaneStageAreaShapes);
ROOM_TABLE("meridane_stage", gMeridaneStageAreaNames);

// These four have no rows written here; the bindings below tie them to the stage's tables on the
// disc.
MenuMapMarker gMeridaneStageMarkers[15];
MenuMapIcon gMeridaneStageIcons[24];
u16 gMeridaneStageMarkerFlags[14];
u8 gMeridaneStagePageFlagIds[8];
ROOM_TABLE("meridane_stage", gMeridaneStageMarkers);
ROOM_TABLE("meridane_stage", gMeridaneStageIcons);
ROOM_TABLE("meridane_stage", gMeridaneStageMarkerFlags);
ROOM_TABLE("meridane_stage", gMeridaneStagePageFlagIds);
