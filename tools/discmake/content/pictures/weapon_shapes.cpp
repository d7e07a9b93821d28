// Weapons, what they load and what is mounted on them.
#include "discmake/content/pictures/item_shape_kit.h"
#include "discmake/content/pictures/item_shapes.h"

#include <cmath>
#include <numbers>

using namespace item_shapes;

// --- Weapons

void shapePistol(Relief& picture, const ItemLook& look) {
    // The size goes to Thing with the picture, so the numbers below are the same for all sizes. x
    // and y tell a part's middle, wide and high how far it reaches from there, and y grows
    // downward.
    const Thing add = {picture, look.size};
    // Here the count is a switch, not a number of parts: 2 and 5 look the same.
    if (look.count > 1) { // a drum below the grip
        add({.form = OVAL, .x = 30, .y = 30, .wide = 15, .high = 13, .color = DARK, .thick = 8});
    }
    // The second colour is for the grip and may be left out; 0 makes it dark like the lower frame.
    add({.x = 25,
         .y = 12,
         .wide = 9,
         .high = 19,
         .color = look.other ? look.other : DARK,
         .turn = -14,
         .corner = 4});
    add({.form = RING, .x = 6, .y = 3, .wide = 8, .high = 1.5f, .color = DARK, .thick = 3});
    add({.x = 4, .y = -8, .wide = 30, .high = 5, .color = DARK});
    // The muzzle is at the left: this part reaches to x -46, while the slide above the frame ends
    // at -36.
    add({.x = -38, .y = -17, .wide = 8, .high = 3, .color = BLACK, .thick = 4});
    add({.x = 0, .y = -16, .wide = 36, .high = 7, .color = look.color, .gloss = 0.6f});
    add({.x = 4, .y = -18, .wide = 8, .high = 3, .color = BLACK, .thick = 1});
    add({.x = 32, .y = -24, .wide = 2, .high = 2, .color = BLACK, .thick = 4});
}

void shapeRevolver(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    // Unlike the pistol's, this grip has no colour to fall back on, so look.other is used even if
    // it is 0.
    add({.x = 30, .y = 14, .wide = 9, .high = 18, .color = look.other, .turn = -24, .corner = 6});
    add({.form = RING, .x = 12, .y = 6, .wide = 8, .high = 1.5f, .color = look.color, .thick = 3});
    add({.x = -24, .y = -15, .wide = 28, .high = 4, .color = look.color, .gloss = 0.7f});
    add({.x = -24, .y = -8, .wide = 24, .high = 3, .color = look.color, .gloss = 0.7f});
    add({.x = 14, .y = -10, .wide = 16, .high = 9, .color = look.color, .gloss = 0.7f});
    // Three bars at y -15, -9 and -3. They are 8 high but 6 apart, so each overlaps the next by 2
    // and the drum shows no holes.
    for (s32 i = -1; i <= 1; i++) {
        add({.x = 10,
             .y = -9 + 6.0f * static_cast<float>(i),
             .wide = 10,
             .high = 4,
             .color = STEEL,
             .thick = 5,
             .gloss = 0.8f});
    }
    add({.x = 32, .y = -22, .wide = 3, .high = 5, .color = DARK, .turn = 30});
}

void shapeRifle(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    // One magazine for each count, at x -1, 8, 17 and so on; being 8 wide, they leave a gap of 1.
    // A count of 0 draws none, and it must not be negative, as the loop ends by meeting it.
    for (s32 i = 0; i != look.count; i++) {
        add({.x = -1 + 9.0f * static_cast<float>(i),
             .y = 12,
             .wide = 4,
             .high = 12,
             .color = DARK,
             .turn = 10});
    }
    add({.x = 20, .y = 10, .wide = 4, .high = 9, .color = BLACK, .turn = -18});
    // Neighbours overlap so that no gap opens: this stock begins at x 26 and the body ends at 27,
    // while the body begins at -9 and the fore end stops at -7. Keep that when moving one of them.
    add({.x = 42, .y = -1, .wide = 16, .high = 6, .color = BLACK, .corner = 4});
    add({.x = -42, .y = -5, .wide = 18, .high = 1.8f, .color = STEEL, .thick = 4});
    add({.x = -56, .y = -5, .wide = 4, .high = 3, .color = BLACK, .thick = 4});
    add({.x = -22, .y = -4, .wide = 15, .high = 5.5f, .color = BLACK, .corner = 4});
    add({.x = 9, .y = -4, .wide = 18, .high = 7, .color = look.color});
    add({.x = 7, .y = -15, .wide = 12, .high = 2, .color = DARK, .thick = 5});
    add({.x = -36, .y = -11, .wide = 1.5f, .high = 5, .color = DARK, .thick = 3});
    // Optional: a second colour of 0 leaves out both parts. The black one reaches 2 farther left
    // than the tube and so forms its mouth.
    if (look.other) { // below the barrel
        add({.x = -26, .y = 6, .wide = 16, .high = 5, .color = look.other, .thick = 8, .gloss = 0.6f});
        add({.x = -41, .y = 6, .wide = 3, .high = 4, .color = BLACK, .thick = 6});
    }
}

void shapeShotgun(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    if (look.count > 1) {
        add({.form = OVAL, .x = 2, .y = 11, .wide = 11, .high = 11, .color = DARK, .thick = 8});
    }
    // The stock shares look.other with the sliding grip below, so that both seem made of one
    // material.
    add({.x = 42, .y = 3, .wide = 18, .high = 7, .color = look.other, .turn = 8, .corner = 5});
    add({.form = RING, .x = 16, .y = 5, .wide = 6, .high = 1.3f, .color = DARK, .thick = 3});
    // This barrel and the tube under it both end at x 4, hidden within the body, which begins at
    // -2. At the left the barrel reaches 12 farther, to -60.
    add({.x = -28, .y = -8, .wide = 32, .high = 2.6f, .color = look.color, .gloss = 0.7f});
    add({.x = -22, .y = -2, .wide = 26, .high = 2.4f, .color = DARK, .gloss = 0.6f});
    add({.x = -20, .y = -1, .wide = 12, .high = 5, .color = look.other, .thick = 8, .corner = 4});
    add({.x = 14, .y = -5, .wide = 16, .high = 7, .color = look.color, .gloss = 0.5f});
}

void shapeLauncher(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    add({.x = 28, .y = 14, .wide = 6, .high = 13, .color = BLACK, .turn = -14, .corner = 4});
    add({.x = -22, .y = -8, .wide = 24, .high = 8, .color = look.color, .thick = 9});
    // Centred on the tube's left end at x -46 and as high as the tube, so it reads as the opening.
    add({.form = OVAL, .x = -46, .y = -8, .wide = 4, .high = 8, .color = BLACK, .thick = 2});
    add({.x = 20, .y = -7, .wide = 18, .high = 7, .color = DARK});
    if (look.count > 1) {
        add({.form = OVAL, .x = 6, .y = -6, .wide = 19, .high = 19, .color = look.color, .thick = 14});
        for (s32 i = 0; i != 6; i++) {
            // Six holes, 60 degrees apart on a circle of 11 around the drum's middle: the first at
            // 17, -6, the next near 11.5, 3.5. They reach 15 from the middle, which leaves a rim
            // of 4, and 3 stay free between neighbours.
            const float angle = static_cast<float>(i) * std::numbers::pi_v<float> / 3;
            add({.form = OVAL,
                 .x = 6 + 11 * std::cos(angle),
                 .y = -6 + 11 * std::sin(angle),
                 .wide = 4,
                 .high = 4,
                 .color = BLACK,
                 .thick = 1});
        }
        add({.x = -30, .y = 10, .wide = 4, .high = 11, .color = BLACK});
    }
}

void shapeTonfa(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    // Turned as far as the long bar, which keeps the handle square to it; the two turns must
    // change together.
    add({.x = 22, .y = 12, .wide = 5, .high = 16, .color = look.color, .turn = -20, .corner = 5});
    add({.x = 0,
         .y = 0,
         .wide = 54,
         .high = 5,
         .color = look.color,
         .turn = -20,
         .corner = 5,
         .gloss = 0.6f});
}

void shapeBlade(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    // Described standing, 7 to each side and 36 up and down, then turned by -80 so that it lies
    // almost flat. The line along it needs the same turn.
    add({.x = -18,
         .y = -6,
         .wide = 7,
         .high = 36,
         .color = look.color,
         .turn = -80,
         .taper = 0.8f,
         .corner = 6,
         .gloss = 1});
    add({.x = -18, .y = -3, .wide = 1, .high = 30, .color = LINE, .thick = 1, .turn = -80});
    add({.x = 20, .y = 1, .wide = 3, .high = 12, .color = BRASS, .turn = 8});
    add({.x = 38, .y = 6, .wide = 17, .high = 5, .color = look.other, .turn = 16, .corner = 4});
}

void shapeCannon(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    add({.x = 24, .y = 16, .wide = 5, .high = 12, .color = BLACK, .turn = -14});
    add({.x = 0,
         .y = -4,
         .wide = 56,
         .high = 9,
         .color = look.color,
         .thick = 10,
         .corner = 4,
         .gloss = 0.7f});
    // Rings at x -46, -35, -24, -13 and -2. They reach 11 up and down where the barrel reaches 9,
    // so 2 stick out at both edges.
    for (s32 i = 0; i != 5; i++) {
        add({.x = -46 + 11.0f * static_cast<float>(i),
             .y = -4,
             .wide = 2,
             .high = 11,
             .color = look.other,
             .thick = 6,
             .shines = true});
    }
    add({.x = 30, .y = -17, .wide = 14, .high = 3, .color = DARK});
}

// --- What weapons load

namespace {

/// Standing side by side, as in an opened box.
void _rounds(Relief& picture, const ItemLook& look, float wide, float high, float tip, u32 hull) {
    // Twice the reach to one side, plus a gap of 3.
    const float apart = 2 * wide + 3;
    for (s32 i = 0; i != look.count; i++) {
        // Centres the row on x 0. Halving as a float matters for even counts: two shells 19 apart
        // stand at -9.5 and 9.5, three at -19, 0 and 19.
        const float x = apart * (static_cast<float>(i) - static_cast<float>(look.count - 1) / 2);
        // Shells pass 0 and get no tip. Elsewhere the tip is what shows look.color, as the hull
        // then has a fixed one.
        if (tip > 0) {
            picture.add({.form = OVAL,
                         .x = x,
                         .y = -high + 4,
                         .wide = wide * 0.8f,
                         .high = tip,
                         .color = look.color,
                         .thick = wide,
                         .gloss = 0.7f});
        }
        picture.add({.x = x,
                     .y = 6,
                     .wide = wide,
                     .high = high,
                     .color = hull,
                     .thick = wide,
                     .corner = 1,
                     .gloss = 0.8f});
        // Ends level with the hull, at y high + 6, but is 1 wider at each side. Of the gap of 3
        // between hulls, 1 is left between these rims.
        picture.add({.x = x,
                     .y = high + 4,
                     .wide = wide + 1,
                     .high = 2,
                     .color = BRASS,
                     .thick = wide,
                     .corner = 1,
                     .gloss = 0.8f});
    }
}

} // namespace

void shapeRounds(Relief& picture, const ItemLook& look) {
    // _rounds() doesn't read the size, so it is worked into the measures here. The gaps and
    // offsets stay as they are: at size 2 the rounds are 20 wide and 23 apart.
    _rounds(picture, look, 5 * look.size, 15 * look.size, 15 * look.size, BRASS);
}
void shapeShells(Relief& picture, const ItemLook& look) {
    _rounds(picture, look, 8, 22, 0, look.color);
}
void shapeGrenades(Relief& picture, const ItemLook& look) {
    _rounds(picture, look, 13, 14, 18, STEEL);
}

void shapeBattery(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    // Both poles reach down to y -24 and the case begins at -25, so they don't float above it.
    add({.x = -12, .y = -28, .wide = 5, .high = 4, .color = BRASS, .gloss = 1});
    add({.x = 12, .y = -28, .wide = 5, .high = 4, .color = BRASS, .gloss = 1});
    add({.x = 0, .y = 2, .wide = 27, .high = 27, .color = DARK, .thick = 12, .corner = 4});
    // As wide as the case and without rounded corners, so the band runs from edge to edge. The
    // tank's band does the same.
    add({.x = 0, .y = 6, .wide = 27, .high = 9, .color = look.color, .thick = 1, .corner = 0});
    add({.x = 0, .y = 0, .wide = 2.5f, .high = 8, .color = WHITE, .thick = 1, .turn = 30});
    add({.x = 0, .y = 12, .wide = 2.5f, .high = 8, .color = WHITE, .thick = 1, .turn = 30});
}

void shapeTank(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    add({.x = 0, .y = -32, .wide = 6, .high = 6, .color = BRASS});
    add({.x = 0,
         .y = 4,
         .wide = 20,
         .high = 32,
         .color = look.color,
         .thick = 16,
         .corner = 12,
         .gloss = 0.7f});
    add({.x = 0, .y = 4, .wide = 20, .high = 7, .color = look.other, .thick = 1, .corner = 0});
}

void shapeClip(Relief& picture, const ItemLook& look) {
    // The two magazines leave 6 free between them and reach 23 to each side. The band across them
    // reaches 28, and all parts share a turn of 8, so they look clamped together.
    for (const float x : {-13.0f, 13.0f}) {
        picture.add({.x = x, .y = -24, .wide = 3, .high = 5, .color = BRASS, .turn = 8});
        picture.add({.x = x, .y = 4, .wide = 10, .high = 28, .color = DARK, .thick = 8, .turn = 8});
    }
    picture.add({.y = 4, .wide = 28, .high = 6, .color = look.color, .thick = 6, .turn = 8, .gloss = 0.7f});
}

void shapeDrum(Relief& picture, const ItemLook& look) {
    picture.add({.x = -20, .y = -18, .wide = 8, .high = 22, .color = DARK, .turn = -35});
    // Disc, ring and hub share the middle 8, 8 and must move together.
    picture.add({.form = OVAL, .x = 8, .y = 8, .wide = 28, .high = 28, .color = look.color, .thick = 12});
    picture.add({.form = RING, .x = 8, .y = 8, .wide = 17, .high = 2, .color = DARK, .thick = 2});
    picture.add({.form = OVAL, .x = 8, .y = 8, .wide = 5, .high = 5, .color = STEEL, .thick = 4, .gloss = 1});
}

void shapeTube(Relief& picture, const ItemLook& look) {
    picture.add({.x = -40, .y = 2, .wide = 12, .high = 5, .color = DARK, .thick = 8});
    picture.add(
        {.y = 2, .wide = 32, .high = 10, .color = look.color, .thick = 11, .corner = 4, .gloss = 0.5f});
    picture.add({.x = 4, .y = -11, .wide = 20, .high = 3, .color = STEEL, .thick = 5});
    // As high as the tube and with square corners, so this coloured ring covers its full height.
    picture.add({.x = 20, .y = 2, .wide = 6, .high = 10, .color = look.other, .thick = 1, .corner = 0});
}
