// Binds clips of one module and numbers them from 1 on, as scripts name them:
//
//     CLIP_LIST(_gDarroClips, "actor_120400", DARRO_PARTS, //
//               _gTobrinRestClip, _gTobrinWalkClip);
//
// This gives the clips themselves and `_gDarroClips`, which begins with a null. What comes from elsewhere, or
// stands in the list twice, has its CY_CLIP and a table written out.
#pragma once

#include "port/assets/asset_rows.h"

#define CLIP_LIST(list, module, tracks, ...)                                                                 \
    CLIP_EACH(CLIP_LIST_BIND, module, tracks, __VA_ARGS__)                                                   \
    AnimationSet* const list[] = {nullptr, CLIP_EACH(CLIP_LIST_POINTER, module, tracks, __VA_ARGS__)}

#define CLIP_LIST_BIND(module, tracks, clip) CY_CLIP(module, clip, tracks);
#define CLIP_LIST_POINTER(module, tracks, clip) &clip,

// A macro for each clip: the preprocessor goes over the text again until none is left.
#define CLIP_EACH(macro, module, tracks, ...) CLIP_SCAN(CLIP_FIRST(macro, module, tracks, __VA_ARGS__))
#define CLIP_FIRST(macro, module, tracks, clip, ...)                                                         \
    macro(module, tracks, clip) __VA_OPT__(CLIP_AGAIN CLIP_PARENS(macro, module, tracks, __VA_ARGS__))
#define CLIP_AGAIN() CLIP_FIRST
#define CLIP_PARENS ()
#define CLIP_SCAN(...) CLIP_SCAN_3(CLIP_SCAN_3(CLIP_SCAN_3(CLIP_SCAN_3(__VA_ARGS__))))
#define CLIP_SCAN_3(...) CLIP_SCAN_2(CLIP_SCAN_2(CLIP_SCAN_2(CLIP_SCAN_2(__VA_ARGS__))))
#define CLIP_SCAN_2(...) CLIP_SCAN_1(CLIP_SCAN_1(CLIP_SCAN_1(CLIP_SCAN_1(__VA_ARGS__))))
#define CLIP_SCAN_1(...) __VA_ARGS__
