// Tells one piece of data from another by its hash.
#pragma once

#include "vantic/types.h"

#include <cstddef>

constexpr u64 FNV_START = 0xCBF29CE484222325;

/// The 64-bit FNV-1a hash of the data. To hash several pieces as one, hand in the result of the piece before.
inline u64 fnvHash(const void* data, size_t size, u64 hash = FNV_START) {
    constexpr u64 PRIME = 0x100000001B3;
    for (const u8 *byte = static_cast<const u8*>(data), *end = byte + size; byte < end; byte++) {
        hash = (hash ^ *byte) * PRIME;
    }
    return hash;
}
