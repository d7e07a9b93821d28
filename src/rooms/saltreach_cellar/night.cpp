// The cellar by night. Rats are here; later two others have crept in from the underpass.
#include "gameplay/areas/area.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/saltreach_cellar/cellar.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachNightCellar
#define ROOM_MODULE "saltreach_night_cellar"
#define ROOM_MESH "008A0"
#define ROOM_THINGS 2 // As by day
#include "rooms/saltreach_cellar/cellar_tables.h"

namespace {

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                              .command = onMessage<cellar::command>};

auto _gRatPlacements = placements(
    {{.entryId = 7, .x = 3900, .z = 2900, .yaw = 1024}, {.entryId = 7, .x = 8600, .z = 1300, .yaw = 3072}});
auto _gScavengerPlacements = placements(
    {{.entryId = 16, .x = 3900, .z = 2900, .yaw = 1024}, {.entryId = 16, .x = 8600, .z = 1300, .yaw = 3072}});

} // namespace

ROOM_LOGIC(saltreachNightCellarRoomTask, _gRoom);

void saltreachNightCellarDrawGlowsTask(Task* task) {
    cellar::drawFlares(task);
}

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightCellarAreaVariants, {1, _gRatPlacements, gFilesOf<RAT>},
              {3, _gScavengerPlacements, gFilesOf<SCAVENGER>});
