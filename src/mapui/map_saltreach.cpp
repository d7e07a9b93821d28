// Saltreach by day on the map menu.
#include "mapui/map_tables.h"

MenuMapArea gMapSaltreachAreas[40];           // by area
MenuMapAreaName gMapSaltreachAreaNames[38];   // by area - 1
MenuMapAreaShape gMapSaltreachAreaShapes[39]; // by area
ROOM_TABLE("map_saltreach", gMapSaltreachAreas);
ROOM_TABLE("map_saltreach", gMapSaltreachAreaNames);
ROOM_TABLE("map_saltreach", gMapSaltreachAreaShapes);

// Nothing but the end row
MenuMapIcon gMapSaltreachIcons[1];
MenuMapMarker gMapSaltreachMarkers[1];

u8 gMapSaltreachPageFlagIds[] = {0, 22, 22, 22};
