// The player's video settings. Those that need other textures are asked for first and then applied together,
// where no picture is half drawn.
#include "atlas.h"
#include "drawing.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/libgpu/queue.h"
#include "vantic/log.h"
#include "vantic/pgxp.h"
#include "vantic/video.h"

#include <utility>

namespace {

// The highest factor that a caller may ask for. Antialiasing doubles it on top, so internal_res
// can reach 16, and 1024 * 8 * 2 = 16384 is just as wide as a texture may be here. Raising this
// breaks the assertion below.
constexpr s32 HIGHEST_RESOLUTION = 8;
constexpr s32 WIDEST_TEXTURE = 16384;
static_assert(VRAM_WIDTH * HIGHEST_RESOLUTION * 2 <= WIDEST_TEXTURE, "antialiasing doubles the resolution");

/// These draw the picture anew from finer data, so they need a copy of video memory apart from the console's.
bool _wantsRefinement() {
    return gGpu.set_geometry_correction || gGpu.set_effect_geometry_correction || gGpu.set_model_filtering;
}

// The resolution is left out, because the caller compares the combined factor. Going from 2x with
// antialiasing to 4x without leaves that factor at 4, and only this check notices that something
// changed.
bool _isApplied() {
    return gGpu.antialiasing == gGpu.set_antialiasing &&
           gGpu.geometry_correction == gGpu.set_geometry_correction &&
           gGpu.effect_geometry_correction == gGpu.set_effect_geometry_correction &&
           gGpu.model_filtering == gGpu.set_model_filtering;
}

// Drops the enlarged pair together with the pictures made from it. The null left in
// scaled_vram_render is how the rest of the code knows that there is no enlarged copy.
void _releaseScaledVram() {
    ReleaseTexture(gGpu.menu_snapshot);
    ReleaseKeptPictures();
    ReleaseTransientDisplayTextures();
    ReleaseTexture(gGpu.scaled_vram_render);
    ReleaseTexture(gGpu.scaled_blend_sample);
}

/// The display buffers of widescreen. Only the enlarged video memory has them as wide as they are shown.
class WideFrames {
public:
    // Has to run while the old enlarged texture and the old internal_res are still in place.
    // mScale keeps that old factor, since restore() runs after internal_res has changed.
    WideFrames() : mScale(static_cast<s32>(gGpu.internal_res)) {
        for (Frame& frame : mFrames) {
            if (gGpu.widescreen && gGpu.ws_display_only && gGpu.scaled_vram_render) {
                frame.texture = CreateFrameTexture();
                // If the texture or the copy fails, isKept stays false and restore() passes over
                // this frame. The destructor still releases the texture.
                frame.isKept = frame.texture && CopyScaledFrame(frame.line, frame.texture, false);
            }
        }
    }
    ~WideFrames() {
        for (Frame& frame : mFrames) {
            ReleaseTexture(frame.texture);
        }
    }
    WideFrames(const WideFrames&) = delete;
    WideFrames& operator=(const WideFrames&) = delete;

    /// Copies them back, into another enlargement of video memory.
    void restore() const {
        const s32 scale = static_cast<s32>(gGpu.internal_res);
        for (const Frame& frame : mFrames) {
            // Without a command buffer the frame is skipped, and the picture enlarged from native
            // video memory stays in its place.
            SDL_GPUCommandBuffer* const commands = frame.isKept ? ReserveDrawDescriptors(1) : nullptr;
            if (commands) {
                SDL_GPUBlitInfo blit = {};
                // The source is measured in the old scale and the destination in the new one.
                // Going from 2x to 4x, the second frame is read at FRAME_WIDTH * 2 and written
                // from row SECOND_FRAME_Y * 4.
                blit.source = BlitRegion(frame.texture, 0, 0, FRAME_WIDTH * mScale, FRAME_HEIGHT * mScale);
                blit.destination = BlitRegion(gGpu.scaled_vram_render, 0, frame.line * scale,
                                              FRAME_WIDTH * scale, FRAME_HEIGHT * scale);
                // The target holds the whole of video memory, so what lies outside the frame has
                // to be kept.
                blit.load_op = SDL_GPU_LOADOP_LOAD;
                blit.filter = SDL_GPU_FILTER_NEAREST;
                SDL_BlitGPUTexture(commands, &blit);
            }
        }
    }

private:
    struct Frame {
        s32 line;
        SDL_GPUTexture* texture;
        bool isKept;
    };
    Frame mFrames[2] = {{0, nullptr, false}, {SECOND_FRAME_Y, nullptr, false}};
    s32 mScale;
};

/// Makes the enlarged video memory and fills it with what the native one shows.
bool _enlargeVram(u32 factor) {
    const WideFrames frames; // the game may stand still behind the settings
    // On failure the previous textures and internal_res are untouched, which _fallBack relies on.
    if (!CreateScaledVramTarget(factor)) {
        return false;
    }
    // Set before the sync and the restore, as both multiply their coordinates by it.
    gGpu.internal_res = factor;
    SyncNativeVramToScaled(0, 0, VRAM_WIDTH, VRAM_HEIGHT);
    // Committed at once, so that the wide frames go on top of the native picture. Left pending,
    // the sync would later paint over them.
    CommitScaledSync();
    frames.restore();
    return true;
}

/// Takes the requests back as far as they can't be met, so that the settings show what is in use.
void _fallBack(u32 refused) {
    // The old pair survived, so the settings return to it: an internal_res of 2 with antialiasing
    // reads as 2 >> 1 = 1. The requests for refinement stay, as an enlarged copy of any factor
    // serves them.
    if (gGpu.scaled_vram_render) {
        gGpu.set_internal_res = gGpu.internal_res >> gGpu.antialiasing;
        gGpu.set_antialiasing = gGpu.antialiasing;
        return;
    }
    gGpu.internal_res = gGpu.set_internal_res = 1;
    gGpu.set_antialiasing = false;
    // With no enlarged copy left, one of native size can still serve the refinements. It isn't
    // tried if factor 1 is what was just refused. If it fails too, the refinements are switched
    // off.
    if (refused == 1 || !_wantsRefinement() || !_enlargeVram(1)) {
        gGpu.set_geometry_correction = gGpu.set_effect_geometry_correction = gGpu.set_model_filtering = false;
    }
}

// Takes one of the set_ fields. The result is 0 even when the device refuses and _fallBack takes
// the request back, so a caller who wants to know has to ask the getter.
s32 _request(bool& setting, s32 on) {
    setting = on != 0;
    ApplyPendingInternalRes();
    return 0;
}

} // namespace

// Reads the settings in use, not the requested ones, so it has to be called after these have been
// copied over.
void ApplyPreciseVertices() {
    Vantic_PgxpSetActive(interpolation_enabled || gGpu.model_filtering || gGpu.geometry_correction ||
                         gGpu.effect_geometry_correction);
    Vantic_PgxpSetCulling(gGpu.geometry_correction);
    Vantic_PgxpSetEffectEnabled(gGpu.effect_geometry_correction);
}

void ApplyPendingInternalRes() {
    // Until there is a window, requests just wait in the set_ fields and a later call applies
    // them.
    if (!gGpu.is_platform_init_successful || !gGpu.sdl3_window) {
        return;
    }
    // A resolution of 2 with antialiasing gives 2 << 1 = 4. With factor 1 an enlarged copy is
    // still needed if a refinement is wanted.
    const u32 factor = gGpu.set_internal_res << gGpu.set_antialiasing;
    const bool needsScaled = factor > 1 || _wantsRefinement();
    const bool hasScaled = gGpu.scaled_vram_render != nullptr;
    if (factor == gGpu.internal_res && needsScaled == hasScaled && _isApplied()) {
        return;
    }
    // What is queued so far was meant for the old settings and textures, so it is drawn before
    // they change.
    Draw_FlushBuffer();
    ResetInterpolation();
    if (!needsScaled) {
        if (hasScaled) {
            _releaseScaledVram();
        }
        gGpu.internal_res = 1;
    } else if ((factor != gGpu.internal_res || !hasScaled) && !_enlargeVram(factor)) {
        _fallBack(factor);
    }

    if (!gGpu.set_antialiasing) {
        ReleaseTexture(gGpu.antialias_display);
    }
    // Copied after _fallBack, which may have changed the requests. From here on both sets agree,
    // so the next call returns early.
    gGpu.antialiasing = gGpu.set_antialiasing;
    gGpu.geometry_correction = gGpu.set_geometry_correction;
    gGpu.effect_geometry_correction = gGpu.set_effect_geometry_correction;
    gGpu.model_filtering = gGpu.set_model_filtering;
    ApplyPreciseVertices();
    LOG(VANTIC_INFO, "internal resolution set to %dx (%dx%d), geometry_correction=%d", gGpu.internal_res,
        VRAM_WIDTH * gGpu.internal_res, VRAM_HEIGHT * gGpu.internal_res, gGpu.geometry_correction);
}

// Both new textures are made before the old pair is let go, so a failure leaves the old one in
// use. The caller sets internal_res and fills the new texture, which starts without a picture.
bool CreateScaledVramTarget(u32 factor) {
    ReleaseTexture(gGpu.menu_snapshot);
    ReleaseKeptPictures();
    ReleaseTransientDisplayTextures();
    // Only an idle device gives back the memory of released textures.
    if (!SubmitCmdAndWait() || !SDL_WaitForGPUIdle(gGpu.device)) {
        return false;
    }
    const u32 width = VRAM_WIDTH * factor, height = VRAM_HEIGHT * factor;
    SDL_GPUTexture* render =
        CreateRgbaTexture(width, height, SDL_GPU_TEXTUREUSAGE_SAMPLER | SDL_GPU_TEXTUREUSAGE_COLOR_TARGET);
    SDL_GPUTexture* beneath = CreateRgbaTexture(width, height, SDL_GPU_TEXTUREUSAGE_SAMPLER);
    const bool isComplete = render && beneath;
    if (isComplete) {
        std::swap(gGpu.scaled_vram_render, render);
        std::swap(gGpu.scaled_blend_sample, beneath);
    } else {
        LOG(VANTIC_ERROR, "scaled VRAM texture creation failed (%dx): %s", factor, SDL_GetError());
    }
    ReleaseTexture(render); // the previous pair, or half of a new one
    ReleaseTexture(beneath);
    SDL_WaitForGPUIdle(gGpu.device);
    return isComplete;
}

// The sizes go to zero with the textures. An interpolated_scale of 0 can't equal internal_res,
// which is at least 1, so _eachScaled won't take a stale texture for a current one.
void ReleaseTransientDisplayTextures() {
    ReleaseTexture(gGpu.interpolated_vram);
    ReleaseTexture(gGpu.presentation_display);
    ReleaseTexture(gGpu.antialias_display);
    ReleaseTexture(gGpu.prescale_display);
    gGpu.interpolated_scale = 0;
    gGpu.presentation_width = gGpu.presentation_height = 0;
    gGpu.antialias_width = gGpu.antialias_height = 0;
    gGpu.prescale_width = gGpu.prescale_height = 0;
}

// Out of range gives -1 and leaves the request alone. The check for less than 1 also keeps
// negative numbers from turning into huge unsigned ones. As in _request, 0 doesn't mean that the
// device agreed.
s32 Vantic_VideoSetInternalResolution(s32 factor) {
    if (factor < 1) {
        return -1;
    }
    if (factor > HIGHEST_RESOLUTION) {
        LOG(VANTIC_WARN, "internal resolution %dx exceeds maximum value of %dx", factor, HIGHEST_RESOLUTION);
        return -1;
    }
    gGpu.set_internal_res = static_cast<u32>(factor);
    ApplyPendingInternalRes();
    return 0;
}

// Takes antialiasing out again: an internal_res of 4 with antialiasing is reported as 2. Before
// there is a device, it reports what was asked for.
u32 Vantic_VideoGetInternalResolution() {
    const bool isApplied = gGpu.is_platform_init_successful && gGpu.device;
    return isApplied ? gGpu.internal_res >> gGpu.antialiasing : gGpu.set_internal_res;
}

s32 Vantic_VideoSetAntialiasing(s32 on) {
    return _request(gGpu.set_antialiasing, on);
}

s32 Vantic_VideoGetAntialiasing() {
    return gGpu.set_antialiasing;
}

s32 Vantic_VideoSetGeometryCorrection(s32 on) {
    return _request(gGpu.set_geometry_correction, on);
}

s32 Vantic_VideoGetGeometryCorrection() {
    return gGpu.set_geometry_correction;
}

s32 Vantic_VideoSetEffectGeometryCorrection(s32 on) {
    return _request(gGpu.set_effect_geometry_correction, on);
}

s32 Vantic_VideoGetEffectGeometryCorrection() {
    return gGpu.set_effect_geometry_correction;
}

s32 Vantic_VideoSetModelFiltering(s32 on) {
    return _request(gGpu.set_model_filtering, on);
}

s32 Vantic_VideoGetModelFiltering() {
    return gGpu.set_model_filtering;
}

s32 Vantic_VideoSetDynamicLighting(s32 on) {
    // This needs no other textures, so it is set directly without ApplyPendingInternalRes.
    gGpu.dynamic_lighting = on != 0;
    return 0;
}

s32 Vantic_VideoGetDynamicLighting() {
    return gGpu.dynamic_lighting;
}

s32 Vantic_VideoSetDitheringMode(s32 mode) {
    if (mode != 0 && mode != 1) {
        return -1;
    }
    if (mode != gGpu.dither_mode) {
        // Polygons already queued are drawn in the mode they were queued under.
        Draw_FlushBuffer();
        gGpu.dither_mode = mode;
    }
    return 0;
}

s32 Vantic_VideoGetDitheringMode() {
    return gGpu.dither_mode;
}

s32 Vantic_VideoSetAspectMode(s32 mode) {
    if (mode != 0 && mode != 1) {
        return -1;
    }
    gGpu.aspect_mode = mode;
    return 0;
}

s32 Vantic_VideoGetAspectMode() {
    return gGpu.aspect_mode;
}
