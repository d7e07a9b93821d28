// The tables that the saloon's kitchen has by day and by night. Whoever includes this has told ROOM_NAME,
// ROOM_MODULE and ROOM_MESH.
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 4
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"
