// What the parts of a room's effects share: the area's own effect, and how an effect stays with the heroine.
#pragma once

#include "main/saves/savedata.h"
#include "main/tasks/task_types.h"

struct TmdObject;

/// The effect that an area starts with; 0 for none.
s32 roomEffectOfArea(const GameLocationKey& location);

/// Hangs an effect from a part of the heroine's model, and from the room while she isn't there. Gives her
/// model or null. The effect asks in every frame, because her model may change.
const TmdObject* effectFollowPlayer(const Task* effect, s32 part);
