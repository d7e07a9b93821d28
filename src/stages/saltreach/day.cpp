// Saltreach by day
#define STAGE 2
#define OF_STAGE(table) gMapSaltreach##table
#define AREA_RECORDS _gAreaSaltreachRecords
#define SALTREACH_ROOM(area, name, day, night) ROOM(area, Saltreach##name, day)
#include "stages/saltreach/stage_tables.h"
