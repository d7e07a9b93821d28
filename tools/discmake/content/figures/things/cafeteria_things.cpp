// What lies about in the cafeteria, and what lives there: small, so twice as large as life.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

// Models seven small things out of tubes, limbs and boxes. A maker returns one solid, `_thing`
// wraps it into a figure of a single part, and the table at the end enters it by name. y counts
// downwards from the floor at 0, so heights are negative and a positive y lies below the floor.
constexpr u32 STEEL = color(168, 174, 180), WHITE = color(232, 228, 214), RED = color(176, 44, 40);

template <Solid (*MAKE)()> Figure _thing() {
    return {{0, {}, MAKE()}};
}

/// Runs low over the floor, with a long snout.
Solid _creature() {
    // Rings of radius 0 close the body to a point at both ends. The tail starts at z -140, inside
    // the body that ends at -150, so no gap shows.
    constexpr u32 FUR = color(74, 60, 56), SKIN = color(190, 140, 128);
    return joined(
        {tube(
             {{{0, -46, 170}, 0, 0}, {{0, -62, 90}, 34, 30}, {{0, -74, -40}, 62, 56}, {{0, -50, -150}, 0, 0}},
             FUR, {.sides = 5}),
         limb({0, -50, -140}, {0, -14, -330}, 10, 3, SKIN, 3)});
}
Solid _pan() {
    return joined({tube({{{0, -40, 0}, 150, 150}, {{0, 0, 0}, 120, 120}}, STEEL),
                   limb({0, -36, 140}, {0, -50, 380}, 18, 14, color(40, 38, 40), 4)});
}
Solid _plate() {
    return tube({{{0, -24, 0}, 140, 140}, {{0, 0, 0}, 80, 80}}, WHITE);
}
Solid _bottle() {
    return tube({{{0, -330, 0}, 18, 18}, {{0, -230, 0}, 20, 20}, {{0, -190, 0}, 48, 48}, {{0, 0, 0}, 48, 48}},
                color(52, 110, 66));
}
Solid _stool() {
    return joined({tube({{{0, -420, 0}, 170, 170}, {{0, -370, 0}, 170, 170}}, RED),
                   limb({0, -370, 0}, {0, 0, 0}, 30, 90, STEEL)});
}
Solid _stim() {
    return joined({limb({0, -24, -110}, {0, -24, 70}, 24, 24, color(96, 208, 176)),
                   limb({0, -24, 70}, {0, -24, 170}, 6, 3, STEEL, 4),
                   box({0, -24, -130}, {34, 30, 10}, WHITE)});
}
// The pages reach from y -40 to -8 and so 1 into either cover, which leaves no gap; at the edges
// they end 8 short of the covers.
Solid _journal() {
    return joined({box({0, -44, 0}, {116, 5, 160}, RED), box({0, -24, 0}, {108, 16, 152}, WHITE),
                   box({0, -4, 0}, {116, 5, 160}, RED)});
}

const FigureContent _gThings[] = {
    {"_gMeridaneCafeteriaWanderingCreatureModel", _thing<_creature>},
    {"_gMeridaneCafeteriaLooseProp1Model", _thing<_pan>},
    {"_gMeridaneCafeteriaLooseProp2Model", _thing<_plate>},
    {"_gMeridaneCafeteriaLooseProp3Model", _thing<_bottle>},
    {"_gMeridaneCafeteriaLooseProp4Model", _thing<_stool>},
    {"_gMeridaneCafeteriaStimPickupModel", _thing<_stim>},
    {"_gMeridaneCafeteriaVessopJournalModel", _thing<_journal>},
};

} // namespace
