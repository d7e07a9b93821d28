// The combat items: cast like powers, but with a few rules of their own.
#pragma once

#include "gameplay/effects/effect.h"

/// A new cast was chosen, or somebody holds the powers, if only the player with the wheel: then the item's
/// sound and effect end. Gives whether they did; the effect's record is gone then.
bool endCutOffItem(Task* task, s32 sound);
