// Writes down what a played story changes, room by room, as the saved games' list has it.
#pragma once

#include "discmake/games/chronicle.h"

#include <span>

/// From now on, in each frame that a test plays.
void chroniclerBegin();
/// Tells where the saved games' list is otherwise. It may begin later.
void expectChronicle(std::span<const ChronicleEvent> told);
