// The flying boss's texture. When it turns pale the game lays another one over it, with other colours; while
// it dives its face is another one. Its models name places of this texture in place of colours.
#include "discmake/content/figures/creatures/flying_boss_skin.h"

#include "discmake/content/content.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/tables/array_content.h"
#include "main/models/tmd_packets.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

using namespace flying_boss;

// --- Its skin: a cell of 32 by 32 texels for each colour

constexpr u32 COLORS[] = {PALE, SHELL, EDGE, BELLY, BONE, BLADE, HAIR, SINEW, VEIL, DARK, GLOW};

// A texel's byte is its cell times 16 plus a level of light, so 16 cells of 16 levels fill a
// palette of 256 colours. Four columns of 32 texels make the skin 128 texels wide.
constexpr s32 CELL = 32, COLUMNS = 4, CELLS = 16, LEVELS = 16;
constexpr s32 FACE_CELLS[] = {4,
                              5}; // their place holds a part of the calm face, and their colours are its own

// Cells 4 and 5 are passed over: BONE, at index 4, gets cell 6, and GLOW, at index 10, gets cell
// 12.
constexpr s32 _cellOf(size_t color) {
    return static_cast<s32>(color < 4 ? color : color + 2);
}

/// A texture page with a byte a texel: from x 320 of video memory on.
constexpr s32 PAGE = 256, SKIN_AT = 128;
using Page = std::array<u8, PAGE * PAGE>;

/// How light a texel is, of 16 levels.
s32 _levelOf(Material material, s32 u, s32 v, bool isPale) {
    const auto wave = [](float at) { return std::sin(at); };
    const float x = static_cast<float>(u), y = static_cast<float>(v);
    // Waves bent by other waves give spots without a plain grid. The product stays between -1 and
    // 1, so it moves the base of 0.72 by 0.1 at most.
    const float mottled = wave(0.9f * x + 1.7f * wave(0.55f * y)) * wave(0.8f * y + 1.3f * wave(0.7f * x));
    float light = 0.72f + 0.1f * mottled;
    switch (material) {
    case Material::CHITIN:
        // Bands of 11 rows: two dark ones, then a slope that grows lighter, from about 0.02 in the
        // third row to 0.09 in the last.
        light += (v % 11 < 2 ? -0.3f : 0.1f * static_cast<float>(v % 11) / 11) + 0.05f * mottled;
        break;
    case Material::HAIR:
        light += 0.16f * wave(2.3f * x + 0.3f * wave(0.4f * y));
        break;
    case Material::CLOTH:
        light += 0.2f * wave(0.45f * x + 0.12f * y);
        break;
    case Material::METAL:
        light += 0.14f * wave(1.9f * x) - (u % 13 == 0 ? 0.2f : 0);
        break;
    case Material::HIDE:
        light += 0.16f * mottled;
        break;
    default:
        break;
    }
    // Cracks
    const float crack = std::abs(wave(0.33f * x + 2.4f * wave(0.21f * y)) - wave(0.29f * y));
    // A crack runs where the two waves nearly meet. It takes half of the full light away, so 0.72
    // falls to 0.22: level 3 in place of 11.
    light -= isPale && crack < 0.12f ? 0.5f : 0;
    // Above 15 the byte would run into the next cell's colours.
    return std::clamp(static_cast<s32>(light * LEVELS), 1, LEVELS - 1);
}

void _paintSkin(Page& page, s32 left, s32 top, bool isPale) {
    for (size_t color = 0; color != std::size(COLORS); color++) {
        const s32 cell = _cellOf(color);
        for (s32 v = 0; v != CELL; v++) {
            for (s32 u = 0; u != CELL; u++) {
                const s32 x = left + cell % COLUMNS * CELL + u, y = top + cell / COLUMNS * CELL + v;
                page[static_cast<size_t>(y * PAGE + x)] =
                    static_cast<u8>(cell * LEVELS + _levelOf(materialOf(COLORS[color]), u, v, isPale));
            }
        }
    }
}

// --- Its face, in the pieces that the game copies. Their places are words: two texels wide

struct Feature {
    s32 u, v, width, height;
};
// In each of these pieces u and width are even, since a copy in video memory moves whole words.
constexpr Feature EYES_SHOWN = {2, 82, 42, 10}, EYES_CALM = {2, 243, 42, 10}, EYES_DIVING = {68, 98, 42, 10};
// MOUTH_CALM covers x 126 to 171 and y 171 to 191, so nearly all of it lies in cells 4 and 5 of
// the skin, which begin at x 128, y 160. That is why no colour of COLORS may be painted there.
constexpr Feature MOUTH_SHOWN = {2, 100, 46, 21}, MOUTH_CALM = {126, 171, 46, 21},
                  MOUTH_DIVING = {94, 2, 46, 21};
// The first bytes of cells 4 and 5: 64 and 80. The painters add a level of 0 to 15 to them.
constexpr u8 SKIN_TONE = 4 * LEVELS, LIGHT_TONE = 5 * LEVELS;

u8 _eyesAt(float x, float y, bool isDiving) {
    // Measured from the middle of the nearer eye, so one formula draws both as mirror images.
    const float side = std::abs(x) - 0.5f;
    const float lid = isDiving ? 0.95f : 0.34f; // half shut while it hangs there
    const float slant = y + 0.6f * side * (isDiving ? 1.6f : 0.5f);
    // Below 1 lies the inside of an ellipse, a third wide to either side and as high as the lid
    // lets it be.
    const float eye = side * side * 9 + slant * slant / (lid * lid);
    if (eye < 1) {
        return static_cast<u8>(LIGHT_TONE + std::lround(15 - 7 * eye));
    }
    // A ring of level 4 around the eye, out to 1.9, sets it off from the skin, which fades from 12
    // in the middle to 10 at the sides.
    return static_cast<u8>(SKIN_TONE + std::lround(eye < 1.9f ? 4 : 12 - 2 * std::abs(x)));
}
u8 _mouthAt(float x, float y, bool isDiving) {
    const float open = isDiving ? 0.75f : 0.1f;
    const float lips = y - 0.12f * x * x;
    const float mouth = x * x / (isDiving ? 0.5f : 0.22f) + lips * lips / (open * open);
    if (mouth < 1) {
        // The limit swings between 0.16 and 0.36 along x, which cuts points into the upper and the
        // lower edge.
        const bool isTooth = isDiving && std::abs(lips) > 0.36f - 0.2f * std::abs(std::sin(16 * x));
        return static_cast<u8>(isTooth ? SKIN_TONE + 15 : LIGHT_TONE + (isDiving ? 4 : 2));
    }
    return static_cast<u8>(SKIN_TONE + std::lround(std::clamp(12.5f - 2.6f * std::abs(x), 1.0f, 15.0f)));
}

void _paintFeature(Page& page, const Feature& at, u8 (*paint)(float x, float y, bool isDiving),
                   bool isDiving) {
    for (s32 v = 0; v != at.height; v++) {
        for (s32 u = 0; u != at.width; u++) {
            // Takes the middle of a texel into -1 to 1. For a width of 42 the first is at -0.976
            // and the last at 0.976, so both halves come out alike.
            const auto along = [](s32 place, s32 size) {
                return (static_cast<float>(place) + 0.5f) * 2 / static_cast<float>(size) - 1;
            };
            page[static_cast<size_t>((at.v + v) * PAGE + at.u + u)] =
                paint(along(u, at.width), along(v, at.height), isDiving);
        }
    }
}

// --- On the disc

/// A face keeps its colour where the game's light is full.
std::array<u16, CELLS * LEVELS> _palette(bool isPale) {
    // Cells 13 to 15 have no colour, and their entries stay 0.
    std::array<u16, CELLS* LEVELS> colors = {};
    const auto set = [&](s32 cell, u32 color, float least) {
        for (s32 level = 0; level != LEVELS; level++) {
            const float light = least + (1 - least) * static_cast<float>(level) / (LEVELS - 1);
            const auto channel = [&](u32 shift) {
                const float own = static_cast<float>(color >> shift & 0xFF);
                // Pale channels are pressed into a narrow light band: 0 becomes 150, and 255
                // becomes 221.
                const float shown = isPale ? 0.28f * own + 150 : own;
                // Dividing by 8 brings a channel to five bits. The factors may lift it past 31,
                // which would spill into the next channel without the clamp.
                return static_cast<u16>(std::clamp(shown * GRAIN_LIGHT * light * 1.3f / 8, 1.0f, 31.0f));
            };
            colors[static_cast<size_t>(cell * LEVELS + level)] =
                static_cast<u16>(TRANSLUCENT | channel(0) | channel(8) << 5 | channel(16) << 10);
        }
    };
    // This loop leaves cells 4 and 5 out, so the face's colours are set after it. The second of
    // them starts darker, at 0.05, because the inside of the mouth uses its low levels.
    for (size_t color = 0; color != std::size(COLORS); color++) {
        set(_cellOf(color), COLORS[color], 0.15f);
    }
    set(FACE_CELLS[0], PALE, 0.2f);
    set(FACE_CELLS[1], GLOW, 0.05f);
    return colors;
}

// Two texels to a word, the left one in the low byte. The width has to be even, or the last word
// would take a texel from beyond the piece.
std::vector<u16> _wordsOf(const Page& page, s32 left, s32 top, s32 width, s32 height) {
    std::vector<u16> words;
    for (s32 v = top; v != top + height; v++) {
        for (s32 u = left; u != left + width; u += 2) {
            const size_t at = static_cast<size_t>(v * PAGE + u);
            words.push_back(static_cast<u16>(page[at] | page[at + 1] << 8));
        }
    }
    return words;
}

void _addPictures(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 0, .file = 403600};
    constexpr u16 SKINS_X = 448, PALE_Y = 0, NORMAL_Y = 128, WORDS = 64;
    for (const bool isPale : {true, false}) {
        Page page = {};
        _paintSkin(page, SKIN_AT, SKIN_AT, isPale);
        _paintFeature(page, EYES_SHOWN, _eyesAt, false);
        _paintFeature(page, EYES_CALM, _eyesAt, false);
        _paintFeature(page, EYES_DIVING, _eyesAt, true);
        _paintFeature(page, MOUTH_SHOWN, _mouthAt, false);
        _paintFeature(page, MOUTH_CALM, _mouthAt, false);
        _paintFeature(page, MOUTH_DIVING, _mouthAt, true);
        // Just the lower right quarter goes here, 64 words by 128 rows, and the two looks lie one
        // above the other. The quarter holds part of the calm mouth, so the pale page needs its
        // face painted too.
        discs.addChunk(FILE, imageChunk(SKINS_X, isPale ? PALE_Y : NORMAL_Y, WORDS, SKIN_AT,
                                        _wordsOf(page, SKIN_AT, SKIN_AT, 2 * WORDS, SKIN_AT)));
        discs.addChunk(FILE, paletteChunk(0, isPale ? 253 : 254, CELLS * LEVELS, 1, _palette(isPale)));
        // The whole page goes out once, in its normal look. Its place, x 320 and y 256, and its
        // palette's row 249 are what TPAGE and CLUT in _arraysOf name: they must change together.
        if (!isPale) {
            discs.addChunk(FILE, imageChunk(320, 256, 2 * WORDS, PAGE, _wordsOf(page, 0, 0, PAGE, PAGE)));
            discs.addChunk(FILE, paletteChunk(0, 249, CELLS * LEVELS, 1, _palette(false)));
        }
    }
}
const DiscContent _gPictures(_addPictures);

// --- Models that show this texture, and are drawn in ways of their own

struct Corner {
    s32 u, v;
};

/// As it lies flat on the axis along which it looks most.
std::array<Corner, 4> _cornersOf(const Face& face) {
    const Point normal = cross(face.at[1] - face.at[0], face.at[2] - face.at[0]);
    const float x = std::abs(normal.x), y = std::abs(normal.y), z = std::abs(normal.z);
    float u[4] = {}, v[4] = {}, left = 1e9f, right = -1e9f, top = 1e9f, bottom = -1e9f;
    for (u32 i = 0; i != face.corners; i++) {
        // The axis on which the normal is longest is dropped. This test and the next can't both
        // hold, so z stands in for x or for y but not for both: a normal of (0, 9, 2) gives u from
        // x and v from z.
        u[i] = x > z && x >= y ? face.at[i].z : face.at[i].x;
        v[i] = y > x && y > z ? face.at[i].z : face.at[i].y;
        left = std::min(left, u[i]), right = std::max(right, u[i]);
        top = std::min(top, v[i]), bottom = std::max(bottom, v[i]);
    }
    Feature at = {0, 0, CELL - 1, CELL - 1};
    // Units to a texel, at least 16, so that a small face takes a part of its cell and isn't given
    // the whole pattern: 160 units get 10 texels, while 960 get 30.
    float texelU = std::max((right - left) / (CELL - 2), 16.0f),
          texelV = std::max((bottom - top) / (CELL - 2), 16.0f);
    if (face.color == EYES || face.color == MOUTH) {
        at = face.color == EYES ? EYES_SHOWN : MOUTH_SHOWN;
        // A picture is stretched over its patch from edge to edge, whatever the patch's size.
        texelU = (right - left) / static_cast<float>(at.width - 1);
        texelV = (bottom - top) / static_cast<float>(at.height - 1);
    } else {
        // A colour that isn't in COLORS ends up as the last one, GLOW.
        const size_t color = static_cast<size_t>(std::ranges::find(COLORS, face.color) - std::begin(COLORS));
        const s32 cell = _cellOf(std::min(color, std::size(COLORS) - 1));
        at.u = SKIN_AT + cell % COLUMNS * CELL;
        at.v = SKIN_AT + cell / COLUMNS * CELL;
    }
    std::array<Corner, 4> corners = {};
    for (u32 i = 0; i != face.corners; i++) {
        // Offsets in a cell end at 30, so a corner doesn't touch the neighbouring cell, and the
        // sums fit the byte that the stream has for them.
        corners[i] = {at.u + static_cast<s32>((u[i] - left) / texelU),
                      at.v + static_cast<s32>((v[i] - top) / texelV)};
    }
    return corners;
}

/// A model that shows it.
struct Skinned {
    std::string_view key;
    u32 variant = 0;                  // of its drawing: TMD_KIND_VARIANTS
    s32 pagesRight = 0, rowsDown = 0; // by which the game moves its textures
};
constexpr u32 SINKS_AWAY = 0x8000, ENDS_AT_FLOOR = 0x20000;
// A key is both the name of a figure and the beginning of the names of its five arrays.
constexpr Skinned _gSkinned[] = {
    {"yrel_body", ENDS_AT_FLOOR},
    {"actor_403600_model_199B8", SINKS_AWAY},
    {"actor_303600_model_02DD0", SINKS_AWAY},
    {"shelter_b2_pod_bottom_model_0A2A0", 0, -15, 2},
    {"shelter_b2_pod_bottom_model_0A68C", 0, -15, 2},
    {"shelter_b2_pod_bottom_model_0AA08", 0, -15, 2},
    {"shelter_b2_pod_bottom_model_0AE48", 0, -15, 2},
};

RecordArrays _arraysOf(const Figure& figure, const Skinned& how) {
    // Bits of the console's texture page: x in steps of 64, y 256, and eight bits a texel. The
    // palette's row stands above six bits of x.
    constexpr s32 TPAGE = 320 / 64 | 1 << 4 | 1 << 7, CLUT = 249 << 6; // a byte a texel
    std::vector<TmdBone> skeleton;
    std::vector<u32> partVertices, stream;
    std::vector<SVECTOR> vertices, normals;
    const auto rounded = [](float value) { return static_cast<s16>(std::lround(value)); };
    // Gives the byte offset of a vector in its list, adding it if it isn't there yet. Vectors are
    // compared after rounding. Offsets are later packed into 16 bits, so a list has room for 8192
    // vectors of 8 bytes.
    const auto add = [&](std::vector<SVECTOR>& list, size_t from, Point p, float scale) {
        const SVECTOR vector = {rounded(p.x * scale), rounded(p.y * scale), rounded(p.z * scale), 0};
        const auto isSame = [&vector](const SVECTOR& other) {
            return other.vx == vector.vx && other.vy == vector.vy && other.vz == vector.vz;
        };
        const auto found = std::find_if(list.begin() + static_cast<std::ptrdiff_t>(from), list.end(), isSame);
        const size_t index = static_cast<size_t>(found - list.begin());
        if (found == list.end()) {
            list.push_back(vector);
        }
        return static_cast<u32>(index * sizeof(SVECTOR));
    };
    for (const FigurePart& part : figure) {
        addBone(skeleton, {rounded(part.at.x), rounded(part.at.y), rounded(part.at.z), 0},
                static_cast<s32>(part.parent));
        const size_t first = vertices.size();
        // Quads and triangles need packets of different kinds, so each sort gets a run with its
        // own header, and a sort without faces gets none.
        for (const u32 corners : {4u, 3u}) {
            const u32 kind = how.variant | (corners == 4 ? 0x78u : 0x38u);
            const TmdElement shape = tmdElement(kind);
            const u32 count = static_cast<u32>(std::ranges::count(part.solid, corners, &Face::corners));
            if (count == 0) {
                continue;
            }
            stream.insert(stream.end(), {kind, 0, shape.words | count << 16});
            for (const Face& face : part.solid) {
                if (face.corners != corners) {
                    continue;
                }
                std::array<u32, 8> references = {};
                for (u32 i = 0; i != corners; i++) {
                    // Vertices are shared within a part only, because each part counts its own;
                    // normals are shared by the whole model.
                    references[i] = add(vertices, first, face.at[i], 1);
                    references[corners + i] = add(normals, 0, face.normals[i], 4096 * LAMP_SHARE);
                }
                for (u32 word = 0; word != corners; word++) {
                    // Vertices come first, then normals, two to a word. A triangle's middle word
                    // therefore holds its third vertex and its first normal.
                    stream.push_back(references[2 * word] | references[2 * word + 1] << 16);
                }
                const std::array<Corner, 4> at = _cornersOf(face);
                const auto place = [&at](size_t i) { return static_cast<u32>(at[i].u | at[i].v << 8); };
                // The game's move is taken off beforehand: with rowsDown 2 the palette is named as
                // row 247, and the game brings it to 249. A triangle's fourth place is 0.
                stream.insert(stream.end(), {place(0) | static_cast<u32>(CLUT - 64 * how.rowsDown) << 16,
                                             place(1) | static_cast<u32>(TPAGE - how.pagesRight) << 16,
                                             place(2) | place(3) << 16});
            }
        }
        stream.push_back(TMD_STREAM_GROUP_END);
        partVertices.push_back(static_cast<u32>(vertices.size() - first));
    }
    stream.push_back(TMD_STREAM_END);
    // This order has to match ENDINGS in _find, which picks an array by its index.
    return {bytesOf(skeleton), bytesOf(partVertices), bytesOf(vertices), bytesOf(normals), bytesOf(stream)};
}

/// Their figures have these colours for whoever looks at them by themselves.
ArrayMaker _find(std::string_view key) {
    constexpr std::string_view ENDINGS[] = {"_skeleton", "_partVerts", "_verts", "_normals", "_stream"};
    for (const Skinned& model : _gSkinned) {
        // The cut is held to the key's length, since substr throws beyond the end. What is left
        // must be one whole ending: "yrel_body_verts" gives array 2.
        const auto ending = std::ranges::find(ENDINGS, key.substr(std::min(model.key.size(), key.size())));
        if (key.starts_with(model.key) && ending != std::end(ENDINGS)) {
            const size_t array = static_cast<size_t>(ending - std::begin(ENDINGS));
            // The model is built anew for each array that is asked for, and one of the five is
            // kept.
            return [=] { return _arraysOf(figureNamed(model.key), model)[array]; };
        }
    }
    return nullptr;
}
const ArrayContents _gModels(_find);

} // namespace
