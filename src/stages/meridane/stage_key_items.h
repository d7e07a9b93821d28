// The menu in which she reads what she was given at the agency's briefing.
#pragma once

#include "vantic/types.h"

/// Opens the menu. Unless `retainSelection` is set, she is given the papers now and has read none of them.
s32 meridaneStageOpenKeyItemMenu(s32 ignored, s32 retainSelection);
/// 1 once she has opened the desert's map.
s32 meridaneStageWasSaltreachMapSelected();
