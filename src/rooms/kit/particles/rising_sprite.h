// A spark that rises or sinks while it burns out, each frame in another colour.
#pragma once

#include "main/tasks/task_types.h"

/// The task of a room's own row. Its argument is the size, and bit 16 is set for one that rises: others sink.
void risingSpriteRun(Task* task);
