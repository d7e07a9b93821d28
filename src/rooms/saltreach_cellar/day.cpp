// The cellar by day, between the underpass and the back street.
#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/saltreach_cellar/cellar.h"
#include "stages/saltreach/rooms.h"

#define ROOM_NAME SaltreachCellar
#define ROOM_MODULE "saltreach_cellar"
#define ROOM_MESH "009C4"
#include "rooms/saltreach_cellar/cellar_tables.h"

namespace {

constexpr RoomSound _gSounds[] = {{.cue = 3, .sound = 0x52220003}};

constexpr RoomLogic _gSaltreachCellar = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                                         .command = onMessage<cellar::command>,
                                         .sound = onMessage<playCue<_gSounds>>,
                                         .start = [](Task*) { gCapRoomCompletionSoundsEnabled = 1; }};

} // namespace

ROOM_LOGIC(saltreachCellarRoomTask, _gSaltreachCellar);

void saltreachCellarDrawGlowsTask(Task* task) {
    cellar::drawFlares(task);
}

// --- What the stage's tables name

/// Nobody hides here.
AreaVariant gSaltreachCellarAreaVariants[2];
CY_LOCATION_TABLE(gSaltreachCellarAreaVariants);
/// An old pistol
AreaObjectPlace gSaltreachCellarObjectPlaces[2];
ROOM_TABLE("saltreach_cellar", gSaltreachCellarObjectPlaces);
