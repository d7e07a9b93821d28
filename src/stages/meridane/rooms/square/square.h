// The square's scenes: square_scenes.cpp, and the telephone that rings: square_telephone.cpp.
#pragma once

#include "vantic/types.h"

/// The telephone rings. Whoever has made her look round calls it; gives 1 when it has rung already.
s32 meridaneSquareStartTelephoneScene(s32 unused);

namespace square {

/// She leaves it ringing, if it does.
void missCall();
void answerTelephone();

void playArrival();

} // namespace square
