// The breeding room: a long hall with a passage to the east, and two bays beside it. Each has a stretch that
// is straight enough for a golem's charge.
#include "discmake/content/rooms/furniture.h"
#include "discmake/games/saved_games.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"

namespace {

RoomPlan _breedingRoom() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB2BreedingRoom};
    room.outline = {{-400, -1500}, {-400, -300},  {400, -300},   {400, 5900},   {11400, 5900},
                    {11400, 6460}, {12500, 6460}, {12500, 5900}, {13100, 5900}, {13100, -300},
                    {9900, -300},  {9900, 3300},  {8600, 3300},  {8600, -300},  {5700, -300},
                    {5700, 3300},  {3600, 3300},  {3600, -2900}, {400, -2900},  {400, -1500}};
    room.doors = {
        {.wall = 0, .at = 600, .entry = 1, .toArea = area::ShelterB2MainCorridor, .toEntry = 5},
        {.wall = 5, .at = 534, .entry = 2, .toArea = area::ShelterB2NorthMaintenanceWalkway, .toEntry = 2},
    };
    room.captions = {
        {},
        {.texts = {{.text = "Something has hatched here.", .speaker = CAPTION_KESRA}}},
    };
    // Beside the ways on which the golems charge
    putUp(room, Furniture::SHELF, {.wall = 16, .at = 1500}, "Jars. What was in them has crept out.");
    putUp(room, Furniture::CABINET, {.wall = 18, .at = 700});
    putUp(room, Furniture::CONSOLE, {.wall = 12, .at = 1800}, "The screens count down to hatching.");
    putUp(room, Furniture::TANK, {.wall = 8, .at = 4200}, "It looks at me.");
    room.hints = {
        {OBJECTIVE_B2_BREEDING_ROOM_REACHED, "Something has hatched here. It left by the\nnorth walkway."}};
    room.rewards = {{.variant = 7,
                     .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_556_RIFLE_ROUND},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true},
                    {.variant = 21,
                     .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RINGERS_SOLUTION},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true}};
    return room;
}
const RoomContent _gBreedingRoom(_breedingRoom);

constexpr GameLocationKey _with(u8 variant) {
    return placeIn(STAGE_SHELTER, area::ShelterB2BreedingRoom, {.view = 2, .variant = variant});
}
std::vector<SavedGame> _makeGames() {
    constexpr ItemId RIFLE = INVENTORY_ITEM_M4A1_RIFLE;
    return {savedFight("creatures", "a golem knight in the breeding room", _with(7), RIFLE),
            savedFight("creatures", "a golem bishop in the breeding room", _with(21), RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
