// Pictures that single faces of a figure have in place of the common grain.
#pragma once

#include "vantic/types.h"

/// A few faces have a picture of their own, which the game paints over when that part is destroyed: 1 to 7,
/// joined to a colour that tints it.
constexpr u32 ownPicture(u32 number) {
    return number << 28;
}
/// Where it lies in video memory: four bits a texel, four texels a column.
struct FacePicture {
    u32 number = 0;
    s32 x = 0, y = 0, columns = 0, rows = 0;
    u32 palette = 0; // as elements name it; 0 for the grain's shades
};
/// Registers it by a static object, whose file `figure_code` in discmake.cmake must list: figures are kept
/// with the picture's place in them.
struct FacePictureContent {
    explicit FacePictureContent(const FacePicture& picture);
};
