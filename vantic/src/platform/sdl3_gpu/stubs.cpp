// Stands in for the parts of the video back end that are not built yet, as src/port/stubs.cpp does for the
// rest.
#include "state.h"

#define STUB [[gnu::weak]]

STUB bool BeginInBetweenPresent() {
    return false;
}
STUB void ResetInterpolation() {}
STUB SDL_GPUTexture* UpdateBackdropTexture(const u8*, s32*, s32*) {
    return nullptr;
}
STUB void ReleaseBackdrop() {}
