// The picture drawn so far, copied beside the two that the display shows: for whoever bends or mirrors what
// is behind it.
#pragma once

#include "main/frame/display.h"
#include "main/models/coord.h"

/// Where frameCaptureQueue() puts it in video memory. Nothing else may lie there in the same room.
constexpr s16 FRAME_CAPTURE_X = 448, FRAME_CAPTURE_Y = 256;

/// All that lies behind this entry of the ordering table.
void frameCaptureQueue(s32 entry);
/// All that lies behind a joint of a creature, from so many entries farther back on.
void frameCaptureBehind(GfxCoord& joint, s32 entries);
/// As frameCaptureQueue(), to column `x`. What comes before the entry is then drawn in `shown` alone.
void frameCopyQueue(OT_TYPE* entry, s16 x, const RECT& shown);
/// The whole picture that is being drawn.
RECT frameDrawnArea();
