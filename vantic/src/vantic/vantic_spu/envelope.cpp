// A voice's envelope: attack, decay, sustain and release.

#include "spu_state.h"

#include <algorithm>
#include <bit>

namespace vantic_spu {
namespace {

constexpr s32 LEVEL_MAX = 0x7FFF;
constexpr s32 LEVEL_SLOWER = 0x6000; // above it an exponential rise is four times slower
constexpr u32 ENVELOPE_STEP = 0x8000;

/// How the level moves. It holds while the level stays from `low` to `high`.
struct EnvelopeRate {
    u32 increment; // the level moves each time these add up to ENVELOPE_STEP
    s32 delta;
    bool proportional; // to the level
    s32 low, high;
};

EnvelopeRate _envelopeRate(const SpuVoiceState& voice, u32 adsr1, u32 adsr2) {
    u32 rate = 0;
    u32 never = 0x7F;
    bool falls = true;
    bool exponential = true;
    s32 low = 0;
    s32 high = LEVEL_MAX;
    switch (voice.env_phase) {
    case ENVELOPE_ATTACK:
        rate = adsr1 >> 8 & 0x7F;
        falls = false;
        exponential = adsr1 >> 15 & 1;
        high = LEVEL_MAX - 1;
        break;
    case ENVELOPE_DECAY:
        rate = (adsr1 >> 4 & 15) * 4;
        low = static_cast<s32>((adsr1 & 15) + 1) << 11;
        break;
    case ENVELOPE_SUSTAIN:
        rate = adsr2 >> 6 & 0x7F;
        falls = adsr2 >> 14 & 1;
        exponential = adsr2 >> 15 & 1;
        break;
    default:
        rate = (adsr2 & 0x1F) * 4;
        never = 0x1F * 4;
        exponential = adsr2 >> 5 & 1;
        low = 1;
        break;
    }
    if (rate == never) {
        return {};
    }
    if (!falls && exponential) {
        if (voice.env_level >= LEVEL_SLOWER) {
            rate += 8;
        } else {
            high = LEVEL_SLOWER - 1;
        }
    }
    const s32 quarter = static_cast<s32>(rate & 3);
    return {
        .increment = rate < 48 ? ENVELOPE_STEP : ENVELOPE_STEP >> std::min(rate / 4 - 11, 15U),
        .delta = (falls ? quarter - 8 : 7 - quarter) * (rate < 48 ? 1 << (11 - rate / 4) : 1),
        .proportional = falls && exponential,
        .low = low,
        .high = high,
    };
}

/// The phase that follows when the level has left the range of its rate.
EnvelopePhase _nextPhase(const SpuVoiceState& voice) {
    switch (voice.env_phase) {
    case ENVELOPE_ATTACK:
        return voice.env_level == LEVEL_MAX ? ENVELOPE_DECAY : ENVELOPE_ATTACK;
    case ENVELOPE_DECAY:
    case ENVELOPE_SUSTAIN:
        return ENVELOPE_SUSTAIN;
    default:
        return ENVELOPE_OFF;
    }
}

/// How many frames the level stands still. Increments are powers of two.
s32 _stillFrames(u32 counter, u32 increment) {
    return increment == 0
               ? INT32_MAX
               : static_cast<s32>((ENVELOPE_STEP - counter + increment - 1) >> std::countr_zero(increment));
}

/// Writes the level of each frame and gives the number of frames until the envelope ended.
s32 _runEnvelope(SpuVoiceState& voice, u32 adsr1, u32 adsr2, s16* levels, s32 count) {
    EnvelopeRate rate = _envelopeRate(voice, adsr1, adsr2);
    s32 level = voice.env_level;
    u32 counter = voice.env_counter;
    s32 frame = 0;
    while (frame < count && voice.env_phase != ENVELOPE_OFF) {
        const s32 still = std::min(count - frame, _stillFrames(counter, rate.increment));
        std::fill_n(levels + frame, still, static_cast<s16>(level));
        frame += still;
        counter += static_cast<u32>(still) * rate.increment;
        if (counter < ENVELOPE_STEP) {
            break;
        }
        counter = 0;
        level += rate.proportional ? (rate.delta * level) >> 15 : rate.delta;
        if (level < rate.low || level > rate.high) {
            level = std::clamp(level, 0, LEVEL_MAX);
            voice.env_level = level;
            voice.env_phase = _nextPhase(voice);
            rate = _envelopeRate(voice, adsr1, adsr2);
        }
    }
    voice.env_level = level;
    voice.env_counter = counter;
    return frame;
}

} // namespace

s32 spuFollowEnvelope(SpuVoiceState& voice, u32 adsr1, u32 adsr2, s16* levels, s32 count) {
    s32 done = 0;
    if (voice.key_off) {
        // It counts from the second frame on.
        done = _runEnvelope(voice, adsr1, adsr2, levels, 1);
        voice.key_off = 0;
        if (voice.env_phase < ENVELOPE_RELEASE) {
            voice.env_phase = ENVELOPE_RELEASE;
            voice.env_counter = 0;
        }
    }
    return done + _runEnvelope(voice, adsr1, adsr2, levels + done, count - done);
}

} // namespace vantic_spu
