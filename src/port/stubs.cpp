// Stands in for modules that are not built yet: each function does the least its callers can live with. A
// module's own definition takes the place of the weak one here, whose lines can then go.
#include "port/hd/background.h"
#include "vantic/libgpu.h"

#define STUB [[gnu::weak]]

// clang-format off

// High-definition backgrounds: only their switch is kept, and frames are drawn without them.
namespace {
s32 _gWidescreen;
}
STUB s32 cyBackgroundConfigurePack(const char* path, u32) { return path != nullptr; }
STUB void cyBackgroundSetWidescreen(s32 on) { _gWidescreen = on; }
STUB s32 cyBackgroundGetWidescreen() { return _gWidescreen; }
STUB s32 cyBackgroundBeginFrame(s32) { return 0; }
STUB s32 cyBackgroundDraw(const u16*, s32, s32, s32) { return 0; }
STUB void cyBackgroundSubmitOt(void* ot, s32) { DrawOTag(ot); }
STUB void cyBackgroundSetLocation(s32, s32, s32, s32, s32, s32) {}
STUB void cyBackgroundSetCoverage(s32, s32, s32) {}
STUB s32 cyBackgroundGetCoverage(s32, s32*, s32*) { return 0; }
STUB void cyBackgroundCopyDoorCoverage(s32, s32) {}
STUB s32 cyBackgroundKeepDoorCoverage(s32) { return 0; }
STUB void cyBackgroundRequestNativeFrame(s32) {}
STUB s32 cyBackgroundConsumeNativeFrame(s32) { return 0; }
STUB void cyBackgroundPresentMovie(s32, s32, s32, s32, s32) {}
STUB s32 cyBackgroundGetFrameInfo(s32, CyBackgroundFrameInfo*) { return 0; }
STUB void cyBackgroundEndFrame(s32, s32, s32, s32, const CyBackgroundSimulationState*) {}
STUB void cyForegroundBeginOt(void*, s32) {}
STUB void cyForegroundRegister(const void*, const void*, u32) {}
