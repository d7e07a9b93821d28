// The grinning stranger: what its two files share.
#pragma once

#include "shared/creatures/stranger/stranger.h"

namespace actor_01900 {

using namespace stranger;

/// Neither in a scene nor far above or below it.
bool mayNotice(const Task* task);

/// What shows and is heard while it sleeps.
void dream(const Task* task, s32 pose);

// By StrangerState
StrangerStateFunc chase, strike, stepBack, approach;

} // namespace actor_01900
