// The factory by day.
#include "gameplay/areas/area.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_factory/factory.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachFactory
#define ROOM_MODULE "saltreach_factory"
#define ROOM_MESH "0A638"
#define ROOM_THINGS 3 // In the hatch, and in a crate
#include "rooms/saltreach_factory/factory_tables.h"

ROOM_LOGIC(saltreachFactoryEntryTask, factory::gFactory);
ROOM_EFFECTS(saltreachFactoryDrawGlowsTask, factory::gEffects);

/// Nobody comes here.
EMPTY_ROOM(gSaltreachFactoryAreaVariants);
