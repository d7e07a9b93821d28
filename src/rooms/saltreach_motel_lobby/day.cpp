// The motel's lobby by day. Nobody gets in yet.
#include "gameplay/areas/area.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_motel_rooms/motel_rooms.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachMotelLobby
#define ROOM_MODULE "saltreach_motel_lobby"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 5
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 4 // The telephone, with room for what the town has only by night
#include "rooms/kit/room_tables.h"

ROOM_LOGIC(saltreachMotelLobbyTask, motel_rooms::QUIET_ROOM);

EMPTY_ROOM(gSaltreachMotelLobbyAreaVariants);
