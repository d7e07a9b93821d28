// The breezeway by night: moths about its lamps, and the factory's gate stands open.
#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachNightBreezeway
#define ROOM_MODULE "saltreach_night_breezeway"
#define ROOM_MESH "01F64"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view) view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

// Heights are negative because y grows downwards.
auto _gMothPlacements = placements({
    {.entryId = 8, .x = 9900, .y = -1700, .z = 1900},
    {.entryId = 8, .x = 13900, .y = -1600, .z = 2000},
    {.entryId = 8, .x = 14300, .y = -1900, .z = 2400},
});

// By day command 1 asks the question at the gate; here it has nothing to ask and only shows a
// caption.
constexpr RoomCaption _gCaptions[] = {{.command = 1, .way = CAPTION_HOLDS_ACTORS}};
// No table of gates is passed to openDoors, so no key is asked for at the factory. There is no
// action or start either, hence no ambush by night.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                              .command = onMessage<sayCaption<_gCaptions>>};

// --- Lamps: one over the tower's door, tubes along the wall, and the gate's

constexpr SVECTOR _gGlowPoints[] = {{17990, -1365, 2825, 0}, {4290, -3080, 1810, 0},  {17500, -2850, 2680, 0},
                                    {17870, -2600, 2680, 0}, {14000, -2600, 1140, 0}, {14000, -2850, 1500, 0},
                                    {10000, -2850, 1500, 0}, {10000, -2600, 1140, 0}};
constexpr GlowRow _gLamps[] = {
    {.view = 2, .shape = GLOW_FLARE, .point = 1, .texture = 2, .scale = 1024},
    softTube(viewSet(2), 6),
    softTube(viewSet(3), 4),
    {.views = viewSet(3, 4), .shape = GLOW_STAR, .point = 0, .scale = 128, .pulse = 1536},
    softTube(viewSet(3, 4), 2),
};
// Without the start and update that the day's room has, no rubble falls here.
constexpr RoomEffects _gEffects = {
    .dustViews = ALL_VIEWS, .glows = _gLamps, .points = _gGlowPoints, .glowViews = GLOWS_BY_VIEW_NUMBER};

} // namespace

ROOM_LOGIC(saltreachNightBreezewayRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightBreezewayDrawGlowsTask, _gEffects);

// Both variants have the same moths.
ROOM_VARIANTS(gSaltreachNightBreezewayAreaVariants, {1, _gMothPlacements, gFilesOf<TOWN_MOTH>},
              {3, _gMothPlacements, gFilesOf<TOWN_MOTH>});
