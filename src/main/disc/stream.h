// Movies, streamed scenes and CD audio: what plays straight from the disc.
#pragma once

#include "main/disc/fs.h"
#include "main/saves/savedata.h"
#include "vantic/types.h"

/// The slot of a location's movie; bits 0 to 15 all set when it has none.
s16 streamFindMovieSlot(const GameLocationKey* location, s32 subId, s32 requireView);
/// As streamFindMovieSlot(), for the movie of the location's view.
s16 streamFindViewMovieSlot(const GameLocationKey* location);
s32 streamHasLoadedViewMovie(const GameLocationKey* location);
/// Null for a number that there isn't.
StreamSlot* streamGetSlot(s32 index);
s32 streamGetFrameLimit(s32 index);
/// Whether one of the open area's views has a movie without an end.
bool streamAreaHasRepeatingMovie();

/// For a movie whose last picture stays. One begun with streamPrepareMoviePlayback() leaves the room behind.
void streamInitMoviePlayback(s32 slot);
/// Gets a movie ready that fills the screen. Non-zero when it can't be played.
s32 streamPrepareMoviePlayback(s32 slot);
/// As streamPrepareMoviePlayback(), for a movie beside the game, which can be paused meanwhile. Its last
/// picture stays.
s32 streamPrepareViewMovie(s32 slot);
/// Plays on: begins at the sector, counted from the movie's start unless `absolute`, and goes on with each
/// further call. 1 once it has ended.
s32 streamPollMoviePlayback(s32 absolute, s32 offset);
/// Non-zero once it has stopped.
s32 streamPollMovieStop(s32 force);
void streamPresentMovieFrame();
/// The first sector of the frame that is shown; 0 when no movie plays, or none of its frames was shown yet.
s32 streamGetShownSector();
/// True while a movie has the screen for itself, without the room.
bool streamFillsScreen();
s32 streamGetPartialMovieRect(RECT* rect);

/// As much as any of the game's movies needs.
constexpr u32 MOVIE_WORKSPACE_BYTES = 0x4A800;
/// Makes room for a movie that fills the screen.
void streamPrepareMovieWorkspace(s32 preserve);
void streamResetGameRestore();
/// Puts the game back, a step a call; 1 once it can go on.
s32 streamPollGameRestore(s32 selectAux, s32 reloadSprites);

/// The slot, or a negative number.
s32 streamSelectScene(s32 group, s32 id, s32 subId, s32 unused);
void cdCmdHandleSceneAudio();
/// Stops the sound of the scene at the queue's head; its next step takes it up there.
void streamInterruptScene();
void streamFinishScene();
void cdCmdResumeSceneSoundRequests(s32 mask);
void streamSetExternalScenePayloadBuffer(void* buffer);

// The areas lay out the console's memory in these when one of their movies begins; the player has its own.
extern u8* gStreamMovieRingBuffer;
extern u8* gStreamMovieWorkspace;
extern u8* gMdecMovieExpandedBuffers[2];
extern u8* gMdecMovieOutputBuffers[2];
extern s32 gMdecMovieInputSlot;
extern s32 gMdecMovieOutputSlot;
extern u8* gStreamMovieBufferLayoutEnd;
extern s32 gStreamMovieWidthPixels;
extern s32 gStreamMovieHeightRows;
/// The game goes on beside the movie, and can be paused.
extern s32 gStreamMovieBackgroundPlayback;
/// 0: the pause stays blocked when the movie has ended.
extern s32 gStreamMovieReleasePauseOnStop;
extern s32 gStreamMovieVolumeTableIndex;

void cdAudioInit();
/// Once for each vertical blank.
void cdAudioPollDriver();
/// Plays the compressed audio among the sectors from there on.
bool cdAudioPlay(s32 sector);
/// False once it has come to the end of the disc.
bool cdAudioIsPlaying();
/// The sector of the audio that is heard.
s32 cdAudioGetSector();
/// Leaves the drive ready for files.
void cdAudioCancel();
void cdAudioCancelAndWait();
constexpr s32 CD_WAVES_LOADED = 10;
/// Puts a scene's waves back, a step a call; CD_WAVES_LOADED once they are there.
s32 cdAudioLoadWaves(s32 sector);
void cdVolBeginFadeOut();
/// 0 once silent.
s32 cdVolStepFadeOut();
/// Full volume again.
void cdVolReset();
