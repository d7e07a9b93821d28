// Held weapons whose model moves by itself: a baton that swings, a cannon that opens.
#pragma once

#include "gameplay/heroine/game_actor.h"

/// One frame of what is held, or of a part of it: seen and lit as the heroine is. False when it has ended.
bool followHeroine(Task* task);
/// Her attack tells what the model does, in the model's first spawn argument.
void askWeaponModel(const GameActor& actor, s32 request);
/// What the model does of itself ends with her attack.
bool isHeroineAttacking();
