// The mine and the shelter on the map menu.
#include "mapui/map_tables.h"

#define ROOM(area, name, ...) static CY_MODEL("map_shelter", _g##name##MapModel, 1);
#include "stages/shelter/rooms.def"
#undef ROOM

MenuMapArea gMapShelterAreas[51];         // by area
MenuMapAreaName gMapShelterAreaNames[49]; // by area - 1
// By area
MenuMapAreaShape gMapShelterAreaShapes[50] = {
    {},
#define ROOM(area, name, ...) {&_g##name##MapModel},
#include "stages/shelter/rooms.def"
#undef ROOM
};
MenuMapIcon gMapShelterIcons[48];
MenuMapMarker gMapShelterMarkers[48];
u16 gMapShelterMarkerFlags[48]; // by marker
ROOM_TABLE("map_shelter", gMapShelterAreas);
ROOM_TABLE("map_shelter", gMapShelterAreaNames);
ROOM_TABLE("map_shelter", gMapShelterAreaShapes);
ROOM_TABLE("map_shelter", gMapShelterIcons);
ROOM_TABLE("map_shelter", gMapShelterMarkers);
ROOM_TABLE("map_shelter", gMapShelterMarkerFlags);

u8 gMapShelterPageFlagIds[] = {0, 23, 23, 23, 24, 24, 24};
