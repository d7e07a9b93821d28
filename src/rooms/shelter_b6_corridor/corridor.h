// What the sixth basement's corridor shows for the masked Yrel, who bars it with her machines.
#pragma once

#include "main/tasks/task_types.h"

/// Draws Yrel's light, once a frame.
void shelterB6CorridorDrawBodyGlow(Task* yrel);
/// Machine 0, 1 or 2 shows in the pictures as whole with 0, as broken with 1.
void shelterB6CorridorSetPartDestroyedSprites(u8 machine, u8 isBroken);
