// Hides a model, and shows it again.
#pragma once

#include "main/models/tmd.h"

/// Its other flags stay.
inline void modelSetHidden(TmdObject& model, bool isHidden) {
    model.flags = static_cast<u16>(isHidden ? model.flags | TMD_HIDDEN : model.flags & ~TMD_HIDDEN);
}
