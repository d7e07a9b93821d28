// The disc's compression: literals and short copies from a 256-byte ring.
#pragma once

#include "vantic/types.h"

#include <cstddef>

/// Decodes a whole stream into a buffer that the caller frees with free(); null on failure.
u8* cyLzssDecode(const u8* input, size_t length, size_t* size);

// The file system's decoders. They go on where its state (main/fs_lzss.h) left off.
void fsDecompressStream();
void fsDecompressImagePayload();
