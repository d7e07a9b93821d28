/*
 * Turns an array's byte size, where one is known, into a number of whole elements.
 */
#include "gameplay/areas/disc_list.h"

#include "port/assets/assets.h"
#include "port/assets/locations.h"

#include <algorithm>
#include <limits>

u32 discArrayCount(const void* array, u32 elementBytes) {
    constexpr u32 UNKNOWN = std::numeric_limits<u32>::max();
    if (!array) {
        return 0;
    }
    if (const u64 bytes = cyLocationGameTables()->arrayBytes(array)) {
        return static_cast<u32>(std::min<u64>(bytes / elementBytes, UNKNOWN));
    }
    // A bound array without bytes still waits for its data.
    return cyAssetBindingBytes(array) ? 0 : UNKNOWN;
}
