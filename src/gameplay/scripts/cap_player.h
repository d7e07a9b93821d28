// Shows captions: the sequences of the loaded caption file, their choices and their cues.
#pragma once

#include "gameplay/scripts/script.h"
#include "main/tasks/messages.h"
#include "port/assets/captions.h"

enum CapPlaybackMode : s32 {
    CAP_PLAYBACK_IN_PLACE = 0,           // whoever asks holds the actors, if they are to be held
    CAP_PLAYBACK_DISPLAY_TRANSITION = 1, // the room stands still meanwhile
    CAP_PLAYBACK_ACTION_CAPTURE = 2,     // the room stands still; for records that ask about a thing
    CAP_PLAYBACK_CLEAR_IF_UNSTARTED = 3, // beside the game
};

/// capSpawnEventIfIdle()
constexpr s32 CAP_EVENT_PAUSE_ACTORS = 1;
constexpr s32 CAP_EVENT_HIDE_PLAYER = 2;
constexpr s32 CAP_EVENT_ACTION_CAPTURE = 4;

constexpr u8 CAP_CONTROL_WAIT_FOR_CUE = 0x40; // gCapControlFlags: the event script waits for a cue

enum CapCommandKind : u8 {
    CAP_COMMAND_PLAIN = 0,
    CAP_COMMAND_COUNTED = 1, // another text each time
    CAP_COMMAND_BY_FLAG = 2,
    CAP_COMMAND_ROOM = 3,
    CAP_COMMAND_BY_OBJECTS = 4, // by how many things of a row are still there
};
/// CapCommandHead::flags
constexpr u8 CAP_COMMAND_STARTS_OVER = 0x1;    // after the last text
constexpr u8 CAP_COMMAND_COUNTS_IN_FLAG = 0x2; // in a game flag, which is saved
constexpr u8 CAP_COMMAND_GOES_ON = 0x4;        // with the next command, when there is nothing left to say

/// A sequence's first record: which of its texts are shown. Rooms may set the counter.
struct CapCommandHead {
    u8 kind;
    u8 flags;
    u8 maximum;
    u8 flagLow;
    u8 counter;
    u8 firstObject, objectCount;
    u8 flagHigh;
    u8 nextCommand;
    u8 reserved[7];
};
static_assert(sizeof(CapCommandHead) == sizeof(CapSequenceRecord));
/// Gives null when the current file has no such text.
CapCommandHead* capFindCommand(s32 commandIndex);

/// What a command does, by its entry in the file; without one the room is asked.
s32 capRunCommand(s32 commandIndex, s32 playbackMode);
s32 capRunCommandWithTransition(s32 commandIndex);
s32 capStartSequenceSlot(s32 commandIndex, s32 playbackMode, s32 variantKey);
/// Holds and hides the actors as the flags say while the caption plays; null while another one does.
Task* capSpawnEventIfIdle(s32 commandIndex, s32 eventFlags);
/// As capSpawnEventIfIdle(), but the room answers the command: what it says depends on the weapon.
Task* capSpawnWeaponEventIfIdle(s32 commandIndex, s32 eventFlags);
s32 capIsBusy();
s32 capGetVariantKey();
/// Ends the caption that plays. -1 when there is none.
s32 capAbortPlayback();
/// Files count from 0. With fewer of them nothing changes; gives how many there were before it.
s32 capSelectLoadedFile(s32 number);
void capSetTexturePage(s32 vramX, s32 vramY);
void capReset();
void capSetTextUpdateCallback(CapTextUpdateCallback callback);
/// A message of CAP_CONTROL_MESSAGE_... to the task in the session's slot for captions.
void capTell(s32 message, TaskMessageWord argument = 0);

/// A caption's question about a thing; whoever answers sets the other fields, `done` last.
struct CapActionRequest {
    u16 actionId; // the thing's flagIndex
    s8 done;
    s8 accepted;
    u8 defaultPrompt;
};

/// What plays in the task of a caption, and the one in the session's slot for captions.
void capUpdatePlaybackTask(Task* task);
void capInitializeControlTask(Task* task);
/// Moves the status display out of the picture, and back when the first argument becomes 1.
void capHudSlideTask(Task* task);

extern u8 gCapControlFlags;
// These three begin anew with each caption: set them after its start.
extern u8 gCapPreserveActorControl; // 1: the actors stay held at its end
extern u8 gCapChoiceRowStride;      // how far up and down move in a choice
extern u8 gCapConfirmedChoiceIndex;
extern s32 gCapVariantKey; // the last caption's, or the key of what was chosen in it
extern u8 gCapRestoreView; // the rooms' own
extern u8 gCapUseDirectViewIndex;
extern u8 gCapSuppressViewChanges;
/// The room hears of each caption event that is over.
extern u8 gCapRoomCompletionSoundsEnabled;
