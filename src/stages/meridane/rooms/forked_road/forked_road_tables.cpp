// How the forked road looks, its ground, and who stands there.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "stages/meridane/meridane_rooms.h"

// The ROOM_ macros from here on are the input of room_tables.h and must be defined before it is
// included.
#define ROOM_NAME MeridaneForkedRoad
#define ROOM_MODULE "meridane_forked_road"
#define ROOM_TABLES(table)                                                                                   \
    table(u8, Room2ViewMap, 12) table(u8, Room3ViewMap, 12) table(SpriteSource, Views3And12SpriteSources, 6) \
        table(SpriteBatch, Views3And12SpriteBatches, 3) table(SpriteSource, Views7And8SpriteSources, 58)     \
            table(SpriteBatch, Views7And8SpriteBatches, 6)
// The first state changes nothing, while the other two each bring a view map of their own. Both
// maps have 12 entries, as many as ROOM_VIEWS has views.
#define ROOM_STATES(same) same, STATE(.views = OWN(Room2ViewMap)), STATE(.views = OWN(Room3ViewMap))
#define ROOM_MESH "05630"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 7
#define ROOM_STEPS(steps) steps(SurfaceClass4FootstepSounds)
// A heard surface names its footstep sounds, which must also be listed in ROOM_STEPS; the silent
// ones have none.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(DefaultSurfaceProperties) silent(SurfaceClass2Properties, 2) silent(SurfaceClass3Properties, 3)   \
        heard(SurfaceClass4Properties, SurfaceClass4FootstepSounds, 4)
#define ROOM_POINT_LIGHTS 24
// Two views that show the same sprites point to one pair of arrays, so an edit to these tables
// changes both.
#define SAME_AS_VIEW_12                                                                                      \
    VIEW(.sources = OWN(Views3And12SpriteSources), .batches = OWN(Views3And12SpriteBatches))
#define SAME_AS_VIEW_8 VIEW(.sources = OWN(Views7And8SpriteSources), .batches = OWN(Views7And8SpriteBatches))
// The place in the list is the number of the view: the two shared entries after view(6) are 7 and
// 8. An entry put in or taken out shifts those behind it.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 85, 12) SAME_AS_VIEW_12 view(4) view(5, 6, 3) view(6)                                    \
        SAME_AS_VIEW_8 SAME_AS_VIEW_8 view(9) view(10) view(11, 62, 7) SAME_AS_VIEW_12
#define ROOM_WAYS_IN 5
#include "rooms/kit/room_tables.h"

namespace {

// --- Who stands here, by variant. The last row of each is the end.

#define RESOURCES(variant, rows, ...)                                                                        \
    AreaResource _gMeridaneForkedRoadVariant##variant##Resources[rows] = {__VA_ARGS__};                      \
    ROOM_TABLE("meridane_forked_road", _gMeridaneForkedRoadVariant##variant##Resources)
// The row count must be one more than the number of tasks given, so that the last row stays
// zeroed: 2 for one task here, 5 for the four of variant 22.
RESOURCES(2, 2, {.taskTable = &gActor301900GrinningStrangerTaskDesc});
RESOURCES(3, 3, {.taskTable = &gActor401000StrangerTaskDesc}, {.taskTable = &gActor300700RatTaskDesc});
// A name without an ampersand is an array, and the row points to its first descriptor.
RESOURCES(4, 2, {.taskTable = gActor105500MaggotCaterpillarTasks});
RESOURCES(7, 3, {.taskTable = gActor102000PawnGolemTasks}, {.taskTable = &gActor200700RatTaskDesc});
// The ambush test expects the scene in variants 4 and 8, which hold caterpillars, and not in 7.
RESOURCES(8, 2, {.taskTable = &gActor02600MaggotCaterpillarBodyTask});
RESOURCES(9, 2, {.taskTable = &gActor401800OddStrangerTaskDesc});
RESOURCES(10, 3, {.taskTable = &gActor00700RatTaskDesc}, {.taskTable = &gActor00700MothTaskDesc});
RESOURCES(11, 2, {.taskTable = gActor102400Tasks});
RESOURCES(12, 2, {.taskTable = gActor102500Tasks});
RESOURCES(13, 2, {.taskTable = &gActor02600MaggotCaterpillarBodyTask});
RESOURCES(14, 2, {.taskTable = &gActor103700BatTaskDesc});
RESOURCES(15, 2, {.taskTable = &gActor01500MindSucklerTaskDesc});
RESOURCES(16, 2, {.taskTable = &gActor103800BlackBeetleTaskDesc});
RESOURCES(20, 2, {.taskTable = &gActor101600ScavengerTaskDesc});
RESOURCES(21, 3, {.taskTable = &gActor104600SucklercephTaskDesc},
          {.taskTable = &gActor104600SkullStalkerTaskDesc});
RESOURCES(22, 5, {.taskTable = gActor107000SlouchTaskDescs}, {.taskTable = gActor107000SucklercephTaskDescs},
          {.taskTable = &gActor207200CreepingStrangerTaskDesc},
          {.taskTable = &gActor207200SkullStalkerTaskDesc});
#undef RESOURCES

} // namespace

// The number is pasted into both names, so a variant listed below needs a RESOURCES line above and
// placements under the same number, or the build fails.
#define VARIANT(number)                                                                                      \
    { gMeridaneStageForkedRoadVariant##number##Placements, _gMeridaneForkedRoadVariant##number##Resources }
// The index is the variant number, so the empty entries must stay: without those for 0 and 1,
// VARIANT(2) would land at index 0. Numbers 5, 6, 17 to 19 and 23 are empty as well.
AreaVariant gMeridaneForkedRoadAreaVariants[24] = {
    {},          {},         VARIANT(2),  VARIANT(3),  VARIANT(4),  {},          {},          VARIANT(7),
    VARIANT(8),  VARIANT(9), VARIANT(10), VARIANT(11), VARIANT(12), VARIANT(13), VARIANT(14), VARIANT(15),
    VARIANT(16), {},         {},          {},          VARIANT(20), VARIANT(21), VARIANT(22), {},
};
#undef VARIANT
ROOM_TABLE("meridane_forked_road", gMeridaneForkedRoadAreaVariants);
