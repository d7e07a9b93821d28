// Dunmo and Brask in the garage by night. He lies under a car, and later stands beside his can; the dog has
// its own idle ways, and is gone then.
#include "actors/town_scenes.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/coord_math.h"
#include "main/models/model_hidden.h"
#include "main/tasks/session.h"
#include "main/tasks/task_children.h"
#include "shared/figures/figure.h"
#include "shared/figures/person_parts.h"
#include "shared/figures/walker.h"
#include "stages/saltreach/saltreach_rooms.h"

#include <iterator>

namespace {

// --- Dunmo

constexpr s32 DUNMO_PARTS = 20;
// Here and in the other lists the models and clips are loaded under the actor's name, and a body's
// part count must agree with its `Figure<>` work and its clip list.
CY_MODEL("actor_135400", _gDunmoBody, DUNMO_PARTS);
CY_MODEL("actor_135400", _gDunmoHeadHat, 1);
CY_MODEL_FLAT("actor_135400_model_071AC", _gActor135400Model071AC, 1);
CLIP_LIST(_gDunmoClips, "actor_135400", DUNMO_PARTS, //
          _gSaltreachNightGarageDunmoLieUnderCarClip, _gSaltreachNightGarageDunmoTalkClip,
          _gSaltreachNightGarageDunmoFillTankClip, _gTobrinRestClip);
// A clip's number is its place in the list above, counted from 1, so STANDS, which is 4, is the
// rest clip at the end.
enum DunmoClip : s32 { LIES_UNDER_CAR = 1, STANDS = 4 };

// Place first, then the angles, with 4096 to a full turn: 1024 is a quarter, and the can's -910 is
// about 80 degrees.
constexpr ActorTransform _gUnderCar = {{5700, -150, 5900, 0}, {1024, 0, -1024, 0}},
                         _gBesideCan = {{4700, 0, 5000, 0}, {0, -1024, 0, 0}},
                         _gCanSetDown = {{4862, -435, 5500, 0}, {0, -910, 0, 0}};

// DROPPED and SET_DOWN are orders that _obey writes into the can; LIES and STAYS are written by
// the can's own task once it has carried them out. A joint number shares the field with these, so
// a joint of 1, 2 or 3 would be read as an order.
enum CanState : s32 { CAN_IS_DROPPED = 1, CAN_LIES = 2, CAN_IS_SET_DOWN = 3, CAN_STAYS = 8 };

/// Where it fell it lies until the scene is over. Its `spawnArg1` is the joint at first, and then a CanState.
void _canTask(Task* can) {
    GfxCoord& root = rootOf(can);
    s32& state = can->spawnArg1.value;
    if (state == CAN_IS_DROPPED) {
        gfxReparentCoord(&gGfxViewCoord, &root);
        // From the next call on, this state waits for `eventState` to fall to 0, and then the can
        // is put down without any further order.
        state = CAN_LIES;
    } else if (state == CAN_IS_SET_DOWN || (state == CAN_LIES && !gGameSession->eventState)) {
        // The parent is simply swapped here, as the can gets a new place at once. CAN_STAYS
        // matches no branch, so this is done a single time.
        root.parent = &gGfxViewCoord;
        actorMsgPlaceRotMatrix(can, _gCanSetDown);
        state = CAN_STAYS;
    }
}

struct DunmoWork : Figure<DUNMO_PARTS> {
    s16 headTurn;
    bool looksAtHer;
};

// Looks need no can; the other orders are dropped without a word if the can's task is gone. Every
// order is answered with 0, unknown numbers above SETS_CAN_DOWN too.
s32 _obey(Task* task, const ActorCommand& command) {
    enum : u16 { SHOWS_CAN, HIDES_CAN, LOOKS_AT_HER, LOOKS_AWAY, DROPS_CAN, SETS_CAN_DOWN };
    DunmoWork& dunmo = workOf<DunmoWork>(task);
    Task* const can = taskChild(task, _canTask);
    if (command.command == LOOKS_AT_HER || command.command == LOOKS_AWAY) {
        dunmo.looksAtHer = command.command == LOOKS_AT_HER;
    } else if (can && command.command <= SETS_CAN_DOWN) {
        // Dropping leaves before the model is touched, so a can that was hidden falls hidden.
        if (command.command == DROPS_CAN) {
            can->spawnArg1 = CAN_IS_DROPPED;
            return 0;
        }
        // Only HIDES_CAN passes true. SETS_CAN_DOWN therefore also brings a hidden can back into
        // view before it is placed.
        modelSetHidden(*can->extra.tmd, command.command == HIDES_CAN);
        if (command.command == SETS_CAN_DOWN) {
            can->spawnArg1 = CAN_IS_SET_DOWN;
        }
    }
    return 0;
}

// The fuel progress decides once, at the start, which of the two scenes he is in; a change of the
// flag later does not move him.
void _beginDunmo(Task* task) {
    const bool isReady = gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS) > 0;
    actorMsgPlaceEuler(task, isReady ? _gBesideCan : _gUnderCar);
    figurePlay(task, *scriptPose(isReady ? STANDS : LIES_UNDER_CAR));
    figureSetDrawMode(task, ACTOR_DRAW_SHOW);
    // The low box goes with the man under the car; standing, he does without it.
    if (!isReady) {
        saltreachNightGaragePlaceLowCollisionBox(0);
    }
}

// The figure is updated first, so that the head is turned on top of this frame's pose. `headTurn`
// keeps the turn between frames, and the step back is half the step there.
void _updateDunmo(Task* task) {
    constexpr s32 THERE = 256, BACK = -128;
    DunmoWork& dunmo = workOf<DunmoWork>(task);
    figureUpdate(task);
    walkerLookAtPlayer(task, dunmo.headTurn, dunmo.looksAtHer ? THERE : BACK);
}

constexpr AttachedPart _gDunmoParts[] = {{.row = 1, .joint = PERSON_HEAD, .depth = 0},
                                         {.row = 2, .joint = PERSON_RIGHT_HAND, .depth = 0}};
constexpr auto _gDunmoMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>}}, FIGURE_ANSWERS);
// The spec names the task table at the end, and the table's first row names the spec, so a change
// to the parts touches both.
constexpr FigureSpec _gDunmo = {
    .clips = _gDunmoClips,
    .parts = _gDunmoParts,
    .partTasks = gActor135400DunmoHesketTasks,
    .messages = _gDunmoMessages,
    .shadowSize = 768,
    .isLitAlways = true,
};

// --- Brask

constexpr s32 BRASK_PARTS = 19;
CY_MODEL("actor_135400", gBraskBody, BRASK_PARTS);
CLIP_LIST(_gBraskClips, "actor_135400", BRASK_PARTS, //
          _gBraskNightGarageLieClip, _gBraskNightGarageLookUpClip, _gBraskNightGarageScratchClip,
          _gBraskNightGarageYawnClip, _gBraskNightGarageSleepClip, _gBraskNightGarageTurnClip);
/// How long each is held.
constexpr s16 _gHoldFrames[] = {0, 700, 28, 60, 110, 600, 28};

// `clip` counts from 1 and also picks the entry in _gHoldFrames, whose entry 0 just fills the gap.
struct BraskWork : Figure<BRASK_PARTS> {
    s16 clip, frames;
};

// This reads the same flag as _beginDunmo, so the dog is gone exactly when the man begins on his
// feet.
void _beginBrask(Task* task) {
    if (gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS) > 0) {
        taskKill(task);
        return;
    }
    workOf<BraskWork>(task).clip = 2; // so the first one is short, and the second left out
    figurePlay(task, *scriptPose(1));
    figureSetDrawMode(task, ACTOR_DRAW_SHOW);
    figureShow(task); // lit in his first picture, too
}

void _updateBrask(Task* task) {
    BraskWork& brask = workOf<BraskWork>(task);
    // The count starts again from 0 at each change, and the test is for more: clip 3, held for 60,
    // gives way on the 61st update.
    if (++brask.frames > _gHoldFrames[brask.clip]) {
        // Seven entries make a round of six: 2 gives 2 % 6 + 1 = 3, and 6 gives 6 % 6 + 1 = 1, so
        // entry 0 is never reached.
        brask.clip = static_cast<s16>(brask.clip % (std::ssize(_gHoldFrames) - 1) + 1);
        brask.frames = 0;
        figurePlay(task, scriptRequest(brask.clip, 10, false));
    }
    figureUpdate(task);
}

constexpr FigureSpec _gBrask = {.clips = _gBraskClips, .shadowSize = 384, .middle = 0, .isLitAlways = true};

} // namespace

// `row` in _gDunmoParts counts these from 0: the hat is 1 and the can is 2. A row put in between
// would hand the parts the wrong tasks.
TaskDesc gActor135400DunmoHesketTasks[] = {
    figureRow(figureTask<DunmoWork, _gDunmo, _updateDunmo, _beginDunmo>, &_gDunmoBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gDunmoHeadHat),
    taskRowWithModel(TASK_PRIORITY_PROP, _canTask, &_gActor135400Model071AC),
    TASK_ROW_END,
};
TaskDesc gActor135400BraskTaskDesc =
    figureRow(figureTask<BraskWork, _gBrask, _updateBrask, _beginBrask>, &gBraskBody);
