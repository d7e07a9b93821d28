// The factory by night.
#include "gameplay/areas/area.h"
#include "rooms/saltreach_factory/factory.h"
#include "stages/saltreach/rooms.h"

#define ROOM_NAME SaltreachNightFactory
#define ROOM_MODULE "saltreach_night_factory"
#define ROOM_MESH "0A638"
#include "rooms/saltreach_factory/factory_tables.h"

void saltreachNightFactoryEntryTask(Task* task) {
    roomRun(task, factory::gFactory);
}

ROOM_EFFECTS(saltreachNightFactoryDrawGlowsTask, factory::gEffects);

/// Nobody comes here.
AreaVariant gSaltreachNightFactoryAreaVariants[2];
CY_LOCATION_TABLE(gSaltreachNightFactoryAreaVariants);
AreaObjectPlace gSaltreachNightFactoryObjectPlaces[3];
ROOM_TABLE("saltreach_night_factory", gSaltreachNightFactoryObjectPlaces);
