// The settings overlay's GPU objects: one texture with the picture, and two quads, of which the first dims
// the game and the second shows the picture.
#include "port/settings/overlay_gpu.h"

#include "platform/sdl3_gpu/overlay_shaders.h"
#include "port/settings/overlay_paint.h"
#include "port/settings/overlay_picture.h"
#include "port/settings/overlay_state.h"

#include <array>
#include <cstddef>
#include <cstring>
#include <utility>

namespace host {

SDL_Window* s_overlayGpuWindow;
SDL_GPUDevice* s_overlayGpuDevice;

namespace {

// Filled by installOverlayGpu with the hooks that were attached before. Each hook here calls its
// counterpart first and skips it when null, so a member must stay callable for as long as the
// hooks are attached.
OverlayHooks _gEarlier;

// Pipeline, sampler and vertex buffer exist all together or not at all: _ensurePipeline drops a
// partial set. The texture and its transfer buffer form a second such pair, which alone is rebuilt
// when the surface changes size.
SDL_GPUGraphicsPipeline* s_overlayPipeline;
SDL_GPUSampler* s_overlaySampler;
SDL_GPUBuffer* s_overlayVertexBuffer;
SDL_GPUTexture* s_overlayTexture;
SDL_GPUTransferBuffer* _gUpload; // the texture's pixels, then the vertices
s32 s_overlayTextureW, s_overlayTextureH;

// The field order is tied to the pipeline's vertex attributes, which take their offsets from here:
// position at byte 0, colour at 8, texture coordinates at 24.
struct OverlayVertex {
    float x, y; // clip space
    float r, g, b, a;
    float u, v;
};
// Eight floats without padding. The device steps through the buffer by this size, and the vertices
// are copied there as raw bytes.
static_assert(sizeof(OverlayVertex) == 32);

using OverlayVertices = std::array<OverlayVertex, 12>;
// 12 vertices of 32 bytes, so 384 in all. Vertex buffer, transfer buffer and both copies use this
// one size.
constexpr u32 VERTEX_BYTES = sizeof(OverlayVertices);
// Alpha of the first quad. Under the pipeline's blending, a source alpha of 0.62 keeps 0.38 of
// what lies beneath.
constexpr float DIMMING = 0.62f;

// Builds the pipeline from two shaders that are needed only while it is created, so both are
// released here whether that works or not. Returns null when a shader or the pipeline can't be
// made.
SDL_GPUGraphicsPipeline* _createPipeline(SDL_GPUTextureFormat target) {
    SDL_GPUShader* vertex = CreateOverlayVertexShader(s_overlayGpuDevice);
    SDL_GPUShader* fragment = CreateOverlayFragmentShader(s_overlayGpuDevice);

    constexpr SDL_GPUVertexAttribute ATTRIBUTES[] = {
        {0, 0, SDL_GPU_VERTEXELEMENTFORMAT_FLOAT2, offsetof(OverlayVertex, x)},
        {1, 0, SDL_GPU_VERTEXELEMENTFORMAT_FLOAT4, offsetof(OverlayVertex, r)},
        {2, 0, SDL_GPU_VERTEXELEMENTFORMAT_FLOAT2, offsetof(OverlayVertex, u)},
    };
    const SDL_GPUVertexBufferDescription buffer = {
        .slot = 0,
        .pitch = sizeof(OverlayVertex),
        .input_rate = SDL_GPU_VERTEXINPUTRATE_VERTEX,
        .instance_step_rate = 0,
    };
    SDL_GPUColorTargetDescription colours = {};
    colours.format = target;
    colours.blend_state.enable_blend = true;
    // The surface's colours are premultiplied, so the source counts in full. A factor of source
    // alpha would apply alpha twice and darken the soft edges of text and shapes.
    colours.blend_state.src_color_blendfactor = SDL_GPU_BLENDFACTOR_ONE;
    colours.blend_state.dst_color_blendfactor = SDL_GPU_BLENDFACTOR_ONE_MINUS_SRC_ALPHA;
    colours.blend_state.color_blend_op = SDL_GPU_BLENDOP_ADD;
    colours.blend_state.src_alpha_blendfactor = SDL_GPU_BLENDFACTOR_ONE;
    colours.blend_state.dst_alpha_blendfactor = SDL_GPU_BLENDFACTOR_ONE_MINUS_SRC_ALPHA;
    colours.blend_state.alpha_blend_op = SDL_GPU_BLENDOP_ADD;

    SDL_GPUGraphicsPipelineCreateInfo info = {};
    info.vertex_shader = vertex;
    info.fragment_shader = fragment;
    info.vertex_input_state = {&buffer, 1, ATTRIBUTES, std::size(ATTRIBUTES)};
    info.primitive_type = SDL_GPU_PRIMITIVETYPE_TRIANGLELIST;
    info.target_info.color_target_descriptions = &colours;
    info.target_info.num_color_targets = 1;
    SDL_GPUGraphicsPipeline* pipeline =
        vertex && fragment ? SDL_CreateGPUGraphicsPipeline(s_overlayGpuDevice, &info) : nullptr;
    SDL_ReleaseGPUShader(s_overlayGpuDevice, vertex);
    SDL_ReleaseGPUShader(s_overlayGpuDevice, fragment);
    return pipeline;
}

// Makes the three objects that don't depend on the picture's size, once per device. After a
// failure nothing of the set remains, so the next upload tries again from the start.
bool _ensurePipeline(SDL_GPUTextureFormat target) {
    if (s_overlayPipeline && s_overlaySampler && s_overlayVertexBuffer) {
        return true;
    }
    s_overlayPipeline = _createPipeline(target);
    // The zeroed filters mean nearest. The picture is drawn at one texel per window pixel, so
    // smoothing could only blur it, and clamping keeps the edges from taking texels of the
    // opposite side.
    SDL_GPUSamplerCreateInfo nearest = {};
    nearest.address_mode_u = SDL_GPU_SAMPLERADDRESSMODE_CLAMP_TO_EDGE;
    nearest.address_mode_v = SDL_GPU_SAMPLERADDRESSMODE_CLAMP_TO_EDGE;
    nearest.address_mode_w = SDL_GPU_SAMPLERADDRESSMODE_CLAMP_TO_EDGE;
    s_overlaySampler = SDL_CreateGPUSampler(s_overlayGpuDevice, &nearest);
    const SDL_GPUBufferCreateInfo vertices = {
        .usage = SDL_GPU_BUFFERUSAGE_VERTEX, .size = VERTEX_BYTES, .props = 0};
    s_overlayVertexBuffer = SDL_CreateGPUBuffer(s_overlayGpuDevice, &vertices);
    if (!s_overlayPipeline || !s_overlaySampler || !s_overlayVertexBuffer) {
        // This also sets the window size to 0, which keeps the render hook from drawing until
        // buildOverlayPicture has run again.
        Host_OverlayReleaseGpuResources();
        return false;
    }
    return true;
}

// Clears the pointers and the size along with the objects, since _ensureTexture and the render
// hook judge by them what exists.
void _releaseTexture() {
    SDL_ReleaseGPUTexture(s_overlayGpuDevice, std::exchange(s_overlayTexture, nullptr));
    SDL_ReleaseGPUTransferBuffer(s_overlayGpuDevice, std::exchange(_gUpload, nullptr));
    s_overlayTextureW = s_overlayTextureH = 0;
}

/// Fits the texture, and the buffer that fills it, to the surface.
bool _ensureTexture() {
    const s32 width = s_overlaySurface.width, height = s_overlaySurface.height;
    if (s_overlayTexture && s_overlayTextureW == width && s_overlayTextureH == height) {
        return true;
    }
    _releaseTexture();
    SDL_GPUTextureCreateInfo texture = {};
    texture.format = SDL_GPU_TEXTUREFORMAT_R8G8B8A8_UNORM;
    texture.usage = SDL_GPU_TEXTUREUSAGE_SAMPLER;
    texture.width = static_cast<u32>(width);
    texture.height = static_cast<u32>(height);
    texture.layer_count_or_depth = 1;
    texture.num_levels = 1;
    s_overlayTexture = SDL_CreateGPUTexture(s_overlayGpuDevice, &texture);
    // Holds the whole surface with the vertices behind it. For a surface of 595 by 526 that is
    // 1,251,880 bytes of pixels and 384 of vertices, 1,252,264 together.
    const SDL_GPUTransferBufferCreateInfo upload = {
        .usage = SDL_GPU_TRANSFERBUFFERUSAGE_UPLOAD,
        .size = static_cast<u32>(s_overlaySurface.bytes()) + VERTEX_BYTES,
        .props = 0,
    };
    _gUpload = SDL_CreateGPUTransferBuffer(s_overlayGpuDevice, &upload);
    if (!s_overlayTexture || !_gUpload) {
        _releaseTexture();
        return false;
    }
    s_overlayTextureW = width;
    s_overlayTextureH = height;
    return true;
}

// Works out both quads in clip space, where x and y run from -1 to 1 and y points up, hence the
// flipped sign for top and bottom. In a window of 1280 by 720 the canvas starts at 342, 97 and
// measures 595 by 525, so left is 684 / 1280 - 1, about -0.466, and top is 1 - 194 / 720, about
// 0.731. It divides by the window's size, so buildOverlayPicture must have run since the last
// release.
OverlayVertices _quads() {
    const OverlayLayout& canvas = s_overlayLayout;
    const auto wide = static_cast<float>(s_overlayWindowW), high = static_cast<float>(s_overlayWindowH);
    const float left = 2 * static_cast<float>(canvas.left) / wide - 1;
    const float right = 2 * static_cast<float>(canvas.left + canvas.width) / wide - 1;
    const float top = 1 - 2 * static_cast<float>(canvas.top) / high;
    const float bottom = 1 - 2 * static_cast<float>(canvas.top + canvas.height) / high;

    // The surface's last row holds one black pixel, for the dimming, and no part of the picture.
    const auto rows = static_cast<float>(s_overlaySurface.height);
    // Both coordinates aim at the middle of the last row's first texel, where rounding can't reach
    // a neighbour.
    const float blackU = 0.5f / static_cast<float>(s_overlaySurface.width), blackV = (rows - 0.5f) / rows;
    // Ends the picture above the extra row: with 526 rows, v stops at 525 / 526.
    const float end = (rows - 1) / rows;

    const auto dim = [=](float x, float y) { return OverlayVertex{x, y, 1, 1, 1, DIMMING, blackU, blackV}; };
    const auto show = [](float x, float y, float u, float v) {
        return OverlayVertex{x, y, 1, 1, 1, 1, u, v};
    };
    return {
        dim(-1, 1),
        dim(1, 1),
        dim(-1, -1),
        dim(-1, -1),
        dim(1, 1),
        dim(1, -1),
        show(left, top, 0, 0),
        show(right, top, 1, 0),
        show(left, bottom, 0, end),
        show(left, bottom, 0, end),
        show(right, top, 1, 0),
        show(right, bottom, 1, end),
    };
}

// Records one copy pass that fills texture and vertex buffer from the same transfer buffer, then
// submits it on a command buffer of its own. A command buffer must be submitted or cancelled once
// acquired, hence the cancel when no pass begins.
bool _copyToDevice() {
    SDL_GPUCommandBuffer* commands = SDL_AcquireGPUCommandBuffer(s_overlayGpuDevice);
    if (!commands) {
        return false;
    }
    SDL_GPUCopyPass* pass = SDL_BeginGPUCopyPass(commands);
    if (!pass) {
        SDL_CancelGPUCommandBuffer(commands);
        return false;
    }
    const SDL_GPUTextureTransferInfo pixels = {.transfer_buffer = _gUpload};
    SDL_GPUTextureRegion texture = {};
    texture.texture = s_overlayTexture;
    texture.w = static_cast<u32>(s_overlayTextureW);
    texture.h = static_cast<u32>(s_overlayTextureH);
    texture.d = 1;
    // The last argument lets SDL swap in other memory if an earlier frame still reads the texture.
    // That drops the old contents, which is harmless as the region covers the whole texture.
    SDL_UploadToGPUTexture(pass, &pixels, &texture, true);
    const SDL_GPUTransferBufferLocation vertices = {
        .transfer_buffer = _gUpload,
        .offset = static_cast<u32>(s_overlaySurface.bytes()),
    };
    const SDL_GPUBufferRegion buffer = {.buffer = s_overlayVertexBuffer, .offset = 0, .size = VERTEX_BYTES};
    SDL_UploadToGPUBuffer(pass, &vertices, &buffer, true);
    SDL_EndGPUCopyPass(pass);
    return SDL_SubmitGPUCommandBuffer(commands);
}

} // namespace

// Needs a surface that buildOverlayPicture has filled, as its pixels are copied from there. The
// objects are made first, so that the transfer buffer exists, and has the surface's size, before
// it is mapped.
bool uploadOverlayPicture(SDL_GPUTextureFormat target) {
    if (target == SDL_GPU_TEXTUREFORMAT_INVALID || !_ensurePipeline(target) || !_ensureTexture()) {
        return false;
    }
    // Mapping with cycling may return fresh memory instead of waiting for the device. Nothing of
    // the earlier upload can be relied on, so pixels and vertices are both written each time.
    auto* data = static_cast<u8*>(SDL_MapGPUTransferBuffer(s_overlayGpuDevice, _gUpload, true));
    if (!data) {
        return false;
    }
    const OverlayVertices quads = _quads();
    std::memcpy(data, s_overlaySurface.pixels.get(), s_overlaySurface.bytes());
    std::memcpy(data + s_overlaySurface.bytes(), quads.data(), VERTEX_BYTES);
    SDL_UnmapGPUTransferBuffer(s_overlayGpuDevice, _gUpload);
    return _copyToDevice();
}

void Host_OverlayInitGPU(SDL_Window* window, SDL_GPUDevice* device) {
    if (_gEarlier.init) {
        _gEarlier.init(window, device);
    }
    // Objects belong to the device that made them, so they are released while s_overlayGpuDevice
    // still names the old one. The same device again keeps them.
    if (s_overlayGpuDevice != device) {
        Host_OverlayReleaseGpuResources();
    }
    s_overlayGpuWindow = window;
    s_overlayGpuDevice = device;
}

// Runs the earlier hook first, so that the overlay lands on top of what that draws. The sampler
// needs no test of its own because it exists whenever the pipeline does.
void Host_OverlayRenderGPU(SDL_GPUCommandBuffer* commands, SDL_GPURenderPass* pass) {
    if (_gEarlier.render) {
        _gEarlier.render(commands, pass);
    }
    if (!s_overlayState.open || !s_overlayTexture || !s_overlayVertexBuffer || !s_overlayPipeline ||
        s_overlayWindowW <= 0 || s_overlayWindowH <= 0) {
        return;
    }
    // Viewport and scissor are state of the pass and may still hold what was drawn before. The
    // quads were computed for the full window, so both are set to it.
    const SDL_GPUViewport viewport = {
        0, 0, static_cast<float>(s_overlayWindowW), static_cast<float>(s_overlayWindowH), 0, 1};
    const SDL_Rect scissor = {0, 0, s_overlayWindowW, s_overlayWindowH};
    SDL_SetGPUViewport(pass, &viewport);
    SDL_SetGPUScissor(pass, &scissor);
    SDL_BindGPUGraphicsPipeline(pass, s_overlayPipeline);
    const SDL_GPUTextureSamplerBinding picture = {.texture = s_overlayTexture, .sampler = s_overlaySampler};
    SDL_BindGPUFragmentSamplers(pass, 0, &picture, 1);
    const SDL_GPUBufferBinding vertices = {.buffer = s_overlayVertexBuffer, .offset = 0};
    SDL_BindGPUVertexBuffers(pass, 0, &vertices, 1);

    constexpr float IDENTITY[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
    constexpr float COLOUR_SCALE[4] = {1};
    SDL_PushGPUVertexUniformData(commands, 0, IDENTITY, sizeof IDENTITY);
    SDL_PushGPUFragmentUniformData(commands, 0, COLOUR_SCALE, sizeof COLOUR_SCALE);
    // One draw covers both quads. Triangles blend in the order of their vertices, so the dimming
    // goes beneath the picture.
    SDL_DrawGPUPrimitives(pass, std::tuple_size_v<OverlayVertices>, 1, 0, 0);
}

// The release must come before the device is set to null, because it needs the device to free
// anything. The surface's memory goes too, and the next buildOverlayPicture allocates it anew.
void Host_OverlayDestroyGPU() {
    if (_gEarlier.destroy) {
        _gEarlier.destroy();
    }
    Host_OverlayReleaseGpuResources();
    s_overlaySurface = {};
    s_overlayGpuWindow = nullptr;
    s_overlayGpuDevice = nullptr;
}

// Can be called at any time, also without a device or twice in a row, since it leaves every
// pointer null. It keeps the device and the surface, so a new build and upload bring the overlay
// back.
void Host_OverlayReleaseGpuResources() {
    if (s_overlayGpuDevice) {
        _releaseTexture();
        SDL_ReleaseGPUBuffer(s_overlayGpuDevice, s_overlayVertexBuffer);
        SDL_ReleaseGPUSampler(s_overlayGpuDevice, s_overlaySampler);
        SDL_ReleaseGPUGraphicsPipeline(s_overlayGpuDevice, s_overlayPipeline);
    }
    s_overlayVertexBuffer = nullptr;
    s_overlaySampler = nullptr;
    s_overlayPipeline = nullptr;
    s_overlayWindowW = s_overlayWindowH = 0;
}

void installOverlayGpu() {
    _gEarlier.destroy = Vantic_OverlayDestroyCB(Host_OverlayDestroyGPU);
    _gEarlier.render = Vantic_OverlayRender_SDL3GPU(Host_OverlayRenderGPU);
    _gEarlier.init = Vantic_OverlayInit_SDL3GPU(Host_OverlayInitGPU);
}

} // namespace host
