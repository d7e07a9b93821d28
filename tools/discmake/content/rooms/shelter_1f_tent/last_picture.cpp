// The last picture that the squads have sent out of the shelter: a corridor, and what comes along it.
#include "discmake/content/figures/kit/figure_film.h"
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "discmake/content/rooms/shelter_1f_tent/tent.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>

namespace {

/// Darker the farther it leads, with a lamp now and then.
void _addCorridor(FigureFilm& film) {
    constexpr float HALF_WIDE = 1150, HIGH = 2500, LONG = 900;
    constexpr s32 PIECES = 11, LAMP_EVERY = 4;
    for (s32 piece = 0; piece != PIECES; piece++) {
        const float z = -1420 + LONG * static_cast<float>(piece);
        const s32 fromLamp = std::abs(piece % LAMP_EVERY - 2);
        const auto shade = static_cast<u32>((150 - 34 * fromLamp) * (PIECES + 2 - piece) / (PIECES + 2));
        const u32 wall = color(shade, shade, shade),
                  floor = color(shade * 2 / 3, shade * 2 / 3, shade * 2 / 3);
        const auto add = [&film](Point middle, Point half, u32 tint, float glow = 0.7f) {
            film.add(box({}, half, tint), {.at = middle, .glow = glow});
        };
        constexpr float THICK = 60, SEAM = 12;
        add({0, THICK, z}, {HALF_WIDE, THICK, LONG / 2 - SEAM}, floor);
        add({0, -HIGH - THICK, z}, {HALF_WIDE, THICK, LONG / 2 - SEAM}, floor);
        for (const float side : {-1.0f, 1.0f}) {
            add({side * (HALF_WIDE + THICK), -HIGH / 2, z}, {THICK, HIGH / 2, LONG / 2 - SEAM}, wall);
            add({side * (HALF_WIDE - 40), -HIGH + 260, z}, {40, 50, LONG / 2}, floor);
        }
        if (fromLamp == 0) {
            add({0, -HIGH + 20, z}, {420, 20, 60}, color(255, 255, 255), 2);
        }
    }
}

/// Golems run at whoever holds the camera. The first one has raised its sword.
void _addGolem(FigureFilm& film, const PersonPose& pose, const FilmPlace& place) {
    constexpr u32 FOREARM = PERSON_RIGHT_ARM + 2;
    Figure golem = figureNamed("_gGolemPawnBody");
    golem.push_back({FOREARM, {}, figureNamed("_gGolemBeamSword")[0].solid});
    Posture posture = personPosture(pose);
    posture.turns.emplace_back(); // the sword's
    film.add(golem, posture, place);
}

std::vector<u16> _paint() {
    constexpr PersonPose STRIKES = {.hips = {0, 90, 60},
                                    .waist = {-10, 0, 0},
                                    .chest = {-6, 24, 0},
                                    .head = {8, -14, 0},
                                    .right = {.forward = 150, .out = 26, .bend = 50},
                                    .left = {.forward = 50, .out = 30, .bend = 70},
                                    .rightFoot = {{110, 0, -330}, -30, 6},
                                    .leftFoot = {{-110, 0, 330}, 10, 6}},
                         FOLLOWS = {.hips = {0, 60, 40},
                                    .waist = {-12, 0, 0},
                                    .right = {.forward = 34, .out = 16, .bend = 60},
                                    .left = {.forward = -30, .out = 16, .bend = 40},
                                    .rightFoot = {{110, 0, 260}, 10, 6},
                                    .leftFoot = {{-110, 0, -300}, -30, 6}};
    // He has fallen over: the camera lies low, and askew.
    FigureFilm film(
        {.from = {-420, -760, -2100}, .yaw = 9, .pitch = 9, .zoom = 205},
        {.sun = {0.3f, -0.8f, -0.5f}, .bright = {0.75f, 0.75f, 0.75f}, .shade = {0.16f, 0.16f, 0.16f}});
    _addCorridor(film);
    _addGolem(film, STRIKES, {.at = {60, 0, -350}, .yaw = 188});
    _addGolem(film, FOLLOWS, {.at = {-620, 0, 1500}, .yaw = 176});
    _addGolem(film, FOLLOWS, {.at = {560, 0, 2700}, .yaw = 184});
    std::vector<u16> pixels = film.pixels([](Point) { return FilmColor{}; });
    // Green, and in lines, as a helmet's camera sends it
    for (size_t i = 0; i != pixels.size(); i++) {
        const u32 light = (pixels[i] & 31) * (i / SCENERY_WIDTH % 2 ? 3 : 4) / 4;
        pixels[i] = static_cast<u16>(light * 5 / 8 | light << 5 | light * 3 / 4 << 10);
    }
    return pixels;
}

const PaintedView _gPicture(STAGE_VERDANCE, area::Shelter1fTent, tent::VIEW_OF_PICTURE, _paint);

} // namespace
