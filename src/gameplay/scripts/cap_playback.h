// What the caption player offers to the control task alone: captions that keep time with an event script.
#pragma once

#include "vantic/types.h"

/// A record's control byte that names the view in which it is seen; 0 keeps the view.
constexpr s32 CAP_CONTROL_BYTE_VIEW = 1;

/// As capStartSequenceSlot(), but its cues let the script go on. -1 when there is no such text.
s32 capStartScripted(s32 commandIndex);
s32 capIsScripted();
/// The record that is shown makes way for the next one.
void capResumeRecord();
/// From now on the records follow one another by their times, as a scene's sound does.
void capBeginSceneSync();
