// Stands in for the parts of the video back end that are not built yet, as src/port/stubs.cpp does for the
// rest.
#include "platform/sdl3_common/hooks.h"
#include "state.h"

#define STUB [[gnu::weak]]

STUB u8* Sdl3Common_ReadRgb24(s32, s32, s32, s32) {
    return nullptr;
}

STUB void ApplyPendingInternalRes() {}
STUB void ReleaseTransientDisplayTextures() {}
STUB void FitWidescreenPicture(SDL_GPUBlitInfo* blit, SDL_GPUCommandBuffer*, float aspect, s32) {
    SDL_FRect picture;
    FitGameToWindow(&picture, aspect, static_cast<s32>(blit->destination.w),
                    static_cast<s32>(blit->destination.h));
    blit->destination.x = static_cast<u32>(picture.x);
    blit->destination.y = static_cast<u32>(picture.y);
    blit->destination.w = static_cast<u32>(picture.w);
    blit->destination.h = static_cast<u32>(picture.h);
}

STUB bool BeginInBetweenPresent() {
    return false;
}
STUB void ResetInterpolation() {}
STUB SDL_GPUTexture* UpdateBackdropTexture(const u8*, s32*, s32*) {
    return nullptr;
}
STUB void ReleaseBackdrop() {}
