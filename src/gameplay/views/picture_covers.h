// What a view's file brings with its picture on our own disc: pieces of the picture that cover whoever is
// farther away. The rooms' code has sprites for some views only, and for a fixed number in each; these are
// there for all. Other discs bring none.
#pragma once

#include "gameplay/views/view.h"

#include <span>

/// The file puts them at the beginning of the console's memory, which belongs to its kernel: this head, then
/// the covers.
constexpr u32 PICTURE_COVERS_ADDRESS = 0x80001000;
constexpr u32 PICTURE_COVERS_MAX = 512;

struct PictureCoversHead {
    u8 stage, area, picture; // to which they belong
    u8 unused;
    u32 count;
};
static_assert(sizeof(PictureCoversHead) == 8);

/// Of the view that is shown.
std::span<const SpriteSource> pictureCovers();
