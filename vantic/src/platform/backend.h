// What the common code asks of the video back end.
#pragma once

#include "vantic/types.h"

/// Starts the back end once: a window with a GPU device, the same without ever showing it (VANTIC_HEADLESS
/// "gpu"), or no more than the software rasterizer (VANTIC_HEADLESS "1"). False when it can't be had.
[[nodiscard]] bool InitPlatform();
void QuitPlatform();
/// Ends the back end and takes its settings back; the next drawing operation starts it again.
void ResetPlatform();
void PlatformBackend_Present();
/// Without VSync a present doesn't wait, where the window system allows that.
void PlatformBackend_SetDriverVsync(bool on);
