// Binds the clips that all stalkers have, by the names that a module's are given on the disc, and gives their
// table by Clip. What a kind has beside them stands in the macro's last arguments: the addresses of its clips
// 5, 6, 23, 24, 33 and 34, or nullptr. Once in a module's unnamed namespace:
//
//     CY_CLIP("actor_400600", _gStalkerZebraBiteClip, stalker::PARTS);
//     STALKER_CLIPS(_gClips, "actor_400600", Zebra, ZebraBody, &_gStalkerZebraBiteClip, ...);
//
// Those that have no name of their own leave the second and third word empty.
#pragma once

#include "port/assets/asset_rows.h"
#include "shared/creatures/stalker/stalker.h"

// Binds a stalker module's clips and lists their addresses in a table whose index is the clip's
// number. STALKER_CLIP binds one clip with the number of parts that stalkers have. STALKER_CLIPS
// uses it for the 28 shared clips and then defines the table, in which these stand among the six
// addresses that the caller hands in. Those six must be declared before the macro is used, or be
// nullptr, because the table's initialiser names them directly.
#define STALKER_CLIP(module, name) CY_CLIP(module, name, stalker::PARTS)

// The names are pasted together: with `of` as Zebra and `spare` as ZebraBody, slot 1 is
// _gStalkerZebraIdleClip and slot 3 is _gStalkerZebraBodyAnim03Clip; with both empty they are
// _gStalkerIdleClip and _gStalkerAnim03Clip. A slot's place in the list is its clip number, from
// nullptr at 0 to `own34` at 34, so an entry put in or taken out shifts all that follow. A shared
// clip needs both its binding above and its row below. A slot may be nullptr, so whoever plays a
// clip must know that the kind has it. The caller writes the last semicolon.
#define STALKER_CLIPS(list, module, of, spare, own5, own6, own23, own24, own33, own34)                       \
    STALKER_CLIP(module, _gStalker##of##IdleClip);                                                           \
    STALKER_CLIP(module, _gStalker##of##WalkClip);                                                           \
    STALKER_CLIP(module, _gStalker##spare##Anim03Clip);                                                      \
    STALKER_CLIP(module, _gStalker##of##CrawlOnBackClip);                                                    \
    STALKER_CLIP(module, _gStalker##of##StrikeLeftClip);                                                     \
    STALKER_CLIP(module, _gStalker##of##StrikeRightClip);                                                    \
    STALKER_CLIP(module, _gStalker##of##RecoilLightClip);                                                    \
    STALKER_CLIP(module, _gStalker##of##RecoilHeavyClip);                                                    \
    STALKER_CLIP(module, _gStalker##of##RecoilLightOnBackClip);                                              \
    STALKER_CLIP(module, _gStalker##of##RecoilHeavyOnBackClip);                                              \
    STALKER_CLIP(module, _gStalker##spare##Anim13Clip);                                                      \
    STALKER_CLIP(module, _gStalker##spare##Anim14Clip);                                                      \
    STALKER_CLIP(module, _gStalker##of##StunClip);                                                           \
    STALKER_CLIP(module, _gStalker##of##RecoverClip);                                                        \
    STALKER_CLIP(module, _gStalker##of##StunOnBackClip);                                                     \
    STALKER_CLIP(module, _gStalker##of##RecoverOnBackClip);                                                  \
    STALKER_CLIP(module, _gStalker##of##FallLandingClip);                                                    \
    STALKER_CLIP(module, _gStalker##of##RestOnBackClip);                                                     \
    STALKER_CLIP(module, _gStalker##of##LeapClip);                                                           \
    STALKER_CLIP(module, _gStalker##of##RightItselfClip);                                                    \
    STALKER_CLIP(module, _gStalker##of##LandingClip);                                                        \
    STALKER_CLIP(module, _gStalker##of##KnockdownClip);                                                      \
    STALKER_CLIP(module, _gStalker##of##KnockdownOnBackClip);                                                \
    STALKER_CLIP(module, _gStalker##spare##Anim28Clip);                                                      \
    STALKER_CLIP(module, _gStalker##spare##Anim29Clip);                                                      \
    STALKER_CLIP(module, _gStalker##of##FallLandingDeathClip);                                               \
    STALKER_CLIP(module, _gStalker##spare##Anim31Clip);                                                      \
    STALKER_CLIP(module, _gStalker##of##DropClip);                                                           \
    AnimationSet* const list[stalker::CLIPS] = {nullptr,                                                     \
                                                &_gStalker##of##IdleClip,                                    \
                                                &_gStalker##of##WalkClip,                                    \
                                                &_gStalker##spare##Anim03Clip,                               \
                                                &_gStalker##of##CrawlOnBackClip,                             \
                                                own5,                                                        \
                                                own6,                                                        \
                                                &_gStalker##of##StrikeLeftClip,                              \
                                                &_gStalker##of##StrikeRightClip,                             \
                                                &_gStalker##of##RecoilLightClip,                             \
                                                &_gStalker##of##RecoilHeavyClip,                             \
                                                &_gStalker##of##RecoilLightOnBackClip,                       \
                                                &_gStalker##of##RecoilHeavyOnBackClip,                       \
                                                &_gStalker##spare##Anim13Clip,                               \
                                                &_gStalker##spare##Anim14Clip,                               \
                                                &_gStalker##of##StunClip,                                    \
                                                &_gStalker##of##RecoverClip,                                 \
                                                &_gStalker##of##StunOnBackClip,                              \
                                                &_gStalker##of##RecoverOnBackClip,                           \
                                                &_gStalker##of##FallLandingClip,                             \
                                                &_gStalker##of##RestOnBackClip,                              \
                                                &_gStalker##of##LeapClip,                                    \
                                                &_gStalker##of##RightItselfClip,                             \
                                                own23,                                                       \
                                                own24,                                                       \
                                                &_gStalker##of##LandingClip,                                 \
                                                &_gStalker##of##KnockdownClip,                               \
                                                &_gStalker##of##KnockdownOnBackClip,                         \
                                                &_gStalker##spare##Anim28Clip,                               \
                                                &_gStalker##spare##Anim29Clip,                               \
                                                &_gStalker##of##FallLandingDeathClip,                        \
                                                &_gStalker##spare##Anim31Clip,                               \
                                                &_gStalker##of##DropClip,                                    \
                                                own33,                                                       \
                                                own34}
