// What the heroine's attack asks of the hypervelocity's moving parts, and its sounds.
#pragma once

#include "vantic/types.h"

/// First spawn argument of the weapon's model and its parts: which one it is, and what the first one asks of
/// the others.
enum HypervelocityModelRequest : s32 {
    HYPERVELOCITY_MODEL_ROOT = 0,
    HYPERVELOCITY_MODEL_SLIDE = 1,
    HYPERVELOCITY_MODEL_HINGE = 2,
    HYPERVELOCITY_MODEL_COMPONENT_MASK = 15,
    HYPERVELOCITY_MODEL_CHARGE_SLIDE = 0x10, // drawn back
    HYPERVELOCITY_MODEL_CHARGE_OPEN = 0x20,
};

enum HypervelocitySound : s32 {
    HYPERVELOCITY_SOUND_SECOND_STAGE = 2,
    HYPERVELOCITY_SOUND_FIRST_CHARGE = 3, // until the second stage
    HYPERVELOCITY_SOUND_CANCEL = 4,
    HYPERVELOCITY_SOUND_CHARGE = 5, // until the shot
    HYPERVELOCITY_SOUND_DISCHARGE = 6,
    HYPERVELOCITY_SOUND_SHOT = 7,
};
/// Its own sounds, whatever is held by now.
constexpr s32 hypervelocitySound(HypervelocitySound sound) {
    return 0x20160000 | sound;
}
