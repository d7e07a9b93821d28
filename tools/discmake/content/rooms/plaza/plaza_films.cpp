// The plaza's films: one that goes with her to the tower, the same backwards, and one for each scene.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/rooms/plaza/plaza_plan.h"
#include "discmake/content/turn.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace {

// --- Where the cameras are

constexpr size_t WAY_FRAMES = 400;

/// From where she comes in to the door; the film takes it in equal steps to the west.
constexpr PlanPoint _gWay[] = {{24100, 2000}, {20500, 2300}, {17200, 3050}, {14340, 4100}, {9500, 6300},
                               {5750, 8500},  {3300, 10500}, {1800, 12250}, {1050, 13310}};

// Finds the stretch of the way that holds x and reads z from a cubic curve between its two ends.
// The curve goes through each point of _gWay and has the same slope on both sides of it, so the
// camera doesn't jerk where two stretches meet.
float _wayNorth(float x) {
    size_t i = 1;
    // The points run from east to west, so the search stops at the first one that is not east of
    // x. At x 20500 that is point 1 itself: t becomes 1 and the result is its z, 2300.
    while (i + 1 != std::size(_gWay) && _gWay[i].x > x) {
        i++;
    }
    // The slope at a point is taken between its two neighbours. An end of the way has only one, so
    // there the point itself serves as the other: at point 0 this gives 300 / -3600.
    const auto slope = [](size_t at) {
        const PlanPoint before = _gWay[at ? at - 1 : 0],
                        after = _gWay[std::min(at + 1, std::size(_gWay) - 1)];
        return (after.z - before.z) / (after.x - before.x);
    };
    const PlanPoint from = _gWay[i - 1], to = _gWay[i];
    // The width is negative, as x falls along the way; t still runs from 0 to 1, and the slopes
    // are per unit of x, so the signs agree.
    const float width = to.x - from.x, t = (x - from.x) / width, u = 1 - t;
    return u * u * (1 + 2 * t) * from.z + t * t * (3 - 2 * t) * to.z +
           t * u * width * (u * slope(i - 1) - t * slope(i));
}
PlanPoint _wayAt(float share) {
    const float x = _gWay[0].x + (std::end(_gWay)[-1].x - _gWay[0].x) * share;
    return {x, _wayNorth(x)};
}

struct Shot {
    Point from, at;
    float zoom = 230;
};
Shot _between(const Shot& a, const Shot& b, float share) {
    // Callers may pass a share beyond 0 to 1, which is held at the ends. The smoothing starts and
    // stops gently: 0.25 becomes about 0.16, while 0.5 stays.
    const float t = std::clamp(share, 0.0f, 1.0f), smooth = t * t * (3 - 2 * t);
    return {between(a.from, b.from, smooth), between(a.at, b.at, smooth),
            a.zoom + (b.zoom - a.zoom) * smooth};
}

/// Behind her and a little to the right, so that the tower comes nearer.
Shot _shotOfWay(float share) {
    constexpr float BEHIND = 4300, ASIDE = 500, ABOVE = 2050, REACH = 0.09f;
    // The direction is taken from a piece of the way 0.18 long. Near the ends that piece stops
    // moving instead of shrinking: at share 0 it runs from 0 to 0.18, at share 1 from 0.82 to 1.
    // Its length, by which the next lines divide, thus never gets near 0.
    const PlanPoint here = _wayAt(share), before = _wayAt(std::clamp(share - REACH, 0.0f, 1 - 2 * REACH)),
                    after = _wayAt(std::clamp(share + REACH, 2 * REACH, 1.0f));
    const float length = std::hypot(after.x - before.x, after.z - before.z);
    const float x = (after.x - before.x) / length, z = (after.z - before.z) / length;
    return {{here.x - x * BEHIND + z * ASIDE, -ABOVE, here.z - z * BEHIND - x * ASIDE},
            {here.x + x * 1300, -950, here.z + z * 1300}};
}

constexpr Shot AT_WRECK = {{1700, -1500, 9300}, {-3300, -1100, 12600}, 210},
               AT_ROOKIE = {{3500, -1500, 12300}, {1250, -1000, 13850}, 240},
               AT_DOOR = {{1500, -1750, 10300}, {990, -1500, 16500}, 240},
               AT_OFFICERS = {{4300, -1450, 12700}, {1500, -1050, 14600}, 250},
               FROM_ABOVE = {{9800, -7200, 3900}, {900, -2600, 15600}, 230},
               OVER_CITY = {{33000, -9500, -6500}, {9000, -3000, 9000}, 210};

Shot _shotOf(PlazaFilm film, float share) {
    constexpr float WRECK_SHARE = 0.862f; // of her way, where she looks there
    switch (film) {
    case PLAZA_FILM_WRECK:
        // Goes to the wreck, rests there and comes back to the shot of the way. The first term
        // reaches 1 at a share of about 0.28, the second falls below 1 at about 0.77, and _between
        // holds what lies above 1.
        return _between(_shotOfWay(WRECK_SHARE), AT_WRECK, std::min(share * 3.6f, (1 - share) * 4.4f));
    case PLAZA_FILM_ENTRANCE_TALK:
        // Begins at the shot that ends her way and stops at AT_ROOKIE, where the film of her
        // entering takes over, so the three join without a jump.
        return _between(_shotOfWay(1), AT_ROOKIE, share);
    case PLAZA_FILM_ENTERING:
        return _between(AT_ROOKIE, AT_DOOR, share);
    case PLAZA_FILM_OFFICERS_TALK:
        return _between(AT_OFFICERS, FROM_ABOVE, share);
    default:
        return _shotOfWay(share);
    }
}

ViewCamera _cameraOf(const Shot& shot) {
    return roomCamera({.number = 1, .from = shot.from, .at = shot.at, .zoom = static_cast<s32>(shot.zoom)});
}

// --- Their pictures

constexpr size_t _gFrames[PLAZA_FILMS] = {WAY_FRAMES, WAY_FRAMES, 120, 150, 16, 50};
constexpr s32 ARRIVAL_FRAMES = 5 * MOVIE_FRAMES_PER_SECOND;

PictureBytes _take(const std::string& name, const std::vector<ViewCamera>& cameras) {
    // The plaza is built once, when the first film is taken, and all films share that scene; only
    // their cameras differ.
    static const auto scene = [] {
        RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridanePlaza};
        addPlazaGround(room);
        room.outline = {{-20000, -20000}, {-20000, 16900}, {40000, 16900}, {40000, -20000}};
        room.unseenWalls = {0, 1, 2, 3};
        return std::make_shared<Scene>(roomScene(room));
    }();
    return keptFilm(name, cameras.size(), [&cameras](size_t frame) {
        return FilmShot{scene, cameras[frame]};
    });
}

// Copies the bytes as they lie in memory. Their number must be even, since the copy takes all of
// them while the vector has room for whole pixels only.
std::vector<u16> _pixelsOf(const std::vector<u8>& bytes) {
    std::vector<u16> pixels(bytes.size() / sizeof(u16));
    std::memcpy(pixels.data(), bytes.data(), bytes.size());
    return pixels;
}

/// The game applies the first camera of a frame on her way, and the second one in scenes.
template <PlazaFilm FILM> const PictureBytes& _picturesOf() {
    static const PictureBytes pictures = [] {
        const std::vector<ViewCamera> all = plazaCameras(FILM);
        std::vector<ViewCamera> cameras;
        // plazaCameras gives two cameras for each frame, so this takes the even ones for a walk
        // and the odd ones for a scene. Pictures and game must agree on that choice, or what the
        // game draws would stand off from the painted ground.
        for (size_t i = plazaIsWalk(FILM) ? 0 : 1; i < all.size(); i += 2) {
            cameras.push_back(all[i]);
        }
        return _take("meridane_plaza_" + std::to_string(FILM), cameras);
    }();
    return pictures;
}
template <PlazaFilm FILM> std::vector<u16> _paint(s32 frame) {
    const auto number = static_cast<size_t>(frame);
    // The way back has no pictures of its own: it shows those of the way forward from the last to
    // the first, so frame 0 is picture 399.
    return FILM == PLAZA_FILM_BACK ? _pixelsOf(_picturesOf<PLAZA_FILM_FORWARD>()[WAY_FRAMES - 1 - number])
                                   : _pixelsOf(_picturesOf<FILM>()[number]);
}

std::vector<u16> _paintArrival(s32 frame) {
    static const PictureBytes pictures = [] {
        std::vector<ViewCamera> cameras;
        for (s32 i = 0; i != ARRIVAL_FRAMES; i++) {
            const float share = static_cast<float>(i) / (ARRIVAL_FRAMES - 1);
            // The last frame has share 1, which is exactly the shot at the start of her way.
            cameras.push_back(_cameraOf(_between(OVER_CITY, _shotOfWay(0), share)));
        }
        return _take("meridane_plaza_arrival", cameras);
    }();
    return _pixelsOf(pictures[static_cast<size_t>(frame)]);
}
/// Sirens far below, and the rotor overhead.
double _listen(double seconds, bool isRight) {
    // The right ear hears everything 0.004 seconds ahead, which sets the two sides apart.
    const double time = seconds + (isRight ? 0.004 : 0.0);
    const double siren = std::sin(TURN * 640 * time - 110 * std::cos(TURN * 0.5 * time));
    // The fourth power narrows the soft swell to short beats, 11 in a second. The siren grows for
    // three seconds, and both together stay within 0.3.
    const double beat = std::pow(0.5 + 0.5 * std::sin(TURN * 11 * time), 4);
    return 0.05 * siren * std::min(seconds / 3, 1.0) + 0.25 * beat * std::sin(TURN * 74 * time);
}

template <PlazaFilm FILM>
const RoomMovieContent _gFilm({.archive = 1,
                               .folder = 501,
                               .view = 1,
                               .make =
                                   [] {
                                       return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT,
                                                          static_cast<s32>(_gFrames[FILM]), _paint<FILM>,
                                                          nullptr};
                                   },
                               .subId = FILM});
// A variable template makes no object until it is instantiated, and nothing else here does that. A
// new film needs its own line as well as its length in _gFrames.
template const RoomMovieContent _gFilm<PLAZA_FILM_FORWARD>;
template const RoomMovieContent _gFilm<PLAZA_FILM_BACK>;
template const RoomMovieContent _gFilm<PLAZA_FILM_WRECK>;
template const RoomMovieContent _gFilm<PLAZA_FILM_OFFICERS_TALK>;
template const RoomMovieContent _gFilm<PLAZA_FILM_ENTRANCE_TALK>;
template const RoomMovieContent _gFilm<PLAZA_FILM_ENTERING>;
const RoomMovieContent
    _gArrival({1, 501, 100, [] {
                   return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, ARRIVAL_FRAMES, _paintArrival, _listen};
               }});

} // namespace

// Spreads the cameras evenly from share 0 to share 1, both included: 800 of them for her way. Both
// films of the way get the same list, from the east to the door.
std::vector<ViewCamera> plazaCameras(PlazaFilm film) {
    std::vector<ViewCamera> cameras;
    const size_t count = 2 * _gFrames[film];
    for (size_t i = 0; i != count; i++) {
        cameras.push_back(_cameraOf(_shotOf(film, static_cast<float>(i) / static_cast<float>(count - 1))));
    }
    return cameras;
}

PlanView plazaViewOfWay(u8 number, PlanPoint she) {
    constexpr float BEHIND_HER = 130; // the film stops that near
    // Turns her x into a share of the way, 130 short of her: at x 12575 it is 11395 / 23050, about
    // 0.49. Her z plays no part. The share stays within 0 to 1 while x is between 920 and 23970.
    const Shot shot = _shotOfWay((_gWay[0].x - she.x - BEHIND_HER) / (_gWay[0].x - std::end(_gWay)[-1].x));
    return {.number = number, .from = shot.from, .at = shot.at, .zoom = static_cast<s32>(shot.zoom)};
}

std::vector<Point> plazaWay() {
    std::vector<Point> way;
    for (size_t frame = 0; frame != WAY_FRAMES; frame++) {
        const PlanPoint at = _wayAt(static_cast<float>(frame) / (WAY_FRAMES - 1));
        way.push_back({at.x, -1000, at.z});
    }
    return way;
}
