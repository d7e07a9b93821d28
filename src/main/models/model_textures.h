// Where a model's textures lie in video memory, and palettes between two others.
#pragma once

#include "main/models/tmd.h"

/// For textures that were loaded elsewhere than the model was made for: in pages, and in rows of palettes.
void tmdSetTextureOffsets(TmdObject* model, s32 texturePageOffset, s32 clutRowOffset);
/// 16 colours; a weight of 4096 gives `first`. What blends in either also blends in the result.
void gpuBlendRgb555ClutRow(const u16* first, const u16* second, s32 firstWeight, u16* destination);
