// The mine and the shelter on the map menu.
#include "mapui/map_tables.h"

MenuMapArea gMapShelterAreas[51];           // by area
MenuMapAreaName gMapShelterAreaNames[49];   // by area - 1
MenuMapAreaShape gMapShelterAreaShapes[50]; // by area
ROOM_TABLE("map_shelter", gMapShelterAreas);
ROOM_TABLE("map_shelter", gMapShelterAreaNames);
ROOM_TABLE("map_shelter", gMapShelterAreaShapes);

// Nothing but the end row
MenuMapIcon gMapShelterIcons[1];
MenuMapMarker gMapShelterMarkers[1];

u8 gMapShelterPageFlagIds[] = {0, 23, 23, 23, 24, 24, 24};
