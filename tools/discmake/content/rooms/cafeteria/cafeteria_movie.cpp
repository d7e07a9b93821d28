// The cafeteria's movie: the lights fail, and what stands by the grill is no woman any more.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/scenery.h"
#include "discmake/content/rooms/cafeteria/cafeteria.h"
#include "discmake/content/rooms/kept_pictures.h"
#include "main/memory/places.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

using namespace cafeteria_plan;

constexpr double SECONDS = 5;

std::vector<u16> _room() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneCafeteria};
    addGround(room);
    const Scene scene = roomScene(room);
    const ViewCamera camera =
        roomCamera({.number = 1, .from = {1500, -1700, 700}, .at = {1900, -1000, 3300}, .zoom = 230});
    return keptPhotograph("meridane_cafeteria_movie", scene,
                          {camera.transform, static_cast<s32>(camera.screenDistance)});
}

double _inOval(double x, double y, double width, double height) {
    const double across = x / width, down = y / height;
    const bool isFar = std::abs(across) > 1 || std::abs(down) > 1; // as most places are
    return isFar ? 0 : std::clamp(4 * (1 - std::hypot(across, down)), 0.0, 1.0);
}

/// How dark it is there: she stands still, then grows tall and thin, and her arms grow long.
double _shadow(double x, double y, double grown) {
    const double top = 96 - 52 * grown, sway = 5 * grown * std::sin(y / 23);
    const double arms = _inOval(std::abs(x + sway) - 22 - 10 * grown, y - top - 62, 7, 38 + 26 * grown);
    return std::max({_inOval(x + sway, y - top, 12, 16 + 5 * grown), _inOval(x, y - top - 62, 21, 50),
                     _inOval(std::abs(x) - 9, y - 190, 9, 62 + 20 * grown), arms});
}

std::vector<u16> _paint(s32 frame) {
    static const std::vector<u16> room = _room();
    const double seconds = static_cast<double>(frame) / MOVIE_FRAMES_PER_SECOND;
    const double grown = std::clamp((seconds - 1.5) / 2.2, 0.0, 1.0);
    const double failing = std::sin(seconds * 31) * std::sin(seconds * 17) > 0.3 - seconds / 9 ? 0.25 : 1;
    const double light = seconds > 4.4 ? 0.08 : failing;
    std::vector<u16> pixels(room.size());
    for (s32 i = 0; i != SCENERY_WIDTH * SCENERY_HEIGHT; i++) {
        const double x = i % SCENERY_WIDTH - 165, y = i / SCENERY_WIDTH;
        const double left = light * (1 - 0.93 * _shadow(x, y, grown));
        const double eyes =
            grown * _inOval(std::abs(x + 5 * grown * std::sin(y / 23)) - 5, y - 93 + 52 * grown, 3, 2);
        const auto channel = [&](s32 shift, double glow) {
            const double level = (room[static_cast<size_t>(i)] >> shift & 31) * left + glow * eyes;
            return static_cast<u16>(std::min(static_cast<s32>(level), 31) << shift);
        };
        pixels[static_cast<size_t>(i)] = static_cast<u16>(channel(0, 31) | channel(5, 22) | channel(10, 4));
    }
    return pixels;
}

/// The lamps hum and fail; something breathes in, and screams.
double _listen(double seconds, bool isRight) {
    constexpr double TURN = 2 * std::numbers::pi;
    const double time = seconds + (isRight ? 0.006 : 0.0);
    const double hum = 0.05 * std::sin(TURN * 100 * time) * (std::sin(seconds * 31) > 0 ? 1 : 0.2);
    const double swell = std::pow(std::clamp(seconds / 4.4, 0.0, 1.0), 3) * std::clamp(5 - seconds, 0.0, 0.4);
    const double voice = std::sin(TURN * (180 * time + 45 * time * time) + 6 * std::sin(TURN * 61 * time));
    return hum + swell * voice;
}

const RoomMovieContent _gMovie({1, 401, 100, [] {
                                    return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT,
                                                       static_cast<s32>(SECONDS * MOVIE_FRAMES_PER_SECOND),
                                                       _paint, _listen};
                                }});

} // namespace
