// Window, events and pacing as the layer's own modules share them, and the hooks of the settings overlay.
#pragma once

#include "vantic/types.h"

union SDL_Event;
struct SDL_Window;
struct SDL_GPUDevice;
struct SDL_GPUCommandBuffer;
struct SDL_GPURenderPass;

/// Drains the event queue. Does not return once a quit was asked for.
void PollEvents();
SDL_Window* Vantic_GetWindow_SDL3();
void SetFullScreen(bool on);

/// Ends the program in order. The host installs its shut-down; without one the process just exits.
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
VanticOverlayInit Vantic_OverlayInit_SDL3GPU(VanticOverlayInit callback);
VanticOverlayDestroy Vantic_OverlayDestroyCB(VanticOverlayDestroy callback);

void Sdl3Common_TimingInit();
/// Chooses driver VSync or the frame limiter for the current mode.
void ConfigureVSync(double targetRate);
/// 24-bit pixels of a display area in 24-bit mode; free() them. Null when not available.
u8* Sdl3Common_ReadRgb24(s32 x, s32 y, s32 width, s32 height);
