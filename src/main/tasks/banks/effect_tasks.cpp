// Bank 6: every effect, by the number in its identifier. The rows themselves are in effect_tasks.def.
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

// Expands to whichever EFFECT is in force, so it needs no second definition: first it declares the
// routine again, which C++ allows for functions, then it makes a row.
#define SAME_EFFECT(number, task) EFFECT(number, task)

// Nothing to declare here: the row made later uses taskKill, which task.h brings.
#define NO_EFFECT(number, priority)
#define EFFECT(number, task) TaskRoutine task;
#define EFFECT_WITHOUT_COORD(number, priority, task) EFFECT(number, task)
#define EFFECT_WITH_MODEL(number, task, model)                                                               \
    EFFECT(number, task)                                                                                     \
    extern TmdSource model;
#include "main/tasks/banks/effect_tasks.def"
#undef NO_EFFECT
#undef EFFECT
#undef EFFECT_WITHOUT_COORD
#undef EFFECT_WITH_MODEL

// Second reading of the same list, now for rows. Each macro ends in its own comma, so the list
// needs none.
#define NO_EFFECT(number, priority) {number, taskRow(priority, taskKill)},
#define EFFECT(number, task) {number, taskRowWithCoord(TASK_PRIORITY_EFFECT, task)},
#define EFFECT_WITHOUT_COORD(number, priority, task) {number, taskRow(priority, task)},
#define EFFECT_WITH_MODEL(number, task, model) {number, taskRowWithModel(TASK_PRIORITY_EFFECT, task, &model)},

constinit TaskBank<EFFECT_TASK_COUNT> gEffectTaskDescriptors = taskBank<EFFECT_TASK_COUNT>({
#include "main/tasks/banks/effect_tasks.def"
});
