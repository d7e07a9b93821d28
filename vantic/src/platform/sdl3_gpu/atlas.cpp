// The store of high-definition pictures that stand for single primitives: the cells of every atlas lie in one
// texture, so that changing from one to another costs nothing.
#include "atlas.h"

#include "drawing.h"
#include "vantic/hd_image.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/log.h"

#include <algorithm>
#include <array>
#include <cinttypes>
#include <cstring>
#include <functional>
#include <numeric>
#include <optional>
#include <span>

namespace {

constexpr u32 CELLS_MAX = CELL_COLUMNS * CELL_PICTURE_ROWS;
constexpr u32 CELL_PIXELS = CELL_SIZE * CELL_SIZE;
constexpr u32 WIDEST = 16 * CELL_SIZE, HIGHEST = 16384;
constexpr u32 ALPHA = 0xFF000000, HALF_COVERED = 0x80000000;

enum SelectBit : u32 { SELECT_REFLECTION = 1 << 21, SELECT_MOVIE = 1 << 22, SELECT_EXTENSION = 1 << 23 };

// --- The edges of a cut-out

using Cell = std::array<u32, CELL_PIXELS>;

/// Gives the uncovered pixels of one line, in steps through the cell, the colour of the last covered one.
void _spreadColour(Cell& cell, std::array<bool, CELL_PIXELS>& isCovered, s32 first, s32 step) {
    for (s32 i = 1, at = first + step; i < CELL_SIZE; i++, at += step) {
        if (!isCovered[at] && isCovered[at - step]) {
            cell[at] = (cell[at] & ALPHA) | (cell[at - step] & ~ALPHA);
            isCovered[at] = true;
        }
    }
}

/// Reading between pixels must not mix in whatever colour lies beside the picture's edge.
void _padEdges(Cell& cell) {
    std::array<bool, CELL_PIXELS> isCovered;
    std::ranges::transform(cell, isCovered.begin(), [](u32 pixel) { return pixel >= HALF_COVERED; });
    constexpr s32 LAST = CELL_SIZE - 1;
    for (s32 row = 0; row < CELL_SIZE; row++) {
        _spreadColour(cell, isCovered, row * CELL_SIZE, 1);
        _spreadColour(cell, isCovered, row * CELL_SIZE + LAST, -1);
    }
    for (s32 column = 0; column < CELL_SIZE; column++) {
        _spreadColour(cell, isCovered, column, CELL_SIZE);
        _spreadColour(cell, isCovered, column + LAST * CELL_SIZE, -CELL_SIZE);
    }
}

// --- The way to the GPU

struct Picture {
    const u8* pixels;
    u32 width, height;

    u32 columns() const { return width / CELL_SIZE; }
    u32 rows() const { return height / (2 * CELL_SIZE); }
    u32 cells() const { return columns() * rows(); }
    u32 bytes() const { return width * height * 4; }
    bool isAtlas() const {
        return width > 0 && width % CELL_SIZE == 0 && width <= WIDEST && height > 0 &&
               height % (2 * CELL_SIZE) == 0 && height <= HIGHEST;
    }
    const u8* line(u32 cell, s32 y) const {
        const size_t x = cell % columns() * CELL_SIZE, top = cell / columns() * CELL_SIZE;
        return pixels + ((top + y) * width + x) * 4;
    }
};

/// Cells that lie side by side in the texture go up together: first their pictures, then their references.
struct Strip {
    u32 cell, slot, count;
    u32 offset; // of the pictures among the uploaded bytes

    u32 halfBytes() const { return count * CELL_PIXELS * 4; }
};

template <typename Visit> void _eachStrip(u32 cells, const Visit& visit) {
    Strip strip = {};
    for (; strip.cell < cells; strip.cell += strip.count) {
        strip.slot = gGpu.sprite_atlas_cells + strip.cell;
        strip.count = std::min(cells - strip.cell, CELL_COLUMNS - strip.slot % CELL_COLUMNS);
        visit(strip);
        strip.offset += 2 * strip.halfBytes();
    }
}

/// Gives the bits that all pixels of the pictures have.
u32 _fillStrip(const Picture& picture, const Strip& strip, u8* pictures) {
    constexpr size_t LINE = CELL_SIZE * 4;
    const u32 half = picture.rows() * picture.columns();
    u8* const references = pictures + strip.halfBytes();
    u32 everywhere = ~u32{0};
    for (u32 i = 0; i < strip.count; i++) {
        Cell cell;
        for (s32 y = 0; y < CELL_SIZE; y++) {
            std::memcpy(&cell[y * CELL_SIZE], picture.line(strip.cell + i, y), LINE);
        }
        const u32 common = std::reduce(cell.begin(), cell.end(), ~u32{0}, std::bit_and());
        if (common < HALF_COVERED) {
            _padEdges(cell);
        }
        everywhere &= common;
        for (s32 y = 0; y < CELL_SIZE; y++) {
            const size_t at = (y * size_t{strip.count} + i) * LINE;
            std::memcpy(pictures + at, &cell[y * CELL_SIZE], LINE);
            std::memcpy(references + at, picture.line(half + strip.cell + i, y), LINE);
        }
    }
    return everywhere;
}

void _copyStrip(SDL_GPUCopyPass* pass, SDL_GPUTransferBuffer* buffer, const Strip& strip) {
    const s32 x = static_cast<s32>(strip.slot % CELL_COLUMNS) * CELL_SIZE;
    const s32 row = static_cast<s32>(strip.slot / CELL_COLUMNS);
    SDL_GPUTextureTransferInfo source = {};
    source.transfer_buffer = buffer;
    source.offset = strip.offset;
    for (const s32 toRow : {row, row + CELL_PICTURE_ROWS}) {
        const SDL_GPUTextureRegion target =
            TextureRegion(BlitRegion(gGpu.sprite_atlas_texture, x, toRow * CELL_SIZE,
                                     static_cast<s32>(strip.count) * CELL_SIZE, CELL_SIZE));
        SDL_UploadToGPUTexture(pass, &source, &target, false);
        source.offset += strip.halfBytes();
    }
}

/// The texture is half a gigabyte: it comes with the first atlas.
bool _makeTexture() {
    if (!gGpu.sprite_atlas_texture) {
        gGpu.sprite_atlas_texture =
            CreateRgbaTexture(CELL_COLUMNS * CELL_SIZE, CELL_ROWS * CELL_SIZE, SDL_GPU_TEXTUREUSAGE_SAMPLER);
    }
    if (!gGpu.sprite_atlas_sampler) {
        SDL_GPUSamplerCreateInfo linear = {};
        linear.min_filter = linear.mag_filter = SDL_GPU_FILTER_LINEAR;
        linear.mipmap_mode = SDL_GPU_SAMPLERMIPMAPMODE_NEAREST;
        linear.address_mode_u = linear.address_mode_v = linear.address_mode_w =
            SDL_GPU_SAMPLERADDRESSMODE_CLAMP_TO_EDGE;
        gGpu.sprite_atlas_sampler = SDL_CreateGPUSampler(gGpu.device, &linear);
    }
    return gGpu.sprite_atlas_texture && gGpu.sprite_atlas_sampler;
}

/// Kept from one atlas to the next: a fresh one costs a page fault for each of its 4000 pages.
struct Upload {
    SDL_GPUTransferBuffer* buffer;
    u32 size;
} _gUpload;

void _releaseUpload() {
    if (_gUpload.buffer) {
        SDL_ReleaseGPUTransferBuffer(gGpu.device, _gUpload.buffer);
        _gUpload = {};
    }
}

/// Maps a buffer of this size for the GPU; null without memory.
u8* _beginUpload(u32 size) {
    if (!_gUpload.buffer || _gUpload.size < size) {
        _releaseUpload();
        SDL_GPUTransferBufferCreateInfo info = {};
        info.usage = SDL_GPU_TRANSFERBUFFERUSAGE_UPLOAD;
        info.size = size;
        _gUpload = {SDL_CreateGPUTransferBuffer(gGpu.device, &info), size};
    }
    // While the GPU still reads the last atlas, another one takes the buffer's place.
    return _gUpload.buffer ? static_cast<u8*>(SDL_MapGPUTransferBuffer(gGpu.device, _gUpload.buffer, true))
                           : nullptr;
}

/// Gives the bits that all of the pictures' pixels have; nothing when it fails.
std::optional<u32> _upload(const Picture& picture) {
    SDL_GPUCommandBuffer* const commands = _makeTexture() ? AcquireCmd() : nullptr;
    u8* const bytes = commands ? _beginUpload(picture.bytes()) : nullptr;
    if (!bytes) {
        return std::nullopt;
    }
    u32 everywhere = ~u32{0};
    _eachStrip(picture.cells(),
               [&](const Strip& strip) { everywhere &= _fillStrip(picture, strip, bytes + strip.offset); });
    SDL_UnmapGPUTransferBuffer(gGpu.device, _gUpload.buffer);

    SDL_GPUCopyPass* const pass = SDL_BeginGPUCopyPass(commands);
    _eachStrip(picture.cells(), [&](const Strip& strip) { _copyStrip(pass, _gUpload.buffer, strip); });
    SDL_EndGPUCopyPass(pass);
    return everywhere;
}

const SpriteAtlas* _find(u64 key) {
    const std::span atlases(gGpu.sprite_atlases, gGpu.sprite_atlas_count);
    const auto atlas = std::ranges::find(atlases, key, &SpriteAtlas::key);
    return atlas == atlases.end() ? nullptr : &*atlas;
}

/// `name` stands for the picture in the log when it is refused.
s32 _store(u64 key, const Picture& picture, const char* name) {
    constexpr const char* FUNCTION = "Vantic_GpuLoadSpriteAtlas";
    if (!picture.isAtlas() || picture.cells() > Vantic_GpuGetSpriteAtlasRoom()) {
        LOG_AS(FUNCTION, VANTIC_WARN, "Invalid or over-budget HD sprite atlas: %s", name);
        return -1;
    }
    const std::optional<u32> everywhere = _upload(picture);
    if (!everywhere) {
        return -1;
    }
    gGpu.sprite_atlases[gGpu.sprite_atlas_count++] = {key, picture.columns(), picture.rows(),
                                                      gGpu.sprite_atlas_cells, *everywhere >= ALPHA};
    gGpu.sprite_atlas_cells += picture.cells();
    gGpu.sprite_atlas_bytes += picture.bytes();
    constexpr u32 MIB_SHIFT = 20;
    LOG_AS(FUNCTION, VANTIC_INFO, "HD sprite atlas %016" PRIx64 ": %dx%d (%zu MiB cached)", key,
           static_cast<s32>(picture.width), static_cast<s32>(picture.height),
           static_cast<size_t>(gGpu.sprite_atlas_bytes >> MIB_SHIFT));
    return 1;
}

} // namespace

s32 Vantic_GpuLoadSpriteAtlas(u64 key, const char* path) {
    if (key == 0 || !path || UsesSoftware()) {
        return 0;
    }
    if (_find(key)) {
        return 1;
    }
    const Surface picture(LoadAtlasImage(path));
    if (!picture) {
        return Surface(LoadHdImage(path)) ? -1 : 0; // there is a picture, but not its references
    }
    return _store(
        key,
        {static_cast<const u8*>(picture->pixels), static_cast<u32>(picture->w), static_cast<u32>(picture->h)},
        path);
}

s32 Vantic_GpuStoreSpriteAtlas(u64 key, const u8* pixels, u32 width, u32 height) {
    if (key == 0 || !pixels || UsesSoftware()) {
        return 0;
    }
    char name[17];
    SDL_snprintf(name, sizeof name, "%016" PRIx64, key);
    return _find(key) ? 1 : _store(key, {pixels, width, height}, name);
}

s32 Vantic_GpuHasSpriteAtlas(u64 key) {
    return _find(key) != nullptr;
}

u32 Vantic_GpuGetSpriteAtlasRoom() {
    return UsesSoftware() || gGpu.sprite_atlas_count >= SPRITE_ATLASES_MAX
               ? 0
               : CELLS_MAX - gGpu.sprite_atlas_cells;
}

void ForgetSpriteAtlases() {
    _releaseUpload();
    gGpu.sprite_atlas_count = gGpu.sprite_atlas_cells = 0;
    gGpu.sprite_atlas_bytes = 0;
    gGpu.next_sprite_atlas = nullptr;
    gGpu.next_sprite_cell = 0;
    gGpu.next_sprite_extension = gGpu.next_sprite_movie = gGpu.next_reflection_tile = false;
}

void Vantic_GpuResetSpriteAtlases() {
    if (!gGpu.device || gGpu.headless_renderer) {
        return;
    }
    Draw_FlushBuffer();
    if (!SubmitCmdAndWait() || !SDL_WaitForGPUIdle(gGpu.device)) {
        LOG(VANTIC_ERROR, "SDL_WaitForGPUIdle: %s", SDL_GetError());
    }
    ForgetSpriteAtlases();
    ReleaseKeptPictures();
}

void Vantic_GpuSelectSpriteAtlas(u64 key, u32 word) {
    gGpu.next_sprite_atlas = nullptr;
    gGpu.next_sprite_extension = word & SELECT_EXTENSION;
    gGpu.next_sprite_movie = gGpu.next_sprite_extension && word & SELECT_MOVIE;
    gGpu.next_reflection_tile = word & SELECT_REFLECTION;
    if (UsesSoftware()) {
        return;
    }
    // Alone, the movie's bit is part of the number, which no atlas then has.
    const u32 number = SELECT_REFLECTION - 1;
    const u32 cell = word & (gGpu.next_sprite_movie ? number : number | SELECT_MOVIE);
    const SpriteAtlas* const atlas = _find(key);
    if (atlas && atlas->columns * atlas->rows > cell) {
        gGpu.next_sprite_atlas = atlas;
        gGpu.next_sprite_cell = cell;
    }
}

s32 Vantic_GpuGetSpriteAtlasesEnabled() {
    return gGpu.sprite_atlases_enabled;
}

void Vantic_GpuSetSpriteAtlasesEnabled(s32 on) {
    if (gGpu.sprite_atlases_enabled != (on != 0)) {
        if (gGpu.device) {
            Draw_FlushBuffer();
        }
        gGpu.sprite_atlases_enabled = on != 0;
    }
}
