// What the two modules of cloaked golems have alike. Each binds its clips in its unnamed namespace; the disc
// calls some of them differently in each:
//
//     CLOAKED_GOLEM_CLIPS("actor_402200", gGolemGrabKillClip, gActor402200GolemIdleClip, ...);
//
// This gives `_gClips` and `_gHeldClips`.
#pragma once

#include "gameplay/heroine/heroine_clips.h"
#include "shared/clips/clip_list.h"
#include "shared/creatures/cloaked_golem/cloaked_golem.h"

namespace cloaked_golem {

// One row for each floor, in the order of the floor numbers; the first names no sounds.
constexpr golem::GolemFloor FLOOR_SOUNDS[golem::GOLEM_FLOORS] = {
    {},
    {.rightStep = 0x2, .leftStep = 0x1, .lands = 0x9},
    {.rightStep = 0x4, .leftStep = 0x3, .lands = 0xA},
    {.rightStep = 0x6, .leftStep = 0x5, .lands = 0xB},
    {.rightStep = 0x13, .leftStep = 0x12, .lands = 0x14},
};

/// Both sound the same.
constexpr golem::GolemTraits traitsOf(u8 number) {
    // The number is the same for both kinds and only bodyNumber tells them apart. The rows of
    // lying clips are none, on its back and on its face, each in the order fall, hit, writhe, lie.
    return {.number = 22,
            .bodyNumber = number,
            .floorFiles = 40,
            .floors = &FLOOR_SOUNDS,
            .lying = {{},
                      {CLIP_FALL_ON_BACK, CLIP_HIT_ON_BACK, CLIP_WRITHE_ON_BACK, CLIP_LIE_ON_BACK},
                      {CLIP_FALL_ON_FACE, CLIP_HIT_ON_FACE, CLIP_WRITHE_ON_FACE, CLIP_LIE_ON_FACE}},
            .chestRadius = 350,
            .groundRadius = 500};
}

} // namespace cloaked_golem

// The clips are given by position and have to follow the order of the Clip values, as the code
// picks them by those. The assertion checks only how many there are: two that are swapped still
// compile and play in each other's place. The five parameters are the clips that differ in name
// between modules. Her own clips start at index 1, behind a null, and herDeath comes third, after
// being seized and hanging. The last declaration has no semicolon, so the user of the macro writes
// it.
#define CLOAKED_GOLEM_CLIPS(module, closeFist, stand, advance, stagger, herDeath)                            \
    CLIP_LIST(_gClips, module, golem::GOLEM_PARTS, _gGolemGrabStartClip, _gGolemGrabHoldClip, closeFist,     \
              stand, _gGolemStrikeClip, advance, _gGolemChargeClip, stagger, _gGolemHeavyFlinchFrontClip,    \
              _gGolemHeavyFlinchBehindClip, _gGolemRecoverClip, _gGolemGrabReleaseClip,                      \
              _gGolemFallBehindClip, _gGolemDownedHitBehindClip, _gGolemWritheBehindClip,                    \
              _gGolemLieBehindClip, _gGolemFallFrontClip, _gGolemDownedHitFrontClip, _gGolemWritheFrontClip, \
              _gGolemLieFrontClip, _gGolemGrabEarlyReleaseClip);                                             \
    static_assert(std::size(_gClips) == cloaked_golem::CLIPS);                                               \
    CY_CLIP(module, _gGolemPlayerGrabStartClip, KESRA_PARTS);                                                \
    CY_CLIP(module, _gGolemPlayerGrabHoldClip, KESRA_PARTS);                                                 \
    CY_CLIP(module, herDeath, KESRA_PARTS);                                                                  \
    CY_CLIP(module, _gGolemPlayerGrabReleaseClip, KESRA_PARTS);                                              \
    AnimationSet* _gHeldClips[KESRA_BANK_SETS] = {nullptr, &_gGolemPlayerGrabStartClip,                      \
                                                  &_gGolemPlayerGrabHoldClip, &herDeath,                     \
                                                  &_gGolemPlayerGrabReleaseClip}
