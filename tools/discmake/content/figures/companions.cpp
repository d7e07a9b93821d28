// Those who go with Kesra: the soldier.
#include "discmake/content/figures/person.h"

namespace {

constexpr u32 OLIVE = color(92, 98, 66), STRAP = color(48, 50, 40);

/// He has one part more than others: the pack on his back.
Figure _soldier() {
    Figure figure = person({.skin = color(176, 124, 92),
                            .hair = color(34, 28, 26),
                            .coat = color(70, 76, 58),
                            .shirt = color(112, 116, 84),
                            .trousers = OLIVE,
                            .shoes = color(30, 28, 26),
                            .width = 1.1f});
    const Solid pack = joined({box({0, 0, -40}, {92, 18, 12}, STRAP), box({0, -6, 0}, {98, 96, 38}, OLIVE),
                               box({0, -108, 6}, {104, 18, 30}, STRAP)});
    figure.push_back({PERSON_CHEST, {0, -130, -122}, pack});
    return figure;
}

const FigureContent _gSoldier("gDarro800101Body", _soldier);

} // namespace
