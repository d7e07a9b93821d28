// The saloon's kitchen by day. Its lamps still burn.
#include "gameplay/areas/area.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/saltreach_kitchen/kitchen.h"
#include "stages/saltreach/rooms.h"

#define ROOM_NAME SaltreachGRKitchen
#define ROOM_MODULE "saltreach_g_r_kitchen"
#define ROOM_MESH "01F18"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 4
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

constexpr TaskMessageEntry _gSaltreachGRKitchenRoomMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<kitchen::resolveDoor>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr RoomLogic _gSaltreachGRKitchen = {.messages = _gSaltreachGRKitchenRoomMessages};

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

} // namespace

void saltreachGRKitchenRoomTask(Task* task) {
    roomRun(task, _gSaltreachGRKitchen);
}

ROOM_EFFECTS(saltreachGRKitchenDrawLightBeamsTask, _gEffects);

/// Nobody hides here.
AreaVariant gSaltreachGRKitchenAreaVariants[3];
CY_LOCATION_TABLE(gSaltreachGRKitchenAreaVariants);
