// Window, events and pacing as the layer's own modules share them, and the hooks of the settings overlay.
#pragma once

#include "vantic/types.h"

#include <atomic>

union SDL_Event;
struct SDL_Window;
struct SDL_GPUDevice;
struct SDL_GPUCommandBuffer;
struct SDL_GPURenderPass;

/// Drains the event queue. Does not return once a quit was asked for.
void PollEvents();
SDL_Window* Vantic_GetWindow_SDL3();
void SetFullScreen(bool on);
/// Sizes the window by its pixels, whatever the display's scale.
void SetWindowPixelSize(s32 width, s32 height);

/// What the system tells the application, on whatever thread it does.
struct AppSignals {
    std::atomic<bool> quit_requested;
    std::atomic<bool> in_background;
    std::atomic<bool> timing_reset_requested;
    std::atomic<bool> resume_audio_on_foreground;
};
extern AppSignals gAppSignals;
void Sdl3Common_InstallAppEventWatch();
void Sdl3Common_RemoveAppEventWatch();

/// Ends the program in order. The host installs its shut-down; without one only the video back end is ended.
using VanticQuitHandler = void (*)();
void Vantic_SetQuitHandler(VanticQuitHandler handler);

void AddGamepad(u32 joystickId);
void RemoveGamepad(u32 joystickId);

using VanticOverlayEventFilter = bool (*)(const SDL_Event* event); // true: consumed
using VanticOverlayEvent = void (*)(const SDL_Event* event);
using VanticOverlayFrame = void (*)();
using VanticOverlayRender = void (*)(SDL_GPUCommandBuffer* commands, SDL_GPURenderPass* pass);
using VanticOverlayInit = void (*)(SDL_Window* window, SDL_GPUDevice* device);
using VanticOverlayDestroy = void (*)();

// Each stores the function and gives the previous one.
VanticOverlayEventFilter Vantic_SetOverlayEventFilter_SDL3(VanticOverlayEventFilter filter);
VanticOverlayEvent Vantic_OverlayEvent_SDL3(VanticOverlayEvent callback);
VanticOverlayFrame Vantic_OverlayFrameCB(VanticOverlayFrame callback);
VanticOverlayRender Vantic_OverlayRender_SDL3GPU(VanticOverlayRender callback);
/// Calls the function at once when the back end runs already.
VanticOverlayInit Vantic_OverlayInit_SDL3GPU(VanticOverlayInit callback);
VanticOverlayDestroy Vantic_OverlayDestroyCB(VanticOverlayDestroy callback);

/// The functions in force; any of them may be null.
struct OverlayHooks {
    VanticOverlayEventFilter filter;
    VanticOverlayEvent event;
    VanticOverlayFrame frame;
    VanticOverlayRender render;
    VanticOverlayInit init;
    VanticOverlayDestroy destroy;
};
extern OverlayHooks gOverlay;

void Sdl3Common_TimingInit();
/// Chooses driver VSync or the frame limiter for the current mode.
void ConfigureVSync(double targetRate);
/// Paces frames at the television standard's rate: 50 or 59.94 a second.
void SetTelevisionRate(bool pal);
/// Reads the pixels of a display area in 24-bit mode; the caller frees them with free(). Null when not
/// available.
u8* Sdl3Common_ReadRgb24(s32 x, s32 y, s32 width, s32 height);
