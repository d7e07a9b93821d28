// The back street by night, with its lamps.
#include "gameplay/areas/area.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/saltreach_back_street/back_street.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachNightBackStreet
#define ROOM_MODULE "saltreach_night_back_street"
#define ROOM_MESH "02D18"
#include "rooms/saltreach_back_street/back_street_tables.h"

namespace {

// No start and no update: the wind belongs to the day, and resolveDoor checks the stage before it
// stops it.
constexpr RoomLogic _gRoom = {.doors = onMessage<back_street::resolveDoor>};

// --- Lamps

constexpr GlowRow _flare(u8 point, u8 texture, ViewSet views) {
    // The point is an index into back_street::LAMPS, so the order there decides which lamp a row
    // lights.
    return {.views = views, .shape = GLOW_FLARE, .point = point, .texture = texture, .scale = 768};
}
// Points 0 to 3 are the ends of the two tubes: softTube with 0 runs from x 900 to 1900, and with 2
// from 3000 to 4000. Points 4 to 9 are single flares, with texture 0 for 4 and 5 and texture 1 for
// the rest.
constexpr GlowRow _gLamps[] = {
    _flare(8, 1, viewSet(4, 5)),     _flare(9, 1, viewSet(4, 5)),     _flare(6, 1, viewSet(3)),
    _flare(7, 1, viewSet(3)),        _flare(4, 0, viewSet(2, 3)),     _flare(5, 0, viewSet(2, 3)),
    softTube(viewSet(2, 3), 0, 256), softTube(viewSet(2, 3), 2, 256),
};
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS,
                                   .dustViews = ALL_VIEWS,
                                   .glows = _gLamps,
                                   .points = back_street::LAMPS,
                                   .glowViews = GLOWS_BY_VIEW_NUMBER};

// --- Who is here, by variant: chasers, until she has opened the register

auto _gChaserPlacements = placements(
    {{.entryId = 1, .x = 8700, .z = 5200, .yaw = 3072}, {.entryId = 1, .x = 8900, .z = 9800, .yaw = 2048}});
// Placements and files are kept together under a name, because two variants use the same pair.
constexpr AreaVariant CHASERS = {_gChaserPlacements, gFilesOf<DESERT_CHASER>};

// Lifted to between -1600 and -1900, as negative y is up.
auto _gMothPlacements = placements({
    {.entryId = 8, .x = 8800, .y = -1700, .z = 1900, .yaw = 1024},
    {.entryId = 8, .x = 9100, .y = -1900, .z = 7200, .yaw = 3072},
    {.entryId = 8, .x = 8900, .y = -1600, .z = 11500, .yaw = 2048},
});
constexpr AreaVariant MOTHS = {_gMothPlacements, gFilesOf<TOWN_MOTH>};

} // namespace

ROOM_LOGIC(saltreachNightBackStreetRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightBackStreetDrawGlowsTask, _gEffects);

// Variants 1 and 7 share the chasers, and 3 and 4 share the moths, so a change to either list
// shows in two variants. Numbers 2, 5 and 6 have no row.
ROOM_VARIANTS(gSaltreachNightBackStreetAreaVariants, {1, CHASERS}, {3, MOTHS}, {4, MOTHS}, {7, CHASERS});
