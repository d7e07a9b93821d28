// The engine's hold on the 24 voices: who has which, and one batch of changes for each audio update.
#include "main/sound/spu_voice.h"

#include "port/assets/asset_rows.h"
#include "vantic/spu.h"

#include <algorithm>
#include <iterator>

u8 _gSpuSilentLoopAdpcm[48];
CY_ARRAY("spu_voice_block", _gSpuSilentLoopAdpcm);

namespace {

constexpr u32 ALL_VOICES = (1 << SPU_VOICES) - 1;
constexpr s32 AGE_MAX = 0x7FFFFFFF;
/// Updates until a fresh key may count as finished.
constexpr s8 KEY_ON_GRACE = 5;

// A voice without a user plays silence for ever.
constexpr u16 PARKED_ADSR1 = 0x80FF, PARKED_ADSR2 = 0xFFE0;
constexpr u32 PARKED_MASK = SPU_VOICE_VOLL | SPU_VOICE_VOLR | SPU_VOICE_VOLMODEL | SPU_VOICE_VOLMODER |
                            SPU_VOICE_WDSA | SPU_VOICE_LSAX | SPU_VOICE_ADSR_ADSR1 | SPU_VOICE_ADSR_ADSR2;

enum KeyStatus : u8 { KEY_IS_OFF = 0, KEY_IS_ON = 1, KEY_HAS_ENDED = 3 };

// A parked voice is keyed on in the hardware too, so keyStatus alone can't tell whether a voice is
// in use. allocated says that somebody holds it, startedVoices that the sound on it is a user's
// and not the silent loop.
struct SpuVoiceState {
    s32 ages[SPU_VOICES]; // in updates
    u8 keyStatus[SPU_VOICES];
    s8 keyOnGraceTicks[SPU_VOICES];
    s8 allocated[SPU_VOICES];
    u32 priorities[SPU_VOICES];
    SpuVoiceCallback callbacks[SPU_VOICES];
    void* callbackContexts[SPU_VOICES];
    u32 startedVoices; // keyed on for a user
    u32 silentKeyOnVoices;
};
SpuVoiceState _gSpuVoiceState;

u32 _gSpuPendingKeyOnMask;
// Kept apart from the other keys because the flush doesn't add these voices to startedVoices.
u32 _gSpuPendingStreamKeyOnMask;
u32 _gSpuPendingKeyOffMask;

struct SpuVoiceUpdateList {
    s16 count;
    SpuVoiceAttr attrs[SPU_VOICES];
    s8 slotByVoice[SPU_VOICES]; // counted from 1; 0 has none
};
SpuVoiceUpdateList _gSpuVoiceUpdateList;

struct SpuVoiceRange {
    s16 first, count;
};
SpuVoiceRange _gSpuVoiceRanges[4];

struct SpuReverbConfig {
    u32 enableVoices, disableVoices;
    u32 activeMode;
    bool isDirty;
    SpuReverbAttr attr;
};
SpuReverbConfig _gSpuReverbConfig;

// After start-up the reverb comes in over 80 updates.
constexpr s32 WARMUP_DEPTH = 0x2800;
constexpr s32 WARMUP_STEP = 0x80;
s32 _gSpuReverbWarmupDepth;

constexpr u32 _bit(s32 voice) {
    return 1u << voice;
}

/// The voice is no longer the user's; what the user does then may already concern its next owner.
void _tellUser(s32 voice) {
    const SpuVoiceCallback callback = _gSpuVoiceState.callbacks[voice];
    void* const context = _gSpuVoiceState.callbackContexts[voice];
    spuClearVoiceCallback(voice);
    if (callback && context) {
        callback(context);
    }
}

void _park(s32 voice) {
    SpuVoiceRef ref;
    spuGetVoiceRef(voice, &ref);
    ref.attr->mask |= PARKED_MASK;
    ref.attr->volume = {};
    ref.attr->volmode = {};
    ref.attr->addr = ref.attr->loop_addr = SPU_SILENT_LOOP_AT;
    ref.attr->adsr1 = PARKED_ADSR1;
    ref.attr->adsr2 = PARKED_ADSR2;
    // spuKeyOn clears the voice's bit in silentKeyOnVoices, so the bit has to be set after the
    // call.
    spuKeyOn(voice);
    _gSpuVoiceState.silentKeyOnVoices |= _bit(voice);
}

/// Parked voices sound as well, but nobody hears or misses them.
bool _isFree(s32 voice) {
    const SpuVoiceState& state = _gSpuVoiceState;
    const u8 status = state.keyStatus[voice];
    // A voice that was given back while its sound still runs is not free yet; it becomes so when
    // the key status shows off or ended.
    return !state.allocated[voice] &&
           (status == KEY_IS_OFF || status == KEY_HAS_ENDED || !(state.startedVoices & _bit(voice)));
}

void _flushReverb() {
    SpuReverbConfig& reverb = _gSpuReverbConfig;
    if (!reverb.isDirty) {
        return;
    }
    if (reverb.disableVoices) {
        SpuSetReverbVoice(SPU_OFF, reverb.disableVoices);
    }
    if (reverb.enableVoices) {
        SpuSetReverbVoice(SPU_ON, reverb.enableVoices);
    }
    reverb.disableVoices = reverb.enableVoices = 0;
    if (reverb.attr.mask & SPU_REVERB_MODE) {
        SpuSetReverbModeParam(&reverb.attr);
    }
    // The left bit stands for both sides, as spuSetReverbDepth sets the two together.
    if (reverb.attr.mask & SPU_REVERB_DEPTH_LEFT) {
        SpuSetReverbDepth(&reverb.attr);
    }
    reverb.attr.mask = 0;
    reverb.isDirty = false;
}

} // namespace

void spuInitVoices() {
    SpuSetTransferStartAddr(SPU_SILENT_LOOP_AT);
    SpuWrite(_gSpuSilentLoopAdpcm, sizeof _gSpuSilentLoopAdpcm);
    // Waits until the silent loop is in sound memory, since every voice is about to be pointed at
    // it.
    SpuIsTransferCompleted(1);

    _gSpuPendingKeyOnMask = _gSpuPendingStreamKeyOnMask = _gSpuPendingKeyOffMask = 0;
    _gSpuVoiceUpdateList = {};
    // The state and the lists are cleared before the loop because _park already queues its changes
    // and keys in them.
    _gSpuVoiceState = {};
    for (s32 voice = 0; voice < SPU_VOICES; voice++) {
        _park(voice);
    }
    spuSetVoiceRange(2, 16, 2);
}

s32 spuSetVoiceRange(s32 rangeIndex, s32 firstVoice, s32 voiceCount) {
    _gSpuVoiceRanges[rangeIndex] = {static_cast<s16>(firstVoice), static_cast<s16>(voiceCount)};
    return 0;
}

// Takes the first free voice in the given ranges. When there is none, it takes over the allocated
// voice with the lowest priority, and among equals the oldest, but none above the priority asked
// for. Asking with 5 among voices of priority 3 and age 10, priority 3 and age 40, and priority 7
// gives the second. Returns -1 when nothing qualifies.
s32 spuAllocVoice(const s16* rangeIndices, s32 rangeCount, u32 priority) {
    SpuVoiceState& state = _gSpuVoiceState;
    // Ages must exceed this 0, so a voice of the same priority that was taken since the last
    // update is not taken away again.
    s32 candidate = -1, greatestAge = 0;
    u32 lowestPriority = priority;
    for (s32 i = 0; i < rangeCount; i++) {
        const SpuVoiceRange& range = _gSpuVoiceRanges[rangeIndices[i]];
        for (s32 voice = range.first; voice < range.first + range.count; voice++) {
            if (_isFree(voice)) {
                state.allocated[voice] = 1;
                state.priorities[voice] = priority;
                state.ages[voice] = 0;
                return voice;
            }
            // Nobody holds this voice, but its last sound is still running out, and it is left to
            // finish.
            if (!state.allocated[voice]) {
                continue;
            }
            const bool isLower = state.priorities[voice] < lowestPriority;
            if (isLower || (state.priorities[voice] == lowestPriority && state.ages[voice] > greatestAge)) {
                candidate = voice;
                lowestPriority = state.priorities[voice];
                greatestAge = state.ages[voice];
            }
        }
    }
    if (candidate >= 0) {
        // The old user is told before the slot is filled in for the new one, who sets a callback
        // of their own afterwards.
        _tellUser(candidate);
        state.allocated[candidate] = 1;
        state.priorities[candidate] = priority;
        state.ages[candidate] = 0;
        state.keyStatus[candidate] = KEY_IS_ON;
    }
    return candidate;
}

// Finds the voice's record in the current batch or adds an empty one, so that several setters
// share one record and the list can't outgrow the number of voices. The result says whether the
// record was there already. A reference holds only until spuFlushVoiceUpdates empties the list.
s32 spuGetVoiceRef(s32 voiceIdx, SpuVoiceRef* ref) {
    SpuVoiceUpdateList& list = _gSpuVoiceUpdateList;
    s8& slot = list.slotByVoice[voiceIdx];
    const bool isKnown = slot != 0;
    if (!isKnown) {
        list.attrs[list.count] = {.voice = _bit(voiceIdx)};
        slot = static_cast<s8>(++list.count);
    }
    *ref = {voiceIdx, &list.attrs[slot - 1]};
    return isKnown;
}

// Key requests only set bits for the next flush. For one voice the later of on and off wins, as
// each removes the other's bit.
void spuKeyOn(s32 voice) {
    _gSpuPendingKeyOnMask |= _bit(voice);
    _gSpuPendingKeyOffMask &= ~_bit(voice);
    _gSpuVoiceState.silentKeyOnVoices &= ~_bit(voice);
    _gSpuVoiceState.keyOnGraceTicks[voice] = KEY_ON_GRACE;
}

void spuKeyOnStreamVoice(s32 voice) {
    // Called for its side effects, the grace period and the cancelled key-off; the request then
    // moves to the stream mask.
    spuKeyOn(voice);
    _gSpuPendingKeyOnMask &= ~_bit(voice);
    _gSpuPendingStreamKeyOnMask |= _bit(voice);
}

void spuKeyOff(s32 voice) {
    _gSpuPendingKeyOffMask |= _bit(voice);
    _gSpuPendingKeyOnMask &= ~_bit(voice);
    _gSpuPendingStreamKeyOnMask &= ~_bit(voice);
}

void spuKeyOffWithRelease(s32 voice, SpuRelease release) {
    SpuVoiceRef ref;
    spuGetVoiceRef(voice, &ref);
    ref.attr->adsr2 = static_cast<u16>((ref.attr->adsr2 & ~release.mask) | release.bits);
    ref.attr->mask |= SPU_VOICE_ADSR_ADSR2;
    spuKeyOff(voice);
}

void spuSetVoiceCallback(s32 voice, SpuVoiceCallback callback, void* context) {
    _gSpuVoiceState.callbacks[voice] = callback;
    _gSpuVoiceState.callbackContexts[voice] = context;
}

void spuClearVoiceCallback(s32 voice) {
    spuSetVoiceCallback(voice, nullptr, nullptr);
}

// Frees only the slot: the sound, the callback and any pending keys stay as they are.
s32 spuReleaseVoiceSlot(s32 voice) {
    if (voice < 0 || voice >= SPU_VOICES) {
        return -1;
    }
    _gSpuVoiceState.allocated[voice] = 0;
    _gSpuVoiceState.priorities[voice] = 0;
    _gSpuVoiceState.ages[voice] = 0;
    return 0;
}

s32 spuGetVoiceKeyStatus(s32 voice) {
    return _gSpuVoiceState.keyStatus[voice];
}

void spuTickVoices() {
    SpuVoiceState& state = _gSpuVoiceState;
    SpuGetAllKeysStatus(state.keyStatus);
    for (s32 voice = 0; voice < SPU_VOICES; voice++) {
        s8& grace = state.keyOnGraceTicks[voice];
        // The count falls before it is tested, so after a key-on the fifth tick is the first on
        // which an ended status is believed. A status of off is believed at once.
        grace = std::max<s8>(grace - 1, 0);
        if (state.ages[voice] < AGE_MAX) {
            state.ages[voice]++;
        }
        const bool hasEnded = state.keyStatus[voice] == KEY_HAS_ENDED && grace == 0;
        if (state.keyStatus[voice] != KEY_IS_OFF && !hasEnded) {
            continue;
        }
        const bool wasStarted = state.startedVoices & _bit(voice);
        // The slot is freed before the user is told, so the callback finds the voice already given
        // back.
        spuReleaseVoiceSlot(voice);
        _tellUser(voice);
        // Only a voice that played for a user needs parking; parking a silent one again would
        // queue the same changes on each update.
        if (wasStarted) {
            _park(voice);
        }
    }
}

// Carries out the batch in a fixed order: reverb, keys off, attributes, keys on. The attributes
// must precede the keys on, or a new note would start with the address and envelope of the last
// one.
void spuFlushVoiceUpdates() {
    SpuVoiceState& state = _gSpuVoiceState;
    _flushReverb();

    // A key only counts anew once it was off.
    if (const u32 keyOff = _gSpuPendingKeyOffMask | _gSpuPendingKeyOnMask) {
        SpuSetKey(SPU_OFF, keyOff);
    }
    _gSpuPendingKeyOffMask = 0;

    SpuVoiceUpdateList& list = _gSpuVoiceUpdateList;
    for (s32 i = 0; i < list.count; i++) {
        if (!list.attrs[i].mask) {
            list.attrs[i].voice = 0; // an empty mask would set everything
        }
    }
    SpuLSetVoiceAttr(list.count, list.attrs);
    // Both the count and the slots are reset, which ends every SpuVoiceRef handed out for this
    // batch.
    list.count = 0;
    std::fill(std::begin(list.slotByVoice), std::end(list.slotByVoice), 0);

    if (const u32 keyOn = _gSpuPendingKeyOnMask | _gSpuPendingStreamKeyOnMask) {
        SpuSetKey(SPU_ON, keyOn);
    }
    if (_gSpuPendingKeyOnMask) {
        // Parked voices drop out here: with voice 3 started before, 3 now parked and 5 keyed for a
        // user, only 5 is left.
        state.startedVoices = (state.startedVoices | _gSpuPendingKeyOnMask) & ~state.silentKeyOnVoices;
    }
    state.silentKeyOnVoices = 0;
    _gSpuPendingKeyOnMask = _gSpuPendingStreamKeyOnMask = 0;
}

void spuInitReverb(s32 mode) {
    SpuReverbConfig& reverb = _gSpuReverbConfig;
    reverb = {};
    // Must equal the depth that was just reset to 0, or spuTickReverbWarmup would take the
    // difference for a song's own setting and stop at once.
    _gSpuReverbWarmupDepth = 0;
    reverb.activeMode = static_cast<u32>(mode);
    reverb.attr.mode = mode;
    SpuSetReverbVoice(SPU_OFF, ALL_VOICES);
    SpuSetReverb(SPU_ON);
    // Both depths are left at 0, so the reverb starts silent with a cleared work area and the
    // warm-up raises it from there.
    const SpuReverbAttr silent = {.mask = SPU_REVERB_MODE | SPU_REVERB_DEPTH_LEFT | SPU_REVERB_DEPTH_RIGHT,
                                  .mode = mode | SPU_REVERB_CLEAR_WORK_AREA};
    SpuSetReverbModeParam(&silent);
    SpuSetReverbDepth(&silent);
}

// Only records the depth; the next spuFlushVoiceUpdates passes it on.
void spuSetReverbDepth(s32 depth) {
    SpuReverbConfig& reverb = _gSpuReverbConfig;
    reverb.attr.depth = {static_cast<s16>(depth), static_cast<s16>(depth)};
    reverb.attr.mask |= SPU_REVERB_DEPTH_LEFT | SPU_REVERB_DEPTH_RIGHT;
    reverb.isDirty = true;
}

// The two masks never share a voice, so the last request before a flush decides.
void spuEnableVoiceReverb(s32 voice) {
    _gSpuReverbConfig.enableVoices |= _bit(voice);
    _gSpuReverbConfig.disableVoices &= ~_bit(voice);
    _gSpuReverbConfig.isDirty = true;
}

void spuDisableVoiceReverb(s32 voice) {
    _gSpuReverbConfig.disableVoices |= _bit(voice);
    _gSpuReverbConfig.enableVoices &= ~_bit(voice);
    _gSpuReverbConfig.isDirty = true;
}

s32 spuTickReverbWarmup(void*) {
    // A song that sets a depth of its own ends the ramp.
    if (_gSpuReverbConfig.attr.depth.left != _gSpuReverbWarmupDepth ||
        _gSpuReverbWarmupDepth == WARMUP_DEPTH) {
        // -1 takes the callback off the audio tick list.
        return -1;
    }
    _gSpuReverbWarmupDepth += WARMUP_STEP;
    // The same value goes into both places, so the comparison on the next tick holds unless
    // somebody else has changed the depth.
    spuSetReverbDepth(_gSpuReverbWarmupDepth);
    return 0;
}
