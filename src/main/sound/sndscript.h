// What the sources of the script player share: the eight scripts that can play at once, and their voices.
#pragma once

#include "main/sound/sndscript_image.h"
#include "main/sound/sound_events.h"

constexpr s32 SND_SCRIPTS = 8;
constexpr s32 SND_SCRIPT_VOICES = 8;
constexpr s32 SND_SCRIPT_LOOP_LEVELS = 8;
constexpr s32 SND_SCRIPT_VOLUME_MAX = 127;

/// A time that never comes, in the clocks' unit of 1/65536 tick.
constexpr s32 SND_SCRIPT_HELD = 0x7FFFFFFF;

enum SndScriptState : u8 {
    SND_SCRIPT_FREE = 0,
    SND_SCRIPT_CLAIMED = 1, // its first tick is still to come
    SND_SCRIPT_PLAYING = 2,
    SND_SCRIPT_STOPPING = 4,
    SND_SCRIPT_MUTED = 8,
    SND_SCRIPT_FADING_IN = 16,
    SND_SCRIPT_RELEASING = 32, // waits for pitches that still glide
    SND_SCRIPT_FADING_OUT = 128,
};
/// The states in which the game finds a script by its id.
constexpr u8 SND_SCRIPT_ACTIVE =
    SND_SCRIPT_CLAIMED | SND_SCRIPT_PLAYING | SND_SCRIPT_RELEASING | SND_SCRIPT_FADING_OUT;

enum SndEnvelopeStage : u8 {
    SND_ENVELOPE_ATTACK,
    SND_ENVELOPE_DECAY,
    SND_ENVELOPE_HOLD,
    SND_ENVELOPE_RELEASE
};

/// How a voice's pitch glides; in 1/128 semitones.
struct SndVoiceEnvelope {
    u8 active;
    SndEnvelopeStage stage;
    u8 releaseRequest;
    u8 rootKey, fineTune;
    u16 keyedPitch;
    s16 stageOffset; // where the stage began
    s16 offset;
    s32 stageClock; // 1/65536 ticks
    SndPitchEnvelope record;
};

struct SndScript;

struct SndVoice {
    s8 spuVoice;
    s8 keyedThisTick;
    s8 scaledVolume;
    u8 basePan;
    u8 baseVolume; // before the master volume
    s16 allocated;
    s32 gateClock; // until the note is let go
    const SndBank* bank;
    SndVoiceEnvelope envelope;
    SndScript* script;
    SndVoice* prev;
    SndVoice* next;
};

struct SndScript {
    s32 soundId; // -1 when free
    s32 runningTicks;
    s32 tickClock; // waited for the next command
    s8 keepRelease;
    s8 ended; // no more commands; its voices may sound on
    s8 mixDirty;
    s8 useUnduckedVolume;
    s8 panOffset, panTarget, panStep;
    u8 attenuation, attenuationTarget; // to 127
    s8 attenuationStep;
    SndScriptState state;
    u8 loopDepth;
    u8 loopCounts[SND_SCRIPT_LOOP_LEVELS];
    u32 loopCursors[SND_SCRIPT_LOOP_LEVELS];
    SndVoice* voices;
    const SndBankSlot* bankSlot;
    u32 cursor; // the next command's offset in the bank's image
    const SndScriptEntryControls* entryControls;
    LinInterp volumeRamp;
};

extern SndScript _gSndScriptInstances[SND_SCRIPTS];
extern s8 _gSndScriptMasterVolume;
/// Where the player is, for the sounds that depend on it.
extern u8 gSndScriptStage, gSndScriptArea;
extern s8 _gSndScriptUnduckedVolume; // the level to return to, 0 when nothing is ducked

/// An entry's controls, or null when the image has no such entry or ends before it.
const SndScriptEntryControls* sndScriptGetEntry(const SndBankSlot* slot, s32 entry);
/// Copies a record out of a bank's image. False when it doesn't lie within.
bool sndScriptRead(const SndBankSlot* slot, u32 offset, void* record, u32 bytes);

// --- sndscript_play.cpp: the scripts

/// The script's index, or a negative number when others are more important.
s32 sndScriptTryStart(s32 soundId, s32 panOffset, s32 attenuation, const SndBankSlot* bankSlot,
                      const SndScriptEntryControls* entryControls);
void sndScriptStopMatching(s32 soundSelector, s32 stopControl);
void sndScriptSetMuteMatching(s32 soundSelector, s32 mute);
void sndScriptRampMix(s32 index, s32 panOffset, s32 attenuation);
void sndScriptRampVolume(s32 index, s32 volumeScale);
void sndScriptAcquireDuck();
void sndScriptReleaseDuck();
void sndScriptKeyOffType1AndArea();
/// Ends at once whatever plays from a bank whose place is needed.
void sndScriptForgetBank(const SndBankSlot* slot);

// --- sndscript_commands.cpp: what a script says

/// One tick: carries out commands until one waits. A script that is damaged is stopped with a message.
void sndScriptRunCommands(SndScript& script, s32 clockStep);

// --- sndscript_voice.cpp: their voices

void sndScriptInitVoices();
/// Plays a note, unless more important ones need all voices.
void sndScriptKeyNote(SndScript& script, const SndScriptNote& note);
/// Once a tick: lets notes go, glides and mixes.
void sndScriptTickVoices(SndScript& script, s32 clockStep);
/// After a change of the master volume.
void sndScriptRescaleVoices(SndScript& script);
/// The sound unit's voice goes on without the script.
void sndScriptUnhookVoice(SndVoice* voice);
