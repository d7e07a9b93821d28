// The queue between sound requests and the audio update, and the callbacks that the update runs.
#pragma once

#include "main/sound/sound_bank.h"
#include "vantic/types.h"

struct SndScriptEntryControls;

struct SndEvtMidiArgs {
    u8 sequenceId;
    u8 volumeScale;
    u16 fadeTicks;
};

struct SndEvtScriptArgs {
    s8 panOffset;
    u8 level;
    u16 stopControl;
    s32 soundId;
    SndBankSlot* bankSlot;
    const SndScriptEntryControls* entryControls;
};

union SndEvtArgs {
    SndEvtMidiArgs midi;
    SndEvtScriptArgs script;
};

enum SndEvtCommand : s16 {
    SND_EVT_NONE = 0,
    SND_EVT_MIDI_START = 1,
    SND_EVT_MIDI_STOP = 2,
    SND_EVT_MIDI_MUTE = 3,
    SND_EVT_MIDI_UNMUTE = 4,
    SND_EVT_MIDI_VOLUME = 5,
    SND_EVT_SCRIPT_START = 6,
    SND_EVT_SCRIPT_STOP = 7,
    SND_EVT_SCRIPT_MUTE = 8,
    SND_EVT_SCRIPT_UNMUTE = 9,
    SND_EVT_SCRIPT_MIX = 10,
    SND_EVT_SCRIPT_VOLUME = 11,
    SND_EVT_SCRIPT_DUCK_ACQUIRE = 13,
    SND_EVT_SCRIPT_DUCK_RELEASE = 14,
    SND_EVT_SCRIPT_KEY_OFF = 15,
};

struct SndEvt {
    s16 allocated;
    s16 command;
    SndEvtArgs args;
    SndEvt* prev;
    SndEvt* next;
};

SndEvt* sndEvtAlloc();
void sndEvtEnqueue(SndEvt* event);
void sndEvtReset();
void sndEvtDrainQueue();

/// A callback that gives -1 is taken off the list.
using AudioTickPoll = s32 (*)(void* argument);
using AudioTickRemove = void (*)(void* argument);
/// 0 added, -1 no memory, -2 the id is there already.
s32 audioTickInsert(AudioTickPoll poll, AudioTickRemove onRemove, u16 id, void* argument);
/// Empties the list, then puts the sequencer and the script interpreter on it.
void audioTickInitPlayback();
/// One walk over the list.
void audioTickPollAll();

void midiInitSystem();
s32 midiTick(void* unused);
void _sndEvtHandleMidiStart(SndEvt* event);
void _sndEvtHandleMidiStop(SndEvt* event);
void _sndEvtHandleMidiMute(SndEvt* event);
void _sndEvtHandleMidiUnmute(SndEvt* event);
void _sndEvtHandleMidiVolume(SndEvt* event);

void sndScriptInitSystem();
s32 _sndScriptTickSlots(void* unused);
void _sndEvtHandleScriptStart(SndEvt* event);
void _sndEvtHandleScriptStop(SndEvt* event);
void _sndEvtHandleScriptMute(SndEvt* event);
void _sndEvtHandleScriptUnmute(SndEvt* event);
void _sndEvtHandleScriptMix(SndEvt* event);
void _sndEvtHandleScriptVolume(SndEvt* event);
void _sndEvtHandleScriptDuckAcquire(SndEvt* event);
void _sndEvtHandleScriptDuckRelease(SndEvt* event);
void _sndEvtHandleScriptKeyOff(SndEvt* event);

/// A gain ramp over a number of updates.
struct LinInterp {
    u32 gain;
    u32 targetGain;
    s32 step;
    s16 direction;
    s16 enabled;
};
void linInterpSetup(LinInterp* ramp, u8 startLevel, u8 endLevel, s32 updateCount);
void linInterpStep(LinInterp* ramp);
s32 linInterpApply(const LinInterp* ramp, s32 level);

/// Cleared while an audio update runs, so that none begins inside another.
extern volatile u8 _gSpuAudioWorkAvailable;
extern u32 _gSpuCompletedAudioUpdates;
