// What the water tank has by day and by night: a deck round its hatch, a machine house with a ladder to the
// roof, and a drum that hangs in the wind.
#pragma once

#include "vantic/types.h"

struct Task;

namespace water_tank {

constexpr s32 COMMAND_MECHANISM = 14; // of the captions

/// Of the mechanism's texts, by their keys
enum MechanismText : s16 { TEXT_QUESTION, TEXT_STUCK };

/// Runs a frame of the hanging drum's task. The drum goes on as it was left, from one visit to the next.
void sway(Task* task);

/// She goes up the ladder, or down again.
void climb(bool isUp);

/// Kesra comes round the hatch and is shot at; then Darro stands there, and shows her the town.
void playShot();
void playDarro();
/// The court's block slides out, far below.
void openCourt();

} // namespace water_tank
