// What the common code asks of the video back end.
#pragma once

#include "vantic/types.h"

/// Starts the back end once: a window with a GPU device, a hidden one (VANTIC_HEADLESS "gpu"), or the software
/// rasterizer (VANTIC_HEADLESS set to anything else). False when it can't be had.
[[nodiscard]] bool InitPlatform();
void QuitPlatform();
void ResetPlatform();
void PlatformBackend_Present();
void PlatformBackend_SetDriverVsync(bool on);
