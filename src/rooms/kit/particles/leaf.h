// Leaves that are shaken from above: they fall, drift and tumble. The cell is the room's own.
#pragma once

#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_shapes.h"
#include "main/frame/blend_mode.h"
#include "main/tasks/task_types.h"

/// Of the island's woods.
constexpr EffectCell ISLAND_LEAF = effectCell({704, 0, 40, 8, 8, 1, 1}, 0, 0x4390, BLEND_ADD);

/// The whole task of a leaf that falls to height 0, lies there for some frames and fades.
void leafRun(Task* task, const EffectCell& cell, s16 framesOnGround = 8);

// The fall and the picture by themselves, for a leaf that ends in another way.

/// Lets the leaf fall for one frame. False once it has got below `ground`.
bool leafFall(Task* task, s32 ground);
/// Brightness 0 is the picture itself; else it is only a shine.
void leafDraw(const Task* task, const EffectCell& cell, u8 brightness = 0);
