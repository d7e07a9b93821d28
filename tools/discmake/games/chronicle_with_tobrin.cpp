// The story of somebody who trusts Tobrin, from where it is another one than with Darro.
#include "discmake/games/chronicle_of_both.h"

using namespace chronicle_rows;

// clang-format off
namespace {

// Lists what the story changes on the way with Tobrin, and joins these stretches with shared ones
// into one array. An in() opens a room, and the rows after it belong there until the next in().
// Order carries meaning, since a later row about the same thing replaces an earlier one: the first
// companion's schedule becomes 6 at the water supply and 0 in the next room. A flag() without a
// value means 1. Rooms stand here as often as she passes them, even when nothing changes.
constexpr ChronicleEvent _gUntilIsland[] = {
    in(SHELTER, ShelterB3IncineratorControlRoom),
        flag(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER),
        flag(GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_B3_INCINERATOR_ESCAPED),
        flag(GAME_FLAG_INCINERATOR_CONTROL_FIRST_USE), flag(GAME_FLAG_MAP_MARK_B3_INCINERATOR_CONTROL, 2),
    in(SHELTER, ShelterB4LowerSewer), in(SHELTER, ShelterB4Reservoir),
        variant(SALTREACH, SaltreachMainStreet, 1), variant(SALTREACH, SaltreachMotelRoom3, 1),
        variant(SALTREACH, SaltreachMotelRoom5, 1), flag(GAME_FLAG_INCINERATOR_CONTROL_ROOM_STATE),
        flag(GAME_FLAG_B4_RESERVOIR_EVENT_DONE), flag(GAME_FLAG_MAP_MARK_RESERVOIR_1BE, 2),
        flag(GAME_FLAG_MAP_MARK_RESERVOIR_1BF, 2), variant(SALTREACH, SaltreachGasStation, 11),
        variant(SALTREACH, SaltreachSouvenirShop, 11), variant(SALTREACH, SaltreachWarehouse, 11),
        variant(SALTREACH, SaltreachToilet, 11), variant(SALTREACH, SaltreachGRKitchen, 11),
        variant(SALTREACH, SaltreachWaterTower, 11), variant(SALTREACH, SaltreachBreezeway, 11),
        variant(SALTREACH, SaltreachGarage, 4), variant(SALTREACH, SaltreachDriveway, 10),
        variant(SALTREACH, SaltreachMotelBalcony, 11), variant(SALTREACH, SaltreachMotelLoft, 11),
        variant(SALTREACH, SaltreachWaterHole, 10), variant(SALTREACH, SaltreachCellar, 11),
        variant(SALTREACH, SaltreachUnderpass, 11), variant(SHELTER, ShelterB3ElevatorHall, 3),
        variant(SHELTER, ShelterB4LowerSewer, 2), variant(SHELTER, ShelterB4UpperSewer, 2),
    in(SHELTER, ShelterB4LowerSewer), in(SHELTER, ShelterB4UpperSewer),
        flag(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN),
    in(SHELTER, ShelterB4WaterSupply),
        flag(GAME_FLAG_COMPANION_1_SCHEDULE, 6), flag(GAME_FLAG_WATER_SUPPLY_VALVE_USED),
    in(NIGHT, SaltreachWaterHole),
        flag(GAME_FLAG_COMPANION_1_SCHEDULE, 0), flag(GAME_FLAG_COMPANION_2_SCHEDULE, 7),
        flag(GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_WATER_HOLE_DARRO_PARTED),
        flag(GAME_FLAG_SHELTER_DARRO_PARTED, 2), variant(SALTREACH, SaltreachWaterTank, 10),
    in(NIGHT, SaltreachDriveway), in(NIGHT, SaltreachFactory), in(NIGHT, SaltreachBreezeway),
    in(NIGHT, SaltreachWaterTower),
        flag(GAME_FLAG_COMPANION_2_SCHEDULE, 0),
    in(NIGHT, SaltreachWaterTank),
        flag(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0), flag(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS, 2),
        flag(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND), flag(GAME_FLAG_STORY_DIALOGUE_INDEX, 14),
        variant(SALTREACH, SaltreachWaterTank, 11),
    in(NIGHT, SaltreachWaterTower), in(NIGHT, SaltreachBreezeway), in(NIGHT, SaltreachFactory),
    in(NIGHT, SaltreachDriveway), in(NIGHT, SaltreachWaterHole), in(SHELTER, ShelterB4WaterSupply),
    in(SHELTER, ShelterB4UpperSewer), in(SHELTER, ShelterB4LowerSewer), in(SHELTER, ShelterB3ElevatorHall),
        flag(GAME_FLAG_MAP_MARK_B3_INCINERATOR_CONTROL, 0),
        flag(GAME_FLAG_B3_INCINERATOR_CONTROL_DOOR_UNLOCKED),
    in(SHELTER, ShelterB3IncineratorControlRoom), in(SHELTER, ShelterB3ElevatorHall),
        flag(GAME_FLAG_MAP_MARK_SHELTER_1BB, 0), flag(GAME_FLAG_SHELTER_ELEVATOR_ENABLED),
    in(SHELTER, ShelterB2ElevatorHall),
        flag(GAME_FLAG_MAP_MARK_B2_CORRIDOR_ELEVATOR_HALL, 0),
        flag(GAME_FLAG_B2_CORRIDOR_ELEVATOR_HALL_UNLOCKED), gets(INVENTORY_COLLECTION_ID_HASKELS_CARD),
        thing(SHELTER, 9, 2),
    in(SHELTER, ShelterB2MainCorridor), in(SHELTER, ShelterB2BreedingRoom),
    in(SHELTER, ShelterB2NorthMaintenanceWalkway),
        flag(GAME_FLAG_MAP_MARK_OPERATING_ROOM_NORTH, 0), flag(GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED),
    in(SHELTER, ShelterB2OperatingRoom),
        flag(GAME_FLAG_B2_OPERATING_TO_LAB_SCENE), gets(INVENTORY_COLLECTION_ID_STILLERS_CARD),
        thing(SHELTER, 25, 2),
    in(SHELTER, ShelterB2Laboratory),
        flag(GAME_FLAG_MAP_MARK_B2_CORRIDOR_LABORATORY, 0), flag(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER),
        flag(GAME_FLAG_SHELTER_MAP_PAGES_1_TO_3_KNOWN), flag(GAME_FLAG_SHELTER_MAP_PAGES_4_TO_6_KNOWN),
        flag(GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_B2_LABORATORY_DONE_WITH_TOBRIN),
        flag(GAME_FLAG_B2_LABORATORY_DOOR_UNLOCKED), flag(GAME_FLAG_B1_POD_TUNNEL_R47_DOOR_UNLOCKED),
        flag(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, 3), flag(GAME_FLAG_LABORATORY_CONSOLE_FIRST_USE),
        flag(GAME_FLAG_STORY_DIALOGUE_INDEX, 3), variant(SALTREACH, SaltreachWaterTank, 12),
        variant(SHELTER, MineSecretPassage, 3), variant(SHELTER, ShelterB1NorthMaintenanceWalkway, 3),
        variant(SHELTER, ShelterB2ElevatorHall, 3), sceneEvent(14),
    in(SHELTER, ShelterB2MainCorridor),
        flag(GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR, 2),
    in(SHELTER, ShelterB2SepticTank), in(SHELTER, ShelterB2PodAccessTunnel),
    in(SHELTER, ShelterB1PodAccessTunnel), in(SHELTER, ShelterR47),
        flag(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0), flag(GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR, 0),
        flag(GAME_FLAG_MAP_MARK_B1_TRANSFER_TUNNEL, 0), flag(GAME_FLAG_TERMINAL_ROOM_SOUND_PLAYED),
        flag(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 5),
        flag(GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_TERMINAL_ROOM_TOBRIN_MET),
        flag(GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED), flag(GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS),
        flag(GAME_FLAG_STORY_DIALOGUE_INDEX, 5), flag(GAME_FLAG_TERMINAL_ROOM_TOBRIN_TALK_COUNT),
        sceneEvent(15),
    in(SHELTER, ShelterB1PodAccessTunnel), in(SHELTER, ShelterB2PodAccessTunnel),
    in(SHELTER, ShelterB2SepticTank), in(SHELTER, ShelterB2MainCorridor),
        flag(GAME_FLAG_STORY_CHAPTER, 5), flag(GAME_FLAG_B2_CORRIDOR_ACCESS_SCENE_SEEN),
        flag(GAME_FLAG_B2_CORRIDOR_PLATFORM_USED),
    in(SHELTER, ShelterR49),
        sceneEvent(20),
    in(VERDANCE, VerdanceObservatory),
        flag(GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_OBSERVATORY_REACHED),
        flag(GAME_FLAG_OBSERVATORY_COMPANION_SCENE_SEEN),
    in(SHELTER, ShelterB2MainCorridor),
        flag(GAME_FLAG_B2_CORRIDOR_TO_LAB_SCENE),
};
// Follows the shared stretch through the island, and leads to ShelterR47 and back. The list ends
// inside the sterilization room, so whatever is joined behind it belongs to that room until the
// next in(). The dialogue index shows why the order of rows counts and not the greater value: the
// lists of this file set it to 14, 3, 5, and here to 9.
constexpr ChronicleEvent _gMemo[] = {
    in(SHELTER, ShelterB1MainCorridor), in(SHELTER, ShelterB1SterilizationRoom),
    in(SHELTER, ShelterB1PodAccessTunnel), in(SHELTER, ShelterR47),
        flag(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER), flag(GAME_FLAG_MEMO_READ),
        flag(GAME_FLAG_MEMO_CALL_MADE), flag(GAME_FLAG_TERMINAL_ROOM_TELEPHONE_USED),
        flag(GAME_FLAG_STORY_DIALOGUE_INDEX, 9), gets(INVENTORY_COLLECTION_ID_TOBRIN_MEMO),
        thing(SHELTER, 59, 2),
    in(SHELTER, ShelterB1PodAccessTunnel), in(SHELTER, ShelterB1SterilizationRoom),
        flag(GAME_FLAG_STERILIZATION_NOTES_SEEN, 10), flag(GAME_FLAG_STERILIZATION_ACTION_4_TEXT, 2),
};
// Has no in() of its own, so these rows belong to the room in which OUT_TO_THE_TENT ends, and the
// list has to stay right behind it. The rooms that are named are not where she is, but others that
// will be different when she comes back: the elevator hall on B3 goes from variant 3 to 1, the
// lower sewer from 2 to 1.
constexpr ChronicleEvent _gInTent[] = {
        variant(SHELTER, ShelterB3ElevatorHall, 1), variant(SHELTER, ShelterB4LowerSewer, 1),
        flag(GAME_FLAG_STORY_DIALOGUE_INDEX, 11), variant(SHELTER, ShelterB1GolemFreezer1, 21),
};
// Progress becomes 1 in the freezer, by flag()'s default, and 4 only in the tunnel after it. The
// freezer's variant goes from 21, set in _gInTent, to 22 at the same point, when she has left the
// room. Moved above the second tunnel row, both would count as things that happened in the freezer
// itself.
constexpr ChronicleEvent _gTobrinInFreezer[] = {
    in(SHELTER, ShelterB1AccessTunnel), in(SHELTER, ShelterB1GolemFreezer1),
        flag(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0), flag(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS),
        flag(GAME_FLAG_STORY_DIALOGUE_INDEX, 12),
    in(SHELTER, ShelterB1AccessTunnel),
        flag(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS, 4), variant(SHELTER, ShelterB1GolemFreezer1, 22),
};
// The two bonuses stand before the first in(), and so belong to the last room of
// TO_THE_LAST_DREAM. ShelterR36 then closes the whole story; no row follows it.
constexpr ChronicleEvent _gRewards[] = {
        gets(INVENTORY_COLLECTION_ID_TOBRIN_RESCUE_BONUS),
        gets(INVENTORY_COLLECTION_ID_SOLDIER_RESCUE_BONUS),
    in(SHELTER, ShelterR36),
};

// The lists stand in the order of the story, this way's own ones between those that come from
// outside this file. They can't be swapped or left out freely: _gInTent and the start of _gRewards
// take their room from the list in front of them, and a value that is set twice keeps the one from
// the later list. The array's length is the sum of all parts, so rows can be added to a list
// without a count to correct.
constexpr auto _gWithTobrin = joined(_gUntilIsland, THROUGH_THE_ISLAND, _gMemo, OUT_TO_THE_TENT, _gInTent,
                                     BACK_INTO_THE_SHELTER, _gTobrinInFreezer, TO_THE_LAST_DREAM, _gRewards);

} // namespace
// clang-format on

std::span<const ChronicleEvent> chronicleWithTobrin() {
    // The view stays valid for the whole run, as the array is static. It starts with the
    // incinerator control room on B3 and tells nothing of what came before; whoever needs the full
    // story has to put the earlier part of chronicleWithDarro() in front. The same room comes up
    // again further down, after the way back from the water tank, so its first row is the one at
    // which the two join.
    return _gWithTobrin;
}
