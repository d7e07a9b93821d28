// Five pieces of a shaft that scroll past the camera without end.
#include "actors/actor_303600/actor_303600.h"
#include "gameplay/animation/animation.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/models/gfx.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/attach.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"

#include <iterator>

Actor303600ViewKey gActor303600SceneCameraKeys[SHAFT_CAMERA_KEYS];
s16 gActor303600SceneFigureRotationSamples[SHAFT_FIGURE_TURNS][2];
CY_ARRAY("actor_303600/gActor303600SceneCameraKeys", gActor303600SceneCameraKeys);
CY_ARRAY("actor_303600/gActor303600SceneFigureRotationSamples", gActor303600SceneFigureRotationSamples);
CY_MODEL_FLAT("actor_303600_model_02DD0", gActor303600Model02DD0, 1);
CY_CLIP_FLAT("actor_303600_animation_075A0", gActor303600Animation075A0, 20); // the boss
CY_CLIP_FLAT("actor_303600_animation_077F0", gActor303600Animation077F0, 19);
CY_CLIP_FLAT("actor_303600_animation_07C30", gActor303600Animation07C30, 19);
CY_CLIP_FLAT("actor_303600_animation_07E5C", gActor303600Animation07E5C, 19);

namespace {

CY_MODEL_FLAT("actor_303600_model_0814C", _gActor303600Model0814C, 1);

// Shifting right by 16 gives whole units, so 384 * FIXED_ONE is 384 units a frame.
constexpr s32 FIXED_ONE = 1 << 16; // heights and speeds have a fraction of 16 bits
// The middles of the pieces lie at -16000, -8000, 0, 8000 and 16000, so the scroll can move by two
// pieces either way and still leave one around the origin.
constexpr s32 SEGMENTS = 5, SEGMENT_HEIGHT = 8000;

struct ShaftWork {
    s32 scrollY, scrollSpeed, scrollAccel, scrollSpeedLimit;
};

// Going on sets the speed at once, but going back changes only acceleration and limit. The shaft
// therefore brakes through zero before it turns: from 776 at 6 a frame that takes about 130
// frames.
s32 _obey(Task* task, const ActorCommand& command) {
    enum : u16 { GOES_ON, GOES_BACK };
    ShaftWork& shaft = workOf<ShaftWork>(task);
    if (command.command == GOES_ON) {
        // _scroll adds the acceleration before it moves, so the first frame already covers 384 + 8
        // = 392.
        shaft.scrollSpeed = 384 * FIXED_ONE;
        shaft.scrollAccel = 8 * FIXED_ONE;
        shaft.scrollSpeedLimit = 768 * FIXED_ONE;
    } else if (command.command == GOES_BACK) {
        shaft.scrollAccel = -6 * FIXED_ONE;
        shaft.scrollSpeedLimit = -768 * FIXED_ONE;
    } else {
        taskKill(task);
    }
    return 0;
}
constexpr auto _gMessages = messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>}});

// --- The pieces

struct SegmentWork {
    // The model keeps pointers to these matrices, so they must live in the task's work and not on
    // the stack.
    ModelLight light;
};

/// Its `spawnArg1` is the height over the shaft's middle.
void _segmentTask(Task* task) {
    constexpr GfxFlatLight LIGHTS[] = {
        {0, 4096, 0, 128, 128, 128}, {4096, 0, 0, 128, 128, 128}, {0, 0, 4096, 128, 128, 128}};
    // A piece is set up once and then stands still in the shaft's coordinate. If the allocation
    // fails, the state stays 0 and the next run tries again.
    if (task->state != 0) {
        return;
    }
    SegmentWork* const segment = enemyAllocWork<SegmentWork>(nullptr, task);
    if (!segment) {
        return;
    }
    for (s32 i = 0; i != std::ssize(LIGHTS); i++) {
        gfxSetFlatLight(i, &LIGHTS[i], &segment->light.directions, &segment->light.colors);
    }
    TmdObject& model = *task->extra.tmd;
    model.lightMtx = &segment->light.directions;
    model.colorMtx = &segment->light.colors;
    model.flags = 0;
    // Hanging under the shaft's coordinate lets the shaft move all its pieces by changing one
    // height.
    rootOf(task).parent = effectCoordOf(task->parent);
    rootOf(task).coord.t[1] = task->spawnArg1.value;
    rootOf(task).composeStamp = 0;
    task->state = 1;
}

void _begin(Task* task) {
    if (!enemyAllocWork<ShaftWork>(nullptr, task)) {
        return;
    }
    effectCoordOf(task)->parent = &gGfxViewCoord;
    for (s32 i = 0; i != SEGMENTS; i++) {
        // The index is taken from the middle one: i = 0 gives (0 - 2) * 8000 = -16000, and i = 4
        // gives 16000.
        const s32 height = (i - SEGMENTS / 2) * SEGMENT_HEIGHT;
        Task* const segment = taskSpawnFromTable(gActor303600ShaftTaskDescriptors, 1, height, 0);
        if (!segment) {
            // A failed spawn leaves the shaft with the pieces it has got; it still goes on to
            // state 1 and scrolls.
            break;
        }
        // The piece takes its coordinate's parent from task->parent on its first run, so it must
        // belong to the shaft by then.
        taskReparent(task, segment);
    }
    // Set only once the work exists, since _obey writes to it without a check.
    task->msgTable = _gMessages;
    task->state = 1;
}

// Changes the speed, then the height, then brings the height back by one piece. The pieces look
// alike, so that jump is not seen: 16200 becomes 8200. One step back is enough because a frame
// moves far less than 8000.
void _scroll(ShaftWork& shaft) {
    // 16000 << 16 is 1048576000, which leaves room in an s32 for a further frame of scrolling.
    constexpr s32 END = 2 * SEGMENT_HEIGHT * FIXED_ONE;
    shaft.scrollSpeed += shaft.scrollAccel;
    const bool isFastEnough = shaft.scrollAccel > 0 ? shaft.scrollSpeed > shaft.scrollSpeedLimit
                                                    : shaft.scrollSpeed < shaft.scrollSpeedLimit;
    if (isFastEnough) {
        // The speed is not cut down to the limit, so it stays one step past it: 384 + 49 * 8 = 776
        // on the way up, and -772 on the way back from there.
        shaft.scrollAccel = 0;
    }
    shaft.scrollY += shaft.scrollSpeed;
    if (shaft.scrollY > END) {
        shaft.scrollY -= SEGMENT_HEIGHT * FIXED_ONE;
    } else if (shaft.scrollY < -END) {
        shaft.scrollY += SEGMENT_HEIGHT * FIXED_ONE;
    }
}

void _shaftTask(Task* task) {
    // The scroll rests while the actors do, but a command that arrives meanwhile still changes
    // speed and limit.
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    if (task->state == 0) {
        _begin(task);
        return;
    }
    ShaftWork& shaft = workOf<ShaftWork>(task);
    _scroll(shaft);
    GfxCoord& root = *effectCoordOf(task);
    root.coord.t[1] = shaft.scrollY >> 16;
    root.composeStamp = 0;
}

} // namespace

TaskDesc gActor303600ShaftTaskDescriptors[] = {
    taskRowWithCoord(TASK_PRIORITY_PROP, _shaftTask),
    taskRowWithModel(TASK_PRIORITY_PROP, _segmentTask, &_gActor303600Model0814C), TASK_ROW_END};
