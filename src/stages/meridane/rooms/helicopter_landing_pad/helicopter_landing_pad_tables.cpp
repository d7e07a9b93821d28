// The landing pad's tables: its ground, views and lights, the ways in, and who is there.
#include "stages/meridane/actors/tower_figures.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"

// --- Tables that have their own names on the disc

WorldCollisionTrigger gMeridaneHelicopterLandingPadActionTriggers[9];
WorldCollisionOccluder gMeridaneHelicopterLandingPadSightOccluders[2];
// The string is the one that ROOM_MODULE holds further down, where the macro isn't defined yet. If
// the module is renamed, the macro and the lines that spell it out have to change together.
ROOM_TABLE("meridane_helicopter_landing_pad", gMeridaneHelicopterLandingPadActionTriggers);
ROOM_TABLE("meridane_helicopter_landing_pad", gMeridaneHelicopterLandingPadSightOccluders);

namespace {

WorldCoordLight _gMeridaneHelicopterLandingPadDirectionalLights[1];
WorldCoordPointLight _gMeridaneHelicopterLandingPadPointLights[22];
ROOM_TABLE("meridane_helicopter_landing_pad", _gMeridaneHelicopterLandingPadDirectionalLights);
ROOM_TABLE("meridane_helicopter_landing_pad", _gMeridaneHelicopterLandingPadPointLights);

} // namespace

// Takes the addresses of the two arrays above but none of their lengths, so a change of the 1 or
// the 22 isn't carried along by this initializer. The arrays are private to this source; another
// source can name only this struct.
WorldCoordRoomLights gMeridaneHelicopterLandingPadRoomLights = {
    .directionalLights = _gMeridaneHelicopterLandingPadDirectionalLights,
    .pointLights = _gMeridaneHelicopterLandingPadPointLights};
ROOM_TABLE("meridane_helicopter_landing_pad", gMeridaneHelicopterLandingPadRoomLights);

// The macros from here to the include are the input of room_tables.h and have to stand above it.
// Their bodies use STATE, VIEW and OWN before those are known, which works because a macro's body
// is expanded only where the macro is used.
#define ROOM_NAME MeridaneHelicopterLandingPad
#define ROOM_MODULE "meridane_helicopter_landing_pad"
// Of these views only a part of the screen has sprites: view(s), sprites, batches.
#define CLIPPED(table, views, sprites, batches)                                                              \
    table(SpriteSource, views##SpriteSources, sprites) table(SpriteBatch, views##SpriteBatches, batches)     \
        table(SpriteDrawArea, views##DrawAreas, 2)
// clang-format off
#define ROOM_TABLES(table)                                                                                   \
    table(u8, ViewMap, 28)                                                                                   \
    table(SpriteBatch, View3SpriteBatches, 2)                                                                \
    table(SpriteDrawArea, View3DrawAreas, 2)                                                                 \
    CLIPPED(table, View5, 8, 3)                                                                              \
    CLIPPED(table, View6, 10, 3)                                                                             \
    CLIPPED(table, View7, 29, 5)                                                                             \
    CLIPPED(table, View8, 10, 3)                                                                             \
    CLIPPED(table, View9, 12, 3)                                                                             \
    CLIPPED(table, View10, 27, 5)                                                                            \
    CLIPPED(table, Views15And27, 1, 3)
// clang-format on
#define ROOM_STATES(same)                                                                                    \
    STATE(.actions = gMeridaneHelicopterLandingPadActionTriggers,                                            \
          .occluders = gMeridaneHelicopterLandingPadSightOccluders, .views = OWN(ViewMap))
#define ROOM_MESH "083D8"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 16
#define ROOM_COLLISION_TABLE CollisionRoomResources
// Both names come back in ROOM_SURFACES: the stairs take the second, the floor, the perimeter and
// surface 5 share the first. Rename one here and it has to be renamed there too.
#define ROOM_STEPS(steps) steps(FloorFootstepSounds) steps(StairFootstepSounds)
// A silent surface gives no sound table, a heard one names one of ROOM_STEPS. The numbers run on
// from 2 to 6 across both kinds; only the first entry goes without one.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSolidSurface) heard(StairSurface, StairFootstepSounds, 2)                                   \
        heard(FloorSurface, FloorFootstepSounds, 3) heard(PerimeterSurface, FloorFootstepSounds, 4)          \
            heard(Surface5Properties, FloorFootstepSounds, 5) silent(OuterBoundarySurface, 6)
#define ROOM_LIGHTS gMeridaneHelicopterLandingPadRoomLights
// Adds the same three endings that CLIPPED uses, so CLIPPED_VIEW(View7) finds the 29 sources, 5
// batches and 2 draw areas declared for View7. A view listed this way needs its CLIPPED row in
// ROOM_TABLES. View 3 has no sprite sources and is therefore written out. A view's number is its
// place in the list, which is why Views15And27 stands twice, 15th and 27th: both views share one
// set of tables.
#define CLIPPED_VIEW(views)                                                                                  \
    VIEW(.sources = OWN(views##SpriteSources), .batches = OWN(views##SpriteBatches),                         \
         .drawAreas = OWN(views##DrawAreas))
// clang-format off
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 17, 3)                                                                                   \
    VIEW(.batches = OWN(View3SpriteBatches), .drawAreas = OWN(View3DrawAreas))                               \
    view(4, 5, 3)                                                                                            \
    CLIPPED_VIEW(View5) CLIPPED_VIEW(View6) CLIPPED_VIEW(View7)                                              \
    CLIPPED_VIEW(View8) CLIPPED_VIEW(View9) CLIPPED_VIEW(View10)                                             \
    view(11) view(12) view(13) view(14)                                                                      \
    CLIPPED_VIEW(Views15And27)                                                                               \
    view(16) view(17, 3, 3) view(18, 4, 3) view(19) view(20)                                                 \
    view(21, 6, 3) view(22) view(23) view(24) view(25) view(26)                                              \
    CLIPPED_VIEW(Views15And27)
// clang-format on
#include "rooms/kit/room_tables.h"

DirectionWarpEntry gMeridaneHelicopterLandingPadWarps[3];
ROOM_TABLE("meridane_helicopter_landing_pad", gMeridaneHelicopterLandingPadWarps);

namespace {

// --- Who is here, by variant: he who waits for her, then those who come to fetch her. The last row of each
// is the end.

AreaResource _gMeridaneHelicopterLandingPadVariant1Resources[2] = {
    {.taskTable = gHelicopterLandingPadOstraneTaskDescriptors}};
// One row longer than what is written: three rows and the zeroed end make four. A fourth row put
// in without raising the size would still compile, but it would take the place of the end.
AreaResource _gMeridaneHelicopterLandingPadVariant2Resources[4] = {
    {.taskTable = gHelicopterDepartureOstraneGolemTaskDescriptors},
    {.taskTable = gHelicopterDepartureOrskTaskDescriptors},
    {.taskTable = gHelicopterDepartureHelicopterTaskDescriptors}};
ROOM_TABLE("meridane_helicopter_landing_pad", _gMeridaneHelicopterLandingPadVariant1Resources);
ROOM_TABLE("meridane_helicopter_landing_pad", _gMeridaneHelicopterLandingPadVariant2Resources);

} // namespace

// The index is the variant. Row 0 is empty, rows 1 and 2 pair the placements with the resources
// that serve them, and rows 3 to 12 aren't written and stay zeroed. Placements and resources of
// one row belong together, so change them as a pair.
AreaVariant gMeridaneHelicopterLandingPadAreaVariants[13] = {
    {},
    {gMeridaneStageHelicopterLandingPadVariant1Placements, _gMeridaneHelicopterLandingPadVariant1Resources},
    {gMeridaneStageHelicopterLandingPadVariant2Placements, _gMeridaneHelicopterLandingPadVariant2Resources},
};
ROOM_TABLE("meridane_helicopter_landing_pad", gMeridaneHelicopterLandingPadAreaVariants);

// --- For Ostrane

PadScriptCmd gMeridaneHelicopterLandingPadLethalStrikeVibrationCommands[2];
// It stands outside the unnamed namespace, as do its two commands, so code in other sources can
// name both.
PadScriptVibrationSegment gMeridaneHelicopterLandingPadLethalStrikeVibrationSegment[1];
ROOM_TABLE("meridane_helicopter_landing_pad", gMeridaneHelicopterLandingPadLethalStrikeVibrationCommands);
ROOM_TABLE("meridane_helicopter_landing_pad", gMeridaneHelicopterLandingPadLethalStrikeVibrationSegment);
