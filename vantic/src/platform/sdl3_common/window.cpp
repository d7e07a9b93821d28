// The game window's events, title and full screen, and the hooks through which the settings overlay takes
// part.
#include "hooks.h"
#include "platform/backend.h"
#include "platform/sdl3_gpu/gpu_state.h"
#include "vantic/audio.h"
#include "vantic/log.h"
#include "vantic/video.h"

#include <SDL3/SDL.h>
#include <cstdlib>
#include <utility>

// Flags shared between the event watch, which SDL may call on another thread, and the code that
// polls.
AppSignals gAppSignals;
// Each hook may be null, so it has to be tested before it is called.
OverlayHooks gOverlay;

namespace {

constexpr const char* LOG_SOURCE = "vantic\\src\\platform\\sdl3_common";

bool _gWatchInstalled;

void _quitVideoOnly() {
    QuitPlatform();
    std::exit(0);
}
VanticQuitHandler _gQuitHandler = _quitVideoOnly;

// Mobile systems send these to a watch, since the program may not get to poll its queue any more.
bool SDLCALL Sdl3Common_AppEventWatch(void*, SDL_Event* event) {
    switch (event->type) {
    case SDL_EVENT_TERMINATING:
        gAppSignals.quit_requested = true;
        Vantic_AudioPause();
        break;
    case SDL_EVENT_WILL_ENTER_BACKGROUND:
    case SDL_EVENT_DID_ENTER_BACKGROUND: {
        const bool wasInBackground = gAppSignals.in_background.exchange(true);
        // Only the first event of a trip to the background may record whether sound was playing.
        // When the second arrives, Vantic_AudioPause() has already been called, and that pause
        // would pass for the game's own wish.
        if (event->type == SDL_EVENT_WILL_ENTER_BACKGROUND || !wasInBackground) {
            gAppSignals.resume_audio_on_foreground = !Vantic_AudioIsPauseWanted();
        }
        Vantic_AudioPause();
        break;
    }
    case SDL_EVENT_DID_ENTER_FOREGROUND:
        gAppSignals.in_background = false;
        gAppSignals.timing_reset_requested = true;
        // Taking the flag and clearing it in one step resumes the sound once per trip, and a game
        // that had paused it itself stays silent.
        if (gAppSignals.resume_audio_on_foreground.exchange(false)) {
            Vantic_AudioUnpause();
        }
        break;
    default:
        break;
    }
    // SDL ignores what a watch returns; the event reaches the queue either way.
    return true;
}

void _readPixelSize() {
    if (gGpu.sdl3_window) {
        SDL_GetWindowSizeInPixels(gGpu.sdl3_window, &gGpu.wnd_size_in_pixels[0], &gGpu.wnd_size_in_pixels[1]);
    }
}

/// The player can also leave full screen by way of the window manager.
bool _isFullscreen() {
    return SDL_GetWindowFlags(gGpu.sdl3_window) & SDL_WINDOW_FULLSCREEN;
}

void _pressKey(const SDL_KeyboardEvent& key) {
    switch (key.scancode) {
    case SDL_SCANCODE_ESCAPE:
        // Only marks the wish: PollEvents() calls the handler once the queue is empty.
        gAppSignals.quit_requested = true;
        break;
    case SDL_SCANCODE_F6:
        gGpu.debug_show_vram = !gGpu.debug_show_vram;
        break;
    case SDL_SCANCODE_F4:
        // Holding the key down would otherwise switch back and forth with each repeat.
        if (!key.repeat) {
            SetFullScreen(!_isFullscreen());
        }
        break;
    default:
        break;
    }
}

void _takeEvent(const SDL_Event& event) {
    // A filter that returns true swallows the event whole, even SDL_EVENT_QUIT, so the overlay can
    // close itself first. The event callback below merely looks on.
    if (gOverlay.filter && gOverlay.filter(&event)) {
        return;
    }
    if (gOverlay.event) {
        gOverlay.event(&event);
    }
    switch (event.type) {
    case SDL_EVENT_QUIT:
        gAppSignals.quit_requested = true;
        break;
    case SDL_EVENT_WINDOW_RESIZED:
    case SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
        _readPixelSize();
        break;
    case SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
        // Asks for the same number of pixels at the new density.
        SetWindowPixelSize(gGpu.wnd_size_in_pixels[0], gGpu.wnd_size_in_pixels[1]);
        break;
    case SDL_EVENT_KEY_DOWN:
        _pressKey(event.key);
        break;
    case SDL_EVENT_GAMEPAD_ADDED:
        AddGamepad(event.gdevice.which);
        break;
    case SDL_EVENT_GAMEPAD_REMOVED:
        RemoveGamepad(event.gdevice.which);
        break;
    default:
        break;
    }
}

} // namespace

void PollEvents() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        _takeEvent(event);
    }
    // The flag is not cleared here, so a handler that returns is called again by the next
    // PollEvents().
    if (gAppSignals.quit_requested) {
        _gQuitHandler();
    }
}

void Vantic_SetQuitHandler(VanticQuitHandler handler) {
    _gQuitHandler = handler ? handler : _quitVideoOnly;
}

s32 Vantic_QuitRequested() {
    return gAppSignals.quit_requested;
}

// Goes by way of the queue so that the overlay's filter gets its say; the flag therefore changes
// only in PollEvents(), unless the event cannot be queued.
void Vantic_RequestQuit() {
    SDL_Event event = {};
    event.type = SDL_EVENT_QUIT;
    if (!SDL_PushEvent(&event)) {
        gAppSignals.quit_requested = true;
    }
}

void Sdl3Common_InstallAppEventWatch() {
    if (_gWatchInstalled) {
        return;
    }
    // After a failure this stays false, so a later call tries again.
    _gWatchInstalled = SDL_AddEventWatch(Sdl3Common_AppEventWatch, nullptr);
    if (!_gWatchInstalled) {
        LOG(VANTIC_WARN, "failed to install SDL lifecycle event watch: %s", SDL_GetError());
    }
}

void Sdl3Common_RemoveAppEventWatch() {
    if (std::exchange(_gWatchInstalled, false)) {
        SDL_RemoveEventWatch(Sdl3Common_AppEventWatch, nullptr);
    }
}

SDL_Window* Vantic_GetWindow_SDL3() {
    return gGpu.sdl3_window;
}

void Vantic_SetTitle(const char* title) {
    // Cuts a long title between characters, never inside one, and keeps it even while there is no
    // window.
    SDL_utf8strlcpy(gGpu.window_title, title, sizeof gGpu.window_title);
    if (gGpu.sdl3_window) {
        SDL_SetWindowTitle(gGpu.sdl3_window, gGpu.window_title);
    }
}

void SetWindowPixelSize(s32 width, s32 height) {
    if (!gGpu.sdl3_window) {
        return;
    }
    const float reported = SDL_GetWindowPixelDensity(gGpu.sdl3_window);
    // SDL reports 0 on failure, which must not become a divisor.
    const float density = reported > 0 ? reported : 1;
    // SDL takes window units, not pixels. Adding a half rounds to the nearest: 1000 pixels at a
    // density of 1.5 give 666.67, hence 667.
    SDL_SetWindowSize(gGpu.sdl3_window, static_cast<s32>(static_cast<float>(width) / density + 0.5f),
                      static_cast<s32>(static_cast<float>(height) / density + 0.5f));
}

void SetFullScreen(bool on) {
    SDL_Window* window = gGpu.sdl3_window;
    if (!window || _isFullscreen() == on) {
        return;
    }
    // A null mode selects the borderless desktop kind, and has to be set before full screen is
    // entered.
    if (on && !SDL_SetWindowFullscreenMode(window, nullptr)) {
        LOG(VANTIC_WARN, "failed to select desktop fullscreen: %s", SDL_GetError());
        return;
    }
    if (!SDL_SetWindowFullscreen(window, on) && on) {
        LOG(VANTIC_WARN, "failed to enter fullscreen: %s", SDL_GetError());
        return;
    }
    LOG(VANTIC_INFO, on ? "entered borderless desktop fullscreen" : "returned to windowed mode");
    // The window system may carry out the change later; without waiting, the size read next could
    // still be the old one.
    SDL_SyncWindow(window);
    _readPixelSize();
}

bool Vantic_SetFullscreen_SDL3(bool on) {
    if (!gGpu.sdl3_window) {
        // Having no window counts as windowed, so only a request for full screen fails.
        return !on;
    }
    SetFullScreen(on);
    // Judged by the window's real state, since SetFullScreen() reports nothing.
    return _isFullscreen() == on;
}

// Hands back the former hook, as the setters below do, so that a caller can restore it; null
// removes the hook.
VanticOverlayEventFilter Vantic_SetOverlayEventFilter_SDL3(VanticOverlayEventFilter filter) {
    return std::exchange(gOverlay.filter, filter);
}

VanticOverlayEvent Vantic_OverlayEvent_SDL3(VanticOverlayEvent callback) {
    return std::exchange(gOverlay.event, callback);
}

VanticOverlayFrame Vantic_OverlayFrameCB(VanticOverlayFrame callback) {
    return std::exchange(gOverlay.frame, callback);
}

VanticOverlayRender Vantic_OverlayRender_SDL3GPU(VanticOverlayRender callback) {
    return std::exchange(gOverlay.render, callback);
}

VanticOverlayDestroy Vantic_OverlayDestroyCB(VanticOverlayDestroy callback) {
    return std::exchange(gOverlay.destroy, callback);
}

VanticOverlayInit Vantic_OverlayInit_SDL3GPU(VanticOverlayInit callback) {
    // An overlay that registers after the platform has started is initialised at once, as window
    // and device already exist. The hook is stored in either case.
    if (callback && gGpu.is_platform_init_successful && gGpu.sdl3_window && gGpu.device) {
        callback(gGpu.sdl3_window, gGpu.device);
    }
    return std::exchange(gOverlay.init, callback);
}
