// Attacks for which the heroine stands still, but for what the attack itself does: a blow leads her on, a
// recoil drives her back.
#pragma once

#include "gameplay/heroine/game_actor.h"

/// Into the attack's state. She no longer walks or turns.
void standToAttack(GameActor& actor);
/// One frame's way: 4096 / `divisor` units ahead, `times` over. Below 0 she goes backwards.
void lunge(Task* player, s32 times, s32 divisor);
