// Held weapons whose model moves by itself: a baton that swings, a cannon that opens.
#pragma once

#include "main/tasks/task_types.h"

/// One frame of what is held, or of a part of it: seen and lit as the heroine is. False when it has ended.
bool followHeroine(Task* task);
/// What the model does of itself ends with her attack.
bool isHeroineAttacking();
