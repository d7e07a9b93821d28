// The sound library's voices: keys, voice and common attributes, and notes as pitches.
#include "vantic/libspu/spu_library.h"

#include "vantic/audio.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstdlib>

using namespace libspu;

// Records what SpuSetKey was last told, not what is heard: a voice whose sample has ended keeps
// its bit until it is keyed off.
u32 _spu_keystat;
// The note is in the high byte and its fine part in the low byte. It is kept per voice so that a
// later call can change the note alone.
u16 _spu_voice_centerNote[SPU_VOICES];

namespace {

constexpr s32 BAD_RANGE = -3;
constexpr u32 ALL_VOICES = (1 << SPU_VOICES) - 1;

constexpr s32 FINE_PER_SEMITONE = 128;
constexpr s32 FINE_PER_OCTAVE = 12 * FINE_PER_SEMITONE;
// 32 fine units are a quarter semitone, so an octave of 1536 units has 48 steps.
constexpr s32 FINE_PER_STEP = FINE_PER_SEMITONE / 4;

// Factors in 4.12 that raise a pitch by whole quarter semitones, as far as a 16-bit offset reaches. The far
// ones wrap.
constexpr auto PITCH_STEPS = [] {
    // The extra entry lets _spu_2pitch read the step after the last: offset 0xFFFF falls in step
    // 2047 and also needs entry 2048.
    std::array<u32, 0x10000 / FINE_PER_STEP + 1> steps{0x1000};
    for (size_t n = 1; n < steps.size(); n++) {
        // 4155 / 4096 is about the 48th root of 2. Each product is cut to a whole number, so the
        // table runs slightly low.
        steps[n] = steps[n - 1] * 4155 >> 12;
    }
    return steps;
}();

bool _isBadRange(s32 min, s32 max) {
    // A range that only partly overlaps the voices is accepted, such as -5 to 3; callers clamp it
    // before they use it.
    return min >= SPU_VOICES || max < 0 || max < min;
}

u8 _keyStatus(s32 voice) {
    const bool isOn = _spu_keystat >> voice & 1;
    const bool sounds = Vantic_SpuRead(voice * VOICE_STRIDE + VOICE_ENVELOPE) != 0;
    // 1 is keyed on and sounding, 3 keyed on but silent, 2 keyed off and still fading, 0 off and
    // silent.
    return isOn ? (sounds ? 1 : 3) : (sounds ? 2 : 0);
}

// Modes 1 to 7 are the console's volume sweeps.
u16 _volumeRegister(s16 volume, s16 mode, bool hasMode) {
    if (hasMode && mode >= 1 && mode <= 7) {
        // Mode 1 with volume 100 gives 0x8064. Bit 15 marks a sweep, which is why a plain volume
        // has that bit cleared below.
        return (mode + 7) << 12 | std::clamp<s16>(volume, 0, 127);
    }
    return volume & 0x7FFF;
}

// The caller shifts the result left by 6, so 0x200 becomes bit 15, exponential, and 0x100 becomes
// bit 14, falling. Mode 1 rises linearly, 5 rises exponentially, 7 falls exponentially, and the
// rest fall linearly.
u16 _sustainMode(s32 mode) {
    switch (mode) {
    case 1:
        return 0;
    case 5:
        return 0x200;
    case 7:
        return 0x300;
    default:
        return 0x100;
    }
}

// The order matters when several bits are set. The sample note is stored before the note that is
// measured against it, and a note overwrites a plain pitch. The whole envelope registers come
// before their single fields, which then replace only their own bits. A mask of 0 selects
// everything. The caller holds the audio guard.
void _setVoiceAttr(const SpuVoiceAttr& attr, s32 voice) {
    const auto has = [&attr](SpuVoiceMask bit) { return attr.mask == 0 || (attr.mask & bit) != 0; };
    const u32 base = voice * VOICE_STRIDE;
    u16& centre = _spu_voice_centerNote[voice];

    if (has(SPU_VOICE_PITCH)) {
        Vantic_SpuWrite(base + VOICE_PITCH, attr.pitch);
    }
    if (has(SPU_VOICE_SAMPLE_NOTE)) {
        centre = attr.sample_note;
    }
    if (has(SPU_VOICE_NOTE)) {
        Vantic_SpuWrite(base + VOICE_PITCH,
                        _spu_note2pitch(centre >> 8, centre & 0xFF, attr.note >> 8, attr.note & 0xFF));
    }
    if (has(SPU_VOICE_ADSR_ADSR1)) {
        Vantic_SpuWrite(base + VOICE_ADSR1, attr.adsr1);
    }
    if (has(SPU_VOICE_ADSR_ADSR2)) {
        Vantic_SpuWrite(base + VOICE_ADSR2, attr.adsr2);
    }
    if (has(SPU_VOICE_VOLL)) {
        Vantic_SpuWrite(base + VOICE_VOLUME,
                        _volumeRegister(attr.volume.left, attr.volmode.left, has(SPU_VOICE_VOLMODEL)));
    }
    if (has(SPU_VOICE_VOLR)) {
        Vantic_SpuWrite(base + VOICE_VOLUME + 2,
                        _volumeRegister(attr.volume.right, attr.volmode.right, has(SPU_VOICE_VOLMODER)));
    }
    if (has(SPU_VOICE_LSAX)) {
        _spu_FsetRXXa((base + VOICE_LOOP) / 2, attr.loop_addr);
    }
    if (has(SPU_VOICE_WDSA)) {
        _spu_FsetRXXa((base + VOICE_START) / 2, attr.addr);
    }
    if (has(SPU_VOICE_ADSR_AR)) {
        const u16 mode = has(SPU_VOICE_ADSR_AMODE) && attr.a_mode == 5 ? 0x80 : 0;
        // The rate fills bits 8 to 14 and the mode bit 15: rate 10 in mode 5 gives 0x8A00. Larger
        // rates are cut to 127 so that they cannot spill into the mode.
        change(base + VOICE_ADSR1, 0xFF00, (mode | std::min<u16>(attr.ar, 127)) << 8);
    }
    if (has(SPU_VOICE_ADSR_DR)) {
        change(base + VOICE_ADSR1, 0xF0, std::min<u16>(attr.dr, 15) << 4);
    }
    if (has(SPU_VOICE_ADSR_SL)) {
        change(base + VOICE_ADSR1, 0xF, std::min<u16>(attr.sl, 15));
    }
    if (has(SPU_VOICE_ADSR_SR)) {
        const u16 mode = has(SPU_VOICE_ADSR_SMODE) ? _sustainMode(attr.s_mode) : 0;
        // Rate 5 in mode 7 is 0x305, shifted to 0xC140. The low six bits belong to the release and
        // are kept.
        change(base + VOICE_ADSR2, 0xFFC0, (mode | std::min<u16>(attr.sr, 127)) << 6);
    }
    if (has(SPU_VOICE_ADSR_RR)) {
        const u16 mode = has(SPU_VOICE_ADSR_RMODE) && attr.r_mode == 7 ? 0x20 : 0;
        change(base + VOICE_ADSR2, 0x3F, mode | std::min<u16>(attr.rr, 31));
    }
}

} // namespace

void SpuSetKey(s32 onOff, u32 voiceBits) {
    if (onOff != SPU_OFF && onOff != SPU_ON) {
        return;
    }
    const u32 voices = voiceBits & ALL_VOICES;
    // The guard keeps the key registers and _spu_keystat in step for anyone who reads the status
    // under it.
    VanticAudioGuard lock;
    writePair(onOff == SPU_ON ? KEY_ON : KEY_OFF, voices & 0xFFFF, voices >> 16);
    _spu_keystat = onOff == SPU_ON ? _spu_keystat | voices : _spu_keystat & ~voices;
}

void SpuGetAllKeysStatus(u8* status) {
    SpuRGetAllKeysStatus(0, SPU_VOICES - 1, status);
}

s32 SpuRGetAllKeysStatus(s32 min, s32 max, u8* status) {
    if (_isBadRange(min, max)) {
        return BAD_RANGE;
    }
    VanticAudioGuard lock;
    for (s32 voice = std::max(min, 0); voice <= std::min(max, SPU_VOICES - 1); voice++) {
        // Entries are placed by voice number, not counted from min, so the array must reach up to
        // max. Entries outside the range stay untouched.
        status[voice] = _keyStatus(voice);
    }
    return 0;
}

void SpuGetVoiceEnvelope(s32 voice, s16* envx) {
    if (envx) {
        const bool exists = voice >= 0 && voice < SPU_VOICES;
        *envx = exists ? Vantic_SpuRead(voice * VOICE_STRIDE + VOICE_ENVELOPE) : 0;
    }
}

void SpuNGetVoiceAttr(SpuVoiceAttr*) {}

void SpuSetVoiceAttr(const SpuVoiceAttr* attr) {
    _SpuRSetVoiceAttr(attr, 0, SPU_VOICES - 1, 0);
}

s32 _SpuRSetVoiceAttr(const SpuVoiceAttr* attr, s32 min, s32 max, s32 flag) {
    if (_isBadRange(min, max)) {
        return BAD_RANGE;
    }
    {
        VanticAudioGuard lock;
        for (s32 voice = std::max(min, 0); voice <= std::min(max, SPU_VOICES - 1); voice++) {
            // With min equal to max that one voice is set whatever the voice bits say; otherwise
            // each voice needs its bit.
            if (min == max || (attr->voice >> voice & 1) != 0) {
                _setVoiceAttr(*attr, voice);
            }
        }
    }
    if (flag == 0) {
        _spu_Fw1ts();
    }
    return 0;
}

u32 SpuSetReverbVoice(s32 onOff, u32 voiceBits) {
    return _SpuSetAnyVoice(onOff, voiceBits, REVERB_ON, REVERB_ON + 2);
}

u32 _SpuSetAnyVoice(s32 onOff, u32 bits, u32 lowRegister, u32 highRegister) {
    VanticAudioGuard lock;
    // Voices 0 to 15 are in the low register and 16 to 23 in the low byte of the high one. Any
    // switch value other than on or off only reads this state.
    const u32 current = (Vantic_SpuRead(highRegister) & 0xFF) << 16 | Vantic_SpuRead(lowRegister);
    if (onOff != SPU_OFF && onOff != SPU_ON) {
        return current;
    }
    const u32 voices = bits & ALL_VOICES;
    const u32 result = onOff == SPU_ON ? current | voices : current & ~voices;
    Vantic_SpuWrite(lowRegister, result & 0xFFFF);
    // Goes through change so that the upper byte of the high register survives.
    change(highRegister, 0xFF, result >> 16);
    return result;
}

void SpuSetCommonAttr(const SpuCommonAttr* attr) {
    const auto has = [attr](SpuCommonMask bit) { return attr->mask == 0 || (attr->mask & bit) != 0; };
    const auto setSwitch = [&has](SpuCommonMask bit, SpuControl control, s32 isOn) {
        if (has(bit)) {
            change(CONTROL, control, isOn ? control : 0);
        }
    };
    const auto setVolume = [&has](SpuCommonMask bit, u32 offset, u16 value) {
        if (has(bit)) {
            Vantic_SpuWrite(offset, value);
        }
    };

    // One guard covers all the writes, so no samples are mixed from half of them. change takes the
    // guard again inside it, so the guard has to allow nesting.
    VanticAudioGuard lock;
    setVolume(SPU_COMMON_MAIN_LEFT, MAIN_VOLUME,
              _volumeRegister(attr->mvol.left, attr->mvolmode.left, has(SPU_COMMON_MAIN_MODE_LEFT)));
    setVolume(SPU_COMMON_MAIN_RIGHT, MAIN_VOLUME + 2,
              _volumeRegister(attr->mvol.right, attr->mvolmode.right, has(SPU_COMMON_MAIN_MODE_RIGHT)));
    setVolume(SPU_COMMON_CD_LEFT, CD_VOLUME, attr->cd.volume.left);
    setVolume(SPU_COMMON_CD_RIGHT, CD_VOLUME + 2, attr->cd.volume.right);
    setVolume(SPU_COMMON_EXT_LEFT, EXT_VOLUME, attr->ext.volume.left);
    setVolume(SPU_COMMON_EXT_RIGHT, EXT_VOLUME + 2, attr->ext.volume.right);
    setSwitch(SPU_COMMON_CD_REVERB, CONTROL_CD_REVERB, attr->cd.reverb);
    setSwitch(SPU_COMMON_CD_MIX, CONTROL_CD_AUDIO, attr->cd.mix);
    setSwitch(SPU_COMMON_EXT_REVERB, CONTROL_EXT_REVERB, attr->ext.reverb);
    setSwitch(SPU_COMMON_EXT_MIX, CONTROL_EXT_AUDIO, attr->ext.mix);
}

u16 _spu_note2pitch(u16 centreNote, u16 centreFine, u16 note, u16 fine) {
    // Counted in 1/128 semitones. One semitone down is -128: it becomes one whole octave down,
    // base 0x800, and 1408 units up again, because _spu_2pitch can only raise a pitch.
    const s32 distance = (note - centreNote) * FINE_PER_SEMITONE + (fine - centreFine);
    s32 octaves = std::abs(distance) / FINE_PER_OCTAVE;
    s32 offset = std::abs(distance) % FINE_PER_OCTAVE;
    u16 base = 0;
    if (distance >= 0) {
        // Four octaves up no longer fit the register: such notes are silent.
        base = octaves < 4 ? 0x1000 << octaves : 0;
    } else {
        if (offset != 0) {
            offset = FINE_PER_OCTAVE - offset;
            octaves++;
        }
        // Twelve octaves down leave 1, the lowest pitch; beyond that the shift would leave
        // nothing, so the base is 0.
        base = octaves < 13 ? 0x1000 >> octaves : 0;
    }
    // Two octaves up would be 0x4000, so from there to just below four octaves every note gets the
    // highest pitch.
    return std::min<u32>(_spu_2pitch(base, offset), HIGHEST_PITCH);
}

u32 _spu_2pitch(u16 base, u16 offset) {
    const u32 low = PITCH_STEPS[offset / FINE_PER_STEP] * base;
    const u32 high = PITCH_STEPS[offset / FINE_PER_STEP + 1] * base;
    // Interpolates between two steps. Base 0x1000 with offset 16 lies halfway between 4096 and
    // 4155 and gives 4125, as the fraction is cut off.
    return (low + offset % FINE_PER_STEP * ((high - low) / FINE_PER_STEP)) >> 12;
}

u16 _spu_pitch2note(u16 centreNote, u16 centreFine, u16 pitch) {
    // The position of the highest set bit: 12 for 0x1000. Pitch 0 has no set bit and is held at
    // octave 0.
    const s32 octave = std::max(std::bit_width(pitch) - 1, 0);
    const auto pitchAt = [octave](s32 step, s32 fine) {
        const u32 low = PITCH_STEPS[step] << octave;
        const u32 range = (PITCH_STEPS[step + 1] - PITCH_STEPS[step]) << octave;
        return (low + fine * (range / FINE_PER_STEP)) >> 12;
    };
    s32 offset = 0;
    // Looks for the fine unit whose span holds the pitch. The table ends a little below the full
    // octave, so a pitch such as 0x1FFF finds no span; the offset then stops at 1536 and counts as
    // twelve semitones more.
    while (offset < FINE_PER_OCTAVE) {
        const s32 step = offset / FINE_PER_STEP, fine = offset % FINE_PER_STEP;
        if (pitchAt(step, fine) <= pitch && pitch < pitchAt(step, fine + 1)) {
            break;
        }
        offset++;
    }
    // An untuned pitch of 0x1000 is twelve octaves above 1.
    const s32 note = centreNote + 12 * octave + offset / FINE_PER_SEMITONE - 12 * 12;
    // Pitch 0x1000 returns the centre note itself, and 0x800 the note twelve semitones below.
    return note << 8 | (centreFine + offset % FINE_PER_SEMITONE);
}
