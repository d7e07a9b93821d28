// The cellar by night. Rats are here; later two others have crept in from the underpass.
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/saltreach_cellar/cellar.h"
#include "stages/saltreach/rooms.h"

#define ROOM_NAME SaltreachNightCellar
#define ROOM_MODULE "saltreach_night_cellar"
#define ROOM_MESH "008A0"
#include "rooms/saltreach_cellar/cellar_tables.h"

namespace {

constexpr RoomLogic _gSaltreachNightCellar = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                                              .command = onMessage<cellar::command>};

AreaPlacement _gRatPlacements[] = {
    {.entryId = 7, .x = 3900, .z = 2900, .yaw = 1024},
    {.entryId = 7, .x = 8600, .z = 1300, .yaw = 3072},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gSaltreachNightCellarVariant1Resources[] = {
    {.entryId = 7, .fileNumber = 7, .fileGroupIndex = 2, .taskTable = &gActor300700RatTaskDesc},
    {.entryId = AREA_ENTRY_END},
};
AreaPlacement _gScavengerPlacements[] = {
    {.entryId = 16, .x = 3900, .z = 2900, .yaw = 1024},
    {.entryId = 16, .x = 8600, .z = 1300, .yaw = 3072},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gScavengerResources[] = {
    {.entryId = 16, .fileNumber = 16, .taskTable = &gActor01600ScavengerTaskDesc},
    {.entryId = AREA_ENTRY_END},
};

} // namespace

ROOM_LOGIC(saltreachNightCellarRoomTask, _gSaltreachNightCellar);

void saltreachNightCellarDrawGlowsTask(Task* task) {
    cellar::drawFlares(task);
}

// --- What the stage's tables name

AreaVariant gSaltreachNightCellarAreaVariants[12] = {
    {},
    {_gRatPlacements, _gSaltreachNightCellarVariant1Resources},
    {},
    {_gScavengerPlacements, _gScavengerResources}};
CY_LOCATION_TABLE(gSaltreachNightCellarAreaVariants);
/// As by day
AreaObjectPlace gSaltreachNightCellarObjectPlaces[2];
ROOM_TABLE("saltreach_night_cellar", gSaltreachNightCellarObjectPlaces);
