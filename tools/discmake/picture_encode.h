// Compresses pictures for the engine's decoder: stills of 320 by 240 and the frames of movies.
#pragma once

#include "vantic/types.h"

#include <span>
#include <vector>

/// Pixels of 15 bits, row by row; width and height are multiples of 16. The picture is as good as `bytesMax`
/// allows; empty when not even the worst one fits.
std::vector<u8> pictureEncode(s32 width, s32 height, std::span<const u16> pixels, size_t bytesMax);
