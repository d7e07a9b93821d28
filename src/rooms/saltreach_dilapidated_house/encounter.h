// The scenes around the golem's fight in the dilapidated house.
#pragma once

#include "vantic/types.h"

namespace dilapidated_house {

/// The placements of those who come.
enum Visitor : s32 { GOLEM = 0, WOMAN = 1 };

/// A woman comes in, and the golem behind her. The battle begins with its end.
void playIntro();
/// It is beaten and gets up once more. Sets eventState 2 when the battle may end.
void playClosing();

} // namespace dilapidated_house
