// The encoder for the disc's compression, whose format port/assets/lzss.h describes.
#pragma once

#include "vantic/types.h"

#include <span>
#include <vector>

/// The shortest stream that decodes to `bytes`, with its end mark. Its first byte is never zero unless it is
/// empty.
std::vector<u8> lzssEncode(std::span<const u8> bytes);
