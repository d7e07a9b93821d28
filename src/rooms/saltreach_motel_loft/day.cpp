// The motel's loft by day. It is locked.
#include "gameplay/areas/area.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_motel_rooms/motel_rooms.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachMotelLoft
#define ROOM_MODULE "saltreach_motel_loft"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 10
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5) view(6)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 4 // Room for what the town has only by night
#include "rooms/kit/room_tables.h"

ROOM_LOGIC(saltreachMotelLoftTask, motel_rooms::QUIET_ROOM);

EMPTY_ROOM(gSaltreachMotelLoftAreaVariants);
