// The cafeteria's movie: the lights fail, and what stands by the grill is no woman any more.
#include "discmake/content/figures/creatures/stranger_moves.h"
#include "discmake/content/figures/kit/figure_film.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/sunrise.h"
#include "discmake/content/rooms/cafeteria/cafeteria_plan.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/turn.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

using namespace cafeteria_plan;

// Paints and sounds a film of five seconds, frame by frame. A picture of the empty room is made
// once and serves as the backdrop. Over it a figure is drawn through the same eye, first the woman
// and later the stranger, in a posture picked by the frame's number. One function of time gives
// the light; it dims backdrop and figure alike, and while she changes it also decides which of the
// two is seen. The sound is worked out apart from the pictures, on the same scale of seconds.
constexpr float SECONDS = 5;
// The seconds are cut to a whole number before they are multiplied, so 5.5 would still count as 5.
// The fade in _listen has a 5 of its own.
constexpr s32 FRAMES = static_cast<s32>(SECONDS) * MOVIE_FRAMES_PER_SECOND;

// --- The grill, and whoever stands before it

constexpr Point FROM = {1350, -1500, 900}, AT = {1800, -1050, 3050};
// The photograph, the film's eye and the texel lookup in _paint share this number. If one of them
// differed, the figure would no longer stand in its place in the picture.
constexpr s32 ZOOM = 230;

std::vector<u16> _room() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneCafeteria};
    addGround(room);
    const ViewCamera camera = roomCamera({.number = 1, .from = FROM, .at = AT, .zoom = ZOOM});
    return keptPhotograph("meridane_cafeteria_movie", roomScene(room),
                          {camera.transform, static_cast<s32>(camera.screenDistance)});
}

FilmEye _eye() {
    constexpr float DEGREES = 180 / std::numbers::pi_v<float>;
    // This is {450, 450, 2150}, which gives a yaw of about 11.8 degrees and a pitch of about
    // -11.6. Y grows downwards, so looking down at the grill makes the pitch negative.
    const Point way = AT - FROM;
    return {.from = FROM,
            .yaw = std::atan2(way.x, way.z) * DEGREES,
            .pitch = -std::atan2(way.y, std::hypot(way.x, way.z)) * DEGREES,
            .zoom = ZOOM};
}

constexpr ArmPose HANGS = {.forward = 4, .out = 8, .bend = 16};
/// With her head down, as if she were asleep.
constexpr PersonPose _sways(float side) {
    return {.hips = {18 * side, 4, 0},
            .waist = {-4, 0, 2 * side},
            .chest = {-8, 0, 2 * side},
            .head = {-26, 6 * side, 8 * side},
            .right = HANGS,
            .left = HANGS};
}
constexpr ArmPose HOLDS_BELLY = {.forward = 34, .out = -6, .bend = 104},
                  THROWN = {.forward = -24, .out = 62, .bend = 34};
constexpr PersonPose DOUBLED_UP = {.hips = {0, 90, -60},
                                   .waist = {-34, 0, 4},
                                   .chest = {-30, 8, 0},
                                   .head = {-12, 0, 10},
                                   .right = HOLDS_BELLY,
                                   .left = HOLDS_BELLY},
                     BENT_BACK = {.hips = {0, 40, 60},
                                  .waist = {16, 0, -4},
                                  .chest = {22, -10, 0},
                                  .head = {38, 10, -12},
                                  .right = THROWN,
                                  .left = THROWN};
constexpr PersonPose _reaches() {
    // The same pose goes before this one in _postureAt, so hips, waist and chest keep still while
    // arms and head move.
    PersonPose pose = strangers::STANDS;
    pose.right = {.forward = 116, .out = 30, .bend = 40};
    pose.left = {.forward = 96, .out = 34, .bend = 56};
    pose.head = {30, 0, -8};
    return pose;
}

// The list is built at the first call and kept, so the reference stays good. A pose entered twice
// in a row is held between its two entries. Frames past the end of the list get its last posture,
// the reaching arms.
const Posture& _postureAt(s32 frame) {
    static const std::vector<Posture> moves = personPostures({{0, _sways(1)},
                                                              {12, _sways(-1)},
                                                              {8, _sways(0)},
                                                              {5, DOUBLED_UP},
                                                              {5, DOUBLED_UP},
                                                              {4, BENT_BACK},
                                                              {7, BENT_BACK},
                                                              {7, strangers::STANDS},
                                                              {8, strangers::STANDS},
                                                              {6, _reaches()}},
                                                             CLIP_HOLDS);
    return moves[std::min(static_cast<size_t>(frame), moves.size() - 1)];
}

Figure _woman() {
    Figure woman = figureNamed("_gZelkWoman2Body");
    // The glasses become part of the head's solid and turn with it. The figure keeps its number of
    // parts, so postures made for a person still fit.
    woman[PERSON_HEAD].solid =
        joined({figureNamed("_gZelkWoman2Glasses").front().solid, woman[PERSON_HEAD].solid});
    return woman;
}

// --- The film

constexpr float CHANGES = 2.0f, HAS_CHANGED = 2.8f, LEAPS = 3.8f, DARK = 4.5f;

/// Of the room's light, from 0 to 1.
float _lightAt(float seconds) {
    // The bound falls from 0.3 at the start to 0 at 2.7 seconds and -0.2 at 4.5, so the light
    // fails seldom at first and more and more often later.
    const bool fails = std::sin(seconds * 31) * std::sin(seconds * 17) > 0.3f - seconds / 9;
    // The full light must be exactly 1, since _isWoman compares with it.
    return seconds > DARK ? 0.08f : fails ? 0.4f : 1;
}

/// While she changes, each time that the light fails shows what she will be.
bool _isWoman(float seconds) {
    return seconds < CHANGES || (seconds < HAS_CHANGED && _lightAt(seconds) == 1);
}

std::vector<u16> _paint(s32 frame) {
    static const std::vector<u16> room = _room();
    static const FilmEye eye = _eye();
    // Takes a direction in the room back into the eye's own axes, where z points forward.
    static const Turn seen = (turnOf({0, eye.yaw, 0}) * turnOf({eye.pitch, 0, 0})).inverse();
    static const Figure woman = _woman(), stranger = strangers::lesser();
    const float seconds = static_cast<float>(frame) / MOVIE_FRAMES_PER_SECOND, light = _lightAt(seconds);
    const float leaps = eased(seconds, LEAPS, DARK + 0.1f);
    FigureFilm film(eye, {.sun = {-0.3f, -1, -0.5f},
                          .bright = FilmColor{0.8f, 0.72f, 0.6f} * light,
                          .shade = FilmColor{0.34f, 0.3f, 0.28f} * light});
    film.add(_isWoman(seconds) ? woman : stranger, _postureAt(frame),
             {.at = {WOMAN_AT.x - 260 * leaps, 0, WOMAN_AT.z - 1250 * leaps},
              .yaw = 180 + eye.yaw,
              .scale = 1 + 0.1f * eased(seconds, HAS_CHANGED, LEAPS)});
    return film.pixels([&](Point way) {
        const Point there = seen * way;
        // A direction 1 aside at a depth of 10 lands 23 texels from the middle. The clamp gives
        // whatever falls outside the picture its edge texel and keeps the index into the room in
        // range.
        const auto texel = [&](float aside, s32 size) {
            return std::clamp(static_cast<s32>(aside * ZOOM / there.z + static_cast<float>(size / 2)), 0,
                              size - 1);
        };
        const u16 pixel = room[static_cast<size_t>(texel(there.y, SCENERY_HEIGHT) * SCENERY_WIDTH +
                                                   texel(there.x, SCENERY_WIDTH))];
        // The shift binds tighter than the mask, so five bits of one colour are left: red at 0,
        // green at 5, blue at 10.
        const auto level = [&](s32 shift) { return static_cast<float>(pixel >> shift & 31) / 31 * light; };
        return FilmColor{level(0), level(5), level(10)};
    });
}

/// The lamps hum and fail; something breathes in, and screams.
double _listen(double seconds, bool isRight) {
    // The right ear hears hum and voice 6 milliseconds later. Flicker and swell go by the
    // unshifted seconds, so they reach both ears together.
    const double time = seconds + (isRight ? 0.006 : 0.0);
    const double hum = 0.05 * std::sin(TURN * 100 * time) * (std::sin(seconds * 31) > 0 ? 1 : 0.2);
    // Grows with the cube of time: at 2.2 seconds it is 0.125 * 0.4 = 0.05, at 4.4 it is 0.4. From
    // 4.6 on the last factor sinks to 0 at second 5, so the sound doesn't break off.
    const double swell = std::pow(std::clamp(seconds / 4.4, 0.0, 1.0), 3) * std::clamp(5 - seconds, 0.0, 0.4);
    // The phase 180 t + 45 t * t makes the pitch climb from 180 to 630 turns a second over the
    // film. The inner sine shakes it 61 times a second and makes it rough.
    const double voice = std::sin(TURN * (180 * time + 45 * time * time) + 6 * std::sin(TURN * 61 * time));
    return hum + swell * voice;
}

const RoomMovieContent
    _gMovie({1, 401, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paint, _listen};
             }});

} // namespace
