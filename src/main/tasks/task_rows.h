// Writes descriptor tables: rows by kind of body, and the engine's numbered banks, most of whose rows are
// free.
#pragma once

#include "main/tasks/task_types.h"

#include <cstddef>

/// Declares task functions of other modules by name alone: `TaskRoutine ratTask, mothTask;`.
using TaskRoutine = void(Task*);
/// For a step that a task doesn't have.
inline void taskDoNothing(Task*) {}

constexpr TaskDesc taskRow(u16 priority, TaskFunc task) {
    return {.header = {.fields = {TASK_BODY_NONE, priority}}, .callback = task, .data = {.value = 0}};
}

/// With a coordinate frame of its own.
constexpr TaskDesc taskRowWithCoord(u16 priority, TaskFunc task) {
    return {.header = {.fields = {TASK_BODY_COORD, priority}}, .callback = task, .data = {.value = 0}};
}

constexpr TaskDesc taskRowWithModel(u16 priority, TaskFunc task, TmdSource* model) {
    return {.header = {.fields = {TASK_BODY_MODEL, priority}}, .callback = task, .data = {.model = model}};
}

constexpr TaskDesc TASK_ROW_END = {
    .header = {.fields = {TASK_DESC_END, 0}}, .callback = nullptr, .data = {.value = 0}};

template <u16 COUNT> struct TaskBank {
    TaskDesc rows[COUNT];

    constexpr operator TaskDesc*() { return rows; }
};

struct NumberedTaskRow {
    u16 number;
    TaskDesc desc;
};

/// A bank of the rows given, in ascending order; the others are free. A wrong number doesn't compile.
template <u16 COUNT, size_t GIVEN> consteval TaskBank<COUNT> taskBank(const NumberedTaskRow (&given)[GIVEN]) {
    TaskBank<COUNT> bank = {};
    for (TaskDesc& row : bank.rows) {
        row = taskRow(TASK_PRIORITY_PROP, nullptr);
    }
    s32 previous = -1;
    for (const NumberedTaskRow& row : given) {
        bank.rows[row.number > previous ? row.number : COUNT] = row.desc;
        previous = row.number;
    }
    return bank;
}
