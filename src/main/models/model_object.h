// Gives a task its body: a model, or a bare coordinate frame.
#pragma once

#include "main/models/tmd.h"
#include "main/tasks/task_types.h"

#include <cstddef>

struct ModelObjectCoordBody {
    TmdListNode link;
    GfxCoord* coord; // what the passes refresh
    s32 field_C;
    GfxCoord ownedCoord;
};

TmdObject* modelObjectAttachTmd(Task* task, TmdSource* source);
TmdObject* modelObjectAttachTmdWithBufferFlags(Task* task, TmdSource* source, s32 bufferFlags);
ModelObjectCoordBody* modelObjectAttachCoordBody(Task* task);
/// The frame that places the task's body; null without one.
GfxCoord* modelObjectFrameOf(const Task* task);
/// For whoever frees a block with frames in it. What hangs from one of them stays where it is: an effect,
/// say, may outlive the creature that it hangs from.
void modelObjectReleaseFramesIn(const void* memory, size_t bytes);
/// What the effects do then: none of them looks for its parent in the block any more.
void effectForgetParentsIn(const void* memory, size_t bytes);
void modelObjectUnlinkTmd(TmdListNode* node);
void modelObjectUnlinkCoordBody(TmdListNode* node);
void modelObjectFreeTmd(TmdObject* model);
void modelObjectFreeCoordBody(ModelObjectCoordBody* body);
void modelObjectDrawTemporaryListsTask(Task* unusedTask);

extern TmdListNode gModelObjectCoordBodyList;
