// Saltreach by night on the map menu.
#include "mapui/map_tables.h"

// The models have the same names as those by day; being static, they belong to this file alone and
// do not clash at link time.
#define SALTREACH_ROOM(area, name, ...) static CY_MODEL("map_saltreach_full", _gSaltreach##name##MapModel, 1);
#define NO_ROOM(area)
#include "stages/saltreach/rooms.def"
#undef SALTREACH_ROOM
#undef NO_ROOM

MenuMapArea gMapSaltreachFullAreas[40];         // by area
// Both Saltreach maps expand the same room list, so a new area there must fit the lengths in both
// files. More shape rows than 39 do not compile; fewer leave empty rows at the end.
MenuMapAreaName gMapSaltreachFullAreaNames[38]; // by area - 1
// By area
MenuMapAreaShape gMapSaltreachFullAreaShapes[39] = {
    {},
#define SALTREACH_ROOM(area, name, ...) {&_gSaltreach##name##MapModel},
#define NO_ROOM(area) {},
#include "stages/saltreach/rooms.def"
#undef SALTREACH_ROOM
#undef NO_ROOM
};
MenuMapIcon gMapSaltreachFullIcons[32];
MenuMapMarker gMapSaltreachFullMarkers[16];
u16 gMapSaltreachFullMarkerFlags[16]; // by marker
ROOM_TABLE("map_saltreach_full", gMapSaltreachFullAreas);
ROOM_TABLE("map_saltreach_full", gMapSaltreachFullAreaNames);
ROOM_TABLE("map_saltreach_full", gMapSaltreachFullAreaShapes);
ROOM_TABLE("map_saltreach_full", gMapSaltreachFullIcons);
ROOM_TABLE("map_saltreach_full", gMapSaltreachFullMarkers);
ROOM_TABLE("map_saltreach_full", gMapSaltreachFullMarkerFlags);

u8 gMapSaltreachFullPageFlagIds[] = {0, 22, 22, 22};
