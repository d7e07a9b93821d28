// SHA-256 (FIPS 180-4) over a stream of bytes.
#pragma once

#include "vantic/types.h"

#include <cstddef>
#include <string>

namespace host {

/// Takes whole blocks of 64 bytes into the eight words of `state`.
using HdShaBlocks = void(u32* state, const u8* blocks, size_t count);

/// Runs on every processor.
HdShaBlocks HdShaPortable;
/// The fastest that this processor can run.
HdShaBlocks* HdShaFastest();

struct HdSha {
    HdShaBlocks* takeBlocks = HdShaFastest();
    u32 state[8] = {0x6a09e667, 0xbb67ae85, 0x3c6ef372, 0xa54ff53a,
                    0x510e527f, 0x9b05688c, 0x1f83d9ab, 0x5be0cd19};
    u64 bytes = 0;
    u8 rest[64]; // the bytes that don't fill a block yet
};

void HdShaAdd(HdSha& sha, const void* bytes, size_t count);
/// The digest as 64 lower-case hexadecimal digits; the stream takes no more bytes then.
std::string HdShaEnd(HdSha& sha);

} // namespace host
