// A golem that has the heroine in its fist closes it: she dies in the clip's frame 26, and cries once the
// disc has brought her cry.
#pragma once

#include "shared/grips/hold.h"

namespace golem {

/// With fewer hit points than this it kills her. It depends on the difficulty.
s32 golemFatalHp();

enum GolemGripStep : u8 { GRIP_CLOSES, GRIP_LOADS_CRY, GRIP_WAITS_FOR_CRY, GRIP_IS_OVER };
/// Closes the fist: once a frame, also when she is dead. `step` lies in the golem's work: set it to
/// GRIP_CLOSES with the clip. `frame` is the clip's.
void golemCloseFist(GolemGripStep& step, const PlayerHold& hold, s32 frame);

} // namespace golem
