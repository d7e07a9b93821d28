// The factory, by day and by night: it does the same, and only the tables differ.
#pragma once

#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"

namespace factory {

// What its places on the floor and its captions ask of it
enum Command : s32 {
    COMMAND_LOOK_AT_BARRIER = 1,
    COMMAND_OPEN_BARRIER = 2,
    COMMAND_LEVER = 3,
    COMMAND_POWER = 5,
    COMMAND_PANEL = 6,
    COMMAND_HATCH = 12,
};

enum DoorLamp : s32 { LAMP_IS_DARK, LAMP_IS_RED, LAMP_IS_GREEN };

// Bits of the lift's position
constexpr s32 LIFT_IS_TURNED = 1, LIFT_IS_RAISED = 2;

extern const RoomLogic gFactory;
extern const RoomEffects gEffects;

inline bool isPowered() {
    return gameFlagGetNibble(GAME_FLAG_FACTORY_POWER_ON) != 0;
}

// --- Its machines

void spawnLift();
/// It stands where it was told to go, or there is none.
bool isLiftAtRest();
/// A grille in the wall that parts the factory: shut, or pushed aside.
void placeBarrier();

void openPanel();

} // namespace factory
