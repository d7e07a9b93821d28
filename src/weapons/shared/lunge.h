// Attacks for which the heroine stands still, but for what the attack itself does: a blow leads her on, a
// recoil drives her back.
#pragma once

#include "gameplay/heroine/game_actor.h"

/// Begins an attack in which she no longer walks or turns.
void standToAttack(GameActor& actor);
/// Moves her by one frame's way: `times` 4096 / `divisor` units ahead. Below 0 she goes backwards.
void lunge(Task* player, s32 times, s32 divisor);
