// What the landing pad's plan, its scenes and its movie share. She walks on a ring round the pad itself,
// which lies a storey higher; the lift leads up there.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "main/models/angles.h"

namespace landing_pad_plan {

constexpr float OUTER = 7200;                 // half the ring's width
constexpr float PAD = 6000, PAD_WEST = -4608; // the pad's edges
constexpr float PAD_ABOVE = 2871;

/// Those round the ring follow one another from the stairs on; the others are the scenes'.
enum View : u8 {
    VIEW_SOUTH_WEST = 1,
    VIEW_STAIRS,
    VIEW_SOUTH_EAST = 5,
    VIEW_EAST,
    VIEW_NORTH_EAST,
    VIEW_NORTH,
    VIEW_NORTH_WEST,
    VIEW_WEST,
    VIEW_LIFT_FALLS,
    VIEW_OSTRANE_ABOVE,
    VIEW_KESRA_BELOW,
    VIEW_PAD = 18,
    VIEW_FLIGHT = 24,
};

constexpr PlanPoint STAIRS = {-4000, -5900}, LIFT = {-5250, -1283}, FIGHT_BEGINS = {6600, -3300};
constexpr PlanPoint OSTRANE_FALLS = {-6000, -3300};
/// On the pad
constexpr PlanPoint OSTRANE_WAITS = {5880, -3000}, OSTRANE_LEAVES = {-1300, -900}, ORSK = {-2500, -400},
                    HELICOPTER = {1800, 1500};

enum Caption : u8 {
    CAPTION_CITY = 1,
    CAPTION_LEAVE = 4,
    CAPTION_STAY = 9,
    CAPTION_INTRO,
    CAPTION_ENDING,
    CAPTION_DEPARTURE,
    CAPTIONS,
};

void addScenes(RoomPlan& room);
/// The way of the helicopter, its searchlight, and the camera.
void addFlight(RoomPlan& room);

} // namespace landing_pad_plan
