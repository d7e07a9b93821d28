// Sound effects as the game asks for them, and the audio update's answer.
#include "main/sound/sndscript.h"

#include "main/sound/sndload.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"

#include <algorithm>
#include <cstddef>
#include <cstdio>
#include <cstring>
#include <iterator>

s16 gSndVolumeReducedMode;
u8 gSndScriptStage;
u8 gSndScriptArea;

namespace {

constexpr s32 NO_SOUND = 0, NO_SOUND_EITHER = 8;
// Compared as a whole value; its type bits alone would read as type 8.
constexpr s32 ALL_TYPES = static_cast<s32>(0x80000000);

// Why nothing will sound.
constexpr s32 REFUSED_BUSY = -1;
constexpr s32 REFUSED_UNKNOWN = -2;
constexpr s32 REFUSED_EMPTY = -3;
constexpr s32 REFUSED_TYPE = -4;
constexpr s32 REFUSED_REDUCED = -5;

constexpr s32 REDUCED_VOLUME = 40;
constexpr s32 MUSIC_VOLUME = 64;

constexpr s32 MATCH_ID = 0, MATCH_KIND = 1;

u8 _gSndScriptTypeRequestsEnabled[16];

/// The last one of which _refuseMissing() told: some are asked for in every frame.
s32 _gSndMissingId;

// The mask drops the copies of the sign bit that the shift brings in: 0xE0040001 is type 14.
s32 _typeOf(s32 soundId) {
    return soundId >> 28 & 15;
}
s32 _bankIdOf(s32 soundId) {
    return soundId >> 16 & 0xFFFF;
}

/// Sounds of type 1 are those of whichever such bank is loaded.
s32 _withLoadedBank(s32 soundId) {
    // With bank 0x1003 loaded, 0x10000005 becomes 0x10030005. With no such bank the id stays as it
    // is.
    if (_typeOf(soundId) != SND_BANK_ANY_LOADED) {
        return soundId;
    }
    const SndBankSlot* const slot = _sndBankSlotFind(_bankIdOf(soundId), MATCH_KIND);
    return slot ? static_cast<s32>(static_cast<u32>(slot->bankId) << 16 | (soundId & 0xFFFF)) : soundId;
}

/// The game goes on in silence: who makes a disc or a room learns it here alone.
s32 _refuseMissing(s32 soundId, s32 reason) {
    // One id is remembered, so two missing sounds asked for in turn are both told each time.
    if (_gSndMissingId != soundId) {
        _gSndMissingId = soundId;
        std::fprintf(stderr, "[sound] %08X is missing\n", static_cast<u32>(soundId));
    }
    return reason;
}

void _request(SndEvtCommand command, const SndEvtScriptArgs& args) {
    // With all slots taken the request is dropped and, unlike in sndEvtRequestScriptStart(), the
    // caller isn't told.
    if (SndEvt* const event = sndEvtAlloc()) {
        event->command = command;
        event->args.script = args;
        sndEvtEnqueue(event);
    }
}

void _requestIfEnabled(SndEvtCommand command, SndEvtScriptArgs args) {
    if (_gSndScriptTypeRequestsEnabled[_typeOf(args.soundId)]) {
        args.soundId = _withLoadedBank(args.soundId);
        _request(command, args);
    }
}

} // namespace

// --- Entries

bool sndScriptRead(const SndBankSlot* slot, u32 offset, void* record, u32 bytes) {
    // The offset is tested first, so the subtraction can't wrap below zero. In an image of 100
    // bytes, 8 bytes at 96 are refused because only 4 remain.
    if (!slot->image || offset > slot->imageBytes || bytes > slot->imageBytes - offset) {
        return false;
    }
    std::memcpy(record, reinterpret_cast<const u8*>(slot->image) + offset, bytes);
    return true;
}

// Looks up where the entry's controls begin and returns a pointer into the image, or null. An
// offset of 0 marks an empty entry, and a misaligned one is refused because the result is read in
// place. The copy in controls is thrown away: reading it only proves that the whole record lies
// inside the image. The entry must not be negative; callers mask it to 8 bits.
const SndScriptEntryControls* sndScriptGetEntry(const SndBankSlot* slot, s32 entry) {
    u16 offset = 0;
    SndScriptEntryControls controls;
    if (!slot->image || entry >= slot->image->entryCount ||
        !sndScriptRead(slot, static_cast<u32>(offsetof(SndBankHdr, entryOffsets) + entry * sizeof offset),
                       &offset, sizeof offset) ||
        offset == 0 || offset % alignof(SndScriptEntryControls) != 0 ||
        !sndScriptRead(slot, offset, &controls, sizeof controls)) {
        return nullptr;
    }
    return reinterpret_cast<const SndScriptEntryControls*>(reinterpret_cast<const u8*>(slot->image) + offset);
}

// --- Requests

s32 sndEvtRequestScriptStart(s32 soundId, s32 panOffset, s32 attenuation) {
    if (soundId == NO_SOUND || soundId == NO_SOUND_EITHER) {
        return soundId;
    }
    // A bank of this kind is being read. SND_LOAD_NO_BANK has to be ruled out first, since 0xFF >>
    // 12 is 0 and would block type 0 whenever nothing loads.
    if (gSndLoadBankId != SND_LOAD_NO_BANK && gSndLoadBankId >> 12 == _typeOf(soundId)) {
        return REFUSED_BUSY;
    }
    const s32 loadedId = _withLoadedBank(soundId);
    SndBankSlot* const slot = _sndBankSlotFind(_bankIdOf(loadedId), MATCH_ID);
    // Bits 8 to 15 of the id don't choose the entry, but they stay in soundId and count when
    // instances are compared.
    const s32 entry = soundId & 0xFF;
    if (!slot || !slot->image || entry >= slot->image->entryCount) {
        return _refuseMissing(loadedId, REFUSED_UNKNOWN);
    }
    const SndScriptEntryControls* const controls = sndScriptGetEntry(slot, entry);
    if (!controls) {
        return _refuseMissing(loadedId, REFUSED_EMPTY);
    }
    if (gSndVolumeReducedMode && controls->flags & SND_SCRIPT_NOT_REDUCED) {
        return REFUSED_REDUCED;
    }
    if (!_gSndScriptTypeRequestsEnabled[_typeOf(soundId)] && !(controls->flags & SND_SCRIPT_WHILE_DISABLED)) {
        return REFUSED_TYPE;
    }
    // Taken only after the refusals above, because a slot that is allocated but not queued would
    // not be freed by the drain.
    SndEvt* const event = sndEvtAlloc();
    if (!event) {
        return REFUSED_BUSY;
    }
    event->command = SND_EVT_SCRIPT_START;
    event->args.script = {.panOffset = static_cast<s8>(panOffset),
                          .level = static_cast<u8>(attenuation),
                          .soundId = loadedId,
                          .bankSlot = slot,
                          .entryControls = controls};
    sndEvtEnqueue(event);
    return soundId;
}

s32 sndScriptResolveStageId(s32 soundId) {
    // An id whose stage bits are 0 is left alone. Otherwise the current stage replaces them: in
    // stage 3, 0x51020004 becomes 0x53020004.
    constexpr s32 STAGE_BITS = 0x0F000000;
    return soundId & STAGE_BITS ? (soundId & ~STAGE_BITS) | (gGameSession->location.stage & 15) << 24
                                : soundId;
}

s32 sndEvtRequestStageScriptStart(s32 soundId, s32 panOffset, s32 attenuation) {
    return sndEvtRequestScriptStart(sndScriptResolveStageId(soundId), panOffset, attenuation);
}

// Ignores whether the type is enabled, which sndScriptSetTypeRequestsEnabled() needs: it turns the
// type off first and then asks for the stop.
void sndEvtRequestScriptStop(s32 soundSelector, s32 stopControl) {
    _request(SND_EVT_SCRIPT_STOP,
             {.stopControl = static_cast<u16>(stopControl), .soundId = _withLoadedBank(soundSelector)});
}

void sndEvtRequestStageScriptStop(s32 soundSelector, s32 stopControl) {
    sndEvtRequestScriptStop(sndScriptResolveStageId(soundSelector), stopControl);
}

void sndEvtRequestScriptMute(s32 selector) {
    _requestIfEnabled(SND_EVT_SCRIPT_MUTE, {.soundId = selector});
}

void sndEvtRequestScriptUnmute(s32 selector) {
    _requestIfEnabled(SND_EVT_SCRIPT_UNMUTE, {.soundId = selector});
}

void sndEvtRequestScriptMix(s32 soundId, s32 panOffset, s32 attenuation) {
    _requestIfEnabled(
        SND_EVT_SCRIPT_MIX,
        {.panOffset = static_cast<s8>(panOffset), .level = static_cast<u8>(attenuation), .soundId = soundId});
}

void sndEvtRequestScriptVolume(s32 soundId, s32 volumeScale) {
    // Bit 7 means full volume, whatever the lower bits are: 0x80 and 0xC0 both give the maximum,
    // 0x45 gives 69.
    const s32 volume = volumeScale & 0x80 ? SND_SCRIPT_VOLUME_MAX : volumeScale & 0x7F;
    _requestIfEnabled(SND_EVT_SCRIPT_VOLUME, {.level = static_cast<u8>(volume), .soundId = soundId});
}

void sndEvtRequestScriptDuckAcquire() {
    _request(SND_EVT_SCRIPT_DUCK_ACQUIRE, {});
}

void sndEvtRequestScriptDuckRelease() {
    _request(SND_EVT_SCRIPT_DUCK_RELEASE, {});
}

void sndScriptSetTypeRequestsEnabled(s32 enabled, s32 typeSelector) {
    const bool isAll = typeSelector == ALL_TYPES;
    for (s32 type = 0; type < 16; type++) {
        if (isAll || type == _typeOf(typeSelector)) {
            _gSndScriptTypeRequestsEnabled[type] = enabled != 0;
        }
    }
    // Characters' sounds are asked to stop as well; for other types only new requests are
    // affected.
    if (!enabled && (isAll || _typeOf(typeSelector) == SND_BANK_CHARACTER)) {
        sndEvtRequestScriptStop(SND_BANK_CHARACTER << 28, 1);
    }
}

// Returns the first active instance with this id, or -1. Ids of type 1 are compared with the
// loaded bank filled in, as the start request stored them.
s32 sndScriptFindInstanceById(s32 soundId) {
    const s32 loadedId = _withLoadedBank(soundId);
    SndScript* const end = std::end(_gSndScriptInstances);
    const SndScript* const script =
        std::find_if(_gSndScriptInstances, end, [loadedId](const SndScript& candidate) {
            return candidate.state & SND_SCRIPT_ACTIVE && candidate.soundId == loadedId;
        });
    return script == end ? -1 : static_cast<s32>(script - _gSndScriptInstances);
}

s32 sndScriptHasActiveId(s32 soundId) {
    return sndScriptFindInstanceById(soundId) >= 0;
}

void sndScriptResetForArea() {
    gSndScriptStage = gGameSession->location.stage;
    gSndScriptArea = gGameSession->location.area;
    _request(SND_EVT_SCRIPT_KEY_OFF, {});
    sndEvtRequestScriptStop(SND_BANK_CHARACTER << 28, 0);
    // Banks loaded up to now may be dropped once the new area's files need room.
    sndLoadBeginArea();
}

// --- Volume

void sndScriptSetMasterVolume(s32 volume) {
    // Clamped before the cast, or 300 would wrap to 44 in an s8.
    _gSndScriptMasterVolume = static_cast<s8>(std::clamp(volume, 0, SND_SCRIPT_VOLUME_MAX));
    for (SndScript& script : _gSndScriptInstances) {
        sndScriptRescaleVoices(script);
    }
}

s32 sndScriptGetMasterVolume() {
    return _gSndScriptMasterVolume;
}

// Turning the mode off sets both volumes to fixed values, not to what they were before it.
void sndVolumeSetReducedMode(s32 on) {
    gSndVolumeReducedMode = on != 0;
    sndScriptSetMasterVolume(on ? REDUCED_VOLUME : SND_SCRIPT_VOLUME_MAX);
    midiSetMasterVolume(on ? 0 : MUSIC_VOLUME);
}

// --- The audio update's side

void _sndEvtHandleScriptStart(SndEvt* event) {
    // The same slot can hold another bank by now, so the slot is looked up again by the id's bank
    // and the entry read again from its image. Both must give the pointers stored with the
    // request, or nothing starts.
    const SndEvtScriptArgs& args = event->args.script;
    // The bank may have been replaced since the request.
    if (args.bankSlot == _sndBankSlotFind(_bankIdOf(args.soundId), MATCH_ID) &&
        args.entryControls == sndScriptGetEntry(args.bankSlot, args.soundId & 0xFF)) {
        sndScriptTryStart(args.soundId, args.panOffset, args.level, args.bankSlot, args.entryControls);
    }
}

void _sndEvtHandleScriptStop(SndEvt* event) {
    sndScriptStopMatching(event->args.script.soundId, event->args.script.stopControl);
}

void _sndEvtHandleScriptMute(SndEvt* event) {
    sndScriptSetMuteMatching(event->args.script.soundId, 1);
}

void _sndEvtHandleScriptUnmute(SndEvt* event) {
    sndScriptSetMuteMatching(event->args.script.soundId, 0);
}

void _sndEvtHandleScriptMix(SndEvt* event) {
    const SndEvtScriptArgs& args = event->args.script;
    // The sound may have ended between the request and the update; then the index is -1 and
    // nothing is done.
    if (const s32 index = sndScriptFindInstanceById(args.soundId); index >= 0) {
        sndScriptRampMix(index, args.panOffset, args.level);
    }
}

void _sndEvtHandleScriptVolume(SndEvt* event) {
    const SndEvtScriptArgs& args = event->args.script;
    if (const s32 index = sndScriptFindInstanceById(args.soundId); index >= 0) {
        sndScriptRampVolume(index, args.level);
    }
}

void _sndEvtHandleScriptDuckAcquire(SndEvt*) {
    sndScriptAcquireDuck();
}

void _sndEvtHandleScriptDuckRelease(SndEvt*) {
    sndScriptReleaseDuck();
}

void _sndEvtHandleScriptKeyOff(SndEvt*) {
    sndScriptKeyOffType1AndArea();
}
