// Decodes the pictures of high-definition packs. Their size is known from the first bytes, and a picture that
// is too large is refused before any of it is decoded.
#include "vantic/hd_image.h"

#include "atlas.h"
#include "vantic/os.h"
#include "vantic/types.h"

#include <SDL3/SDL.h>
#include <cstdio>
#include <png.h>
#include <string>
#include <string_view>
#include <thread>
#include <webp/decode.h>

namespace {

constexpr u32 WIDEST = 4096, HIGHEST = 16384, PIXELS_MAX = 33'554'432;
/// An atlas has two halves, its pictures and the texels that they stand for: this is the limit of one.
constexpr u32 HIGHEST_HALF = 8192;
constexpr std::string_view WEBP = ".webp", PNG = ".png", REFERENCE = ".ref.png";
constexpr size_t LONGEST_STEM = 4087;

bool _isWithinBounds(u32 width, u32 height) {
    return width > 0 && height > 0 && width <= WIDEST && height <= HIGHEST && width * height <= PIXELS_MAX;
}

Surface _makeSurface(u32 width, u32 height) {
    return Surface(
        SDL_CreateSurface(static_cast<s32>(width), static_cast<s32>(height), SDL_PIXELFORMAT_RGBA32));
}

/// Where a decoder puts its picture: a new one, or the half of an atlas.
struct Target {
    SDL_Surface* half = nullptr;
    Surface picture = nullptr;

    /// Null when there is no room for a picture of this size.
    SDL_Surface* make(u32 width, u32 height) {
        if (half) {
            return static_cast<u32>(half->w) == width && static_cast<u32>(half->h) == height ? half : nullptr;
        }
        picture = _makeSurface(width, height);
        return picture.get();
    }
};

bool _endsWith(std::string_view path, std::string_view extension) {
    return path.size() >= extension.size() && SDL_strncasecmp(path.data() + path.size() - extension.size(),
                                                              extension.data(), extension.size()) == 0;
}

// --- WebP

struct WebpFile {
    explicit WebpFile(const char* path) : bytes(static_cast<u8*>(SDL_LoadFile(path, &size)), SDL_free) {
        s32 wide = 0, high = 0;
        if (bytes && WebPGetInfo(bytes.get(), size, &wide, &high) &&
            _isWithinBounds(static_cast<u32>(wide), static_cast<u32>(high))) {
            width = static_cast<u32>(wide);
            height = static_cast<u32>(high);
        }
    }
    bool decode(Target& target) const {
        const SDL_Surface* const picture = width ? target.make(width, height) : nullptr;
        return picture &&
               WebPDecodeRGBAInto(bytes.get(), size, static_cast<u8*>(picture->pixels),
                                  static_cast<size_t>(picture->pitch) * picture->h, picture->pitch);
    }

    size_t size = 0;
    std::unique_ptr<u8, decltype(&SDL_free)> bytes;
    u32 width = 0, height = 0; // 0 for a damaged file, or one that is too large
};

bool _readWebp(const char* path, Target& target) {
    return WebpFile(path).decode(target);
}

// --- PNG

/// Whatever the file holds becomes four channels of eight bits, with the values as they stand in it.
void _askForRgba(png_struct* png, png_info* info) {
    constexpr u32 OPAQUE = 0xFF;
    png_set_expand(png);
    png_set_scale_16(png);
    png_set_gray_to_rgb(png);
    png_set_add_alpha(png, OPAQUE, PNG_FILLER_AFTER);
    png_set_interlace_handling(png);
    png_read_update_info(png, info);
}

/// Any damage ends this by a long jump out of the library: nothing here may need a destructor.
bool _decodePng(png_struct* png, png_info* info, std::FILE* file, Target& target) {
    if (setjmp(png_jmpbuf(png))) {
        return false;
    }
    png_init_io(png, file);
    png_set_user_limits(png, WIDEST, HIGHEST);
    png_read_info(png, info);
    const u32 width = png_get_image_width(png, info), height = png_get_image_height(png, info);
    if (!_isWithinBounds(width, height)) {
        return false;
    }
    const s32 passes =
        png_get_interlace_type(png, info) == PNG_INTERLACE_ADAM7 ? PNG_INTERLACE_ADAM7_PASSES : 1;
    _askForRgba(png, info);
    const SDL_Surface* const picture = target.make(width, height);
    if (!picture) {
        return false;
    }
    for (s32 pass = 0; pass < passes; pass++) {
        u8* line = static_cast<u8*>(picture->pixels);
        for (u32 y = 0; y < height; y++, line += picture->pitch) {
            png_read_row(png, line, nullptr);
        }
    }
    png_read_end(png, nullptr);
    return true;
}

bool _readPng(const char* path, Target& target) {
    const std::unique_ptr<std::FILE, s32 (*)(std::FILE*)> file(std::fopen(path, "rb"), std::fclose);
    if (!file) {
        return false;
    }
    // The library would write its messages to the error stream, where the packs' own say what matters.
    const auto fail = [](png_struct* png, const char*) { png_longjmp(png, 1); };
    const auto ignore = [](png_struct*, const char*) {};
    png_struct* png = png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, fail, ignore);
    png_info* info = png ? png_create_info_struct(png) : nullptr;
    const bool isWhole = info && _decodePng(png, info, file.get(), target);
    png_destroy_read_struct(&png, &info, nullptr);
    return isWhole;
}

// --- BMP

bool _bmpIsWithinBounds(SDL_IOStream* file) {
    constexpr u32 OLDEST_HEADER = 12; // its sizes have 16 bits
    constexpr s64 HEADER_AT = 14;
    u32 headerSize = 0, width = 0, height = 0;
    if (SDL_SeekIO(file, HEADER_AT, SDL_IO_SEEK_SET) < 0 || !SDL_ReadU32LE(file, &headerSize)) {
        return false;
    }
    if (headerSize == OLDEST_HEADER) {
        u16 size[2] = {};
        if (!SDL_ReadU16LE(file, &size[0]) || !SDL_ReadU16LE(file, &size[1])) {
            return false;
        }
        width = size[0];
        height = size[1];
    } else if (!SDL_ReadU32LE(file, &width) || !SDL_ReadU32LE(file, &height)) {
        return false;
    }
    // Lines from the top down have a height below 0.
    const u32 lines = static_cast<s32>(height) < 0 ? 0 - height : height;
    return _isWithinBounds(width, lines) && SDL_SeekIO(file, 0, SDL_IO_SEEK_SET) == 0;
}

bool _readBmp(const char* path, Target& target) {
    const std::unique_ptr<SDL_IOStream, decltype(&SDL_CloseIO)> file(SDL_IOFromFile(path, "rb"), SDL_CloseIO);
    if (!file || !_bmpIsWithinBounds(file.get())) {
        return false;
    }
    const Surface picture(SDL_LoadBMP_IO(file.get(), false));
    target.picture.reset(picture ? SDL_ConvertSurface(picture.get(), SDL_PIXELFORMAT_RGBA32) : nullptr);
    return target.picture != nullptr;
}

// --- Both halves of an atlas

/// A part of the atlas, as a picture that shares its pixels.
Surface _halfOf(const SDL_Surface& atlas, bool isLower) {
    const s32 height = atlas.h / 2;
    u8* const pixels =
        static_cast<u8*>(atlas.pixels) + (isLower ? static_cast<size_t>(atlas.pitch) * height : 0);
    return Surface(SDL_CreateSurfaceFrom(atlas.w, height, atlas.format, pixels, atlas.pitch));
}

} // namespace

SDL_Surface* LoadHdImage(const char* path) {
    const auto read = _endsWith(path, WEBP) ? _readWebp : _endsWith(path, PNG) ? _readPng : _readBmp;
    Target target;
    return read(path, target) ? target.picture.release() : nullptr;
}

SDL_Surface* LoadAtlasImage(const char* path) {
    if (!_endsWith(path, WEBP)) {
        return LoadHdImage(path);
    }
    const std::string stem(path, std::string_view(path).size() - WEBP.size());
    const WebpFile file(path);
    if (stem.size() > LONGEST_STEM || file.width == 0 || file.height > HIGHEST_HALF ||
        file.width % CELL_SIZE != 0 || file.height % CELL_SIZE != 0) {
        return nullptr;
    }
    Surface atlas = _makeSurface(file.width, 2 * file.height);
    const Surface upper = atlas ? _halfOf(*atlas, false) : nullptr,
                  lower = atlas ? _halfOf(*atlas, true) : nullptr;
    if (!upper || !lower) {
        return nullptr;
    }
    // Decoding is most of the time that a new view takes, and each half takes as long as the other.
    bool hasReferences = false;
    std::thread reader([&] {
        Vantic_OsThreadBegin();
        Target target = {.half = lower.get()};
        hasReferences = _readPng((stem + std::string(REFERENCE)).c_str(), target);
    });
    Target target = {.half = upper.get()};
    const bool hasPictures = file.decode(target);
    reader.join();
    return hasPictures && hasReferences ? atlas.release() : nullptr;
}
