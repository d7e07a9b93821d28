// The cellar by day, between the underpass and the back street.
#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_cellar/cellar.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachCellar
#define ROOM_MODULE "saltreach_cellar"
#define ROOM_MESH "009C4"
#define ROOM_THINGS 2 // An old pistol
#include "rooms/saltreach_cellar/cellar_tables.h"

namespace {

constexpr RoomSound _gSounds[] = {{.cue = 3, .sound = 0x52220003}};

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                              .command = onMessage<cellar::command>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = [](Task*) { gCapRoomCompletionSoundsEnabled = 1; }};

} // namespace

ROOM_LOGIC(saltreachCellarRoomTask, _gRoom);

void saltreachCellarDrawGlowsTask(Task* task) {
    cellar::drawFlares(task);
}

// --- What the stage's tables name

/// Nobody hides here.
EMPTY_ROOM(gSaltreachCellarAreaVariants);
