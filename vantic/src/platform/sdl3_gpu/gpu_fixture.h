// A GPU device for a test, without any display: the back end runs hidden, on whatever Vulkan driver there is.
#pragma once

#include "drawing.h"
#include "vantic/os.h"

#include <cstring>
#include <gtest/gtest.h>
#include <string>
#include <vector>

class GpuTest : public testing::Test {
protected:
    void SetUp() override {
        QuitPlatform();
        envSet("VANTIC_HEADLESS", "gpu");
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
        if (!InitPlatform()) {
            const std::string reason = SDL_GetError();
            // Only a machine without a driver excuses a test. CI has one.
            if (envGet("CI") || SDL_GPUSupportsShaderFormats(SDL_GPU_SHADERFORMAT_SPIRV, nullptr)) {
                FAIL() << "the GPU back end didn't start: " << reason;
            }
            GTEST_SKIP() << "no Vulkan driver: " << reason;
        }
    }
    /// What a derived SetUp() asks before it goes on.
    static bool hasGpu() { return gGpu.is_platform_init_successful; }

    void TearDown() override {
        QuitPlatform();
        SDL_ResetHint(SDL_HINT_VIDEO_DRIVER);
        envSet("VANTIC_HEADLESS", "1");
        EXPECT_TRUE(InitPlatform());
    }

    /// Red, green, blue and alpha from the lowest byte up.
    static std::vector<u32> readTexture(SDL_GPUTexture* texture, u32 width, u32 height) {
        std::vector<u32> pixels(width * height);
        SDL_GPUTransferBufferCreateInfo info = {};
        info.usage = SDL_GPU_TRANSFERBUFFERUSAGE_DOWNLOAD;
        info.size = width * height * 4;
        SDL_GPUTransferBuffer* buffer = SDL_CreateGPUTransferBuffer(gGpu.device, &info);
        const u8* downloaded = DownloadPixels(
            BlitRegion(texture, 0, 0, static_cast<s32>(width), static_cast<s32>(height)), buffer);
        EXPECT_TRUE(downloaded);
        if (downloaded) {
            std::memcpy(pixels.data(), downloaded, info.size);
        }
        SDL_ReleaseGPUTransferBuffer(gGpu.device, buffer);
        return pixels;
    }
};
