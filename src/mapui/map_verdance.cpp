// The park island on the map menu.
#include "mapui/map_tables.h"

MenuMapArea gMapVerdanceAreas[35];           // by area
MenuMapAreaName gMapVerdanceAreaNames[33];   // by area - 1
MenuMapAreaShape gMapVerdanceAreaShapes[36]; // by area, then two that the altar changes
ROOM_TABLE("map_verdance", gMapVerdanceAreas);
ROOM_TABLE("map_verdance", gMapVerdanceAreaNames);
ROOM_TABLE("map_verdance", gMapVerdanceAreaShapes);

// Nothing but the end row
MenuMapIcon gMapVerdanceIcons[1];
MenuMapMarker gMapVerdanceMarkers[1];

u8 gMapVerdancePageFlagIds[] = {0, 25, MENU_MAP_PAGE_NOT_BY_TURNING, 26};
