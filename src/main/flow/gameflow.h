// The tasks between the title and a running game.
#pragma once

#include "main/tasks/task_types.h"

/// The first spawn argument of gameFlowLaunchSessionTask().
enum LaunchKind : s32 { LAUNCH_NEW_GAME = 0, LAUNCH_CONTINUE = 1, LAUNCH_DEMO = 2 };
void gameFlowLaunchSessionTask(Task* task);
void gameFlowLoadDialogTask(Task* task);
void gameFlowStartSessionTask(Task* task);

void gameClearSession();

/// Ends whatever runs: every task, what it held of the display, and both heaps.
void gameFlowEndTasks();
/// As gameFlowEndTasks(); the next walk then begins with the start of a session.
void gameFlowRestartWithSession();
/// From here on the player may pause the game and reset it.
void gameFlowMarkGameRunning();
