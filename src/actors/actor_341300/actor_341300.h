// The stinger under the ceiling of the north walkway: what the scene and its debris share.
#pragma once

#include "main/tasks/task_types.h"

namespace actor_341300 {

// For the script. Tasks hang from the room's, and end with it.

/// Where `emitter` is 0 dust and stones fall from the ceiling; there is nothing at the others.
void _actor341300StartDebrisEmitterCallback(s32 emitter);
void _actor341300StopDebrisEmitterCallback(s32 emitter);

/// Two small patches on a beam. `_actor341300RequestTexturedQuadsExit` ends them with the next frame.
void _actor341300TexturedQuadsTask(Task* task);
void _actor341300RequestTexturedQuadsExit(s32);

} // namespace actor_341300
