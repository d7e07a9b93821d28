// What both gluttons do alike: rows for GluttonKind::states.
#pragma once

#include "shared/creatures/glutton/glutton.h"

namespace glutton {

using StateFunc = void(Enemy* enemy, Task* task, Work& glutton);

/// It draws her in, and swallows her if she comes too near. Then CHOOSES, or HOLDS_HER.
StateFunc breathe;
/// Wreckage flies out from under its right leg. Then CHOOSES.
StateFunc sling;
/// A hit hurts: its limb comes back, and the mouth stands open. Then CHOOSES.
StateFunc drawBack;
/// Its limb lashes down ahead of it, and pins her. Then CHOOSES. What it does with her then goes on in any
/// state: the frame sees to that.
StateFunc swipe;
/// She is in its mouth, and dies there.
StateFunc holdHer;
/// Two mad chasers, as far as the kind has room for them. Then BREATHES.
StateFunc call;
/// It digests those that it has eaten, and spits out what remains. Then CHOOSES.
StateFunc heal;
/// It only shows, until a message comes.
StateFunc stand;
/// Nobody sees it, until a message comes.
StateFunc hide;

/// Whoever it holds is free, unless she is dead.
void letHerGo(Work& glutton);

} // namespace glutton
