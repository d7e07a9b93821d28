// The stranger in the square: it stands bent over, until the heroine comes near. Then it turns its head away,
// whips it round and runs off. Meanwhile the telephone rings.
#include "gameplay/heroine/player_place.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/room_quiet.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/figures/figure.h"
#include "shared/kit/joints.h"
#include "stages/meridane/actors/tower_figures.h"
#include "stages/meridane/rooms/square/square.h"
#include "vantic/libgte.h"

namespace {

constexpr s32 PARTS = 19, HIPS = 1, HEAD = 5;
CY_MODEL("actor_101900", _gStrangerGrinningBody, PARTS);
CLIP_LIST(_gClips, "square_grinning_stranger", PARTS, //
          _gStrangerReactClip, _gStrangerOddBRunClip, _gStrangerLeapCrouchClip);
// The numbers follow the order of the names in _gClips, counted from 1.
enum StrangerClip : s16 { REACTS = 1, RUNS, CROUCHES };

// Of its head; 4096 to the turn
constexpr s16 HANGS = 341, AWAY = -340, ROUND = 681;

// _act goes through these from top to bottom, one step at most in a frame, and never back.
// STEP_DEPART has no successor.
enum StrangerStep : s16 {
    STEP_START,
    STEP_TURN,
    STEP_TURN_HOLD,
    STEP_SWING,
    STEP_SWING_HOLD,
    STEP_SETS_OUT,
    STEP_DEPART,
};

// _spawn sets only the head's pitch, so the step, its frames and the head's yaw have to come
// zeroed from the allocation.
struct StrangerWork {
    ModelLight light;
    ClipRig rig;
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    StrangerStep step;
    s16 frames; // of the step
    s16 headYaw, headPitch;
};

// --- What it does when she comes

bool _isSheNear() {
    const MATRIX* const her = playerStatusCoordMtx();
    if (!her) {
        return false;
    }
    constexpr s32 NORTH_FROM_X = 1501, SOUTH_FROM_X = 3201, BETWEEN_Z = -1300;
    const s32 x = her->t[0], z = her->t[2];
    // West of the limit she goes unnoticed, and the limit depends on her side of BETWEEN_Z: at z
    // -1299 x 1501 is enough, at -1301 it takes 3201. Exactly on -1300 neither side holds,
    // whatever her x.
    return z > BETWEEN_Z ? x >= NORTH_FROM_X : z < BETWEEN_Z && x >= SOUTH_FROM_X;
}

void _goOn(StrangerWork& stranger, StrangerStep step) {
    stranger.step = step;
    stranger.frames = 0;
}
void _play(StrangerWork& stranger, StrangerClip clip, s32 blendFrames) {
    stranger.rig.blendTo(clip, blendFrames);
    clipRigBegin(stranger.rig);
}

void _act(Task* task, StrangerWork& stranger) {
    constexpr s16 TURN_PER_FRAME = 16, SWING_PER_FRAME = 128;
    constexpr s32 HOLD_TURNED = 31, HOLD_SWUNG = 16, SET_OUT = 2; // frames
    constexpr s32 SPEED = 150;
    switch (stranger.step) {
    case STEP_START:
        _play(stranger, REACTS, 15);
        _goOn(stranger, STEP_TURN);
        break;
    case STEP_TURN:
        // Each angle is tested before it is lowered, so it ends just past AWAY. The yaw goes from
        // 0 to -352 in 22 frames and waits there; the pitch needs 43 to get from 341 to -347, and
        // only then does the step end.
        stranger.headYaw -= stranger.headYaw >= AWAY ? TURN_PER_FRAME : 0;
        stranger.headPitch -= stranger.headPitch >= AWAY ? TURN_PER_FRAME : 0;
        if (stranger.headYaw < AWAY && stranger.headPitch < AWAY) {
            _goOn(stranger, STEP_TURN_HOLD);
        }
        break;
    case STEP_TURN_HOLD:
        if (++stranger.frames >= HOLD_TURNED) {
            _goOn(stranger, STEP_SWING);
        }
        break;
    case STEP_SWING:
        // From -352 the yaw takes nine frames to pass ROUND, and it stops at 800, since 672 after
        // the eighth is not yet enough.
        stranger.headYaw += SWING_PER_FRAME;
        if (stranger.headYaw > ROUND) {
            _goOn(stranger, STEP_SWING_HOLD);
        }
        break;
    case STEP_SWING_HOLD:
        if (++stranger.frames >= HOLD_SWUNG) {
            // The run begins to blend in while it still stands; the root first moves three frames
            // later, once STEP_SETS_OUT is over.
            _play(stranger, RUNS, 10);
            _goOn(stranger, STEP_SETS_OUT);
        }
        break;
    case STEP_SETS_OUT:
        if (++stranger.frames >= SET_OUT) {
            _goOn(stranger, STEP_DEPART);
        }
        break;
    case STEP_DEPART:
        // Nothing here ends the run: it goes on towards lower z until _leave kills the task.
        rootOf(task).coord.t[2] -= SPEED;
        rootOf(task).composeStamp = 0;
        break;
    }
}

// --- States

/// Shows it in a third of the room's light.
void _show(Task* task, StrangerWork& stranger) {
    // 4096 is one in these matrices, so 1365 is a third. ScaleMatrix works in place and needs
    // fresh colours from lightModelAt each time, or they would shrink by a third again with every
    // frame.
    constexpr VECTOR THIRD = {1365, 1365, 1365, 0};
    // The states call this after clipRigTick, so that the head's angles go on top of the clip's
    // pose.
    pitchJointInRoom(partOf(task, HEAD), stranger.headPitch);
    turnJointInRoom(partOf(task, HEAD), stranger.headYaw);
    GfxCoord& hips = partOf(task, HIPS);
    lightModelAt(task->extra.tmd, hips);
    ScaleMatrix(&stranger.light.colors, &THIRD);
}

void _spawn(Enemy* enemy, Task* task) {
    // Without a quiet room or without memory the state stays 0, and _spawn tries again the next
    // time.
    StrangerWork* const stranger = roomIsQuiet() ? enemyAllocWork<StrangerWork>(enemy, task) : nullptr;
    if (!stranger) {
        return;
    }
    TmdObject& model = *task->extra.tmd;
    rootOf(task).parent = &gGfxViewCoord;
    tmdAllocPrimitiveBuffer(&model);
    model.flags = 0;
    clipRigBind(stranger->rig, _gClips, task, stranger->slots, stranger->poses);
    // The crouch is set without a blend and ticked at once, so that the first _show already finds
    // the joints posed.
    stranger->rig.restart(CROUCHES);
    clipRigBegin(stranger->rig);
    clipRigTick(stranger->rig);
    stranger->headPitch = HANGS;
    task->state = 1;
    _show(task, *stranger);
}

void _wait(Enemy*, Task* task) {
    StrangerWork& stranger = workOf<StrangerWork>(task);
    clipRigTick(stranger.rig);
    if (_isSheNear()) {
        meridaneSquareStartTelephoneScene(0);
        task->state = 2;
    }
    _show(task, stranger);
}

/// Goes on with its clip as long as the scene lasts.
void _leave(Enemy*, Task* task) {
    StrangerWork& stranger = workOf<StrangerWork>(task);
    clipRigTick(stranger.rig);
    _act(task, stranger);
    // The scene's end counts at any step, even before the run. After the kill it returns at once,
    // so that _show doesn't touch the task.
    if (gGameSession->eventState == 0) {
        taskKill(task);
        return;
    }
    _show(task, stranger);
}

constexpr EnemyTaskFunc _gStates[] = {_spawn, _wait, _leave};

} // namespace

TaskDesc gSquareGrinningStrangerTaskDesc = figureRow(enemyTask<_gStates>, &_gStrangerGrinningBody);
