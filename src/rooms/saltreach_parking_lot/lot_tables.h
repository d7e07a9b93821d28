// The tables that the car park has by day and by night. Whoever includes this has told ROOM_NAME,
// ROOM_MODULE, ROOM_MESH and ROOM_STATES.
#define ROOM_VIEW_BOUNDARY_TRIGGERS 16
#define ROOM_ACTION_TRIGGERS 20
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 10
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7) view(8)
#define ROOM_WAYS_IN 5
#include "rooms/kit/room_tables.h"
