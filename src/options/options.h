#pragma once

#include "main/tasks/task_types.h"

/// Row 0 opens the vibration's options over the title, and the title's menu again behind them.
extern TaskDesc gOptionsTaskDescriptors[];

/// A panel's content: all options, which change at once. Leaving, the player goes back to the main menu
/// (result 6, value 1) or closes the whole menu (result -1).
void optionsUpdateMenuTask(Task* task);
void _uiVibrationOptionsTask(Task* task);
