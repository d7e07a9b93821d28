// The tables that room 6 has by day and by night. Whoever includes this has told ROOM_NAME, ROOM_MODULE,
// ROOM_MESH and ROOM_ACTION_TRIGGERS.
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_FLOOR_CLASS 4
#define ROOM_WAYS_IN 2
#define ROOM_POINT_LIGHTS 3
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3) view(4) view(5) view(6) view(7) view(8, 4, 5) view(9) view(10) view(11) view(12)
#include "rooms/kit/room_tables.h"
