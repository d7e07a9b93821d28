// Shows the console's display area in the window, fitted between black bars, with the settings overlay on
// top.
#include "display_aspect.h"
#include "drawing.h"
#include "platform/sdl3_common/hooks.h"
#include "platform/sdl3_common/pacing.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/log.h"
#include "vantic/video.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <cstdlib>
#include <memory>
#include <utility>

namespace {

constexpr SDL_FColor BLACK = {0, 0, 0, 1};
constexpr u64 CLAIM_INTERVAL_NS = 1'000'000'000;

// The values index PRESENT_MODES, so both must keep the same order.
enum PresentMode : s32 { PRESENT_VSYNC, PRESENT_IMMEDIATE, PRESENT_MAILBOX };
constexpr SDL_GPUPresentMode PRESENT_MODES[] = {
    SDL_GPU_PRESENTMODE_VSYNC,
    SDL_GPU_PRESENTMODE_IMMEDIATE,
    SDL_GPU_PRESENTMODE_MAILBOX,
};

/// A driver that refused a present mode keeps VSync: the window would stay black for ever.
bool _gPresentModeRefused;
// The host time before which the window isn't claimed again; zero lets the first attempt through.
u64 _gNextClaim;
bool _gAcquireFailed; // told once, not with every frame

/// What goes into the window: a part of a texture, and the aspect ratio at which it is seen.
struct Picture {
    SDL_GPUBlitRegion region;
    float aspect;
    bool isDisplay; // the console's own display area, which widescreen may spread
};

/// Packed red, green and blue go up as a texture of their own.
bool _uploadRgb24(const u8* pixels, s32 width, s32 height) {
    // The texture is made once, as large as video memory, so a change of display size needs no new
    // one.
    if (!gGpu.rgb24_display) {
        gGpu.rgb24_display = CreateRgbaTexture(
            VRAM_WIDTH, VRAM_HEIGHT, SDL_GPU_TEXTUREUSAGE_SAMPLER | SDL_GPU_TEXTUREUSAGE_COLOR_TARGET);
    }
    SDL_GPUCommandBuffer* commands = AcquireCmd();
    if (!gGpu.rgb24_display || !commands) {
        return false;
    }
    const Upload upload = BeginUpload(static_cast<u32>(width * height) * 4, "PlatformBackend_Present");
    if (!upload.data) {
        return false;
    }
    u8* rgba = static_cast<u8*>(upload.data);
    // Three bytes become four with full alpha: 320 by 240 pixels are 230400 bytes in and 307200
    // out.
    for (s32 left = width * height; left > 0; left--, pixels += 3, rgba += 4) {
        rgba[0] = pixels[0];
        rgba[1] = pixels[1];
        rgba[2] = pixels[2];
        rgba[3] = 255;
    }
    UploadToTexture(upload, commands, gGpu.rgb24_display, 0, 0, width, height);
    return true;
}

/// The picture of the 24-bit display mode, or the high-definition one in its place.
bool _rgb24Picture(Picture* picture) {
    const auto [width, height] = gGpu.display_size;
    // The pixels are released with std::free on whichever path the function returns.
    const std::unique_ptr<u8, decltype(&std::free)> pixels(
        Sdl3Common_ReadRgb24(gGpu.display_area[0], gGpu.display_area[1], width, height), std::free);
    if (!pixels) {
        return false;
    }
    s32 backdropWidth, backdropHeight;
    // The replacement picture has a size of its own, and isDisplay is false so that _showPicture
    // doesn't spread it for widescreen.
    if (SDL_GPUTexture* backdrop = UpdateBackdropTexture(pixels.get(), &backdropWidth, &backdropHeight)) {
        *picture = {BlitRegion(backdrop, 0, 0, backdropWidth, backdropHeight),
                    gGpu.widescreen ? WIDE_ASPECT : DisplayAspect(), false};
        return true;
    }
    if (!_uploadRgb24(pixels.get(), width, height)) {
        return false;
    }
    *picture = {BlitRegion(gGpu.rgb24_display, 0, 0, width, height), DisplayAspect(), false};
    return true;
}

/// The display area in video memory, at the resolution it was drawn in.
Picture _vramPicture(SDL_GPUCommandBuffer* commands, bool inBetween) {
    // Display coordinates are in unscaled pixels, so the scale must belong to the texture chosen
    // on the next line.
    const s32 scale = gGpu.scaled_vram_render ? static_cast<s32>(gGpu.internal_res) : 1;
    SDL_GPUTexture* vram = gGpu.scaled_vram_render ? gGpu.scaled_vram_render : gGpu.vram_render;
    if (gGpu.debug_show_vram) {
        return {BlitRegion(vram, 0, 0, VRAM_WIDTH * scale, VRAM_HEIGHT * scale), 2, false};
    }
    // The corner is clamped first and the size then to what is left. With video memory 1024 wide,
    // a display 320 wide at column 900 is cut to 124, and one starting past the edge gets width 0,
    // which _showPicture turns into black.
    const s32 x = std::clamp(gGpu.display_area[0], 0, VRAM_WIDTH);
    const s32 y = std::clamp(inBetween ? gGpu.interp_next_y : gGpu.display_area[1], 0, VRAM_HEIGHT);
    const s32 width = std::clamp(gGpu.display_size[0], 0, VRAM_WIDTH - x);
    const s32 height = std::clamp(gGpu.display_size[1], 0, VRAM_HEIGHT - y);
    SDL_GPUBlitRegion region = BlitRegion(inBetween ? gGpu.interpolated_vram : vram, x * scale, y * scale,
                                          width * scale, height * scale);
    // Only these read between pixels, and then must not meet those beside the display area.
    if ((gGpu.antialiasing || gGpu.widescreen) && width > 0 && height > 0) {
        PrepareDisplayTexture(&region, commands, &region);
    }
    return {region, DisplayAspect(), true};
}

void _clearTarget(SDL_GPUCommandBuffer* commands, SDL_GPUTexture* target) {
    SDL_GPUColorTargetInfo info = {};
    info.texture = target;
    info.clear_color = BLACK;
    info.load_op = SDL_GPU_LOADOP_CLEAR;
    // The pass draws nothing; beginning it with the clear load operation is what fills the target.
    SDL_EndGPURenderPass(SDL_BeginGPURenderPass(commands, &info, 1, nullptr));
}

void _showPicture(SDL_GPUCommandBuffer* commands, const Picture& picture, const SDL_GPUBlitRegion& target,
                  s32 line) {
    SDL_GPUBlitInfo blit = {};
    blit.source = picture.region;
    blit.destination = target;
    blit.load_op = SDL_GPU_LOADOP_CLEAR;
    blit.clear_color = BLACK;
    blit.filter = SDL_GPU_FILTER_NEAREST;
    if (gGpu.widescreen && picture.isDisplay) {
        blit.filter = SDL_GPU_FILTER_LINEAR;
        FitWidescreenPicture(&blit, commands, picture.aspect, line);
    } else {
        SDL_FRect place;
        // The place is centred in the target, and the clear of the blit paints the bars around it.
        FitGameToWindow(&place, picture.aspect, static_cast<s32>(target.w), static_cast<s32>(target.h));
        blit.destination = BlitRegion(target.texture, static_cast<s32>(place.x), static_cast<s32>(place.y),
                                      static_cast<s32>(place.w), static_cast<s32>(place.h));
    }
    // With an empty side there is nothing to blit, but the target still has to be cleared, or it
    // would show undefined contents.
    if (blit.source.w && blit.source.h && blit.destination.w && blit.destination.h) {
        SDL_BlitGPUTexture(commands, &blit);
    } else {
        _clearTarget(commands, target.texture);
    }
}

/// The image to draw into; without a texture when there is none.
SDL_GPUBlitRegion _acquireTarget(SDL_GPUCommandBuffer* commands) {
    // Returns before frame_presented is set. A capture therefore leaves it false and is submitted
    // through _submitUnseen.
    if (gGpu.ws_capture_active) {
        return BlitRegion(gGpu.ws_capture, 0, 0, gGpu.ws_capture_width, gGpu.ws_capture_height);
    }
    SDL_GPUBlitRegion target = {};
    // Stores the new result and hands back the old one, so the warning comes with the first
    // failure of a run and again after a success in between.
    const bool hadFailed = std::exchange(
        _gAcquireFailed, !SDL_WaitAndAcquireGPUSwapchainTexture(commands, gGpu.sdl3_window, &target.texture,
                                                                &target.w, &target.h));
    if (_gAcquireFailed) {
        target.texture = nullptr;
    }
    if (_gAcquireFailed && !hadFailed) {
        LOG_AS("PlatformBackend_Present", VANTIC_WARN, "SDL_WaitAndAcquireGPUSwapchainTexture: %s",
               SDL_GetError());
    }
    // SDL may succeed without giving a texture, as for a minimized window, so the texture decides
    // whether the frame counts as presented.
    gGpu.frame_presented = target.texture != nullptr;
    return target;
}

void _drawOverlay(SDL_GPUCommandBuffer* commands, SDL_GPUTexture* target) {
    // Runs even without a target, so the overlay keeps going while nothing can be shown.
    if (gOverlay.frame) {
        gOverlay.frame();
    }
    if (gOverlay.render && target) {
        SDL_GPUColorTargetInfo info = {};
        info.texture = target;
        info.load_op = SDL_GPU_LOADOP_LOAD;
        SDL_GPURenderPass* pass = SDL_BeginGPURenderPass(commands, &info, 1, nullptr);
        gOverlay.render(commands, pass);
        SDL_EndGPURenderPass(pass);
    }
}

/// Takes the window back after a failure, now and then.
bool _swapchainIsReady() {
    // A working swapchain returns true here; a hidden renderer, or a time before the next attempt,
    // returns false.
    if (gGpu.swapchain_ok || gGpu.hidden_gpu_renderer || gHostClock.now() < _gNextClaim) {
        return gGpu.swapchain_ok;
    }
    if (!SDL_ClaimWindowForGPUDevice(gGpu.device, gGpu.sdl3_window)) {
        _gNextClaim = gHostClock.now() + CLAIM_INTERVAL_NS;
        LOG_AS("RefreshWindowSwapchain", VANTIC_ERROR, "could not recreate window swapchain: %s",
               SDL_GetError());
        return false;
    }
    gGpu.swapchain_ok = true;
    // SDL starts a newly claimed window with VSync, and the record must say so before the pacing
    // compares its wish with it.
    gGpu.swapchain_present_mode = PRESENT_VSYNC;
    ConfigureVSync(gPacing.target_frame_rate);
    // Read afresh because PlatformBackend_SetDriverVsync clears it when a mode is refused.
    return gGpu.swapchain_ok;
}

/// Frames that present nothing are held back by their fences, so that at most two are under way.
void _submitUnseen() {
    // The two slots are used by turns, so this one holds the fence of the last submission but one.
    // Waiting for it here leaves at most one older frame running. A null fence, from a first use
    // or a failed submission, is skipped.
    SDL_GPUFence*& fence = gGpu.frame_fences[gGpu.frame_fence_idx];
    if (fence) {
        SDL_WaitForGPUFences(gGpu.device, true, &fence, 1);
        SDL_ReleaseGPUFence(gGpu.device, fence);
    }
    fence = SDL_SubmitGPUCommandBufferAndAcquireFence(std::exchange(gGpu.pending_cmd, nullptr));
    gGpu.frame_fence_idx ^= 1;
}

/// Records everything that the window shows of this frame.
void _drawFrame() {
    const bool isCapture = gGpu.ws_capture_active;
    // The order matters: with present_skip set, no attempt is made to claim the window.
    const bool hasTarget = isCapture || (!gGpu.present_skip && _swapchainIsReady());
    // The call itself counts, as the second one after a picture is prepared is the one that
    // answers true. So it is made even without a target, but not for a capture, which would use up
    // the window's turn.
    const bool inBetween = !isCapture && BeginInBetweenPresent();

    // Reading video memory back ends the command buffer, so it comes first.
    Picture picture = {};
    // Should the 24-bit picture fail, this stays false and the display area is shown from video
    // memory instead.
    const bool isRgb24 =
        hasTarget && gGpu.disp_on && gGpu.display_rgb24 && !gGpu.debug_show_vram && _rgb24Picture(&picture);

    SDL_GPUCommandBuffer* commands = AcquireCmd();
    if (!commands) {
        return;
    }
    const SDL_GPUBlitRegion target = hasTarget ? _acquireTarget(commands) : SDL_GPUBlitRegion{};
    if (target.texture && gGpu.disp_on) {
        if (!isRgb24) {
            picture = _vramPicture(commands, inBetween);
        }
        // The line must be that of the picture shown, which for the one in between is
        // interp_next_y.
        _showPicture(commands, picture, target, inBetween ? gGpu.interp_next_y : gGpu.display_area[1]);
    } else if (target.texture) {
        _clearTarget(commands, target.texture);
    }
    if (!isCapture) {
        _drawOverlay(commands, target.texture);
    }
}

} // namespace

void PlatformBackend_Present() {
    gGpu.frame_presented = false;
    // A capture goes on in the background, where the window itself isn't drawn.
    const bool isSeen = !gAppSignals.in_background || gGpu.ws_capture_active;
    const bool draws = InitPlatform() && !gGpu.headless_renderer && isSeen;
    if (draws) {
        // What is queued belongs to the old resolution, so it is drawn before a pending change
        // takes effect.
        Draw_FlushBuffer();
        ApplyPendingInternalRes();
        _drawFrame();
    }
    // Set on each path, also when nothing was drawn.
    gGpu.finish_time = gHostClock.now();
    if (!draws || !gGpu.pending_cmd) {
        return;
    }
    // Submitting a buffer that holds a swapchain texture also presents it. The others have no such
    // brake and need the fences.
    if (gGpu.frame_presented) {
        SDL_SubmitGPUCommandBuffer(std::exchange(gGpu.pending_cmd, nullptr));
    } else {
        _submitUnseen();
    }
}

void PlatformBackend_SetDriverVsync(bool on) {
    // After one refusal this returns at once, so the window keeps the VSync it got when claimed
    // again.
    if (!gGpu.device || !gGpu.swapchain_ok || _gPresentModeRefused) {
        return;
    }
    s32 wanted = PRESENT_VSYNC;
    if (!on) {
        // Immediate is tried before mailbox; where the window supports neither, VSync stays.
        for (const s32 mode : {PRESENT_IMMEDIATE, PRESENT_MAILBOX}) {
            if (SDL_WindowSupportsGPUPresentMode(gGpu.device, gGpu.sdl3_window, PRESENT_MODES[mode])) {
                wanted = mode;
                break;
            }
        }
    }
    if (wanted == gGpu.swapchain_present_mode) {
        return;
    }
    if (SDL_SetGPUSwapchainParameters(gGpu.device, gGpu.sdl3_window, SDL_GPU_SWAPCHAINCOMPOSITION_SDR,
                                      PRESENT_MODES[wanted])) {
        gGpu.swapchain_present_mode = wanted;
        return;
    }
    LOG(VANTIC_ERROR, "could not set swapchain present mode: %s", SDL_GetError());
    // Gives the window up so that _swapchainIsReady can claim it again at a later present. The
    // flag below keeps the same request from failing over and over.
    SDL_ReleaseWindowFromGPUDevice(gGpu.device, gGpu.sdl3_window);
    gGpu.swapchain_ok = false;
    _gPresentModeRefused = true;
}

// Drawing, copies and presentation share one pending buffer, made on first need. Submitting it
// clears pending_cmd, so a pointer fetched earlier must not be used after that. The result is null
// when SDL gives none.
SDL_GPUCommandBuffer* AcquireCmd() {
    if (!gGpu.pending_cmd) {
        gGpu.pending_cmd = SDL_AcquireGPUCommandBuffer(gGpu.device);
        gGpu.command_descriptors = 0;
        if (!gGpu.pending_cmd) {
            LOG(VANTIC_ERROR, "SDL_AcquireGPUCommandBuffer: %s", SDL_GetError());
        }
    }
    return gGpu.pending_cmd;
}

bool SubmitCmdAndWait() {
    if (!gGpu.pending_cmd) {
        // Having nothing to submit counts as success.
        return true;
    }
    SDL_GPUFence* fence = SDL_SubmitGPUCommandBufferAndAcquireFence(std::exchange(gGpu.pending_cmd, nullptr));
    if (!fence) {
        return false;
    }
    const bool done = SDL_WaitForGPUFences(gGpu.device, true, &fence, 1);
    SDL_ReleaseGPUFence(gGpu.device, fence);
    return done;
}

void FitGameToWindow(SDL_FRect* out, float aspect, s32 windowWidth, s32 windowHeight) {
    s32 width = windowWidth, height = windowHeight;
    // Skips empty sizes, which would divide by zero. For an aspect of 4/3, a window of 1920 by
    // 1080 is too wide and gets 1440 by 1080 at x = 240; one of 600 by 800 is too tall and gets
    // 600 by 450 at y = 175.
    if (width >= 1 && height >= 1) {
        const auto wide = static_cast<float>(width), high = static_cast<float>(height);
        if (wide / high > aspect) {
            width = static_cast<s32>(high * aspect + 0.5f);
        } else {
            height = static_cast<s32>(wide / aspect + 0.5f);
        }
    }
    *out = {static_cast<float>((windowWidth - width) / 2), static_cast<float>((windowHeight - height) / 2),
            static_cast<float>(width), static_cast<float>(height)};
}

void PrepareDisplayTexture(SDL_GPUBlitRegion* out, SDL_GPUCommandBuffer* commands,
                           const SDL_GPUBlitRegion* in) {
    // Copied first because the caller may pass the same region as in and out.
    const SDL_GPUBlitRegion display = *in;
    *out = display;
    // If the texture can't be made, out still names the original region and the picture is shown
    // from there.
    if (!EnsureTexture(gGpu.presentation_display, gGpu.presentation_width, gGpu.presentation_height,
                       display.w, display.h, SDL_GPU_TEXTUREUSAGE_SAMPLER)) {
        return;
    }
    SDL_GPUCopyPass* pass = SDL_BeginGPUCopyPass(commands);
    CopyPixels(pass, display.texture, static_cast<s32>(display.x), static_cast<s32>(display.y),
               gGpu.presentation_display, 0, 0, gGpu.presentation_width, gGpu.presentation_height);
    SDL_EndGPUCopyPass(pass);
    *out = BlitRegion(gGpu.presentation_display, 0, 0, gGpu.presentation_width, gGpu.presentation_height);

    if (gGpu.antialiasing &&
        EnsureTexture(gGpu.antialias_display, gGpu.antialias_width, gGpu.antialias_height, display.w / 2,
                      display.h / 2, SDL_GPU_TEXTUREUSAGE_SAMPLER | SDL_GPU_TEXTUREUSAGE_COLOR_TARGET)) {
        // At exactly half the size, linear filtering takes the mean of four pixels: 640 by 480
        // becomes 320 by 240. If the smaller texture fails, out keeps the full-size copy.
        SDL_GPUBlitInfo halve = {};
        halve.source = *out;
        halve.destination =
            BlitRegion(gGpu.antialias_display, 0, 0, gGpu.antialias_width, gGpu.antialias_height);
        halve.filter = SDL_GPU_FILTER_LINEAR;
        SDL_BlitGPUTexture(commands, &halve);
        *out = halve.destination;
    }
}

void ApplyDisplayPendingChanges() {
    if (!InitPlatform() || !gGpu.sdl3_window) {
        return;
    }
    ApplyPendingInternalRes();
    const bool sizeChanged = !std::equal(gGpu.display_size, gGpu.display_size + 2, gGpu.cur_display_size);
    // A window not yet visible is sized and shown. With the hidden renderer it is merely resized,
    // and that when the display size changed. If showing fails, is_window_visible stays false and
    // the next call tries again.
    if (!gGpu.is_window_visible && (sizeChanged || !gGpu.hidden_gpu_renderer)) {
        SetWindowPixelSize(WINDOW_WIDTH, WINDOW_HEIGHT);
        if (!gGpu.hidden_gpu_renderer) {
            gGpu.is_window_visible = SDL_ShowWindow(gGpu.sdl3_window);
        }
    }
    std::copy_n(gGpu.display_size, 2, gGpu.cur_display_size);
}

u64 Vantic_VideoGetDisplaySize() {
    s32 width, height;
    if (!gGpu.sdl3_window || !SDL_GetWindowSizeInPixels(gGpu.sdl3_window, &width, &height)) {
        return 0;
    }
    // Height goes in the upper 32 bits, width in the lower: 1920 by 1080 is 1080 * 2^32 + 1920.
    // Zero means that there is no window or its size is unknown.
    return static_cast<u64>(height) << 32 | static_cast<u32>(width);
}
