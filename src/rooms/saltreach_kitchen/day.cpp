// The saloon's kitchen by day. Its lamps still burn.
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/effects.h"
#include "rooms/saltreach_kitchen/kitchen.h"
#include "stages/saltreach/rooms.h"

#define ROOM_NAME SaltreachGRKitchen
#define ROOM_MODULE "saltreach_g_r_kitchen"
#define ROOM_MESH "01F18"
#include "rooms/saltreach_kitchen/kitchen_tables.h"

namespace {

constexpr GlowRow _beam(u8 view, u8 point) {
    return {.view = view, .shape = GLOW_CLIPPED_SHAFT, .point = point, .scale = 256};
}
constexpr GlowRow _dimBeam(u8 view, u8 point) {
    GlowRow beam = _beam(view, point);
    beam.level = beam.flicker = 16;
    return beam;
}
constexpr GlowRow _gBeams[] = {_beam(2, 0), _beam(2, 2), _dimBeam(3, 4), _dimBeam(3, 6)};
constexpr RoomEffects _gEffects = {.glows = _gBeams, .points = kitchen::LAMPS};

/// They have smelt the steaks, once she has heard Dunmo.
AreaPlacement _gSucklerPlacements[] = {
    {.entryId = 40, .x = 300, .z = 500, .yaw = 2048},
    {.entryId = 40, .x = -1000, .z = 700, .yaw = 1024},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gSucklerResources[] = {
    {.entryId = 40, .fileNumber = 40, .taskTable = &gActor04000BloodSucklerTaskDesc},
    {.entryId = AREA_ENTRY_END},
};

} // namespace

void saltreachGRKitchenRoomTask(Task* task) {
    roomRun(task, kitchen::ROOM);
}

ROOM_EFFECTS(saltreachGRKitchenDrawLightBeamsTask, _gEffects);

AreaVariant gSaltreachGRKitchenAreaVariants[] = {{}, {}, {_gSucklerPlacements, _gSucklerResources}};
CY_LOCATION_TABLE(gSaltreachGRKitchenAreaVariants);
