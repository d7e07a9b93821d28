// What is left of the flying boss falls down the shaft. The camera falls with it, as the disc tells frame by
// frame, and in the end it fades in a beam of light.
#include "actors/actor_303600/actor_303600.h"
#include "actors/actor_403600/flying_boss.h"
#include "actors/bosses.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/light/lights.h"
#include "gameplay/views/view.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"
#include "main/tasks/task_children.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/relight_at.h"
#include "shared/scene/heroine.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_403600 {

namespace {

// These number the rows of the state table below, so both must keep the same order.
enum Life : s32 { SPAWNS, WAITS, FALLS };

struct Figure {
    ModelLight light;
    GfxCoord frame;
    // `frames` goes on counting and times the events; `sceneFrame` stops at the last sample of the
    // figure's turning.
    s16 frames, sceneFrame;
    s16 scale; // 4096 is its own size
    s16 glow;
    bool isFading;
};

constexpr u32 CAMERA_DISTANCE = 329;

enum ShaftCommand : u16 { SHAFT_GOES_ON, SHAFT_GOES_BACK };
// The command lives on the stack, so the receiver may read it only during the dispatch. The shaft
// is found among the figure's children by its callback.
void _tellShaft(const Task* figure, ShaftCommand what) {
    const ActorCommand command = {.context = {}, .command = what};
    taskMessageDispatch(taskChild(figure, gActor303600ShaftTaskDescriptors[0].callback),
                        ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&command), 0);
}

// The frame hangs from the view, so the figure stays before the camera however that moves. The
// model hangs below and ahead of the frame's origin, so turning and scaling the frame also swings
// and shifts it.
void _begin(Enemy*, Task* task, Figure& figure) {
    constexpr s32 BELOW = 1680, AHEAD = 1500;
    figure.frame = {.parent = &gGfxViewCoord};
    gfxRotMatrixY(&figure.frame.coord, 0, 1);
    GfxCoord& root = rootOf(task);
    root.parent = &figure.frame;
    root.coord = figure.frame.coord;
    root.coord.t[1] = BELOW;
    root.coord.t[2] = AHEAD;
    root.composeStamp = 0;
    task->extra.tmd->flags = TMD_HIDDEN;
    figure.glow = 9000;
    figure.scale = 4096;
    // As a child of the figure the shaft can be found by `_tellShaft`.
    if (Task* const shaft = taskSpawnFromTable(gActor303600ShaftTaskDescriptors, 0, 0, 0)) {
        taskReparent(task, shaft);
    }
}

/// Waits until the shaft is there.
void _wait(Enemy*, Task* task) {
    Figure& figure = workOf<Figure>(task);
    if (++figure.frames == 2) {
        // Back to 0, because `_fall` takes frame 0 as the sign to set up the shaft and the
        // projection.
        figure.frames = 0;
        task->extra.tmd->flags = 0;
        task->state = FALLS;
    }
}

// --- Light

/// Somewhere round the middle.
void _beam(s32 height, s32 speed) {
    // The masks leave 32 directions, 128 apart in a turn of 4096, and distances from 512 to 4352
    // in steps of 256. Nothing begins nearer to the middle than 512.
    const s32 angle = randomNext() & 3968, radius = (randomNext() & 3840) + 512;
    const SVECTOR at = shortVector(radius * rcos(angle) >> 12, height, radius * rsin(angle) >> 12);
    effectSpawn(EFFECT_YREL_LIGHT_BEAM, &gGfxViewCoord, speed, &at);
}

void _spark(Figure& figure, const SVECTOR* at) {
    constexpr s32 RISES = 0x10800;
    effectSpawn(EFFECT_SHELTER_B2_POD_BOTTOM_RISING_SPRITE, &figure.frame, RISES, at);
}
void _sparkAround(Figure& figure) {
    constexpr s32 FAR = 2047;
    const s16 x = static_cast<s16>(randomSwing(FAR)), y = static_cast<s16>(randomSwing(FAR));
    const SVECTOR at = {x, y, 0, 0};
    _spark(figure, &at);
}

// --- It falls, and fades

void _fade(const Task* task, Figure& figure) {
    constexpr s16 SINKS_FROM = 600, SHE_IS_SEEN = 680, IS_OVER = 900;
    constexpr u32 SUNK = 600;
    const s16 frame = figure.frames;
    if (frame >= SINKS_FROM) {
        u32& fade = task->extra.tmd->shading.word;
        // By 3 a frame it takes 200 frames to reach 600.
        fade = std::min(fade + 3, SUNK);
        // Two frames out of four, such as 602 and 603, then 606 and 607.
        if (frame & 2 && frame <= 750) {
            _sparkAround(figure);
        }
    }
    // Asked for this one frame alone, so the fading must have been ordered by then for her to be
    // shown.
    if (frame == SHE_IS_SEEN) {
        playerActorSetDrawMode(ACTOR_DRAW_SHOW);
    } else if (frame > SHE_IS_SEEN && frame <= IS_OVER && frame % 4 == 3) {
        _spark(figure, nullptr);
    }
    // She is placed anew each frame and turns by 56, which makes a full turn in about 73 frames.
    const ActorTransform place = {{-500, 1000, -500, 0}, {0, static_cast<s16>(56 * frame & YAW_MASK), 0, 0}};
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &place);
    if (frame >= 700 && frame <= IS_OVER) {
        _beam(6144, -768);
    }
}

// The setup happens in frame 0 and the shaft's change in frame 350 exactly; neither is made up for
// if the fading has taken over before.
void _fall(const Task* task, Figure& figure) {
    constexpr s16 GROWS_FROM = 256, LARGEST = 4608, SHAFT_TURNS = 350;
    if (figure.frames == 0) {
        _tellShaft(task, SHAFT_GOES_ON);
        gDisplayState.screenDistance = CAMERA_DISTANCE;
        SetGeomScreen(CAMERA_DISTANCE);
        SetGeomOffset(0, 0);
    } else if (figure.frames == SHAFT_TURNS) {
        _tellShaft(task, SHAFT_GOES_BACK);
    }
    // From here it grows by 32 a frame and is an eighth larger after 16 frames. The glow loses 45
    // a frame, so 9000 lasts for 200.
    if (figure.sceneFrame >= GROWS_FROM) {
        figure.scale = std::min<s16>(figure.scale + 32, LARGEST);
        figure.glow = std::max<s16>(figure.glow - 45, 0);
    }
    if (figure.frames >= 50 && figure.frames <= 400) {
        _beam(-6144, 768);
    }
}

void _moveCamera(s32 frame) {
    static ViewCamera camera; // it is read after all tasks
    // After the last key the camera stays where that one puts it.
    const Actor303600ViewKey& key = gActor303600SceneCameraKeys[std::min(frame, SHAFT_CAMERA_KEYS - 1)];
    camera = {.transform = {.t = {key.place[0], key.place[1], key.place[2]}},
              .screenDistance = CAMERA_DISTANCE};
    // Copied after the assignment above, which sets the rotation to zero.
    std::copy_n(&key.rotation[0][0], 9, &camera.transform.m[0][0]);
    viewQueueCamera(&camera);
}

// The turn is built anew from the samples each frame before the scaling, which multiplies it in
// place; on last frame's matrix the scale would pile up. `_fall` comes in between, so that its new
// scale counts at once.
void _update(Enemy* enemy, Task* task) {
    Figure& figure = workOf<Figure>(task);
    const s16(&turn)[2] = gActor303600SceneFigureRotationSamples[figure.sceneFrame];
    const SVECTOR angles = {1024, turn[1], turn[0], 0};
    gfxRotMatrixXYZ(&figure.frame.coord, &angles, 1);
    task->extra.tmd->otOffset = -31;
    _moveCamera(figure.sceneFrame);
    figure.isFading ? _fade(task, figure) : _fall(task, figure);
    const VECTOR size = {figure.scale, figure.scale, figure.scale, 0};
    ScaleMatrix(&figure.frame.coord, &size);
    figure.sceneFrame = std::min<s16>(figure.sceneFrame + 1, SHAFT_FIGURE_TURNS - 1);
    figure.frames++;

    // Both matrices take part in where the model is, so both stamps are cleared after the change
    // and before the light is worked out from the frame.
    figure.frame.composeStamp = rootOf(task).composeStamp = 0;
    relightAt(enemy, figure.frame);
    if (figure.glow) {
        worldCoordSetModelAmbientColor(task->extra.tmd, figure.glow, figure.glow, figure.glow);
    }
}

constexpr EnemyTaskFunc _gActor403600SceneFigureStates[] = {creatureSpawn<Figure, _begin>, _wait, _update};

} // namespace

KeptCreature dropFigure() {
    constexpr s32 ROW_FIGURE = 2;
    return creatureKeep(enemySpawnFromTable(gActor403600TaskTable, ROW_FIGURE, 0, nullptr));
}

// Does nothing if the figure is gone or doesn't fall yet; such an order is not remembered. The
// fade starts from 0, as `_fade` only adds to what is there.
void letFigureFade(const KeptCreature& kept) {
    if (const Enemy* const enemy = creatureIfAlive(kept); enemy && enemy->task->state == FALLS) {
        workOf<Figure>(enemy->task).isFading = true;
        enemy->task->extra.tmd->shading.word = 0;
    }
}

} // namespace actor_403600

void actor_403600::figureTask(Task* task) {
    enemyTask<_gActor403600SceneFigureStates>(task);
}
