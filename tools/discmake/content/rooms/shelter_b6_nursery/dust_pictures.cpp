/*
 * Paints smoke puffs and sparks onto one texture page and adds it to an area's own file as two
 * chunks of rows, with a palette for each of the two.
 */
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/views/drift_pictures.h"
#include "discmake/content/rooms/shelter_b6_nursery/nursery_plan.h"
#include "main/memory/stages.h"
#include "rooms/shelter_b6_nursery/dust.h"

void nursery_plan::addDust(DiscBuilder& discs, u8 area, const DriftTint& tint) {
    constexpr u16 FIRST_ROW = b6_dust::PUFFS.v, ROWS = 64; // twice as many are taken
    const DiscPlace file = {.archive = STAGE_VERDANCE, .folder = area * 100 + 1, .file = 0};
    TexelPage page;
    paintCells(page, b6_dust::PUFFS, artSmoke);
    paintCells(page, b6_dust::SPARKS, artSpark);
    discs.addChunk(file, page.rowsChunk(b6_dust::PUFFS.page, FIRST_ROW, ROWS));
    discs.addChunk(file, page.rowsChunk(b6_dust::PUFFS.page, FIRST_ROW + ROWS, ROWS));
    discs.addChunk(file, clutChunk(b6_dust::PALETTE_PUFF, tintedShades(tint)));
    // The sparks keep one colour whatever the area; tint changes the puffs alone.
    discs.addChunk(file, clutChunk(b6_dust::PALETTE_SPARK, tintedShades({8, 6, 3})));
}
