// What the scorpion and the puddle that it leaves have in common.
#pragma once

#include "gameplay/combat/combat.h"

struct Task;

namespace actor_02500 {

enum ScorpionAttack : u8 { ATTACK_STING, ATTACK_POISON };
constexpr DamageAttack ATTACKS[] = {
    {.power = 10, .reaction = GAME_ACTOR_REACTION_POISON}, // both poison
    {.power = 1, .reaction = GAME_ACTOR_REACTION_POISON},
};

enum ScorpionRow : u8 { ROW_SCORPION, ROW_PUDDLE };

void puddleTask(Task* puddle);

} // namespace actor_02500
