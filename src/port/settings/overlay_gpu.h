// Shows the settings overlay's picture in the game window, over the game's.
#pragma once

#include "platform/sdl3_common/hooks.h"

#include <SDL3/SDL.h>

namespace host {

/// The game window and its device while there is a GPU back end, else null.
extern SDL_Window* s_overlayGpuWindow;
extern SDL_GPUDevice* s_overlayGpuDevice;

/// Hands the built picture to the device; each presented frame then has it on top while the overlay is open.
/// False when the device has no more to give.
[[nodiscard]] bool uploadOverlayPicture(SDL_GPUTextureFormat target);

// The hooks of the video back end.
void Host_OverlayInitGPU(SDL_Window* window, SDL_GPUDevice* device);
void Host_OverlayRenderGPU(SDL_GPUCommandBuffer* commands, SDL_GPURenderPass* pass);
void Host_OverlayDestroyGPU();
void Host_OverlayReleaseGpuResources();
/// Attaches them, behind those that are attached already.
void installOverlayGpu();

} // namespace host
