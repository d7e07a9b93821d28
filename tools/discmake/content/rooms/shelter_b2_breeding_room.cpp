// The breeding room: a long hall with a passage to the east, and two bays beside it. Each has a stretch that
// is straight enough for a golem's charge.
#include "discmake/content/rooms/furniture.h"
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
    return room;
}
const RoomContent _gBreedingRoom(_breedingRoom);

} // namespace
