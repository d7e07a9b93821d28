// Movies, streamed scenes and CD audio: what plays straight from the disc.
#pragma once

#include "main/fs.h"
#include "main/savedata.h"
#include "vantic/types.h"

/// The slot of a location's movie; bits 0 to 15 all set when it has none.
s16 streamFindMovieSlot(const GameLocationKey* location, s32 subId, s32 requireView);
s16 streamFindViewMovieSlot(const GameLocationKey* location);
s32 streamHasLoadedViewMovie(const GameLocationKey* location);
StreamSlot* streamGetSlot(s32 index);
s32 streamGetFrameLimit(s32 index);

void streamInitMoviePlayback(s32 slot);
/// Non-zero: no playback.
s32 streamPrepareMoviePlayback(s32 slot);
/// 1 once it has ended.
s32 streamPollMoviePlayback(s32 absolute, s32 offset);
s32 streamPollMovieStop(s32 force);
void streamPresentMovieFrame();
s32 streamGetPartialMovieRect(RECT* rect);

void streamPrepareMovieWorkspace(s32 preserve);
void streamResetGameRestore();
s32 streamPollGameRestore(s32 selectAux, s32 reloadSprites);

/// The slot, or a negative number.
s32 streamSelectScene(s32 group, s32 id, s32 subId, s32 unused);
void cdCmdHandleSceneAudio();
void streamFinishScene();
void cdCmdResumeSceneSoundRequests(s32 mask);
void streamSetExternalScenePayloadBuffer(void* buffer);

extern u8* gStreamMovieRingBuffer;
extern u8* gStreamMovieWorkspace;
extern u8* gMdecMovieExpandedBuffers[2];
extern u8* gMdecMovieOutputBuffers[2];
/// Which of each pair is next.
extern s32 gMdecMovieInputSlot;
extern s32 gMdecMovieOutputSlot;
extern u8* gStreamMovieBufferLayoutEnd;
extern s32 gStreamMovieWidthPixels;
extern s32 gStreamMovieHeightRows;
extern s32 gStreamMovieBackgroundPlayback;
extern s32 gStreamMovieVolumeTableIndex;

void cdAudioInit();
void cdAudioPollDriver();
void cdAudioCancel();
void cdAudioCancelAndWait();
s32 cdAudioLoadWaves(s32 sector);
void cdVolBeginFadeOut();
/// 0 once silent.
s32 cdVolStepFadeOut();
