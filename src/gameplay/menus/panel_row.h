// Writes the descriptors of panels, as task_rows.h does those of tasks.
#pragma once

#include "main/tasks/task_rows.h"
#include "main/text/ui.h"

constexpr s32 UI_STYLE_FRAMELESS = INT32_MIN; // nothing but the content is seen

/// `otIndex` is its depth: lower panels lie in front.
constexpr UiObjectDesc uiPanelRow(s32 style, RECT bounds, u16 otIndex, TaskFunc content) {
    return {.style = style,
            .bounds = bounds,
            .otIndexSeed = otIndex,
            .field_E = 0,
            .taskFlags = TASK_BODY_NONE,
            .taskPriority = TASK_PRIORITY_PROP,
            .contentCallback = content,
            .taskDataValue = 0};
}
