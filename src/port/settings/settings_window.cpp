// The settings overlay's life: it opens, stops the game, runs its own loop, saves and lets the game go on.
#include "port/settings/settings_window.h"

#include "port/hd/download.h"
#include "port/settings/overlay_gpu.h"
#include "port/settings/overlay_paint.h"
#include "port/settings/overlay_picture.h"
#include "port/settings/overlay_state.h"
#include "port/start/host_state.h"
#include "vantic/audio.h"
#include "vantic/video.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <cstdlib>
#include <memory>
#include <utility>

namespace host {

SDL_Window* uiWindow;

namespace {

VanticOverlayEventFilter _gEarlierFilter;

/// The window that shows the settings where the game has none.
class SeparateWindow {
public:
    SeparateWindow() {
        if (SDL_CreateWindowAndRenderer("Cindral Yrel II - Settings", 900, 720,
                                        SDL_WINDOW_RESIZABLE | SDL_WINDOW_HIGH_PIXEL_DENSITY, &mWindow,
                                        &mRenderer)) {
            uiWindow = mWindow;
        }
    }
    ~SeparateWindow() {
        SDL_DestroyRenderer(mRenderer);
        SDL_DestroyWindow(mWindow);
        uiWindow = nullptr;
    }
    SeparateWindow(const SeparateWindow&) = delete;
    SeparateWindow& operator=(const SeparateWindow&) = delete;

    bool isOpen() const { return mRenderer != nullptr; }

    /// Shows the built picture. False when there is no memory for it.
    [[nodiscard]] bool show() const {
        const OverlaySurface& surface = s_overlaySurface;
        SDL_Texture* texture = SDL_CreateTexture(mRenderer, SDL_PIXELFORMAT_RGBA32,
                                                 SDL_TEXTUREACCESS_STREAMING, surface.width, surface.height);
        if (!texture) {
            return false;
        }
        const SDL_FRect canvas = {
            static_cast<float>(s_overlayLayout.left), static_cast<float>(s_overlayLayout.top),
            static_cast<float>(s_overlayLayout.width), static_cast<float>(s_overlayLayout.height)};
        SDL_UpdateTexture(texture, nullptr, surface.pixels.get(), surface.width * 4);
        SDL_SetRenderDrawColor(mRenderer, 13, 17, 23, 255);
        SDL_RenderClear(mRenderer);
        SDL_RenderTexture(mRenderer, texture, nullptr, &canvas);
        SDL_RenderPresent(mRenderer);
        SDL_DestroyTexture(texture);
        return true;
    }

private:
    SDL_Window* mWindow = nullptr;
    SDL_Renderer* mRenderer = nullptr;
};

/// Draws the overlay into `uiWindow`'s size.
bool _buildPicture() {
    s32 width = 0, height = 0;
    keepRowVisible();
    return uiWindow && SDL_GetWindowSizeInPixels(uiWindow, &width, &height) &&
           buildOverlayPicture(width, height);
}

void _runOverGame() {
    while (s_overlayState.open) {
        checkHdDownload();
        uiWindow = s_overlayGpuWindow;
        if (!_buildPicture() ||
            !uploadOverlayPicture(SDL_GetGPUSwapchainTextureFormat(s_overlayGpuDevice, uiWindow))) {
            break;
        }
        Vantic_VideoVSync(0); // presents, and hands the window's events to settingsEvent()
    }
    uiWindow = nullptr;
}

/// False when there is no window to be had.
bool _runAlone() {
    const SeparateWindow window;
    if (!window.isOpen()) {
        return false;
    }
    while (s_overlayState.open) {
        checkHdDownload();
        if (!_buildPicture() || !window.show()) {
            break;
        }
        SDL_Event event;
        for (s32 wait = 16; s_overlayState.open && SDL_WaitEventTimeout(&event, wait); wait = 0) {
            processEvent(event);
        }
    }
    return true;
}

void _openWantedPage() {
    if (const char* page = envText("CY2_MENU_PAGE")) {
        showOverlayPage(std::clamp(std::atoi(page), +PAGE_GRAPHICS, +PAGE_MODS));
    }
}

/// Keys that the player still holds must not reach the game. Escape never does, and as long as it counts as
/// held, the system's repeats of it don't open the settings again.
void _forgetHeldKeys() {
    s32 count;
    const bool* keys = SDL_GetKeyboardState(&count);
    if (std::count(keys, keys + count, true) > keys[SDL_SCANCODE_ESCAPE]) {
        SDL_ResetKeyboard();
    }
}

bool _isClosingButtonHeld() {
    const std::unique_ptr<SDL_JoystickID, decltype(&SDL_free)> ids(SDL_GetGamepads(nullptr), SDL_free);
    for (const SDL_JoystickID* id = ids.get(); id && *id; id++) {
        SDL_Gamepad* gamepad = SDL_GetGamepadFromID(*id);
        if (SDL_GetGamepadButton(gamepad, SDL_GAMEPAD_BUTTON_EAST) ||
            SDL_GetGamepadButton(gamepad, SDL_GAMEPAD_BUTTON_START)) {
            return true;
        }
    }
    return false;
}

/// The press that closed the settings must not reach the game either. Nobody can hold it up for longer than a
/// second.
void _awaitRelease() {
    for (s32 waits = 0; waits < 100 && _isClosingButtonHeld(); waits++) {
        SDL_Delay(10);
        SDL_UpdateGamepads();
    }
}

bool _holdsBothSticks(SDL_JoystickID id) {
    SDL_Gamepad* gamepad = SDL_GetGamepadFromID(id);
    return SDL_GetGamepadButton(gamepad, SDL_GAMEPAD_BUTTON_LEFT_STICK) &&
           SDL_GetGamepadButton(gamepad, SDL_GAMEPAD_BUTTON_RIGHT_STICK);
}

bool _isEscape(const SDL_Event& event) {
    return event.type == SDL_EVENT_KEY_DOWN && event.key.scancode == SDL_SCANCODE_ESCAPE;
}

bool _opensSettings(const SDL_Event& event) {
    if (event.type == SDL_EVENT_GAMEPAD_BUTTON_DOWN) {
        const u8 button = event.gbutton.button;
        return (button == SDL_GAMEPAD_BUTTON_LEFT_STICK || button == SDL_GAMEPAD_BUTTON_RIGHT_STICK) &&
               _holdsBothSticks(event.gbutton.which);
    }
    return _isEscape(event) && !event.key.repeat;
}

/// What happens to the window and the gamepads also counts while the settings are open.
bool _concernsDevices(const SDL_Event& event) {
    return event.type == SDL_EVENT_GAMEPAD_ADDED || event.type == SDL_EVENT_GAMEPAD_REMOVED ||
           (event.type >= SDL_EVENT_WINDOW_FIRST && event.type <= SDL_EVENT_WINDOW_LAST);
}

/// True when the event is used up. No Escape goes further: without the settings it would end the program.
bool settingsEvent(const SDL_Event* event) {
    if (s_overlayState.open && !_concernsDevices(*event)) {
        processEvent(*event);
        return true;
    }
    if (!s_overlayState.open && _opensSettings(*event)) {
        settings();
        return true;
    }
    return _isEscape(*event) || (_gEarlierFilter && _gEarlierFilter(event));
}

} // namespace

void installSettings() {
    if (gOverlay.filter != settingsEvent) {
        installOverlayGpu();
        _gEarlierFilter = Vantic_SetOverlayEventFilter_SDL3(settingsEvent);
    }
}

bool settings() {
    const bool wasPaused = Vantic_AudioIsPauseWanted();
    Vantic_PauseHostClock_SDL3(true);
    Vantic_AudioPause();
    s_overlayState.open = true;
    s_overlayState.quitRequested = false;
    _openWantedPage();

    bool wasShown = true;
    if (s_overlayGpuDevice) {
        _runOverGame();
    } else {
        wasShown = _runAlone();
    }
    if (wasShown) {
        saveOptions(Vantic_VideoGetInternalResolution());
    }

    const bool wasClosed = !std::exchange(s_overlayState.open, false);
    s_overlayState.capture = 0;
    _forgetHeldKeys();
    _awaitRelease();
    Vantic_PauseHostClock_SDL3(false);
    if (!wasPaused) {
        Vantic_AudioUnpause();
    }
    if (s_overlayState.quitRequested) {
        Vantic_RequestQuit(); // the game's own handling ends the program
    }
    return wasClosed && !s_overlayState.quitRequested;
}

void selectDiscSetting(s32 disc) {
    showOverlayPage(PAGE_DISCS);
    s_overlayState.row = disc - 1;
}

} // namespace host
