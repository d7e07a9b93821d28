// The last pictures of the game, for those who have found Tobrin: a bar by the sea, a bench before it, and
// the sun, which has no face after all.
#include "discmake/content/all_cores.h"
#include "discmake/content/figures/kit/figure_film.h"
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/pictures/letters.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/sunrise.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/tables/array_content.h"
#include "discmake/content/turn.h"
#include "last_movie_code.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>

namespace {

// Computes a film of figures before a sunrise, and its sound, from the time alone. For each frame
// _photograph works out the sky, the eye and the light, lets _addBar and _addGuests put their
// solids into one FigureFilm, and dims the finished pixels at both ends of the film. No frame
// needs the one before it, so _paint can have them made on all cores at once. Heights are
// negative, as y points down, and the eye looks towards greater z, so of two things the one with
// the smaller z is in front.
constexpr float SECONDS = Sunrise::SECONDS;
// The seconds are cut to a whole number before they are multiplied: a length of 12.5 would give
// the frames of 12.
constexpr s32 FRAMES = static_cast<s32>(SECONDS) * MOVIE_FRAMES_PER_SECOND;

// Written out by hand from where the others stand: the four people and the dog, then the bar's
// posts at BAR - 850 and BAR + 850, which are -2930 and -1230. Whoever moves a guest or the bar
// must change these, too.
constexpr SunriseShadow SHADOWS[] = {{-620, 260, 190}, {-60, 260, 190},  {275, 230, 110}, {1000, 420, 190},
                                     {1560, 200, 110}, {-2930, 900, 70}, {-1230, 900, 70}};

float _mix(float a, float b, float share) {
    return a + (b - a) * share;
}

// --- The bar

constexpr u32 TIMBER = color(126, 92, 62), BRIGHT_TIMBER = color(176, 136, 92),
              BOARD_BLACK = color(34, 38, 40), CHALK = color(250, 214, 96), WHITE = color(240, 236, 224),
              BULB = color(255, 214, 140);

/// As a child draws it.
constexpr std::string_view SUN[] = {"........#........", //
                                    ".#......#......#.", //
                                    "..#.....#.....#..", //
                                    "...#..#####..#...", //
                                    ".....#.....#.....", //
                                    "....#.......#....", //
                                    "...#..#...#..#...", //
                                    "...#..#...#..#...", //
                                    "####....#....####", //
                                    "...#.........#...", //
                                    "...#..#...#..#...", //
                                    "....#..###..#....", //
                                    ".....#.....#.....", //
                                    "...#..#####..#...", //
                                    "..#.....#.....#..", //
                                    ".#......#......#.", //
                                    "........#........"};

constexpr float BAR = -2080;

void _addBar(FigureFilm& film) {
    // half reaches from the middle to either side. A post with its middle at -1200 and a half of
    // 1200 thus goes from -2400 down to the ground at 0.
    const auto put = [&film](Point middle, Point half, u32 paint, float glow = 0) {
        film.add(box({}, half, paint), {.at = middle, .glow = glow});
    };
    for (const float x : {BAR - 850, BAR + 850}) {
        put({x, -1200, 900}, {45, 1200, 45}, TIMBER);
    }
    put({BAR, -2420, 700}, {1100, 45, 420}, TIMBER);
    put({BAR, -1010, 760}, {960, 40, 260}, BRIGHT_TIMBER);
    put({BAR, -490, 860}, {880, 480, 40}, TIMBER);
    put({BAR, -2090, 640}, {800, 165, 20}, BOARD_BLACK);
    for (s32 bulb = 0; bulb != 9; bulb++) {
        // Nine bulbs, 240 apart, from BAR - 960 to BAR + 960. The sine below lifts or lowers each
        // by 24 at most.
        const float x = BAR + 240 * static_cast<float>(bulb - 4);
        film.add(ball({}, {26, 34, 26}, BULB, 6),
                 {.at = {x, -2310 + 24 * std::sin(x * 0.02f), 270}, .glow = 0.9f});
    }
    // Draws nothing: this first pass is for the width, which the second needs from its first dot
    // on to centre the words.
    const s32 wide = drawLetters(FONT_ART_LARGE, "NO BASEMENT", [](s32, s32) {});
    constexpr float DOT = 17;
    // Each dot becomes a patch 17 wide. The board's face lies at 640 - 20 = 620, and the letters
    // at 612 are just before it; behind 620 the board would hide them.
    drawLetters(FONT_ART_LARGE, "NO BASEMENT", [&](s32 x, s32 y) {
        film.add(patch({}, DOT / 2, DOT / 2, WHITE),
                 {.at = {BAR + DOT * (static_cast<float>(x) - static_cast<float>(wide) / 2),
                         -2090 + DOT * (static_cast<float>(y) - 6), 612},
                  .glow = 0.35f});
    });
    // Her own sign leans at the counter.
    put({BAR, -480, 690}, {390, 400, 14}, BOARD_BLACK);
    // The frame is 30 larger on each side than the sign, and its face at 690 lies behind the
    // sign's at 676, so that a rim is seen.
    put({BAR, -480, 700}, {420, 430, 10}, BRIGHT_TIMBER);
    constexpr float STROKE = 40;
    // The drawing is 17 by 17, so row and column 8 fall on the sign's middle. With strokes of 40
    // it is 680 wide and high, within the sign's 780 by 800.
    for (size_t y = 0; y != std::size(SUN); y++) {
        for (size_t x = 0; x != SUN[y].size(); x++) {
            if (SUN[y][x] == '#') {
                film.add(patch({}, STROKE / 2, STROKE / 2, CHALK),
                         {.at = {BAR + STROKE * (static_cast<float>(x) - 8),
                                 -480 + STROKE * (static_cast<float>(y) - 8), 668},
                          .glow = 0.45f});
            }
        }
    }
}

// --- Those who got out

/// A child in a raincoat, whose head is large for her size.
Figure _yrel() {
    Figure figure = person({.skin = color(236, 204, 184),
                            .hair = color(222, 214, 202),
                            .coat = color(236, 184, 62),
                            .shirt = color(236, 184, 62),
                            .trousers = color(70, 96, 140),
                            .shoes = color(178, 58, 52),
                            .cut = HAIR_CHIN,
                            .isWoman = true,
                            .tails = 90});
    // The points grow from the head's own origin, so its place on the body stays as it was.
    for (Face& face : figure[PERSON_HEAD].solid) {
        for (Point& at : face.at) {
            at = at * 1.12f;
        }
    }
    return figure;
}

/// With open hands, which the heroine's and Darro's bodies don't have.
Figure _whole(const char* name, u32 skin) {
    Figure figure = name ? figureNamed(name) : _yrel();
    for (const u32 hand : {PERSON_RIGHT_HAND, PERSON_LEFT_HAND}) {
        // A skin of 0 leaves the hands as they are, as for Tobrin and Yrel in the table.
        if (skin) {
            figure[hand].solid = personHand(skin, hand == PERSON_LEFT_HAND, false);
        }
    }
    return figure;
}

constexpr PersonPose _sitting(Angles head, ArmPose right, ArmPose left) {
    return {.hips = {0, 400, -60},
            .waist = {-4, 0, 0},
            .head = head,
            .right = right,
            .left = left,
            .rightFoot = {{110, 0, 350}, 0, 8},
            .leftFoot = {{-110, 0, 330}, 0, 8}};
}
constexpr ArmPose IN_LAP = {.forward = 34, .out = 8, .bend = 62},
                  ON_BENCH = {.forward = -12, .out = 22, .bend = 12},
                  ROUND_HER = {.forward = -26, .out = 58, .bend = 16},
                  POINTS = {.forward = 146, .out = 26, .bend = 8};
// The order of the ending: Yrel points at 8.6 and has done so by 9.4, Kesra looks up from 9.6 on,
// Darro from 9.9 and Tobrin from 10.2.
constexpr float POINTING = 8.6f, LOOKING = 9.6f;

// Somebody who goes once from one pose to another: it begins at changes and lasts for takes.
struct Guest {
    const char* figure; // null for Yrel
    u32 skin;
    FilmPlace place;
    PersonPose before, after;
    float changes, takes; // seconds
};
const Guest _gGuests[] = {
    {"_gTobrinBody",
     0,
     {.at = {-620, 0, 260}},
     _sitting({0, 4, 0}, IN_LAP, ON_BENCH),
     _sitting({2, 24, 0}, IN_LAP, ON_BENCH),
     LOOKING + 0.6f,
     1.2f},
    {"gKesraBody1",
     color(232, 186, 158),
     {.at = {-60, 0, 260}},
     _sitting({2, 0, 0}, ROUND_HER, ON_BENCH),
     _sitting({-14, 34, 6}, ROUND_HER, ON_BENCH),
     LOOKING,
     1.1f},
    {nullptr,
     0,
     {.at = {285, -60, 250}, .scale = 0.85f},
     _sitting({4, -6, 0}, IN_LAP, IN_LAP),
     _sitting({8, 4, 0}, POINTS, IN_LAP),
     POINTING,
     0.8f},
    {"_gDarroBody",
     color(176, 124, 92),
     {.at = {1000, 0, 420}, .yaw = -6},
     {.chest = {-2, 0, 0},
      .head = {0, -6, 0},
      .right = {.forward = 16, .out = 24, .bend = 84},
      .left = IN_LAP},
     {.chest = {-2, 0, 0},
      .head = {-10, -32, 0},
      .right = {.forward = 16, .out = 24, .bend = 84},
      .left = IN_LAP},
     LOOKING + 0.3f,
     1.3f},
};

void _addGuests(FigureFilm& film, float time) {
    for (const Guest& guest : _gGuests) {
        const float frames = guest.takes * MOVIE_FRAMES_PER_SECOND;
        const std::vector<Posture> moves =
            personPostures({{0, guest.before}, {frames, guest.after}}, CLIP_HOLDS);
        // Negative before the change and too large after it; the clamp then holds the first or the
        // last posture.
        const s32 frame = static_cast<s32>((time - guest.changes) * MOVIE_FRAMES_PER_SECOND);
        Posture posture =
            moves[static_cast<size_t>(std::clamp(frame, 0, static_cast<s32>(moves.size()) - 1))];
        const Figure figure = _whole(guest.figure, guest.skin);
        // A figure may have one part more than the posture has turns. A turn that does nothing is
        // put in at that part, so that the turns behind it keep to their own parts. posture is a
        // copy, so moves stays as it is.
        if (figure.size() > posture.turns.size()) {
            posture.turns.insert(posture.turns.begin() + PERSON_STILL_PART, Turn{});
        }
        film.add(figure, posture, guest.place);
    }
    constexpr u32 TAIL = 6;
    const Figure dog = figureNamed("gBraskBody");
    Posture posture = {.turns = std::vector<Turn>(dog.size()), .body = dog[bodyPart(dog)].at};
    // One wag takes about 1.6 seconds until Yrel points, and about half a second from then on.
    posture.turns[TAIL] = turnOf({26, 24 * std::sin(time * (time < POINTING ? 4.0f : 13.0f)), 0});
    film.add(dog, posture, {.at = {1560, 0, 160}, .yaw = -14});

    const auto put = [&film](Point middle, Point half) { film.add(box({}, half, TIMBER), {.at = middle}); };
    // The seat goes from -1090 to 830, under the three who sit; Darro at 1000 is beside it. The
    // legs stand 820 to either side of its middle at -130.
    put({-130, -400, 200}, {960, 34, 210});
    for (const float x : {-950.0f, 690.0f}) {
        put({x, -190, 200}, {50, 190, 170});
    }
}

// --- The film

FilmEye _eyeAt(float time) {
    // The two moves overlap: the way from the bar to the bench ends at 7.6, but the retreat begins
    // at 7, so that the eye doesn't halt between them. By the end the retreat has lifted it by 90
    // and taken it back by 380.
    const float share = eased(time, 2.6f, 7.6f), leaves = eased(time, 7, SECONDS);
    return {.from = {_mix(BAR, -260, share), _mix(-1330, -1290, share) - 90 * leaves,
                     _mix(-1750, -3250, share) - 380 * leaves},
            .yaw = _mix(0, -1, share),
            .pitch = _mix(3, 1.5f, share),
            .zoom = 220};
}

std::vector<u16> _photograph(s32 frame) {
    const float time = static_cast<float>(frame) / MOVIE_FRAMES_PER_SECOND;
    const Sunrise morning(time, SHADOWS);
    // Sunlight comes in while the sun's height goes from -0.03 to 0.04. Before that the bright
    // side gets none, but the edge keeps a quarter of its colour.
    const float sun = eased(morning.height(), -0.03f, 0.04f);
    const FilmEye eye = _eyeAt(time);
    FigureFilm film(eye, {.sun = morning.sun(),
                          .bright = FilmColor{0.7f, 0.46f, 0.24f} * sun,
                          .shade = FilmColor{0.5f, 0.46f, 0.52f} * morning.day(),
                          .edge = FilmColor{1.0f, 0.66f, 0.34f} * (0.25f + 0.65f * sun)});
    _addBar(film);
    _addGuests(film, time);
    // Two ramps multiplied: up during the first 1.2 seconds, down from 2.2 before the end, and
    // dark for the last 0.3.
    const float seen = eased(time, 0, 1.2f) * (1 - eased(time, SECONDS - 2.2f, SECONDS - 0.3f));
    std::vector<u16> pixels = film.pixels([&](Point way) { return morning.look(eye.from, way); });
    std::ranges::transform(pixels, pixels.begin(), [seen](u16 pixel) { return sceneryDimmed(pixel, seen); });
    return pixels;
}

std::vector<u16> _paint(s32 frame) {
    static const PictureBytes film = kept("last_movie", LAST_MOVIE_CODE, [] {
        // Has its full size from the start, so that each core writes to an element of its own and
        // the vector never grows meanwhile.
        PictureBytes frames(FRAMES);
        onAllCores(frames.size(),
                   [&](size_t number) { frames[number] = bytesOf(_photograph(static_cast<s32>(number))); });
        return frames;
    });
    return keptPixels(film, frame);
}

// --- Waves, and somebody in the bar who can play a little

double _pluck(double since, double pitch) {
    // A note must be silent before it begins, since the exponentials would grow large for negative
    // times.
    if (since < 0) {
        return 0;
    }
    const double tone = std::sin(TURN * pitch * since) +
                        0.45 * std::sin(TURN * 2 * pitch * since) * std::exp(-since) +
                        0.2 * std::sin(TURN * 3 * pitch * since) * std::exp(-3 * since);
    return tone * std::exp(-1.5 * since) * std::min(since * 200, 1.0);
}
double _listen(double seconds, bool isRight) {
    // The last five notes come 0.1 apart and ring into each other as a chord.
    constexpr struct {
        double at, pitch;
    } NOTES[] = {{2.6, 196.0},  {3.0, 293.7},  {3.4, 392.0}, {3.8, 493.9},  {4.6, 440.0},  {5.0, 392.0},
                 {5.8, 164.8},  {6.2, 246.9},  {6.6, 392.0}, {7.0, 493.9},  {7.8, 587.3},  {8.6, 130.8},
                 {9.0, 261.6},  {9.4, 392.0},  {9.8, 493.9}, {10.2, 440.0}, {11.0, 196.0}, {11.1, 293.7},
                 {11.2, 392.0}, {11.3, 493.9}, {11.4, 784.0}};
    // The right ear runs 0.007 ahead in everything but the fade at the end, which goes by seconds
    // and is the same for both.
    const double time = seconds + (isRight ? 0.007 : 0.0);
    const double swell = std::pow(0.5 + 0.5 * std::sin(time * 0.9 - 0.6), 2);
    double level = (0.04 + 0.09 * swell) * noiseAt(time, 500 + 500 * swell);
    for (const auto& [at, pitch] : NOTES) {
        level += 0.15 * _pluck(time - at, pitch);
    }
    for (const double gull : {1.2, 1.55, 8.1}) {
        const double since = time - gull;
        // One cry of 0.3 seconds. As since is in its own factor, the pitch falls twice as fast as
        // the 900 suggests: from 1500 at the start to 960 at the end.
        if (since > 0 && since < 0.3) {
            level += 0.035 * std::sin(since / 0.3 * std::numbers::pi) *
                     std::sin(2 * std::numbers::pi * (1500 - 900 * since) * since);
        }
    }
    return level * std::clamp((SECONDS - seconds) / 2, 0.0, 1.0);
}

const RoomMovieContent
    _gMovie({STAGE_SHELTER, area::ShelterR36 * 100 + 1, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paint, _listen};
             }});

} // namespace
