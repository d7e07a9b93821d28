// Starts and ends the video back end: the GPU device with its window, the emulated video memory and the
// pipelines.
#include "atlas.h"
#include "drawing.h"
#include "platform/sdl3_common/hooks.h"
#include "platform/sdl3_common/pacing.h"
#include "shader.h"
#include "shaders/fill_frag.h"
#include "shaders/fill_vert.h"
#include "shaders/plain_frag.h"
#include "shaders/primitive_vert.h"
#include "shaders/refined_frag.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/log.h"
#include "vantic/pgxp.h"

#include <SDL3/SDL.h>
#include <cstddef>
#include <cstdlib>
#include <iterator>
#include <string_view>
#include <utility>

// The one state of the back end, shared by all its parts. InitPlatform fills it and QuitPlatform
// empties it.
GpuBackend gGpu;

namespace {

constexpr u32 VERTEX_BYTES = BATCH_VERTICES * sizeof(BatchVertex);
constexpr u32 INDEX_BYTES = BATCH_INDICES * sizeof(u16);
constexpr s32 VSYNC_LIMITLESS = 3;

// What _initSdl started, kept so that QuitPlatform gives back exactly that and nothing other parts
// hold.
SDL_InitFlags _gSubsystems;

// Always returns false, so that a caller can log and fail in one statement. It must run before
// another SDL call can replace the error text.
bool _fail(const char* function, const char* call) {
    LOG_AS(function, VANTIC_ERROR, "%s: %s", call, SDL_GetError());
    return false;
}

// The flags are recorded only on success: quitting a subsystem that never started would upset
// SDL's count of its users.
bool _initSdl(SDL_InitFlags subsystems) {
    if (SDL_InitSubSystem(subsystems)) {
        _gSubsystems = subsystems;
        return true;
    }
    return false;
}

// Unset, unreadable and out-of-range values all give 0: "64" gives 64, while "2", "2000" and "abc"
// give 0.
u32 _descriptorLimit() {
    const char* text = envGet("VANTIC_GPU_COMMAND_DESCRIPTOR_LIMIT");
    const s64 limit = text ? std::strtoll(text, nullptr, 10) : 0;
    return limit >= 4 && limit <= 1024 ? static_cast<u32>(limit) : 0;
}

SDL_GPUBuffer* _createBuffer(SDL_GPUBufferUsageFlags usage, u32 size) {
    const SDL_GPUBufferCreateInfo info = {.usage = usage, .size = size, .props = 0};
    return SDL_CreateGPUBuffer(gGpu.device, &info);
}

SDL_GPUTransferBuffer* _createTransferBuffer(SDL_GPUTransferBufferUsage usage, u32 size) {
    const SDL_GPUTransferBufferCreateInfo info = {.usage = usage, .size = size, .props = 0};
    return SDL_CreateGPUTransferBuffer(gGpu.device, &info);
}

// Stops at the first failure and frees nothing. What was already made stays in gGpu, where
// _releaseGpu finds it.
bool CreateGpuResources() {
    constexpr SDL_GPUTextureUsageFlags sampled = SDL_GPU_TEXTUREUSAGE_SAMPLER;
    gGpu.vram_render =
        CreateRgbaTexture(VRAM_WIDTH, VRAM_HEIGHT, sampled | SDL_GPU_TEXTUREUSAGE_COLOR_TARGET);
    // These two are made without the colour target usage, so they can be sampled and copied into
    // but not rendered to.
    gGpu.vram_sample = CreateRgbaTexture(VRAM_WIDTH, VRAM_HEIGHT, sampled);
    gGpu.blend_sample = CreateRgbaTexture(VRAM_WIDTH, VRAM_HEIGHT, sampled);
    if (!gGpu.vram_render || !gGpu.vram_sample || !gGpu.blend_sample) {
        return _fail(__func__, "SDL_CreateGPUTexture");
    }

    // The filters left at zero mean nearest in SDL, so texels are fetched unmixed. Clamping keeps
    // coordinates past the edge from wrapping round.
    SDL_GPUSamplerCreateInfo nearest = {};
    nearest.address_mode_u = SDL_GPU_SAMPLERADDRESSMODE_CLAMP_TO_EDGE;
    nearest.address_mode_v = SDL_GPU_SAMPLERADDRESSMODE_CLAMP_TO_EDGE;
    nearest.address_mode_w = SDL_GPU_SAMPLERADDRESSMODE_CLAMP_TO_EDGE;
    gGpu.vram_sampler = SDL_CreateGPUSampler(gGpu.device, &nearest);
    if (!gGpu.vram_sampler) {
        return _fail(__func__, "SDL_CreateGPUSampler");
    }

    gGpu.vbuf = _createBuffer(SDL_GPU_BUFFERUSAGE_VERTEX, VERTEX_BYTES);
    gGpu.ibuf = _createBuffer(SDL_GPU_BUFFERUSAGE_INDEX, INDEX_BYTES);
    // Four vertices are one rectangle, drawn as a triangle strip by pipe_clear.
    gGpu.clear_vbuf = _createBuffer(SDL_GPU_BUFFERUSAGE_VERTEX, 4 * sizeof(BatchVertex));
    if (!gGpu.vbuf || !gGpu.ibuf || !gGpu.clear_vbuf) {
        return _fail(__func__, "SDL_CreateGPUBuffer");
    }

    gGpu.vtx_transfer =
        _createTransferBuffer(SDL_GPU_TRANSFERBUFFERUSAGE_UPLOAD, 2 * VERTEX_BYTES + INDEX_BYTES);
    // Each of these two holds the whole of video memory at once, so one transfer can carry any
    // part of it.
    gGpu.tex_upload_transfer = _createTransferBuffer(SDL_GPU_TRANSFERBUFFERUSAGE_UPLOAD, VRAM_RGBA_BYTES);
    gGpu.tex_download_transfer = _createTransferBuffer(SDL_GPU_TRANSFERBUFFERUSAGE_DOWNLOAD, VRAM_RGBA_BYTES);
    if (!gGpu.vtx_transfer || !gGpu.tex_upload_transfer || !gGpu.tex_download_transfer) {
        return _fail(__func__, "SDL_CreateGPUTransferBuffer");
    }
    return true;
}

/// One compiled shader, for as long as pipelines are made from it.
class Shader {
public:
    template <size_t N>
    Shader(const u32 (&code)[N], SDL_GPUShaderStage stage, u32 samplers, u32 uniformBuffers)
        : shader_(CreateShader(gGpu.device, code, stage, samplers, uniformBuffers)) {
        // A constructor can't return the failure, so it is logged here and the user has to test
        // get() for null.
        if (!shader_) {
            _fail("CreateShader", "SDL_CreateGPUShader");
        }
    }
    // SDL lets a shader go once the pipelines made from it exist, so a local Shader is enough.
    ~Shader() { SDL_ReleaseGPUShader(gGpu.device, shader_); }
    // A copy would release the same shader a second time.
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    SDL_GPUShader* get() const { return shader_; }

private:
    SDL_GPUShader* shader_;
};

// Each row gives the shader location, buffer slot, format and offset. Formats with several
// elements read on from the named field, so the fields after it in BatchVertex must keep their
// order and types: SHORT2 at x takes x and the two bytes behind it.
constexpr SDL_GPUVertexAttribute PRIMITIVE_ATTRIBUTES[] = {
    {0, 0, SDL_GPU_VERTEXELEMENTFORMAT_SHORT2, offsetof(BatchVertex, x)},
    {1, 0, SDL_GPU_VERTEXELEMENTFORMAT_USHORT4, offsetof(BatchVertex, u)},
    {2, 0, SDL_GPU_VERTEXELEMENTFORMAT_UBYTE4_NORM, offsetof(BatchVertex, r)},
    {3, 0, SDL_GPU_VERTEXELEMENTFORMAT_UBYTE4, offsetof(BatchVertex, window)},
    {4, 0, SDL_GPU_VERTEXELEMENTFORMAT_FLOAT2, offsetof(BatchVertex, stepU)},
    {5, 0, SDL_GPU_VERTEXELEMENTFORMAT_FLOAT3, offsetof(BatchVertex, stepRgb)},
    {6, 0, SDL_GPU_VERTEXELEMENTFORMAT_FLOAT3, offsetof(BatchVertex, preciseX)},
    {7, 0, SDL_GPU_VERTEXELEMENTFORMAT_FLOAT4, offsetof(BatchVertex, clampUv)},
    {8, 0, SDL_GPU_VERTEXELEMENTFORMAT_FLOAT3, offsetof(BatchVertex, atlasU)},
};
// Fills use the same vertex structure but read only position and colour. Colour is at location 1
// here and at 2 for primitives, so the two tables can't be swapped.
constexpr SDL_GPUVertexAttribute FILL_ATTRIBUTES[] = {
    {0, 0, SDL_GPU_VERTEXELEMENTFORMAT_SHORT2, offsetof(BatchVertex, x)},
    {1, 0, SDL_GPU_VERTEXELEMENTFORMAT_UBYTE4_NORM, offsetof(BatchVertex, r)},
};

// The function name is passed in for the log only. The result is null on failure, and the caller
// checks its pipelines together.
template <size_t N>
SDL_GPUGraphicsPipeline* _createPipeline(const char* function, const Shader& vertex, const Shader& fragment,
                                         const SDL_GPUVertexAttribute (&attributes)[N],
                                         SDL_GPUPrimitiveType type) {
    // The create info points to this description and to the colour target below, so both must live
    // until SDL_CreateGPUGraphicsPipeline returns. The pitch is the full structure, whichever
    // attributes are used.
    const SDL_GPUVertexBufferDescription buffer = {
        .slot = 0,
        .pitch = sizeof(BatchVertex),
        .input_rate = SDL_GPU_VERTEXINPUTRATE_VERTEX,
        .instance_step_rate = 0,
    };
    // Blending is the shaders' work: the console's is not the device's.
    const SDL_GPUColorTargetDescription target = {
        .format = SDL_GPU_TEXTUREFORMAT_R8G8B8A8_UNORM,
        .blend_state = {},
    };
    SDL_GPUGraphicsPipelineCreateInfo info = {};
    info.vertex_shader = vertex.get();
    info.fragment_shader = fragment.get();
    info.vertex_input_state = {&buffer, 1, attributes, N};
    info.primitive_type = type;
    info.target_info.color_target_descriptions = &target;
    info.target_info.num_color_targets = 1;
    SDL_GPUGraphicsPipeline* pipeline = SDL_CreateGPUGraphicsPipeline(gGpu.device, &info);
    if (!pipeline) {
        _fail(function, "SDL_CreateGPUGraphicsPipeline");
    }
    return pipeline;
}

bool _createPipelines() {
    // The two numbers are the samplers and uniform buffers the shader declares; SDL binds by them,
    // so they must change together with the shader's source.
    const Shader vertex(primitive_vert, SDL_GPU_SHADERSTAGE_VERTEX, 0, 1);
    const Shader plain(plain_frag, SDL_GPU_SHADERSTAGE_FRAGMENT, 3, 1);
    const Shader refined(refined_frag, SDL_GPU_SHADERSTAGE_FRAGMENT, 3, 1);
    const Shader fillVertex(fill_vert, SDL_GPU_SHADERSTAGE_VERTEX, 0, 0);
    const Shader fillFragment(fill_frag, SDL_GPU_SHADERSTAGE_FRAGMENT, 0, 0);
    // All five are tried before the check, so the log names every failure at once.
    if (!vertex.get() || !plain.get() || !refined.get() || !fillVertex.get() || !fillFragment.get()) {
        return false;
    }
    // Plain and refined drawing differ in the fragment shader alone, so the same vertex data
    // serves both.
    gGpu.pipe_plain = _createPipeline("CreatePrimitivePipeline", vertex, plain, PRIMITIVE_ATTRIBUTES,
                                      SDL_GPU_PRIMITIVETYPE_TRIANGLELIST);
    gGpu.pipe_refined = _createPipeline("CreatePrimitivePipeline", vertex, refined, PRIMITIVE_ATTRIBUTES,
                                        SDL_GPU_PRIMITIVETYPE_TRIANGLELIST);
    gGpu.pipe_clear = _createPipeline("CreateClearPipeline", fillVertex, fillFragment, FILL_ATTRIBUTES,
                                      SDL_GPU_PRIMITIVETYPE_TRIANGLESTRIP);
    // Pipelines that did succeed stay in gGpu after a failure and are released by _releaseGpu.
    return gGpu.pipe_plain && gGpu.pipe_refined && gGpu.pipe_clear;
}

/// A new texture may hold anything.
void _clearVram() {
    SDL_GPUCommandBuffer* commands = AcquireCmd();
    if (!commands) {
        return;
    }
    SDL_GPUColorTargetInfo target = {};
    target.texture = gGpu.vram_render;
    target.load_op = SDL_GPU_LOADOP_CLEAR;
    // The pass draws nothing: beginning it with the clear operation is what fills the texture,
    // with the zero colour of the empty target description. The commands are only recorded here
    // and go out with a later submit.
    SDL_EndGPURenderPass(SDL_BeginGPURenderPass(commands, &target, 1, nullptr));
    // The whole area counts as changed, since the clear touched every pixel.
    gGpu.vram_dirty = {0, 0, VRAM_WIDTH, VRAM_HEIGHT};
}

// Without a window or device only events are needed. gGpu.device stays null, which is how
// InitPlatform and QuitPlatform know to skip GPU work.
bool _startSoftware() {
    if (!_initSdl(SDL_INIT_EVENTS)) {
        return _fail("InitPlatform", "SDL_Init");
    }
    SoftwareRasterizer_Reset();
    gPacing.vsync_mode = VSYNC_LIMITLESS;
    return true;
}

// Each step needs the ones before it: video for the device, the device for the swapchain, textures
// and pipelines. A failure returns at once and leaves the earlier parts for QuitPlatform to
// release.
bool _startGpu() {
    if (!_initSdl(SDL_INIT_VIDEO)) {
        return _fail("InitPlatform", "SDL_Init");
    }
    // The shaders are handed over as SPIR-V, debug mode is off, and the null name lets SDL choose
    // the driver.
    gGpu.device = SDL_CreateGPUDevice(SDL_GPU_SHADERFORMAT_SPIRV, false, nullptr);
    if (!gGpu.device) {
        return _fail("InitPlatform", "SDL_CreateGPUDevice");
    }
    LOG_AS("InitPlatform", VANTIC_INFO, "SDL_GPU with driver %s", SDL_GetGPUDeviceDriver(gGpu.device));
    gGpu.command_descriptor_limit = _descriptorLimit();

    // The game shows the window with its first display environment.
    gGpu.sdl3_window =
        SDL_CreateWindow(gGpu.window_title, WINDOW_WIDTH, WINDOW_HEIGHT,
                         SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_HIGH_PIXEL_DENSITY);
    if (!gGpu.sdl3_window) {
        return _fail("InitPlatform", "SDL_CreateWindow");
    }
    // The hidden renderer draws without ever claiming its window. For the others a failed claim is
    // only a warning, because drawing and reading back work without a swapchain.
    if (!gGpu.hidden_gpu_renderer) {
        gGpu.swapchain_ok = SDL_ClaimWindowForGPUDevice(gGpu.device, gGpu.sdl3_window);
        gGpu.swapchain_present_mode = 0;
        if (!gGpu.swapchain_ok) {
            LOG_AS("InitPlatform", VANTIC_WARN, "no swapchain, presentation disabled: %s", SDL_GetError());
        }
    }
    if (!CreateGpuResources() || !_createPipelines()) {
        return false;
    }
    _clearVram();
    gGpu.cur_tpage = 0;
    // Nothing is shown, so there is no display to wait for.
    if (gGpu.hidden_gpu_renderer) {
        gPacing.vsync_mode = VSYNC_LIMITLESS;
    }
    return true;
}

// Expects a device. Pointers are set to null as their objects go, so that a later start doesn't
// take an old one for its own.
void _releaseGpu() {
    SDL_GPUDevice* device = gGpu.device;
    // The GPU may still be using these objects, so it has to finish first.
    SDL_WaitForGPUIdle(device);
    for (SDL_GPUFence*& fence : gGpu.frame_fences) {
        if (fence) {
            SDL_ReleaseGPUFence(device, std::exchange(fence, nullptr));
        }
    }
    ReleaseBackdrop();
    ForgetSpriteAtlases();
    ReleaseKeptPictures();
    ReleaseTransientDisplayTextures();
    ResetInterpolation();

    // Some of these exist only after certain features were used; SDL ignores the release of a null
    // texture.
    for (SDL_GPUTexture** texture :
         {&gGpu.sprite_atlas_texture, &gGpu.ws_capture, &gGpu.menu_snapshot, &gGpu.rgb24_display,
          &gGpu.vram_render, &gGpu.vram_sample, &gGpu.blend_sample, &gGpu.scaled_vram_render,
          &gGpu.scaled_blend_sample}) {
        ReleaseTexture(*texture);
    }
    for (SDL_GPUSampler** sampler : {&gGpu.sprite_atlas_sampler, &gGpu.vram_sampler}) {
        SDL_ReleaseGPUSampler(device, std::exchange(*sampler, nullptr));
    }
    for (SDL_GPUGraphicsPipeline** pipeline : {&gGpu.pipe_plain, &gGpu.pipe_refined, &gGpu.pipe_clear}) {
        SDL_ReleaseGPUGraphicsPipeline(device, std::exchange(*pipeline, nullptr));
    }
    for (SDL_GPUBuffer** buffer : {&gGpu.vbuf, &gGpu.ibuf, &gGpu.clear_vbuf}) {
        SDL_ReleaseGPUBuffer(device, std::exchange(*buffer, nullptr));
    }
    for (SDL_GPUTransferBuffer** buffer :
         {&gGpu.vtx_transfer, &gGpu.tex_upload_transfer, &gGpu.tex_download_transfer}) {
        SDL_ReleaseGPUTransferBuffer(device, std::exchange(*buffer, nullptr));
    }

    // The window has to be parted from the device while both still exist. The exchange also clears
    // the flag for the next start.
    if (std::exchange(gGpu.swapchain_ok, false)) {
        SDL_ReleaseWindowFromGPUDevice(device, gGpu.sdl3_window);
    }
    // The device goes last, since every release above needs it.
    SDL_DestroyGPUDevice(std::exchange(gGpu.device, nullptr));
    gGpu.command_descriptors = 0;
}

} // namespace

// The contents of a new texture are undefined until something is drawn or copied into it. Returns
// null on failure, with the reason in SDL_GetError.
SDL_GPUTexture* CreateRgbaTexture(u32 width, u32 height, SDL_GPUTextureUsageFlags usage) {
    const SDL_GPUTextureCreateInfo info = {
        .type = SDL_GPU_TEXTURETYPE_2D,
        .format = SDL_GPU_TEXTUREFORMAT_R8G8B8A8_UNORM,
        .usage = usage,
        .width = width,
        .height = height,
        .layer_count_or_depth = 1,
        .num_levels = 1,
        .sample_count = SDL_GPU_SAMPLECOUNT_1,
        .props = 0,
    };
    return SDL_CreateGPUTexture(gGpu.device, &info);
}

// Takes the pointer by reference to set it to null, so a second call does no harm.
void ReleaseTexture(SDL_GPUTexture*& texture) {
    SDL_ReleaseGPUTexture(gGpu.device, std::exchange(texture, nullptr));
}

// Keeps the texture while the size matches and replaces it otherwise, losing its picture. Usage is
// not compared, so each texture must be asked for with the same usage every time. After a failure
// the size is 0 by 0, so the next call tries again.
bool EnsureTexture(SDL_GPUTexture*& texture, s32& width, s32& height, u32 wantedWidth, u32 wantedHeight,
                   SDL_GPUTextureUsageFlags usage) {
    if (texture && static_cast<u32>(width) == wantedWidth && static_cast<u32>(height) == wantedHeight) {
        return true;
    }
    ReleaseTexture(texture);
    texture = CreateRgbaTexture(wantedWidth, wantedHeight, usage);
    width = texture ? static_cast<s32>(wantedWidth) : 0;
    height = texture ? static_cast<s32>(wantedHeight) : 0;
    return texture != nullptr;
}

// Cheap to call repeatedly: only the first call starts anything, and later ones return its result.
// A failure is remembered too, and there is no new attempt until QuitPlatform has run.
bool InitPlatform() {
    if (gGpu.is_platform_initialized) {
        return gGpu.is_platform_init_successful;
    }
    // Set before the start is tried, so that QuitPlatform also cleans up after a start that failed
    // halfway.
    gGpu.is_platform_initialized = true;
    const char* headless = envGet("VANTIC_HEADLESS");
    // A string_view can't be made from a null pointer, which is what an unset variable gives. "1"
    // chooses the software renderer and "gpu" the hidden GPU one; other values open the normal
    // window.
    const std::string_view mode = headless ? headless : "";
    gGpu.headless_renderer = mode == "1";
    gGpu.hidden_gpu_renderer = mode == "gpu";
    if (!(gGpu.headless_renderer ? _startSoftware() : _startGpu())) {
        return false;
    }
    Sdl3Common_TimingInit();
    gGpu.is_platform_init_successful = true;
    // The overlay draws with the device, so the software renderer goes without it.
    if (gOverlay.init && gGpu.device) {
        gOverlay.init(gGpu.sdl3_window, gGpu.device);
    }
    return true;
}

// Undoes InitPlatform, whether it succeeded or stopped partway, and does nothing if it never ran.
void QuitPlatform() {
    if (!gGpu.is_platform_initialized) {
        return;
    }
    Sdl3Common_RemoveAppEventWatch();
    gAppSignals.in_background = false;
    gAppSignals.timing_reset_requested = false;
    gAppSignals.resume_audio_on_foreground = false;

    // Recorded commands refer to textures and buffers that are released below, so they are sent
    // and waited for first. A failure is logged, and the shutdown goes on.
    if (gGpu.device && !SubmitCmdAndWait()) {
        _fail(__func__, "SDL_SubmitGPUCommandBufferAndAcquireFence");
    }
    Draw_ResetBuffer();
    Vantic_GpuSetVramCopy(0); // video memory goes, and its copy with it
    // The overlay was given the device and the window, so it ends before either of them.
    if (gOverlay.destroy) {
        gOverlay.destroy();
    }
    if (gGpu.device) {
        _releaseGpu();
    }
    // The window outlives the device, because _releaseGpu still has to detach it from the
    // swapchain.
    if (gGpu.sdl3_window) {
        SDL_DestroyWindow(std::exchange(gGpu.sdl3_window, nullptr));
    }
    gGpu.is_window_visible = false;
    // Sound and gamepads have subsystems of their own, which a restart of the video must leave alone.
    SDL_QuitSubSystem(std::exchange(_gSubsystems, 0));
    // With both flags down, the next InitPlatform starts from the beginning and reads
    // VANTIC_HEADLESS again.
    gGpu.is_platform_initialized = false;
    gGpu.is_platform_init_successful = false;
}

// Puts the picture settings back to their defaults and then shuts down; it does not start again by
// itself. QuitPlatform alone keeps these settings for the next start.
void ResetPlatform() {
    gGpu.cur_tpage = 0;
    gGpu.gpu_set_mask_bit = false;
    gGpu.internal_res = 1;
    // The requested value and the one in effect are cleared together, or the old request could
    // come back after a restart.
    gGpu.set_geometry_correction = gGpu.geometry_correction = false;
    gGpu.set_model_filtering = gGpu.model_filtering = false;
    gGpu.set_antialiasing = gGpu.antialiasing = false;
    Vantic_PgxpSetActive(0);
    QuitPlatform();
}
