// How the fire escape looks, and its ground.
#include "stages/meridane/meridane_rooms.h"

// All these definitions are input to room_tables.h, which is therefore included last.
#define ROOM_NAME MeridaneFireEscape
#define ROOM_MODULE "meridane_fire_escape"
// The sprite tables that ROOM_VIEWS takes up by OWN. A name or count changed here has to fit the
// views below.
#define ROOM_TABLES(table)                                                                                   \
    table(SpriteBatch, Views9And10SpriteBatches, 2) table(SpriteDrawArea, View6SpriteDrawAreas, 2)           \
        table(SpriteDrawArea, View9SpriteDrawAreas, 2) table(SpriteBatch, View6SpriteBatches, 2)
#define ROOM_MESH "04CE8"
#define ROOM_COLLISION_TABLE CollisionRoomResources
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
// The room switches place 5 and the test reads it as actionTriggers[5], so the order of these
// triggers matters and not just their number.
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_OCCLUDERS 2
#define ROOM_STEPS(steps)                                                                                    \
    steps(DefaultFootstepSounds) steps(SurfaceClass1FootstepSounds) steps(SurfaceClass3FootstepSounds)
// The number at the end of a row is the surface's class; the default row has none. Classes 2 and 6
// are silent and name no steps. A heard surface needs its steps listed in ROOM_STEPS.
#define ROOM_SURFACES(silent, heard)                                                                         \
    heard(DefaultSurfaceProperties, DefaultFootstepSounds)                                                   \
        heard(SurfaceClass1Properties, SurfaceClass1FootstepSounds, 1) silent(SurfaceClass2Properties, 2)    \
            heard(SurfaceClass3Properties, SurfaceClass3FootstepSounds, 3)                                   \
                silent(SurfaceClass6Properties, 6)
#define ROOM_POINT_LIGHTS 5
// Ten views in order. The VIEW entries carry no number, so their position gives it: they are 6, 9
// and 10. The last two share their sprite batches, but only 9 has draw areas. An entry put in
// between would shift those after it.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3, 13, 3) view(4) view(5, 5, 3)                                                     \
        VIEW(.batches = OWN(View6SpriteBatches), .drawAreas = OWN(View6SpriteDrawAreas)) view(7, 5, 3)       \
            view(8) VIEW(.batches = OWN(Views9And10SpriteBatches), .drawAreas = OWN(View9SpriteDrawAreas))   \
                VIEW(.batches = OWN(Views9And10SpriteBatches))
#define ROOM_CAMERAS 9
#define ROOM_WAYS_IN 3
#include "rooms/kit/room_tables.h"
