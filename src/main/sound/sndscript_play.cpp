// Plays sound scripts: up to eight at once, each stepped through its commands once a tick.
#include "main/frame/display.h"
#include "main/sound/sndload.h"
#include "main/sound/sndscript.h"
#include "main/sound/sound.h"
#include "main/sound/spu_voice.h"
#include "main/sound/stagemusic.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

// The index in this array is what sndScriptTryStart returns and the ramp functions take.
SndScript _gSndScriptInstances[SND_SCRIPTS];
s8 _gSndScriptMasterVolume = SND_SCRIPT_VOLUME_MAX;
s8 _gSndScriptUnduckedVolume;

namespace {

/// A tick in the clocks' unit. In the 50 Hz region 100 updates a second run in place of 60.
constexpr s32 TICK = 0x10000, TICK_50_HZ = 39321;

/// Of an area's sounds when the player leaves it.
constexpr SpuRelease RELEASE_AREA = {0x3F, 0x2B};

// The byte of an id that doesn't count when sounds are compared: 0x0001 and 0x0201 are the same
// sound.
constexpr u32 INSTANCE_BITS = 0xFF00;
constexpr s32 MUTE_TICKS = 8;

constexpr s32 REFUSED_YOUNG = -5, REFUSED_PRIORITY = -6, REFUSED_UNIQUE = -9;

// Added to the master volume once a tick: negative on the way down, positive on the way back, 0 at
// rest, whether ducked or not.
s8 _gSndScriptDuckStep;
s32 _gSndScriptDuckRequests;
constexpr s8 DUCK_STEP = 8, DUCKED_VOLUME = 48;

// Only breaks the tie to the voices, which may go on sounding by themselves. The loop ends because
// unhooking takes the first voice off the script's list.
void _free(SndScript& script) {
    while (script.voices) {
        sndScriptUnhookVoice(script.voices);
    }
    script.soundId = -1;
    script.state = SND_SCRIPT_FREE;
}

// Unlike _free this also gives up the sound unit's voices. The number is copied first, since the
// voice no longer belongs to the script once it is unhooked. The state is left to the caller,
// which frees or overwrites the script.
void _cutOff(SndScript& script) {
    while (SndVoice* const voice = script.voices) {
        const s32 spuVoice = voice->spuVoice;
        spuKeyOff(spuVoice);
        sndScriptUnhookVoice(voice);
        spuReleaseVoiceSlot(spuVoice);
    }
}

// --- States

void _stepRamp(SndScript& script) {
    linInterpStep(&script.volumeRamp);
    script.mixDirty = 1;
}

bool _isRampDone(const SndScript& script) {
    return script.volumeRamp.gain == script.volumeRamp.targetGain;
}

// Starts from FREE and lets any voice whose pitch glides raise the state to RELEASING. Without
// such a voice the script is freed at once while its notes die away unattended; with one, all
// voices stay hooked so that the glide can be stepped.
void _stop(SndScript& script) {
    script.ended = 1;
    script.state = SND_SCRIPT_FREE;
    for (SndVoice* voice = script.voices; voice; voice = voice->next) {
        if (script.keepRelease) {
            spuKeyOff(voice->spuVoice);
        } else {
            spuKeyOffWithRelease(voice->spuVoice, SPU_RELEASE_QUICK);
        }
        if (voice->envelope.active) {
            voice->envelope.releaseRequest = 1;
            script.state = SND_SCRIPT_RELEASING;
        }
    }
    if (script.state == SND_SCRIPT_FREE) {
        _free(script);
    }
}

bool _hasGlidingVoice(const SndScript& script) {
    const SndVoice* voice = script.voices;
    while (voice && !voice->envelope.active) {
        voice = voice->next;
    }
    return voice != nullptr;
}

// Steps one script. While it is muted or fading in its commands stand still, so it resumes where
// it was; during a fade-out they run on, so that the sound doesn't stall while it gets quieter.
void _tick(SndScript& script, s32 clockStep) {
    switch (script.state) {
    case SND_SCRIPT_FREE:
        return;
    case SND_SCRIPT_CLAIMED:
        script.state = SND_SCRIPT_PLAYING;
        [[fallthrough]];
    case SND_SCRIPT_PLAYING:
        sndScriptRunCommands(script, clockStep);
        break;
    case SND_SCRIPT_MUTED:
        _stepRamp(script);
        break;
    case SND_SCRIPT_FADING_IN:
        _stepRamp(script);
        if (_isRampDone(script)) {
            script.state = SND_SCRIPT_PLAYING;
        }
        break;
    case SND_SCRIPT_FADING_OUT:
        _stepRamp(script);
        sndScriptRunCommands(script, clockStep);
        if (_isRampDone(script)) {
            script.state = SND_SCRIPT_STOPPING;
        }
        break;
    case SND_SCRIPT_STOPPING:
    case SND_SCRIPT_RELEASING:
        break;
    }
    // Checked after the switch, so that a finished fade or a broken command stops the script in
    // this same tick, as does a request made since the last one.
    if (script.state == SND_SCRIPT_STOPPING) {
        _stop(script);
    }
    sndScriptTickVoices(script, clockStep);
    // A releasing script waits only for its glides, not for silence. The others wait for their
    // last voice, and must have ended too: a script that pauses between two notes has no voices
    // either.
    const bool isDone = script.state == SND_SCRIPT_RELEASING ? !_hasGlidingVoice(script) : !script.voices;
    if (script.ended && isDone) {
        _free(script);
    }
}

void _stepDuck() {
    if (!_gSndScriptDuckStep) {
        return;
    }
    const s32 volume = _gSndScriptMasterVolume + _gSndScriptDuckStep;
    // From 127 the way down takes ten ticks: 119, 111 and so on to 55, then 47, which is raised to
    // 48 and ends the steps.
    if (_gSndScriptDuckStep < 0) {
        sndScriptSetMasterVolume(std::max<s32>(volume, DUCKED_VOLUME));
        _gSndScriptDuckStep = volume <= DUCKED_VOLUME ? 0 : _gSndScriptDuckStep;
    } else if (volume < _gSndScriptUnduckedVolume) {
        sndScriptSetMasterVolume(volume);
    } else {
        const s32 full = _gSndScriptUnduckedVolume;
        // Both are cleared on arrival, since sndScriptAcquireDuck starts a new duck only when
        // neither is set. The level is copied beforehand because clearing loses it.
        _gSndScriptUnduckedVolume = _gSndScriptDuckStep = 0;
        sndScriptSetMasterVolume(full);
    }
}

// --- Who gives way to a new script

struct StartScan {
    SndScript* free;
    s32 matching;
    SndScript* youngestMatching;
    SndScript* oldestMatching;
    SndScript* leastImportant; // not above the new one; the oldest of its priority
};

// The script must not be free, because its controls are read. Grouped entries match by their whole
// set of flags, whatever bank or type they come from.
bool _isSameSound(const SndScript& script, s32 soundId, const SndScriptEntryControls& controls) {
    const bool isSameId = ((script.soundId ^ soundId) & ~INSTANCE_BITS) == 0;
    const bool isSameGroup =
        controls.flags & SND_SCRIPT_GROUPED && script.entryControls->flags == controls.flags;
    return isSameId || isSameGroup;
}

// Looks once through all scripts and gathers what sndScriptTryStart chooses from. Stopping scripts
// are passed over: they neither count as playing nor can be replaced before their next tick has
// let them go.
StartScan _scan(s32 soundId, const SndScriptEntryControls& controls) {
    StartScan scan = {};
    u16 lowestPriority = controls.priority;
    for (SndScript& script : _gSndScriptInstances) {
        if (script.state == SND_SCRIPT_STOPPING) {
            continue;
        }
        if (script.state == SND_SCRIPT_FREE) {
            scan.free = &script;
            continue;
        }
        if (_isSameSound(script, soundId, controls)) {
            scan.matching++;
            if (!scan.youngestMatching || script.runningTicks < scan.youngestMatching->runningTicks) {
                scan.youngestMatching = &script;
            }
            if (!scan.oldestMatching || script.runningTicks > scan.oldestMatching->runningTicks) {
                scan.oldestMatching = &script;
            }
        }
        const u16 priority = script.entryControls->priority;
        const bool isOlder = !scan.leastImportant || script.runningTicks > scan.leastImportant->runningTicks;
        // The bar starts at the new sound's own priority, so nothing above it is ever chosen. For
        // a new 5 against 5, 3, an older 3 and 9, the choice moves from the 5 to the first 3, then
        // to the older one, and stays there.
        if (priority < lowestPriority || (priority == lowestPriority && isOlder)) {
            lowestPriority = priority;
            scan.leastImportant = &script;
        }
    }
    return scan;
}

/// Whether a request for a sound, a type of sounds or all but the stage's ambience means this script.
bool _isSelected(const SndScript& script, s32 selector) {
    constexpr u32 EVERYTHING = 0x80000000;
    const u32 id = static_cast<u32>(script.soundId), wanted = static_cast<u32>(selector);
    // A low byte other than 0 means one sound. A middle byte of FF stands for any, so 0x4001FF01
    // selects both 0x40010001 and 0x40010201.
    if (wanted & 0xFF) {
        return id == wanted || (id | INSTANCE_BITS) == wanted;
    }
    // Without a low byte only the top four bits count: 0x40000000 selects all of type 4. A free
    // script's id of -1 passes as part of everything, so callers have to check the state
    // themselves.
    return wanted == EVERYTHING ? id >> 28 != SND_BANK_AMBIENCE : id >> 28 == wanted >> 28;
}

// Scripts that already fade out or release are left out, so a repeated stop of one sound doesn't
// begin the fade again.
constexpr u8 STOPPABLE =
    SND_SCRIPT_CLAIMED | SND_SCRIPT_PLAYING | SND_SCRIPT_STOPPING | SND_SCRIPT_MUTED | SND_SCRIPT_FADING_IN;

// A claimed script has no notes yet and simply vanishes. For a playing one, 0 ends the notes
// quickly, 1 lets them keep their own release, and more is the length of a fade in ticks. Muted
// ones and those fading in stop without a fade.
void _stopOne(SndScript& script, s32 stopControl) {
    if (script.state == SND_SCRIPT_CLAIMED) {
        _free(script);
    } else if (script.state != SND_SCRIPT_PLAYING) {
        script.state = SND_SCRIPT_STOPPING;
    } else if (stopControl <= 1) {
        script.keepRelease = stopControl == 1;
        script.state = SND_SCRIPT_STOPPING;
    } else {
        linInterpSetup(&script.volumeRamp, static_cast<u8>(_gSndScriptMasterVolume), 0, stopControl);
        script.state = SND_SCRIPT_FADING_OUT;
    }
}

void _rampAttenuation(SndScript& script, s32 attenuation) {
    constexpr s32 AT_ONCE = 32, STEP = 8;
    const s32 way = attenuation - script.attenuation;
    script.attenuationTarget = static_cast<u8>(attenuation);
    // A change of up to 32 is made at once; a larger one only sets the direction, and the value
    // follows in steps towards the target.
    if (std::abs(way) <= AT_ONCE) {
        script.attenuation = static_cast<u8>(attenuation);
        script.attenuationStep = 0;
    } else {
        script.attenuationStep = way < 0 ? -STEP : STEP;
    }
    script.mixDirty = 1;
}

u8 _attenuationOf(s32 request) {
    // Only the low byte counts, as a signed number without its sign: -56 gives 56, and -128 is cut
    // to 127.
    return static_cast<u8>(std::min(std::abs(s32{static_cast<s8>(request)}), SND_SCRIPT_VOLUME_MAX));
}

} // namespace

void sndScriptInitSystem() {
    std::fill(std::begin(_gSndScriptInstances), std::end(_gSndScriptInstances), SndScript{.soundId = -1});
    sndScriptInitVoices();
    sndBankSlotsInit();
    sndScriptSetTypeRequestsEnabled(1, static_cast<s32>(0x80000000));
    _gSndScriptMasterVolume = SND_SCRIPT_VOLUME_MAX;
    _gSndScriptUnduckedVolume = _gSndScriptDuckStep = 0;
    _gSndScriptDuckRequests = 0;
    stageMusicForgetRequests();
}

s32 _sndScriptTickSlots(void*) {
    // The master volume moves before the scripts are stepped, so all of them mix this tick at the
    // same level.
    _stepDuck();
    // 39321 is 0.6 of a tick, so 100 updates still add up to 60 ticks and scripts keep their
    // tempo.
    const s32 clockStep = gDisplayState.region == 1 ? TICK_50_HZ : TICK;
    for (SndScript& script : _gSndScriptInstances) {
        _tick(script, clockStep);
    }
    return 0;
}

s32 sndScriptTryStart(s32 soundId, s32 panOffset, s32 attenuation, const SndBankSlot* bankSlot,
                      const SndScriptEntryControls* entryControls) {
    const StartScan scan = _scan(soundId, *entryControls);
    SndScript* script = scan.free;
    // A free script is used only while fewer of the same sound play than the entry allows.
    // Otherwise one has to give way: with retriggerTicks of 10 a request is refused while the
    // youngest match has run 9 ticks, and may replace the oldest match once it has run 10.
    if (!script || scan.matching >= entryControls->maxInstances) {
        if (entryControls->retriggerTicks == -1) {
            return REFUSED_UNIQUE;
        }
        if (scan.youngestMatching && scan.youngestMatching->runningTicks < entryControls->retriggerTicks) {
            return REFUSED_YOUNG;
        }
        // A match goes before a less important sound, even when the want of a free script is the
        // only reason.
        script = scan.oldestMatching ? scan.oldestMatching : scan.leastImportant;
        if (!script) {
            return REFUSED_PRIORITY;
        }
    }
    // Must come before the assignment, which clears the list of voices and would leave them hooked
    // to a script that no longer knows them.
    _cutOff(*script);
    // The controls must lie in this slot's image, as the cursor is their distance from its start.
    // The first tick thus meets the controls' tag and goes on to the first note.
    const u8* const image = reinterpret_cast<const u8*>(bankSlot->image);
    *script = {.soundId = soundId,
               .useUnduckedVolume = (entryControls->flags & SND_SCRIPT_UNDUCKED) != 0,
               .panOffset = static_cast<s8>(panOffset),
               .attenuation = _attenuationOf(attenuation),
               .state = SND_SCRIPT_CLAIMED,
               .bankSlot = bankSlot,
               .cursor = static_cast<u32>(reinterpret_cast<const u8*>(entryControls) - image),
               .entryControls = entryControls};
    return static_cast<s32>(script - _gSndScriptInstances);
}

void sndScriptStopMatching(s32 soundSelector, s32 stopControl) {
    const bool isSingle = soundSelector & 0xFF;
    for (SndScript& script : _gSndScriptInstances) {
        if (!_isSelected(script, soundSelector)) {
            continue;
        }
        if (isSingle && script.state & STOPPABLE) {
            // One sound may fade; a whole type or everything can't, so there a stopControl above 1
            // acts like 0. It does, however, cut short scripts that are already fading out.
            _stopOne(script, stopControl);
        } else if (!isSingle && script.state != SND_SCRIPT_FREE && script.state != SND_SCRIPT_STOPPING) {
            script.keepRelease = stopControl == 1;
            script.state = SND_SCRIPT_STOPPING;
        }
    }
}

void sndScriptSetMuteMatching(s32 soundSelector, s32 mute) {
    for (SndScript& script : _gSndScriptInstances) {
        const u8 from =
            mute ? SND_SCRIPT_CLAIMED | SND_SCRIPT_PLAYING | SND_SCRIPT_FADING_IN : SND_SCRIPT_MUTED;
        if (!(script.state & from) || !_isSelected(script, soundSelector)) {
            continue;
        }
        // From where the last fade got to.
        const LinInterp last = script.volumeRamp;
        linInterpSetup(&script.volumeRamp, mute ? 1 : 0, mute ? 0 : 1, MUTE_TICKS);
        // The setup has begun a whole new ramp, so a mute in the middle of a fade-in would jump to
        // full level first. A ramp that was never set up has no gain worth keeping.
        if (last.enabled) {
            script.volumeRamp.gain = last.gain;
        }
        script.state = mute ? SND_SCRIPT_MUTED : SND_SCRIPT_FADING_IN;
    }
}

void sndScriptRampMix(s32 index, s32 panOffset, s32 attenuation) {
    constexpr s32 AT_ONCE = 8, STEP = 8;
    SndScript& script = _gSndScriptInstances[index];
    const s32 way = panOffset - script.panOffset;
    script.panTarget = static_cast<s8>(panOffset);
    if (std::abs(way) <= AT_ONCE) {
        script.panOffset = script.panTarget;
        script.panStep = 0;
    } else {
        script.panStep = way < 0 ? -STEP : STEP;
    }
    _rampAttenuation(script, _attenuationOf(attenuation));
}

// Turns a volume into an attenuation: 127 gives 0 and 0 gives 127. The scale has to lie between 0
// and 127, as nothing limits it, and the index must be that of a script, not a refusal.
void sndScriptRampVolume(s32 index, s32 volumeScale) {
    _rampAttenuation(_gSndScriptInstances[index], SND_SCRIPT_VOLUME_MAX - volumeScale);
}

void sndScriptAcquireDuck() {
    // Below 48 nothing is ducked, since the lower limit of _stepDuck would make the sound louder.
    if (_gSndScriptDuckRequests++ == 0 && !_gSndScriptDuckStep && !_gSndScriptUnduckedVolume &&
        _gSndScriptMasterVolume >= DUCKED_VOLUME) {
        _gSndScriptUnduckedVolume = _gSndScriptMasterVolume;
        _gSndScriptDuckStep = -DUCK_STEP;
    }
}

void sndScriptReleaseDuck() {
    // Surplus releases don't take the count below 0, so they can't cancel a later acquire. A last
    // release on the way down turns the volume round from wherever it is.
    _gSndScriptDuckRequests = std::max(_gSndScriptDuckRequests - 1, 0);
    if (_gSndScriptDuckRequests == 0 && _gSndScriptUnduckedVolume) {
        _gSndScriptDuckStep = DUCK_STEP;
    }
}

void sndScriptKeyOffType1AndArea() {
    // The mask leaves out the bit in which types 1 and 5 differ, so one comparison finds both.
    constexpr u32 TYPE_BITS = 0xB0000000, TYPE_1_OR_5 = 0x10000000;
    for (SndScript& script : _gSndScriptInstances) {
        if (script.state == SND_SCRIPT_FREE ||
            (static_cast<u32>(script.soundId) & TYPE_BITS) != TYPE_1_OR_5) {
            continue;
        }
        for (const SndVoice* voice = script.voices; voice; voice = voice->next) {
            spuKeyOffWithRelease(voice->spuVoice, RELEASE_AREA);
        }
        _free(script);
    }
}

void sndScriptForgetBank(const SndBankSlot* slot) {
    if (slot->bankId >> 12 == SND_BANK_AMBIENCE) {
        stageMusicForgetAmbience();
    }
    for (SndScript& script : _gSndScriptInstances) {
        if (script.state == SND_SCRIPT_FREE) {
            continue;
        }
        // A note may take its tones from another bank than its script's, so the voices are
        // searched as well as the script's own slot. All voices of a script found either way are
        // cut, before the bank's data goes.
        const SndVoice* voice = script.voices;
        while (voice && voice->bank != slot->bank) {
            voice = voice->next;
        }
        if (voice || script.bankSlot == slot) {
            _cutOff(script);
            _free(script);
        }
    }
}
