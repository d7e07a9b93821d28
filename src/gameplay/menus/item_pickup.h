// What the player sees when she takes a thing: its picture, the question, and "Obtained".
#pragma once

#include "main/tasks/task_types.h"

/// About the published thing. Ends with UI_RESULT_CANCELLED and the answer, ITEM_MENU_ANSWER_YES when it is
/// hers now. With a content argument she takes it without a question.
void itemPickupPanelTask(Task* task);
