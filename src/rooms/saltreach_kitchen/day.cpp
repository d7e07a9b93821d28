// The saloon's kitchen by day. Its lamps still burn.
#include "gameplay/areas/area.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_kitchen/kitchen.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachGRKitchen
#define ROOM_MODULE "saltreach_g_r_kitchen"
#define ROOM_MESH "01F18"
#include "rooms/saltreach_kitchen/kitchen_tables.h"

namespace {

// A beam names the first point of a tube, so the rows count 0, 2, 4, 6 through the pairs of ends
// in LAMPS.
constexpr GlowRow _beam(u8 view, u8 point) {
    return {.view = view, .shape = GLOW_CLIPPED_SHAFT, .point = point, .scale = 256};
}
// Built from the plain beam, so a change to shape or scale reaches both kinds; only level and
// flicker differ.
constexpr GlowRow _dimBeam(u8 view, u8 point) {
    GlowRow beam = _beam(view, point);
    beam.level = beam.flicker = 16;
    return beam;
}
constexpr GlowRow _gBeams[] = {_beam(2, 0), _beam(2, 2), _dimBeam(3, 4), _dimBeam(3, 6)};
constexpr RoomEffects _gEffects = {.glows = _gBeams, .points = kitchen::LAMPS};

} // namespace

// The logic is the one the night uses too, so a change to its door shows in both.
ROOM_LOGIC(saltreachGRKitchenRoomTask, kitchen::ROOM);

ROOM_EFFECTS(saltreachGRKitchenDrawLightBeamsTask, _gEffects);

/// Nobody hides here until she has heard Dunmo.
ROOM_VARIANTS(gSaltreachGRKitchenAreaVariants, {2, kitchen::SUCKLERS});
