// How the burner comes to the motel by night: the street glows, something huge comes before the fire, and
// then it is under Kesra's window.
#include "discmake/content/figures/creatures/burner.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "discmake/content/rooms/kit/views/still_light.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/turn.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr u8 VIEW_FROM_YARD = 18, VIEW_OF_DOOR = 22;
// Counted in frames. The sounds below are timed to the same lengths: footfalls are placed until
// second 5, and the window's swell is back at zero at second 3.
constexpr s32 STREET = 5 * MOVIE_FRAMES_PER_SECOND, WINDOW = 3 * MOVIE_FRAMES_PER_SECOND;

float _flicker(float seconds) {
    return 0.8f + 0.12f * std::sin(seconds * 23) * std::sin(seconds * 7.1f) + 0.08f * std::sin(seconds * 41);
}
/// Fire has hardly any blue.
Point _fireLight(float strength) {
    // Without fire this is a dull, nearly even 0.8, 0.8, 0.75. At full strength red rises to 1.9
    // and green to 1.15 while blue stays put.
    return {0.8f + 1.1f * strength, 0.8f + 0.35f * strength, 0.75f};
}

// Looked up at the first call rather than at program start, then kept for all later frames.
const Figure& _burner() {
    static const Figure burner = figureNamed("_gBurnerBody");
    return burner;
}

std::vector<u16> _still(const char* name, u8 view) {
    return RoomFilm(name,
                    {.stage = STAGE_SALTREACH_NIGHT,
                     .area = area::SaltreachMotelBalcony,
                     .view = view,
                     .pictures = 1},
                    [](RoomPlan&, s32) {})
        .picture(0);
}

std::vector<u16> _paintStreet(s32 frame) {
    // Rendered for the first frame and kept. Later frames just relight it and lay the shadow on.
    static const std::vector<u16> still = _still("saltreach_night_motel_street", VIEW_FROM_YARD);
    const float seconds = static_cast<float>(frame) / MOVIE_FRAMES_PER_SECOND;
    // The glow grows for 2.5 seconds and then holds: at second 1 it is 0.4 of the flicker.
    const float fire = std::min(seconds / 2.5f, 1.0f) * _flicker(seconds);
    // In five seconds z falls from 12500 to about 5800. The stride's sine changes sides every pi /
    // 4.2, about 0.75 seconds, which is the spacing of the footfalls in _listenToStreet.
    return relit(
        still,
        shadowOf(_burner(), burnerInStep(320 * std::sin(seconds * 4.2f)),
                 {.at = {500 - 60 * seconds, 2900, 12500 - 1340 * seconds}, .yaw = 190, .scale = 1.3f}),
        _fireLight(fire));
}
std::vector<u16> _paintWindow(s32 frame) {
    static const std::vector<u16> still = _still("saltreach_night_motel_window", VIEW_OF_DOOR);
    const float seconds = static_cast<float>(frame) / MOVIE_FRAMES_PER_SECOND;
    // The shift by 9 seconds keeps this film from flickering in step with the street's.
    const float fire = _flicker(seconds + 9);
    // It comes up until nothing else is seen.
    return relit(still,
                 shadowOf(_burner(), burnerInStep(0),
                          {.at = {500, 3300 - 560 * seconds, 0}, .yaw = 205, .scale = 0.7f + 0.2f * seconds}),
                 _fireLight(fire));
}

// A low rumble with crackle over it. Cutting the sine off below zero leaves pauses between the
// bursts, and the inner sine makes them uneven.
double _fire(double time) {
    return 0.1 * noiseAt(time, 140) +
           0.05 * std::max(std::sin(14 * time + 3 * std::sin(5 * time)), 0.0) * noiseAt(time, 1500);
}
double _listenToStreet(double seconds, bool isRight) {
    // The right ear hears the fire 3 milliseconds late, which gives it width. The footfalls use
    // the plain seconds and so stay in the middle.
    const double time = seconds + (isRight ? 0.003 : 0.0);
    double level = _fire(time) * std::min(1.0, 0.2 + seconds / 2.5);
    // Six footfalls, at 0.6, 1.35 and so on up to 4.35, each a thud of about 46 Hz that
    // loudnessSince shapes.
    for (double step = 0.6; step < 5; step += 0.75) {
        level += 0.5 * std::sin(290 * seconds) * loudnessSince(seconds, step, 0.12);
    }
    return level;
}
double _listenToWindow(double seconds, bool isRight) {
    const double time = seconds + (isRight ? 0.003 : 0.0), swell = std::sin(std::numbers::pi * seconds / 3);
    return _fire(time) + swell * (0.35 * std::sin(TURN * 70 * time + 4 * std::sin(TURN * 29 * time)) +
                                  0.2 * noiseAt(time, 190));
}

RoomMovieContent _movie(u16 view, s32 frames, std::vector<u16> (*paint)(s32),
                        double (*listen)(double, bool)) {
    // Captured by value, because the parameters are gone once _movie has returned.
    return RoomMovieContent({STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony * 100 + 1, view, [=] {
                                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, frames, paint, listen};
                             }});
}
/// Both discs have them, under numbers of their own.
const RoomMovieContent _gMovies[] = {
    _movie(101, STREET, _paintStreet, _listenToStreet), _movie(103, STREET, _paintStreet, _listenToStreet),
    _movie(100, WINDOW, _paintWindow, _listenToWindow), _movie(102, WINDOW, _paintWindow, _listenToWindow)};

} // namespace
