// Reads the player's disc image: root files and the packages inside the stage archives.
#pragma once

#include "vantic/types.h"

#include <cstddef>
#include <cstdlib>
#include <memory>

struct CyDisc;

/// Opens the image of a CUE sheet. Null when it can't be read; a readable image that is no disc of the game
/// gives a handle whose number is 0. cyDiscError() tells why.
[[nodiscard]] CyDisc* cyDiscOpen(const char* cuePath);
void cyDiscClose(CyDisc* disc);
const char* cyDiscError();
/// 1 or 2, or 0 when the image is not a disc of the supported release.
s32 cyDiscNumber(CyDisc* disc);

/// Owns what the two readers below give.
struct CyBufferDeleter {
    void operator()(u8* buffer) const { std::free(buffer); }
};
using CyBuffer = std::unique_ptr<u8, CyBufferDeleter>;

// Both give a buffer that the caller frees with free(), or null. Several threads may read from one disc.
u8* cyDiscReadFile(CyDisc* disc, const char* name, size_t* size);
u8* cyDiscReadPackage(CyDisc* disc, s32 archive, s32 folder, s32 file, size_t* size);
