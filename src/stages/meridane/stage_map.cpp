// The city on the map menu.
#include "mapui/map_tables.h"

// By area
MenuMapArea gMeridaneStageAreas[22];
MenuMapAreaShape gMeridaneStageAreaShapes[21];
MenuMapAreaName gMeridaneStageAreaNames[21];
ROOM_TABLE("meridane_stage", gMeridaneStageAreas);
ROOM_TABLE("meridane_stage", gMeridaneStageAreaShapes);
ROOM_TABLE("meridane_stage", gMeridaneStageAreaNames);

MenuMapMarker gMeridaneStageMarkers[15];
MenuMapIcon gMeridaneStageIcons[6];
u16 gMeridaneStageMarkerFlags[14];
u8 gMeridaneStagePageFlagIds[8];
ROOM_TABLE("meridane_stage", gMeridaneStageMarkers);
ROOM_TABLE("meridane_stage", gMeridaneStageIcons);
ROOM_TABLE("meridane_stage", gMeridaneStageMarkerFlags);
ROOM_TABLE("meridane_stage", gMeridaneStagePageFlagIds);
