// Mine and shelter
#define STAGE 4
// Mine and shelter are one stage, so they share one list.
#define ROOMS "stages/shelter/rooms.def"
#define OF_STAGE(table) gMapShelter##table
#define AREA_RECORDS _gAreaMineShelterRecords
#include "stages/stage_tables.h"
