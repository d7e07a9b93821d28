// What the altar changes: a way rises out of the lagoon, or sinks. And how the switch shows itself.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "discmake/content/rooms/verdance_altar/verdance_altar.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <cmath>

namespace {

using namespace altar_plan;

constexpr s32 FOLDER = area::VerdanceAltar * 100 + 1;

// --- The way: it moves a little in each picture, and the water is still before and after

constexpr s32 PICTURES = 12, EACH = 5, REST = 12, FRAMES = 2 * REST + PICTURES * EACH;

// Lifts the way by its share of the whole climb: picture 0 leaves it where the plan laid it, with
// its top 160 under the water, and picture 11 brings the top to height 0, level with the terrace.
// Up is negative y, so the climb is subtracted. The way is known by the colour and size of its
// finish alone, so anything else with both would rise too.
void _raise(RoomPlan& room, s32 picture) {
    const float share = static_cast<float>(picture) / (PICTURES - 1);
    for (PlanProp& prop : room.props) {
        if (prop.solid.finish.color == WAY.color && prop.solid.finish.size == WAY.size) {
            prop.solid.middle.y -= (WAY_UP - WAY_SUNK) * share;
        }
    }
}
std::vector<u16> _paintWay(s32 frame) {
    static const RoomFilm film(
        "verdance_altar_way",
        {.stage = STAGE_VERDANCE, .area = area::VerdanceAltar, .view = VIEW_LAGOON, .pictures = PICTURES},
        _raise);
    // Of the 84 frames the first 12 clamp to picture 0 and the last 12 to picture 11. Between them
    // each picture stays for 5 frames: frame 16 still gives 0, and frame 17 gives (17 - 12) / 5 =
    // 1.
    return film.picture(std::clamp((frame - REST) / EACH, 0, PICTURES - 1));
}
std::vector<u16> _paintSinking(s32 frame) {
    // The same film backwards: frame 0 shows what frame 83 shows while rising.
    return _paintWay(FRAMES - 1 - frame);
}
/// Stone on stone, under water.
double _listenToWay(double seconds, bool isRight) {
    // The right side hears the same noise 0.21 seconds ahead, so the two sides differ, but both
    // swell together. The swell starts at 0.6 seconds, is full from 1.6 to 3.8 and is gone at 4.8.
    const double time = seconds + (isRight ? 0.21 : 0.0);
    const double swell = std::clamp(std::min(seconds - 0.6, 4.8 - seconds), 0.0, 1.0);
    return 0.07 * noiseAt(time, 900) + swell * 0.34 * noiseAt(time, 90);
}
const RoomMovieContent
    _gRises({STAGE_VERDANCE, FOLDER, 100,
             [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paintWay, _listenToWay};
             }}),
    _gSinks({STAGE_VERDANCE, FOLDER, 101, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paintSinking, _listenToWay};
             }});

// --- The switch: light swallows the terrace, and when it fades the table is open

constexpr s32 OPENS = 40, OPEN = 36, FRAMES_OF_LIGHT = OPENS + OPEN + 20;

std::vector<u16> _photograph(const char* name, u8 view) {
    return RoomFilm(name, {.stage = STAGE_VERDANCE, .area = area::VerdanceAltar, .view = view, .pictures = 1},
                    [](RoomPlan&, s32) {})
        .picture(0);
}

/// From its middle on, until all is white.
std::vector<u16> _paintLight(s32 frame) {
    // Both views use the same camera, so nothing jumps when one picture replaces the other. The
    // change comes at frame 40, where share is 1 and everything within 240 pixels of the middle is
    // fully lit.
    static const std::vector<u16> BEFORE = _photograph("verdance_altar_shut", VIEW_SOUTH),
                                  AFTER = _photograph("verdance_altar_open", VIEW_SOUTH_2);
    const float share = frame < OPENS ? static_cast<float>(frame) / OPENS
                                      : std::max(0.0f, 1 - static_cast<float>(frame - OPENS) / OPEN);
    std::vector<u16> picture = frame < OPENS ? BEFORE : AFTER;
    for (size_t i = 0; i != picture.size(); i++) {
        const float x = static_cast<float>(i % SCENERY_WIDTH) - SCENERY_WIDTH / 2.0f,
                    y = static_cast<float>(i / SCENERY_WIDTH) - SCENERY_HEIGHT / 2.0f;
        // Full light reaches out to share * 390 - 150 pixels and ends at share * 390. At a share
        // of 0.5 it is full within 45 pixels and gone at 195.
        const float light = std::clamp(share * 2.6f - std::hypot(x, y) / 150, 0.0f, 1.0f);
        // Moves one 5-bit channel towards its full value: level 10 with half the light and a full
        // value of 31 gives 20. The three channels are joined anew, so the top bit of each pixel
        // ends up as 0.
        const auto lit = [&](s32 shift, float full) {
            const float level = static_cast<float>(picture[i] >> shift & 31);
            return static_cast<s32>(level + (full - level) * light) << shift;
        };
        picture[i] = static_cast<u16>(lit(0, 29) | lit(5, 31) | lit(10, 30));
    }
    return picture;
}
double _listenToLight(double seconds, bool isRight) {
    // Rises over 2.4 seconds, holds until 3.2 and fades out by 6.2. The sides are 1.4 Hz apart and
    // drift slowly against each other; the second sine lies a fifth above the first, at 1.5 times
    // the pitch.
    const double swell = std::clamp(std::min(seconds / 2.4, (6.2 - seconds) / 3), 0.0, 1.0);
    const double pitch = isRight ? 331.0 : 329.6;
    return swell * (0.16 * std::sin(seconds * pitch * 6.2832) + 0.1 * std::sin(seconds * pitch * 9.4248));
}
const RoomMovieContent _gOpens(
    {STAGE_VERDANCE, FOLDER, 102, [] {
         return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES_OF_LIGHT, _paintLight, _listenToLight};
     }});

} // namespace
