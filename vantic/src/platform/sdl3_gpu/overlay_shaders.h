// The compiled shaders of the settings overlay, which the host draws with.
#pragma once

#include <SDL3/SDL.h>

/// Null when the device doesn't take them. The caller releases them.
SDL_GPUShader* CreateOverlayVertexShader(SDL_GPUDevice* device);
SDL_GPUShader* CreateOverlayFragmentShader(SDL_GPUDevice* device);
