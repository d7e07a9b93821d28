// Yrel's lift: the shaft's lights pass behind its window as long as it goes down. Only then its door opens.
#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/view_movie.h"
#include "rooms/kit/who_is_there.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME VerdanceYrelElevator
#define ROOM_MODULE "verdance_yrel_elevator"
#define ROOM_MESH "1"
#define ROOM_ACTION_TRIGGERS 4
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 2
#define ROOM_VIEWS(view) view(1) view(2, 160, 9)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr s32 CAPTION_GOES_DOWN = 1;
    resolveInVerdance(request, reply);
    return request.areaId == area::ShelterB6Corridor && !viewMovieIsOver()
               ? refuseDoor(CAPTION_GOES_DOWN, reply, CAPTION_HOLDS_ACTORS)
               : s32{ROOM_VARIANT_TRANSITION_DIRECT};
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>};

} // namespace

ROOM_LOGIC(verdanceYrelElevatorRoomTask, _gRoom);

void verdanceYrelElevatorIdleEffectTask(Task*) {}

// --- What the stage's tables name

EMPTY_ROOM(gVerdanceYrelElevatorAreaVariants);
