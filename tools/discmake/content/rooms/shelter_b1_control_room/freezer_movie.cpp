// What the control room's scene ends with: a way through the freezer, past all who stand there, and up to the
// one who isn't a golem.
#include "discmake/content/figures/kit/figure_film.h"
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/rooms/shelter_b1_golem_freezer_1/golem_freezer.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/turn.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// Makes a film of five seconds in two layers. _film renders the freezer along the camera's way,
// and _paint then draws the sleeper over each of its frames, seen by a camera rebuilt from the
// same ends, share and zoom. Both layers must go on taking these from _between, _shareOf and ZOOM,
// or she would slide about in her cell. A mask at the cell's opening puts the film's own pixels
// back wherever she can't be seen.
constexpr s32 FRAMES = 5 * MOVIE_FRAMES_PER_SECOND, ZOOM = 230;

/// Where the camera begins and ends, and what it looks at.
constexpr Point FROM[] = {{6900, -1500, 2150}, {4130, -1700, 2260}},
                AT[] = {{3900, -1250, 2350}, {3865, -1610, 3000}};

Point _between(const Point (&ends)[2], float share) {
    return ends[0] + (ends[1] - ends[0]) * share;
}

/// How far the camera has come.
float _shareOf(size_t frame) {
    // Dividing by FRAMES - 1 lets the last frame reach exactly 1. The curve below starts and stops
    // gently: a quarter of the time gives 0.16 of the way, half of it gives 0.5.
    const float share = static_cast<float>(frame) / (FRAMES - 1);
    return share * share * (3 - 2 * share);
}

PictureBytes _film() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1GolemFreezer1};
    golem_freezer_plan::addFreezer(room, false);
    addLight(room, {3800, 2350}, 2050, color(140, 186, 226), 0.4f, 500, 1300);
    const auto scene = std::make_shared<Scene>(roomScene(room));
    // The scene is built once and shared by all shots; only the camera differs. The lambda holds
    // it by reference, so it can run only while _film does.
    return keptFilm("golem_freezer_movie", FRAMES, [&scene](size_t frame) {
        const float share = _shareOf(frame);
        return FilmShot{
            scene,
            roomCamera(
                {.number = 1, .from = _between(FROM, share), .at = _between(AT, share), .zoom = ZOOM})};
    });
}

/// A woman who sleeps: her eyes are shut.
Figure _sleeper() {
    constexpr u32 SKIN = flesh(226, 204, 204), HAIR = hair(170, 128, 90), SHIRT = cloth(150, 170, 186);
    Figure woman = person({.skin = SKIN,
                           .hair = HAIR,
                           .coat = SHIRT,
                           .shirt = SHIRT,
                           .trousers = SHIRT,
                           .cut = HAIR_CHIN,
                           .isWoman = true});
    Solid& head = woman[PERSON_HEAD].solid;
    head = joined({ball({-48, -212, 52}, {34, 30, 36}, HAIR, 8), head}); // over the temple
    for (const float side : {-1.0f, 1.0f}) {
        // The dark line lies 1 further forward than the lid, so the lid doesn't cover it.
        head = joined({patch({31 * side, -156, 97}, 17, 9, shaded(SKIN, 88)),
                       patch({31 * side, -148, 98}, 14, 1.5f, shaded(SKIN, 30)), head});
    }
    return woman;
}

FilmColor _colorOf(u16 pixel) {
    // Five bits a channel, the first one lowest; 31 becomes 1. The top bit is dropped.
    const auto level = [pixel](u32 shift) { return static_cast<float>(pixel >> shift & 31) / 31; };
    return {level(0), level(5), level(10)};
}

/// As much of her is seen as her cell is open.
std::vector<u16> _paint(s32 frame) {
    using namespace golem_freezer_plan;
    constexpr float OPEN = CELL / 2 - CELL_WALL - 10;
    constexpr s32 MIDDLE_X = SCENERY_WIDTH / 2, MIDDLE_Y = SCENERY_HEIGHT / 2;
    // Both are made on the first call and kept, so later frames don't render the freezer again.
    static const PictureBytes film = _film();
    static const Figure sleeper = _sleeper();
    const std::vector<u16> cell = keptPixels(film, frame);
    const float share = _shareOf(static_cast<size_t>(frame));
    const Point from = _between(FROM, share), way = _between(AT, share) - from;
    const auto angle = [](float aside, float ahead) {
        return std::atan2(aside, ahead) * 180 / std::numbers::pi_v<float>;
    };
    // Yaw 0 looks along z. The first frame looks along (-3000, 250, 200), which gives a yaw of
    // about -86 and a pitch of about -5, as y grows downwards.
    const FilmEye eye = {.from = from,
                         .yaw = angle(way.x, way.z),
                         .pitch = angle(-way.y, std::hypot(way.x, way.z)),
                         .zoom = ZOOM};
    const Turn turn = turnOf({0, eye.yaw, 0}) * turnOf({eye.pitch, 0, 0});
    FigureFilm picture(
        eye, {.sun = {0.5f, -0.5f, -1}, .bright = {0.56f, 0.64f, 0.7f}, .shade = {0.18f, 0.24f, 0.32f}});
    picture.add(sleeper, personPosture({.head = {-6, 0, 0}}),
                {.at = {HUMAN_X, -140, NORTH - 260}, .yaw = 166});
    std::vector<u16> pixels = picture.pixels([&](Point seen) {
        const Point here = turn.inverse() * seen;
        // Finds the film's pixel in the direction asked for. Rounding down, not towards 0, keeps
        // the middle column as wide as the others, and directions outside the picture take its
        // edge.
        const s32 x = MIDDLE_X + static_cast<s32>(std::floor(ZOOM * here.x / here.z)),
                  y = MIDDLE_Y + static_cast<s32>(std::floor(ZOOM * here.y / here.z));
        return _colorOf(cell[static_cast<size_t>(std::clamp(y, 0, SCENERY_HEIGHT - 1) * SCENERY_WIDTH +
                                                 std::clamp(x, 0, SCENERY_WIDTH - 1))]);
    });
    for (s32 i = 0; i != SCENERY_WIDTH * SCENERY_HEIGHT; i++) {
        const Point ray = turn * Point{static_cast<float>(i % SCENERY_WIDTH - MIDDLE_X),
                                       static_cast<float>(i / SCENERY_WIDTH - MIDDLE_Y), ZOOM};
        // Where this pixel's ray crosses the front of the cells. The value means nothing if the
        // ray runs level with that plane or away from it, so the sign of ray.z is tested first.
        const float x = from.x + ray.x * (NORTH - CELL_DEEP - from.z) / ray.z;
        if (ray.z <= 0 || std::abs(x - HUMAN_X) > OPEN) {
            pixels[static_cast<size_t>(i)] = cell[static_cast<size_t>(i)];
        }
    }
    return pixels;
}

/// Cold air, and at the end somebody breathes.
double _listen(double seconds, bool isRight) {
    constexpr double BREATHES = 3.2;
    const double time = seconds + (isRight ? 0.004 : 0.0);
    // Squared below, this swells once a second, with peaks at 3.7 and 4.7. It starts from 0, so
    // there is no click.
    const double breath = seconds > BREATHES ? std::sin(TURN * 0.5 * (seconds - BREATHES)) : 0.0;
    return 0.07 * noiseAt(time, 240) + 0.05 * std::sin(TURN * 46 * time) +
           0.2 * breath * breath * noiseAt(time, 900);
}

// Setting this up renders nothing; that waits for the first call of _paint.
const RoomMovieContent
    _gMovie({4, 1801, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paint, _listen};
             }});

} // namespace
