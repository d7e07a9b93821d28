// Walkers: figures of scenes that turn to a point and go there for as many frames as the way takes, as long
// as they play a walking clip. A module adds its clips, what it carries and a message table:
//
//     constexpr WalkerSpec _gSoldier = {.clips = _gSoldierClips, .lastClip = 15, .firstClip = 10,
//                                       .walkClips = {4}, .steps = {12}, .arrivalClip = 1, .shade = 192};
//
//     constexpr TaskMessageEntry _gSoldierMessages[] = {
//         {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<walkerPlay>},
//         {ACTOR_MESSAGE_PLACE, onMessage<walkerPlace>},
//         {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<walkerSetDrawFlags>},
//         {ACTOR_MESSAGE_WALK_TO, onMessage<walkerWalkToPlace>},
//         {TASK_MESSAGE_TABLE_END, nullptr},
//     };
#pragma once

#include "gameplay/scripts/script.h"
#include "shared/actor/clip_rig.h"
#include "shared/actor/creature.h"

struct ActorTransform;

constexpr s16 WALKER_ROOM_SHADE = -1;
constexpr s32 WALKER_MODES = 3;

struct WalkerSpec {
    AnimationSet* const* clips; // number 0 is null
    s16 lastClip;               // what a script may ask for
    s16 firstClip = 1;
    s16 walkClips[3];
    s16 turnClip; // turns it by a quarter, after walkerTurn()
    /// Units a frame, by the mode that the script names. Below 0 it goes backwards.
    s16 steps[WALKER_MODES];
    /// For any other mode it stands still, for as long as the way would take with this step; 0 for not at
    /// all.
    s16 otherStep;
    s16 arrivalClip;
    s16 shade = WALKER_ROOM_SHADE; // of its shadow
    s8 depth = 1;                  // in the ordering table
};

struct WalkerWork {
    const WalkerSpec* traits;
    ModelLight light;
    ClipRig rig;
    s16 yaw;
    s16 mode;
    s16 travel;                       // frames of walking left
    s16 turnFrames;                   // of turning
    const AnimationRecord* heardStep; // null again when a clip begins
};
/// A module's work is one of these, or begins with it. `PARTS` is its model's.
template <s32 PARTS> struct Walker : WalkerWork {
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
};

void walkerBegin(Enemy* enemy, Task* task, WalkerWork& walker, AnimationSlot* slots, u8 (*poses)[16]);
/// For its first state, which then hangs on what it carries. Null when there is no memory: the walker is gone
/// then.
template <typename Work> Work* walkerBegin(Enemy* enemy, Task* task, const WalkerSpec& traits) {
    Work* const work = enemyAllocWork<Work>(enemy, task);
    if (work) {
        work->traits = &traits;
        walkerBegin(enemy, task, *work, work->slots, work->poses);
    }
    return work;
}
/// Each frame: in the light of where it stands, it moves, plays its clip and throws its shadow.
void walkerUpdate(Enemy* enemy, Task* task);
/// Whether it is seen: what it does besides, like smoking, may depend on it.
bool walkerIsDrawn(const Task* task);

/// -1 for a clip that it doesn't have.
s32 walkerPlay(Task* task, const AnimationPlayRequest& request);
s32 walkerPlace(Task* task, const ActorTransform& place);

enum WalkerDrawFlags : u32 { WALKER_DRAWN = 1, WALKER_WITHOUT_BUFFER = 2 };
/// With all that it carries.
s32 walkerSetDrawFlags(Task* task, u32 flags);

/// It turns at once, and sets out when it plays a walking clip.
s32 walkerWalkTo(Task* task, const VECTOR& target, s32 mode);
/// For those who have one mode only.
s32 walkerWalkToPlace(Task* task, const ActorTransform& place);
/// Command 0: the next turning clip turns it.
s32 walkerTurn(Task* task, const ActorCommand& command);

// --- What some do besides. Call these after walkerUpdate().

/// A sound for each step that its clip marks.
void walkerSoundSteps(Task* task);

struct WalkerSmoke {
    s16 frames; // seen smoking
    u8 isOn;
};
/// Smoke from all over it, every second frame in which it is seen. Draws a random number in each frame.
void walkerSmoke(Task* task, WalkerSmoke& smoke);

/// Turns its head to the heroine, or back. `weight` is the walker's own: 4096 when it looks at her.
void walkerLookAtPlayer(Task* task, s16& weight, bool isLooking);
