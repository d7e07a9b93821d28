/*
 * Builds armour, medicines, tools, powers, key items and a controller out of simple rounded boxes,
 * ovals and rings. Each shape function adds its parts to the relief it is given, from back to
 * front, so the order of the calls decides what covers what. Positions count from the middle of
 * the picture with y growing downwards, wide and high are half sizes, and a positive turn is
 * clockwise in degrees. The look supplies the colours and, where a shape uses them, a size and a
 * count. Garments share a body and sleeves, and shapes that can be scaled send their parts through
 * Thing.
 */
#include "discmake/content/pictures/item_shapes.h"

#include "discmake/content/pictures/item_shape_kit.h"

#include <cmath>
#include <numbers>

using namespace item_shapes;

// --- Armour

namespace {

// The dark inside of a garment, used for the neck opening and for the seams down the front.
constexpr u32 LINING = color(40, 42, 46);

// The trunk shared by all garments: shoulders, front and neck opening. low is the y of the hem, so
// a larger value makes a longer garment while the shoulders stay where they are.
void _body(Relief& picture, const ItemLook& look, float low) {
    // side is -1 for the left and 1 for the right. Multiplying both x and turn by it mirrors the
    // part, a pattern that many shapes here use.
    for (const float side : {-1.0f, 1.0f}) {
        picture.add({.x = 16 * side,
                     .y = -32,
                     .wide = 7,
                     .high = 11,
                     .color = look.color,
                     .turn = -14 * side,
                     .corner = 4});
    }
    // Middle and half height are chosen so that the top edge stays at -24 and the bottom edge
    // lands on low. For a low of 38 the middle is 7 and the half height 31, which spans -24 to 38.
    picture.add({.y = (low - 24) / 2,
                 .wide = 25,
                 .high = (low + 24) / 2,
                 .color = look.color,
                 .thick = 9,
                 .corner = 8,
                 .gloss = 0.1f});
    // Added after the front, or the front would cover it.
    picture.add({.form = OVAL, .y = -26, .wide = 10, .high = 9, .color = LINING, .thick = 1});
}

// Draws both arms, leaning outwards towards the hands. Callers add them before _body, so that the
// front covers the inner edge of the sleeves.
void _sleeves(Relief& picture, const ItemLook& look, float length) {
    for (const float side : {-1.0f, 1.0f}) {
        // The upper end stays at -28 before the turn, whatever the length; only the lower end
        // moves. A length of 26 gives a middle of 2 and a half height of 30, so the sleeve reaches
        // down to 32.
        picture.add({.x = 31 * side,
                     .y = -24 + length,
                     .wide = 8,
                     .high = length + 4,
                     .color = look.color,
                     .turn = -16 * side,
                     .corner = 7,
                     .gloss = 0.1f});
    }
}

} // namespace

// The count is the number of rows of pockets, two pockets to a row. It must not be negative,
// because the loop ends only when i equals it; 0 leaves the vest plain.
void shapeVest(Relief& picture, const ItemLook& look) {
    _body(picture, look, 38);
    picture.add({.y = 4, .wide = 1, .high = 30, .color = LINING, .thick = 1});
    for (s32 i = 0; i != look.count; i++) {
        for (const float side : {-1.0f, 1.0f}) {
            // Rows are stacked from the hem upwards: a count of 3 puts them at 28, 12 and -4. Each
            // pocket is 12 high, which leaves gaps of 4. A fourth row would sit at -20 and run
            // into the neck opening.
            picture.add({.x = 12 * side,
                         .y = 28 - 16.0f * static_cast<float>(i),
                         .wide = 9,
                         .high = 6,
                         .color = look.other,
                         .thick = 5,
                         .gloss = 0.1f});
        }
    }
}

void shapeJacket(Relief& picture, const ItemLook& look) {
    _sleeves(picture, look, 26);
    _body(picture, look, 36);
    // The zip, in the second colour and fully glossy so that it reads as metal against the cloth.
    picture.add({.y = 6, .wide = 1.5f, .high = 28, .color = look.other, .thick = 2, .gloss = 1});
    for (const float side : {-1.0f, 1.0f}) {
        // The lapels. They lean apart at the top and meet towards the zip, which makes the V of an
        // open collar.
        picture.add({.x = 9 * side,
                     .y = -18,
                     .wide = 5,
                     .high = 10,
                     .color = look.color,
                     .thick = 4,
                     .turn = 28 * side});
    }
}

void shapeSuit(Relief& picture, const ItemLook& look) {
    _sleeves(picture, look, 24);
    _body(picture, look, 40);
    // The hood goes over the body and hides most of the neck opening that _body has drawn.
    picture.add({.form = OVAL, .y = -32, .wide = 13, .high = 12, .color = look.color, .thick = 10});
    // The visor lies on the hood and has to follow it. Its gloss sets it apart as glass.
    picture.add({.y = -31, .wide = 9, .high = 5, .color = look.other, .thick = 3, .corner = 5, .gloss = 1});
    // The belt has the same half width as the front of the body, 25, so it ends flush with the
    // sides.
    picture.add({.y = 16, .wide = 25, .high = 3, .color = DARK, .thick = 3});
}

void shapeRobe(Relief& picture, const ItemLook& look) {
    _sleeves(picture, look, 20);
    _body(picture, look, 46);
    // The seam is slightly slanted, like cloth folded over. It comes before the belt so that the
    // belt crosses it.
    picture.add({.y = 2, .wide = 1, .high = 40, .color = LINING, .thick = 1, .turn = 6});
    picture.add({.y = 8, .wide = 26, .high = 3, .color = look.other, .thick = 4, .gloss = 0.1f});
    // The loose end of the belt. It starts at 9, inside the belt's own span of 5 to 11, so no gap
    // shows between them.
    picture.add({.x = 8, .y = 24, .wide = 2, .high = 15, .color = look.other, .thick = 4, .turn = -6});
}

void shapeHolster(Relief& picture, const ItemLook& look) {
    for (const float side : {-1.0f, 1.0f}) {
        // The two shoulder loops. Radius and distance from the middle are both 22, so the rings
        // touch at x = 0, where the straps would cross on the back.
        picture.add({.form = RING,
                     .x = 22 * side,
                     .y = -6,
                     .wide = 22,
                     .high = 3,
                     .color = look.color,
                     .thick = 4,
                     .gloss = 0.2f});
    }
    picture.add({.x = 34,
                 .y = 16,
                 .wide = 11,
                 .high = 20,
                 .color = look.color,
                 .thick = 8,
                 .taper = 0.7f,
                 .corner = 5});
    // The grip of the pistol. It reaches from -10 to 2 while the holster starts at -4, so it
    // sticks out at the top.
    picture.add({.x = 34, .y = -4, .wide = 7, .high = 6, .color = BLACK, .thick = 10});
}

// --- Medicines and things

void shapeMedicine(Relief& picture, const ItemLook& look) {
    // Thing multiplies positions and half sizes by the look's size, so the parts keep their places
    // relative to each other. Thickness, corner and turn stay as written: at a size of 0.7 the
    // case shrinks from a half width of 38 to 26.6 but is still 10 thick.
    const Thing add = {picture, look.size};
    // The handle is added first and half of it disappears behind the case, whose top edge is also
    // at -24.
    add({.y = -24, .wide = 10, .high = 4, .color = DARK});
    add({.wide = 38, .high = 24, .color = look.color, .thick = 10, .corner = 5});
    add({.form = OVAL, .wide = 17, .high = 17, .color = WHITE, .thick = 1, .gloss = 0});
    // This bar and the next make the cross. They have the same two half sizes swapped, and their
    // reach of 12 stays inside the white disc of 17.
    add({.wide = 12, .high = 4, .color = RED, .thick = 2, .corner = 0, .gloss = 0});
    add({.wide = 4, .high = 12, .color = RED, .thick = 2, .corner = 0, .gloss = 0});
}

// Draws count ampoules side by side, each leaning by 12 degrees. The size of the look is not used;
// only the number differs between items.
void shapeAmpoule(Relief& picture, const ItemLook& look) {
    for (s32 i = 0; i != look.count; i++) {
        // Spreads the ampoules evenly around the middle, 22 apart. One sits at 0, two at -11 and
        // 11, four at -33, -11, 11 and 33. The halving is done in float, as whole numbers would
        // lose the half step of an even count.
        const float x = 22 * (static_cast<float>(i) - static_cast<float>(look.count - 1) / 2);
        picture.add({.x = x, .y = -24, .wide = 3, .high = 12, .color = look.color, .turn = 12, .gloss = 1});
        // The glass body is shifted to the left of the neck because the ampoule leans to the
        // right. The label below is shifted a little further for the same reason.
        picture.add({.x = x - 5,
                     .y = 6,
                     .wide = 8,
                     .high = 24,
                     .color = look.color,
                     .thick = 8,
                     .turn = 12,
                     .corner = 7,
                     .gloss = 1});
        picture.add({.x = x - 6,
                     .y = 12,
                     .wide = 8,
                     .high = 7,
                     .color = WHITE,
                     .thick = 1,
                     .turn = 12,
                     .gloss = 0.3f});
    }
}

void shapeCan(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    add({.y = 2, .wide = 19, .high = 34, .color = look.color, .thick = 15, .corner = 5, .gloss = 0.8f});
    // The band around the can is slanted and very thin, so that it looks printed on and not
    // wrapped around.
    add({.y = 2, .wide = 19, .high = 8, .color = look.other, .thick = 1, .turn = -14, .corner = 0});
    // The lid straddles the upper edge of the can, which lies at 2 - 34 = -32.
    add({.y = -32, .wide = 16, .high = 3, .color = STEEL, .thick = 4, .gloss = 1});
}

void shapeBottle(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    add({.y = -34, .wide = 6, .high = 6, .color = DARK});
    // The neck runs down to -12 and the body begins at -13, so the two overlap slightly. Both go
    // through the same scaling, which keeps the joint closed at other sizes.
    add({.y = -22, .wide = 5, .high = 10, .color = look.color, .gloss = 1});
    add({.y = 12, .wide = 20, .high = 25, .color = look.color, .thick = 14, .corner = 10, .gloss = 1});
    add({.y = 14, .wide = 16, .high = 11, .color = look.other, .thick = 1, .corner = 1, .gloss = 0.2f});
}

void shapeBag(Relief& picture, const ItemLook& look) {
    picture.add({.y = -32, .wide = 7, .high = 6, .color = look.other, .gloss = 0.5f});
    picture.add({.y = 6, .wide = 26, .high = 32, .color = look.color, .thick = 12, .corner = 14, .gloss = 1});
    // A pale streak that imitates light on the full bag. It is a part of its own, on top of the
    // gloss of the bag.
    picture.add({.x = -8,
                 .y = -4,
                 .wide = 3,
                 .high = 14,
                 .color = WHITE,
                 .thick = 1,
                 .turn = 8,
                 .corner = 3,
                 .gloss = 1});
    picture.add({.x = 4, .y = 16, .wide = 15, .high = 8, .color = look.other, .thick = 1, .gloss = 0.2f});
}

void shapeStick(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    // The tip goes in first so that the thicker shaft covers its lower end. The two middles are 28
    // apart across and 20 apart in height, a slope of about 35 degrees, which matches their turn.
    // Moving one of them means keeping to that line.
    add({.x = 20,
         .y = -14,
         .wide = 17,
         .high = 6,
         .color = look.other,
         .turn = -35,
         .corner = 6,
         .gloss = 0.7f});
    add({.x = -8,
         .y = 6,
         .wide = 26,
         .high = 9,
         .color = look.color,
         .thick = 9,
         .turn = -35,
         .corner = 3,
         .gloss = 0.7f});
}

void shapePouch(Relief& picture, const ItemLook& look) {
    // The belt is much wider than the pouch and lies behind it, so it shows on both sides.
    picture.add({.y = -16, .wide = 54, .high = 5, .color = DARK, .gloss = 0.2f});
    picture.add(
        {.y = 6, .wide = 27, .high = 24, .color = look.color, .thick = 10, .corner = 8, .gloss = 0.1f});
    // The flap shares its top edge at -18 with the pouch. The clasp that follows sits on the
    // flap's lower edge at 10.
    picture.add(
        {.y = -4, .wide = 28, .high = 14, .color = look.color, .thick = 4, .corner = 8, .gloss = 0.1f});
    picture.add({.form = OVAL, .y = 6, .wide = 4, .high = 4, .color = BRASS, .thick = 4, .gloss = 1});
}

void shapeDevice(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    // The antenna comes before the case, which hides its lower end.
    add({.x = 14, .y = -34, .wide = 2, .high = 10, .color = BLACK});
    add({.wide = 23, .high = 32, .color = look.color, .thick = 9, .corner = 7, .gloss = 0.6f});
    // The screen is the only part that shines, which makes it look switched on.
    add({.y = -10, .wide = 17, .high = 14, .color = look.other, .thick = 1, .corner = 1, .shines = true});
    for (s32 i = -1; i <= 1; i++) {
        // Three buttons in a row at -12, 0 and 12, scaled with the rest. At a size of 0.4 their
        // radius of 4 becomes 1.6.
        add({.form = OVAL,
             .x = 12.0f * static_cast<float>(i),
             .y = 18,
             .wide = 4,
             .high = 4,
             .color = DARK,
             .thick = 3});
    }
}

void shapeCrystal(Relief& picture, const ItemLook& look) {
    // Skull and jaw are two overlapping parts in one colour: the oval ends at 20 and the jaw runs
    // from 6 to 30. The dark eyes and the line of the mouth are laid on top of them afterwards.
    picture.add(
        {.form = OVAL, .y = -6, .wide = 27, .high = 26, .color = look.color, .thick = 20, .gloss = 1});
    picture.add({.y = 18, .wide = 15, .high = 12, .color = look.color, .thick = 10, .corner = 4, .gloss = 1});
    for (const float side : {-1.0f, 1.0f}) {
        picture.add({.form = OVAL,
                     .x = 10 * side,
                     .y = -3,
                     .wide = 7,
                     .high = 8,
                     .color = look.other,
                     .thick = 1,
                     .gloss = 0});
    }
    picture.add({.y = 22, .wide = 11, .high = 1, .color = look.other, .thick = 1});
}

void shapeWheel(Relief& picture, const ItemLook& look) {
    for (const float side : {-1.0f, 0.0f, 1.0f}) {
        // Three feathers that fan out below the wheel; the middle one hangs straight, since its
        // side is 0. They begin at 19, just above the lower edge of the ring at 20, and the ring
        // covers their upper ends.
        picture.add({.x = 14 * side,
                     .y = 32,
                     .wide = 4,
                     .high = 13,
                     .color = WHITE,
                     .thick = 2,
                     .turn = -14 * side,
                     .corner = 4});
    }
    picture.add({.y = -8, .wide = 27, .high = 1.5f, .color = look.other, .thick = 3});
    picture.add({.y = -8, .wide = 1.5f, .high = 27, .color = look.other, .thick = 3});
    // The ring comes last and hides the ends of the two spokes, which reach 27 from the middle
    // against its radius of 28.
    picture.add(
        {.form = RING, .y = -8, .wide = 28, .high = 4, .color = look.color, .thick = 5, .gloss = 0.2f});
}

void shapePaper(Relief& picture, const ItemLook& look) {
    // Only the width follows the size; the height is the same for all papers. A size of 0.5
    // therefore gives a narrow strip and not a small sheet.
    const float wide = 24 * look.size;
    // Counts down so that the rearmost sheet is laid first. With a count of 2, the one behind is
    // at x = 5 with a turn of 11 degrees and the front one at 0 with a turn of 6. The front sheet
    // is the same for any count above 0.
    for (s32 page = look.count; page > 0; page--) {
        picture.add({.x = 5.0f * static_cast<float>(page - 1),
                     .wide = wide,
                     .high = 34,
                     .color = look.color,
                     .thick = 2,
                     .turn = 6 + 5.0f * static_cast<float>(page - 1),
                     .corner = 0,
                     .gloss = 0});
    }
    for (s32 line = 0; line != 6; line++) {
        const float y = -22 + 9.0f * static_cast<float>(line);
        // The lines are turned by 6 degrees like the front sheet, and x shifts them along its
        // slant: the tangent of 6 degrees is about 0.1, so the top line at y = -22 moves 2.2 to
        // the right.
        picture.add({.x = -y * 0.1f,
                     .y = y,
                     .wide = wide * (line % 3 == 2 ? 0.5f : 0.75f),
                     .high = 1.4f,
                     .color = look.other,
                     .thick = 0.5f,
                     .turn = 6,
                     .corner = 0,
                     .gloss = 0});
    }
}

void shapeGoggles(Relief& picture, const ItemLook& look) {
    picture.add({.y = -4, .wide = 56, .high = 6, .color = BLACK, .gloss = 0.1f});
    for (const float side : {-1.0f, 1.0f}) {
        // Each frame has a half width of 20 but sits 19 from the middle, so the two overlap at the
        // nose and need no bridge.
        picture.add({.form = OVAL, .x = 19 * side, .wide = 20, .high = 18, .color = look.color, .thick = 9});
        picture.add({.form = OVAL,
                     .x = 19 * side,
                     .wide = 14,
                     .high = 12,
                     .color = look.other,
                     .thick = 4,
                     .gloss = 1});
    }
}

// --- Powers

void shapePower(Relief& picture, const ItemLook& look) {
    // A full circle in radians. The picture is a glowing ball in a ring, with one orb on the ring
    // for each level.
    constexpr float TURN = 2 * std::numbers::pi_v<float>;
    picture.add({.form = RING, .wide = 34, .high = 1.5f, .color = look.other, .thick = 2, .shines = true});
    for (s32 i = 0; i != look.count; i++) {
        // The orbs have three fixed places, a third of a circle apart. Subtracting a quarter puts
        // the first at the top; the second lands at 30 degrees, low on the right, and the third at
        // 150 degrees, low on the left. A fourth would cover the first.
        const float angle = TURN * (static_cast<float>(i) / 3 - 0.25f);
        picture.add({.form = OVAL,
                     .x = 34 * std::cos(angle),
                     .y = 34 * std::sin(angle),
                     .wide = 7,
                     .high = 7,
                     .color = look.color,
                     .thick = 6,
                     .gloss = 1});
    }
    // Three discs from large to small, each brighter than the one before, so the ball seems to
    // glow from within. In the other order the large disc would cover the rest.
    for (const float part : {1.0f, 0.72f, 0.42f}) {
        // Reads one byte of the colour and brightens it the more, the smaller the disc is. The
        // shifts 0, 8 and 16 are passed back to color in the same order, so the hue stays close to
        // the element's.
        const auto channel = [&](s32 shift) {
            // A channel of 240 becomes 108 in the outer disc and about 183 in the next. In the
            // core it would be about 297, so it is cut to 255; without the limit it would no
            // longer fit in its byte.
            return std::min(255.0f,
                            static_cast<float>(look.color >> shift & 0xFF) * (0.45f + 0.9f * (1 - part)) +
                                190 * (1 - part) * (1 - part));
        };
        picture.add({.form = OVAL,
                     .wide = 23 * part,
                     .high = 23 * part,
                     .color = color(static_cast<u32>(channel(0)), static_cast<u32>(channel(8)),
                                    static_cast<u32>(channel(16))),
                     .shines = true});
    }
}

// --- Key items

void shapeKey(Relief& picture, const ItemLook& look) {
    // The shaft runs from -20 to 48 and its left end reaches into the band of the ring, which is
    // added later and covers the joint. The two bits below it overlap the shaft in the same way.
    picture.add({.x = 14, .y = -2, .wide = 34, .high = 4, .color = look.color, .gloss = 0.9f});
    picture.add({.x = 40, .y = 6, .wide = 4, .high = 8, .color = look.color, .gloss = 0.9f});
    picture.add({.x = 28, .y = 5, .wide = 4, .high = 6, .color = look.color, .gloss = 0.9f});
    picture.add({.form = RING,
                 .x = -30,
                 .y = -2,
                 .wide = 14,
                 .high = 4,
                 .color = look.color,
                 .thick = 5,
                 .gloss = 0.9f});
    // Zero stands for no tag, so black cannot be given as a plain 0 here. The BLACK of the
    // palettes is a dark grey and does draw one.
    if (look.other) { // a tag
        picture.add({.x = -24,
                     .y = 28,
                     .wide = 20,
                     .high = 10,
                     .color = look.other,
                     .thick = 3,
                     .turn = 14,
                     .gloss = 0.2f});
        // The hole of the tag. It lies near the left end, a little higher than the middle of the
        // tag, as the tag's turn demands.
        picture.add({.x = -39, .y = 24, .wide = 2, .high = 2, .color = BLACK, .thick = 1});
    }
}

void shapeCard(Relief& picture, const ItemLook& look) {
    const Thing add = {picture, look.size};
    // All straight parts of the card share the turn of -6 degrees; changing it in one place would
    // make the print lie crooked on the card.
    add({.wide = 42, .high = 27, .color = look.color, .thick = 3, .turn = -6, .corner = 4, .gloss = 0.6f});
    add({.x = 1,
         .y = -15,
         .wide = 42,
         .high = 5,
         .color = look.other,
         .thick = 0.5f,
         .turn = -6,
         .corner = 0});
    add({.x = -24, .y = 8, .wide = 10, .high = 12, .color = WHITE, .thick = 0.5f, .turn = -6, .corner = 0});
    // A head on the white photo, so it must come after it.
    add({.form = OVAL, .x = -24, .y = 5, .wide = 5, .high = 6, .color = COPPER, .thick = 0.5f});
    for (s32 line = 0; line != 3; line++) {
        add({.x = 12,
             .y = -1 + 7.0f * static_cast<float>(line),
             .wide = 17,
             .high = 1.5f,
             .color = DARK,
             .thick = 0.5f,
             .turn = -6,
             .corner = 0});
    }
}

void shapeWrench(Relief& picture, const ItemLook& look) {
    // Only the handle takes the colour of the look; the head is always steel. The parts all turn
    // by 28 degrees, and the head lies on the line of the handle, up and to the left.
    picture.add(
        {.x = 10, .y = 8, .wide = 38, .high = 6, .color = look.color, .thick = 6, .turn = 28, .corner = 5});
    picture.add(
        {.x = -30, .y = -14, .wide = 16, .high = 7, .color = STEEL, .thick = 8, .turn = 28, .gloss = 0.8f});
    // This jaw and the next stand across the head, with the opening between them.
    picture.add(
        {.x = -38, .y = -26, .wide = 5, .high = 10, .color = STEEL, .thick = 8, .turn = 28, .gloss = 0.8f});
    picture.add(
        {.x = -20, .y = -17, .wide = 4, .high = 9, .color = STEEL, .thick = 8, .turn = 28, .gloss = 0.8f});
}

void shapeRope(Relief& picture, const ItemLook& look) {
    // Four coils with radii of 36, 31, 26 and 21, the widest first so that the inner ones lie on
    // top. The term i % 2 * 3 moves every second coil by 3, which keeps the pile from looking
    // machine made.
    for (s32 i = 4; i > 0; i--) {
        picture.add({.form = RING,
                     .x = static_cast<float>(i % 2 * 3),
                     .y = static_cast<float>(i),
                     .wide = 16 + 5.0f * static_cast<float>(i),
                     .high = 3,
                     .color = look.color,
                     .thick = 5,
                     .gloss = 0.7f});
    }
    // The loose end, which sticks out beyond the coils at the lower right.
    picture.add({.x = 40, .y = 26, .wide = 18, .high = 2.5f, .color = look.color, .turn = 24});
}

/// On a string. Its rim is bent like that of a bottle's cap.
void shapeMagnet(Relief& picture, const ItemLook& look) {
    // Fifteen teeth of radius 4 on a circle of 19 stand about 8 apart, which is just the width of
    // a tooth, so they touch without a gap. Changing the radius of the rim calls for another
    // number of teeth.
    constexpr s32 TEETH = 15;
    constexpr float X = 20, Y = 10, RIM = 19;
    // Here side is an offset and not a mirror sign: it places a second loop of string 5 to the
    // right and 2.5 lower.
    for (const float side : {0.0f, 5.0f}) {
        picture.add({.form = RING,
                     .x = -26 + side,
                     .y = -6 + side / 2,
                     .wide = 20,
                     .high = 1.2f,
                     .color = look.other,
                     .thick = 3});
    }
    // The string runs down to the cap. Its end lies within the disc that is added later and is
    // hidden there.
    picture.add({.x = 0, .y = -14, .wide = 22, .high = 1.2f, .color = look.other, .thick = 3, .turn = 38});
    for (s32 tooth = 0; tooth != TEETH; tooth++) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(tooth) / TEETH;
        picture.add({.form = OVAL,
                     .x = X + RIM * std::cos(angle),
                     .y = Y + RIM * std::sin(angle),
                     .wide = 4,
                     .high = 4,
                     .color = look.color,
                     .thick = 4,
                     .gloss = 0.7f});
    }
    // Covers the inner halves of the teeth, leaving only their outer halves as a scalloped rim.
    picture.add({.form = OVAL, .x = X, .y = Y, .wide = RIM, .high = RIM, .color = look.color, .gloss = 0.7f});
    picture.add(
        {.form = OVAL, .x = X, .y = Y, .wide = 9, .high = 9, .color = STEEL, .thick = 4, .gloss = 0.9f});
}

void shapeBoard(Relief& picture, const ItemLook& look) {
    picture.add(
        {.wide = 56, .high = 15, .color = look.color, .thick = 6, .turn = -16, .corner = 1, .gloss = 0.1f});
    for (const float y : {-8.0f, -1.0f, 6.0f}) {
        // The grain lines follow the board: x moves by a quarter of y, roughly the tangent of its
        // 16 degrees. They stop at 50, short of the board's ends at 56.
        picture.add({.x = y / 4,
                     .y = y,
                     .wide = 50,
                     .high = 0.8f,
                     .color = look.other,
                     .thick = 0.3f,
                     .turn = -16,
                     .gloss = 0});
    }
}

void shapeBear(Relief& picture, const ItemLook& look) {
    // Adds a round part on both sides at once, at -x and x. Inside it, color is the parameter and
    // hides the function of that name.
    const auto pair = [&](float x, float y, float size, u32 color, float thick) {
        for (const float side : {-1.0f, 1.0f}) {
            picture.add({.form = OVAL,
                         .x = x * side,
                         .y = y,
                         .wide = size,
                         .high = size,
                         .color = color,
                         .thick = thick,
                         .gloss = 0.1f});
        }
    };
    // Legs and arms come before the belly, which covers the ends where they join.
    pair(17, 34, 10, look.color, 8);
    pair(23, 10, 9, look.color, 8);
    picture.add(
        {.form = OVAL, .y = 18, .wide = 21, .high = 22, .color = look.color, .thick = 14, .gloss = 0.1f});
    // The ears follow the belly but come before the head, so that only their outer parts show.
    pair(15, -31, 8, look.color, 6);
    picture.add(
        {.form = OVAL, .y = -18, .wide = 20, .high = 18, .color = look.color, .thick = 14, .gloss = 0.1f});
    // The muzzle lies on the head and carries the nose, which is why the nose is the last part.
    picture.add(
        {.form = OVAL, .y = -11, .wide = 9, .high = 7, .color = look.other, .thick = 6, .gloss = 0.1f});
    pair(7, -22, 2.5f, BLACK, 2);
    picture.add({.form = OVAL, .y = -14, .wide = 3, .high = 2, .color = BLACK, .thick = 2});
}

void shapeBook(Relief& picture, const ItemLook& look) {
    // The pages have the same size as the cover but are shifted by 2 to the right and down, so a
    // thin white edge shows there once the cover lies on them.
    picture.add(
        {.x = 2, .y = 2, .wide = 27, .high = 35, .color = WHITE, .thick = 5, .turn = -8, .corner = 1});
    picture.add({.wide = 27, .high = 35, .color = look.color, .thick = 4, .turn = -8, .corner = 2});
    picture.add({.x = -2,
                 .y = -14,
                 .wide = 18,
                 .high = 5,
                 .color = look.other,
                 .thick = 0.5f,
                 .turn = -8,
                 .corner = 0});
    // A square for the picture on the cover. It is moved right where the title is moved left,
    // because the whole book leans by 8 degrees.
    picture.add({.x = 2,
                 .y = 14,
                 .wide = 13,
                 .high = 13,
                 .color = look.other,
                 .thick = 0.5f,
                 .turn = -8,
                 .corner = 0});
    // The spine, set a little lower than the middle because the left side of the leaning book
    // hangs down.
    picture.add(
        {.x = -24, .y = 3, .wide = 2, .high = 35, .color = DARK, .thick = 1, .turn = -8, .corner = 0});
}

// The controller. Of the look only the main colour is used; the buttons have fixed colours.
void shapePad(Relief& picture, const ItemLook& look) {
    // In clockwise order from the top, as the loop at the end places them. That loop counts to 4,
    // so the number of entries has to match it.
    constexpr u32 BUTTONS[] = {color(80, 190, 130), color(220, 90, 80), color(110, 140, 220),
                               color(214, 130, 190)};
    for (const float side : {-1.0f, 1.0f}) {
        // The grips lean outwards at the bottom. The round lobes come after them and cover their
        // upper ends.
        picture.add({.x = 34 * side,
                     .y = 12,
                     .wide = 11,
                     .high = 24,
                     .color = look.color,
                     .thick = 9,
                     .turn = -16 * side,
                     .corner = 10});
        picture.add({.form = OVAL, .x = 28 * side, .y = -6, .wide = 19, .high = 18, .color = look.color});
        picture.add({.x = 7 * side, .y = -2, .wide = 4, .high = 1.5f, .color = BLACK, .thick = 2});
    }
    picture.add({.y = -8, .wide = 30, .high = 13, .color = look.color, .thick = 7});
    // The two bars of the direction cross, centred on the left lobe. They come after the plate in
    // the middle, which would otherwise cover part of them.
    picture.add({.x = -28, .y = -6, .wide = 11, .high = 3.5f, .color = BLACK, .thick = 4});
    picture.add({.x = -28, .y = -6, .wide = 3.5f, .high = 11, .color = BLACK, .thick = 4});
    for (s32 i = 0; i != 4; i++) {
        // Quarter turns that start at the top: i = 0 gives -90 degrees, 1 the right, 2 the bottom
        // and 3 the left. The buttons sit 9 from the middle of the right lobe at 28, -6.
        const float angle = (static_cast<float>(i) - 1) * std::numbers::pi_v<float> / 2;
        picture.add({.form = OVAL,
                     .x = 28 + 9 * std::cos(angle),
                     .y = -6 + 9 * std::sin(angle),
                     .wide = 4,
                     .high = 4,
                     .color = BUTTONS[i],
                     .thick = 4});
    }
}
