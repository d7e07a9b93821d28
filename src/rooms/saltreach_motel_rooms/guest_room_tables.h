// The tables that a guest room has by day and by night. Whoever includes this has told ROOM_NAME and
// ROOM_MODULE; another room may follow in the same file.
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 10
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 5
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3) view(4) view(5) view(6) view(7) view(8) view(9) view(10) view(11)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 2 // What the guest has left
#include "rooms/kit/room_tables.h"
