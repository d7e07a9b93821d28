// The bridge's tables: it lies in the water at first and stands above it later, with ground and views of its
// own each time. And who is there.
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/bridge/bridge.h"

// Describes the bridge to the shared room kit and says who is placed there. The macros list
// tables, states, surfaces and views, and room_tables.h reads them, so they have to be defined
// before it is included. After that come the actors by variant: a resource table for each kind of
// visit, gathered into one array that is indexed by the variant number.
#define ROOM_NAME MeridaneBridge
#define ROOM_MODULE "meridane_bridge"
#define ROOM_TABLES(table)                                                                                   \
    table(WorldCollisionTrigger, Room1ActionTriggers, 7)                                                     \
        table(WorldCollisionTrigger, Room2ActionTriggers, 7) table(u8, Room2ViewMap, 12)                     \
            table(SpriteSource, KeypadSpriteSources, 40) table(SpriteBatch, KeypadSpriteBatches, 37)         \
                table(SpriteSource, ArrivalSpriteSources, 9) table(SpriteBatch, ArrivalSpriteBatches, 5)
// The first state names just its triggers. The second, with the bridge raised, also brings its own
// collision mesh and view map, since she then walks on the deck.
#define ROOM_STATES(same)                                                                                    \
    STATE(.actions = OWN(Room1ActionTriggers)),                                                              \
        STATE(.mesh = &OWN(Room2Collision), .actions = OWN(Room2ActionTriggers), .views = OWN(Room2ViewMap))
#define ROOM_MESHES(mesh) mesh(Room1Collision, "0D2DC") mesh(Room2Collision, "0E0D4")
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_STEPS(steps) steps(Surface2FootstepSounds) steps(Surface4FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(BlockingSurfaceProperties) silent(Surface1Properties, 1)                                          \
        heard(Surface2Properties, Surface2FootstepSounds, 2)                                                 \
            heard(Surface4Properties, Surface4FootstepSounds, 4) silent(Surface7Properties, 7)
#define ROOM_POINT_LIGHTS 25
// Order counts here: the two entries without a number stand eighth and tenth, between the numbered
// ones, and bring sprites of their own.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 104, 13) view(3, 112, 19) view(4, 153, 17) view(5, 112, 18) view(6, 142, 19)             \
        view(7, 133, 18) VIEW(.sources = OWN(KeypadSpriteSources), .batches = OWN(KeypadSpriteBatches))      \
            view(9) VIEW(.sources = OWN(ArrivalSpriteSources), .batches = OWN(ArrivalSpriteBatches))
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

// What makes those who are here, by variant. The last row of each is the end.
AreaResource _gMeridaneBridgeDefaultAreaResources[2] = {{.taskTable = &gMeridaneBridgeSwimmerTaskDesc}};
// A single empty row, which is the end at once: variants 2 and 3 have no swimmers, so the keypad
// tests enter with variant 2.
AreaResource _gMeridaneBridgeVariant2AreaResources[1], _gMeridaneBridgeVariant3AreaResources[1];
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeDefaultAreaResources);
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeVariant2AreaResources);
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeVariant3AreaResources);

} // namespace

// Indexed by variant. Entry 0 is empty, 1 to 3 are filled, and 4 to 11 stay zero.
AreaVariant gMeridaneBridgePlacementVariants[12] = {
    {},
    {gMeridaneStageBridgeDefaultPlacements, _gMeridaneBridgeDefaultAreaResources},
    {gMeridaneStageBridgeVariant2Placements, _gMeridaneBridgeVariant2AreaResources},
    {gMeridaneStageBridgeVariant3Placements, _gMeridaneBridgeVariant3AreaResources},
};
ROOM_TABLE("meridane_bridge", gMeridaneBridgePlacementVariants);

// Left without values here; the next line ties it to its record by name. The length has to fit
// that record.
SVECTOR gMeridaneBridgeMovieEnemyHeightPath[190];
CY_ARRAY("rooms/meridane/bridge/keypad_movie_enemy_heights", gMeridaneBridgeMovieEnemyHeightPath);
