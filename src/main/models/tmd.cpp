// Models: one instance for each drawn object, its packet buffer, and the list of all that live.
#include "main/models/tmd.h"

#include "main/disc/cdqueue.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/mem.h"
#include "main/models/gfx.h"
#include "main/models/tmd_stream.h"
#include "main/tasks/task.h"

#include <cstdio>

// The empty list: the null ends a walk at once, and `prev` names the last node, which is the head
// itself while no model is linked.
TmdListNode gTmdList = {nullptr, &gTmdList};

namespace {

constexpr s32 BUFFER_NONE_EVER = 1; // the other bits only put the buffer off

// Holds only while `link` stays the first member of TmdObject.
TmdObject* _modelOf(TmdListNode* node) {
    return reinterpret_cast<TmdObject*>(node);
}

template <typename Visit> void _visitModels(Visit visit) {
    for (TmdListNode* node = gTmdList.next; node; node = node->next) {
        visit(_modelOf(node));
    }
}

void _hangParts(TmdObject* model) {
    for (s32 part = 0; part < model->partCount; part++) {
        const TmdBone& bone = model->source->skeleton[part];
        GfxCoord& frame = model->coords[part];
        frame.coord = bone.local;
        // A part that names itself as its parent is a root and hangs from the view.
        frame.parent = bone.parentIndex == part ? &gGfxViewCoord : &model->coords[bone.parentIndex];
    }
}

void _tmdHideAttachedModelsTask(Task* task) {
    _visitModels([](TmdObject* model) { model->flags |= TMD_HIDDEN; });
    task->state++;
}

void _tmdFreeAttachedBuffersTask(Task* task) {
    _visitModels(tmdFreePrimitiveBuffer);
    task->state++;
}

// Picked by `task->state`, one state a call, so that models are hidden one call before their
// buffers go.
constexpr TaskFunc _gReleaseStates[] = {_tmdHideAttachedModelsTask, _tmdFreeAttachedBuffersTask, taskKill};

} // namespace

TmdObject* tmdCreateModel(TmdSource* source, s32 bufferFlags) {
    if (cyTmdPreparePacketLayout(source) != 0) {
        std::fprintf(stderr, "invalid TMD packet layout: source=%p stream=%p\n", static_cast<void*>(source),
                     source ? static_cast<void*>(source->stream) : nullptr);
        return nullptr;
    }
    if (source->handlersResolved != TMD_RESOLVED) {
        tmdResolveHandlers(source);
    }
    const size_t parts = static_cast<size_t>(source->partCount);
    auto* const model =
        static_cast<TmdObject*>(memCalloc(sizeof(TmdObject) + parts * sizeof(GfxCoord), false));
    if (!model) {
        return nullptr;
    }
    model->coords = reinterpret_cast<GfxCoord*>(model + 1);
    model->flags = TMD_HIDDEN;
    model->source = source;
    model->bufferHalfBytes = static_cast<u16>(source->bufferHalfBytes);
    model->lightMtx = &GsLIGHTWSMATRIX;
    model->colorMtx = &gGfxDefaultColorMatrix;
    model->partCount = source->partCount;
    _hangParts(model);
    // With 0 the buffer is made at once. Other bits alone leave it out for now, and
    // tmdResetAuxHeapAndRestoreBuffers makes it later because TMD_NO_BUFFER isn't set.
    if (bufferFlags & BUFFER_NONE_EVER) {
        model->flags |= TMD_NO_BUFFER;
    } else if (bufferFlags == 0) {
        tmdAllocPrimitiveBuffer(model);
    }
    return model;
}

// Gives 1 only when it made a new buffer; 0 means that there was one already or that the heap had
// no room.
s32 tmdAllocPrimitiveBuffer(TmdObject* model) {
    if (model->buffer) {
        return 0;
    }
    model->buffer = memCalloc(2 * size_t{model->bufferHalfBytes}, true);
    if (!model->buffer) {
        return 0;
    }
    model->nextBufferHalf = 0;
    // Each call fills the half that `nextBufferHalf` names and turns to the other, so two calls
    // fill both and leave it at 0 again.
    tmdBuildBufferHalf(model);
    tmdBuildBufferHalf(model);
    return 1;
}

void tmdFreePrimitiveBuffer(TmdObject* model) {
    if (model->buffer) {
        memFreeFromHeap(model->buffer, true);
        model->buffer = nullptr;
    }
}

void tmdDrawActiveModels(TmdListNode* first) {
    for (TmdListNode* node = first; node; node = node->next) {
        if (TmdObject* model = _modelOf(node); !(model->flags & TMD_HIDDEN) && model->buffer) {
            _tmdDrawModel(model);
        }
    }
}

void tmdDrawFlaggedModels(TmdListNode* first) {
    for (TmdListNode* node = first; node; node = node->next) {
        // TMD_HIDDEN doesn't count here: a hidden model with TMD_FLAGGED is still drawn, as long
        // as it has a buffer.
        if (TmdObject* model = _modelOf(node); model->flags & TMD_FLAGGED && model->buffer) {
            _tmdDrawModel(model);
        }
    }
}

void tmdReleaseAttachedBuffersTask(Task* task) {
    _gReleaseStates[task->state](task);
}

void tmdRestoreAttachedBuffersTask(Task* task) {
    _visitModels([](TmdObject* model) {
        // A model that still has its buffer gets 0 here and stays as hidden as it was.
        // TMD_NO_BUFFER isn't asked about, so a model made without a buffer gets one, too.
        if (tmdAllocPrimitiveBuffer(model)) {
            model->flags &= ~TMD_HIDDEN;
        }
    });
    taskKill(task);
}

void tmdResetAuxHeapAndRestoreBuffers() {
    memInitAuxHeap();
    cdCmdReservePlaybackBuffers();
    _visitModels([](TmdObject* model) {
        // A buffer that was still there went with the heap.
        if (model->buffer || !(model->flags & TMD_NO_BUFFER)) {
            // The pointer is dropped, not freed, as its heap has been set up anew. Left in place,
            // it would make tmdAllocPrimitiveBuffer return at once.
            model->buffer = nullptr;
            tmdAllocPrimitiveBuffer(model);
        }
    });
}

void gpuResetAndInvalidateModelBuffers() {
    ResetGraph(1);
    gpuClearFrameOrderingTable(0);
    gpuClearFrameOrderingTable(1);
    // Both ordering tables are cleared before the packets are given up. Without a buffer the draw
    // passes skip a model until it gets a new one.
    _visitModels([](TmdObject* model) { model->buffer = nullptr; });
}
