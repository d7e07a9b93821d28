// The views of a room: their sprites, and what is shown in some of them only.
#pragma once

#include "gameplay/areas/room_tables.h"

// The sprites in front of a view's characters, by the name of the view. Both arrays are bound to the disc:
//
//     ROOM_SPRITES("saltreach_cellar", _gSaltreachCellarView1, 31, 4); // sprites, batches with the end row
//     ROOM_NO_SPRITES("saltreach_cellar", _gSaltreachCellarView2);
//
//     SpriteView gSaltreachCellarSpriteViews[2] = {SPRITES_OF(_gSaltreachCellarView1),
//                                                  NO_SPRITES_OF(_gSaltreachCellarView2)};
#define ROOM_SPRITES(module, view, sprites, batches)                                                         \
    SpriteSource view##SpriteSources[sprites];                                                               \
    SpriteBatch view##SpriteBatches[batches];                                                                \
    ROOM_TABLE(module, view##SpriteSources);                                                                 \
    ROOM_TABLE(module, view##SpriteBatches)
#define SPRITES_OF(view)                                                                                     \
    { .sources = view##SpriteSources, .batches = view##SpriteBatches }

/// The disc has batches for such a view, too: one without sprites, and the end row.
#define ROOM_NO_SPRITES(module, view)                                                                        \
    SpriteBatch view##SpriteBatches[2];                                                                      \
    ROOM_TABLE(module, view##SpriteBatches)
#define NO_SPRITES_OF(view)                                                                                  \
    { .batches = view##SpriteBatches }

/// Views by the numbers of their pictures, 1 to 32.
template <typename... Numbers> constexpr u32 viewSet(Numbers... numbers) {
    return ((1u << (numbers - 1)) | ...);
}
inline bool isViewIn(u32 views) {
    const u8 view = viewGetMappedIndex();
    return view >= 1 && view <= 32 && (views >> (view - 1) & 1);
}
