// A creature's clips in one list: binds them to the disc's data, numbers them from 1 on, and gives the two
// tables that ClipPlayer takes. Once in a file, in its unnamed namespace:
//
//     CREATURE_CLIPS("actor_103800", PARTS,             //
//                    (STAND, _gBlackBeetleIdleClip, 8), //
//                    (WALK, _gBlackBeetleWalkClip, 3));
//
// This gives CLIP_STAND and CLIP_WALK, `_gClips`, which begins with a null, and `_gBlendFrames`: how long
// each clip takes to take over. The folder belongs to the clip's name. ClipMixer takes `_gClips` alone, and
// has blends of its own.
#pragma once

#include "shared/clips/clip_list.h"

#define CREATURE_CLIPS(module, tracks, ...)                                                                  \
    CLIP_EACH(CREATURE_CLIP_BIND, module, tracks, __VA_ARGS__)                                               \
    enum CreatureClip : s16 { CLIP_NONE, CLIP_EACH(CREATURE_CLIP_NUMBER, module, tracks, __VA_ARGS__) };     \
    AnimationSet* const _gClips[] = {nullptr,                                                                \
                                     CLIP_EACH(CREATURE_CLIP_POINTER, module, tracks, __VA_ARGS__)};         \
    constexpr u8 _gBlendFrames[] = {0, CLIP_EACH(CREATURE_CLIP_BLEND, module, tracks, __VA_ARGS__)}

// Each row is its name, its array and its blend frames in parentheses.
#define CREATURE_CLIP_BIND(module, tracks, row)                                                              \
    CREATURE_CLIP_CALL(CY_CLIP, module, CREATURE_CLIP_ARRAY row, tracks);
#define CREATURE_CLIP_CALL(macro, ...) macro(__VA_ARGS__)
#define CREATURE_CLIP_NUMBER(module, tracks, row) CREATURE_CLIP_NAME row,
#define CREATURE_CLIP_POINTER(module, tracks, row) &CREATURE_CLIP_ARRAY row,
#define CREATURE_CLIP_BLEND(module, tracks, row) CREATURE_CLIP_FRAMES row,
#define CREATURE_CLIP_NAME(name, array, frames) CLIP_##name
#define CREATURE_CLIP_ARRAY(name, array, frames) array
#define CREATURE_CLIP_FRAMES(name, array, frames) frames
