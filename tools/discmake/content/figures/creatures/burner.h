// The burner for movies.
#pragma once

#include "discmake/content/figures/kit/figure_kit.h"

/// In the middle of a step: how far its right foot is ahead of its body, up to 320.
Posture burnerInStep(float rightAhead);
