// Hides the models that the game keeps beside the console's picture while a wider one is shown.
#pragma once

#include "vantic/libgpu.h"

/// 1 while the model being drawn may yet prove to be one of those.
extern u8 gModelCullRecords;

void cyModelCullBegin();
void cyModelCullEnd();

namespace modelcull {
void record(OT_TYPE* entry, const void* packet);
}

/// After each packet that was linked at the head of the entry.
inline void cyModelCullLinked(OT_TYPE* entry, const void* packet) {
    if (gModelCullRecords) [[unlikely]] {
        modelcull::record(entry, packet);
    }
}
