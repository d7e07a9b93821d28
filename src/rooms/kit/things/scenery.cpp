/*
 * Puts a model at its place in the first frame; after that it hides or shows the model by the
 * current view and lights it if it is lit. The task's work holds the light's matrices, and its
 * being there is also what marks the model as lit.
 */
#include "rooms/kit/things/scenery.h"

#include "gameplay/light/lights.h"
#include "main/memory/mem.h"
#include "main/models/coord.h"
#include "main/models/tmd.h"
#include "main/tasks/task.h"

namespace {

/// Of a lit model, in its task's `work`.
struct SceneryLight {
    MATRIX light, color;
};

void _place(Task* task, const RoomScenery& scenery) {
    TmdObject& model = *task->extra.tmd;
    GfxCoord& root = model.coords[0];
    root.parent = &gGfxViewCoord;
    placeAt(root.coord, scenery.place);
    if (scenery.isLit) {
        task->work = memCalloc(sizeof(SceneryLight), false);
    }
    // If there was no memory, the model simply goes without the room's light.
    if (auto* const lit = static_cast<SceneryLight*>(task->work)) {
        model.lightMtx = &lit->light;
        model.colorMtx = &lit->color;
    }
}

} // namespace

void sceneryRun(Task* task, const RoomScenery& scenery) {
    TmdObject& model = *task->extra.tmd;
    GfxCoord& root = model.coords[0];
    // Only once: placing it again would undo what the caller wrote to the root, and would take new
    // memory for the light.
    if (task->state == 0) {
        _place(task, scenery);
        task->state = 1;
    }
    model.flags = isViewIn(scenery.hiddenIn) ? TMD_HIDDEN : 0;
    root.composeStamp = 0;
    if (task->work) {
        lightModelAt(&model, root);
    }
}
