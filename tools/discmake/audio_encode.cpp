// CD-XA audio: units of 28 samples, each with the prediction and the range that suit it best.
#include "discmake/audio_encode.h"

#include <algorithm>

namespace {

// Turns interleaved stereo samples into the sound groups of CD-XA sectors. sector() cuts them into
// units of 28 samples of one channel, lets encodeUnit() try each filter and range on a unit, and
// packs the one with the least error. The decoder's history and the last parameter are kept per
// channel from one call to the next, so a stream needs an encoder of its own and its sectors in
// order.
constexpr size_t GROUPS = 18;
constexpr size_t GROUP_BYTES = 128;
constexpr size_t GROUP_UNITS = 8;
constexpr size_t UNIT_SAMPLES = 28;
constexpr size_t DATA_START = 16;
constexpr u8 FILTERS = 4;
constexpr u8 RANGES = 13;

} // namespace

// Predicts from the samples a decoder will have, not from the wanted ones, so that rounding errors
// don't pile up unseen. When the error reaches errorMax the rest of the nibbles is missing, and
// the caller has to drop the unit.
XaEncoder::Unit XaEncoder::encodeUnit(std::span<const s32, 28> samples, u8 filter, u8 range, History history,
                                      s64 errorMax) {
    constexpr s32 POSITIVE[FILTERS] = {0, 60, 115, 98};
    constexpr s32 NEGATIVE[FILTERS] = {0, 0, -52, -55};
    // Range 0 gives steps of 4096 and range 12 steps of 1; a higher one would make the shift
    // negative.
    const s32 scale = 1 << (12 - range);
    Unit unit = {.parameter = static_cast<u8>(filter << 4 | range)};
    for (size_t i = 0; i != UNIT_SAMPLES && unit.error < errorMax; i++) {
        const s32 prediction = (history.s1 * POSITIVE[filter] + history.s2 * NEGATIVE[filter] + 32) / 64;
        const s32 wanted = samples[i] - prediction;
        // Rounds to the nearest step on both sides of zero: with a scale of 16, -30 becomes (-30 -
        // 8) / 16 = -2, which is stored as 14.
        const s32 nibble = std::clamp((wanted + (wanted < 0 ? -scale / 2 : scale / 2)) / scale, -8, 7);
        const s32 sample = nibble * scale + prediction;
        unit.nibbles[i] = nibble & 15;
        unit.error += s64{sample - samples[i]} * (sample - samples[i]);
        history = {sample, history.s1};
    }
    unit.history = history;
    return unit;
}

std::vector<u8> XaEncoder::sector(std::span<const s16> samples) {
    std::vector<u8> bytes(GROUPS * GROUP_BYTES);
    for (size_t group = 0; group != GROUPS; group++) {
        u8* const out = &bytes[group * GROUP_BYTES];
        for (size_t number = 0; number != GROUP_UNITS; number++) {
            const size_t channel = number % 2;
            // Units 0 and 1 are left and right of the same frames. In group 1, unit 2 starts at
            // frame 10 / 2 * 28 = 140.
            const size_t first = (group * GROUP_UNITS + number) / 2 * UNIT_SAMPLES;
            std::array<s32, UNIT_SAMPLES> wanted = {};
            for (size_t i = 0; i != UNIT_SAMPLES; i++) {
                const size_t at = (first + i) * 2 + channel;
                wanted[i] = at < samples.size() ? samples[at] : 0;
            }
            // The last unit's way is a good one: most others are soon worse, and needn't be followed to their
            // end.
            const u8 last = mParameters[channel];
            Unit best = encodeUnit(wanted, last >> 4, last & 15, mHistory[channel], INT64_MAX);
            best.error++; // the first of several equal ones is taken
            for (u8 filter = 0; filter != FILTERS; filter++) {
                for (u8 range = 0; range != RANGES; range++) {
                    // The last unit's parameter comes up again here, with an error one below the
                    // raised one, so best is always replaced by a real result.
                    Unit unit = encodeUnit(wanted, filter, range, mHistory[channel], best.error);
                    if (unit.error < best.error) {
                        best = unit;
                    }
                }
            }
            mHistory[channel] = best.history;
            mParameters[channel] = best.parameter;
            // Each parameter is there twice: units 0 to 3, then 4 to 7.
            const size_t place = number / 4 * 8 + number % 4;
            // Unit 5 goes to byte 9 and again to byte 13, so the eight units fill the 16 bytes
            // before the data.
            out[place] = out[place + 4] = best.parameter;
            for (size_t i = 0; i != UNIT_SAMPLES; i++) {
                // Two units share a byte, the even one in its low half. For unit 5, sample 3 goes
                // into the high half of byte 30. The bytes have to start as zero for this.
                out[DATA_START + i * 4 + number / 2] |= static_cast<u8>(best.nibbles[i] << number % 2 * 4);
            }
        }
    }
    return bytes;
}
