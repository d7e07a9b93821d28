// Figures of scenes: they stand where a script places them, play the clips that it names and walk where it
// sends them. A module adds its clips, its hands and a message table:
//
//     constexpr FigureSpec _gDarro = {.clips = _gDarroClips, .walkClip = 16, .shadowSize = 768};
//
//     constexpr TaskMessageEntry _gDarroMessages[] = {
//         {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<figurePlay>},
//         {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceEuler>},
//         {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<figureSetDrawMode>},
//         {ACTOR_MESSAGE_WALK_TO, onMessage<figureWalkTo>},
//         {TASK_MESSAGE_TABLE_END, nullptr},
//     };
#pragma once

#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/task_rows.h"
#include "shared/actor/clip_rig.h"
#include "shared/actor/messages.h"

/// Runs the state that the task is in. The figure stands still while the scene stops or hides the actors.
template <const auto& STATES> void storyTask(Task* task) {
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        enemyTask<STATES>(task);
    }
}

/// A figure is shown when its scene wants it, and gets its buffer then.
constexpr TaskDesc figureRow(TaskFunc task, TmdSource* body) {
    TaskDesc row = taskRowWithModel(TASK_PRIORITY_PROP, task, body);
    row.header.fields.flags |= TASK_DESC_SKIP_AUTO_MODEL_BUFFER;
    return row;
}

struct FigureSpec {
    AnimationSet* const* clips; // number 0 is null
    s16 walkSpeed = 32;         // units a frame
    s16 walkClip = 13;          // when a script names none
    s16 shadowSize;             // half its side
    bool keepsClip = false;     // a request for the clip that runs changes nothing, else it begins anew
    bool isLitAlways = false;   // else once a view
};

/// What ACTOR_MESSAGE_WALK_TO may bring along.
struct ActorMotionWalkAnim {
    s32 animationId;
    u8 nextAnimId; // played on arrival
};

struct FigureWalk {
    VECTOR target;
    VECTOR velocity; // 16.16
    s32 carry[3];    // fractions of a unit that are still to be walked
    s32 gapX, gapZ;  // to the target, a frame ago
    s16 targetYaw;
    s16 arrivalClip;
    s16 step; // 0 when it doesn't walk
};

struct FigureWork {
    const FigureSpec* traits;
    ModelLight light;
    ClipRig rig;
    FigureWalk walk;
    s16 releaseIn; // frames until the hidden body's buffer goes, and 1; 0 for never
};
/// A module's work is one of these, or begins with it. `PARTS` is its model's.
template <s32 PARTS> struct Figure : FigureWork {
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
};

/// For its first state. Null when there is no memory: the figure is gone then.
template <typename Work> Work* figureBegin(Enemy* enemy, Task* task, const FigureSpec& traits) {
    Work* const work = enemyAllocWork<Work>(enemy, task);
    if (work) {
        work->traits = &traits;
        clipRigBind(work->rig, traits.clips, task, work->slots, work->poses);
    }
    return work;
}
/// Each frame: it walks and plays its clip, then it is lit and throws its shadow.
void figureUpdate(Task* task);
/// The two halves, for a figure with a light or a shadow of its own.
void figureMove(Task* task);
void figureShow(const Task* task);

s32 figurePlay(Task* task, const AnimationPlayRequest& request);
/// `clips` may be null.
s32 figureWalkTo(Task* task, const ActorTransform& place, const ActorMotionWalkAnim* clips);
/// An ActorDrawMode. 1 when there is no such mode.
s32 figureSetDrawMode(Task* task, u32 mode);
