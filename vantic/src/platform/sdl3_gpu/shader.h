// Makes a shader from the code that the build embeds.
#pragma once

#include "vantic/types.h"

#include <SDL3/SDL.h>

/// Null when the device doesn't take it. The caller releases it.
template <size_t N>
SDL_GPUShader* CreateShader(SDL_GPUDevice* device, const u32 (&code)[N], SDL_GPUShaderStage stage,
                            u32 samplers, u32 uniformBuffers) {
    const SDL_GPUShaderCreateInfo info = {
        .code_size = sizeof code,
        .code = reinterpret_cast<const u8*>(code),
        .entrypoint = "main",
        .format = SDL_GPU_SHADERFORMAT_SPIRV,
        .stage = stage,
        .num_samplers = samplers,
        .num_storage_textures = 0,
        .num_storage_buffers = 0,
        .num_uniform_buffers = uniformBuffers,
        .props = 0,
    };
    return SDL_CreateGPUShader(device, &info);
}
