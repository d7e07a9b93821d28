// The disc's compression: literals and short copies from a 256-byte ring.
//
// Bits are taken from the highest of each byte on. 1 and 8 bits are a literal byte; 0, 8 bits P and 4 bits L
// copy L + 2 bytes from ring position P on; P = 0 ends the stream. Every byte of output also goes into the
// ring, the first one to position 1.
#pragma once

#include "vantic/types.h"

#include <cstddef>

/// Decodes a whole stream into a buffer that the caller frees with free(); null on failure.
u8* cyLzssDecode(const u8* input, size_t length, size_t* size);

// The file system's decoders. They go on where its state (main/disc/fs_lzss.h) left off.

/// Decodes one sector's part of a stream. The last byte of each part is decoded by the next call only, so the
/// end of a stream is seen when at least one byte follows it.
void fsDecompressStream();
/// Decodes a whole payload in memory; the stored write cursor stays.
void fsDecompressImagePayload();
