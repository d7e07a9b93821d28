// How the promenade looks, and its ground: the second state of the room has walls of its own.
#include "stages/meridane/meridane_rooms.h"

// These macros are the input of room_tables.h, which builds the room's tables from them. They all
// have to be defined before it is included at the end.
#define ROOM_NAME MeridanePromenade
#define ROOM_MODULE "meridane_promenade"
#define ROOM_TABLES(table) table(u8, Room2ViewMap, 16) table(SpriteBatch, Views1And13SpriteBatches, 2)
// The first state takes what the room has by default. The second names its own collision grid and
// its own map of views, both declared in the lists around this one.
#define ROOM_STATES(same) same, STATE(.mesh = &OWN(Room2CollisionGrid), .views = OWN(Room2ViewMap))
#define ROOM_MESHES(mesh) mesh(Room1CollisionGrid, "04E1C") mesh(Room2CollisionGrid, "05610")
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 6
#define ROOM_STEPS(steps)                                                                                    \
    steps(SurfaceClass1FootstepSounds) steps(SurfaceClass2FootstepSounds) steps(SurfaceClass3FootstepSounds) \
        steps(SurfaceClass4FootstepSounds) steps(SurfaceClass7FootstepSounds)
// Each heard row names a footstep table from ROOM_STEPS, so a class must be added to both lists.
// Classes 5 and 6 do not occur here.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(DefaultSurfaceProperties) heard(SurfaceClass1Properties, SurfaceClass1FootstepSounds, 1)          \
        heard(SurfaceClass2Properties, SurfaceClass2FootstepSounds, 2)                                       \
            heard(SurfaceClass3Properties, SurfaceClass3FootstepSounds, 3)                                   \
                heard(SurfaceClass4Properties, SurfaceClass4FootstepSounds, 4)                               \
                    heard(SurfaceClass7Properties, SurfaceClass7FootstepSounds, 7)
#define ROOM_POINT_LIGHTS 25
// The order gives a row its view: the first is view 1 and the last view 13, and these two share
// their sprite batches. A row put in between would shift those after it.
#define ROOM_VIEWS(view)                                                                                     \
    VIEW(.batches = OWN(Views1And13SpriteBatches))                                                           \
    view(2, 74, 11) view(3, 17, 5) view(4, 56, 9) view(5, 83, 9) view(6, 63, 9) view(7, 32, 8)               \
        view(8, 46, 9) view(9, 78, 10) view(10) view(11) view(12)                                            \
            VIEW(.batches = OWN(Views1And13SpriteBatches))
#define ROOM_WAYS_IN 5
#include "rooms/kit/room_tables.h"
