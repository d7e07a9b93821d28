// Models with a second layer that is textured from the picture behind them: glass, water, ghosts.
#pragma once

#include "vantic/types.h"

/// 0 shows the model alone, 255 the picture behind it.
void modelLightingSetLayerMaterials(s32 layerIntensity);
