// Hands out the settings overlay's shaders.
#include "overlay_shaders.h"

#include "shaders/overlay_frag.h"
#include "shaders/overlay_vert.h"
#include "vantic/types.h"

namespace {

template <size_t N>
SDL_GPUShader* _create(SDL_GPUDevice* device, const u32 (&code)[N], SDL_GPUShaderStage stage, u32 samplers) {
    const SDL_GPUShaderCreateInfo info = {
        .code_size = sizeof code,
        .code = reinterpret_cast<const u8*>(code),
        .entrypoint = "main",
        .format = SDL_GPU_SHADERFORMAT_SPIRV,
        .stage = stage,
        .num_samplers = samplers,
        .num_storage_textures = 0,
        .num_storage_buffers = 0,
        .num_uniform_buffers = 1,
        .props = 0,
    };
    return SDL_CreateGPUShader(device, &info);
}

} // namespace

SDL_GPUShader* CreateOverlayVertexShader(SDL_GPUDevice* device) {
    return _create(device, overlay_vert, SDL_GPU_SHADERSTAGE_VERTEX, 0);
}

SDL_GPUShader* CreateOverlayFragmentShader(SDL_GPUDevice* device) {
    return _create(device, overlay_frag, SDL_GPU_SHADERSTAGE_FRAGMENT, 1);
}
