// What a shotgun fires: buckshot, burning firefly shells, or slugs.
#pragma once

#include "weapons/shared/firearm.h"

/// To be called before a shot: tells how far the loaded shell goes.
void prepareShell(GameActor& actor);
/// To be called in the frame after it, in place of resolveShot().
void resolveShell(Task* task);
