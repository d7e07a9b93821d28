// Turns the console's drawing commands into triangles of the batch.
#include "atlas.h"
#include "drawing.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/log.h"
#include "vantic/pgxp.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace {

enum CommandBit : u32 {
    COMMAND_RAW = 1u << 24,        // texels as they are
    COMMAND_SEMI = 1u << 25,       // semi-transparent
    COMMAND_TEXTURED = 1u << 26,   // of lines: a fourth point
    COMMAND_MANY = 1u << 27,       // four corners, or a line of more than two points
    COMMAND_SHADED = 1u << 28,     // a colour for each vertex
    COMMAND_FIXED_SIZE = 3u << 27, // of rectangles: 0 for a size word
};

constexpr u8 OPAQUE = 0xFF, SEMI_TRANSPARENT = 0x80;
constexpr u8 NEUTRAL = 0x80; // leaves a texel as it is
constexpr u16 NO_CLUT = 0xFFFF;
// _checkDepths takes a depth of 0 or less as unknown, and one such corner is enough to drop the
// depths of the whole polygon.
constexpr float NO_DEPTH = -1;
constexpr float NO_CLAMP[4] = {-32768, -32768, 32767, 32767};
// The two COMMAND_FIXED_SIZE bits are the index: code 0x7C has both set and is 16 x 16, while 0
// makes _pushRectangle read a size word.
constexpr s32 FIXED_SIZES[] = {0, 1, 8, 16};
/// Polygons whose depths differ more than that are drawn flat.
constexpr float MAX_DEPTH_RATIO = 8;

constexpr s32 TILE_SIZE = 16, ATLAS_SCALE = CELL_PICTURE / TILE_SIZE;

struct AtlasSelection {
    const SpriteAtlas* atlas;
    u32 cell;
    bool isBackground, isMovie, isReflection;
};

struct Command {
    const u64* words;
    s32 remaining;
    AtlasSelection selection;

    // An entry has 64 bits, and the command word is its low half.
    u32 word(s32 index) const { return static_cast<u32>(words[index]); }
    bool has(u32 bit) const { return word(0) & bit; }
    u32 code() const { return word(0) >> 24; }
    /// The entries that a packet of this length takes: those that there are.
    s32 taken(s32 length) const { return std::min(length, remaining); }
};

/// Each selection counts for one primitive.
AtlasSelection _takeSelection() {
    // Reading a field also clears it, so a later primitive can't inherit the selection.
    // Draw_PushPrim does this before it looks at the code, so even an unsupported command uses the
    // selection up.
    return {std::exchange(gGpu.next_sprite_atlas, nullptr), std::exchange(gGpu.next_sprite_cell, 0),
            std::exchange(gGpu.next_sprite_extension, false), std::exchange(gGpu.next_sprite_movie, false),
            std::exchange(gGpu.next_reflection_tile, false)};
}

void _setColour(BatchVertex& vertex, u32 word) {
    vertex.r = static_cast<u8>(word);
    vertex.g = static_cast<u8>(word >> 8);
    vertex.b = static_cast<u8>(word >> 16);
}

BatchVertex _firstVertex(const Command& command) {
    BatchVertex vertex = {};
    // Vertices start out untextured, without palette, depth or limits on their coordinates. The
    // textured paths overwrite the page and the palette later, which also removes PAGE_UNTEXTURED.
    vertex.clut = NO_CLUT;
    vertex.page = gGpu.cur_tpage | PAGE_UNTEXTURED;
    _setColour(vertex, command.word(0));
    vertex.a = command.has(COMMAND_SEMI) ? SEMI_TRANSPARENT : OPAQUE;
    // The texture window is split into its four bytes, the lowest first.
    for (s32 i = 0; i < 4; i++) {
        vertex.window[i] = static_cast<u8>(gGpu.cur_twin >> i * 8);
    }
    vertex.depth = NO_DEPTH;
    std::copy_n(NO_CLAMP, 4, vertex.clampUv);
    return vertex;
}

void _moveTo(BatchVertex& vertex, s32 x, s32 y) {
    vertex.x = static_cast<s16>(x);
    vertex.y = static_cast<s16>(y);
    // The precise position is taken after the cut to 16 bits, so that both positions agree.
    vertex.preciseX = vertex.x;
    vertex.preciseY = vertex.y;
}

// The vertices must already stand at gGpu.vertex_cur. Offsets count from the first of them: with 8
// vertices in the batch, {0, 1, 2} becomes 8, 9, 10. The indices have to be written before
// Draw_EnqueueBuffer counts the new vertices.
void _enqueue(u32 vertices, std::initializer_list<u16> indices) {
    u16* index = gGpu.index_cur;
    for (const u16 offset : indices) {
        *index++ = static_cast<u16>(gGpu.n_vertices + offset);
    }
    Draw_EnqueueBuffer(vertices, static_cast<u32>(indices.size()));
}

bool _isDithered() {
    return gGpu.s_dither && gGpu.dither_mode != 1;
}

/// The part of video memory that texture coordinates from (u0, v0) to (u1, v1) reach, both included.
SDL_Rect _texels(u32 page, s32 u0, s32 v0, s32 u1, s32 v1) {
    constexpr u32 NO_WINDOW = 0xFFFF;
    // With a texture window, or coordinates that run past 255, the texels read may lie anywhere in
    // the page, so the whole page is taken.
    if (gGpu.cur_twin != NO_WINDOW || u1 > 255 || v1 > 255) {
        u0 = v0 = 0;
        u1 = v1 = 255;
    }
    const s32 depth = page >> 7 & 3;
    // Video memory is counted in units of 16 bits, which hold four texels at depth 0 and two at
    // depth 1. On page 5 at depth 0, u from 10 to 25 covers columns 320 + 2 to 320 + 6, a width of
    // 5.
    const s32 shift = depth == 0 ? 2 : depth == 1 ? 1 : 0;
    const s32 left = static_cast<s32>(page & 15) * 64 + (u0 >> shift);
    const s32 right = static_cast<s32>(page & 15) * 64 + (u1 >> shift);
    return {left, static_cast<s32>(page >> 4 & 1) * 256 + v0, right - left + 1, v1 - v0 + 1};
}

/// The texture must show what was drawn before, and so must the palette.
void _sample(u32 page, u32 clut, const SDL_Rect& texels) {
    // Flushing comes first: draws still waiting in the batch may cover these texels, and sampling
    // before them would show the old picture.
    FlushWhenCovering(texels);
    SampleVram(texels);
    const s32 depth = page >> 7 & 3;
    if (depth < 2) {
        const SDL_Rect palette = {static_cast<s32>(clut & 63) * 16, static_cast<s32>(clut >> 6 & 511),
                                  depth == 0 ? 16 : 256, 1};
        FlushWhenCovering(palette);
        SampleVram(palette);
    }
}

/// A fill as wide as the display also covers what widescreen shows beside it.
void WidenFullWidthFill(BatchVertex* vertices, s32 count) {
    if (!IsSqueezed()) {
        return;
    }
    const auto [low, high] = std::minmax_element(vertices, vertices + count,
                                                 [](const auto& a, const auto& b) { return a.x < b.x; });
    const s32 left = low->x, right = high->x, width = gGpu.display_size[0];
    // This takes a drawn x to a column of the display, as the buffer drawn to need not start at
    // column 0.
    const s32 toDisplay = gGpu.draw_offset[0] - gGpu.display_area[0];
    if (left + toDisplay > 0 || right + toDisplay < width) {
        return;
    }
    const WidescreenPicture* picture = DrawnPicture();
    // The last term is a sixth of the width, rounded up: 320 gives 54, so a fill from 0 to 320
    // becomes -54 to 374. A shifted picture or ws_field adds to it on both sides.
    const s32 margin = (picture ? std::abs(picture->shift) : 0) + (gGpu.ws_field ? 3 : 0) + (width + 5) / 6;
    for (s32 i = 0; i < count; i++) {
        // Corners strictly between the two edges stay where they are, so the inner shape of a
        // polygon is kept.
        const s32 step = vertices[i].x == left ? -margin : vertices[i].x == right ? margin : 0;
        vertices[i].x = static_cast<s16>(vertices[i].x + step);
        vertices[i].preciseX += static_cast<float>(step);
    }
}

void _setAtlasPlace(BatchVertex& vertex, u32 cell, s32 x, s32 y) {
    // The slot number runs along the columns first and then down the rows. The border is skipped,
    // so x and y of 0 meet the first texel of the picture itself, and a tile pixel moves the place
    // by ATLAS_SCALE texels.
    const s32 left = static_cast<s32>(cell % CELL_COLUMNS) * CELL_SIZE + CELL_BORDER;
    const s32 top = static_cast<s32>(cell / CELL_COLUMNS) * CELL_SIZE + CELL_BORDER;
    vertex.atlasU = static_cast<float>(left + x * ATLAS_SCALE) / (CELL_COLUMNS * CELL_SIZE);
    vertex.atlasV = static_cast<float>(top + y * ATLAS_SCALE) / (CELL_ROWS * CELL_SIZE);
}

float _spriteAtlasMode(const AtlasSelection& selection) {
    const bool hasAtlas = selection.atlas && gGpu.sprite_atlases_enabled;
    if (!selection.isBackground) {
        return hasAtlas ? ATLAS_CUTOUT : ATLAS_NONE;
    }
    // A background tile without a usable atlas, or outside widescreen, gets a mode of its own
    // instead of ATLAS_NONE, so it can still be told from an ordinary sprite.
    if (!hasAtlas || !gGpu.widescreen) {
        return ATLAS_MISSING_BACKGROUND;
    }
    return selection.isMovie ? ATLAS_MOVIE : ATLAS_BACKGROUND;
}

// Rectangles

/// Where to cut a blended sprite that overlaps the one before, as the letters of a line do; 0 when it
/// doesn't. What overlaps needs a layer of its own, which is then that strip and not each whole letter.
s32 _cutColumn(const SDL_Rect& sprite) {
    static SDL_Rect last;
    // The sprite is remembered even when nothing is cut, so the comparison is with the letter just
    // before.
    const SDL_Rect before = std::exchange(last, sprite);
    // The cut is the near edge of the other sprite, or its far edge when this one starts inside
    // it. After a letter at 10 that is 8 wide, one at 16 is cut at 18 - 16 = 2. Sprites that
    // merely touch give 0 or the full width, and neither is cut.
    const s32 cut = (sprite.x < before.x ? before.x : before.x + before.w) - sprite.x;
    return sprite.y == before.y && sprite.h == before.h && cut > 0 && cut < sprite.w ? cut : 0;
}

/// With a picture that hides all beneath it, there is nothing to blend.
u16 _pictureBits(const SpriteAtlas* atlas) {
    return atlas && atlas->isOpaque ? PAGE_OPAQUE_PICTURE : u16{0};
}

/// Draws the columns from `left` up to `right` of the rectangle at this corner.
void _pushColumns(const Command& command, const BatchVertex& corner, s32 left, s32 right, s32 height) {
    BatchVertex* vertices = gGpu.vertex_cur;
    // Bit 0 of i picks the right side and bit 1 the bottom, so the corners go top left, top right,
    // bottom left, bottom right. Texture coordinates move by the same distance as the position,
    // which keeps the two strips of a cut sprite in step.
    for (s32 i = 0; i < 4; i++) {
        const s32 across = i & 1 ? right : left, down = i & 2 ? height : 0;
        BatchVertex& vertex = vertices[i] = corner;
        _moveTo(vertex, corner.x + across, corner.y + down);
        vertex.u = static_cast<u16>(corner.u + across);
        vertex.v = static_cast<u16>(corner.v + down);
        if (const SpriteAtlas* atlas = command.selection.atlas) {
            _setAtlasPlace(vertex, command.selection.cell + atlas->firstSlot, across, down);
        }
    }
    if (!command.has(COMMAND_TEXTURED)) {
        WidenFullWidthFill(vertices, 4);
    }
    _enqueue(4, {0, 1, 2, 1, 3, 2});
}

s32 _pushRectangle(const Command& command) {
    const bool isTextured = command.has(COMMAND_TEXTURED);
    const s32 size = FIXED_SIZES[command.word(0) >> 27 & 3];
    // These are the command, the position, the texture word if there is one and the size word if
    // the size isn't fixed, which is then the last. A textured sprite of free size has 4 entries
    // with its size in entry 3.
    const s32 length = 2 + isTextured + (size == 0);
    // Nothing is drawn from an incomplete packet, and the caller is told that the rest is used up.
    if (command.remaining < length) {
        return command.remaining;
    }
    const u32 sizeWord = command.word(length - 1);
    const s32 width = size ? size : static_cast<s16>(sizeWord);
    const s32 height = size ? size : static_cast<s16>(sizeWord >> 16);
    // An empty rectangle draws nothing but its entries still count, or the next command would be
    // read from the middle of this one.
    if (width <= 0 || height <= 0) {
        return length;
    }

    BatchVertex corner = _firstVertex(command);
    const bool isTile = command.code() >= 0x7C;
    if (isTextured) {
        const u32 texture = command.word(2);
        corner.u = texture & 0xFF;
        corner.v = texture >> 8 & 0xFF;
        corner.clut = static_cast<u16>(texture >> 16);
        corner.page = gGpu.cur_tpage;
        if (command.has(COMMAND_RAW)) {
            corner.r = corner.g = corner.b = NEUTRAL;
        }
        const SDL_Rect texels =
            _texels(corner.page, corner.u, corner.v, corner.u + width - 1, corner.v + height - 1);
        if (isTile) {
            corner.atlasMode = _spriteAtlasMode(command.selection);
            corner.page |= _pictureBits(command.selection.atlas);
        }
        // This must precede _pushColumns, since it may flush the batch and the vertices are
        // written at its current end. A tile in ATLAS_BACKGROUND mode samples no video memory
        // here.
        if (!isTile || !command.selection.atlas) {
            _sample(corner.page, corner.clut, texels);
        } else if (corner.atlasMode != ATLAS_BACKGROUND) {
            SampleVram(texels); // such tiles show the very picture that they cover
        }
        if (IsSqueezed()) {
            // The limits are the first and last texel of the sprite, so u of 32 and a width of 16
            // allow 32 to 47. They keep interpolated coordinates from reaching the texels next to
            // it.
            corner.clampUv[0] = corner.u;
            corner.clampUv[1] = corner.v;
            corner.clampUv[2] = static_cast<float>(corner.u + width - 1);
            corner.clampUv[3] = static_cast<float>(corner.v + height - 1);
        }
    }

    _moveTo(corner, commandCoordinate(command.word(1)), commandCoordinate(command.word(1) >> 16));
    // Other sprites never reach _cutColumn, so they don't disturb the letter remembered there.
    const bool isLetter = isTextured && !isTile && command.has(COMMAND_SEMI);
    const s32 cut = isLetter ? _cutColumn({corner.x, corner.y, width, height}) : 0;
    if (cut > 0) {
        _pushColumns(command, corner, 0, cut, height);
    }
    _pushColumns(command, corner, cut, width, height);
    return length;
}

// Lines

/// A line covers its end pixel, one pixel thick across its major direction.
void _pushSegment(const BatchVertex& start, const BatchVertex& end) {
    // The end moves one pixel on along the major direction, and the other two corners lie one
    // pixel across it. A line from a point to itself counts as not steep and going right, so it
    // still covers one pixel.
    const s32 width = end.x - start.x, height = end.y - start.y;
    const bool isSteep = std::abs(width) < std::abs(height);
    const s32 stepX = isSteep ? 0 : width < 0 ? -1 : 1;
    const s32 stepY = !isSteep ? 0 : height < 0 ? -1 : 1;
    BatchVertex* vertices = gGpu.vertex_cur;
    vertices[0] = vertices[3] = start;
    vertices[1] = vertices[2] = end;
    _moveTo(vertices[1], end.x + stepX, end.y + stepY);
    _moveTo(vertices[2], end.x + stepX + isSteep, end.y + stepY + !isSteep);
    _moveTo(vertices[3], start.x + isSteep, start.y + !isSteep);
    _enqueue(4, {0, 1, 2, 0, 2, 3});
}

s32 _pushLine(const Command& command) {
    const bool isShaded = command.has(COMMAND_SHADED);
    // Bit 26 means a fourth point here and not a texture. Either of the bits for longer lines also
    // brings an end word, because has() is true when any of the given bits is set.
    const s32 points = !command.has(COMMAND_MANY) ? 2 : command.has(COMMAND_TEXTURED) ? 4 : 3;
    const s32 stride = isShaded ? 2 : 1;
    const bool hasEndWord = command.has(COMMAND_MANY | COMMAND_TEXTURED);

    BatchVertex start = _firstVertex(command);
    if (_isDithered()) {
        start.page |= PAGE_DITHERED;
    }
    // Whatever points are present get drawn, unlike a rectangle or polygon, which is dropped when
    // cut short. The first point just sets the start. A shaded line has its colours at entries 0,
    // 2, 4 and its positions at 1, 3, 5, the first colour being in the command word.
    for (s32 i = 0; i < points && 1 + i * stride < command.remaining; i++) {
        BatchVertex end = start;
        if (isShaded) {
            _setColour(end, command.word(i * stride));
        }
        const u32 position = command.word(1 + i * stride);
        _moveTo(end, commandCoordinate(position), commandCoordinate(position >> 16));
        if (i > 0) {
            _pushSegment(start, end);
        }
        start = end;
    }
    // A shaded line of four points takes 8 entries and the end word, a plain one of three points 4
    // and the end word.
    return command.taken((isShaded ? 2 * points : 1 + points) + hasEndWord);
}

// Polygons

/// Reads a vertex with its texture coordinates; `extra` is the palette or texture page beside them. False
/// when its position is known to whole pixels only.
bool writePacket(BatchVertex& vertex, const Command& command, s32 index, u32* extra) {
    const u32 position = command.word(index);
    vertex.x = commandCoordinate(position);
    vertex.y = commandCoordinate(position >> 16);
    // The lookup goes by the address of the entry as well as by its value, so it needs the
    // original packet and not a copy.
    const s32 known = pgxp_active ? Vantic_PgxpLookupVertex(command.words + index, position, &vertex.preciseX,
                                                            &vertex.preciseY, &vertex.depth)
                                  : 0;
    if (known == 0) {
        // An unknown position is put at the middle of its pixel.
        vertex.preciseX = vertex.x + 0.5f;
        vertex.preciseY = vertex.y + 0.5f;
        vertex.depth = NO_DEPTH;
    }
    if (command.has(COMMAND_TEXTURED)) {
        const u32 texture = command.word(index + 1);
        vertex.u = texture & 0xFF;
        vertex.v = texture >> 8 & 0xFF;
        *extra = texture >> 16;
    }
    return known == 1;
}

/// The console steps attributes from pixel to pixel in 12 fractional bits. Its rounded steps span a plane,
/// whose values at the vertices let the GPU find the same value at each pixel.
void SetPolygonAttributes(BatchVertex* triangle) {
    constexpr s32 ATTRIBUTES = 5;
    constexpr double ONE = 4096;
    double values[3][ATTRIBUTES];
    for (s32 i = 0; i < 3; i++) {
        const BatchVertex& vertex = triangle[i];
        const s32 attributes[ATTRIBUTES] = {vertex.u, vertex.v, vertex.r, vertex.g, vertex.b};
        std::copy_n(attributes, ATTRIBUTES, values[i]);
    }
    const BatchVertex &v0 = triangle[0], &v1 = triangle[1], &v2 = triangle[2];
    // The stepping starts from the leftmost corner. Rounded steps give slightly different values
    // from another start, so this choice changes the result.
    const s32 reference = v0.x < v1.x ? (v2.x < v0.x ? 2 : 0) : (v1.x < v2.x ? 1 : 2);
    const double x1 = v1.x - v0.x, y1 = v1.y - v0.y, x2 = v2.x - v0.x, y2 = v2.y - v0.y;
    const double area = x1 * y2 - x2 * y1;

    // All these numbers are whole and small enough for a double to divide them exactly.
    double stepX[ATTRIBUTES] = {}, stepY[ATTRIBUTES] = {};
    if (area != 0) {
        for (s32 i = 0; i < ATTRIBUTES; i++) {
            const double a1 = values[1][i] - values[0][i], a2 = values[2][i] - values[0][i];
            // The cast drops the fraction towards zero. If u rises from 0 to 1 over 3 pixels, the
            // step is 4096 / 3 = 1365 and not 1365.33. A triangle without area keeps steps of 0,
            // so it has the value of its reference corner throughout.
            stepX[i] = static_cast<double>(static_cast<s64>((a1 * y2 - a2 * y1) * ONE / area));
            stepY[i] = static_cast<double>(static_cast<s64>((x1 * a2 - x2 * a1) * ONE / area));
        }
    }
    const float lowU = std::min({v0.u, v1.u, v2.u}), lowV = std::min({v0.v, v1.v, v2.v});
    const float highU = std::max({v0.u, v1.u, v2.u}), highV = std::max({v0.v, v1.v, v2.v});
    for (s32 i = 0; i < 3; i++) {
        BatchVertex& vertex = triangle[i];
        const double x = vertex.x - triangle[reference].x, y = vertex.y - triangle[reference].y;
        float stepped[ATTRIBUTES];
        for (s32 a = 0; a < ATTRIBUTES; a++) {
            // Half a unit is added at the start. In the example above the far corner gets (2048 +
            // 3 * 1365) / 4096, about 1.4998, where exact steps would give 1.5.
            const double start = values[reference][a] * ONE + ONE / 2;
            stepped[a] = static_cast<float>((start + x * stepX[a] + y * stepY[a]) / ONE);
        }
        vertex.stepU = stepped[0];
        vertex.stepV = stepped[1];
        std::copy_n(stepped + 2, 3, vertex.stepRgb);
        vertex.clampUv[0] = lowU;
        vertex.clampUv[1] = lowV;
        vertex.clampUv[2] = highU;
        vertex.clampUv[3] = highV;
    }
}

/// Depths count only where every corner has one, and where they are of like size.
void _checkDepths(BatchVertex* vertices, s32 corners, bool isModel) {
    float low = 1e30f, high = 0;
    for (s32 i = 0; i < corners; i++) {
        low = std::min(low, vertices[i].depth);
        high = std::max(high, vertices[i].depth);
    }
    // Since low is the minimum, a single corner without depth is enough. Depths of a model also
    // need geometry_correction.
    const bool isUnknown = low <= 0 || (isModel && !gGpu.geometry_correction);
    const bool isExtreme = high > MAX_DEPTH_RATIO * low;
    for (s32 i = 0; i < corners; i++) {
        // Equal depths at the corners give a flat polygon: 1, 5 and 9 become 1, 1 and 1, because 9
        // is more than 8 times 1.
        vertices[i].depth = isUnknown ? NO_DEPTH : isExtreme ? 1 : vertices[i].depth;
    }
}

/// The tile lies on a grid of 16 pixels across, and of 16 pixels from line 8 on.
void _setAtlasPolygon(BatchVertex* vertices, s32 corners, const AtlasSelection& selection,
                      bool isReflection) {
    // Clearing the low bits rounds down for negative positions too, so -3 belongs to the tile at
    // -16.
    const s32 x = vertices[0].x & ~(TILE_SIZE - 1), y = vertices[0].y;
    const s32 row = isReflection ? vertices[0].v & 15 : (y & 15) ^ 8;
    for (s32 i = 0; i < corners; i++) {
        _setAtlasPlace(vertices[i], selection.cell + selection.atlas->firstSlot, vertices[i].x - x,
                       row + vertices[i].y - y);
        vertices[i].atlasMode = isReflection ? ATLAS_BACKGROUND : ATLAS_CUTOUT;
    }
}

s32 _pushPolygon(const Command& command) {
    const bool isTextured = command.has(COMMAND_TEXTURED), isShaded = command.has(COMMAND_SHADED);
    const bool isRaw = isTextured && command.has(COMMAND_RAW);
    const s32 corners = command.has(COMMAND_MANY) ? 4 : 3;
    const s32 stride = 1 + isTextured + isShaded;
    // A shaded polygon has its first colour in the command word, which its stride already counts;
    // otherwise that word comes on top. A textured quad has 4 * 2 + 1 = 9 entries, a shaded
    // triangle 3 * 2 = 6.
    const s32 length = corners * stride + !isShaded;
    if (command.remaining < length) {
        return command.remaining;
    }

    // The corners are gathered here and not in the batch, because _sample may flush and move
    // gGpu.vertex_cur.
    BatchVertex polygon[4];
    polygon[0] = _firstVertex(command);
    if (isRaw) {
        polygon[0].r = polygon[0].g = polygon[0].b = NEUTRAL;
    }
    // The first corner brings the palette and the second the texture page. Without a texture,
    // entry 0 keeps NO_CLUT.
    u32 extra[4] = {NO_CLUT};
    bool isModel = true;
    for (s32 i = 0; i < corners; i++) {
        if (i > 0) {
            polygon[i] = polygon[0];
            if (isShaded && !isRaw) {
                _setColour(polygon[i], command.word(i * stride));
            }
        }
        // One corner whose lookup doesn't return 1 is enough to make this no model.
        isModel &= writePacket(polygon[i], command, 1 + i * stride, &extra[i]);
    }

    const AtlasSelection& selection = command.selection;
    // Both cases are textured quads, told apart by the semi-transparent bit: 0x2D for the
    // reflection, 0x2E or 0x2F for the overlay.
    const bool isReflection =
        command.code() == 0x2D && command.remaining > 8 && selection.isReflection && selection.isBackground;
    const bool isOverlay = selection.isReflection && (command.code() | 1) == 0x2F;
    const bool hasAtlas = selection.atlas && gGpu.sprite_atlases_enabled && (isReflection || isOverlay);
    u32 page = polygon[0].page;
    if (isTextured) {
        page = extra[1] & 0x1FF;
        // For a triangle, corners - 1 names the third corner twice, which changes neither bound.
        const auto [u0, u1] = std::minmax({polygon[0].u, polygon[1].u, polygon[2].u, polygon[corners - 1].u});
        const auto [v0, v1] = std::minmax({polygon[0].v, polygon[1].v, polygon[2].v, polygon[corners - 1].v});
        // A reflection with an atlas samples no video memory, while an overlay still does.
        if (!hasAtlas || isOverlay) {
            _sample(page, extra[0], _texels(page, u0, v0, u1, v1));
        }
    } else {
        // This has to come before SetPolygonAttributes, which works out its steps from the final
        // positions.
        WidenFullWidthFill(polygon, corners);
    }
    _checkDepths(polygon, corners, isModel);
    if (hasAtlas) {
        _setAtlasPolygon(polygon, corners, selection, isReflection);
    }

    const bool canDither = !isRaw && (isShaded || isTextured) && _isDithered();
    page |= (canDither ? PAGE_DITHERED : 0) | (isReflection ? 0 : PAGE_POLYGON) | (isModel ? PAGE_MODEL : 0) |
            (hasAtlas ? _pictureBits(selection.atlas) : 0);
    for (BatchVertex& vertex : polygon) {
        vertex.page = static_cast<u16>(page);
        vertex.clut = static_cast<u16>(extra[0]);
    }
    BatchVertex* vertices = gGpu.vertex_cur;
    std::copy_n(polygon, 3, vertices);
    SetPolygonAttributes(vertices);
    if (corners == 3) {
        _enqueue(3, {0, 1, 2});
        return length;
    }
    // The second triangle is 1, 3, 2 of the quad. Its corners are stored again instead of shared,
    // since the steps and texture limits belong to one triangle and differ between the two.
    vertices[3] = polygon[1];
    vertices[4] = polygon[3];
    vertices[5] = polygon[2];
    SetPolygonAttributes(vertices + 3);
    _enqueue(6, {0, 1, 2, 3, 4, 5});
    return length;
}

} // namespace

s32 Draw_PushPrim(const u64* words, s32 remaining) {
    if (UsesSoftware()) {
        return Software_PushPrim(words, remaining);
    }
    // The longest primitive is a line of three segments.
    if (gGpu.n_vertices + 12 > BATCH_VERTICES || gGpu.n_indices + 18 > BATCH_INDICES) {
        Draw_FlushBuffer();
    }
    interpolation_packet_current = words;
    const Command command = {words, remaining, _takeSelection()};
    // The top three bits name the kind: 0x20 to 0x3F are polygons, 0x40 to 0x5F lines and 0x60 to
    // 0x7F rectangles. The result is the number of entries used, by which the caller finds the
    // next command.
    switch (command.code() >> 5) {
    case 1:
        return _pushPolygon(command);
    case 2:
        return _pushLine(command);
    case 3:
        return _pushRectangle(command);
    default:
        LOG(VANTIC_WARN, "code %02X not supported", command.code());
        // The length of an unknown command can't be told, so one entry is skipped.
        return 1;
    }
}
