// Numbers in the byte orders that discs use.
#pragma once

#include "vantic/types.h"

#include <cstddef>
#include <span>

// Reads and writes 16-bit and 32-bit numbers at any byte offset, whatever the byte order of the
// host. The caller keeps the whole number inside the span.
inline void putLe16(std::span<u8> bytes, size_t at, u32 value) {
    bytes[at] = static_cast<u8>(value);
    bytes[at + 1] = static_cast<u8>(value >> 8);
}
inline void putLe32(std::span<u8> bytes, size_t at, u32 value) {
    putLe16(bytes, at, value);
    putLe16(bytes, at + 2, value >> 16);
}
// 0x12345678 is turned round first, so the bytes come out as 12 34 56 78.
inline void putBe32(std::span<u8> bytes, size_t at, u32 value) {
    putLe32(bytes, at, __builtin_bswap32(value));
}
inline u32 getLe16(std::span<const u8> bytes, size_t at) {
    return bytes[at] | static_cast<u32>(bytes[at + 1]) << 8;
}
inline u32 getLe32(std::span<const u8> bytes, size_t at) {
    return getLe16(bytes, at) | getLe16(bytes, at + 2) << 16;
}
