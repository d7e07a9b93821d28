// The square with the telephone, where the heroine arrives. It has no task: the engine's default answers open
// all its doors.
#include "stages/meridane/rooms.h"

// A character whose module may be missing.
[[gnu::weak]] extern TaskDesc gSquareGrinningStrangerTaskDesc;

// --- Its tables

#define ROOM_NAME MeridaneSquare
#define ROOM_MODULE "meridane_square"
#define ROOM_MESH "07BDC"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 16
#define ROOM_ACTION_TRIGGERS 26
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(DefaultSurfaceProperties) heard(Class4SurfaceProperties, FootstepSounds, 4)
#define ROOM_POINT_LIGHTS 16
#define ROOM_AMBIENT_TABLE _gMeridaneSquareAmbientTable
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3, 73, 11) view(4, 41, 5) view(5, 31, 5) view(6, 91, 12) view(7, 94, 18)            \
        view(8, 53, 13) view(9) view(10) view(11) view(12) view(13) view(14) view(15)
#define ROOM_WAYS_IN 7
#include "rooms/kit/room_tables.h"

namespace {

AreaResource _gMeridaneSquareVariant1Resources[2] = {{.taskTable = &gSquareGrinningStrangerTaskDesc}};
ROOM_TABLE("meridane_square", _gMeridaneSquareVariant1Resources);

} // namespace

AreaVariant gMeridaneSquareAreaVariants[3] = {
    {},
    {gMeridaneStageSquareVariant1Placements, _gMeridaneSquareVariant1Resources},
};
ROOM_TABLE("meridane_square", gMeridaneSquareAreaVariants);
