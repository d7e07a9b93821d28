// The sea as the sun rises over it, seen from a deck of planks on its beach. For painted movies.
#pragma once

#include "discmake/content/figures/kit/figure_film.h"

#include <span>

/// Stands between the sun and the deck.
struct SunriseShadow {
    float x, z, half; // half as wide
};

class Sunrise {
public:
    static constexpr float SECONDS = 14;

    /// So long after it has begun.
    Sunrise(float time, std::span<const SunriseShadow> shadows) : mTime(time), mShadows(shadows) {}

    Point sun() const;
    float height() const; // the sun's, in radians over the sea
    float day() const;    // the light of all the rest, up to 1
    /// What lies along a way; the deck is at height 0, and ends at z 1000.
    FilmColor look(Point from, Point way) const;

private:
    FilmColor sky(Point way) const;
    FilmColor sea(Point from, Point way, float distance) const;
    FilmColor deck(Point at) const;

    float mTime;
    std::span<const SunriseShadow> mShadows;
};

/// Rises from 0 to 1 between these two times, slowly at both ends.
float eased(float time, float from, float to);
