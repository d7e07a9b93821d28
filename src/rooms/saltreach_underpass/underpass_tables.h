// The tables that the underpass has by day and by night. Whoever includes this has told ROOM_NAME,
// ROOM_MODULE and ROOM_MESH. The lamps shine in the states 1 and 5 and glimmer in 3 and 6; in 2 and 4 the
// light is green. Each has pictures of its own.
#include "gameplay/areas/room_records.h"

#define LIGHTS_JOINED(room, which, table) _g##room##which##table
#define LIGHTS_OF(room, which, table) LIGHTS_JOINED(room, which, table)
#define LIGHTS(which)                                                                                        \
    WorldCoordPointLight LIGHTS_OF(ROOM_NAME, which, PointLights)[10];                                       \
    WorldCoordRoomLights LIGHTS_OF(ROOM_NAME, which,                                                         \
                                   RoomLights) = {.pointLights = LIGHTS_OF(ROOM_NAME, which, PointLights)};  \
    ROOM_TABLE(ROOM_MODULE, LIGHTS_OF(ROOM_NAME, which, PointLights));                                       \
    ROOM_TABLE(ROOM_MODULE, LIGHTS_OF(ROOM_NAME, which, RoomLights))

namespace {

LIGHTS(Dim);
LIGHTS(Green);

} // namespace

#undef LIGHTS
#undef LIGHTS_OF
#undef LIGHTS_JOINED

#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 20
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 10
// clang-format off
#define ROOM_VIEWS(view) \
    view(1) view(2) view(3) view(4) view(5) view(6) view(7) view(8) view(9) view(10) view(11) \
    view(12) view(13) view(14) view(15) view(16) view(17) view(18) view(19) view(20) view(21) view(22) \
    view(23) view(24) view(25) view(26) view(27) view(28) view(29) view(30) view(31) view(32) view(33)
// clang-format on
#define ROOM_TABLES(table) table(u8, BrightViewMap, 33) table(u8, DimViewMap, 33) table(u8, GreenViewMap, 33)
#define BRIGHT STATE(.views = OWN(BrightViewMap))
#define DIM STATE(.views = OWN(DimViewMap), .lights = &OWN(DimRoomLights))
#define GREEN STATE(.views = OWN(GreenViewMap), .lights = &OWN(GreenRoomLights))
#define ROOM_STATES(same) BRIGHT, GREEN, DIM, GREEN, BRIGHT, DIM
#define ROOM_WAYS_IN 3
#include "rooms/kit/room_tables.h"
#undef BRIGHT
#undef DIM
#undef GREEN
