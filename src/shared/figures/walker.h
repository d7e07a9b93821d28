// Walkers: figures of scenes that turn to a point and go there for as many frames as the way takes, as long
// as they play a walking clip. A module is its models and clips, what it carries, and a row of each:
//
//     constexpr WalkerSpec _gSoldier = {.clips = _gClips, .firstClip = 10, .walkClips = {4}, .steps = {12},
//                                       .arrivalClip = 1, .shade = 192};
//
//     TaskDesc gSoldierTask = taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<Walker<PARTS>, _gSoldier>,
//                                              &_gSoldierBody);
//
// One that does more has a function for each frame, which begins with walkerUpdate(), and perhaps one for its
// first: walkerTask<SoldierWork, _gSoldier, _update, _begin>. What it remembers is a record that begins with
// Walker<PARTS>.
#pragma once

#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/clips/clip_rig.h"
#include "shared/kit/attach.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"

#include <span>

// --- What scripts tell it

/// -1 for a clip that it doesn't have.
s32 walkerPlay(Task* task, const AnimationPlayRequest& request);
/// For those whose clips never blend, whatever the script asks.
s32 walkerPlaySuddenly(Task* task, const AnimationPlayRequest& request);
s32 walkerPlace(Task* task, const ActorTransform& place);

enum WalkerDrawFlags : u32 { WALKER_DRAWN = 1, WALKER_WITHOUT_BUFFER = 2 };
/// Shows or hides it with all that it carries.
s32 walkerSetDrawFlags(Task* task, u32 flags);

/// It turns at once, and sets out when it plays a walking clip. `mode` is a place among its steps.
s32 walkerWalkTo(Task* task, const VECTOR& target, s32 mode);
/// Command 0: the next turning clip turns it.
s32 walkerTurn(Task* task, const ActorCommand& command);

/// Whoever answers more, or otherwise, puts that in front: messageTable({...}, WALKER_ANSWERS).
inline constexpr TaskMessageEntry WALKER_ANSWERS[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<walkerPlay>},
    {ACTOR_MESSAGE_PLACE, onMessage<walkerPlace>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<walkerSetDrawFlags>},
    {ACTOR_MESSAGE_WALK_TO, onMessage<walkerWalkTo>},
};
inline constexpr auto gWalkerMessages = messageTable(WALKER_ANSWERS);

constexpr s16 WALKER_ROOM_SHADE = -1, WALKER_WITHOUT_SHADOW = -2;
constexpr s32 WALKER_MODES = 3;

struct WalkerSpec {
    std::span<AnimationSet* const> clips; // number 0 is null: CLIP_LIST
    std::span<const AttachedPart> parts = {};
    TaskDesc* partTasks = nullptr; // the table with their rows
    const TaskMessageEntry* messages = gWalkerMessages;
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
    s16 litAbove = 800;            // its place: the light is taken there
};

struct WalkerWork {
    const WalkerSpec* traits;
    ModelLight light;
    ClipRig rig;
    s16 yaw;
    s16 mode;
    s16 travel;                       // frames of walking left
    s16 turnFrames;                   // of turning
    s8 clipRate;                      // in sixteenths of a frame
    const AnimationRecord* heardStep; // null again when a clip begins
};
/// A module's work is one of these, or begins with it. `PARTS` is its model's.
template <s32 PARTS> struct Walker : WalkerWork {
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
};

void walkerBegin(Task* task, WalkerWork& walker, AnimationSlot* slots, u8 (*poses)[16]);
/// Runs each frame: in the light of where it stands, it moves, plays its clip and throws its shadow.
void walkerUpdate(Task* task);

/// A walker's task.
template <typename Work, const WalkerSpec& TRAITS, void (*UPDATE)(Task*) = walkerUpdate,
          void (*BEGIN)(Task*) = taskDoNothing>
void walkerTask(Task* task) {
    if (task->state != 0) {
        UPDATE(task);
    } else if (Work* const work = enemyAllocWork<Work>(enemyOf(task), task)) {
        work->traits = &TRAITS;
        walkerBegin(task, *work, work->slots, work->poses);
        BEGIN(task);
    }
}

/// What it does besides, like smoking, may depend on whether it is seen.
bool walkerIsDrawn(const Task* task);

// --- What some do besides. Call these after walkerUpdate().

/// A sound for each step that its clip marks.
void walkerSoundSteps(Task* task);

/// A part from which smoke may rise. Takes a random number.
s32 smokingPart();
struct WalkerSmoke {
    s16 frames; // seen smoking
    u8 isOn;
};
/// Smoke from all over it, every second frame in which it is seen. Takes a random number in each frame.
void walkerSmoke(Task* task, WalkerSmoke& smoke);

/// Turns its head by `step` a frame to the heroine, or back when that is below 0. `weight` is the walker's
/// own: ONE when it looks at her.
void walkerLookAtPlayer(Task* task, s16& weight, s32 step);
