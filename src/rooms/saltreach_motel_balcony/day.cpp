// The motel's balcony by day: up from the car park to the guest rooms. Nobody is here.
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_motel_balcony/motel_balcony.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachMotelBalcony
#define ROOM_MODULE "saltreach_motel_balcony"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 24
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 6
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9) view(8, 160, 9)
#define ROOM_WAYS_IN 4
#include "rooms/kit/room_tables.h"

namespace {

constexpr RoomLogic _gRoom = {.doors = onMessage<motel_balcony::resolveDoor>,
                              .sound = onMessage<motel_balcony::cue>};

constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS | HALO_EFFECTS};

} // namespace

ROOM_LOGIC(saltreachMotelBalconyRoomTask, _gRoom);

ROOM_EFFECTS(saltreachMotelBalconyInitRoomEffectsTask, _gEffects);

// --- What the stage's tables name

EMPTY_ROOM(gSaltreachMotelBalconyAreaVariants);
