// What a shotgun fires: buckshot, burning firefly shells, or slugs.
#pragma once

#include "weapons/shared/firearm.h"

/// Before a shot: how far the loaded shell goes.
void prepareShell(GameActor& actor);
/// In the frame after it, in place of resolveShot().
void resolveShell(Task* task);
