// The square's scenes: square_scenes.cpp, and the telephone that rings: square_telephone.cpp.
#pragma once

#include "vantic/types.h"

/// For whoever has made her look round. 1 when it has rung already; the argument doesn't count.
s32 meridaneSquareStartTelephoneScene(s32 unused);

namespace square {

/// She leaves it ringing. Nothing when it doesn't.
void missCall();
void answerTelephone();

void playArrival();

} // namespace square
