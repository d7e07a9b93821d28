// What the tasks of a cast share: when they stop, and how they tell the rest of the game. The cast's level
// and attack key are in gameplay/combat/attachments.h.
#pragma once

#include "main/models/coord.h"

struct Task;

// Two questions; which of them a task asks, if any, is its own matter.
/// A new cast was chosen, or the powers are cancelled: whoever obeys ends now.
bool powerIsCutOff();
/// The powers stand still: the wheel is open, or a scene holds everybody.
bool powerIsHeld();
/// Ends an effect that is cut off. Gives whether it did; its record is gone then.
bool endCutOffPower(Task* task);

/// The cast hits, heals or wards in the next frame, once. False as long as an earlier request waits, which
/// stands for one hit: who wants another one asks again.
bool requestTargetEffects();

/// Shakes the pad, less and less.
void vibrateForCast(s32 frames);
/// Draws an orange flash over the whole screen, in this frame.
void flashForCast();

void gfxCopyRotationWords(const MATRIX* from, MATRIX* to);
