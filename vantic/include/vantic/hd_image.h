// Pictures of high-definition packs. Every one comes as SDL_PIXELFORMAT_RGBA32, and on any thread.
#pragma once

#include <SDL3/SDL_surface.h>
#include <memory>

struct SurfaceDelete {
    void operator()(SDL_Surface* surface) const { SDL_DestroySurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceDelete>;

/// Reads a WebP, PNG or BMP, as its name ends. Null when it is damaged or too large.
SDL_Surface* LoadHdImage(const char* path);
/// Reads an atlas: its pictures, and below them the texels that they stand for. Of a WebP, these are in the
/// ".ref.png" beside it. Null when either half is unusable.
SDL_Surface* LoadAtlasImage(const char* path);
