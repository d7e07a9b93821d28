// Where things are in the agency's car park, for its plan and its scenes.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "main/models/angles.h"

namespace car_park_plan {

// Cars stand in the western half. Behind a shutter in the east Pell has her shop.
constexpr float WEST = -9400, SHUTTER_WEST = 5400, SHUTTER_EAST = 6300, EAST = 12000;
constexpr float SOUTH = -5500, SHOP_NORTH = -3500, NORTH = 2700;

/// Behind his van, where nobody else gets.
constexpr PlanPoint TOBRIN_AT = {450, 1400}, PELL_AT = {11350, -4700}, TELEPHONE = {-7412, 773};
constexpr PlanPoint BEFORE_TOBRIN = {-900, 1400}, AT_PASSENGERS_DOOR = {-300, 100};
constexpr PlanPoint BEFORE_SHUTTER = {4300, -4500}, BEHIND_SHUTTER = {7400, -4500};
/// Its back, where the tailgate hangs.
constexpr float VAN_BACK = 1200, VAN_TOP = 1850, VAN_Z = 1400;

enum View : u8 {
    VIEW_TAILGATE = 1,
    VIEW_SHOP_DOOR, // seen from Pell's place
    VIEW_SHOP = 4,
    VIEW_EAST,
    VIEW_WEST,
    VIEW_TELEPHONE,
    VIEW_BOTH,
    VIEW_CALL,
    VIEW_SHUTTER,
    VIEW_KESRA = 12,
    VIEW_TOBRIN,
};

constexpr u8 THING_TELEPHONE = 31;

void addScenes(RoomPlan& room);

} // namespace car_park_plan
