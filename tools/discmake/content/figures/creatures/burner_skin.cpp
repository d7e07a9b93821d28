// Paints the burner's skin twice: creased hide, and crusts of char over the fire within.
#include "discmake/content/figures/creatures/burner_skin.h"

#include "discmake/content/content.h"
#include "discmake/content/rooms/kit/views/video_memory.h"
#include "discmake/content/tables/array_content.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace {

// The game paints all of it over at once. The upper half is the body's, the lower one that of its limbs.
constexpr TexelArea SKIN = {384, 256, 30, 130};
// A word holds four texels of 4 bits, so 30 columns make 120 texels across, and each half gets 65
// of the 130 rows. Keep SKIN.rows even, or its last row belongs to neither half.
constexpr s32 WIDTH = 4 * SKIN.columns, HEIGHT = SKIN.rows / 2;
constexpr u16 PALETTE_X = 16, PALETTE_Y = 255;
// The row sits from bit 6 up and the column counts in steps of 16, so PALETTE_X must be a multiple
// of 16: here 255 << 6 | 1 is 16321.
constexpr u32 PALETTE = PALETTE_Y << 6 | PALETTE_X / 16;

const FacePictureContent _gPlaces[] = {
    FacePictureContent({BURNER_BODY_PICTURE, SKIN.x, SKIN.y, SKIN.columns, HEIGHT, PALETTE}),
    FacePictureContent({BURNER_LIMB_PICTURE, SKIN.x, SKIN.y + HEIGHT, SKIN.columns, HEIGHT, PALETTE})};
constexpr RoomTexels ON_BALCONY = {STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony, SKIN};
const PlaceOfCode _gPaintsOver(ON_BALCONY);
const SharedPlace _gIsPaintedOver(ON_BALCONY);

// --- Crusts: each texel belongs to the nearest of some points. The picture's ends fit one another.

constexpr s32 COLUMNS = 4, ROWS = 2;

// The same cell and seed give the same number, from 0 to just below 1, so neighbouring texels
// agree on where a point lies.
float _random(s32 column, s32 row, u32 seed) {
    u32 hash =
        static_cast<u32>(column) * 0x8DA6B343u ^ static_cast<u32>(row) * 0xD8163841u ^ seed * 0xCB1AB31Fu;
    hash = (hash ^ hash >> 13) * 0x5BD1E995u;
    return static_cast<float>((hash ^ hash >> 15) & 0xFFFF) / 65536;
}

struct Crust {
    float toSeam; // 0 on it
    float tone;   // its own, from 0 to 1
    float heat;   // below it, likewise
};
// Each half has points and tones of its own, from seeds 1 to 3 and 5 to 7; the grain's seed 9 is
// clear of both.
Crust _crustAt(float u, float v, u32 half) {
    const float x = u * COLUMNS / WIDTH, y = v * ROWS / HEIGHT;
    float first = 9, second = 9, tone = 0;
    for (s32 row = static_cast<s32>(y) - 1; row <= static_cast<s32>(y) + 1; row++) {
        for (s32 column = static_cast<s32>(x) - 1; column <= static_cast<s32>(x) + 1; column++) {
            // The index wraps but the position does not: at the left end, column -1 borrows the
            // point of column 3 and still lies to the left. Adding COLUMNS first keeps the
            // remainder from being negative.
            const s32 i = (column + COLUMNS) % COLUMNS, k = (row + ROWS) % ROWS;
            const float distance = std::hypot(static_cast<float>(column) + _random(i, k, 4 * half + 1) - x,
                                              static_cast<float>(row) + _random(i, k, 4 * half + 2) - y);
            // This must come before `first` changes, as a nearer point pushes the old first down
            // to second: from 0.5 and 0.8, a distance of 0.3 leaves 0.3 and 0.5, and one of 0.6
            // leaves 0.5 and 0.6.
            second = std::min(second, std::max(first, distance));
            if (distance < first) {
                first = distance;
                tone = _random(i, k, 4 * half + 3);
            }
        }
    }
    constexpr float TURN = 2 * std::numbers::pi_v<float>;
    // It makes whole turns across the width and the height, so the heat fits at the ends too. The
    // heat stays within 0.2 and 1.
    const float wave =
        std::sin(TURN * (u / WIDTH + static_cast<float>(half) / 3)) * std::cos(TURN * v / HEIGHT);
    return {second - first, tone, 0.6f + 0.4f * wave};
}

// --- Colours: char, six of hide, and the fire from its edge to its heart

constexpr std::array<u16, 16> _palette() {
    constexpr u8 LEVELS[16][3] = {{2, 2, 2},   {4, 3, 3},   {6, 4, 4},   {8, 6, 5},   {10, 7, 6}, {12, 8, 7},
                                  {14, 9, 8},  {16, 11, 9}, {10, 2, 1},  {15, 3, 1},  {20, 5, 1}, {25, 8, 2},
                                  {30, 12, 2}, {31, 17, 4}, {31, 23, 8}, {31, 29, 16}};
    std::array<u16, 16> colors = {};
    for (size_t i = 0; i != colors.size(); i++) {
        // Five bits for each, with red lowest: {31, 29, 16} becomes 17343.
        colors[i] = static_cast<u16>(LEVELS[i][0] | LEVELS[i][1] << 5 | LEVELS[i][2] << 10);
    }
    return colors;
}
constexpr float HIDE = 2, HIDE_TONES = 5, FIRE = 8, FIRE_TONES = 7;

// A crease is darkest on the seam and gone 0.2 of a cell away. With tone 0.5 and no grain the seam
// gives 2 + 5 * 0.25 = 3.25; the clamp keeps the hide within colours 2 to 7.
float _hideAt(const Crust& crust, float grain) {
    const float crease = std::min(crust.toSeam * 5, 1.0f);
    return HIDE + HIDE_TONES * std::clamp(0.25f + 0.45f * crease + 0.3f * (crust.tone - 0.5f) + 0.3f * grain,
                                          0.0f, 1.0f);
}
/// The fire shows between the crusts: wide here, and hardly there.
float _burntAt(const Crust& crust, float grain) {
    // From 0.05 of a cell where it is coolest to 0.3 where it is hottest. It is never 0, so the
    // division below holds; at heat 1 the colour falls from 15 on the seam to 8 at the edge.
    const float wide = 0.04f + 0.26f * crust.heat * crust.heat;
    if (crust.toSeam < wide) {
        return FIRE + FIRE_TONES * crust.heat * (1 - crust.toSeam / wide);
    }
    return std::clamp(0.6f + 1.4f * grain + 0.5f * crust.tone, 0.0f, 2.0f);
}

// Both skins get their crusts from the same points, so the fire breaks out along the creases of
// the hide.
std::vector<u16> _paint(float (*toneAt)(const Crust& crust, float grain)) {
    std::vector<u16> words(static_cast<size_t>(SKIN.columns * SKIN.rows));
    for (s32 v = 0; v != SKIN.rows; v++) {
        for (s32 u = 0; u != WIDTH; u++) {
            const Crust crust =
                _crustAt(static_cast<float>(u), static_cast<float>(v % HEIGHT), static_cast<u32>(v / HEIGHT));
            const float grain = _random(u, v, 9) - 0.5f;
            const u32 tone = static_cast<u32>(std::clamp(std::lround(toneAt(crust, grain)), 0L, 15L));
            u16& word = words[static_cast<size_t>(v * SKIN.columns + u / 4)];
            // The leftmost texel takes the lowest bits: u = 6 goes to bits 8 to 11 of its row's
            // word 1. The words have to start at zero, as the texels are only added in.
            word = static_cast<u16>(word | tone << u % 4 * 4);
        }
    }
    return words;
}

const ArrayContent _gBurnt("actor_403100_image_21954", [] { return bytesOf(_paint(_burntAt)); });

void _addSkin(DiscBuilder& discs) {
    constexpr DiscPlace OWN_FILE = {.archive = 0, .file = 403100};
    const std::vector<u16> hide = _paint(_hideAt);
    const std::span<const u16> body = std::span(hide).first(hide.size() / 2),
                               limbs = std::span(hide).last(hide.size() / 2);
    discs.addChunk(OWN_FILE, paletteChunk(SKIN.x, SKIN.y, SKIN.columns, HEIGHT, body));
    discs.addChunk(OWN_FILE, paletteChunk(SKIN.x, SKIN.y + HEIGHT, SKIN.columns, HEIGHT, limbs));
    // The burnt skin brings no colours along, so this palette holds the fire's too, though the
    // hide uses only 2 to 7.
    discs.addChunk(OWN_FILE, paletteChunk(PALETTE_X, PALETTE_Y, 16, 1, _palette()));
}
const DiscContent _gSkin(_addSkin);

} // namespace
