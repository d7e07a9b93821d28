// What many streets, halls and rooms have: a car, and a telephone from which she calls.
//
//     putUpCar(room, {.at = {15550, -2900}, .yaw = 1024, .paint = color(122, 40, 36)});
//     putUpTelephone(room, {.at = {4378, -150}, .yaw = 2048, .on = TelephoneOn::WALL}, COMMAND_TELEPHONE);
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

/// 1650 wide, 3700 long and 1490 high.
struct PlanCar {
    PlanPoint at;
    s32 yaw = 0; // the way its nose looks
    u32 paint = color(120, 124, 120);
    PlanStates states = 0;
};
void putUpCar(RoomPlan& room, const PlanCar& car);

enum class TelephoneOn : u8 {
    WALL, // `at` is where the box touches it
    POST, // in the open, with a roof and a small light
    DESK, // lies on something that the room has there, `above` the floor
};
struct PlanTelephone {
    PlanPoint at;
    s32 yaw = 0; // the way its front looks, and from where she uses it
    TelephoneOn on = TelephoneOn::WALL;
    float above = 620; // of a desk
    PlanStates states = 0;
};
/// The room's code answers the command. What is said stands in telephone_calls.h.
void putUpTelephone(RoomPlan& room, const PlanTelephone& telephone, u8 command);

/// Whether a call is heard in this view.
bool isCallView(const RoomPlan& room, u8 view);
/// What such a view shows: the hook is empty, and a cord leads to her who listens behind the camera.
void liftReceiver(RoomPlan& shown, const PlanView& view);
