// Saltreach by night
#define STAGE 3
#define OF_STAGE(table) gMapSaltreachFull##table
#define AREA_RECORDS _gAreaSaltreachNightRecords
#define SALTREACH_ROOM(area, name, day, night) ROOM(area, SaltreachNight##name, night)
#include "stages/saltreach/stage_tables.h"
