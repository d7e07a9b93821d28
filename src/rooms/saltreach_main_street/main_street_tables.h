// The tables that the main street has by day and by night. Whoever includes this has told ROOM_NAME,
// ROOM_MODULE, ROOM_MESH, ROOM_POINT_LIGHTS, ROOM_VIEWS and, where it has several, ROOM_STATES.
#define ROOM_VIEW_BOUNDARY_TRIGGERS 24
#define ROOM_ACTION_TRIGGERS 20
#define ROOM_STEPS(steps) steps(SandFootstepSounds) steps(BoardsFootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(BoardsSurface, BoardsFootstepSounds, 1)                                      \
        heard(SandSurface, SandFootstepSounds, 4)
#define ROOM_WAYS_IN 7
#include "rooms/kit/room_tables.h"
