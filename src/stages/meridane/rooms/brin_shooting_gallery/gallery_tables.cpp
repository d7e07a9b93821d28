// The gallery's tables: its ground, views and two sets of lights, the ways in, and who stands there.
#include "port/assets/location_rows.h"
#include "stages/meridane/actors/shooting_gallery_targets/shooting_gallery_targets.h"
#include "stages/meridane/actors/tower_figures.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"

// Holds the room's data and ties each table to the room's module by name, so that the tables can
// point at one another: collision resources at grid and triggers, light sets at their lamps, the
// area variant at its tasks. The ROOM_ macros further down are the input for the shared
// room_tables.h, which builds the remaining tables from them. One function changes anything at run
// time: it swaps the light set to which the lighting table points.
#define GALLERY_TABLE(table) ROOM_TABLE("brin_shooting_gallery", table)

// --- The ground. The code puts two barriers into it.

WorldCollisionGrid gBrinShootingGalleryCollisionGrid;
WorldCollisionTrigger gBrinShootingGalleryViewBoundaryTriggers[28], gBrinShootingGalleryActionTriggers[21];
GALLERY_TABLE(gBrinShootingGalleryCollisionGrid);
GALLERY_TABLE(gBrinShootingGalleryViewBoundaryTriggers);
GALLERY_TABLE(gBrinShootingGalleryActionTriggers);
// The grid is named twice: above as a table of the room, here as its collision data.
CY_COLLISION("brin_shooting_gallery_collision_grid", gBrinShootingGalleryCollisionGrid);

WorldCollisionRoomResources gBrinShootingGalleryCollisionRoomResources[] = {
    {&gBrinShootingGalleryCollisionGrid, gBrinShootingGalleryViewBoundaryTriggers,
     gBrinShootingGalleryActionTriggers, nullptr}};
GALLERY_TABLE(gBrinShootingGalleryCollisionRoomResources);
CY_LOCATION_TABLE(gBrinShootingGalleryCollisionRoomResources);

// --- Its lamps, and those of a course in which she stands at the range's end

WorldCoordPointLight gBrinShootingGalleryDefaultPointLights[14], gBrinShootingGalleryAlternatePointLights[18];
WorldCoordLight gBrinShootingGalleryAlternateDirectionalLights[1];
WorldCoordSpotLight gBrinShootingGalleryAlternateConeLights[15];
// The default set has point lights alone. The kinds left out are null, whereas the alternate set
// fills all three.
WorldCoordRoomLights gBrinShootingGalleryDefaultRoomLights = {.pointLights =
                                                                  gBrinShootingGalleryDefaultPointLights};
WorldCoordRoomLights gBrinShootingGalleryAlternateRoomLights = {
    .directionalLights = gBrinShootingGalleryAlternateDirectionalLights,
    .pointLights = gBrinShootingGalleryAlternatePointLights,
    .coneLights = gBrinShootingGalleryAlternateConeLights};
GALLERY_TABLE(gBrinShootingGalleryDefaultPointLights);
GALLERY_TABLE(gBrinShootingGalleryAlternatePointLights);
GALLERY_TABLE(gBrinShootingGalleryAlternateDirectionalLights);
GALLERY_TABLE(gBrinShootingGalleryAlternateConeLights);
GALLERY_TABLE(gBrinShootingGalleryDefaultRoomLights);
GALLERY_TABLE(gBrinShootingGalleryAlternateRoomLights);

// --- What is left

#define ROOM_NAME BrinShootingGallery
#define ROOM_MODULE "brin_shooting_gallery"
#define ROOM_STEPS(steps) steps(Surface1FootstepSounds) steps(Surface4FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(DefaultSurfaceProperties) heard(Surface1Properties, Surface1FootstepSounds, 1)                    \
        heard(Surface4Properties, Surface4FootstepSounds, 4)
// The room starts with the default set, until a script asks for the other.
#define ROOM_LIGHTS gBrinShootingGalleryDefaultRoomLights
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3) view(4) view(5) view(6) view(7) view(8, 60, 20) view(9) view(10) view(11)        \
        view(12) view(13) view(14) view(15) view(16) view(17) view(18, 60, 20)
// These macros must all stand before the include, which reads them.
#define ROOM_WAYS_IN 7
#include "rooms/kit/room_tables.h"

// Changes a pointer in the first row and leaves both sets untouched, so it can be called
// repeatedly and in either direction.
void brinShootingGallerySelectRoomLights(bool isAlternate) {
    gBrinShootingGalleryRoomLightingTable[0].lights =
        isAlternate ? &gBrinShootingGalleryAlternateRoomLights : &gBrinShootingGalleryDefaultRoomLights;
}

namespace {

// Two rows for three places: the last one stays zeroed.
AreaResource _gBrinShootingGalleryVariant1Resources[3] = {
    {.taskTable = gShootingGalleryTargetsTaskDescriptors},
    {.taskTable = gShootingGalleryTobrinTobrinTaskDescs}};
GALLERY_TABLE(_gBrinShootingGalleryVariant1Resources);

} // namespace

// Of the twelve variants only number 1 has placements and tasks; 0 and 2 to 11 are empty.
AreaVariant gBrinShootingGalleryAreaVariants[12] = {
    {}, {gMeridaneStageBrinShootingGalleryPlacements, _gBrinShootingGalleryVariant1Resources}};
GALLERY_TABLE(gBrinShootingGalleryAreaVariants);
