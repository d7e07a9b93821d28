// Hangs models on the joints of a body.
#include "shared/kit/attach.h"

#include "gameplay/scenes/enemy.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/models/model_textures.h"
#include "main/tasks/task.h"

namespace {

/// Whether the model hangs from a joint of the body now.
bool _hangs(const Task* body, const Task* child) {
    // The joints lie in one array, so a parent pointer inside its bounds means a joint of this
    // very body.
    const GfxCoord* const joints = body->extra.tmd->coords;
    const GfxCoord* const parent = modelObjectFrameOf(child)->parent;
    return parent >= joints && parent < joints + body->extra.tmd->partCount;
}

/// The body's other children are creatures, effects and the like.
bool _isPart(const Task* body, const Task* child) {
    // These are the values that attachPart() hands to the spawn. The body kind matters because
    // callers go on to use `extra.tmd`.
    return child->spawnArg2.pointer == body && child->bodyKind == TASK_BODY_MODEL;
}
bool _isEnemyOn(const Task* body, const Task* child) {
    return child->exitCallback == enemyTaskExit && child->bodyKind == TASK_BODY_MODEL && _hangs(body, child);
}

/// Null after the last.
Task* _next(const Task* body, const Task* child) {
    // The children form a ring, in which the last one points back to the first.
    return child->nextSibling == body->firstChild ? nullptr : child->nextSibling;
}

/// From the joints of the body, in its light.
void _hang(const Task* task, const TmdObject& body, const AttachedPart& part) {
    GfxCoord* const roots = modelObjectFrameOf(task);
    for (s32 i = 0; i != part.roots; i++) {
        GfxCoord& root = roots[i];
        // Several roots hang from joints that follow each other: with `joint` 4 and two roots,
        // from 4 and 5. All of them must exist in the body.
        root.parent = &body.coords[part.joint + i];
        root.composeStamp = 0;
        if (part.roots > 1) {
            gfxRotMatrixY(&root.coord, 0, 1);
        }
        // A single root with an offset of zeroes keeps the place it was spawned with.
        if (part.roots > 1 || part.offset.vx || part.offset.vy || part.offset.vz) {
            placeAt(root.coord, part.offset);
        }
    }
    // Other kinds of task have no model in `extra`, so they are only hung up.
    if (task->bodyKind != TASK_BODY_MODEL) {
        return;
    }
    TmdObject& model = *task->extra.tmd;
    model.otOffset = part.depth;
    model.lightMtx = body.lightMtx;
    model.colorMtx = body.colorMtx;
    if (!part.hasOwnTextures) {
        tmdSetTextureOffsets(&model, body.texturePageOffset, body.clutRowOffset);
    }
    if (part.isShown) {
        model.flags = 0;
    }
}

void _follow(Task* part, u16 followed) {
    const TmdObject& body = *part->parent->extra.tmd;
    TmdObject& model = *part->extra.tmd;
    // Takes the followed bits from the body and keeps the rest of the part's own. Once the body
    // has its buffer back, the part asks for one as well.
    model.flags = static_cast<u16>((model.flags & ~followed) | (body.flags & followed));
    if (!(model.flags & TMD_NO_BUFFER)) {
        tmdAllocPrimitiveBuffer(&model);
    }
}

} // namespace

Task* attachPart(Task* body, TaskDesc* table, const AttachedPart& part) {
    Task* const task = taskSpawnFromTable(table, part.row, part.joint, body);
    if (task) {
        // Null when the spawn fails, and then the body is left as it was.
        _hang(task, *body->extra.tmd, part);
        taskReparent(body, task);
    }
    return task;
}

Enemy* attachEnemy(Enemy* body, TaskDesc* table, const AttachedPart& part) {
    // Unlike attachPart(), this passes the row in place of the joint and doesn't reparent.
    // attachedPartsSetFlags() knows such an enemy by its exit callback and its parent joint.
    Enemy* const enemy = enemySpawnFromTable(table, part.row, part.row, body);
    if (enemy) {
        _hang(enemy->task, *body->task->extra.tmd, part);
    }
    return enemy;
}

Task* attachedPartOn(const Task* body, s32 joint) {
    for (Task* part = body->firstChild; part; part = _next(body, part)) {
        // Gives the first match if several parts share a joint.
        if (_isPart(body, part) && part->spawnArg1.value == joint) {
            return part;
        }
    }
    return nullptr;
}

void attachedPartsSetFlags(const Task* body, u16 flags) {
    for (const Task* part = body->firstChild; part; part = _next(body, part)) {
        if (_isPart(body, part) || _isEnemyOn(body, part)) {
            // Replaces all the flags, so bits that a part had set for itself are lost.
            part->extra.tmd->flags = flags;
        }
    }
}

void attachedPartFollow(Task* part) {
    _follow(part, TMD_HIDDEN | TMD_NO_BUFFER);
}

void attachedPartFollowLook(Task* part) {
    // A part that has come off the body's joints keeps its own look. `part->parent` must be a task
    // with a model.
    if (_hangs(part->parent, part)) {
        _follow(part, TMD_HIDDEN | TMD_NO_BUFFER | TMD_SEMI_TRANSPARENT);
    }
}

// Does nothing, so a part that runs this keeps the flags it was last given.
void attachedPartStay(Task*) {}
