// The park island, with the shelter's first floor and sixth basement
#include "stages/verdance/verdance_rooms.h"

#define STAGE 5
#define ROOMS "stages/verdance/rooms.def"
#define OF_STAGE(table) gMapVerdance##table
#define AREA_RECORDS _gAreaVerdanceRecords
#include "stages/stage_tables.h"
