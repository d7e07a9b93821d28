// The tables that the general store has by day and by night. Whoever includes this has told ROOM_NAME,
// ROOM_MODULE and ROOM_MESH.
#define ROOM_VIEW_BOUNDARY_TRIGGERS 20
#define ROOM_ACTION_TRIGGERS 20
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
// clang-format off
#define ROOM_VIEWS(view) \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5) view(6) view(7) view(8, 160, 9) \
    view(9) view(10) view(11) view(12, 160, 9) view(13, 160, 9) view(14) view(15) view(16)
// clang-format on
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"
