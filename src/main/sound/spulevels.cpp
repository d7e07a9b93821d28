// Notes, velocities and pan positions in the sound unit's numbers.
#include "main/sound/sound.h"
#include "main/sound/spu_voice.h"

#include <algorithm>

namespace {

constexpr s32 HIGHEST_VOLUME = 0x3FFF;
constexpr s32 HIGHEST_PITCH = 0x3FFF;

constexpr double SEMITONE = 1.0594630943592953;   // 2^(1/12)
constexpr double FINE_STEP = 1.0004513695322616;  // 2^(1/1536)
constexpr double PAN_STEP = 0.012466637514245211; // pi/252: a quarter turn in 126 steps
/// More than a sum of rounding errors, less than what parts any entry from a whole number.
constexpr double ROUNDING = 1e-7;

constexpr double _power(double base, s32 exponent) {
    double result = 1;
    while (exponent-- > 0) {
        result *= base;
    }
    return result;
}

constexpr double _cosine(double angle) {
    double sum = 1, term = 1;
    for (s32 i = 1; i < 12; i++) {
        term *= -angle * angle / ((2 * i - 1) * (2 * i));
        sum += term;
    }
    return sum;
}

template <class Rule> constexpr SpuLevelTable _table(s32 count, Rule rule) {
    SpuLevelTable table = {};
    for (s32 i = 0; i < count; i++) {
        table.levels[i] = static_cast<u16>(rule(i) + ROUNDING);
    }
    return table;
}

/// Eight octaves.
constexpr SpuLevelTable gSpuSemitonePitchTable =
    _table(96, [](s32 i) { return (16 << i / 12) * _power(SEMITONE, i % 12); });
/// One semitone in 128 steps.
constexpr SpuLevelTable gSpuFinePitchTable = _table(128, [](s32 i) { return 1024 * _power(FINE_STEP, i); });
/// The gain of the left side in 4.12, from left to right.
constexpr SpuLevelTable gSpuPanGainTable = _table(127, [](s32 i) { return 4096 * _cosine(i * PAN_STEP); });

constexpr s32 PAN_CENTRE = 63, PAN_RIGHT = 126;

} // namespace

constexpr SpuLevelTable gSpuVelocityGainTable =
    _table(128, [](s32 i) { return i * i * HIGHEST_VOLUME / (127 * 127); });

u16 spuCalcPitch(s32 key, s32 pitchOffset, s32 rootKey, s32 fineTune) {
    constexpr s32 LOWEST = 72 << 8;
    const s32 distance = (key - rootKey) * 256 + pitchOffset + 2 * fineTune;
    const s32 semitone = (distance + LOWEST) >> 8 & 0xFF;
    u32 coarse = 0;
    if (semitone < 96) {
        coarse = gSpuSemitonePitchTable[semitone];
    } else if (semitone < 96 + 128) {
        // Notes that far above their sample's own are heard near it.
        coarse = gSpuFinePitchTable[semitone - 96];
    }
    const u32 pitch = coarse * gSpuFinePitchTable[distance >> 1 & 0x7F] >> 8;
    return static_cast<u16>(pitch & 0xC000 ? HIGHEST_PITCH : pitch);
}

void spuCalcPanVolumes(SpuVolume* volumes, s32 pan, s32 volume) {
    const s32 position = std::clamp(pan - 1, 0, PAN_RIGHT);
    s32 left = volume * gSpuPanGainTable[position] / 4096;
    s32 right = volume * gSpuPanGainTable[PAN_RIGHT - position] / 4096;
    if (!sndOutputIsStereo()) {
        left = right = (left + right) * gSpuPanGainTable[PAN_CENTRE] / 4096;
    }
    volumes->left = static_cast<s16>(std::min(left, HIGHEST_VOLUME));
    volumes->right = static_cast<s16>(std::min(right, HIGHEST_VOLUME));
}
