// Stands in for the engine's modules that are not built yet: each function does the least its callers can
// live with. A module's own definition takes the place of the weak one here, whose lines can then go.
#include "main/cdqueue.h"
#include "main/fs_sinks.h"
#include "main/loadflow.h"
#include "main/mdec.h"
#include "main/room_hooks.h"
#include "main/sound.h"
#include "main/spu_voice.h"
#include "main/stream.h"
#include "vantic/libpress.h"
#include "vantic/video.h"

#define STUB [[gnu::weak]]

// clang-format off

// The disc
STUB s32 cdCmdEnqueueDisplayResource(s32, s32, s32) { return 0; }
STUB bool loadUiPollDiskSwap(s32*) { return true; }

// Pictures, movies, CD audio
STUB void mdecStepImageDecode() { gCdCmdQueue.imageLoadStatus = 0xFF; }
STUB s32 streamGetPartialMovieRect(RECT*) { return 0; }
STUB void streamPresentMovieFrame() {}
STUB void cdAudioInit() {}
STUB void cdAudioPollDriver() {}
STUB void cdAudioCancelAndWait() {}
STUB void cdAudioCancel() {}
STUB s32 cdAudioLoadWaves(s32) { return 10; }
STUB void cdVolBeginFadeOut() {}
STUB s32 cdVolStepFadeOut() { return 0; }
STUB void mdecRequestImageVlcRebuild() {}
STUB void mdecRequestImageDecode(u8*) {}
STUB void DecDCTvlcBuild(u16*) {}
STUB u8* gStreamMovieWorkspace;
STUB s32 gStreamMovieVolumeTableIndex;
STUB s32 gMdecMovieInputSlot;
STUB s32 gMdecMovieOutputSlot;
STUB s16 streamFindMovieSlot(const GameLocationKey*, s32, s32) { return -1; }
STUB s32 streamHasLoadedViewMovie(const GameLocationKey*) { return 0; }
STUB s32 streamPrepareMoviePlayback(s32) { return 1; }
STUB s32 streamPollMoviePlayback(s32, s32) { return 1; }
STUB s32 streamPollMovieStop(s32) { return 1; }
STUB s32 streamSelectScene(s32, s32, s32, s32) { return -1; }
STUB void streamFinishScene() {}
STUB void cdCmdHandleSceneAudio() { cdCmdCompleteHeadRequest(); }
STUB void cdCmdResumeSceneSoundRequests(s32) {}
STUB void gameFlowStartLoadScreenImage() {}
STUB void gameFlowStepLoadScreenPresentation(const u8*, const u8*) {}
STUB s32 Vantic_VideoCopyMenuFrame(s32, s32) { return 0; }
STUB u8* Vantic_VideoAllocRenderedFrame(s32*, s32*) { return nullptr; }

// Sound
STUB void spuInitSystem() {}
STUB void spuResetSystem() {}
STUB void spuRunVBlankAudioUpdate() {}
STUB void sndVolumeSetReducedMode(s32) {}
STUB void sndOutputSetStereo(s32) {}
STUB void sndEvtRequestScriptDuckAcquire() {}
STUB void sndEvtRequestScriptDuckRelease() {}
STUB void midiApplyMusicVolume(s32) {}
STUB void sndScriptResetForArea() {}
STUB s32 sndEvtRequestScriptStart(s32, s32, s32) { return -1; }
STUB void sndLoadBeginSectorLoad() {}
STUB s32 sndLoadFeedChunkSector(const u8*, u32) { return SND_LOAD_DONE; }
STUB void sndLoadTeardown() {}

// Saves
STUB void mcInit() {}
STUB void cyMemoryCardAdvanceIo() {}
STUB void mcResetSaveData() {}
STUB void mcResetOptions() {}
STUB void gameFlowRestoreDemoState() { mcResetSaveData(); }

// The world behind the engine
STUB void viewQueueCurrentCamera(s32) {}
STUB void viewAllocateSpritePackets() {}
STUB void viewLinkSpritePackets() {}
STUB void playerActorSettleContacts() {}
STUB void sceneResetCombatState() {}
STUB s32 capIsBusy() { return 0; }
