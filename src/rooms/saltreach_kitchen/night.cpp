// The saloon's kitchen by night.
#include "gameplay/areas/area.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_kitchen/kitchen.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachNightGRKitchen
#define ROOM_MODULE "saltreach_night_g_r_kitchen"
#define ROOM_MESH "01F54"
#include "rooms/saltreach_kitchen/kitchen_tables.h"

namespace {

// As by day, the point is the first of a tube's two ends, hence the even numbers below.
constexpr GlowRow _shaft(u8 view, u8 point) {
    return {.view = view, .shape = GLOW_SHAFT, .point = point, .scale = 256};
}
constexpr GlowRow _gShafts[] = {_shaft(2, 0), _shaft(2, 2), _shaft(3, 4), _shaft(3, 6)};
constexpr RoomEffects _gEffects = {
    .glows = _gShafts, .points = kitchen::LAMPS, .glowViews = GLOWS_BY_VIEW_NUMBER};

} // namespace

ROOM_LOGIC(saltreachNightGRKitchenRoomTask, kitchen::ROOM);

ROOM_EFFECTS(saltreachNightGRKitchenDrawLightShaftsTask, _gEffects);

// Both variants use the same placements as the day's variant 2, so moving one of them moves it in
// all three. What else differs between the variants is not told here.
ROOM_VARIANTS(gSaltreachNightGRKitchenAreaVariants, {1, kitchen::SUCKLERS}, {3, kitchen::SUCKLERS});
