// The mixer: voices with their envelopes, noise, CD audio and reverb become stereo frames.
//
// Registers cannot change while it runs, so it takes a chunk of frames at a time and finishes one voice after
// the other. Voices see sound memory as it was before the chunk: what the mixer writes there is no data for a
// voice.

#include "gauss_table.h"
#include "spu_state.h"

#include "vantic/audio.h"
#include "vantic/libcd.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <utility>
#ifdef __SSE2__
#include <emmintrin.h>
#endif

using namespace vantic_spu;

namespace {

constexpr u32 CD_REFILL_FRAMES = 1023;

constexpr u32 SAMPLE = 0x10000; // one sample of sound memory, in a voice's counter
constexpr u32 PITCH_MAX = 0x3FFF;
constexpr u8 KEY_ON_DELAY = 4;

constexpr u8 BLOCK_END = 1;
constexpr u8 BLOCK_REPEAT = 2;
constexpr u8 BLOCK_LOOP_START = 4;
/// A voice that ends stops this far into its last block.
constexpr u32 LAST_BLOCK_SAMPLES = 22;

/// By the position between two samples: the weights of four samples, the oldest first, in 1/32768.
constexpr auto spu_gauss_tbl = [] {
    std::array<std::array<s16, WINDOW_SAMPLES>, 256> rows{};
    for (u32 i = 0; i < 256; ++i) {
        rows[i] = {GAUSS_CURVE[255 - i], GAUSS_CURVE[511 - i], GAUSS_CURVE[256 + i], GAUSS_CURVE[i]};
    }
    return rows;
}();

/// What a stretch of frames is made of. Loops go over whole arrays, whatever the count of frames: that makes
/// them vector code.
struct Chunk {
    s32 count;
    bool heard; // else voices move on and end, but nothing is mixed
    s16 cd[2][CHUNK_FRAMES];
    s16 noise[CHUNK_FRAMES];
    s32 dry[2][CHUNK_FRAMES];
    s32 wet[2][CHUNK_FRAMES];
    s16 output[CHUNK_FRAMES];      // of the latest voice; it may modulate the next one's pitch
    s16 captured[2][CHUNK_FRAMES]; // voices 1 and 3
};

/// 0 and less, sweeps among them, are silent; 0x4000 and more turn the phase.
s16 _gain(u32 offset) {
    const s32 volume = spuSigned(offset);
    return volume <= 0 ? 0 : static_cast<s16>(volume * 2);
}

u32 _step(u32 pitch) {
    return std::min(pitch, PITCH_MAX) * (SAMPLE / 0x1000);
}

void _takeCdAudio(Chunk& chunk) {
    // What has ended starts again by a command only, and that waits for the lock.
    bool playing = true;
    for (s32 frame = 0; frame < chunk.count; ++frame) {
        if (playing && spu.cd_count <= CD_REFILL_FRAMES) {
            const u32 end = (spu.cd_read + spu.cd_count) % CD_RING_FRAMES;
            const u32 room = std::min(CD_RING_FRAMES - end, CD_RING_FRAMES - spu.cd_count);
            const s32 taken = Vantic_CdPullSamples(spu.cd_ring[end], static_cast<s32>(room));
            spu.cd_count += static_cast<u32>(taken);
            playing = taken > 0;
        }
        if (spu.cd_count == 0) {
            chunk.cd[0][frame] = chunk.cd[1][frame] = 0;
            continue;
        }
        chunk.cd[0][frame] = spu.cd_ring[spu.cd_read][0];
        chunk.cd[1][frame] = spu.cd_ring[spu.cd_read][1];
        spu.cd_read = (spu.cd_read + 1) % CD_RING_FRAMES;
        --spu.cd_count;
    }
}

void _makeNoise(Chunk& chunk) {
    const s32 step = 4 + (spuRegister(CONTROL) >> 8 & 3);
    const s32 period = 0x20000 >> (spuRegister(CONTROL) >> 10 & 15);
    for (s32 frame = 0; frame < chunk.count; ++frame) {
        spu.noise_timer -= step;
        if (spu.noise_timer < 0) {
            const u32 level = spu.noise_level;
            const u32 parity = (level >> 15 ^ level >> 12 ^ level >> 11 ^ level >> 10 ^ 1) & 1;
            spu.noise_level = static_cast<u16>(level << 1 | parity);
            spu.noise_timer += period;
            if (spu.noise_timer < 0) {
                spu.noise_timer += period;
            }
        }
        chunk.noise[frame] = static_cast<s16>(spu.noise_level);
    }
}

/// Decodes the block at `addr` behind the last samples of the one before.
void _decodeBlock(SpuVoiceState& voice) {
    const u8* block = spu.ram + voice.addr;
    u8 joined[BLOCK_BYTES];
    if (voice.addr > SPU_RAM_BYTES - BLOCK_BYTES) {
        const u32 first = SPU_RAM_BYTES - voice.addr;
        std::memcpy(joined, block, first);
        std::memcpy(joined + first, spu.ram, BLOCK_BYTES - first);
        block = joined;
    }

    std::copy_n(voice.decoded + BLOCK_SAMPLES, WINDOW_SAMPLES, voice.decoded);
    spuDecodeBlock(block, voice.decoded + WINDOW_SAMPLES);

    voice.block_flags = block[1];
    if (voice.block_flags & BLOCK_LOOP_START) {
        voice.loop_addr = voice.addr;
    }
    voice.addr = (voice.addr + BLOCK_BYTES) & ADDRESS_MASK;
}

/// How far into the current block a voice can play.
u32 _blockEnd(const SpuVoiceState& voice, bool noise) {
    const bool last = (voice.block_flags & (BLOCK_END | BLOCK_REPEAT)) == BLOCK_END;
    return last && !noise ? LAST_BLOCK_SAMPLES - 1 : BLOCK_SAMPLES;
}

/// Consumes the whole samples in `counter`; false when the voice's data has ended. Noise never ends.
bool _consume(SpuVoiceState& voice, bool noise) {
    u32 index = voice.sample_index + voice.counter / SAMPLE;
    voice.counter %= SAMPLE;
    while (index > BLOCK_SAMPLES) {
        if (voice.block_flags & BLOCK_END) {
            if (!(voice.block_flags & BLOCK_REPEAT) && !noise) {
                return false;
            }
            voice.addr = voice.loop_addr;
        }
        _decodeBlock(voice);
        index -= BLOCK_SAMPLES;
    }
    voice.sample_index = static_cast<u8>(index);
    return index <= _blockEnd(voice, noise);
}

s16 _interpolate(const s16* window, u32 counter) {
    // No row's weights add up to more than 1, so nothing saturates.
    const auto& weights = spu_gauss_tbl[counter / 256 % 256];
    return static_cast<s16>(
        (weights[0] * window[0] + weights[1] * window[1] + weights[2] * window[2] + weights[3] * window[3]) >>
        15);
}

constexpr s32 FRAMES_AT_ONCE = 4;

/// As _interpolate(), for four frames, `step` apart.
void _interpolateFour(const s16* window, u32 counter, u32 step, s16* frames) {
#ifdef __SSE2__
    const auto load = [](const s16* samples) {
        return _mm_loadl_epi64(reinterpret_cast<const __m128i*>(samples));
    };
    const auto weigh = [=](u32 first) {
        const u32 second = first + step;
        const __m128i samples =
            _mm_unpacklo_epi64(load(window + first / SAMPLE), load(window + second / SAMPLE));
        const __m128i weights = _mm_unpacklo_epi64(load(spu_gauss_tbl[first / 256 % 256].data()),
                                                   load(spu_gauss_tbl[second / 256 % 256].data()));
        return _mm_castsi128_ps(_mm_madd_epi16(samples, weights)); // two sums a frame
    };
    const __m128 early = weigh(counter);
    const __m128 late = weigh(counter + 2 * step);
    const __m128i sums =
        _mm_add_epi32(_mm_castps_si128(_mm_shuffle_ps(early, late, _MM_SHUFFLE(2, 0, 2, 0))),
                      _mm_castps_si128(_mm_shuffle_ps(early, late, _MM_SHUFFLE(3, 1, 3, 1))));
    const __m128i shifted = _mm_srai_epi32(sums, 15);
    _mm_storel_epi64(reinterpret_cast<__m128i*>(frames), _mm_packs_epi32(shifted, shifted));
#else
    for (s32 i = 0; i < FRAMES_AT_ONCE; ++i, counter += step) {
        frames[i] = _interpolate(window + counter / SAMPLE, counter);
    }
#endif
}

/// One voice over one chunk.
class VoiceRun {
public:
    VoiceRun(u32 index, Chunk& chunk)
        : _voice(spu.voices[index]), _registers(index * VOICE_STRIDE), _chunk(chunk),
          _noise(spuVoiceBits(NOISE_ON) >> index & 1),
          _modulated(index > 0 && (spuVoiceBits(PITCH_MODULATION) >> index & 1)) {}

    /// Leaves the voice's output in the chunk. Unheard, it moves on all the same, but gives no output.
    void play(bool heard) {
        s32 frame = 0;
        if (_voice.key_on) {
            // What played until now still has the first frame. A key-off was set after the key-on: it waits
            // for the new sound.
            const u8 keyOff = std::exchange(_voice.key_off, 0);
            _playFrames(0, 1, heard);
            _start();
            _voice.key_off = keyOff;
            frame = 1;
        }
        _playFrames(frame, _chunk.count, heard);
        _register(VOICE_ENVELOPE) = static_cast<u16>(_voice.env_level);
        if (heard) {
            s16 output[CHUNK_FRAMES]; // overlaps nothing, which makes the loop vector code
            for (s32 i = 0; i < CHUNK_FRAMES; ++i) {
                output[i] = static_cast<s16>((_source[i] * _levels[i]) >> 15);
            }
            std::copy(std::begin(output), std::end(output), _chunk.output);
        }
    }

private:
    u16& _register(u32 offset) const { return spuRegister(_registers + offset); }

    void _start() {
        _voice.addr = _register(VOICE_START) * ADDRESS_UNIT;
        _voice.loop_addr = _register(VOICE_LOOP) * ADDRESS_UNIT;
        std::fill(std::begin(_voice.decoded), std::end(_voice.decoded), 0);
        _voice.block_flags = 0;
        _voice.sample_index = BLOCK_SAMPLES;
        _voice.counter = WINDOW_SAMPLES * SAMPLE;
        _voice.active = 1;
        _voice.key_on = 0;
        _voice.on_delay = KEY_ON_DELAY;
        _voice.env_level = 0;
        _voice.env_counter = 0;
        _voice.env_phase = ENVELOPE_ATTACK;
    }

    void _playFrames(s32 from, s32 to, bool heard) {
        if (!_voice.active) {
            return;
        }
        const s32 delay = std::min<s32>(_voice.on_delay, to - from);
        _voice.on_delay -= static_cast<u8>(delay);
        from += delay;
        if (from == to) {
            return;
        }
        const s32 faded = from + spuFollowEnvelope(_voice, _register(VOICE_ADSR1), _register(VOICE_ADSR2),
                                                   _levels + from, to - from);
        const s32 ended = heard || _modulated ? _readSamples(from, faded) : _skipSamples(from, faded);
        if (ended < faded) {
            std::fill(_levels + ended, _levels + faded, 0);
            _voice.env_level = 0;
            _voice.env_phase = ENVELOPE_OFF;
        }
        _voice.active = _voice.env_phase != ENVELOPE_OFF;
    }

    /// Gives the frame at which the data ended, or `to`.
    s32 _readSamples(s32 from, s32 to) {
        const u32 pitch = _register(VOICE_PITCH);
        const u32 step = _step(pitch);
        for (s32 frame = from; frame < to;) {
            if (!_consume(_voice, _noise)) {
                return frame;
            }
            const s16* window = _voice.decoded + _voice.sample_index;
            const u32 end = (_blockEnd(_voice, _noise) - _voice.sample_index + 1) * SAMPLE;
            u32 counter = _voice.counter;
            if (!_modulated) {
                for (; frame + FRAMES_AT_ONCE <= to && counter + (FRAMES_AT_ONCE - 1) * step < end;
                     frame += FRAMES_AT_ONCE, counter += FRAMES_AT_ONCE * step) {
                    _interpolateFour(window, counter, step, _source + frame);
                }
            }
            for (; frame < to && counter < end; ++frame) {
                _source[frame] = _interpolate(window + counter / SAMPLE, counter);
                counter += _modulated ? _modulatedStep(pitch, _chunk.output[frame]) : step;
            }
            _voice.counter = counter;
        }
        if (_noise) {
            std::copy(_chunk.noise + from, _chunk.noise + to, _source + from);
        }
        return to;
    }

    s32 _skipSamples(s32 from, s32 to) {
        const u32 step = _step(_register(VOICE_PITCH));
        _voice.counter += static_cast<u32>(to - from - 1) * step;
        const bool lasts = _consume(_voice, _noise);
        _voice.counter += step;
        return lasts ? to : from;
    }

    static u32 _modulatedStep(u32 pitch, s32 previous) {
        const s32 product = static_cast<s16>(pitch) * (previous + 0x8000);
        return _step(static_cast<u32>(product) >> 15 & 0xFFFF);
    }

    SpuVoiceState& _voice;
    u32 _registers;
    Chunk& _chunk;
    bool _noise;
    bool _modulated; // by the output of the voice before
    s16 _source[CHUNK_FRAMES] = {};
    s16 _levels[CHUNK_FRAMES] = {};
};

/// Adds the latest voice's output to the sums. New gains count from the second frame on.
void _addVoice(Chunk& chunk, const s16 first[2], const s16 gains[2], bool reverb) {
    for (s32 side = 0; side < 2; ++side) {
        s32 mixed[CHUNK_FRAMES];
        for (s32 i = 0; i < CHUNK_FRAMES; ++i) {
            mixed[i] = (chunk.output[i] * gains[side]) >> 15;
        }
        mixed[0] = (chunk.output[0] * first[side]) >> 15;
        for (s32 i = 0; i < CHUNK_FRAMES; ++i) {
            chunk.dry[side][i] += mixed[i];
        }
        if (reverb) {
            for (s32 i = 0; i < CHUNK_FRAMES; ++i) {
                chunk.wet[side][i] += mixed[i];
            }
        }
    }
}

void _mixVoice(u32 index, Chunk& chunk) {
    SpuVoiceState& voice = spu.voices[index];
    const u32 volume = index * VOICE_STRIDE + VOICE_VOLUME;
    const s16 gains[2] = {_gain(volume), _gain(volume + 2)};
    const bool captured = chunk.heard && (index == 1 || index == 3);
    const bool modulates = spuVoiceBits(PITCH_MODULATION) >> (index + 1) & 1;
    const bool audible = chunk.heard && (gains[0] || gains[1] || voice.vol_cur[0] || voice.vol_cur[1]);
    const bool sounds = voice.active || voice.key_on;

    if (sounds) {
        // The game keeps every voice running on a silent loop: most are not worth mixing.
        VoiceRun(index, chunk).play(audible || captured || modulates);
    } else if (captured || modulates) {
        std::fill(std::begin(chunk.output), std::end(chunk.output), 0);
    }
    if (sounds && audible) {
        _addVoice(chunk, voice.vol_cur, gains, spuVoiceBits(REVERB_ON) >> index & 1);
    }
    if (captured) {
        std::copy(std::begin(chunk.output), std::end(chunk.output), chunk.captured[index / 2]);
    }
    std::copy_n(gains, 2, voice.vol_cur);
}

/// The start of sound memory keeps the newest 512 samples of CD audio and of voices 1 and 3.
void _capture(const Chunk& chunk) {
    for (s32 frame = 0; frame < chunk.count; ++frame) {
        const u32 position = spu.capture_pos;
        spuStore(position, chunk.cd[0][frame]);
        spuStore(position | 0x400, chunk.cd[1][frame]);
        spuStore(position | 0x800, chunk.captured[0][frame]);
        spuStore(position | 0xC00, chunk.captured[1][frame]);
        spu.capture_pos = (position + 2) & 0x3FF;
        if ((position ^ spu.capture_pos) & 0x200) {
            spuRegister(STATUS) ^= STATUS_CAPTURE_HALF;
        }
    }
}

/// Reverb, CD audio and main volume: the sums become what is heard.
void _finish(Chunk& chunk, s16* destination) {
    s16 reverb[2][CHUNK_FRAMES];
    if (spuRegister(CONTROL) & CONTROL_UNMUTED) {
        for (s32 side = 0; side < 2; ++side) {
            std::transform(std::begin(chunk.wet[side]), std::end(chunk.wet[side]), reverb[side], spuSaturate);
        }
    } else {
        std::memset(chunk.dry, 0, sizeof(chunk.dry));
        std::memset(reverb, 0, sizeof(reverb));
    }
    spuReverb(reverb, chunk.count);

    const bool cdAudio = spuRegister(CONTROL) & CONTROL_CD_AUDIO;
    for (u32 side = 0; side < 2; ++side) {
        const s32 reverbVolume = spuSigned(REVERB_VOLUME + 2 * side);
        const s32 cdVolume = cdAudio ? spuSigned(CD_VOLUME + 2 * side) : 0;
        const s16 mainVolume = _gain(MAIN_VOLUME + 2 * side);
        for (s32 frame = 0; frame < chunk.count; ++frame) {
            const s32 sum = chunk.dry[side][frame] + ((reverb[side][frame] * reverbVolume) >> 15) +
                            ((chunk.cd[side][frame] * cdVolume) >> 15);
            destination[2 * frame + side] =
                static_cast<s16>((spuSaturate(sum) * spu.main_vol_cur[side]) >> 15);
            // A new volume counts from the next frame on.
            spu.main_vol_cur[side] = mainVolume;
        }
    }
}

} // namespace

void Vantic_SpuPullSamples(s16* destination, s32 count) {
    const VanticAudioGuard guard;
    if (!spu.initialised) {
        std::fill_n(destination, destination ? 2 * std::max(count, 0) : 0, 0);
        return;
    }
    while (count > 0) {
        Chunk chunk{.count = std::min(count, CHUNK_FRAMES), .heard = destination != nullptr};
        _takeCdAudio(chunk);
        _makeNoise(chunk);
        for (u32 voice = 0; voice < SPU_VOICES; ++voice) {
            _mixVoice(voice, chunk);
        }
        if (destination) {
            _finish(chunk, destination);
            destination += 2 * chunk.count;
        }
        _capture(chunk);
        count -= chunk.count;
    }
}
