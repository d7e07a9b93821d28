// The foot of the water tower by night. The way into the inner court stands open. Moths fly about its lamps,
// and later stalkers come.
#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/saltreach_water_tower/water_tower.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachNightWaterTower
#define ROOM_MODULE "saltreach_night_water_tower"
#define ROOM_MESH "03A7C"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 28
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
// clang-format off
#define ROOM_VIEWS(view) \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) \
    view(7, 160, 9) view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9)
// clang-format on
#define ROOM_WAYS_IN 4
#define ROOM_THINGS 3 // As by day
#include "rooms/kit/room_tables.h"

namespace {

using namespace water_tower;

auto _gMothPlacements = placements({
    {.entryId = 8, .x = 4400, .y = -1700, .z = -2300},
    {.entryId = 8, .x = -4300, .y = -1800, .z = -2600},
    {.entryId = 8, .x = -4200, .y = -1600, .z = 1900},
});

constexpr u16 STAYS_DOWN = 1; // a stalker's mode
auto _gThreeStalkerPlacements =
    placements({{.entryId = 6, .mode = STAYS_DOWN, .x = -4300, .z = -4700, .yaw = 1024},
                {.entryId = 6, .mode = STAYS_DOWN, .x = 4500, .z = 2600, .yaw = 2048},
                {.entryId = 6, .mode = STAYS_DOWN, .x = 2200, .z = -1900, .yaw = 0}});
auto _gTwoStalkerPlacements =
    placements({{.entryId = 6, .mode = STAYS_DOWN, .x = -4300, .z = -800, .yaw = 2048},
                {.entryId = 6, .mode = STAYS_DOWN, .x = 4500, .z = 3600, .yaw = 2048}});

/// It only tells where the block is.
s32 _obey(s32 command) {
    constexpr s32 TEXT_STAYS_OUT = 3;
    if (command == COMMAND_MECHANISM) {
        capStartSequenceSlot(command, CAP_PLAYBACK_DISPLAY_TRANSITION, TEXT_STAYS_OUT);
    }
    return 0;
}

constexpr RoomLogic _gRoom = {
    .doors = onMessage<resolveDoor>, .command = onMessage<_obey>, .sound = onMessage<cue>};

// --- Lamps: a tube over a door, and flares at the corners

constexpr SVECTOR _gGlowPoints[] = {
    {-2850, -2160, -5970, 0}, {-2390, -2160, -5970, 0}, {-5020, -3050, -3120, 0},
    {-3190, -3050, 4630, 0},  {4170, -3050, -3710, 0},  {4290, -3050, 1810, 0},
};
constexpr GlowRow _flare(u8 point, ViewSet views) {
    return {.views = views, .shape = GLOW_FLARE, .point = point, .texture = 2, .scale = 1024};
}
constexpr GlowRow _gLamps[] = {
    {.views = viewSet(3, 4), .shape = GLOW_SHAFT, .point = 0, .scale = 256},
    _flare(2, viewSet(3, 4)),
    _flare(4, viewSet(2, 4)),
    _flare(3, viewSet(5)),
    _flare(5, viewSet(7, 10)), // twice as bright as the others
    _flare(5, viewSet(7, 10)),
};
constexpr RoomEffects _gEffects = {
    .dustViews = ALL_VIEWS, .glows = _gLamps, .points = _gGlowPoints, .glowViews = GLOWS_BY_VIEW_NUMBER};

} // namespace

ROOM_LOGIC(saltreachNightWaterTowerRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightWaterTowerDrawGlowsTask, _gEffects);

ROOM_VARIANTS(gSaltreachNightWaterTowerAreaVariants, {1, _gMothPlacements, gFilesOf<TOWN_MOTH>},
              {2, _gThreeStalkerPlacements, gFilesOf<ZEBRA_STALKER>},
              {21, _gTwoStalkerPlacements, gFilesOf<ZEBRA_STALKER>});
