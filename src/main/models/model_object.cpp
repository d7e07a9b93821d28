// Gives a task its body: a model, or a bare coordinate frame.
#include "main/models/model_object.h"

#include "main/memory/mem.h"
#include "main/models/coord_math.h"

#include <cstdio>

// An empty list: the head's `prev` is the tail, here the head itself, while `next` ends in null.
TmdListNode gModelObjectCoordBodyList = {nullptr, &gModelObjectCoordBodyList};

namespace {

// Needs no case for an empty list: `list.prev` is then the head, whose `next` becomes the node.
void _append(TmdListNode& list, TmdListNode* node) {
    node->next = nullptr;
    node->prev = list.prev;
    list.prev->next = node;
    list.prev = node;
}

// When the last node goes, the head's `prev` takes over its predecessor as the new tail. The node
// keeps its old pointers, so unlinking it twice would damage the list.
void _unlink(TmdListNode& list, TmdListNode* node) {
    node->prev->next = node->next;
    (node->next ? node->next : &list)->prev = node->prev;
}

} // namespace

// Must run while the block is still allocated. It goes through the effects, the bare frames and
// the models, and hangs each root whose parent lies in the block from the view instead.
void modelObjectReleaseFramesIn(const void* memory, size_t bytes) {
    effectForgetParentsIn(memory, bytes);
    const auto release = [memory, bytes](GfxCoord* root) {
        if (memIsInBlock(root->parent, memory, bytes)) {
            gfxReparentCoord(&gGfxViewCoord, root);
        }
    };
    for (TmdListNode* node = gModelObjectCoordBodyList.next; node; node = node->next) {
        // The cast relies on `link` being the first member.
        release(reinterpret_cast<ModelObjectCoordBody*>(node)->coord);
    }
    for (TmdListNode* node = gTmdList.next; node; node = node->next) {
        release(reinterpret_cast<TmdObject*>(node)->coords);
    }
}

TmdObject* modelObjectAttachTmd(Task* task, TmdSource* source) {
    return modelObjectAttachTmdWithBufferFlags(task, source, 0);
}

// If no model can be made, the task keeps the body it had and the caller gets null.
TmdObject* modelObjectAttachTmdWithBufferFlags(Task* task, TmdSource* source, s32 bufferFlags) {
    TmdObject* const model = tmdCreateModel(source, bufferFlags);
    if (model) {
        _append(gTmdList, &model->link);
        task->extra.tmd = model;
        task->bodyKind = TASK_BODY_MODEL;
    }
    return model;
}

ModelObjectCoordBody* modelObjectAttachCoordBody(Task* task) {
    auto* const body = static_cast<ModelObjectCoordBody*>(memCalloc(sizeof(ModelObjectCoordBody), false));
    if (!body) {
        std::puts("new_disp_2d ----> NULL");
        return nullptr;
    }
    // The body points into itself, so it must not be copied or moved to another address.
    body->coord = &body->ownedCoord;
    body->field_C = 1;
    for (s32 i = 0; i < 3; i++) {
        // The block starts zeroed, so the diagonal alone makes the identity; 4096 is one.
        body->ownedCoord.coord.m[i][i] = 4096;
    }
    body->ownedCoord.parent = &gGfxViewCoord;
    _append(gModelObjectCoordBodyList, &body->link);
    task->extra.coordBody = body;
    task->bodyKind = TASK_BODY_COORD;
    return body;
}

GfxCoord* modelObjectFrameOf(const Task* task) {
    if (!task) {
        return nullptr;
    }
    // `bodyKind` says which member of `extra` is valid, so it is checked before either is read.
    switch (task->bodyKind) {
    case TASK_BODY_MODEL:
        return task->extra.tmd->coords;
    case TASK_BODY_COORD:
        return task->extra.coordBody->coord;
    default:
        return nullptr;
    }
}

void modelObjectUnlinkTmd(TmdListNode* node) {
    _unlink(gTmdList, node);
}

void modelObjectUnlinkCoordBody(TmdListNode* node) {
    _unlink(gModelObjectCoordBodyList, node);
}

void modelObjectFreeTmd(TmdObject* model) {
    // Frames that hang from this model are moved first, or their parent pointers would lead into
    // freed memory.
    modelObjectReleaseFramesIn(model->coords, static_cast<size_t>(model->partCount) * sizeof(GfxCoord));
    tmdFreePrimitiveBuffer(model);
    memFree(model);
}

// Does not take the body off its list; modelObjectUnlinkCoordBody has to come first, or the list
// would run through freed memory.
void modelObjectFreeCoordBody(ModelObjectCoordBody* body) {
    modelObjectReleaseFramesIn(&body->ownedCoord, sizeof body->ownedCoord);
    memFree(body);
}

void modelObjectDrawTemporaryListsTask(Task*) {
    actorRenderComposeAndDrawActiveModels(nullptr);
}
