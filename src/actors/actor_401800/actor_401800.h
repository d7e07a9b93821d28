// The odd stranger: what its files share.
#pragma once

#include "shared/creatures/stranger/stranger.h"

namespace actor_401800 {

using namespace stranger;

// Numbered on from the shared clips, so that one index reaches both kinds. CLIPS is the count of
// all of them: a new clip goes before it, in the same place as in the clip table.
enum OwnClip : s16 { CLIP_REACH = STRANGER_CLIPS, CLIP_PULL, CLIPS };

// By StrangerState
void chase(Enemy* enemy, Task* task, StrangerWork& stranger);
void stalk(Enemy* enemy, Task* task, StrangerWork& stranger);
void dodge(Enemy* enemy, Task* task, StrangerWork& stranger);
void reachOut(Enemy* enemy, Task* task, StrangerWork& stranger);
void pullHerIn(Enemy* enemy, Task* task, StrangerWork& stranger);
void strikeHer(Enemy* enemy, Task* task, StrangerWork& stranger);
void letHerGo(Enemy* enemy, Task* task, StrangerWork& stranger);

} // namespace actor_401800
