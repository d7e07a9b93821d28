// Saltreach by day
#define STAGE 2
#define ROOMS "stages/saltreach/rooms.def"
// Each row carries both stages' tasks and things; by day the night's are dropped.
#define SALTREACH_ROOM(area, name, day, night, things, nightsThings) ROOM(area, Saltreach##name, day, things)
#define OF_STAGE(table) gMapSaltreach##table
#define AREA_RECORDS _gAreaSaltreachRecords
#include "stages/stage_tables.h"
