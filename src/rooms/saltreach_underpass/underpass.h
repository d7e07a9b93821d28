// What the underpass has by day and by night.
#pragma once

#include "vantic/types.h"

struct Task;

namespace underpass {

/// Two switches: one for this place and the water hole, one for the cellar.
s32 useSwitch(s32 command);
s32 cue(s32 number);

/// Between two fights she says once what the niche is good for. The room forgets it as it starts, and watches
/// it in each frame.
void forgetNiche();
void watchNiche();

/// The state that the story and the switches make.
void refreshState();

void drawFlares(Task* task);

} // namespace underpass
