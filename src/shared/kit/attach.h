// Models that hang on another one: a figure's hands, its head, what it carries, a boss's arms. Each is a
// child task of its body's, and ends with it.
//
//     constexpr AttachedPart _gHands[] = {{.row = 1, .joint = PERSON_RIGHT_HAND},
//                                         {.row = 2, .joint = PERSON_LEFT_HAND}};
//
// Figures and walkers name them in their traits. Whoever has none calls attachPart() in its first state.
#pragma once

#include "main/tasks/task_types.h"
#include "vantic/gte_types.h"

struct Enemy;

constexpr s8 ATTACHED_IN_FRONT = -2;

struct AttachedPart {
    u8 row;                       // of the module's task table
    u8 joint;                     // the body's part that it hangs from
    u8 roots = 1;                 // of its model: each of the first ones hangs from a joint, from `joint` on
    s8 depth = ATTACHED_IN_FRONT; // in the ordering table
    bool hasOwnTextures = false;  // else they are shifted like the body's
    bool isShown = false;         // at once, whatever the body does
    SVECTOR offset = {};          // from the joint
};

/// Hangs a part on a body, in whose light it is. Null when it could not be made: the body goes on without it.
Task* attachPart(Task* body, TaskDesc* table, const AttachedPart& part);
/// The part that attachPart() has hung on this joint; null when there is none.
Task* attachedPartOn(const Task* body, s32 joint);

/// Hangs up a part that can be aimed at and hit by itself: it has a record of its own, and perhaps no model.
/// The row is its first spawn argument. Null when it could not be made.
Enemy* attachEnemy(Enemy* body, TaskDesc* table, const AttachedPart& part);

/// Sets the model's flags of all that attachPart() has hung on the body, and of attachEnemy()'s until they
/// have come off.
void attachedPartsSetFlags(const Task* body, u16 flags);

/// A row's task: shows the part in each frame in which its body is drawn, and has a buffer.
void attachedPartFollow(Task* part);
/// As attachedPartFollow(); half transparent with its body, too, and by itself once it has come off.
/// Creatures that attachEnemy() has hung up call it once a frame.
void attachedPartFollowLook(Task* part);
/// A row's task, for a part that its owner shows and hides.
void attachedPartStay(Task* part);
