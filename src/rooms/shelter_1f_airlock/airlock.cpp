// The airlock between the garage and the gate: a low corridor behind both, with lit signs over it.
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME Shelter1fAirlock
// room_tables.h is included after these macros and builds the room's tables from them, so they
// have to be defined before it.
#define ROOM_MODULE "shelter_1f_airlock"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 1
#define ROOM_POINT_LIGHTS 6
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9)
#include "rooms/kit/room_tables.h"

namespace {

// No door here has a rule of its own; the kit answers them all with the stage's resolver.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance>>};

// --- Who is here, by variant

auto _gKnightPlacements = placements({{.entryId = 22, .x = -1900, .z = 4800, .yaw = 3072}});
// The entryId ties a resource to its placement: 22 goes with 22 here, and 39 with 39 below. Change
// one and the other has to follow.
auto _gKnightResources = resources(
    {{.entryId = 22, .fileNumber = 22, .fileGroupIndex = 3, .taskTable = &gActor402200GolemTaskDesc}});
// Stands at the same spot and faces the same way as the knight; the two belong to different
// variants.
auto _gBishopPlacements = placements({{.entryId = 39, .x = -1900, .z = 4800, .yaw = 3072}});
auto _gBishopResources = resources(
    {{.entryId = 39, .fileNumber = 39, .fileGroupIndex = 3, .taskTable = &gActor403900GolemTaskDesc}});

// --- Lamps, and tubes round three signs: their two sides, their upper and their lower edge

constexpr SVECTOR _gGlowPoints[] = {
    {-3000, -2240, 5030, 0}, {0, -2240, 5030, 0},     {2000, -2240, 4100, 0},  {-5700, -1340, 3260, 0}, //
    {220, -2010, 4290, 0},   {220, -1760, 4120, 0},   {-220, -2010, 4290, 0},  {-220, -1760, 4120, 0},
    {200, -2010, 4280, 0},   {-200, -2010, 4280, 0},  {200, -1770, 4120, 0},   {-200, -1770, 4120, 0}, //
    {-1210, -2010, 4290, 0}, {-1210, -1760, 4120, 0}, {-1650, -2010, 4290, 0}, {-1650, -1760, 4120, 0},
    {-1230, -2010, 4280, 0}, {-1630, -2010, 4280, 0}, {-1230, -1770, 4120, 0}, {-1630, -1770, 4120, 0}, //
    {-2780, -2010, 4290, 0}, {-2780, -1760, 4120, 0}, {-3220, -2010, 4290, 0}, {-3220, -1760, 4120, 0},
    {-2800, -2010, 4280, 0}, {-3200, -2010, 4280, 0}, {-2800, -1770, 4120, 0}, {-3200, -1770, 4120, 0},
};

// The point is an index into _gGlowPoints, so a point put in the middle of that table shifts every
// row after it.
constexpr GlowRow _disc(ViewSet views, u8 point, u16 color) {
    return {.views = views, .shape = GLOW_FACTOR_DISC, .point = point, .scale = 512, .color = color};
}
/// A dim cyan that shimmers.
constexpr GlowRow _tube(ViewSet views, u8 point) {
    // A capsule runs from its point to the next one in the table, so it takes two entries. Point
    // 8, for example, joins x 200 to x -200 at the height -2010, the upper edge of the first sign.
    return {
        .views = views, .shape = GLOW_CAPSULE, .point = point, .scale = 384, .color = 0x011, .flicker = 2};
}
// One hex digit each for red, green and blue: 0x200 is red alone, 0x111 an even grey.
constexpr u16 GREY = 0x111, RED = 0x200;
constexpr ViewSet WEST = viewSet(4), BOTH = viewSet(3, 4);
// Each sign takes four tubes and eight points: 4 to 11, 12 to 19 and 20 to 27. The first sign is
// drawn in views 3 and 4, the third in view 4 alone. The middle one is split: one side (12) and
// the lower edge (18) are in both views, the other side (14) and the upper edge (16) in view 4.
constexpr GlowRow _gLamps[] = {
    _disc(BOTH, 1, GREY), _disc(viewSet(3), 2, GREY),
    _disc(WEST, 0, GREY), _disc(viewSet(5), 3, RED),
    _tube(BOTH, 4),       _tube(BOTH, 6),
    _tube(BOTH, 8),       _tube(BOTH, 10),
    _tube(BOTH, 12),      _tube(BOTH, 18),
    _tube(WEST, 14),      _tube(WEST, 16),
    _tube(WEST, 20),      _tube(WEST, 22),
    _tube(WEST, 24),      _tube(WEST, 26),
};
constexpr RoomEffects _gEffects = {.glows = _gLamps, .points = _gGlowPoints};

} // namespace

ROOM_LOGIC(shelter1fAirlockRoomTask, _gRoom);

ROOM_EFFECTS(shelter1fAirlockDrawViewGlowsTask, _gEffects);

// --- What the stage's tables name

// From the garage and the vehicular airlock
DirectionWarpEntry gShelter1fAirlockWarpEntries[2] = {
    {.player = {.x = 2051, .z = 3070},
     .companion = {.x = 2100, .z = 3390},
     .arrivalSound = 0x55050002,
     .departureSound = 0x55050001,
     .initialView = 2},
    {.player = {.x = -5050, .z = 3070},
     .companion = {.x = -5050, .z = 3070},
     .arrivalSound = 0x55050002,
     .departureSound = 0x55050001,
     .initialView = 5},
};
// The order of the entries is the number of the warp: 0 from the garage, 1 from the vehicular
// airlock. In the second one the companion arrives on the very spot of the player.
CY_LOCATION_TABLE(gShelter1fAirlockWarpEntries);
// Variant 7 has the knight and variant 11 the bishop.
ROOM_VARIANTS(gShelter1fAirlockAreaVariants, {7, _gKnightPlacements, _gKnightResources},
              {11, _gBishopPlacements, _gBishopResources});
