// Figures in painted movies: under one sun, over whatever the movie has behind them.
//
//     FigureFilm film({.from = {0, -1400, -3000}, .yaw = 4}, {.sun = {0.1f, -0.1f, 1}});
//     film.add(figureNamed("_gPellBody"), posture, {.at = {300, 0, 200}});
//     return film.pixels([](Point way) { return skyLight(Sky::DESERT_DUSK, way); });
#pragma once

#include "discmake/content/figures/kit/figure_kit.h"

#include <functional>

/// Red, green and blue; 1 is the brightest that the screen shows.
using FilmColor = Point;

struct FilmEye {
    Point from;
    float yaw = 0, pitch = 0; // in degrees: to the right, and up
    float zoom = 220;         // the screen's distance, as that of a room's camera
};

struct FilmLight {
    Point sun; // towards it
    FilmColor bright = {1, 1, 1}, shade = {0.3f, 0.3f, 0.3f};
    FilmColor edge = {}; // round whoever stands before the sun
};

struct FilmPlace {
    Point at;
    float yaw = 0, scale = 1;
    float glow = 0; // of what shines by itself
};

class FigureFilm {
public:
    FigureFilm(const FilmEye& eye, const FilmLight& light);

    void add(const Solid& solid, const FilmPlace& place);
    void add(const Figure& figure, const Posture& posture, const FilmPlace& place);
    /// 320 by 240 of 15 bits. `behind` gives what lies along a way that nobody bars.
    std::vector<u16> pixels(const std::function<FilmColor(Point way)>& behind) const;

private:
    struct Corner {
        float x, y, depth; // on the screen, in samples
        FilmColor color;
    };
    void addTurned(const Solid& solid, const Turn& turn, Point at, const FilmPlace& place);
    Corner cornerOf(const Face& face, u32 number, const Turn& turn, Point at, const FilmPlace& place) const;
    void fill(const Corner& a, const Corner& b, const Corner& c);

    FilmEye mEye;
    FilmLight mLight;
    Turn mTurn;
    std::vector<float> mDepths;
    std::vector<FilmColor> mColors;
};
