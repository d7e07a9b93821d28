// The cells of all effects and powers, each strip in one of its palettes.
#include "contact_sheet/contact_sheet.h"
#include "gameplay/effects/effect_cells.h"
#include "vantic/libgpu.h"

#include <algorithm>

namespace {

/// A column of palettes, for strips whose cells have one each.
enum Palettes { ONE_PALETTE, PALETTE_FOR_EACH };

// Lays the cells of a strip out in a grid and adds them to a dark ground. The strip needs at least
// one cell, as its count becomes a divisor.
ContactPicture _take(const EffectStrip& strip, u16 palette, Palettes palettes) {
    RECT screen = {0, 0, CONTACT_WIDTH, CONTACT_HEIGHT};
    DRAWENV environment;
    SetDefDrawEnv(&environment, 0, 0, CONTACT_WIDTH, CONTACT_HEIGHT);
    ClearImage(&screen, 20, 24, 32);
    PutDrawEnv(&environment);

    // One or two cells share a row; more go in rows of four, the last perhaps not full: 6 cells
    // give (6 + 3) / 4 = 2 rows.
    const s32 columns = strip.count <= 2 ? strip.count : 4, rows = (strip.count + columns - 1) / columns;
    // The smaller of two widths: a column's share, and the one at which the cell's height still
    // fits its row. The 4 pixels taken off are the gap between cells.
    const s32 width =
        std::min(CONTACT_WIDTH / columns, CONTACT_HEIGHT / rows * strip.width / strip.height) - 4;
    const s32 height = width * strip.height / strip.width;
    for (s32 i = 0; i != strip.count; i++) {
        // With PALETTE_FOR_EACH the number grows with the cell: the third cell of the large flame
        // takes 0x4300 + 2.
        const EffectCell cell = effectCell(
            strip, i, static_cast<u16>(palette + (palettes == PALETTE_FOR_EACH ? i : 0)), BLEND_ADD);
        POLY_FT4 quad;
        SetPolyFT4(&quad);
        // Without this bit the blending chosen for the cell's page has no effect.
        SetSemiTrans(&quad, 1);
        // Shows the texels as they are, so the quad's colour needn't be set.
        SetShadeTex(&quad, 1);
        quad.tpage = cell.page;
        quad.clut = cell.clut;
        quad.u0 = quad.u2 = cell.u;
        quad.v0 = quad.v1 = cell.v;
        // The last texel of the cell, not the one after it: a cell 64 wide at 192 ends at 255,
        // while 256 would wrap to 0 in a u8.
        quad.u1 = quad.u3 = static_cast<u8>(cell.u + strip.width - 1);
        quad.v2 = quad.v3 = static_cast<u8>(cell.v + strip.height - 1);
        // Column and row come from the index: with four columns, cell 5 stands in column 1 of row
        // 1.
        quad.x0 = quad.x2 = static_cast<s16>(2 + i % columns * (width + 4));
        quad.x1 = quad.x3 = static_cast<s16>(quad.x0 + width);
        quad.y0 = quad.y1 = static_cast<s16>(2 + i / columns * (height + 4));
        quad.y2 = quad.y3 = static_cast<s16>(quad.y0 + height);
        // Drawn directly, without an ordering table, so the quad can be a local that each turn of
        // the loop fills anew.
        DrawPrim(&quad);
    }
    ContactPicture picture(CONTACT_WIDTH * CONTACT_HEIGHT);
    StoreImage(&screen, picture.data());
    DrawSync(0);
    return picture;
}

ContactShot _strip(const char* name, const EffectStrip& strip, u16 palette, Palettes palettes = ONE_PALETTE) {
    // Captures by value copy the strip itself, not the reference. The drawing waits until the shot
    // is taken, and the effects' textures have to be in video memory by then.
    return {name, [=] { return _take(strip, palette, palettes); }};
}

// The cloud's cells appear twice, as cloud and as shard, since the palette alone makes them
// another effect.
const ContactPage
    _gCells("cells",
            {
                _strip("splash", EFFECT_CELLS_SPLASH, EFFECT_PALETTE_FLESH),
                _strip("wisp", EFFECT_CELLS_WISP, EFFECT_PALETTE_GREY),
                _strip("explosion", EFFECT_CELLS_EXPLOSION, EFFECT_PALETTE_FIRE),
                _strip("ground glow", EFFECT_CELLS_GROUND_GLOW, EFFECT_PALETTE_GREY),
                _strip("spark", EFFECT_CELLS_SPARK, EFFECT_PALETTE_BOLT),
                _strip("ember", EFFECT_CELLS_EMBER, 0x430D),
                _strip("blot", EFFECT_CELLS_BLOT, 0x4283),
                _strip("chip", EFFECT_CELLS_CHIP, EFFECT_PALETTE_CHIP),
                _strip("bolt", EFFECT_CELLS_BOLT, 0x4287),
                _strip("flame ball", EFFECT_CELLS_FLAME_BALL, EFFECT_PALETTE_FLAME_BALL, PALETTE_FOR_EACH),
                _strip("mote, mist", EFFECT_CELLS_MOTE, 0x42C6),
                _strip("small flame", EFFECT_CELLS_SMALL_FLAME, EFFECT_PALETTE_JET),
                _strip("stain", EFFECT_CELLS_STAIN, 0x4285),
                _strip("glow", EFFECT_CELLS_GLOW, 0x4312),
                _strip("flare", EFFECT_CELLS_FLARE, EFFECT_PALETTE_FLARE),
                _strip("water", EFFECT_CELLS_WATER, 0x42CE),
                _strip("sparkle", EFFECT_CELLS_SPARKLE, 0x42C5),
                _strip("puff", EFFECT_CELLS_PUFF, 0x42C2),
                _strip("cloud", EFFECT_CELLS_CLOUD, 0x428F),
                _strip("shard", EFFECT_CELLS_CLOUD, EFFECT_PALETTE_SHARD),
                _strip("jet", EFFECT_CELLS_JET, EFFECT_PALETTE_JET),
                _strip("large flame", EFFECT_CELLS_LARGE_FLAME, 0x4300, PALETTE_FOR_EACH),
                _strip("pool", EFFECT_CELLS_POOL, EFFECT_PALETTE_FLESH),
            });

} // namespace
