// The tables that the factory has by day and by night. Whoever includes this has told ROOM_NAME, ROOM_MODULE
// and ROOM_MESH. Its second state shows it without the grille.
#define ROOM_VIEW_BOUNDARY_TRIGGERS 20
#define ROOM_ACTION_TRIGGERS 20
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_TABLES(table) table(u8, WithoutBarrierViewMap, 19)
#define ROOM_STATES(same) same, STATE(.views = OWN(WithoutBarrierViewMap))
// clang-format off
#define ROOM_VIEWS(view) \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5) view(6, 160, 9) view(7, 160, 9) \
    view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9) view(12) view(13, 160, 9) \
    view(14, 160, 9) view(15, 160, 9) view(16, 160, 9) view(17, 160, 9) view(18, 160, 9) view(19, 160, 9)
// clang-format on
#define ROOM_WAYS_IN 3
#include "rooms/kit/room_tables.h"
