// By day somebody is in Kesra's room: his shadow falls over her bed.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "discmake/content/rooms/kit/views/still_light.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr s32 FRAMES = 4 * MOVIE_FRAMES_PER_SECOND;
constexpr u8 VIEW_BED = 3;

/// A shadow thrown across a room has no sharp edge, and one sees the bed through it.
std::vector<float> _softened(const std::vector<float>& shadow) {
    constexpr s32 REACH = 3;
    constexpr float LIGHT_IN_IT = 0.25f;
    std::vector<float> soft(shadow.size());
    for (s32 y = 0; y != SCENERY_HEIGHT; y++) {
        for (s32 x = 0; x != SCENERY_WIDTH; x++) {
            float sum = 0;
            for (s32 down = -REACH; down <= REACH; down++) {
                for (s32 right = -REACH; right <= REACH; right++) {
                    const s32 row = std::clamp(y + down, 0, SCENERY_HEIGHT - 1),
                              column = std::clamp(x + right, 0, SCENERY_WIDTH - 1);
                    sum += shadow[static_cast<size_t>(row * SCENERY_WIDTH + column)];
                }
            }
            constexpr float COUNT = (2 * REACH + 1) * (2 * REACH + 1);
            soft[static_cast<size_t>(y * SCENERY_WIDTH + x)] = std::lerp(LIGHT_IN_IT, 1.0f, sum / COUNT);
        }
    }
    return soft;
}

std::vector<u16> _paint(s32 frame) {
    static const RoomFilm film(
        "saltreach_motel_shadow",
        {.stage = STAGE_SALTREACH, .area = area::SaltreachMotelRoom6, .view = VIEW_BED, .pictures = 1},
        [](RoomPlan&, s32) {});
    static const Figure man = figureNamed("_gDarroBody");
    static const Posture stands = {.turns = std::vector<Turn>(man.size()), .body = man[bodyPart(man)].at};
    // He comes up behind whoever looks, and stops: it grows over the floor and the bed, and up the wall.
    const float way = std::min(static_cast<float>(frame) / (FRAMES - MOVIE_FRAMES_PER_SECOND), 1.0f);
    const float left = (1 - way) * (1 - way), sway = 60 * std::sin(way * 18) * (1 - way);
    const FilmPlace place = {.at = {-300 + sway, 1100 + 2600 * left, 0}, .yaw = 160, .scale = 1.75f};
    return relit(film.picture(0), _softened(shadowOf(man, stands, place)), {1, 1, 1});
}

/// Boards under a man's weight
double _listen(double seconds, bool isRight) {
    const double time = seconds + (isRight ? 0.004 : 0.0);
    double level = 0.02 * noiseAt(time, 300);
    for (const double step : {0.35, 1.0, 1.7, 2.6}) {
        level +=
            0.45 * noiseAt(time, 130) * loudnessSince(seconds, step, 0.06) +
            0.06 * std::sin(900 * time + 5 * std::sin(41 * time)) * loudnessSince(seconds, step + 0.1, 0.1);
    }
    return level;
}
const RoomMovieContent
    _gMovie({STAGE_SALTREACH, area::SaltreachMotelRoom6 * 100 + 1, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paint, _listen};
             }});

} // namespace
