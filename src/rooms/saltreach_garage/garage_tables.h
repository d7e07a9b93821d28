// The tables that the garage has by day and by night. Whoever includes this has told ROOM_NAME, ROOM_MODULE
// and ROOM_MESH, and perhaps ROOM_STATES.
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 16
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 6
// clang-format off
#define ROOM_VIEWS(view) \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) \
    view(7, 160, 9) view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9) view(12, 160, 9) \
    view(13, 160, 9) view(14, 160, 9) view(15, 160, 9)
// clang-format on
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"
