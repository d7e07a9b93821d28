// All doors together: of the rooms that are built as their plans have them, of the others as the list does.
#include "discmake/content/rooms/kit/room_module.h"
#include "discmake/content/rooms/kit/room_neighbours.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "gameplay/areas/room.h"
#include "port/assets/locations.h"
#include "stages/areas.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <iterator>

namespace {

using namespace area;

struct Door {
    u8 stage, area, entry;
    PlanBehind behind;
};

/// Doors that don't lead back to where she came from, by the room that they lead out of.
struct OneWay {
    u8 stage, from, to;
};
constexpr OneWay _gOneWays[] = {
    // The stairs that lead back are the room's own action.
    {STAGE_MERIDANE, MeridaneFireEscape, MeridaneHelicopterLandingPad},
    // The same door, with a place of its own for who comes out of the cafeteria
    {STAGE_MERIDANE, MeridaneCafeteria, MeridaneHallway},
    {STAGE_MERIDANE, MeridaneHallway, MeridaneCafeteria},
    // Escalators and a lift set her down where the ride ends.
    {STAGE_MERIDANE, MeridaneForkedRoad, MeridaneObservatory},
    {STAGE_MERIDANE, MeridaneObservatory, MeridaneForkedRoad},
    {STAGE_MERIDANE, MeridaneObservatory, MeridanePromenade},
    {STAGE_MERIDANE, MeridanePromenade, MeridaneObservatory},
    {STAGE_SHELTER, ShelterB1ElevatorHall, ShelterB2Elevator},
    {STAGE_SHELTER, ShelterB3ElevatorHall, ShelterB2Elevator},
    // Stairs, which lead on by themselves
    {STAGE_SHELTER, ShelterB4LowerSewer, ShelterB3IncineratorControlRoom},
    {STAGE_SHELTER, ShelterB4LowerSewer, ShelterB3ElevatorHall},
    // Out of the fire
    {STAGE_SHELTER, ShelterB3GarbageIncinerator, ShelterB3IncineratorControlRoom},
    // Down to the sixth basement, where doors fall shut behind her
    {STAGE_VERDANCE, VerdanceYrelAccessTunnel, VerdanceYrelElevator},
    {STAGE_VERDANCE, ShelterB6Corridor, ShelterB6TrainingRoom},
    {STAGE_VERDANCE, ShelterB6Nursery, ShelterB6GrowthRoom},
};

bool _isOneWay(const Door& door) {
    return std::ranges::any_of(_gOneWays, [&door](const OneWay& way) {
        return way.stage == door.stage && way.from == door.area && way.to == door.behind.area;
    });
}

std::vector<Door> _doors() {
    std::vector<Door> doors;
    for (const RoomPlan& room : roomPlans()) {
        for (const PlanDoor& door : room.doors) {
            if (door.toArea) {
                doors.push_back({room.stage, room.area, door.entry, {door.toArea, door.toEntry}});
            }
        }
    }
    for (u8 stage = 1; stage <= LOCATION_STAGES; stage++) {
        for (u8 room = 1; room <= cyLocationGameTables()->areaCounts[stage - 1]; room++) {
            const size_t waysIn = roomModule(stage, room) ? 0 : roomNeighbours(stage, room).size();
            for (u8 entry = 1; entry <= waysIn; entry++) {
                if (const PlanBehind behind = planBehind(stage, room, entry); behind.area) {
                    doors.push_back({stage, room, entry, behind});
                }
            }
        }
    }
    return doors;
}

TEST(RoomDoors, LeadBackButThoseThatLeadOneWay) {
    const std::vector<Door> doors = _doors();
    for (const Door& door : doors) {
        const auto back = std::ranges::find_if(doors, [&door](const Door& other) {
            return other.stage == door.stage && other.area == door.behind.area &&
                   other.entry == door.behind.entry;
        });
        const bool leadsBack =
            back != doors.end() && back->behind == PlanBehind{.area = door.area, .entry = door.entry};
        EXPECT_NE(leadsBack, _isOneWay(door))
            << "stage " << int{door.stage} << ": " << int{door.area} << '.' << int{door.entry} << " to "
            << int{door.behind.area} << '.' << int{door.behind.entry};
    }
}

/// Of the room in code; those that nobody has told are the first one's.
bool _hasWayIn(const RoomPlan& room, u8 entry) {
    return std::ranges::count(room.doors, entry, &PlanDoor::entry) ||
           std::ranges::count(room.entries, entry, &PlanEntry::number);
}

TEST(RoomDoors, LeadToWaysInThatAreThere) {
    for (const Door& door : _doors()) {
        const auto behind = std::ranges::find_if(roomPlans(), [&door](const RoomPlan& room) {
            return room.stage == door.stage && room.area == door.behind.area;
        });
        EXPECT_TRUE(behind == roomPlans().end() || _hasWayIn(*behind, door.behind.entry))
            << "stage " << int{door.stage} << ": " << int{door.area} << '.' << int{door.entry} << " to "
            << int{door.behind.area} << '.' << int{door.behind.entry};
    }
}

} // namespace
