// Sound and music as the game asks for them. Requests are queued and carried out by the audio update of the
// next blank.
#pragma once

#include "vantic/types.h"

// Sound scripts. Ids 0 and 8 are no sound.
/// The id as given, or a negative number when nothing will sound.
s32 sndEvtRequestScriptStart(s32 soundId, s32 panOffset = 0, s32 attenuation = 0);
s32 sndEvtRequestStageScriptStart(s32 soundId, s32 panOffset, s32 attenuation);
/// stopControl: 0 quick, 1 each voice's own release, n fades out over n ticks.
void sndEvtRequestScriptStop(s32 soundSelector, s32 stopControl);
void sndEvtRequestStageScriptStop(s32 soundSelector, s32 stopControl);
void sndEvtRequestScriptMute(s32 selector);
void sndEvtRequestScriptUnmute(s32 selector);
void sndEvtRequestScriptMix(s32 soundId, s32 panOffset, s32 attenuation);
void sndEvtRequestScriptVolume(s32 soundId, s32 volumeScale);
void sndEvtRequestScriptDuckAcquire();
void sndEvtRequestScriptDuckRelease();
void sndScriptSetTypeRequestsEnabled(s32 enabled, s32 typeSelector);
s32 sndScriptHasActiveId(s32 soundId);
s32 sndScriptFindInstanceById(s32 soundId);
s32 sndScriptResolveStageId(s32 soundId);
void sndScriptSetMasterVolume(s32 volume);
s32 sndScriptGetMasterVolume();
void sndScriptResetForArea();
void sndVolumeSetReducedMode(s32 on);
extern s16 gSndVolumeReducedMode;

// Music. A selector of 0 means whatever is installed.
s32 sndEvtRequestMidiStart(s32 sequenceId, s32 fadeTicks);
s32 sndEvtRequestMidiStop(s32 sequenceSelector, s32 fadeTicks);
s32 sndEvtRequestMidiVolume(s32 sequenceSelector, s32 volumeScale);
bool midiIsSequenceBusy(s32 selector);
bool midiCanSelectSequence(s32 sequenceId);
void midiSetMasterVolume(s32 volume);
s32 midiGetMasterVolume();
void midiMuteMusic();
void midiUnmuteMusic();
/// 0 applies the player's own setting.
void midiApplyMusicVolume(s32 level);
/// For fades: 0 is silence.
void midiSetMusicVolume(s32 level);
extern u8 gMidiMusicVolume;

void sndOutputSetStereo(s32 on);
s32 sndOutputIsStereo();

/// The audio update: once for each vertical blank.
void spuRunVBlankAudioUpdate();

/// The bank that is being loaded, 0xFF for none.
extern s32 gSndLoadBankId;
void sndLoadEnqueueCyFile(s32 fileNumber);
