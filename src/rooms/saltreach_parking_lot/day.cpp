// The car park by day, between the motel and the saloon. Hardly anybody has parked there.
#include "gameplay/areas/area.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/saltreach_parking_lot/parking_lot.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachParkingLot
#define ROOM_MODULE "saltreach_parking_lot"
#define ROOM_MESH "03D74"
#define ROOM_THINGS 2 // Something in the boot of a car
#include "rooms/saltreach_parking_lot/lot_tables.h"

namespace {

auto _gKnightPlacements = placements({{.entryId = 22, .x = 7000, .z = 3000, .yaw = 3072}});

constexpr RoomLogic _gRoom = {.doors = onMessage<parking_lot::resolveDoor>,
                              .sound = onMessage<parking_lot::cue>};
constexpr RoomEffects _gEffects = {.dustViews = parking_lot::DUST_VIEWS};

} // namespace

ROOM_LOGIC(saltreachParkingLotRoomTask, _gRoom);

ROOM_EFFECTS(saltreachParkingLotUpdateViewEffectGateTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachParkingLotAreaVariants, {2, _gKnightPlacements, gFilesOf<KNIGHT>});
