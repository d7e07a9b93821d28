// What the colours of creatures and of the heroine share.
#pragma once

#include "vantic/gte_types.h"

/// All three lights of a colour matrix in one colour; its background colour stays.
void actorColorFill(MATRIX* colors, s32 red, s32 green, s32 blue);
/// One frame of the greenish flicker on whoever is hit or chosen.
void actorColorFlash(MATRIX* colors);
