// The tasks between the title and a running game.
#pragma once

#include "main/tasks/task_types.h"

void gameFlowStartSessionTask(Task* task);

/// Ends every task and voids both heaps; the next walk begins with the start of a session.
void gameFlowRestartWithSession();
