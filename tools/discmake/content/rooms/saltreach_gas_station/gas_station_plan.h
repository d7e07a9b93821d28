// The gas station as it is by day and by night.
#pragma once

#include "discmake/content/rooms/kit/room_things.h"

namespace gas_station_plan {

constexpr float WEST = -6000, SIDE = 5600, EAST = 17800, SOUTH = -5300, FRONT = 0, NORTH = 2200;
constexpr PlanPoint TELEPHONE = {4378, -150}, CAR = {15550, -2900}, PUMPS = {13100, 450};
constexpr u8 COMMAND_TELEPHONE = 1, THING_TELEPHONE = 46;

/// The views in which she walks, by what they show, and where those of store and yard end in the east.
struct Views {
    u8 car, yard, store, town, pumps;
    float storeEnds, yardEnds;
};

/// Pumps, store front, telephone, what lies about, the ways out and the views; no car.
RoomPlan yard(u8 stage, const Views& views);
/// Their captions follow those that the plan has. `ofThem` is what she says of the rounds in the crate.
std::vector<PlanThing> things(u16 rounds, const char* ofThem);

} // namespace gas_station_plan
