/*
 * Renders small scenes and reads single pixels, to check that depth decides what is seen and that
 * child parts follow the turn and scale of their parents.
 */
#include "discmake/content/figures/kit/figure_film.h"

#include <gtest/gtest.h>

namespace {

constexpr u32 RED = color(255, 0, 0), BLUE = color(0, 0, 255);
constexpr FilmColor GREEN = {0, 1, 0};
// No sunlight and full shade, so a pixel shows its face's plain colour.
constexpr FilmLight EVEN = {.sun = {0, -1, 0}, .bright = {}, .shade = {1, 1, 1}};
constexpr u16 RED_PIXEL = 31, GREEN_PIXEL = 31 << 5, BLUE_PIXEL = 31 << 10;

u16 _at(const FigureFilm& film, s32 x, s32 y) {
    return film.pixels([](Point) { return GREEN; })[static_cast<size_t>(y * 320 + x)];
}

} // namespace

TEST(FigureFilm, WhatIsNearerCoversTheRest) {
    const Solid red = box({}, {100, 100, 100}, RED), blue = box({}, {300, 100, 100}, BLUE);
    for (const bool isRedFirst : {false, true}) {
        FigureFilm film({.zoom = 200}, EVEN);
        const auto addRed = [&] { film.add(red, {.at = {0, 0, 1100}}); };
        if (isRedFirst) {
            addRed();
        }
        film.add(blue, {.at = {0, 0, 2100}});
        if (!isRedFirst) {
            addRed();
        }
        // The red front, at depth 1000, reaches 100 * 200 / 1000 = 20 pixels from the middle, the
        // blue one at 2000 reaches 30. So column 185 is past red but still on blue.
        EXPECT_EQ(_at(film, 160, 120), RED_PIXEL);
        EXPECT_EQ(_at(film, 185, 120), BLUE_PIXEL);
        EXPECT_EQ(_at(film, 160, 20), GREEN_PIXEL) << "nobody is there";
    }
}

/// A hand at the end of an arm that is turned up.
TEST(FigureFilm, PartsHangFromTheirParents) {
    const Figure figure = {{0, {}}, {0, {0, 0, 0}}, {1, {0, 400, 0}, box({}, {60, 60, 60}, RED)}};
    Posture posture = {.turns = std::vector<Turn>(figure.size()), .body = {}};
    posture.turns[1] = turnOf({0, 0, -90}); // what hung down points to the right
    FigureFilm film({.zoom = 200}, EVEN);
    film.add(figure, posture, {.at = {0, 0, 2000}, .scale = 2});
    // 400 * 2 * 200 / 2000 = 80 pixels from the middle: to the right when turned, but at row 200
    // if the turn were lost.
    EXPECT_EQ(_at(film, 240, 120), RED_PIXEL);
    EXPECT_EQ(_at(film, 160, 200), GREEN_PIXEL);
}
