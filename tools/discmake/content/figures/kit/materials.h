// What figures are made of. A face's colour also names its material, whose grain it tints:
//
//     constexpr u32 SHELL = chitin(58, 66, 92), BELLY = hide(150, 120, 96);
//
// A plain color() is smooth. The grain is one texture for all figures of the disc, in shades of grey.
#pragma once

#include "discmake/chunks.h"
#include "discmake/content/figures/kit/shapes.h"

enum class Material : u8 {
    SMOOTH, // a little uneven
    FLESH,  // mottled skin
    CLOTH,  // folds
    HAIR,   // strands from top to bottom; fur
    HIDE,   // creased and spotted
    CHITIN, // plates with dark seams
    METAL,  // scratched
    SCALES,
};
constexpr u32 MATERIALS = 8;

constexpr u32 madeOf(Material material, u32 color) {
    return (color & 0xFFFFFF) | static_cast<u32>(material) << 24;
}
constexpr Material materialOf(u32 color) {
    return static_cast<Material>(color >> 24 & (MATERIALS - 1));
}
constexpr u32 flesh(u32 red, u32 green, u32 blue) {
    return madeOf(Material::FLESH, color(red, green, blue));
}
constexpr u32 cloth(u32 red, u32 green, u32 blue) {
    return madeOf(Material::CLOTH, color(red, green, blue));
}
constexpr u32 hair(u32 red, u32 green, u32 blue) {
    return madeOf(Material::HAIR, color(red, green, blue));
}
constexpr u32 hide(u32 red, u32 green, u32 blue) {
    return madeOf(Material::HIDE, color(red, green, blue));
}
constexpr u32 chitin(u32 red, u32 green, u32 blue) {
    return madeOf(Material::CHITIN, color(red, green, blue));
}
constexpr u32 metal(u32 red, u32 green, u32 blue) {
    return madeOf(Material::METAL, color(red, green, blue));
}
constexpr u32 scales(u32 red, u32 green, u32 blue) {
    return madeOf(Material::SCALES, color(red, green, blue));
}
/// Lights of the helicopter have a palette of their own, by which the game turns them on and off.
constexpr u32 FLASHES = 1u << 27;
/// A darker or lighter tone of the same material.
constexpr u32 shaded(u32 from, u32 percent) {
    const auto level = [=](u32 shift) { return (from >> shift & 0xFF) * percent / 100; };
    return madeOf(materialOf(from), color(level(0), level(8), level(16)));
}

/// How far the game moves the textures of some figures from where their models look for them: pages to the
/// right, and rows of palettes down.
struct TextureShift {
    u8 pages = 0, rows = 0;
};
constexpr TextureShift OF_HEROINE = {6, 0}, OF_COMPANION = {4, 6}; // body and hands, but no weapons
constexpr TextureShift OF_WAVE_SLOUCH = {2, 4}, OF_WAVE_SUCKLERCEPH = {3, 5};
/// The colours of all figures, for a file whose palettes a room moves down.
Chunk figurePalette();
/// The grain once more, on another page of the same row, for a creature that the game moves from there to the
/// usual one.
Chunk figureGrain(u16 pageX);

/// Of all light in a room, figures are shown a quarter everywhere: too little where a room is bright. So the
/// grain makes them this much lighter, and lamps reach them that much less: in their full light a face has
/// its own colour, and in the shade it isn't black.
constexpr float GRAIN_LIGHT = 25.0f / 16, LAMP_SHARE = 0.52f;

/// The texture words of a face, as a model's elements hold them.
struct GrainPlace {
    u32 words[3];
};
/// `texel` is how many units one covers.
GrainPlace grainPlace(const Face& face, float texel, TextureShift shift);
