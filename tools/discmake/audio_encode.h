// Compresses sound for the sectors of movies and scenes: 37,800 stereo frames a second.
#pragma once

#include "vantic/types.h"

#include <array>
#include <span>
#include <vector>

constexpr s32 XA_FRAMES_PER_SECOND = 37800;
constexpr size_t XA_SECTOR_FRAMES = 2016;

class XaEncoder {
public:
    /// The sound groups of the next sector. Left and right in turn; what is missing is silence.
    std::vector<u8> sector(std::span<const s16> samples);

private:
    /// The last two samples of a channel as the decoder has them.
    struct History {
        s32 s1 = 0, s2 = 0;
    };
    struct Unit {
        u8 parameter = 0;
        std::array<u8, 28> nibbles = {};
        History history;
        s64 error = 0;
    };
    /// Stops where the error reaches `errorMax`.
    static Unit encodeUnit(std::span<const s32, 28> samples, u8 filter, u8 range, History history,
                           s64 errorMax);

    std::array<History, 2> mHistory;
    std::array<u8, 2> mParameters = {}; // of the last units
};
