// The roof garden's tables: its ground, views and lights, the ways in, and who is here.
#include "actors/beasts.h"
#include "stages/meridane/actors/tower_figures.h"
#include "stages/meridane/meridane_rooms.h"

// These macros are the input of room_tables.h, so they have to be defined above its include.
#define ROOM_NAME MeridaneRoofGarden
#define ROOM_MODULE "meridane_roof_garden"
#define ROOM_COLLISION_TABLE CollisionRoomResources
#define ROOM_MESH "07EE4"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 7
#define ROOM_OCCLUDERS 2
#define ROOM_STEPS(steps) steps(FootstepSounds)
// A list written as a macro that takes macros: whoever expands it decides what silent and heard
// become. Classes 1 and 2 share the FootstepSounds that ROOM_STEPS names, and their last argument
// tells them apart.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurfaceProperties) heard(SurfaceClass1Properties, FootstepSounds, 1)                        \
        heard(SurfaceClass2Properties, FootstepSounds, 2)
#define ROOM_POINT_LIGHTS 14
// Views 2 to 5 pass two arguments more than 1, 6 and 7, so whatever is given as view must accept
// both forms.
#define ROOM_VIEWS(view) view(1) view(2, 26, 3) view(3, 57, 9) view(4, 21, 6) view(5, 47, 5) view(6) view(7)
#define ROOM_CAMERAS 8
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant. The last row of each is the end.

AreaResource _gMeridaneRoofGardenVariant1Resources[3] = {{.taskTable = gRoofGardenSwatMemberViewFigureTasks},
                                                         {.taskTable = gActor205500MaggotCaterpillarTasks}};
// Two rows are written and the third is zeroed by the language, which makes the end. One more
// creature needs a larger array.
AreaResource _gMeridaneRoofGardenVariant2Resources[3] = {{.taskTable = gActor205500MaggotCaterpillarTasks},
                                                         {.taskTable = &gActor00700MothTaskDesc}};
AreaResource _gMeridaneRoofGardenVariant7Resources[3] = {
    {.taskTable = gRoofGardenSwatMemberViewFigureTasks},
    {.taskTable = &gActor202600MaggotCaterpillarBodyTask}};
// 7 and 8 pair up like 1 and 2, with another caterpillar task: the odd one has the figure, the
// even one the moth.
AreaResource _gMeridaneRoofGardenVariant8Resources[3] = {
    {.taskTable = &gActor202600MaggotCaterpillarBodyTask}, {.taskTable = &gActor00700MothTaskDesc}};
ROOM_TABLE("meridane_roof_garden", _gMeridaneRoofGardenVariant1Resources);
ROOM_TABLE("meridane_roof_garden", _gMeridaneRoofGardenVariant2Resources);
ROOM_TABLE("meridane_roof_garden", _gMeridaneRoofGardenVariant7Resources);
ROOM_TABLE("meridane_roof_garden", _gMeridaneRoofGardenVariant8Resources);

} // namespace

// --- By which the stage finds them

AreaVariant gMeridaneRoofGardenAreaVariants[12] = {
    {},
    {gMeridaneStageRoofGardenVariant1Placements, _gMeridaneRoofGardenVariant1Resources},
    {gMeridaneStageRoofGardenVariant2Placements, _gMeridaneRoofGardenVariant2Resources},
    {},
    {},
    {},
    {},
    {gMeridaneStageRoofGardenVariant7Placements, _gMeridaneRoofGardenVariant7Resources},
    {gMeridaneStageRoofGardenVariant8Placements, _gMeridaneRoofGardenVariant8Resources},
};
// Each filled entry stands at the index of its variant, so the empty braces must stay to keep 7
// and 8 in place. Nine entries are written; the last three are zeroed.
ROOM_TABLE("meridane_roof_garden", gMeridaneRoofGardenAreaVariants);

// --- What lies here

CY_MODEL("meridane_roof_garden", gMeridaneRoofGardenArmoryCardkeyPickupModel, 1);
