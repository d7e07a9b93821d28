// The voices of sound scripts: their notes, volumes and gliding pitches.
#include "main/sound/sndscript.h"
#include "main/sound/spu_voice.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s32 SCRIPT_VOICE_RANGE = 1, SHARED_VOICE_RANGE = 2;
// spuAllocVoice walks these ranges in order: voices 18 to 23, set up by sndScriptInitVoices, then
// 16 and 17 from spuInitVoices. A free voice in either range is preferred to taking one that is in
// use.
s16 _gSndScriptVoiceRangeIndices[] = {SCRIPT_VOICE_RANGE, SHARED_VOICE_RANGE};
SndVoice _gSndScriptVoices[SND_SCRIPT_VOICES];

/// Notes of up to this level get reverb; those of level 3 only from 2 on.
s8 _gSndScriptReverbLevel;
constexpr s8 REVERB_LEVEL_NORMAL = 2;
constexpr s8 REVERB_LEVEL_ALL = 3;

constexpr s32 PAN_CENTRE = 64, PAN_MAX = 127;
/// A script's offset counts for three steps of a voice's pan.
constexpr s32 PAN_PER_OFFSET = 3;

// At a global level of 2, notes of level 0 to 3 all get reverb. At 3, only notes of level 3 do. A
// negative note level gets none.
bool _hasReverb(s32 noteLevel) {
    if (noteLevel == REVERB_LEVEL_ALL) {
        return _gSndScriptReverbLevel >= REVERB_LEVEL_NORMAL;
    }
    return noteLevel >= 0 && noteLevel <= _gSndScriptReverbLevel &&
           _gSndScriptReverbLevel != REVERB_LEVEL_ALL;
}

/// The sound unit took the voice away, or its sound has ended.
void _sndVoiceDetach(void* context) {
    SndVoice* const voice = static_cast<SndVoice*>(context);
    SndScript* const script = voice->script;
    // sndScriptKeyNote sets the script last, together with the links, so a voice without one is on
    // no list. A linked voice without prev is the head of its script's list.
    if (script) {
        (voice->prev ? voice->prev->next : script->voices) = voice->next;
        if (voice->next) {
            voice->next->prev = voice->prev;
        }
    }
    *voice = {.spuVoice = -1};
}

SndVoice* _takeVoice(u32 priority) {
    // The hardware voice comes first: taking one from another script runs _sndVoiceDetach for its
    // old owner, which frees the very record that the search below may need.
    const s32 spuVoice = spuAllocVoice(_gSndScriptVoiceRangeIndices,
                                       static_cast<s32>(std::size(_gSndScriptVoiceRangeIndices)), priority);
    if (spuVoice < 0) {
        return nullptr;
    }
    SndVoice* const end = std::end(_gSndScriptVoices);
    SndVoice* const voice =
        std::find_if(_gSndScriptVoices, end, [](const SndVoice& candidate) { return !candidate.allocated; });
    if (voice == end) {
        // Without a record nobody would key or release the hardware voice, so it goes back at
        // once.
        spuReleaseVoiceSlot(spuVoice);
        return nullptr;
    }
    *voice = {.spuVoice = static_cast<s8>(spuVoice), .allocated = 1};
    spuSetVoiceCallback(spuVoice, _sndVoiceDetach, voice);
    return voice;
}

void _scaleVolume(const SndScript& script, SndVoice& voice) {
    // The unducked volume replaces the master volume only for scripts that ask for it, and only
    // while it isn't 0.
    const s32 master = script.useUnduckedVolume && _gSndScriptUnduckedVolume ? _gSndScriptUnduckedVolume
                                                                             : _gSndScriptMasterVolume;
    const s32 scale = std::min<s32>(script.entryControls->volumeScale, SND_SCRIPT_VOLUME_MAX);
    // Multiplying before the one division loses the fraction only once: a master of 127, a scale
    // of 64 and a base volume of 100 give 812800 / 16129 = 50.
    voice.scaledVolume = static_cast<s8>(master * scale * voice.baseVolume / (127 * 127));
}

// Puts the parts of the mix that change while a note sounds, attenuation, ramp and pan, on top of
// the stored scaledVolume. The attenuation must not exceed SND_SCRIPT_VOLUME_MAX, or the table
// index turns negative.
void _setVolume(const SndScript& script, const SndVoice& voice) {
    const s32 level = voice.scaledVolume * (SND_SCRIPT_VOLUME_MAX - script.attenuation) / 127;
    const s32 gain = linInterpApply(&script.volumeRamp, gSpuVelocityGainTable[level]);
    SpuVoiceRef ref;
    spuGetVoiceRef(voice.spuVoice, &ref);
    // A base pan of 64 with a script offset of 10 becomes 94.
    spuCalcPanVolumes(&ref.attr->volume, voice.basePan + PAN_PER_OFFSET * script.panOffset, gain);
    ref.attr->volmode = {};
    ref.attr->mask |= SPU_VOICE_VOLL | SPU_VOICE_VOLR | SPU_VOICE_VOLMODEL | SPU_VOICE_VOLMODER;
}

void _setPitch(const SndVoice& voice, s32 pitch, u8 rootKey, u8 fineTune) {
    SpuVoiceRef ref;
    spuGetVoiceRef(voice.spuVoice, &ref);
    // A pitch has 128 steps to a key, while the fine part passed on has 256. A pitch of 9024 is
    // key 70 with a remainder of 64, passed as 128.
    ref.attr->pitch = spuCalcPitch(pitch >> 7, (pitch & 127) * 2, rootKey, fineTune);
    ref.attr->mask |= SPU_VOICE_PITCH;
}

// --- Gliding pitches

struct EnvelopeGlide {
    s16 target;
    u16 ticks;
};

// Gives where a stage ends and how long it takes. The attack runs from attackOffset to
// decayOffset, the decay from there back to the keyed pitch, and the release to releaseOffset.
EnvelopeGlide _glideOf(const SndVoiceEnvelope& envelope) {
    const SndPitchEnvelope& record = envelope.record;
    switch (envelope.stage) {
    case SND_ENVELOPE_ATTACK:
        return {record.decayOffset, record.attackTicks};
    case SND_ENVELOPE_DECAY:
        return {0, record.decayTicks};
    case SND_ENVELOPE_RELEASE:
        return {record.releaseOffset, record.releaseTicks};
    case SND_ENVELOPE_HOLD:
        break;
    }
    return {};
}

void _beginStage(SndVoiceEnvelope& envelope, SndEnvelopeStage stage) {
    envelope.stage = stage;
    // Gliding on from the current offset keeps the pitch from jumping when a release cuts an
    // attack or decay short.
    envelope.stageOffset = envelope.offset;
    envelope.stageClock = 0;
}

void _sndVoiceTickPitchEnvelope(SndVoice& voice, s32 clockStep) {
    SndVoiceEnvelope& envelope = voice.envelope;
    // The request stays set, so the stage is checked as well; otherwise the release would begin
    // anew on each tick.
    if (envelope.releaseRequest && envelope.stage != SND_ENVELOPE_RELEASE) {
        _beginStage(envelope, SND_ENVELOPE_RELEASE);
    }
    if (envelope.stage == SND_ENVELOPE_HOLD) {
        return;
    }
    const EnvelopeGlide glide = _glideOf(envelope);
    // Clocks are in 1/65536 of a tick. A long stage passes the range of s32, hence s64. A stage of
    // 0 ticks fails the comparison below, so nothing is divided by 0.
    const s64 length = s64{glide.ticks} << 16;
    envelope.stageClock += clockStep;
    if (envelope.stageClock < length) {
        const s64 way = glide.target - envelope.stageOffset;
        // From an offset of 256 to 0 over 4 ticks, one tick gives 256 - 256 * 65536 / 262144 =
        // 192.
        envelope.offset = static_cast<s16>(envelope.stageOffset + way * envelope.stageClock / length);
    } else {
        envelope.offset = glide.target;
        if (envelope.stage == SND_ENVELOPE_RELEASE) {
            // The final pitch is still written below; after that sndScriptTickVoices leaves the
            // envelope alone.
            envelope.active = 0;
        } else {
            // Adding one needs the stage values to stand in the order in which they are played.
            _beginStage(envelope, static_cast<SndEnvelopeStage>(envelope.stage + 1));
        }
    }
    _setPitch(voice, std::max(envelope.keyedPitch + envelope.offset, 0), envelope.rootKey, envelope.fineTune);
}

// --- Notes

s32 _approach(s32 value, s32 target, s32 step) {
    // The sign of the step tells the direction, and the target is never overshot: from 10 to 0 by
    // -4 the values are 6, 2 and 0.
    return step < 0 ? std::max(value + step, target) : std::min(value + step, target);
}

void _glideMix(SndScript& script) {
    if (script.panStep) {
        // Only a quarter of panStep is applied on each tick, so a step of 8 moves the offset by 2.
        // The attenuation below takes its whole step.
        script.panOffset = static_cast<s8>(_approach(script.panOffset, script.panTarget, script.panStep / 4));
        // A step of 0 marks the glide as done; mixDirty is still set for this last move, so the
        // voices receive it.
        script.panStep = script.panOffset == script.panTarget ? 0 : script.panStep;
        script.mixDirty = 1;
    }
    if (script.attenuationStep) {
        script.attenuation =
            static_cast<u8>(_approach(script.attenuation, script.attenuationTarget, script.attenuationStep));
        script.attenuationStep = script.attenuation == script.attenuationTarget ? 0 : script.attenuationStep;
        script.mixDirty = 1;
    }
}

void _startPitchEnvelope(const SndScript& script, const SndScriptNote& note, const SndBankLayer& layer,
                         u16 keyedPitch, SndVoice& voice) {
    SndPitchEnvelope record;
    // Without a readable record of the right tag the envelope stays inactive, as _takeVoice left
    // it, and the note keeps its keyed pitch.
    if (note.pitchEnvelopeOffset == -1 ||
        !sndScriptRead(script.bankSlot, static_cast<u16>(note.pitchEnvelopeOffset), &record, sizeof record) ||
        record.tag != SND_TAG_PITCH_ENVELOPE) {
        return;
    }
    voice.envelope = {.active = 1,
                      .rootKey = layer.rootKey,
                      .fineTune = layer.fineTune,
                      .keyedPitch = keyedPitch,
                      .stageOffset = record.attackOffset,
                      .offset = record.attackOffset,
                      .record = record};
    // A step of 0 writes the starting pitch before the note sounds without using up any time. An
    // attack of 0 ticks is already over here, so the note starts at decayOffset.
    _sndVoiceTickPitchEnvelope(voice, 0);
}

SndScriptEnvelope _envelopeOf(const SndScript& script, const SndScriptNote& note, const SndBankLayer& layer) {
    SndScriptEnvelope envelope;
    // A missing, unreadable or wrongly tagged envelope falls back to the layer's own values.
    if (note.adsrOffset != -1 &&
        sndScriptRead(script.bankSlot, static_cast<u16>(note.adsrOffset), &envelope, sizeof envelope) &&
        envelope.tag == SND_TAG_ENVELOPE) {
        return envelope;
    }
    return {SND_TAG_ENVELOPE, layer.adsr1, layer.adsr2};
}

} // namespace

void sndScriptInitVoices() {
    std::fill(std::begin(_gSndScriptVoices), std::end(_gSndScriptVoices), SndVoice{.spuVoice = -1});
    _gSndScriptReverbLevel = REVERB_LEVEL_NORMAL;
    spuSetVoiceRange(SCRIPT_VOICE_RANGE, 18, 6);
}

void sndScriptKeyNote(SndScript& script, const SndScriptNote& note) {
    const SndBank* const bank =
        note.bankId == 0 ? script.bankSlot->bank : sndBankFind(static_cast<s16>(note.bankId));
    const SndBankLayer* const layer = sndBankGetLayer(bank, note.program, note.layer);
    // The layer is looked up first, so a note that can't be played doesn't cost another sound its
    // voice.
    SndVoice* const voice = layer ? _takeVoice(note.voicePriority) : nullptr;
    if (!voice) {
        return;
    }
    voice->bank = bank;
    voice->baseVolume =
        std::min<u8>(note.volumeOverride < 0 ? layer->volume : static_cast<u8>(note.volumeOverride), 127);
    const s32 pan = note.panOverride < 0 ? layer->pan : note.panOverride;
    // A bias of 64 leaves the pan as it is; a bias of 80 moves a pan of 100 to 116.
    voice->basePan =
        static_cast<u8>(std::clamp(script.entryControls->panBias + pan - PAN_CENTRE, 0, PAN_MAX));
    _scaleVolume(script, *voice);
    _setVolume(script, *voice);

    const SndScriptEnvelope envelope = _envelopeOf(script, note, *layer);
    // The note is counted from the layer's lowest key: keyMin 60 with an offset of 64 gives 7744,
    // half a key above 60.
    const u16 keyedPitch = static_cast<u16>(layer->keyMin * 128 + note.pitchOffset);
    SpuVoiceRef ref;
    spuGetVoiceRef(voice->spuVoice, &ref);
    ref.attr->addr = layer->waveAddr;
    ref.attr->adsr1 = envelope.adsr1;
    ref.attr->adsr2 = envelope.adsr2;
    // The bits are added to the mask because this is the same record in which _setVolume has just
    // marked the volumes.
    ref.attr->mask |= SPU_VOICE_WDSA | SPU_VOICE_ADSR_ADSR1 | SPU_VOICE_ADSR_ADSR2;
    _setPitch(*voice, keyedPitch, layer->rootKey, layer->fineTune);
    _startPitchEnvelope(script, note, *layer, keyedPitch, *voice);
    (_hasReverb(note.reverbLevel) ? spuEnableVoiceReverb : spuDisableVoiceReverb)(voice->spuVoice);
    spuKeyOn(voice->spuVoice);

    voice->keyedThisTick = 1;
    // A gate of 0 ticks holds the note until something else ends it. The cap keeps the shifted
    // value, at most 0x7FFE0000, within s32.
    voice->gateClock =
        note.gateTicks ? static_cast<s32>(std::min<u32>(note.gateTicks, 0x7FFE) << 16) : SND_SCRIPT_HELD;
    voice->script = &script;
    voice->next = script.voices;
    if (voice->next) {
        voice->next->prev = voice;
    }
    script.voices = voice;
}

void sndScriptTickVoices(SndScript& script, s32 clockStep) {
    _glideMix(script);
    for (SndVoice* voice = script.voices; voice; voice = voice->next) {
        // The tick that first sees a new note doesn't count against its gate, though its pitch
        // envelope already moves.
        if (voice->keyedThisTick) {
            voice->keyedThisTick = 0;
        } else if (voice->gateClock != SND_SCRIPT_HELD) {
            voice->gateClock -= clockStep;
            if (voice->gateClock <= 0) {
                // This only marks the key for the next flush, so the list stays intact during the
                // walk. The voice remains linked, and follows mix and pitch, until its sound has
                // ended.
                spuKeyOff(voice->spuVoice);
                voice->envelope.releaseRequest = 1;
                // Marking the note as held keeps it from being keyed off again on later ticks.
                voice->gateClock = SND_SCRIPT_HELD;
            }
        }
        if (voice->envelope.active) {
            _sndVoiceTickPitchEnvelope(*voice, clockStep);
        }
        if (script.mixDirty) {
            _setVolume(script, *voice);
        }
    }
    script.mixDirty = 0;
}

void sndScriptRescaleVoices(SndScript& script) {
    for (SndVoice* voice = script.voices; voice; voice = voice->next) {
        _scaleVolume(script, *voice);
    }
    // Only the stored volumes have changed so far; the next sndScriptTickVoices sends them.
    script.mixDirty = 1;
}

void sndScriptUnhookVoice(SndVoice* voice) {
    // The hardware voice may sound on, and its end must not clear a record that belongs to another
    // note by then.
    spuClearVoiceCallback(voice->spuVoice);
    _sndVoiceDetach(voice);
}
