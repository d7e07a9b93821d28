// The pictures of effects and powers, and their colours: part of the file that every game loads at its start.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/texel_page.h"
#include "gameplay/effects/effect_cells.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

namespace {

// --- Cells

struct Painting {
    EffectStrip strip;
    EffectArt art;
    bool isSmooth = false; // lies on the floor, where a pattern would show
};
constexpr Painting _gPaintings[] = {
    {EFFECT_CELLS_SPLASH, artSplash},       {EFFECT_CELLS_WISP, artSmoke},
    {EFFECT_CELLS_EXPLOSION, artExplosion}, {EFFECT_CELLS_GROUND_GLOW, artGroundGlow, true},
    {EFFECT_CELLS_SPARK, artSpark},         {EFFECT_CELLS_EMBER, artEmber},
    {EFFECT_CELLS_BLOT, artBlot, true},     {EFFECT_CELLS_CHIP, artChip},
    {EFFECT_CELLS_BOLT, artBolt},           {EFFECT_CELLS_FLAME_BALL, artFlameBall},
    {EFFECT_CELLS_MOTE, artMote},           {EFFECT_CELLS_SMALL_FLAME, artFlame},
    {EFFECT_CELLS_STAIN, artStain},         {EFFECT_CELLS_GLOW, artGlow},
    {EFFECT_CELLS_FLARE, artFlare},         {EFFECT_CELLS_WATER, artWater},
    {EFFECT_CELLS_SPARKLE, artSparkle},     {EFFECT_CELLS_PUFF, artPuff},
    {EFFECT_CELLS_CLOUD, artCloud},         {EFFECT_CELLS_JET, artJet},
    {EFFECT_CELLS_LARGE_FLAME, artFlame},   {EFFECT_CELLS_POOL, artPool},
};

/// Levels that lie between two of a palette's 15 are mixed by a pattern of 4 by 4 texels.
u8 _level(float density, s32 u, s32 v) {
    constexpr s32 PATTERN[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
    const float threshold = (static_cast<float>(PATTERN[v & 3][u & 3]) + 0.5f) / 16;
    return static_cast<u8>(std::clamp(std::floor(density * 15 + threshold), 0.0f, 15.0f));
}

void _paint(TexelPage& page, const Painting& painting) {
    const EffectStrip& strip = painting.strip;
    for (s32 cell = 0; cell != strip.count; cell++) {
        const s32 left = strip.u + cell % strip.columns * strip.width;
        const s32 top = strip.v + cell / strip.columns * strip.height;
        for (s32 y = 0; y != strip.height; y++) {
            for (s32 x = 0; x != strip.width; x++) {
                const ArtPoint at = {
                    .x = (static_cast<float>(x) + 0.5f) * 2 / strip.width - 1,
                    .y = (static_cast<float>(y) + 0.5f) * 2 / strip.height - 1,
                    .time =
                        strip.count == 1 ? 0 : static_cast<float>(cell) / static_cast<float>(strip.count - 1),
                    .cell = cell,
                };
                const float density = painting.art(at);
                page.set(left + x, top + y,
                         painting.isSmooth ? _level(density, 1, 2) : _level(density, left + x, top + y));
            }
        }
    }
}

// --- Colours

struct Color {
    float red, green, blue;
};

/// From black over two colours to the brightest one.
struct Ramp {
    Color low, middle, high;
};

constexpr Ramp GREY = {{85, 85, 85}, {170, 170, 170}, {255, 255, 255}};
constexpr Ramp SMOKE = {{22, 22, 22}, {44, 44, 44}, {68, 68, 68}};
constexpr Ramp FIRE = {{120, 26, 4}, {240, 118, 22}, {255, 236, 150}};
/// Many of them together are still yellow, and not white.
constexpr Ramp BLAST = {{110, 22, 0}, {220, 96, 8}, {255, 200, 64}};
constexpr Ramp HOT_FIRE = {{140, 50, 8}, {255, 170, 50}, {255, 250, 210}};
constexpr Ramp GOLD = {{96, 50, 14}, {226, 150, 56}, {255, 244, 190}};
constexpr Ramp YELLOW = {{80, 70, 20}, {210, 190, 80}, {255, 255, 220}};
constexpr Ramp GREEN = {{14, 84, 34}, {70, 200, 96}, {220, 255, 210}};
constexpr Ramp BLUE = {{20, 44, 110}, {80, 140, 240}, {225, 240, 255}};
constexpr Ramp AIR = {{40, 46, 60}, {112, 128, 158}, {222, 236, 255}};
constexpr Ramp VIOLET = {{80, 24, 96}, {190, 90, 210}, {255, 220, 255}};
constexpr Ramp RED = {{96, 8, 10}, {220, 44, 40}, {255, 190, 170}};
constexpr Ramp FLESH = {{44, 2, 1}, {110, 8, 5}, {190, 32, 22}};
/// What is densest is dark: a cloud has no bolts.
constexpr Ramp DEATH = {{34, 56, 26}, {110, 146, 72}, {86, 116, 56}};
/// Shadows take its lower colours away. They are weak greys: strong ones would leave nothing but red of brown
/// ground, and browns nothing but blue of grey ground.
constexpr Ramp FLARE = {{32, 32, 32}, {200, 146, 84}, {255, 246, 212}};
/// Only what is densest shows: the bolts in a cloud.
constexpr Ramp BOLT_BLUE = {{4, 8, 24}, {14, 28, 66}, {220, 240, 255}};
constexpr Ramp BOLT_YELLOW = {{16, 12, 4}, {56, 46, 16}, {255, 250, 200}};

const std::map<u16, Ramp> _gRamps = {
    {EFFECT_PALETTE_GREY, GREY},
    {EFFECT_PALETTE_FIRE, BLAST},
    {EFFECT_PALETTE_FLESH, FLESH},
    {EFFECT_PALETTE_SMOKE, SMOKE},
    {EFFECT_PALETTE_JET, FIRE},
    {0x4283, {{14, 14, 14}, {28, 28, 28}, {42, 42, 42}}}, // blots
    {0x4285, FLESH},                                      // stains: six palettes
    {0x4291, GREEN},
    {0x4286, BLUE},
    {0x4292, VIOLET},
    {0x4287, BLUE}, // bolts
    {EFFECT_PALETTE_FLARE, FLARE},
    {EFFECT_PALETTE_FLARE_HOT, HOT_FIRE},
    {EFFECT_PALETTE_CHIP, FLESH},
    {0x428F, DEATH}, // clouds
    {EFFECT_PALETTE_SHARD, BOLT_BLUE},
    {0x42C1, AIR},  // jets that take any colour
    {0x42C2, GOLD}, // puffs: six palettes
    {0x42C3, VIOLET},
    {0x42CC, GREY},
    {0x42CD, GREEN},
    {0x42CE, BLUE},
    {0x42CF, RED},
    {0x42C5, BLUE},   // sparkles
    {0x42C6, YELLOW}, // motes
    {EFFECT_PALETTE_BOLT, YELLOW},
    {EFFECT_PALETTE_CLOUD_SPARK, BOLT_YELLOW},
    {0x42CB, GREY}, // sparkles that take any brightness: five palettes
    {0x42D0, GOLD},
    {0x42D1, GREEN},
    {0x42D2, BLUE},
    {0x42D3, VIOLET},
    {0x430C, BLUE}, // charges
    {0x430D, FIRE}, // embers
    {0x430F, FIRE}, // their light on the floor
    {0x4310, BLUE}, // glows, two for each colour
    {0x4311, GOLD},
    {0x4312, FIRE},
    {0x4313, GOLD},
};

/// The flames' cells have a palette each: the fire flickers.
constexpr u16 _gFlickeringPalettes[] = {EFFECT_PALETTE_FLAME_BALL, 0x4300};
constexpr s32 FLICKERING_CELLS = 12;

Color _mix(Color a, Color b, float share) {
    return {a.red + (b.red - a.red) * share, a.green + (b.green - a.green) * share,
            a.blue + (b.blue - a.blue) * share};
}

/// The four rows of palettes between the two frame buffers.
class Palettes {
public:
    void set(u16 palette, const Ramp& ramp) {
        u16* const colors = &mRows[static_cast<size_t>((palette >> 6) - TOP) * WIDTH + (palette & 63) * 16u];
        for (s32 level = 1; level != 16; level++) {
            const float place = static_cast<float>(level) / 5;
            const Color color = level <= 5    ? _mix({}, ramp.low, place)
                                : level <= 10 ? _mix(ramp.low, ramp.middle, place - 1)
                                              : _mix(ramp.middle, ramp.high, place - 2);
            const auto bits = [](float light) {
                return static_cast<s32>(std::clamp(light, 0.0f, 255.0f)) / 8;
            };
            colors[level] = static_cast<u16>(TRANSLUCENT | bits(color.blue) << 10 | bits(color.green) << 5 |
                                             bits(color.red));
        }
    }
    Chunk chunk() const { return paletteChunk(0, TOP, WIDTH, ROWS, mRows); }

private:
    static constexpr u16 TOP = 265, ROWS = 4, WIDTH = 320;
    std::array<u16, ROWS* WIDTH> mRows = {};
};

void _addEffects(DiscBuilder& discs) {
    std::map<u16, TexelPage> pages;
    for (const Painting& painting : _gPaintings) {
        _paint(pages[painting.strip.page], painting);
    }
    for (const auto& [x, page] : pages) {
        discs.addChunk(GAME_FILE, page.chunk(x, 0));
    }

    Palettes palettes;
    for (const auto& [palette, ramp] : _gRamps) {
        palettes.set(palette, ramp);
    }
    for (const u16 first : _gFlickeringPalettes) {
        for (s32 cell = 0; cell != FLICKERING_CELLS; cell++) {
            const float heat = cell % 3 == 0 ? 0.6f : cell % 3 == 1 ? 0.0f : 0.3f;
            palettes.set(static_cast<u16>(first + cell),
                         {_mix(FIRE.low, HOT_FIRE.low, heat), _mix(FIRE.middle, HOT_FIRE.middle, heat),
                          _mix(FIRE.high, HOT_FIRE.high, heat)});
        }
    }
    discs.addChunk(GAME_FILE, palettes.chunk());
}
const DiscContent _gEffects(_addEffects);

} // namespace
