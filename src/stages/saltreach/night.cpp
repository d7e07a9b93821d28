// Saltreach by night
#define STAGE 3
#define ROOMS "stages/saltreach/rooms.def"
// The room takes the night's task and things, and its tables are named apart from the day's.
#define SALTREACH_ROOM(area, name, day, night, daysThings, things)                                           \
    ROOM(area, SaltreachNight##name, night, things)
#define OF_STAGE(table) gMapSaltreachFull##table
#define AREA_RECORDS _gAreaSaltreachNightRecords
#include "stages/stage_tables.h"
