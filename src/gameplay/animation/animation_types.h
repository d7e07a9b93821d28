// Animation clips as the disc stores them.
#pragma once

#include "vantic/types.h"

struct AnimationRecord {
    u16 wordOffset; // key pose: offset in words inside its bank; jump: index of the record to go to
    u8 durationFrames;
    u8 flags; // below 0x80 a key pose whose low nibble is its encoding, below 0xC0 a jump, else the end
};
static_assert(sizeof(AnimationRecord) == 4);

/// Flags of a key pose: a foot comes down, or both: a hand at the weapon.
constexpr u8 ANIMATION_RECORD_CUE_1 = 0x10;
constexpr u8 ANIMATION_RECORD_CUE_2 = 0x20;
constexpr u8 ANIMATION_RECORD_CUE_MASK = 0x30;

struct AnimationSet {
    const AnimationRecord* records;
    const u16* trackStartIndices; // by track
    const void* poseBanks[8];     // by encoding: 1 translation and rotation, 4 packed rotation
};
