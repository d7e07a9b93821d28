// The factory by day.
#include "gameplay/areas/area.h"
#include "rooms/saltreach_factory/factory.h"
#include "stages/saltreach/rooms.h"

#define ROOM_NAME SaltreachFactory
#define ROOM_MODULE "saltreach_factory"
#define ROOM_MESH "0A638"
#include "rooms/saltreach_factory/factory_tables.h"

void saltreachFactoryEntryTask(Task* task) {
    roomRun(task, factory::gFactory);
}

ROOM_EFFECTS(saltreachFactoryDrawGlowsTask, factory::gEffects);

/// Nobody comes here.
AreaVariant gSaltreachFactoryAreaVariants[2];
CY_LOCATION_TABLE(gSaltreachFactoryAreaVariants);
/// In the hatch, and in a crate
AreaObjectPlace gSaltreachFactoryObjectPlaces[3];
ROOM_TABLE("saltreach_factory", gSaltreachFactoryObjectPlaces);
