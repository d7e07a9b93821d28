// The factory by night.
#include "gameplay/areas/area.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_factory/factory.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachNightFactory
#define ROOM_MODULE "saltreach_night_factory"
#define ROOM_MESH "0A638"
#define ROOM_THINGS 3
#include "rooms/saltreach_factory/factory_tables.h"

// Its rules and effects are borrowed from factory.h and not written here, so a change to gFactory
// or gEffects reaches the night as well.
ROOM_LOGIC(saltreachNightFactoryEntryTask, factory::gFactory);
ROOM_EFFECTS(saltreachNightFactoryDrawGlowsTask, factory::gEffects);

/// Nobody comes here.
EMPTY_ROOM(gSaltreachNightFactoryAreaVariants);
