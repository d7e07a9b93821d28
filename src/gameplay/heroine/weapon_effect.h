// What is asked of a held weapon that glows or burns: the first spawn argument of
// GameActor::weaponEffectTask.
#pragma once

#include "gameplay/heroine/game_actor.h"

enum HammerGlowRequest : s32 {
    HAMMER_GLOW_OFF = 0, // the battery is empty
    HAMMER_GLOW_IDLE = 1,
    HAMMER_GLOW_DISCHARGES = 2, // then it is idle again
    HAMMER_GLOW_ENDS = 3,
};

enum FlamethrowerRequest : s32 {
    FLAMETHROWER_OFF = 0,
    FLAMETHROWER_PILOT = 1,
    FLAMETHROWER_FIRE = 2,
    FLAMETHROWER_TO_PILOT = 3,
    FLAMETHROWER_TO_OFF = 4,
    FLAMETHROWER_ENDS = 5,
};

/// From 2 on: frames until the round leaves the muzzle.
enum HypervelocityChargeRequest : s32 {
    HYPERVELOCITY_CHARGE_REQUEST_CANCEL = -1,
    HYPERVELOCITY_CHARGE_REQUEST_NONE = 0,
    HYPERVELOCITY_CHARGE_REQUEST_START = 1,
};

/// Other weapons have no such effect: then nothing happens.
void weaponAskEffect(const GameActor& actor, s32 request);
