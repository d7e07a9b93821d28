// The car park by day, between the motel and the saloon. Hardly anybody has parked there.
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/saltreach_parking_lot/parking_lot.h"
#include "stages/saltreach/rooms.h"

#define ROOM_NAME SaltreachParkingLot
#define ROOM_MODULE "saltreach_parking_lot"
#define ROOM_MESH "03D74"
#include "rooms/saltreach_parking_lot/lot_tables.h"

namespace {

AreaPlacement _gKnightPlacements[] = {{.entryId = 22, .x = 7000, .z = 3000, .yaw = 3072},
                                      {.entryId = AREA_ENTRY_END}};
AreaResource _gKnightResources[] = {
    {.entryId = 22, .fileNumber = 22, .fileGroupIndex = 3, .taskTable = &gActor402200GolemTaskDesc},
    {.entryId = AREA_ENTRY_END},
};

constexpr RoomLogic _gRoom = {.doors = onMessage<parking_lot::resolveDoor>,
                              .sound = onMessage<parking_lot::cue>};
constexpr RoomEffects _gEffects = {.dustViews = parking_lot::DUST_VIEWS};

} // namespace

ROOM_LOGIC(saltreachParkingLotRoomTask, _gRoom);

ROOM_EFFECTS(saltreachParkingLotUpdateViewEffectGateTask, _gEffects);

// --- What the stage's tables name

AreaVariant gSaltreachParkingLotAreaVariants[] = {{}, {}, {_gKnightPlacements, _gKnightResources}};
CY_LOCATION_TABLE(gSaltreachParkingLotAreaVariants);
/// Something in the boot of a car
AreaObjectPlace gSaltreachParkingLotObjectPlaces[2];
ROOM_TABLE("saltreach_parking_lot", gSaltreachParkingLotObjectPlaces);
