// Hands out the settings overlay's shaders.
#include "overlay_shaders.h"

#include "shader.h"
#include "shaders/overlay_frag.h"
#include "shaders/overlay_vert.h"

// Code and stage must agree: the vertex code goes with the vertex stage, as the fragment code
// below does with its own.
SDL_GPUShader* CreateOverlayVertexShader(SDL_GPUDevice* device) {
    return CreateShader(device, overlay_vert, SDL_GPU_SHADERSTAGE_VERTEX, 0, 1);
}

SDL_GPUShader* CreateOverlayFragmentShader(SDL_GPUDevice* device) {
    return CreateShader(device, overlay_frag, SDL_GPU_SHADERSTAGE_FRAGMENT, 1, 1);
}
