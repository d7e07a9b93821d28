// What opens when she examines a thing: the screen of a pickup, a box or the telephone.
#pragma once

#include "main/tasks/task_types.h"
#include "main/text/ui.h"

/// Answers a caption's question about a thing, the CapActionRequest in its second argument. The room stays on
/// the screen and stands still.
void itemPickupActionPromptTask(Task* task);
/// As itemPickupActionPromptTask(), but a mode of its own, for things that open by themselves. Its second
/// argument is the thing's Enemy.
void itemPickupTask(Task* task);

extern const UiObjectDesc gTelephoneMenuDescriptor;
/// Its content belongs to the rooms.
void telephoneDispatchMenuTask(Task* task);
