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
/// Of an atlas: the references of its cells fill the other half.
constexpr s32 HIGHEST_HALF = 8192;
constexpr std::string_view WEBP = ".webp", PNG = ".png", REFERENCE = ".ref.png";
constexpr size_t LONGEST_STEM = 4087;

bool _isWithinBounds(u32 width, u32 height) {
    return width > 0 && height > 0 && width <= WIDEST && height <= HIGHEST && width * height <= PIXELS_MAX;
}

Surface _makeSurface(u32 width, u32 height) {
    return Surface(
        SDL_CreateSurface(static_cast<s32>(width), static_cast<s32>(height), SDL_PIXELFORMAT_RGBA32));
}

bool _endsWith(std::string_view path, std::string_view extension) {
    return path.size() >= extension.size() && SDL_strncasecmp(path.data() + path.size() - extension.size(),
                                                              extension.data(), extension.size()) == 0;
}

// --- WebP

Surface _readWebp(const char* path) {
    size_t size = 0;
    const std::unique_ptr<void, decltype(&SDL_free)> file(SDL_LoadFile(path, &size), SDL_free);
    const u8* const bytes = static_cast<const u8*>(file.get());
    s32 width = 0, height = 0;
    if (!bytes || !WebPGetInfo(bytes, size, &width, &height) ||
        !_isWithinBounds(static_cast<u32>(width), static_cast<u32>(height))) {
        return nullptr;
    }
    Surface picture = _makeSurface(static_cast<u32>(width), static_cast<u32>(height));
    if (!picture || !WebPDecodeRGBAInto(bytes, size, static_cast<u8*>(picture->pixels),
                                        static_cast<size_t>(picture->pitch) * picture->h, picture->pitch)) {
        return nullptr;
    }
    return picture;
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
bool _decodePng(png_struct* png, png_info* info, std::FILE* file, SDL_Surface** picture) {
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
    *picture = _makeSurface(width, height).release();
    if (!*picture) {
        return false;
    }
    for (s32 pass = 0; pass < passes; pass++) {
        u8* line = static_cast<u8*>((*picture)->pixels);
        for (u32 y = 0; y < height; y++, line += (*picture)->pitch) {
            png_read_row(png, line, nullptr);
        }
    }
    png_read_end(png, nullptr);
    return true;
}

Surface _readPng(const char* path) {
    const std::unique_ptr<std::FILE, s32 (*)(std::FILE*)> file(std::fopen(path, "rb"), std::fclose);
    if (!file) {
        return nullptr;
    }
    // The library would write its messages to the error stream, where the packs' own say what matters.
    const auto fail = [](png_struct* png, const char*) { png_longjmp(png, 1); };
    const auto ignore = [](png_struct*, const char*) {};
    png_struct* png = png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, fail, ignore);
    png_info* info = png ? png_create_info_struct(png) : nullptr;
    SDL_Surface* decoded = nullptr;
    const bool isWhole = info && _decodePng(png, info, file.get(), &decoded);
    png_destroy_read_struct(&png, &info, nullptr);
    Surface picture(decoded);
    return isWhole ? std::move(picture) : nullptr;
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

Surface _readBmp(const char* path) {
    const std::unique_ptr<SDL_IOStream, decltype(&SDL_CloseIO)> file(SDL_IOFromFile(path, "rb"), SDL_CloseIO);
    if (!file || !_bmpIsWithinBounds(file.get())) {
        return nullptr;
    }
    const Surface picture(SDL_LoadBMP_IO(file.get(), false));
    return Surface(picture ? SDL_ConvertSurface(picture.get(), SDL_PIXELFORMAT_RGBA32) : nullptr);
}

// --- Both halves of an atlas

Surface _stack(const SDL_Surface& upper, const SDL_Surface& lower) {
    if (upper.w != lower.w || upper.h != lower.h || upper.h > HIGHEST_HALF || upper.w % CELL_SIZE != 0 ||
        upper.h % CELL_SIZE != 0) {
        return nullptr;
    }
    Surface atlas = _makeSurface(static_cast<u32>(upper.w), 2 * static_cast<u32>(upper.h));
    if (atlas) {
        const size_t half = static_cast<size_t>(upper.pitch) * upper.h;
        SDL_memcpy(atlas->pixels, upper.pixels, half);
        SDL_memcpy(static_cast<u8*>(atlas->pixels) + half, lower.pixels, half);
    }
    return atlas;
}

} // namespace

SDL_Surface* LoadHdImage(const char* path) {
    const auto read = _endsWith(path, WEBP) ? _readWebp : _endsWith(path, PNG) ? _readPng : _readBmp;
    return read(path).release();
}

SDL_Surface* LoadAtlasImage(const char* path) {
    if (!_endsWith(path, WEBP)) {
        return LoadHdImage(path);
    }
    const std::string stem(path, std::string_view(path).size() - WEBP.size());
    if (stem.size() > LONGEST_STEM) {
        return nullptr;
    }
    // Decoding is most of the time that a new view takes, and each half takes as long as the other.
    Surface lower;
    std::thread reader([&] {
        Vantic_OsThreadBegin();
        lower = _readPng((stem + std::string(REFERENCE)).c_str());
    });
    const Surface upper = _readWebp(path);
    reader.join();
    return upper && lower ? _stack(*upper, *lower).release() : nullptr;
}
