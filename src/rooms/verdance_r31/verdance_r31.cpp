// Where she comes to after the fall down the pod shaft. What she dreams here isn't built yet.
#include "gameplay/areas/area.h"
#include "port/assets/location_rows.h"
#include "stages/verdance/rooms.h"

#define ROOM_NAME VerdanceR31
#define ROOM_MODULE "verdance_r31"
#define ROOM_MESH "1"
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 2
#define ROOM_VIEWS(view) view(1) view(2, 160, 9)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

AreaVariant gVerdanceR31AreaVariants[2];
CY_LOCATION_TABLE(gVerdanceR31AreaVariants);
