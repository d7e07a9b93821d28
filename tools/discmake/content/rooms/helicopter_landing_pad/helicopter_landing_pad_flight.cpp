// The helicopter's way onto the landing pad, and the movie in which it leaves.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/helicopter_landing_pad/helicopter_landing_pad_plan.h"
#include "discmake/content/rooms/kit/disc_records.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace landing_pad_plan;

namespace {

// Makes two things by calculation: tables that bring the helicopter onto the pad frame by frame,
// and a movie painted and sounded from formulas. addFlight writes the first into the room's plan,
// one row per frame for position, turn, searchlight and camera. The movie has a painter that gets
// a frame's number and a listener that gets a time; they share no state, only the moment BURSTS,
// which keeps fire and blow together.
constexpr s32 FRAMES = 120;

s16 _whole(float value) {
    return static_cast<s16>(std::lround(value));
}
/// From 0 to 1, slower towards its end.
float _comes(s32 frame) {
    // Divided by FRAMES - 1, so that frame 119 gives exactly 1. Half of the time already covers
    // about three quarters of the way.
    const float left = 1 - static_cast<float>(frame) / (FRAMES - 1);
    return 1 - left * left;
}

/// A palette of grain.
std::vector<u16> _greys(u32 from, u32 to) {
    constexpr u32 COLORS = 16;
    std::vector<u16> colors;
    for (u32 i = 0; i != COLORS; i++) {
        // Whole-number steps: from 3 to 6, entries 0 to 4 are 3 and only the last is 6. Levels
        // have to stay within 31, or they would spill into the next colour's five bits.
        const u32 level = from + (to - from) * i / (COLORS - 1);
        colors.push_back(static_cast<u16>(level | level << 5 | level << 10));
    }
    return colors;
}

// --- The movie: the pad falls behind, and then the tower's top is fire.

constexpr double SECONDS = 6, BURSTS = 3.4;

u16 _pixel(double red, double green, double blue) {
    // Light beyond 1 is cut off here, so the painter may add glow without a limit.
    const auto level = [](double light) { return static_cast<s32>(31 * std::clamp(light, 0.0, 1.0)); };
    return static_cast<u16>(level(blue) << 10 | level(green) << 5 | level(red));
}

/// Of a city's windows or a street's lamps, by its place: a small light in each of some cells.
bool _isLit(double x, double y) {
    const double column = std::floor(x), row = std::floor(y);
    // Scrambles the cell's numbers into a fixed lot: the same cell gives the same answer in every
    // frame, so lights don't flicker.
    const u32 lot =
        static_cast<u32>(static_cast<s32>(column) * 7919 + static_cast<s32>(row) * 104729) * 2654435761u;
    // The top byte is under 90 for about 90 cells in 256. The light itself fills only the cell's
    // middle, 0.44 by 0.6.
    return lot >> 24 < 90 && std::abs(x - column - 0.5) < 0.22 && std::abs(y - row - 0.5) < 0.3;
}

std::vector<u16> _paint(s32 frame) {
    std::vector<u16> pixels(SCENERY_WIDTH * SCENERY_HEIGHT);
    const double seconds = static_cast<double>(frame) / MOVIE_FRAMES_PER_SECOND;
    // Everything of the tower is divided by this growing distance: at the start its top stands 66
    // above the horizon, after four seconds about 21.
    const double away = 1 + seconds * 0.55, horizon = 96 + 10 * std::sin(seconds * 0.9);
    const double fire = std::clamp(seconds - BURSTS, 0.0, 1.6), top = horizon - 66 / away;
    for (s32 i = 0; i != SCENERY_WIDTH * SCENERY_HEIGHT; i++) {
        const double x = i % SCENERY_WIDTH - 160, y = i / SCENERY_WIDTH;
        const bool isTower = std::abs(x) < 46 / away && y > top;
        // At least 1, since it is a divisor below and pixels above the horizon would make it
        // negative or zero.
        const double below = std::max(y - horizon, 1.0);
        // The tower's cells shrink with it, from 7 by 9 pixels at first, so windows stay in place
        // on its walls. On the ground, dividing by the depth below the horizon gives perspective,
        // and the time moves the streets along.
        const bool isWindow = isTower        ? _isLit(x * away / 7, (y - top) * away / 9)
                              : y <= horizon ? false
                              : below < 14   ? (i * 31 + i / 7) % 5 == 0 // too far to tell them apart
                                             : _isLit(x * 14 / below, 2100 / below - seconds * 2);
        // Zero until the burst. The fire grows for 1.6 seconds and spreads as it does, while the
        // distance draws it in again.
        const double glow = fire * std::exp(-std::hypot(x, (y - top) * 1.3) * away / (18 + 120 * fire));
        const double ground = isTower ? 0.08 : y < horizon ? 0.05 + 0.1 * y / horizon : 0.04;
        const double light = isWindow ? 0.66 : ground;
        pixels[static_cast<size_t>(i)] = _pixel(light + 2.2 * glow, light * 0.85 + 1.1 * glow,
                                                (isWindow ? 0.4 : 1.6 * light) + 0.3 * glow);
    }
    return pixels;
}

/// Rotors; then a long, deep blow.
double _listen(double seconds, bool isRight) {
    constexpr double WHOLE = 2 * std::numbers::pi;
    // The right ear runs 4 milliseconds ahead, which sets the two sides apart.
    const double time = seconds + (isRight ? 0.004 : 0.0);
    // Squaring the slow wave makes 13 beats a second out of 6.5.
    const double rotors = 0.22 * std::sin(WHOLE * 62 * time) * std::pow(std::sin(WHOLE * 6.5 * time), 2);
    // Sound follows the fire by 0.3 seconds. It is taken from the plain time, so both ears start
    // at once.
    const double since = seconds - BURSTS - 0.3;
    const double blow = since < 0 ? 0
                                  : 0.7 * std::exp(-1.6 * since) *
                                        std::sin(WHOLE * 41 * time + 9 * std::sin(WHOLE * 17 * time));
    // At most 0.22 and 0.7, so the sum stays below 1.
    return rotors + blow;
}

const RoomMovieContent _gMovie({1, 1601, 100, [] {
                                    return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT,
                                                       static_cast<s32>(SECONDS * MOVIE_FRAMES_PER_SECOND),
                                                       _paint, _listen};
                                }});

} // namespace

void landing_pad_plan::addFlight(RoomPlan& room) {
    // Ends 1900 above the pad, over the painted H.
    constexpr Point FROM = {14000, -9000, 17000}, TO = {HELICOPTER.x, -PAD_ABOVE - 1900, HELICOPTER.z};
    std::vector<SVECTOR> places, turns, searchlight;
    // VIEW_FLIGHT has to be among the room's views by now; its camera is read at the end.
    const auto view = std::ranges::find(room.views, VIEW_FLIGHT, &PlanView::number);
    for (s32 frame = 0; frame != FRAMES; frame++) {
        // One sway serves twice, for height and for roll, so that it leans as it bobs.
        const float share = _comes(frame), sway = 14 * std::sin(static_cast<float>(frame) / 9);
        const Point at = FROM + (TO - FROM) * share;
        places.push_back({_whole(at.x), _whole(at.y + sway), _whole(at.z), 0});
        // Its nose lifts as it slows down, and it turns its side to them.
        turns.push_back({_whole(150 * std::sin(3.1f * share)), _whole(2420 + 500 * share), _whole(sway), 0});
        // Swings by 260 to either side and passes the middle at frame 89.
        searchlight.push_back({_whole(260 * std::sin(static_cast<float>(frame - 89) / 14)), 0, 0, 0});
    }
    const std::string tracks = "rooms/meridane/helicopter_landing_pad/";
    room.tables[tracks + "helicopter_translation_track"] = bytesOf(places);
    room.tables[tracks + "helicopter_rotation_track"] = bytesOf(turns);
    room.tables[tracks + "searchlight_rotation_track"] = bytesOf(searchlight);
    // What its lights are painted with, as they flash and between.
    room.tables[tracks + "helicopter_palette_lit"] = bytesOf(_greys(24, 31));
    room.tables[tracks + "helicopter_palette_dark"] = bytesOf(_greys(3, 6));
    // The picture behind it stands still.
    room.tables[tracks + "helicopter_camera_track"] =
        bytesOf(std::vector<ViewCamera>(FRAMES, roomCamera(*view)));
}
