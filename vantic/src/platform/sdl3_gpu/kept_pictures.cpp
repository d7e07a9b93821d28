// Copies of display buffers at the raised resolution: what is drawn there in every frame is drawn once.
#include "vantic/kept_pictures.h"

#include "atlas.h"
#include "drawing.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/libgpu/queue.h"

#include <algorithm>
#include <iterator>

namespace {

/// The pictures between two frames need the tiles themselves.
bool _canKeep(s32 line) {
    return !interpolation_enabled && gGpu.device && gGpu.scaled_vram_render &&
           (line == 0 || line == SECOND_FRAME_Y);
}

} // namespace

// The size follows internal_res at the time of the call, so a texture fits only while that
// resolution lasts.
SDL_GPUTexture* CreateFrameTexture() {
    return CreateRgbaTexture(FRAME_WIDTH * gGpu.internal_res, FRAME_HEIGHT * gGpu.internal_res,
                             SDL_GPU_TEXTUREUSAGE_SAMPLER);
}

// Records the copy in the pending command buffer; true means recorded, not yet carried out.
bool CopyScaledFrame(s32 line, SDL_GPUTexture* picture, bool restore) {
    SDL_GPUCommandBuffer* const commands = AcquireCmd();
    if (!commands) {
        return false;
    }
    const s32 scale = static_cast<s32>(gGpu.internal_res);
    const s32 width = FRAME_WIDTH * scale, height = FRAME_HEIGHT * scale;
    SDL_GPUCopyPass* const copy = SDL_BeginGPUCopyPass(commands);
    if (restore) {
        CopyPixels(copy, picture, 0, 0, gGpu.scaled_vram_render, 0, line * scale, width, height);
    } else {
        CopyPixels(copy, gGpu.scaled_vram_render, 0, line * scale, picture, 0, 0, width, height);
    }
    SDL_EndGPUCopyPass(copy);
    return true;
}

void Vantic_GpuKeepPicture(u64 key, s32 line) {
    if (!_canKeep(line)) {
        return;
    }
    // Queued drawing has to reach the scaled texture first, or the copy would miss it.
    Draw_FlushBuffer();
    // Takes the entry with the lowest lastUse, so one marked 0 goes before the picture unused for
    // longest.
    KeptPicture& picture = *std::ranges::min_element(gGpu.kept_pictures, {}, &KeptPicture::lastUse);
    if (!picture.texture) {
        picture.texture = CreateFrameTexture();
    }
    if (!picture.texture || !CopyScaledFrame(line, picture.texture, false)) {
        // Zero hides the entry from Vantic_GpuRestorePicture and puts it first in line for reuse;
        // its texture, if any, stays.
        picture.lastUse = 0;
        return;
    }
    picture = {picture.texture, key, IsSqueezed(), SqueezeCentre(), ++gGpu.kept_picture_uses};
}

s32 Vantic_GpuRestorePicture(u64 key, s32 line) {
    if (!_canKeep(line)) {
        return 0;
    }
    // The squeeze is part of the match, because the kept pixels were drawn with it.
    const auto picture = std::ranges::find_if(gGpu.kept_pictures, [key](const KeptPicture& each) {
        return each.lastUse > 0 && each.key == key && each.isSqueezed == IsSqueezed() &&
               each.centre == SqueezeCentre();
    });
    if (picture == std::end(gGpu.kept_pictures)) {
        return 0;
    }
    DropScaledSync({0, line, FRAME_WIDTH, FRAME_HEIGHT});
    // Drawing queued earlier must land before the copy, or it would come out on top of the
    // restored picture.
    Draw_FlushBuffer();
    picture->lastUse = ++gGpu.kept_picture_uses;
    return CopyScaledFrame(line, picture->texture, true);
}

void ReleaseKeptPictures() {
    for (KeptPicture& picture : gGpu.kept_pictures) {
        ReleaseTexture(picture.texture);
        // Forgets the released texture, so that the next keep creates one anew.
        picture = {};
    }
}
