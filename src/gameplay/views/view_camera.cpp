// Which camera sees the room, and what follows from a change of it.
#include "gameplay/views/view.h"

#include "gameplay/areas/stage_records.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "main/models/coord.h"
#include "main/models/model_object.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <limits>

namespace {

/// A frame without a parent keeps what its owner has composed.
void _askForComposition(GfxCoord* frame) {
    if (frame->parent) {
        frame->composeStamp = 0;
    }
}

/// A stamp tells only by its parity whether the running pass has been at a frame. After a change of the
/// camera inside a pass that says nothing any more, so what is drawn is asked for anew.
void _composeAnew() {
    for (GfxCoord* frame : {&gGfxViewOffsetCoord, &gGfxViewRotCoord, &gGfxViewCoord}) {
        frame->composeStamp = 0;
    }
    for (TmdListNode* node = gModelObjectCoordBodyList.next; node; node = node->next) {
        _askForComposition(reinterpret_cast<ModelObjectCoordBody*>(node)->coord);
    }
    for (TmdListNode* node = gTmdList.next; node; node = node->next) {
        const TmdObject* const model = reinterpret_cast<TmdObject*>(node);
        for (s32 part = 0; part < model->partCount; part++) {
            _askForComposition(&model->coords[part]);
        }
    }
    // Other frames hang from the view alone. They follow once the view's stamp is later than theirs.
    gActorRenderCoordPassCounter =
        gActorRenderCoordPassCounter % std::numeric_limits<s32>::max() + 1; // 0 is no pass
}

void _placeView(const ViewCamera& camera, s32 offsetX, s32 offsetY, s32 offsetZ) {
    placeAt(gGfxViewOffsetCoord.coord, offsetX, offsetY, offsetZ);
    std::copy_n(&camera.transform.m[0][0], 9, &gGfxViewRotCoord.coord.m[0][0]);
    std::copy_n(camera.transform.t, 3, gGfxViewCoord.coord.t);
    _composeAnew();
}

ViewCamera* _currentCamera() {
    return viewGetMappedCamera(&gGameSession->location);
}

} // namespace

// clang-format off
#define SIXTEEN_VIEWS(N)                                                                                     \
    N + 1, N + 2, N + 3, N + 4, N + 5, N + 6, N + 7, N + 8,                                                  \
    N + 9, N + 10, N + 11, N + 12, N + 13, N + 14, N + 15, (N + 16) & 255
// As long as there are numbers: saved locations may name any view.
u8 gViewIdentityMap[] = {
    SIXTEEN_VIEWS(0), SIXTEEN_VIEWS(16), SIXTEEN_VIEWS(32), SIXTEEN_VIEWS(48),
    SIXTEEN_VIEWS(64), SIXTEEN_VIEWS(80), SIXTEEN_VIEWS(96), SIXTEEN_VIEWS(112),
    SIXTEEN_VIEWS(128), SIXTEEN_VIEWS(144), SIXTEEN_VIEWS(160), SIXTEEN_VIEWS(176),
    SIXTEEN_VIEWS(192), SIXTEEN_VIEWS(208), SIXTEEN_VIEWS(224), SIXTEEN_VIEWS(240),
};
#undef SIXTEEN_VIEWS
// clang-format on

u8 viewGetMappedIndex() {
    const GameLocationKey& location = gGameSession->location;
    return stageMappedView(location, location.view);
}

s8 viewFindLogicalIndex(s32 mappedViewIndex) {
    const GameLocationKey& location = gGameSession->location;
    const s32 count = std::min<s32>(stageViewCount(location), std::numeric_limits<s8>::max());
    for (s32 view = 1; view <= count; view++) {
        if (stageMappedView(location, static_cast<u32>(view)) == mappedViewIndex) {
            return static_cast<s8>(view);
        }
    }
    return 0;
}

ViewCamera* viewGetMappedCamera(const GameLocationKey* location) {
    return stageViewCamera(*location, viewGetMappedIndex());
}

void viewApplyCamera(const ViewCamera* camera) {
    _placeView(*camera, 0, 0, 0);
    gDisplayState.screenDistance = static_cast<u16>(camera->screenDistance);
    SetGeomScreen(static_cast<s32>(camera->screenDistance));
    SetGeomOffset(0, 0);
}

void viewApplyCurrentCamera() {
    if (const ViewCamera* const camera = _currentCamera()) {
        viewApplyCamera(camera);
    }
}

s32 viewQueueCamera(const ViewCamera* camera) {
    return camera && taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_APPLY_CAMERA, 0, camera);
}

void viewQueueCurrentCamera(s32 packetListMode) {
    viewQueueCamera(_currentCamera());
    if (packetListMode == VIEW_PACKETS_ON_ACTIVE_LIST) {
        taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_VIEW_PACKETS, 0, 0);
    } else if (packetListMode == VIEW_PACKETS_ON_DEFAULT_LIST) {
        taskSpawnOnDefaultList(TASK_BANK_SYSTEM, SYSTEM_TASK_VIEW_PACKETS, 0, 0);
    }
}

void viewQueueCurrentCameraAndPackets() {
    viewQueueCurrentCamera(VIEW_PACKETS_ON_ACTIVE_LIST);
}

void viewApplyCameraTask(Task* task) {
    viewApplyCamera(static_cast<const ViewCamera*>(task->spawnArg2.pointer));
    taskKill(task);
}

void viewApplyCoordTask(Task* task) {
    const s32* const offset = static_cast<const s32*>(task->work);
    _placeView(*static_cast<const ViewCamera*>(task->extra.allocation), offset[0], offset[1], offset[2]);
    taskKill(task);
}
