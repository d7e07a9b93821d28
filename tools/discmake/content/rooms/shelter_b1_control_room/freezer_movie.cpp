// What the control room's scene ends with: a way through the freezer, past all who stand there, and up to the
// one who isn't a golem.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/rooms/shelter_b1_golem_freezer_1/golem_freezer.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "stages/shelter/shelter_areas.h"

#include <cmath>
#include <numbers>

namespace {

constexpr s32 FRAMES = 5 * MOVIE_FRAMES_PER_SECOND;

/// Where the camera begins and ends, and what it looks at.
constexpr Point FROM[] = {{6900, -1500, 2150}, {4130, -1700, 2260}},
                AT[] = {{3900, -1250, 2350}, {3865, -1610, 3000}};

Point _between(const Point (&ends)[2], float share) {
    return ends[0] + (ends[1] - ends[0]) * share;
}

PictureBytes _film() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1GolemFreezer1};
    golem_freezer_plan::addFreezer(room);
    // The film ends before a face: one has to see it.
    addLight(room, {3800, 2350}, 2050, color(232, 232, 236), 0.9f, 500, 1300);
    const auto scene = std::make_shared<Scene>(roomScene(room));
    return keptFilm("golem_freezer_movie", FRAMES, [&scene](size_t frame) {
        const float share = static_cast<float>(frame) / (FRAMES - 1), eased = share * share * (3 - 2 * share);
        return FilmShot{
            scene,
            roomCamera({.number = 1, .from = _between(FROM, eased), .at = _between(AT, eased), .zoom = 230})};
    });
}

std::vector<u16> _paint(s32 frame) {
    static const PictureBytes film = _film();
    return keptPixels(film, frame);
}

/// Cold air, and at the end somebody breathes.
double _listen(double seconds, bool isRight) {
    constexpr double TURN = 2 * std::numbers::pi, BREATHES = 3.2;
    const double time = seconds + (isRight ? 0.004 : 0.0);
    const double breath = seconds > BREATHES ? std::sin(TURN * 0.5 * (seconds - BREATHES)) : 0.0;
    return 0.07 * noiseAt(time, 240) + 0.05 * std::sin(TURN * 46 * time) +
           0.2 * breath * breath * noiseAt(time, 900);
}

const RoomMovieContent
    _gMovie({4, 1801, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paint, _listen};
             }});

} // namespace
