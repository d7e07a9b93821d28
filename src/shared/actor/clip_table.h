// Makes a creature's clips out of one list: binds them to the disc's data, numbers them from 1 on, and gives
// the two tables that ClipPlayer takes. Include it once in a creature's file, in its unnamed namespace:
//
//     #define CREATURE_DATA "actor_103800"
//     #define CREATURE_PARTS 6
//     #define CREATURE_CLIPS(CLIP) CLIP(STAND, _gBlackBeetleIdleClip, 8) CLIP(WALK, _gBlackBeetleWalkClip, 3)
//     #include "shared/actor/clip_table.h"
//
// This gives CLIP_STAND, CLIP_WALK, _gClips and _gBlendFrames.

#define CLIP_BIND(name, clip, blend) CY_CLIP(CREATURE_DATA, clip, CREATURE_PARTS);
#define CLIP_NUMBER(name, clip, blend) CLIP_##name,
#define CLIP_POINTER(name, clip, blend) &clip,
#define CLIP_BLEND(name, clip, blend) blend,

CREATURE_CLIPS(CLIP_BIND)
enum CreatureClip : s16 { CLIP_NONE, CREATURE_CLIPS(CLIP_NUMBER) };
AnimationSet* const _gClips[] = {nullptr, CREATURE_CLIPS(CLIP_POINTER)};
constexpr u8 _gBlendFrames[] = {0, CREATURE_CLIPS(CLIP_BLEND)};

#undef CLIP_BIND
#undef CLIP_NUMBER
#undef CLIP_POINTER
#undef CLIP_BLEND
