// The modules' data as it was at start. A soft reset copies it back.
#pragma once

#include "vantic/types.h"

#include <cstddef>

void cyOverlayDataSnapshot();
void cyOverlayDataRestore();
/// Takes the live bytes of this range into the saved copy, for data that is filled after the snapshot.
void cyOverlayDataRefresh(const void* address, size_t length);
bool cyOverlayDataContains(const void* address);

/// The arena that holds the arrays of models and clips. Its bounds are known at run time.
extern u8* cyOverlayBssBegin;
extern u8* cyOverlayBssEnd;
