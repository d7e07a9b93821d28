// The sanctuary's tables: its ground, views and lights, the ways in, and who stands there.
#include "actors/tower_scenes.h"
#include "stages/meridane/actors/tower_figures.h"
#include "stages/meridane/meridane_rooms.h"

#define ROOM_NAME MeridaneSanctuary
#define ROOM_MODULE "meridane_sanctuary"
#define ROOM_MESH "05FA8"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 18
#define ROOM_ACTION_TRIGGERS 17
#define ROOM_STEPS(steps) steps(SurfaceClass1FootstepSounds) steps(SurfaceClass2FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(DefaultSurfaceProperties) heard(SurfaceClass1Properties, SurfaceClass1FootstepSounds, 1)          \
        heard(SurfaceClass2Properties, SurfaceClass2FootstepSounds, 2)
#define ROOM_POINT_LIGHTS 9
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 40, 6) view(3, 50, 8) view(4, 46, 10) view(5, 41, 9) view(6, 32, 6) view(7, 24, 7)       \
        view(8, 9, 4) view(9, 4, 3) view(10) view(11, 8, 3) view(12, 32, 5) view(13, 5, 3) view(14, 8, 3)    \
            view(15) view(16, 38, 5)
#define ROOM_WAYS_IN 3
#include "rooms/kit/room_tables.h"

namespace {

// --- Who stands here, by variant. The last row of each is the end.

AreaResource _gMeridaneSanctuaryOstraneAndOrskResources[3] = {
    {.taskTable = &gSanctuaryOstraneTaskDesc}, {.taskTable = &gActor210700OrskFenwrightTaskDesc}};
AreaResource _gMeridaneSanctuaryOrskResources[2] = {{.taskTable = &gActor210700OrskFenwrightTaskDesc}};
ROOM_TABLE("meridane_sanctuary", _gMeridaneSanctuaryOstraneAndOrskResources);
ROOM_TABLE("meridane_sanctuary", _gMeridaneSanctuaryOrskResources);

} // namespace

// --- By which the stage finds them. In variant 3 nobody is left.

AreaVariant gMeridaneSanctuaryAreaVariants[12] = {
    {},
    {gMeridaneStageSanctuaryOstraneAndOrskPlacements, _gMeridaneSanctuaryOstraneAndOrskResources},
    {gMeridaneStageSanctuaryOrskPlacements, _gMeridaneSanctuaryOrskResources},
};
ROOM_TABLE("meridane_sanctuary", gMeridaneSanctuaryAreaVariants);

// --- What lies here

CY_MODEL_KEYED("model/meridane_sanctuary/_gItemBoxModel", gMeridaneSanctuaryItemBoxModel, 3);
CY_MODEL_KEYED("model/meridane_sanctuary/_gMeridaneSanctuaryRedKeyPickupModel",
               gMeridaneSanctuaryRedKeyPickupModel, 1);
