// Stands in for modules that are not built yet: each function does the least its callers can live with. A
// module's own definition takes the place of the weak one here, whose lines can then go.
#include "port/hd/hd_internal.h"

#define STUB [[gnu::weak]]

// clang-format off

// High-definition backgrounds: only their switch is kept, and frames are drawn without them.
namespace {
s32 _gWidescreen;
}
STUB void cyBackgroundSetWidescreen(s32 on) { _gWidescreen = on; }
STUB s32 cyBackgroundGetWidescreen() { return _gWidescreen; }
STUB s32 cyBackgroundSetCoverage(s32, s32, s32) { return 0; }
STUB s32 cyBackgroundGetCoverage(s32, s32*, s32*) { return 0; }
STUB s32 cyBackgroundCopyDoorCoverage(s32, s32) { return 0; }
STUB s32 cyBackgroundKeepDoorCoverage(s32) { return 0; }
STUB void cyBackgroundRequestNativeFrame(s32) {}
STUB s32 cyBackgroundConsumeNativeFrame(s32) { return 0; }
STUB void cyBackgroundPresentMovie(s32, s32, s32, s32, s32) {}
STUB u32 cyForegroundBeginOt(void*, s32) { return 0; }
STUB void cyForegroundRegister(const void*, const void*, u32) {}
STUB void cyForegroundRegisterStrip(const void*, const void*, u32) {}
STUB s32 cyBackgroundQueueReflection(void*, s32, const POLY_FT4*) { return 0; }
STUB s32 cyBackgroundQueueSurfaceWater(void*, s32, s32, s32, s32, s32) { return 0; }
STUB void cyBackgroundQueueTunnelWater(void*, s32, s32, s32) {}
STUB void cyBackgroundQueueMovieTiles(void*, s32, s32, s32, s32, s32) {}

namespace host {
STUB bool displayIsPlain(const DISPENV&) { return false; }
STUB s32 beginWideRender(bool, const DISPENV&) { return PICTURE_HEIGHT; }
STUB void endWideRender(s32, const DISPENV&) {}
STUB void drawPicture(s32, u64) {}
STUB void drawTilesFrom(u64, u32) {}
STUB u32 cyForegroundSubmitOt(void* ot, const GpuState*, const ForegroundPack*, s32, bool) { return DrawOTag(ot), 0; }
STUB void cyForegroundStageBegin(StageObservation&, u8*) {}
STUB void cyForegroundStageObserve(const void*, u32, const u32*, u32, const GpuState&, void*) {}
STUB bool loadMovieMaterial(s32, s32, s32, s32) { return false; }
}
