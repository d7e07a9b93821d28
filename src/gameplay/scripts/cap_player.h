// Shows captions: the sequences of the loaded caption file, their choices and their cues.
#pragma once

#include "gameplay/scripts/script.h"

enum CapPlaybackMode : s32 {
    CAP_PLAYBACK_IN_PLACE = 0,
    CAP_PLAYBACK_DISPLAY_TRANSITION = 1,
    CAP_PLAYBACK_ACTION_CAPTURE = 2,
    CAP_PLAYBACK_CLEAR_IF_UNSTARTED = 3,
};

/// capSpawnEventIfIdle()
constexpr s32 CAP_EVENT_PAUSE_ACTORS = 1;
constexpr s32 CAP_EVENT_HIDE_PLAYER = 2;
constexpr s32 CAP_EVENT_ACTION_CAPTURE = 4;

constexpr u8 CAP_CONTROL_WAIT_FOR_CUE = 0x40; // gCapControlFlags: the event script waits for a cue

/// What a command does, by its entry in the file; without one the room is asked.
s32 capRunCommand(s32 commandIndex, s32 playbackMode);
s32 capRunCommandWithTransition(s32 commandIndex);
s32 capStartSequenceSlot(s32 commandIndex, s32 playbackMode, s32 variantKey);
void capSpawnEventIfIdle(s32 commandIndex, s32 eventFlags);
s32 capIsBusy();
s32 capGetVariantKey();
/// -1 when none plays.
s32 capAbortPlayback();
s32 capSelectLoadedFile(s32 number);
void capSetTexturePage(s32 vramX, s32 vramY);
void capReset();
void capSetTextUpdateCallback(CapTextUpdateCallback callback);

/// A caption's question about a thing; whoever answers sets the next two.
struct CapActionRequest {
    u16 actionId; // the thing's flagIndex
    s8 done;
    s8 accepted;
    u8 defaultPrompt;
};

extern u8 gCapControlFlags;
extern u8 gCapPreserveActorControl;
extern u8 gCapChoiceRowStride;
extern u8 gCapConfirmedChoiceIndex;
extern s32 gCapVariantKey;
extern u8 gCapRestoreView;
extern u8 gCapUseDirectViewIndex;
extern u8 gCapSuppressViewChanges;
extern u8 gCapRoomCompletionSoundsEnabled;
