// What the glow on a spat projectile does next: its owner writes it into the glow's first spawn argument.
#pragma once

#include "vantic/types.h"

enum ProjectileGlowStep : s32 {
    EFFECT_PROJECTILE_GLOW_NEW = 0,
    EFFECT_PROJECTILE_GLOW_FLIGHT = 1,
    EFFECT_PROJECTILE_GLOW_QUAD_BURST = 2, // flat, on the floor
    EFFECT_PROJECTILE_GLOW_PARTICLE_BURST = 3,
    EFFECT_PROJECTILE_GLOW_KILL = 4,
};
