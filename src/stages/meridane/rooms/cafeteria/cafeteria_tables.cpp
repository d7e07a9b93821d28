// The cafeteria's tables: its ground, views and lights, the ways in, and who stands there.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "actors/strangers.h"
#include "actors/tower_scenes.h"
#include "gameplay/areas/area.h"
#include "stages/meridane/actors/cafeteria_boss_stranger/cafeteria_boss_stranger.h"
#include "stages/meridane/meridane_rooms.h"

// --- Its lamps lie in records that scenes name, too.

WorldCoordPointLight gMeridaneCafeteriaPointLights[15];
// Fifteen entries, as in the point lights. The room's lights below only point at both arrays, so a
// new size must be matched in the data that fills them.
WorldCoordSpotLight gMeridaneCafeteriaSpotLightStorage[15];
// Holds pointers, not copies: a change to a lamp in either array is seen by whoever reads the
// room's lights.
WorldCoordRoomLights gMeridaneCafeteriaRoomLights = {.pointLights = gMeridaneCafeteriaPointLights,
                                                     .coneLights = gMeridaneCafeteriaSpotLightStorage};
ROOM_TABLE("meridane_cafeteria", gMeridaneCafeteriaPointLights);
ROOM_TABLE("meridane_cafeteria", gMeridaneCafeteriaSpotLightStorage);
ROOM_TABLE("meridane_cafeteria", gMeridaneCafeteriaRoomLights);

// From here to the include of room_tables.h the macros are that header's input. It builds the
// room's tables from them, so they must all be defined before it, and a change to one has no
// effect if placed after it.
#define ROOM_NAME MeridaneCafeteria
#define ROOM_MODULE "meridane_cafeteria"
// Lists type, name and length once; the macro passed as table decides what is made of each entry.
// OWN(name) further down refers to these names, so an entry must be listed here before a state or
// view can use it.
#define ROOM_TABLES(table)                                                                                   \
    table(WorldCollisionTrigger, Rooms1To3ViewBoundaries, 16)                                                \
        table(WorldCollisionTrigger, Room4ViewBoundaries, 18)                                                \
            table(WorldCollisionTrigger, Room1ActionTriggers, 16)                                            \
                table(WorldCollisionTrigger, Rooms2To4ActionTriggers, 20)                                    \
                    table(WorldCollisionOccluder, SightOccluders, 2) table(u8, Rooms2And3ViewMap, 24)        \
                        table(u8, Room4ViewMap, 24) table(SpriteBatch, Views1And4SpriteBatches, 2)           \
                            table(SpriteBatch, View5SpriteBatches, 2)                                        \
                                table(SpriteDrawArea, View5DrawAreas, 2)                                     \
                                    table(SpriteSource, Views14And22SpriteSources, 31)                       \
                                        table(SpriteBatch, Views14And22SpriteBatches, 17)
// What the second, third and fourth states have in common: the same action triggers and sight
// occluders. Only the view boundaries and the view map differ, so those are the parameters.
#define LATER(boundaryTable, viewMap)                                                                        \
    STATE(.boundaries = OWN(boundaryTable), .actions = OWN(Rooms2To4ActionTriggers),                         \
          .occluders = OWN(SightOccluders), .views = OWN(viewMap))
// Four states, told apart by their order. The first has action triggers of its own and names no
// view map; the second and third are alike; the fourth brings its own boundaries and map, which
// must be changed together.
#define ROOM_STATES(same)                                                                                    \
    STATE(.boundaries = OWN(Rooms1To3ViewBoundaries), .actions = OWN(Room1ActionTriggers),                   \
          .occluders = OWN(SightOccluders)),                                                                 \
        LATER(Rooms1To3ViewBoundaries, Rooms2And3ViewMap),                                                   \
        LATER(Rooms1To3ViewBoundaries, Rooms2And3ViewMap), LATER(Room4ViewBoundaries, Room4ViewMap)
#define ROOM_MESH "0B1E8"
#define ROOM_COLLISION_TABLE CollisionRooms
// Three sets of steps serve four surfaces, since the third and fourth share one.
#define ROOM_STEPS(steps)                                                                                    \
    steps(Surface1FootstepSounds) steps(Surface2FootstepSounds) steps(Surfaces3And4FootstepSounds)
// The silent surface comes first and the heard ones carry 1 to 4. Number, properties and steps
// stand in one row, so a new surface needs its steps listed in ROOM_STEPS too.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurfaceProperties) heard(Surface1Properties, Surface1FootstepSounds, 1)                     \
        heard(Surface2Properties, Surface2FootstepSounds, 2)                                                 \
            heard(Surface3Properties, Surfaces3And4FootstepSounds, 3)                                        \
                heard(Surface4Properties, Surfaces3And4FootstepSounds, 4)
#define ROOM_LIGHTS gMeridaneCafeteriaRoomLights
#define ROOM_AMBIENT_TABLE gMeridaneCafeteriaViewAmbientColors
// Views 14 and 22 show the same sprites. Naming the pair of tables once keeps sources and batches
// matched in both.
#define SAME_AS_VIEW_14                                                                                      \
    VIEW(.sources = OWN(Views14And22SpriteSources), .batches = OWN(Views14And22SpriteBatches))
// There are 24 entries, as many as a view map has. Those written with VIEW or SAME_AS_VIEW_14
// carry no number and count by position alone: 1, 4, 5, 14 and 22. Inserting or dropping one would
// shift the views after it. Views 1 and 4 share their batches, and view 5 alone adds draw areas.
#define ROOM_VIEWS(view)                                                                                     \
    VIEW(.batches = OWN(Views1And4SpriteBatches))                                                            \
    view(2, 40, 10) view(3, 67, 19) VIEW(.batches = OWN(Views1And4SpriteBatches))                            \
        VIEW(.batches = OWN(View5SpriteBatches), .drawAreas = OWN(View5DrawAreas)) view(6, 39, 6) view(7)    \
            view(8) view(9) view(10) view(11, 7, 3) view(12, 2, 3) view(13) SAME_AS_VIEW_14 view(15, 12, 3)  \
                view(16) view(17) view(18) view(19) view(20) view(21, 75, 19)                                \
                    SAME_AS_VIEW_14 view(23, 16, 5) view(24, 1, 3)
#include "rooms/kit/room_tables.h"

DirectionWarpEntry gMeridaneCafeteriaWarps[3];
ROOM_TABLE("meridane_cafeteria", gMeridaneCafeteriaWarps);

namespace {

// --- Who stands here, by variant. The last row of each is the end.

AreaResource _gMeridaneCafeteriaOpeningSceneResources[4] = {{.taskTable = &gCafeteriaBossStrangerTaskDesc},
                                                            {.taskTable = gActor202900WomanTaskDescriptors},
                                                            {.taskTable = gActor310600OrskFenwrightTasks}};
// Differs from the opening in its second row, where the grinning stranger takes the woman's place.
// Three rows in an array of four leave the last one zeroed as the end, so another figure needs a
// larger array as well.
AreaResource _gMeridaneCafeteriaBattleSceneResources[4] = {
    {.taskTable = &gCafeteriaBossStrangerTaskDesc},
    {.taskTable = &gActor210600GrinningStrangerTaskDesc},
    {.taskTable = gActor310600OrskFenwrightTasks}};
// This table and the next name the same task. How many stand in the room is therefore not decided
// here but by the placements of variants 3 and 4, which use them.
AreaResource _gMeridaneCafeteriaSingleOddStrangerResources[2] = {
    {.taskTable = &gActor401800OddStrangerTaskDesc}};
AreaResource _gMeridaneCafeteriaPairOddStrangerResources[2] = {
    {.taskTable = &gActor401800OddStrangerTaskDesc}};
AreaResource _gMeridaneCafeteriaBoneSucklerResources[2] = {{.taskTable = &gActor101200BoneSucklerTaskDesc}};
AreaResource _gMeridaneCafeteriaRookGolemResources[2] = {{.taskTable = gActor05700RookGolemTasks}};
// Ties each table to the room's module by its name; a new table needs its own row here, after its
// definition.
ROOM_TABLE("meridane_cafeteria", _gMeridaneCafeteriaOpeningSceneResources);
ROOM_TABLE("meridane_cafeteria", _gMeridaneCafeteriaBattleSceneResources);
ROOM_TABLE("meridane_cafeteria", _gMeridaneCafeteriaSingleOddStrangerResources);
ROOM_TABLE("meridane_cafeteria", _gMeridaneCafeteriaPairOddStrangerResources);
ROOM_TABLE("meridane_cafeteria", _gMeridaneCafeteriaBoneSucklerResources);
ROOM_TABLE("meridane_cafeteria", _gMeridaneCafeteriaRookGolemResources);

} // namespace

// The index is the variant's number, so the empty rows 0 and 6 must stay to keep the others in
// place. Row 1 is the opening and row 2 the fight. Eight rows are written out; 8 to 10 are zeroed
// and name neither placements nor figures.
AreaVariant gMeridaneCafeteriaAreaVariants[11] = {
    {},
    {gMeridaneStageCafeteriaVariant1Placements, _gMeridaneCafeteriaOpeningSceneResources},
    {gMeridaneStageCafeteriaVariant2Placements, _gMeridaneCafeteriaBattleSceneResources},
    {gMeridaneStageCafeteriaVariant3Placements, _gMeridaneCafeteriaSingleOddStrangerResources},
    {gMeridaneStageCafeteriaVariant4Placements, _gMeridaneCafeteriaPairOddStrangerResources},
    {gMeridaneStageCafeteriaVariant5Placements, _gMeridaneCafeteriaBoneSucklerResources},
    {},
    {gMeridaneStageCafeteriaVariant7Placements, _gMeridaneCafeteriaRookGolemResources},
};
ROOM_TABLE("meridane_cafeteria", gMeridaneCafeteriaAreaVariants);
