// The pictures of Oskvar's organs, as they glow and as they are burnt, and the files that come when an arm is
// torn off.
#include "discmake/content/figures/creatures/oskvar_organs.h"
#include "stages/shelter/shelter_areas.h"

#include "discmake/content/content.h"

#include <algorithm>
#include <cmath>

namespace {

// --- Pictures. The burnt one lies where the game copies it from.

struct Organ {
    FacePicture glows;
    s32 burntX, burntY;
};
constexpr Organ _gOrgans[] = {
    {{ORGAN_RIGHT_SHOULDER, 448, 256, 32, 64}, 480, 256},
    {{ORGAN_LEFT_SHOULDER, 576, 256, 32, 64}, 608, 256},
    {{ORGAN_MAW, 321, 298, 25, 31}, 358, 480},
    {{ORGAN_EYE, 320, 256, 31, 40}, 352, 256},
};
const FacePictureContent _gPlaces[] = {
    FacePictureContent(_gOrgans[0].glows), FacePictureContent(_gOrgans[1].glows),
    FacePictureContent(_gOrgans[2].glows), FacePictureContent(_gOrgans[3].glows)};

/// Veins of light in flesh, or cracks in what is charred.
u8 _shadeAt(float x, float y, bool isBurnt) {
    const float wave = std::sin(7 * x + 2.1f * std::sin(5 * y)) * std::sin(6 * y + 1.7f * std::sin(6 * x));
    const float vein = 1 - std::min(std::abs(wave) * 3, 1.0f), middle = 1 - std::min(x * x + y * y, 1.0f);
    const float light = isBurnt ? 0.16f - 0.14f * vein : 0.55f + 0.3f * middle + 0.3f * vein;
    return static_cast<u8>(std::clamp(std::lround(light * 15), 0L, 15L));
}

std::vector<u16> _paint(const FacePicture& organ, bool isBurnt) {
    const s32 texels = 4 * organ.columns;
    std::vector<u16> words(static_cast<size_t>(organ.columns * organ.rows));
    const auto along = [](s32 at, s32 size) {
        return (static_cast<float>(at) + 0.5f) * 2 / static_cast<float>(size) - 1;
    };
    for (s32 v = 0; v != organ.rows; v++) {
        for (s32 u = 0; u != texels; u++) {
            const u8 shade = _shadeAt(along(u, texels), along(v, organ.rows), isBurnt);
            u16& word = words[static_cast<size_t>(v * organ.columns + u / 4)];
            word = static_cast<u16>(word | shade << u % 4 * 4);
        }
    }
    return words;
}

constexpr DiscPlace OWN_FILE = {.archive = 0, .file = 503500};
/// Nothing more is needed: a torn-off arm shows the grain of all figures.
constexpr s32 FILES_OF_ARMS[] = {19, 20};

void _addFiles(DiscBuilder& discs) {
    const auto add = [&discs](const FacePicture& organ, s32 x, s32 y, bool isBurnt) {
        discs.addChunk(OWN_FILE,
                       paletteChunk(static_cast<u16>(x), static_cast<u16>(y), static_cast<u16>(organ.columns),
                                    static_cast<u16>(organ.rows), _paint(organ, isBurnt)));
    };
    for (const Organ& organ : _gOrgans) {
        add(organ.glows, organ.glows.x, organ.glows.y, false);
        add(organ.glows, organ.burntX, organ.burntY, true);
    }
    for (const s32 file : FILES_OF_ARMS) {
        discs.addChunk({.archive = STAGE_SHELTER, .folder = area::ShelterR48 * 100 + 1, .file = file},
                       {ChunkType::TEXT, {}});
    }
}
const DiscContent _gFiles(_addFiles);

} // namespace
