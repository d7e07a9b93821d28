// What the heroine plays when she is thrown back: 1 and 2 are her falls, 3 and 4 how she gets up from them.
// Each module brings these clips for itself, under the same names:
//
//     KNOCKBACK_CLIPS(_gThrownClips, "actor_105100");
#pragma once

#include "gameplay/heroine/heroine_clips.h"
#include "port/assets/asset_rows.h"

#define KNOCKBACK_CLIPS(list, module)                                                                        \
    CY_CLIP(module, _gStingerPuppetPlayerKnockbackFrontClip, KESRA_PARTS);                                   \
    CY_CLIP(module, _gStingerPuppetPlayerKnockbackBackClip, KESRA_PARTS);                                    \
    CY_CLIP(module, _gStingerPuppetPlayerKnockbackRecoverFrontClip, KESRA_PARTS);                            \
    CY_CLIP(module, _gStingerPuppetPlayerKnockbackRecoverBackClip, KESRA_PARTS);                             \
    AnimationSet* list[KESRA_BANK_SETS] = {                                                                  \
        nullptr, &_gStingerPuppetPlayerKnockbackFrontClip, &_gStingerPuppetPlayerKnockbackBackClip,          \
        &_gStingerPuppetPlayerKnockbackRecoverFrontClip, &_gStingerPuppetPlayerKnockbackRecoverBackClip}
