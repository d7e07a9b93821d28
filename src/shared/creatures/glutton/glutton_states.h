// What both gluttons do alike: rows for GluttonKind::states.
#pragma once

#include "shared/creatures/glutton/glutton.h"

namespace glutton {

/// It draws her in, and swallows her if she comes too near. Then CHOOSES, or HOLDS_HER.
Step breathe;
/// Wreckage flies out from under its right leg. Then CHOOSES.
Step sling;
/// A hit hurts: its limb comes back, and the mouth stands open. Then CHOOSES.
Step drawBack;
/// Its limb lashes down ahead of it, and pins her. Then CHOOSES. What it does with her then goes on in any
/// state: the frame sees to that.
Step swipe;
/// She is in its mouth, and dies there.
Step holdHer;
/// Two mad chasers, as far as the kind has room for them. Then BREATHES.
Step call;
/// It digests those that it has eaten, and spits out what remains. Then CHOOSES.
Step heal;
/// It only shows, until a message comes.
Step stand;
/// Nobody sees it, until a message comes.
Step hide;

/// Whoever it holds is free, unless she is dead.
void letHerGo(Work& glutton);

} // namespace glutton
