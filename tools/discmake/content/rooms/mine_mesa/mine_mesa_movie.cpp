// The drive to the mesa: over the plain, between the rocks, and to the place where the car stays.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/rooms/mine_mesa/mine_mesa_land.h"
#include "discmake/content/turn.h"
#include "stages/shelter/shelter_areas.h"

#include <cmath>

namespace {

constexpr s32 FRAMES = 6 * MOVIE_FRAMES_PER_SECOND;

/// Where the camera is and what it looks at; it glides from one to the next.
constexpr struct {
    Point from, at;
} _gShots[] = {
    {{19500, -3900, 8200}, {13000, -2300, 6300}},
    {{16600, -3300, 6200}, {9000, -1200, 4700}},
    {{13900, -2500, 3900}, {7000, -800, 3800}},
    {{12390, -2500, 2760}, {6750, -580, 3500}},
};

// Passes through b at t = 0 and c at t = 1; a and d just bend the way, so that one stretch goes
// over into the next without a jerk.
Point _glide(Point a, Point b, Point c, Point d, float t) {
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
            (b * 3 - a - c * 3 + d) * (t * t * t)) *
           0.5f;
}

ViewCamera _cameraAt(size_t frame) {
    constexpr s32 LAST = std::size(_gShots) - 1;
    // Fast at first, then slowing to a stop: halfway through the film share is 0.5 and time 0.75 *
    // 3 = 2.25, a quarter into the last stretch.
    const float share = static_cast<float>(frame) / (FRAMES - 1), time = share * (2 - share) * LAST;
    // The last frame has time = 3; it stays in stretch 2 with t = 1, which is exactly the last
    // shot.
    const s32 shot = std::min(static_cast<s32>(time), LAST - 1);
    const auto place = [&](Point (*part)(size_t)) {
        // The first and the last shot have no neighbour beyond them and stand in for it
        // themselves.
        const auto one = [&](s32 number) { return part(static_cast<size_t>(std::clamp(number, 0, LAST))); };
        return _glide(one(shot - 1), one(shot), one(shot + 1), one(shot + 2),
                      time - static_cast<float>(shot));
    };
    return roomCamera({.number = 1,
                       .from = place([](size_t i) { return _gShots[i].from; }),
                       .at = place([](size_t i) { return _gShots[i].at; }),
                       .zoom = 237});
}

PictureBytes _film() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::MineMesa};
    addMesaLand(room);
    const auto scene = std::make_shared<Scene>(roomScene(room));
    return keptFilm("mine_mesa_movie", FRAMES, [&scene](size_t frame) {
        return FilmShot{scene, _cameraAt(frame)};
    });
}

std::vector<u16> _paint(s32 frame) {
    // Filmed at the first call; later frames read the same film.
    static const PictureBytes film = _film();
    return keptPixels(film, frame);
}

/// The motor goes down through its gears and dies; then there is the wind.
double _listen(double seconds, bool isRight) {
    constexpr double END = 4.6;
    const double left = std::max(END - seconds, 0.0), time = seconds + (isRight ? 0.004 : 0.0);
    double motor = 0;
    for (const double harmonic : {1.0, 2.0, 3.0, 5.0}) {
        // The phase slows down as it goes: the lowest tone falls from 52 turns a second to about
        // 22.6 at END.
        motor += std::sin(TURN * harmonic * (52 * time - 3.2 * time * time)) / harmonic;
    }
    const double wind =
        std::sin(TURN * 311 * time + 9 * std::sin(TURN * 83 * time) + 7 * std::sin(TURN * 29.7 * time));
    // The motor keeps its strength until 3.6 and fades to nothing at 4.6, while the wind swells
    // between 0.005 and 0.055.
    return 0.2 * motor * std::min(left, 1.0) + wind * (0.03 + 0.025 * std::sin(TURN * 0.3 * seconds));
}

const RoomMovieContent
    _gMovie({4, 101, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paint, _listen};
             }});

} // namespace
