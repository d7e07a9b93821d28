// Stills of the 24-bit display mode in high definition. What the game draws over such a still is found by
// comparing it with the one that was replaced, and goes over the sharp picture, too.
#include "vantic/backdrop.h"

#include "drawing.h"
#include "vantic/fnv.h"
#include "vantic/hd_image.h"

#include <algorithm>
#include <cstring>
#include <memory>
#include <string>
#include <vector>

namespace {

constexpr s32 RGB = 3;
constexpr u32 OPAQUE = 0xFF000000;

/// What is registered, and what was made of it for the picture shown last.
struct Backdrop {
    Surface title_image; // null while nothing is registered
    std::string title_path;
    std::vector<u8> title_reference; // the whole native picture
    s32 title_width, title_height;

    Surface title_base;   // the image at the size in which it is shown
    Surface title_output; // with what was drawn over it
    u64 title_hash;       // of the native picture that the output shows; 0 for none
    bool isUploaded;
} _gBackdrop;

SDL_GPUTexture* _gTexture;
s32 _gTextureWidth, _gTextureHeight;

bool _isValid(const char* path, s32 width, s32 height, s32 top, s32 bottom) {
    constexpr s32 WIDEST = 1024, HIGHEST = 512;
    constexpr size_t LONGEST_PATH = 4095;
    return width >= 1 && width <= WIDEST && height >= 1 && height <= HIGHEST && top >= 0 && bottom >= 0 &&
           top <= HIGHEST - height && bottom <= HIGHEST - height - top && std::strlen(path) <= LONGEST_PATH;
}

/// Where the reference lies within the whole picture.
struct Lines {
    const u8* rows;
    s32 width, height, top, bottom;

    s32 pictureHeight() const { return top + height + bottom; }
    size_t bytes() const { return static_cast<size_t>(width) * height * RGB; }
    size_t offset() const { return static_cast<size_t>(width) * top * RGB; }
};

bool _isRegistered(const char* path, const Lines& lines) {
    const Backdrop& backdrop = _gBackdrop;
    return backdrop.title_image && backdrop.title_path == path && backdrop.title_width == lines.width &&
           backdrop.title_height == lines.pictureHeight() &&
           std::memcmp(backdrop.title_reference.data() + lines.offset(), lines.rows, lines.bytes()) == 0;
}

// --- The picture

/// The middle of the image, 4 to 3, unless widescreen has room for all of it.
SDL_Rect _shownPart(const SDL_Surface& image) {
    const s32 width = gGpu.widescreen ? image.w : std::min(image.w, image.h * 4 / 3);
    return {(image.w - width) / 2, 0, width, image.h};
}

/// Makes the base and the output in this size, unless they are there.
bool _prepareOutput(s32 width, s32 height) {
    Backdrop& backdrop = _gBackdrop;
    if (backdrop.title_output && backdrop.title_output->w == width && backdrop.title_output->h == height) {
        return true;
    }
    backdrop.title_hash = 0;
    backdrop.title_base.reset(SDL_CreateSurface(width, height, SDL_PIXELFORMAT_RGBA32));
    backdrop.title_output.reset(SDL_CreateSurface(width, height, SDL_PIXELFORMAT_RGBA32));
    const SDL_Rect part = _shownPart(*backdrop.title_image);
    if (backdrop.title_base && backdrop.title_output &&
        SDL_BlitSurfaceScaled(backdrop.title_image.get(), &part, backdrop.title_base.get(), nullptr,
                              SDL_SCALEMODE_LINEAR)) {
        return true;
    }
    backdrop.title_base.reset();
    backdrop.title_output.reset();
    return false;
}

u32* _line(const SDL_Surface& surface, s32 y) {
    return reinterpret_cast<u32*>(static_cast<u8*>(surface.pixels) + y * surface.pitch);
}

/// Draws each native pixel that is no longer the reference's as a block of `scale` by `scale`.
void _paintChanges(const u8* live, s32 scale) {
    const Backdrop& backdrop = _gBackdrop;
    const SDL_Surface& output = *backdrop.title_output;
    const s32 margin = (output.w - backdrop.title_width * scale) / 2;
    const u8* reference = backdrop.title_reference.data();
    for (s32 y = 0; y < backdrop.title_height; y++) {
        for (s32 x = 0; x < backdrop.title_width; x++, live += RGB, reference += RGB) {
            if (std::memcmp(live, reference, RGB) == 0) {
                continue;
            }
            const u32 colour = live[0] | live[1] << 8 | live[2] << 16 | OPAQUE;
            // A picture of many columns is wider than widescreen shows it.
            const s32 left = std::clamp(margin + x * scale, 0, output.w);
            const s32 right = std::clamp(margin + (x + 1) * scale, 0, output.w);
            for (s32 line = y * scale; line < (y + 1) * scale; line++) {
                std::fill(_line(output, line) + left, _line(output, line) + right, colour);
            }
        }
    }
}

/// The picture to show for this native one; null without a backdrop for it.
const SDL_Surface* BuildTitleDisplay(const u8* live) {
    Backdrop& backdrop = _gBackdrop;
    const auto [width, height] = gGpu.display_size;
    if (!backdrop.title_image || !gGpu.sprite_atlases_enabled || width != backdrop.title_width ||
        height != backdrop.title_height) {
        return nullptr;
    }
    constexpr s32 MOST = 4;
    const s32 scale = std::clamp(backdrop.title_image->h / height, 1, MOST);
    const s32 outputHeight = height * scale;
    const s32 outputWidth = gGpu.widescreen ? (outputHeight * 16 + 8) / 9 : width * scale;
    if (!_prepareOutput(outputWidth, outputHeight)) {
        return nullptr;
    }
    const u64 hash = fnvHash(live, backdrop.title_reference.size());
    if (hash != backdrop.title_hash) {
        std::memcpy(backdrop.title_output->pixels, backdrop.title_base->pixels,
                    static_cast<size_t>(backdrop.title_base->pitch) * backdrop.title_base->h);
        _paintChanges(live, scale);
        backdrop.title_hash = hash;
        backdrop.isUploaded = false;
    }
    return backdrop.title_output.get();
}

// --- The way to the GPU

bool _upload(const SDL_Surface& picture) {
    SDL_GPUCommandBuffer* const commands = AcquireCmd();
    if (!commands) {
        return false;
    }
    const u32 pitch = static_cast<u32>(picture.w) * sizeof(u32);
    SDL_GPUTransferBufferCreateInfo info = {};
    info.usage = SDL_GPU_TRANSFERBUFFERUSAGE_UPLOAD;
    info.size = pitch * static_cast<u32>(picture.h);
    SDL_GPUTransferBuffer* const buffer = SDL_CreateGPUTransferBuffer(gGpu.device, &info);
    u8* const bytes =
        buffer ? static_cast<u8*>(SDL_MapGPUTransferBuffer(gGpu.device, buffer, false)) : nullptr;
    if (bytes) {
        for (s32 y = 0; y < picture.h; y++) {
            std::memcpy(bytes + y * size_t{pitch}, _line(picture, y), pitch);
        }
        SDL_UnmapGPUTransferBuffer(gGpu.device, buffer);
        SDL_GPUTextureTransferInfo source = {};
        source.transfer_buffer = buffer;
        const SDL_GPUTextureRegion target = TextureRegion(BlitRegion(_gTexture, 0, 0, picture.w, picture.h));
        SDL_GPUCopyPass* const pass = SDL_BeginGPUCopyPass(commands);
        SDL_UploadToGPUTexture(pass, &source, &target, false);
        SDL_EndGPUCopyPass(pass);
    }
    SDL_ReleaseGPUTransferBuffer(gGpu.device, buffer);
    return bytes;
}

} // namespace

s32 Vantic_VideoSetRgb24Backdrop(const char* path, const u8* reference, s32 width, s32 height, s32 top,
                                 s32 bottom) {
    const Lines lines = {reference, width, height, top, bottom};
    const bool isGiven = path && reference;
    if (isGiven && !_isValid(path, width, height, top, bottom)) {
        return -1;
    }
    if (isGiven && _isRegistered(path, lines)) {
        return 1;
    }
    _gBackdrop = {};
    if (!isGiven || UsesSoftware()) {
        return 0;
    }
    Surface image(LoadHdImage(path));
    if (!image) {
        return 0;
    }
    constexpr s32 HIGHEST_IMAGE = 4096;
    if (image->h > HIGHEST_IMAGE) {
        return -1;
    }
    SDL_SetSurfaceBlendMode(image.get(), SDL_BLENDMODE_NONE);
    std::vector<u8> whole(static_cast<size_t>(width) * lines.pictureHeight() * RGB);
    std::copy_n(reference, lines.bytes(), whole.begin() + static_cast<std::ptrdiff_t>(lines.offset()));
    _gBackdrop = {.title_image = std::move(image),
                  .title_path = path,
                  .title_reference = std::move(whole),
                  .title_width = width,
                  .title_height = lines.pictureHeight()};
    return 1;
}

SDL_GPUTexture* UpdateBackdropTexture(const u8* live, s32* width, s32* height) {
    const SDL_Surface* const picture = BuildTitleDisplay(live);
    if (!picture) {
        return nullptr;
    }
    if (!EnsureTexture(_gTexture, _gTextureWidth, _gTextureHeight, static_cast<u32>(picture->w),
                       static_cast<u32>(picture->h), SDL_GPU_TEXTUREUSAGE_SAMPLER)) {
        return nullptr;
    }
    // Another size comes with another picture.
    _gBackdrop.isUploaded = _gBackdrop.isUploaded || _upload(*picture);
    if (!_gBackdrop.isUploaded) {
        return nullptr;
    }
    *width = picture->w;
    *height = picture->h;
    return _gTexture;
}

void ReleaseBackdrop() {
    _gBackdrop = {};
    ReleaseTexture(_gTexture);
    _gTextureWidth = _gTextureHeight = 0;
}
