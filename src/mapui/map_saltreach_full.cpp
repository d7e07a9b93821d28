// Saltreach by night on the map menu.
#include "mapui/map_tables.h"

MenuMapArea gMapSaltreachFullAreas[40];           // by area
MenuMapAreaName gMapSaltreachFullAreaNames[38];   // by area - 1
MenuMapAreaShape gMapSaltreachFullAreaShapes[39]; // by area
ROOM_TABLE("map_saltreach_full", gMapSaltreachFullAreas);
ROOM_TABLE("map_saltreach_full", gMapSaltreachFullAreaNames);
ROOM_TABLE("map_saltreach_full", gMapSaltreachFullAreaShapes);

// Nothing but the end row
MenuMapIcon gMapSaltreachFullIcons[1];
MenuMapMarker gMapSaltreachFullMarkers[1];

u8 gMapSaltreachFullPageFlagIds[] = {0, 22, 22, 22};
