// Movies made of one picture of a room, in which only light and a shadow move.
//
//     return relit(still, shadowOf(figure, posture, {.at = {-300, 0, 0}}), {1, 1, 1});
#pragma once

#include "discmake/content/figures/kit/figure_film.h"

/// Where nobody stands before the light, by pixel: 1, and 0 in the figure's shadow. It is seen from 2600
/// units before the middle of the floor.
std::vector<float> shadowOf(const Figure& figure, const Posture& posture, const FilmPlace& place);

/// `light` is how much is left of red, green and blue (x, y, z); above 1 there is more. In the shadow a
/// little remains.
std::vector<u16> relit(std::vector<u16> still, const std::vector<float>& shadow, Point light);
