// What somebody plays in a scene, in one list: binds the clips to the disc's data, numbers them, and makes
// the bank that scriptAddClips() gives to the heroine or her companion:
//
//     SCENE_CLIPS(_gHers, HerClip, 47, "actor_136300", KESRA_PARTS, //
//                 (SHE_STANDS, _gKesraStandClip),                   //
//                 (SHE_NODS, _gSaltreachNightGaragePlayerNodClip));
//
// This gives `_gHers`, and the enum HerClip with SHE_STANDS = 47 and SHE_NODS = 48. The first number is 47
// or 48: up to there everybody has clips of their own.
#pragma once

#include "gameplay/scripts/script_rows.h"
#include "shared/clips/clip_list.h"

#define SCENE_CLIPS(bank, numbers, first, module, tracks, ...)                                               \
    CLIP_EACH(SCENE_CLIP_BIND, module, tracks, __VA_ARGS__)                                                  \
    enum numbers : s32 { SCENE_CLIP_NUMBERS(first, __VA_ARGS__) };                                           \
    AnimationSet* const bank##List[] = {nullptr,                                                             \
                                        CLIP_EACH(SCENE_CLIP_POINTER, module, tracks, __VA_ARGS__)};         \
    constexpr AnimationBankCopyRequest bank = scriptClipBank(bank##List, first)

// Each row is its name and its clip in parentheses.
#define SCENE_CLIP_BIND(module, tracks, row) SCENE_CLIP_CALL(CY_CLIP, module, SCENE_CLIP_ARRAY row, tracks);
#define SCENE_CLIP_CALL(macro, ...) macro(__VA_ARGS__)
#define SCENE_CLIP_POINTER(module, tracks, row) &SCENE_CLIP_ARRAY row,
#define SCENE_CLIP_NUMBERS(first, row, ...)                                                                  \
    SCENE_CLIP_NAME row = first __VA_OPT__(, CLIP_EACH(SCENE_CLIP_NEXT, , , __VA_ARGS__))
#define SCENE_CLIP_NEXT(module, tracks, row) SCENE_CLIP_NAME row,
#define SCENE_CLIP_NAME(name, clip) name
#define SCENE_CLIP_ARRAY(name, clip) clip
