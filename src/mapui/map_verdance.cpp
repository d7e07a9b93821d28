// The park island on the map menu.
#include "mapui/map_tables.h"

#define ROOM(area, name, ...) static CY_MODEL("map_verdance", _g##name##MapModel, 1);
#include "stages/verdance/rooms.def"
#undef ROOM

MenuMapArea gMapVerdanceAreas[35];         // by area
MenuMapAreaName gMapVerdanceAreaNames[33]; // by area - 1
// By area, then two that the altar changes
MenuMapAreaShape gMapVerdanceAreaShapes[36] = {
    {},
#define ROOM(area, name, ...) {&_g##name##MapModel},
#include "stages/verdance/rooms.def"
#undef ROOM
    {&_gVerdanceIslandMapModel},
    {&_gVerdanceBridgeMapModel},
};
MenuMapIcon gMapVerdanceIcons[32];
MenuMapMarker gMapVerdanceMarkers[16];
u16 gMapVerdanceMarkerFlags[16]; // by marker
ROOM_TABLE("map_verdance", gMapVerdanceAreas);
ROOM_TABLE("map_verdance", gMapVerdanceAreaNames);
ROOM_TABLE("map_verdance", gMapVerdanceAreaShapes);
ROOM_TABLE("map_verdance", gMapVerdanceIcons);
ROOM_TABLE("map_verdance", gMapVerdanceMarkers);
ROOM_TABLE("map_verdance", gMapVerdanceMarkerFlags);

u8 gMapVerdancePageFlagIds[] = {0, 25, MENU_MAP_PAGE_NOT_BY_TURNING, 26};
