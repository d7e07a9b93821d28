// What lies in the city's rooms to be taken, and what their battles bring.
#include "gameplay/combat/battle_rewards.h"
#include "gameplay/combat/combat.h"
#include "gameplay/items/box_lid.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

/// The disc tells the kind of thing, and how its task is spawned.
constexpr AreaObjectSpawn _model(TaskFunc task, TmdSource& model) {
    // Only the task and its model are set here; the other fields start as zero.
    return {.taskDesc = {.callback = task, .data = {.model = &model}}};
}

// Declares a room's places and spawns and binds both to the disc. The models fill the spawns from
// the front and the rows after them stay zero: Hallway asks for 2 spawns and gives one model,
// which leaves the second for the end row.
#define THINGS(room, places, spawns, ...)                                                                    \
    AreaObjectPlace _gMeridaneStage##room##ObjectPlaces[places];                                             \
    AreaObjectSpawn _gMeridaneStage##room##ObjectSpawns[spawns] = {__VA_ARGS__};                             \
    ROOM_TABLE("meridane_stage", _gMeridaneStage##room##ObjectPlaces);                                       \
    ROOM_TABLE("meridane_stage", _gMeridaneStage##room##ObjectSpawns)
// Goes with THINGS: a room without that declaration has no arrays to name, and gets an empty row
// in the table below.
#define THINGS_OF(room)                                                                                      \
    { {_gMeridaneStage##room##ObjectPlaces}, _gMeridaneStage##room##ObjectSpawns }

// Both counts include the end row. What has no model is part of the picture.
THINGS(Square, 6, 1);
THINGS(EastElevatorHall, 2, 1);
// Four things and the end row make 5 places; two models and the end row make 3 spawns.
THINGS(Cafeteria, 5, 3, _model(meridaneCafeteriaStimPickupTask, gMeridaneCafeteriaStimPickupModel),
       _model(meridaneCafeteriaVessopPickupTask, gMeridaneCafeteriaVessopJournalModel));
// The one place is the end row, so the table puts nothing in this room, though the lid has its
// spawn row.
THINGS(SecurityRoom, 1, 2, _model(itemPickupContainerLidTask, gMeridaneSecurityRoomItemBoxModel));
THINGS(Hallway, 2, 2, _model(meridaneHallwayBlueKeyPickupTask, gMeridaneHallwayBlueKeyPickupModel));
THINGS(Fountain, 4, 1);
THINGS(ForkedRoad, 2, 1);
THINGS(Observatory, 2, 1);
THINGS(Promenade, 3, 1);
THINGS(Sanctuary, 2, 3, _model(meridaneSanctuaryItemVisibilityTask, gMeridaneSanctuaryRedKeyPickupModel),
       _model(itemPickupContainerLidTask, gMeridaneSanctuaryItemBoxModel));
THINGS(RoofGarden, 2, 2,
       _model(meridaneRoofGardenPickupModelTask, gMeridaneRoofGardenArmoryCardkeyPickupModel));
THINGS(FireEscape, 2, 1);
THINGS(HelicopterLandingPad, 2, 3,
       _model(meridaneHelicopterLandingPadLiftTask, gMeridaneHelicopterLandingPadLiftModel),
       _model(meridaneHelicopterLandingPadPickupModelTask,
              gMeridaneHelicopterLandingPadAmmunitionPickupModel));
// Nothing is to be had here: both tables are just their end rows.
THINGS(WestElevatorHall, 1, 1);
THINGS(BrinParking, 10, 1);

} // namespace

/// By area.
AreaObjectRoom gMeridaneStageObjectRooms[22] = {
    {},
    THINGS_OF(Square),
    THINGS_OF(EastElevatorHall),
    {},
    THINGS_OF(Cafeteria),
    {},
    THINGS_OF(SecurityRoom),
    THINGS_OF(Hallway),
    THINGS_OF(Fountain),
    THINGS_OF(ForkedRoad),
    THINGS_OF(Observatory),
    THINGS_OF(Promenade),
    THINGS_OF(Sanctuary),
    THINGS_OF(RoofGarden),
    {},
    THINGS_OF(FireEscape),
    THINGS_OF(HelicopterLandingPad),
    THINGS_OF(WestElevatorHall),
    {},
    THINGS_OF(BrinParking),
};
// The patio, the plaza, the bridge and area 18 have no things. The last two rows are not written
// out and so stay empty too.
ROOM_TABLE("meridane_stage", gMeridaneStageObjectRooms);

// Neither reward table has rows written here; they come with the bindings below.
InventoryBattleReward gMeridaneStageBattleRewards[12];
InventoryBattleReward gMeridaneStageHardBattleRewards[6];
ROOM_TABLE("meridane_stage", gMeridaneStageBattleRewards);
ROOM_TABLE("meridane_stage", gMeridaneStageHardBattleRewards);
