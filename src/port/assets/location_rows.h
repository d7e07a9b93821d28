// Tells the size of a table of warps or of rooms that the program carries itself, on a line beside it:
//
//     DirectionWarpEntry gShoreWarps[3] = {...};
//     CY_LOCATION_TABLE(gShoreWarps);
//
// Without the line the place can be entered all the same, but nobody checks its room states and warps.
#pragma once

#include "port/assets/asset_rows.h"
#include "port/assets/locations.h"

#define CY_LOCATION_TABLE(array) CY_ROW("cy_locations", CyLocationArrayExtent) = {&(array), sizeof(array)}
