// Models that hang on another one: a figure's hands, its head, what it carries. Each is a child task of its
// body's, and ends with it.
//
//     constexpr AttachedPart _gHands[] = {{.row = 1, .joint = 8}, {.row = 2, .joint = 12}};
//
//     for (const AttachedPart& hand : _gHands) {
//         attachPart(task, gDarroTaskDescriptors, hand);
//     }
#pragma once

#include "main/tasks/task_types.h"

constexpr s8 ATTACHED_IN_FRONT = -2;

struct AttachedPart {
    u8 row;                       // of the module's task table
    u8 joint;                     // the body's part that it hangs from
    s8 depth = ATTACHED_IN_FRONT; // in the ordering table
    bool hasOwnTextures = false;  // else they are shifted like the body's
    bool isShown = false;         // at once, whatever the body does
};

/// In the body's light. Null when it could not be made: the body goes on without it.
Task* attachPart(Task* body, TaskDesc* table, const AttachedPart& part);
/// The one on this joint; null when there is none.
Task* attachedPartOn(const Task* body, s32 joint);

/// The flags of a model, for all that hangs on the body.
void attachedPartsSetFlags(const Task* body, u16 flags);

/// A row's task: looks at each frame whether its body is drawn, and has a buffer.
void attachedPartFollow(Task* part);
/// The same for a part that its owner shows and hides.
void attachedPartStay(Task* part);
