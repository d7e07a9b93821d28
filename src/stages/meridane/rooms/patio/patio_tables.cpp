// The patio's tables: its ground, views and lights, the ways in, and who stands there.
#include "actors/beasts.h"
#include "actors/strangers.h"
#include "actors/tower_scenes.h"
#include "stages/meridane/actors/tower_figures.h"
#include "stages/meridane/meridane_rooms.h"

// --- In its first state other things happen there than later.

#define ROOM_NAME MeridanePatio
// This and the macros up to the include are the parameters of room_tables.h, which builds the
// tables from them. They must stand before it.
#define ROOM_MODULE "meridane_patio"
// Each entry gives type, name and number of elements. What is declared here can then be named with
// OWN in the states and views below.
#define ROOM_TABLES(table)                                                                                   \
    table(WorldCollisionTrigger, Room1ActionTriggers, 12)                                                    \
        table(WorldCollisionTrigger, Rooms2And3ActionTriggers, 12) table(u8, Room2ViewMap, 20)               \
            table(u8, Room3ViewMap, 20) table(SpriteBatch, UnusedBackgroundSpriteBatches1, 2)                \
                table(SpriteBatch, UnusedBackgroundSpriteBatches2, 2)
// One row for each room state, in order. The first has triggers of its own; the second and third
// share theirs but differ in their view maps. When the soldier slumps and the state becomes 2,
// other actions therefore apply.
#define ROOM_STATES(same)                                                                                    \
    STATE(.actions = OWN(Room1ActionTriggers)),                                                              \
        STATE(.actions = OWN(Rooms2And3ActionTriggers), .views = OWN(Room2ViewMap)),                         \
        STATE(.actions = OWN(Rooms2And3ActionTriggers), .views = OWN(Room3ViewMap))
#define ROOM_MESH "06838"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 14
#define ROOM_OCCLUDERS 2
#define ROOM_STEPS(steps) steps(Class4FootstepSounds)
// Only class 4 is heard, and it names the footsteps declared just above, so the two must be
// changed together. The other classes here make no sound of their own.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(DefaultSurfaceProperties) silent(Class1SurfaceProperties, 1) silent(Class2SurfaceProperties, 2)   \
        silent(Class3SurfaceProperties, 3) heard(Class4SurfaceProperties, Class4FootstepSounds, 4)
#define ROOM_HAS_CLASS_8
// These belong to the room's lighting and are counted apart from the 14 glowing lamps in
// patio_effects.cpp.
#define ROOM_POINT_LIGHTS 24
// The rows stand in the order of the view numbers, 19 in all. The 13th and the 17th are written
// out with VIEW because they have sprite batches of their own; they carry no number, so only their
// position says which views they are.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 27, 7) view(3, 45, 15) view(4, 15, 5) view(5) view(6, 13, 4) view(7, 21, 5)              \
        view(8, 56, 20) view(9, 47, 15) view(10) view(11) view(12)                                           \
            VIEW(.batches = OWN(UnusedBackgroundSpriteBatches1)) view(14) view(15) view(16)                  \
                VIEW(.batches = OWN(UnusedBackgroundSpriteBatches2)) view(18, 20, 3) view(19, 30, 3)
// Counts the places where she can appear, which a door picks by its warp.
#define ROOM_WAYS_IN 4
#include "rooms/kit/room_tables.h"

namespace {

// --- Who stands here, by variant. The last row of each is the end.

AreaResource _gMeridanePatioVariant1ActorResources[3] = {{.taskTable = &gActor101900GrinningStrangerTaskDesc},
                                                         {.taskTable = &gPatioSwatMemberTaskDesc}};
// The variant of the ambush. Two rows are filled and the third is left zero, which makes the end,
// so an added figure needs a larger array.
AreaResource _gMeridanePatioVariant2ActorResources[3] = {
    {.taskTable = &gPatioLeapingStrangersTaskDesc}, {.taskTable = &gActor101900GrinningStrangerTaskDesc}};
// Only a rat and a moth; the people of the patio's scenes aren't loaded here.
AreaResource _gMeridanePatioVariant3ActorResources[3] = {{.taskTable = &gActor00700RatTaskDesc},
                                                         {.taskTable = &gActor00700MothTaskDesc}};
// This moth has another task table than the one in variant 3, so a change to one doesn't reach the
// other.
AreaResource _gMeridanePatioVariant4ActorResources[3] = {{.taskTable = &gActor300700MothTaskDesc},
                                                         {.taskTable = &gActor401000StrangerTaskDesc}};
// One stranger and the end, hence two elements.
AreaResource _gMeridanePatioVariant5ActorResources[2] = {{.taskTable = &gActor401000StrangerTaskDesc}};
// Nothing but the end row: the variant has placements, but no actors of its own.
AreaResource _gMeridanePatioVariant10ActorResources[1];
// Each array is entered under the room's module by a line of its own, so a new variant needs one
// here too.
ROOM_TABLE("meridane_patio", _gMeridanePatioVariant1ActorResources);
ROOM_TABLE("meridane_patio", _gMeridanePatioVariant2ActorResources);
ROOM_TABLE("meridane_patio", _gMeridanePatioVariant3ActorResources);
ROOM_TABLE("meridane_patio", _gMeridanePatioVariant4ActorResources);
ROOM_TABLE("meridane_patio", _gMeridanePatioVariant5ActorResources);
ROOM_TABLE("meridane_patio", _gMeridanePatioVariant10ActorResources);

} // namespace

// --- By which the stage finds them

AreaVariant gMeridanePatioAreaVariants[12] = {
    {},
    {gMeridaneStagePatioVariant1Placements, _gMeridanePatioVariant1ActorResources},
    {gMeridaneStagePatioVariant2Placements, _gMeridanePatioVariant2ActorResources},
    {gMeridaneStagePatioVariant3Placements, _gMeridanePatioVariant3ActorResources},
    {gMeridaneStagePatioVariant4Placements, _gMeridanePatioVariant4ActorResources},
    {gMeridaneStagePatioVariant5Placements, _gMeridanePatioVariant5ActorResources},
    {},
    {},
    {},
    {},
    {gMeridaneStagePatioVariant10Placements, _gMeridanePatioVariant10ActorResources},
};
// The variant's number is the index. The empty rows at 0 and 6 to 9 hold their places, so that
// variant 10 stands at 10; the twelfth row isn't written and is therefore empty as well.
ROOM_TABLE("meridane_patio", gMeridanePatioAreaVariants);
