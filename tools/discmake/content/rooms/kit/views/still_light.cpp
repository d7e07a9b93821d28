/*
 * Films a figure's shadow as one brightness per pixel, then darkens or tints a still picture with
 * it.
 */
#include "discmake/content/rooms/kit/views/still_light.h"

#include <algorithm>

std::vector<float> shadowOf(const Figure& figure, const Posture& posture, const FilmPlace& place) {
    FigureFilm film({.from = {0, -1000, -2600}}, {.sun = {0, 0, -1}, .bright = {}, .shade = {}});
    film.add(figure, posture, place);
    std::vector<float> open;
    for (const u16 pixel : film.pixels([](Point) { return FilmColor{1, 1, 1}; })) {
        // The floor is white, so the lowest five bits, one channel, tell enough.
        open.push_back(static_cast<float>(pixel & 31) / 31);
    }
    return open;
}

std::vector<u16> relit(std::vector<u16> still, const std::vector<float>& shadow, Point light) {
    constexpr float REMAINS = 0.16f;
    for (size_t i = 0; i != still.size(); i++) {
        // In full shadow 0.16 of the light is left: a level of 20 under light 1 becomes 3. The
        // shadow needs a value for each pixel of the still.
        const Point share = light * (REMAINS + (1 - REMAINS) * shadow[i]);
        const auto channel = [&](s32 shift, float part) {
            const float level = static_cast<float>(still[i] >> shift & 31) * part;
            return std::clamp(static_cast<s32>(level), 0, 31) << shift;
        };
        still[i] = static_cast<u16>(channel(0, share.x) | channel(5, share.y) | channel(10, share.z));
    }
    return still;
}
