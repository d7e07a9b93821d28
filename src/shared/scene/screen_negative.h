// All that is seen stands still for a moment, as its own grey negative: a shock, a flash before her eyes.
//
//     screenNegativeShow(15); // frames
#pragma once

#include "vantic/types.h"

/// With its figures. The view is loaded anew behind it, so black has to cover the frames that follow.
void screenNegativeShow(s32 frames);
/// For scenes that are over before it. Nothing when there is none.
void screenNegativeEnd();
