// Figures of scenes: they stand where a script places them, play the clips that it names and walk where it
// sends them. A module is its models and clips, what it carries, and a row of each:
//
//     constexpr AttachedPart _gHands[] = {{.row = 1, .joint = PERSON_RIGHT_HAND},
//                                         {.row = 2, .joint = PERSON_LEFT_HAND}};
//     constexpr FigureSpec _gDarro = {.clips = _gClips, .parts = _gHands, .partTasks = gDarroTasks,
//                                     .paces = {{.clip = 16}}, .shadowSize = 768};
//
//     TaskDesc gDarroTasks[] = {figureRow(figureTask<Figure<PARTS>, _gDarro>, &_gDarroBody), ...};
//
// One that does more has a function for each frame, which ends with figureUpdate(), and perhaps one for its
// first: figureTask<OrskWork, _gOrsk, _update, _begin>. What it remembers is a record that begins with
// Figure<PARTS>.
#pragma once

#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/clips/clip_rig.h"
#include "shared/kit/attach.h"
#include "shared/kit/creature_messages.h"

#include <span>

struct FigureEyes;

constexpr s32 FIGURE_STEP = 1 << 16; // a pace's speed has a fraction of 16 bits

/// How it goes where a script sends it.
struct FigurePace {
    s32 speed = 32 * FIGURE_STEP; // a frame; below 0 it goes backwards
    s16 clip = 13;                // when the script names none
    s16 turningClip = 0;          // it turns at FigureTurn::rate before it sets out; 0: in no time
};

/// The turn at a walk's end, and one without a walk.
struct FigureTurn {
    s16 rate = 64; // a frame, 4096 to the turn; 0: it stays as it came
    s16 clip = 0;  // afterwards; 0 for that in which it arrived
    s16 blendFrames = 5;
};

// --- What scripts tell it

/// What ACTOR_MESSAGE_WALK_TO may bring along.
struct ActorMotionWalkAnim {
    s32 animationId;
    u8 nextAnimId; // played on arrival
};

/// -1 for a clip that it doesn't have.
s32 figurePlay(Task* task, const AnimationPlayRequest& request);
/// `clips` may be null.
s32 figureWalkTo(Task* task, const ActorTransform& place, const ActorMotionWalkAnim* clips);
/// An ActorDrawMode. 1 when there is no such mode.
s32 figureSetDrawMode(Task* task, u32 mode);

/// A FigureEyesMode. Nothing for a figure whose eyes don't move.
s32 figureSetEyesMode(Task* task, s32 mode);

/// For ACTOR_COMMAND_MESSAGE_APPLY of those with two paces: command 1 chooses the first, 2 the second.
s32 figureChoosePace(Task* task, const ActorCommand& command);

/// Whoever answers more, or otherwise, puts that in front: messageTable({...}, FIGURE_ANSWERS).
inline constexpr TaskMessageEntry FIGURE_ANSWERS[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<figurePlay>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceEuler>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<figureSetDrawMode>},
    {ACTOR_MESSAGE_WALK_TO, onMessage<figureWalkTo>},
    {ACTOR_MESSAGE_SET_TEXTURE_MODE, onMessage<figureSetEyesMode>},
};
inline constexpr auto gFigureMessages = messageTable(FIGURE_ANSWERS);

struct FigureSpec {
    std::span<AnimationSet* const> clips; // number 0 is null: CLIP_LIST
    std::span<const AttachedPart> parts = {};
    TaskDesc* partTasks = nullptr; // the table with their rows
    FigureEyes* eyes = nullptr;    // FIGURE_EYES, for one that blinks
    const TaskMessageEntry* messages = gFigureMessages;
    FigurePace paces[2] = {}; // FigureWalk::pace chooses
    FigureTurn turn = {};
    s16 blendFrames = 0; // of every blend, whatever a script asks; 0: as it asks
    s16 shadowSize = 0;  // half its side
    u8 middle = 1;       // the part over its shadow, and where it is lit; 0 is the root
    bool startsHidden = false;
    bool keepsClip = false;   // a request for the clip that runs changes nothing, else it begins anew
    bool keepsShadow = false; // while it is hidden, too
    bool isLitAlways = false; // else once a view
};

struct FigureWalk {
    VECTOR target;
    VECTOR velocity; // 16.16
    s32 carry[3];    // fractions of a unit that are still to be walked
    s32 gapX, gapZ;  // to the target, a frame ago
    s16 targetYaw;
    s16 arrivalClip;
    u8 pace; // of its traits: a command may choose it
    s8 step; // 0 when it doesn't walk
};

struct FigureBlink {
    u8 isOn, delay, picture;
};

struct FigureWork {
    const FigureSpec* traits;
    ModelLight light;
    ClipRig rig;
    FigureWalk walk;
    s32 source;    // of the last request: from another one even the clip that runs begins anew
    s16 releaseIn; // frames until the hidden body's buffer goes, and 1; 0 for never
    s8 clipRate;   // in sixteenths of a frame; a clip that doesn't blend sets it back to 16
    FigureBlink blink;
};
/// A module's work is one of these, or begins with it. `PARTS` is its model's.
template <s32 PARTS> struct Figure : FigureWork {
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
};

void figureBegin(Task* task, FigureWork& figure, AnimationSlot* slots, u8 (*poses)[16]);
/// Runs each frame: it walks, plays its clip and blinks, is lit and throws its shadow.
void figureUpdate(Task* task);
/// The two halves of figureUpdate(), for a figure with a light or a shadow of its own. It doesn't blink.
void figureMove(Task* task);
void figureShow(const Task* task);

/// A figure's task. It stands still while the scene stops or hides the actors.
template <typename Work, const FigureSpec& TRAITS, void (*UPDATE)(Task*) = figureUpdate,
          void (*BEGIN)(Task*) = taskDoNothing>
void figureTask(Task* task) {
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    if (task->state != 0) {
        UPDATE(task);
    } else if (Work* const work = enemyAllocWork<Work>(enemyOf(task), task)) {
        work->traits = &TRAITS;
        figureBegin(task, *work, work->slots, work->poses);
        BEGIN(task);
    }
}
/// It is shown when its scene wants it, and gets its buffer then.
constexpr TaskDesc figureRow(TaskFunc task, TmdSource* body) {
    TaskDesc row = taskRowWithModel(TASK_PRIORITY_PROP, task, body);
    row.header.fields.flags |= TASK_DESC_SKIP_AUTO_MODEL_BUFFER;
    return row;
}

/// It turns on the spot, with a clip for that, and one afterwards unless FigureTurn names it.
void figureTurnTo(Task* task, s32 yaw, s16 turningClip, s16 standingClip);
