// The zebra stalker: it fades when she looks at it from near, strikes, bites, and knows its way over
// ceilings. What it shares with others stands in shared/creatures/stalker.
#pragma once

#include "shared/creatures/stalker/hunter.h"

namespace actor_400600 {

using namespace stalker;

/// Its own, beside Clip
enum ZebraClip : s16 { CLIP_BITES = 5, CLIP_ENDS_BITE, CLIP_DROPS_FROM_LEDGE = 34 };

enum TaskState : s32 {
    TASK_COMES_OVER_WALL = HUNTER_TASKS,
    TASK_DROPS_IN,
    TASK_DROPS_OVER_LEDGE,
    TASK_DROPS_THROUGH_ROOF,
    TASK_FOLLOWS, // when another one has dropped in
    TASK_STATES
};

struct Work : Hunter {
    bool isCloaked, isFading;
    s16 fadeFrames;
    s16 hideFrames; // until it comes out by itself
    s16 hidePause;  // until it may hide again

    u8 way;        // over the wall
    bool isOnWall; // and so is its shadow
};

constexpr s16 SHADOW = 255;
constexpr s16 eased(s16 from, s16 to, s32 shift) {
    return static_cast<s16>(from + ((to - from) >> shift));
}

void show(Enemy* enemy, Task* task, Hunter& hunter);
void hide(Enemy* enemy, Task* task, Work& zebra);
void changeCloak(Enemy* enemy, Task* task, Hunter& hunter);

VECTOR3 findTarget(const Task* task, Hunter& hunter);
HunterFunc waitUnseen, wake, walk, hideFromHer;

/// How it comes when its room calls it: each runs until it is there.
void comeOverWall(Enemy* enemy, Task* task);
void dropIn(Enemy* enemy, Task* task);
void dropOverLedge(Enemy* enemy, Task* task);
void dropThroughRoof(Enemy* enemy, Task* task);
void follow(Enemy* enemy, Task* task);

} // namespace actor_400600
