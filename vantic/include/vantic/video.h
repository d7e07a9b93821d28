// The video back end as the host and the engine see it: window, pacing, settings and captures.
// Setters give 0, or -1 for a value out of range.
#pragma once

#include "vantic/types.h"

/// Mode 0 shows the picture, handles events and waits for the next vertical blank. A mode below 0 only gives
/// the count of blanks, one above 0 the lines since the last.
s32 Vantic_VideoVSync(s32 mode);
/// The window keeps its picture for so many blanks, unless another call says otherwise; 0 shows the next one.
void Vantic_VideoHoldPicture(s32 blanks);

struct VanticVideoStats {
    double frameTimeUs;
    double drawTimeUs;
    double targetFrameTimeUs;
    u64 frames;
    s32 usesDriverVsync;
};
s32 Vantic_VideoStats(VanticVideoStats* stats);

/// 0 automatic, 1 driver VSync, 2 frame limiter, 3 neither: blanks then count presented frames.
s32 Vantic_VideoSetVsyncMode(s32 mode);
s32 Vantic_VideoGetVsyncMode();
s32 Vantic_VideoSetSpeed(s32 factor);
s32 Vantic_VideoGetSpeed();
void Vantic_PauseHostClock_SDL3(bool pause);

void Vantic_SetTitle(const char* title);
s32 Vantic_QuitRequested();
/// Asks for the program's end as the window's close button does.
void Vantic_RequestQuit();
bool Vantic_SetFullscreen_SDL3(bool on);

s32 Vantic_VideoSetInternalResolution(s32 factor);
u32 Vantic_VideoGetInternalResolution();
s32 Vantic_VideoSetAntialiasing(s32 on);
s32 Vantic_VideoGetAntialiasing();
s32 Vantic_VideoSetGeometryCorrection(s32 on);
s32 Vantic_VideoGetGeometryCorrection();
s32 Vantic_VideoSetEffectGeometryCorrection(s32 on);
s32 Vantic_VideoGetEffectGeometryCorrection();
s32 Vantic_VideoSetModelFiltering(s32 on);
s32 Vantic_VideoGetModelFiltering();
s32 Vantic_VideoSetDynamicLighting(s32 on);
s32 Vantic_VideoGetDynamicLighting();
s32 Vantic_VideoSetDitheringMode(s32 mode);
s32 Vantic_VideoGetDitheringMode();
s32 Vantic_VideoSetAspectMode(s32 mode);
s32 Vantic_VideoGetAspectMode();

s32 Vantic_VideoSetWidescreen(s32 on);
s32 Vantic_VideoGetWidescreen();
void Vantic_VideoSetWidescreenDisplayOnly(s32 on);
void Vantic_VideoSetWidescreenNativePolygons(s32 on);
void Vantic_VideoSetWidescreenCentred(s32 on);
void Vantic_VideoSetWidescreenField(s32 on);
void Vantic_VideoSetWidescreenPicture(s32 y, s32 left, s32 right);
void Vantic_VideoSetWidescreenPictureShifted(s32 y, s32 left, s32 right, float fieldX, float fieldY,
                                             s32 origin);

/// Window size in pixels: width in the low half, height in the high half; 0 without a window.
u64 Vantic_VideoGetDisplaySize();

// Pictures as 24-bit RGB, freed by the caller with free(); null when not available.
u8* Vantic_VideoAllocCapturedFrame(s32* width, s32* height);
u8* Vantic_VideoAllocRenderedFrame(s32* width, s32* height);
u8* Vantic_VideoAllocVramDump(s32* width, s32* height);
s32 Vantic_VideoCopyMenuFrame(s32 bufferLine, s32 restore);
