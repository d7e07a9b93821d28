// Saltreach by day on the map menu.
#include "mapui/map_tables.h"

// The room list is expanded twice, here for the models and below for the shapes. NO_ROOM gives
// nothing here but an empty row there, so later areas keep their index.
#define SALTREACH_ROOM(area, name, ...) static CY_MODEL("map_saltreach", _gSaltreach##name##MapModel, 1);
#define NO_ROOM(area)
#include "stages/saltreach/rooms.def"
#undef SALTREACH_ROOM
#undef NO_ROOM

MenuMapArea gMapSaltreachAreas[40];         // by area
// Area 1 has its name at index 0 but its shape at index 1, behind an empty row for area 0.
MenuMapAreaName gMapSaltreachAreaNames[38]; // by area - 1
// By area
MenuMapAreaShape gMapSaltreachAreaShapes[39] = {
    {},
#define SALTREACH_ROOM(area, name, ...) {&_gSaltreach##name##MapModel},
#define NO_ROOM(area) {},
#include "stages/saltreach/rooms.def"
#undef SALTREACH_ROOM
#undef NO_ROOM
};
MenuMapIcon gMapSaltreachIcons[32];
MenuMapMarker gMapSaltreachMarkers[16];
u16 gMapSaltreachMarkerFlags[16]; // by marker
ROOM_TABLE("map_saltreach", gMapSaltreachAreas);
ROOM_TABLE("map_saltreach", gMapSaltreachAreaNames);
ROOM_TABLE("map_saltreach", gMapSaltreachAreaShapes);
ROOM_TABLE("map_saltreach", gMapSaltreachIcons);
ROOM_TABLE("map_saltreach", gMapSaltreachMarkers);
ROOM_TABLE("map_saltreach", gMapSaltreachMarkerFlags);

// The one flag 22 opens all three pages after the first entry.
u8 gMapSaltreachPageFlagIds[] = {0, 22, 22, 22};
