// What the main street has by day and by night.
#pragma once

#include "gameplay/areas/room.h"
#include "rooms/kit/views.h"

struct Task;

namespace main_street {

s32 resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply);
/// The ice machine.
s32 command(s32 number);
/// The sounds of its captions.
s32 cue(s32 number);

/// Something smoulders beside the way to the driveway. The room's effects forget it as they start, and raise
/// smoke in each frame: `puff` is the effect that runPuff() runs.
void forgetSmoke(Task* effects);
void raiseSmoke(Task* effects, s32 puff, ViewSet views);
void runPuff(Task* task);

/// By day, and by night.
void playFirstVisit();
void playDunmo();

} // namespace main_street
