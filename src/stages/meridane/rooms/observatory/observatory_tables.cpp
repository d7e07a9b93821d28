// The observatory's tables: its ground, views and lights, and who stands there.
#include "actors/beasts.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "stages/meridane/meridane_rooms.h"

// From here to the include stands what room_tables.h works from. Where the landing pad declares
// its triggers and lights itself, this room gives only counts for them.
#define ROOM_NAME MeridaneObservatory
#define ROOM_MODULE "meridane_observatory"
#define ROOM_TABLES(table)                                                                                   \
    table(u8, Room2ViewMap, 8) table(AreaPlacement, Variant11Placements, 2)                                  \
        table(AreaPlacement, Variant12Placements, 2) table(AreaPlacement, Variant13Placements, 7)            \
            table(AreaPlacement, Variant14Placements, 3) table(AreaPlacement, Variant15Placements, 3)        \
                table(AreaPlacement, Variant16Placements, 2) table(AreaPlacement, Variant17Placements, 2)
// Two states: the first entry is taken as it comes, the second gives its own map of views.
#define ROOM_STATES(same) same, STATE(.views = OWN(Room2ViewMap))
#define ROOM_MESH "03490"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 10
#define ROOM_ACTION_TRIGGERS 9
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurfaceProperties) heard(FootstepSurfaceProperties, FootstepSounds, 1)
#define ROOM_POINT_LIGHTS 12
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 49, 7) view(3, 61, 22) view(4, 67, 12) view(5) view(6, 29, 6) view(7, 36, 8)             \
        view(8, 81, 10)
#define ROOM_WAYS_IN 4
#include "rooms/kit/room_tables.h"

namespace {

// What makes those who stand here, by variant. The last row of each is the end.
#define RESOURCES(variants, rows, ...)                                                                       \
    AreaResource _gMeridaneObservatory##variants##Resources[rows] = {__VA_ARGS__};                           \
    ROOM_TABLE("meridane_observatory", _gMeridaneObservatory##variants##Resources)
// Two rows are one written and one zeroed as the end. A single descriptor is passed by its
// address, while an array such as gActor101100Tasks is passed by its name alone.
RESOURCES(Variant1, 2, {.taskTable = &gActor301900GrinningStrangerTaskDesc});
RESOURCES(Variant2, 2, {.taskTable = gActor101100Tasks});
RESOURCES(Variant3, 2, {.taskTable = &gActor103700BatTaskDesc});
RESOURCES(Variant7, 2, {.taskTable = gActor01100Tasks});
RESOURCES(Variant10, 2, {.taskTable = &gActor401300HornedStrangerTaskDesc});
RESOURCES(Variant11, 2, {.taskTable = &gActor401000StrangerTaskDesc});
// Variants 12 and 13 have placements of their own but share these resources.
RESOURCES(Variants12And13, 2, {.taskTable = &gActor101200BoneSucklerTaskDesc});
RESOURCES(Variant14, 2, {.taskTable = &gActor04000BloodSucklerTaskDesc});
// Nothing is passed, so the one row is the end itself: this variant has placements but no task
// table.
RESOURCES(Variant15, 1);
RESOURCES(Variant16, 2, {.taskTable = &gActor401800OddStrangerTaskDesc});
RESOURCES(Variant17, 2, {.taskTable = &gActor101900GrinningStrangerTaskDesc});
#undef RESOURCES

} // namespace

// For variants whose placements are declared by the stage; one number gives both names.
#define OF_STAGE(number)                                                                                     \
    { gMeridaneStageObservatoryVariant##number##Placements, _gMeridaneObservatoryVariant##number##Resources }
// For variants whose placements come from ROOM_TABLES above. The resources are named separately
// because 12 and 13 use one table under a name of its own.
#define VARIANT(number, resources)                                                                           \
    { _gMeridaneObservatoryVariant##number##Placements, _gMeridaneObservatory##resources##Resources }
// The index is the variant, so the empty rows 4 to 6, 8 and 9 keep 7 and 10 in their places; drop
// one and each later variant moves down. Eighteen rows are written, and row 18 stays zeroed.
AreaVariant gMeridaneObservatoryAreaVariants[19] = {
    {},
    OF_STAGE(1),
    OF_STAGE(2),
    OF_STAGE(3),
    {},
    {},
    {},
    OF_STAGE(7),
    {},
    {},
    OF_STAGE(10),
    VARIANT(11, Variant11),
    VARIANT(12, Variants12And13),
    VARIANT(13, Variants12And13),
    VARIANT(14, Variant14),
    VARIANT(15, Variant15),
    VARIANT(16, Variant16),
    VARIANT(17, Variant17),
};
#undef OF_STAGE
#undef VARIANT
ROOM_TABLE("meridane_observatory", gMeridaneObservatoryAreaVariants);
