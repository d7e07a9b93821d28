// What happens at the water tower by day: two chasers, the run to the court behind them, and the last fight
// there. The mechanism's block, the tower's cap and the chasers play their parts in it.
#pragma once

#include "rooms/kit/views.h"
#include "vantic/types.h"

namespace water_tower {

enum Action : u8 { ACTION_FIRST_STEP = 1, ACTION_GOAL };

void beginRun();
void updateRun();
/// She has thrown the mechanism's lever.
void startRun();
/// The block shuts, before her or behind her.
void endRun(bool isMade);
/// When the last fight is over: the cap comes down.
void playClosing();
void act(u8 action);
/// None of the chasers has a life left.
void hearLastChaser();

/// The chasers' entrance; its task ends with it.
void playEntrance();
bool isEntranceOver();

// --- The tower's cap. Its task is the room's.

/// The views from which nobody sees into the inner court.
constexpr ViewSet BEHIND_WALLS = viewSet(1, 2, 3, 4, 5, 7, 19);

enum CapPlace : u8 { CAP_IS_UP, CAP_FALLS, CAP_HANGS, CAP_DROPS, CAP_LIES };
extern CapPlace gCap;
void spawnCap();

} // namespace water_tower
