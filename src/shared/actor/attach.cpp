// Hangs models on the joints of a body.
#include "shared/actor/attach.h"

#include "gameplay/models/model_object.h"
#include "gameplay/models/model_textures.h"
#include "main/tasks/task.h"

namespace {

/// The body's other children are effects and the like.
bool _isAttached(const Task* body, const Task* child) {
    // attachPart spawns with the joint as first and the body as second argument, which is what
    // marks a part. The kind is checked because callers go on to use extra.tmd.
    return child->spawnArg2.pointer == body && child->bodyKind == TASK_BODY_MODEL;
}

/// Null after the last.
Task* _next(const Task* body, const Task* child) {
    // The children form a ring, so the last one points back to the first. Without this test the
    // loops below would not end.
    return child->nextSibling == body->firstChild ? nullptr : child->nextSibling;
}

} // namespace

Task* attachPart(Task* body, TaskDesc* table, const AttachedPart& part) {
    Task* const task = taskSpawnFromTable(table, part.row, part.joint, body);
    if (!task) {
        return nullptr;
    }
    const TmdObject& bodyModel = *body->extra.tmd;
    TmdObject& model = *task->extra.tmd;
    model.otOffset = part.depth;
    // The part takes the body's matrix pointers, not copies: relighting the body lights the part
    // too, and the matrices must outlive it.
    model.lightMtx = bodyModel.lightMtx;
    model.colorMtx = bodyModel.colorMtx;
    if (!part.hasOwnTextures) {
        tmdSetTextureOffsets(&model, bodyModel.texturePageOffset, bodyModel.clutRowOffset);
    }
    if (part.isShown) {
        model.flags = 0;
    }
    GfxCoord& root = *modelObjectFrameOf(task);
    root.parent = &bodyModel.coords[part.joint];
    // A stamp of 0 has the frame composed anew, now under its joint.
    root.composeStamp = 0;
    taskReparent(body, task);
    return task;
}

Task* attachedPartOn(const Task* body, s32 joint) {
    for (Task* part = body->firstChild; part; part = _next(body, part)) {
        if (_isAttached(body, part) && part->spawnArg1.value == joint) {
            return part;
        }
    }
    return nullptr;
}

// Replaces all the flags of each part; bits that are not passed in are lost.
void attachedPartsSetFlags(const Task* body, u16 flags) {
    for (const Task* part = body->firstChild; part; part = _next(body, part)) {
        if (_isAttached(body, part)) {
            part->extra.tmd->flags = flags;
        }
    }
}

void attachedPartFollow(Task* part) {
    const TmdObject& body = *part->parent->extra.tmd;
    TmdObject& model = *part->extra.tmd;
    constexpr u16 FOLLOWED = TMD_HIDDEN | TMD_NO_BUFFER;
    // Only these two bits come from the body; the part's other flags stay as they are.
    model.flags = static_cast<u16>((model.flags & ~FOLLOWED) | (body.flags & FOLLOWED));
    if (!(model.flags & TMD_NO_BUFFER)) {
        tmdAllocPrimitiveBuffer(&model);
    }
}

void attachedPartStay(Task*) {}
