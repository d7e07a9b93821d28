// Writes the descriptors of panels, as task_rows.h does those of tasks.
#pragma once

#include "main/tasks/task_rows.h"
#include "main/text/ui.h"

constexpr s32 UI_STYLE_FRAMELESS = INT32_MIN; // nothing but the content is seen

/// `otIndex` is its depth: lower panels lie in front, each four below the next. Figures of the room can be as
/// near as 0; captions lie at 2 and 3.
constexpr UiObjectDesc uiPanelRow(s32 style, RECT bounds, s32 otIndex, TaskFunc content) {
    return {.style = style,
            .bounds = bounds,
            .otIndexSeed = static_cast<u16>(otIndex),
            .field_E = 0,
            .taskFlags = TASK_BODY_NONE,
            .taskPriority = TASK_PRIORITY_PROP,
            .contentCallback = content,
            .taskDataValue = 0};
}
