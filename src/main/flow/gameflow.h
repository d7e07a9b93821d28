// The tasks between the title and a running game.
#pragma once

#include "main/tasks/task_types.h"

void gameFlowStartSessionTask(Task* task);

/// Ends whatever runs: every task, what it held of the display, and both heaps.
void gameFlowEndTasks();
/// As gameFlowEndTasks(); the next walk then begins with the start of a session.
void gameFlowRestartWithSession();
/// From here on the player may pause the game and reset it.
void gameFlowMarkGameRunning();
