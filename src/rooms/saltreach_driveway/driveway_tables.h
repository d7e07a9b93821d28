// The tables that the driveway has by day and by night. Whoever includes this has told ROOM_NAME,
// ROOM_MODULE, ROOM_MESH and ROOM_WAYS_IN. Its second state shows other pictures: by day the rope, by night
// what burns.
#define ROOM_VIEW_BOUNDARY_TRIGGERS 16
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9, 160, 9) view(10, 160, 9)
#define ROOM_TABLES(table) table(u8, LaterViewMap, 10)
#define ROOM_STATES(same) same, STATE(.views = OWN(LaterViewMap))
#include "rooms/kit/room_tables.h"
