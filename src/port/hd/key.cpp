// A picture's key: the hash of its native pixels, by which a pack's files are found.
#include "port/hd/hd_internal.h"

#include "vantic/fnv.h"

#include <cstring>

namespace host {
namespace {

constexpr s32 STRIP_WIDTH = 16;
constexpr s32 STRIP_PIXELS = STRIP_WIDTH * PICTURE_HEIGHT;

/// The last picture as the engine gave it.
struct LastPicture {
    bool isTaken, isInStrips;
    u64 key;
    decltype(HdLayers::nativeRows) pixels;
} _gLast;

} // namespace

u64 cyBackgroundCopyNative(u16* out, const u16* pixels, s32 stripOrder) {
    if (stripOrder) {
        for (s32 y = 0; y < PICTURE_HEIGHT; y++) {
            for (s32 x = 0; x < PICTURE_WIDTH; x += STRIP_WIDTH) {
                const u16* const strip = pixels + x / STRIP_WIDTH * STRIP_PIXELS;
                std::memcpy(out + y * PICTURE_WIDTH + x, strip + y * STRIP_WIDTH, STRIP_WIDTH * sizeof *out);
            }
        }
    } else {
        std::memcpy(out, pixels, sizeof gHd.nativeRows);
    }
    return fnvHash(out, sizeof gHd.nativeRows);
}

u64 takeNativePicture(const u16* pixels, s32 stripOrder) {
    const bool isInStrips = stripOrder != 0;
    // A room shows the same picture for hundreds of frames, and hashing it takes a hundred times as long.
    if (!_gLast.isTaken || _gLast.isInStrips != isInStrips ||
        std::memcmp(_gLast.pixels.data(), pixels, sizeof _gLast.pixels) != 0) {
        std::memcpy(_gLast.pixels.data(), pixels, sizeof _gLast.pixels);
        _gLast.isTaken = true;
        _gLast.isInStrips = isInStrips;
        _gLast.key = cyBackgroundCopyNative(gHd.nativeRows.data(), pixels, stripOrder);
    }
    return _gLast.key;
}

} // namespace host
