// The stinger under the ceiling of the north walkway: what the scene and its debris share.
#pragma once

#include "main/tasks/task_types.h"

namespace actor_341300 {

// For the script. Tasks hang from the room's, and end with it.

/// Stones fall from the ceiling where `emitter` is 0. There is nothing at the others.
void startDebris(s32 emitter);
void stopDebris(s32 emitter);

/// Draws two small patches on a beam, until endPatches() ends them with the next frame.
void patchesTask(Task* task);
void endPatches();

} // namespace actor_341300
