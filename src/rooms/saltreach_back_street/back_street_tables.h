// The tables that the back street has by day and by night. Whoever includes this has told ROOM_NAME,
// ROOM_MODULE and ROOM_MESH.
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(FloorSurface, FootstepSounds, 4) heard(OpenSurface, FootstepSounds, 5)
#define ROOM_POINT_LIGHTS 14
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9)
#define ROOM_WAYS_IN 4
#include "rooms/kit/room_tables.h"
