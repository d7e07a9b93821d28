#pragma once

#include "main/tasks/task_types.h"

/// Row 0 opens the options over the title, and the title's menu again behind them.
extern TaskDesc gOptionsTaskDescriptors[];

/// A panel's content: the options, which change at once. The panel's result is set when the player leaves.
void optionsUpdateMenuTask(Task* task);
void _uiVibrationOptionsTask(Task* task);
