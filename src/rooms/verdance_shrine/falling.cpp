// What comes down from the shrine's ceiling when the board lets the beetles out.
#include "gameplay/scripts/pad_script.h"
#include "main/models/coord.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/things/scenery.h"
#include "rooms/verdance_shrine/shrine.h"
#include "shared/kit/creature.h"

#include <algorithm>

using namespace shrine;

namespace {

// Lets two props drop from 3000 above the floor, with a sound and a shake of the pad at set
// frames, and takes each away when it is no longer needed. Both tasks run _fall in each frame with
// their own row of numbers, and end themselves only after it says that the prop has landed.
CY_MODEL_FLAT("verdance_shrine_model_049E8", _gVerdanceShrineModel049E8, 1);
CY_MODEL_FLAT("verdance_shrine_model_04C6C", _gVerdanceShrineModel04C6C, 1);

struct Fall {
    RoomScenery from;
    s32 pull; // how much more in each frame its speed grows
    s32 sound;
    s32 soundFrame, shakeFrame;
    u8 shakesFor, shakesFrom;
};
constexpr Fall _gWeight = {
    .from = {.place = {7000, -3000, -1000},
             .hiddenIn = ~viewSet(VIEW_SOUTH_HALL, VIEW_BEFORE_BOARD, VIEW_WEIGHT, VIEW_BEFORE_BOARD_LATER),
             .isLit = true},
    .pull = 1,
    .sound = 0x55150009,
    .soundFrame = 4,
    .shakeFrame = 4,
    .shakesFor = 24,
    .shakesFrom = 64};
constexpr Fall _gStatue = {.from = {.place = {8750, -3000, -4550}, .isLit = true},
                           .pull = 2,
                           .sound = 0x5515000B,
                           .soundFrame = 2,
                           .shakeFrame = 18,
                           .shakesFor = 10,
                           .shakesFrom = 160};

/// Gives whether it lies on the floor.
bool _fall(Task* task, const Fall& fall) {
    sceneryRun(task, fall.from);
    const s32 frame = ++task->extraState.value;
    if (frame == fall.soundFrame) {
        sndEvtRequestScriptStart(fall.sound);
    }
    if (frame == fall.shakeFrame) {
        padScriptSpawnVariableMotorRamp(fall.shakesFor, fall.shakesFrom, 255);
    }
    constexpr s32 LONG_SINCE = 100;
    // Keeps the product below in range however long the prop lies there.
    const s32 frames = std::min(frame, LONG_SINCE);
    // Speed grows by pull, then by twice pull and so on, which sums to this. With 3000 to fall,
    // the weight lands in frame 26 (3276) and the statue in frame 20 (3080), within the 90 and 30
    // frames that the board waits.
    const s32 height = fall.from.place.vy + fall.pull * frames * (frames + 1) * (frames + 2) / 6;
    rootOf(task).coord.t[1] = std::min(height, 0);
    return height >= 0;
}

/// It lies there until the board is worked again.
void _weightTask(Task* task) {
    if (_fall(task, _gWeight) && !isReleased()) {
        taskKill(task);
    }
}

/// From then on the room's pictures have it.
void _statueTask(Task* task) {
    // This is the view the panel goes back to, so the statue stays while the board's own states
    // still show it falling.
    if (_fall(task, _gStatue) && gGameSession->location.view == VIEW_BEFORE_BOARD) {
        taskKill(task);
    }
}

} // namespace

TaskDesc shrine::gWeightTaskDesc =
    taskRowWithModel(TASK_PRIORITY_PROP, _weightTask, &_gVerdanceShrineModel049E8);
TaskDesc shrine::gStatueTaskDesc =
    taskRowWithModel(TASK_PRIORITY_PROP, _statueTask, &_gVerdanceShrineModel04C6C);
