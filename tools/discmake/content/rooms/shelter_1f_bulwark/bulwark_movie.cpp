// The film behind the bulwark's last gate: it opens, the day blinds her, and three rifles point at her out of
// it.
#include "discmake/content/figures/kit/figure_film.h"
#include "discmake/content/figures/people/kesra_holds.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/sunrise.h"
#include "discmake/content/turn.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// Seven seconds. The picture is black from 6.9 on and the sound has faded out at 7, and both hold
// those times as numbers of their own, so a new length has to be carried into _paint and _listen
// too.
constexpr s32 FRAMES = 7 * MOVIE_FRAMES_PER_SECOND;

// --- The soldiers, who have waited for whatever comes out

struct Soldier {
    float x, z, yaw;
    float aims; // seconds
};
// A yaw of 180 looks straight back at the eye, and the outer two are turned inwards by 18 degrees.
// Each rifle is up half a second after its time, at 3.4, 4.6 and 4.0 seconds, which are the
// moments of the bolts in _listen.
constexpr Soldier _gSoldiers[] = {{-1020, 3000, 162, 2.9f}, {30, 3250, 181, 4.1f}, {1060, 2960, 198, 3.5f}};

void _addSoldiers(FigureFilm& film, float time) {
    constexpr u32 SHADOW = color(112, 84, 58);
    // Built on the first frame and kept for the rest. The rifle is added as one more part after
    // those of the body, held by the right hand.
    static const Figure armed = [] {
        Figure soldier = figureNamed("_gSoldierBBody");
        soldier.push_back({PERSON_RIGHT_HAND, {}, figureNamed("_gSoldierBRifle")[0].solid});
        return soldier;
    }();
    static const std::vector<Posture> moves = personPostures(
        {{0, HOLDS_RIFLE.standing()}, {0.5f * MOVIE_FRAMES_PER_SECOND, HOLDS_RIFLE.aiming(0, 0)}},
        CLIP_HOLDS);
    for (const Soldier& soldier : _gSoldiers) {
        // Before his time the frame is negative and is held at 0, where he stands. After the last
        // posture it is held there, where he aims. This needs at least one posture in moves.
        const s32 frame = static_cast<s32>((time - soldier.aims) * MOVIE_FRAMES_PER_SECOND);
        Posture posture =
            moves[static_cast<size_t>(std::clamp(frame, 0, static_cast<s32>(moves.size()) - 1))];
        // Turns match the figure's parts by index. The postures leave out the still part, so an
        // empty turn is put in at its place, and one more at the end for the rifle. The posture is
        // a copy, so the shared moves don't grow from frame to frame.
        posture.turns.insert(posture.turns.begin() + PERSON_STILL_PART, Turn{});
        posture.turns.emplace_back(); // the rifle's
        film.add(armed, posture, {.at = {soldier.x, 0, soldier.z}, .yaw = soldier.yaw});
        // The shadow is a flat ball on the ground. It is shifted right and away from the eye,
        // because the sun in _day stands to the left, above and on the eye's side. Move one and
        // the other must follow.
        film.add(ball({}, {430, 3, 150}, SHADOW), {.at = {soldier.x + 330, 0, soldier.z + 90}, .yaw = 12});
    }
}

// --- What lies behind them

/// Hills along the horizon, so high.
float _hill(float x) {
    // Three waves of about 300, 110 and 48 pixels, so the line doesn't visibly repeat. The height
    // stays between -1.5 and 19.5, and where it is below 0 the sky meets the ground directly.
    return 9 + 6 * std::sin(x * 0.021f + 1) + 3 * std::sin(x * 0.057f) + 1.5f * std::sin(x * 0.13f + 2);
}
/// In pixels from the middle, and from the horizon up.
FilmColor _desert(float x, float up) {
    if (up < 0) {
        const float near = std::min(-up / 110, 1.0f);
        return {0.8f - 0.12f * near, 0.64f - 0.12f * near, 0.43f - 0.1f * near};
    }
    if (up < _hill(x)) {
        return {0.66f, 0.52f, 0.44f};
    }
    // The sky goes from pale at the horizon to blue at 160 pixels up, and stays so above that.
    const float sky = std::min(up / 160, 1.0f);
    return {0.88f - 0.42f * sky, 0.84f - 0.24f * sky, 0.76f + 0.04f * sky};
}

std::vector<u16> _day(float time) {
    static constexpr FilmEye EYE = {.from = {0, -1450, 0}, .pitch = 2};
    FigureFilm film(
        EYE, {.sun = {-0.8f, -0.6f, -0.35f}, .bright = {0.95f, 0.84f, 0.68f}, .shade = {0.42f, 0.4f, 0.42f}});
    _addSoldiers(film, time);
    return film.pixels([](Point way) {
        // Dividing by depth turns a direction into pixels from the middle. Here y grows downwards
        // while _desert counts upwards, hence the minus sign.
        const float y = EYE.zoom * way.y / way.z; // the pitch is small
        return _desert(EYE.zoom * way.x / way.z, -y);
    });
}

// --- The gate before them

std::vector<u16> _paint(s32 frame) {
    constexpr float SILL = 18; // from the lower edge
    const float time = static_cast<float>(frame) / MOVIE_FRAMES_PER_SECOND;
    // Half the width of the gap in pixels, as each leaf moves away from the middle by this much.
    const float open = 150 * eased(time, 0.5f, 3.2f);
    // The glare climbs to 1 by second 2, then falls to 0.08 by 4.6 and keeps that trace. The
    // soldiers become clear as it goes.
    const float glare = eased(time, 0.8f, 2.0f) - 0.92f * eased(time, 2.5f, 4.6f);
    const float fade = eased(time, 0, 0.4f) * (1 - eased(time, 6.2f, 6.9f));
    std::vector<u16> pixels = _day(time);
    for (s32 y = 0; y != SCENERY_HEIGHT; y++) {
        for (s32 column = 0; column != SCENERY_WIDTH; column++) {
            u16& pixel = pixels[static_cast<size_t>(y * SCENERY_WIDTH + column)];
            // The half pixel makes both halves mirror each other: the two middle columns are each
            // 0.5 away.
            const float up = static_cast<float>(SCENERY_HEIGHT - 1 - y),
                        across = std::abs(static_cast<float>(column - SCENERY_WIDTH / 2) + 0.5f);
            std::array<float, 3> rgb;
            if (across < open && up > SILL) {
                for (size_t channel = 0; channel != 3; channel++) {
                    // The sum may pass 1, and that is what blinds: a channel at 20 of 31 becomes
                    // 0.65 + 0.8 and ends as full white when it is clamped below.
                    rgb[channel] = static_cast<float>(pixel >> 5 * channel & 31) / 31 + 0.8f * glare;
                }
            } else if (up > SILL) {
                // The leaves, with the day along their edges
                const float edge = std::exp(-(across - open) / 16) * std::min(open / 8, 1.0f);
                // Upright joints are counted from the leaf's edge and so travel with it, one in 37
                // pixels. The level ones depend on the row and stay put.
                const float plate = static_cast<s32>(across - open) % 37 == 0 || y % 46 == 0 ? 0.05f : 0.11f;
                rgb = {plate + 0.8f * edge, plate + 0.66f * edge, plate + 0.44f * edge};
            } else {
                // The light on the floor widens by 2 pixels per row towards the viewer and has a
                // soft border of 30.
                const float lit = std::clamp((open + 2 * (SILL - up) - across) / 30, 0.0f, 1.0f);
                rgb = {0.08f + 0.62f * lit, 0.075f + 0.5f * lit, 0.07f + 0.35f * lit};
            }
            u32 bits = 0;
            for (size_t channel = 0; channel != 3; channel++) {
                // The fade is applied after the glare, so even blinding white goes down to black.
                // Adding 0.5 rounds to the nearest of the 32 steps.
                bits |= static_cast<u32>(std::clamp(31 * fade * rgb[channel] + 0.5f, 0.0f, 31.0f))
                        << 5 * channel;
            }
            pixel = static_cast<u16>(bits);
        }
    }
    return pixels;
}

// --- What one hears

/// The gate groans, wind comes in, and three bolts are drawn.
double _listen(double seconds, bool isRight) {
    // The right ear runs 3 milliseconds ahead, which gives width. Loudness follows the plain
    // seconds, so both sides swell and end together.
    const double time = seconds + (isRight ? 0.003 : 0.0);
    // Two ramps multiplied: silent until 0.4, at most 0.4 * 0.4 * 6 = 0.96, and silent again from
    // 3.3, just around the time the leaves move in _paint.
    const double moves = std::clamp(seconds - 0.4, 0.0, 0.4) * std::clamp(3.3 - seconds, 0.0, 0.4) * 6;
    double level = moves * 0.35 * std::sin(TURN * 47 * time + 3 * std::sin(TURN * 11 * time));
    level += 0.05 * std::min(seconds / 3, 1.0) *
             std::sin(TURN * 290 * time + 8 * std::sin(TURN * 71 * time) + 6 * std::sin(TURN * 23.3 * time));
    for (const double bolt : {3.4, 4.0, 4.6}) {
        for (const double click : {bolt, bolt + 0.13}) {
            // Before its moment a click must be skipped, as the decay would then be a huge growth
            // instead.
            if (seconds >= click) {
                level += 0.4 * std::exp(-(seconds - click) * 45) * std::sin(TURN * 1350 * (time - click));
            }
        }
    }
    return level * std::clamp(7 - seconds, 0.0, 1.0);
}
const RoomMovieContent
    _gMovie({STAGE_VERDANCE, area::Shelter1fBulwark * 100 + 1, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paint, _listen};
             }});

} // namespace
