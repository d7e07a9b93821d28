// Her way down to the island: a shaft's wall passes upwards, and where it ends, there is a sky.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/sunrise.h"
#include "discmake/content/rooms/kit/looks/island_park.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/turn.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

using namespace island_park;

// Films a lift ride of nine seconds: a shaft's wall slides upwards, its lower end leaves the
// picture, and an island lies below. _paint starts each frame from black or from the film of the
// island, lays _wall over the rows above _edge, and dims the whole at both ends of the ride.
// _listen builds the sound on the same WALL_ENDS, OPEN and SECONDS, so a change to one of them
// moves picture and sound together. The film itself covers only the frames from FIRST_SEEN on.
constexpr float SECONDS = 9, WALL_ENDS = 3.1f, OPEN = 4.9f; // between them its lower edge crosses the picture
// Both are cut to whole frames, so FIRST_SEEN lies at WALL_ENDS or just before it. The wall still
// fills the picture then and hides the change from black to film.
constexpr s32 FRAMES = static_cast<s32>(SECONDS) * MOVIE_FRAMES_PER_SECOND,
              FIRST_SEEN = static_cast<s32>(WALL_ENDS * MOVIE_FRAMES_PER_SECOND);

// --- The island

void _addPyramid(RoomPlan& room, float x, float z) {
    // Step 0 reaches 4100 to each side and step 7 still 600, more than the 520 of the stairs and
    // the 480 of the house on top. One step more would reach only 100.
    constexpr s32 STEPS = 8;
    constexpr float HIGH = 620, WIDE = 8200;
    for (s32 step = 0; step != STEPS; step++) {
        const float half = WIDE / 2 - 500 * static_cast<float>(step);
        put(room, {x - half, x + half, z - half, z + half}, HIGH * static_cast<float>(step), HIGH, MASONRY);
        // Stands 420 out before its own step, on the side of smaller z, from which the camera
        // comes.
        put(room, {x - 520, x + 520, z - half - 420, z}, HIGH * static_cast<float>(step), HIGH, PAVING);
    }
    put(room, {x - 480, x + 480, z - 480, z + 480}, HIGH * STEPS, 700, MARBLE);
}

void _addObservatory(RoomPlan& room, float x, float z) {
    const PropStyle seen = {.blocks = false};
    room.props.push_back(pillar(x, z, 2900, 420, PAVING, seen));
    room.props.push_back(pillar(x, z, 2100, 2300, MARBLE, {.above = 420, .blocks = false}));
    room.props.push_back(pillar(x, z, 2220, 200, MASONRY, {.above = 2620, .blocks = false}));
    // Its height is that of its middle, so the lower half sinks into the drum, 2060 inside 2100,
    // and a dome remains.
    room.props.push_back(globe(x, z, 2060, COPPER, {.above = 2820, .blocks = false}));
    for (s32 column = 0; column != 12; column++) {
        // One column every 30 degrees, at 2450: between the drum's 2100 and the base's 2900.
        const float turn = static_cast<float>(column) * std::numbers::pi_v<float> / 6;
        room.props.push_back(pillar(x + 2450 * std::cos(turn), z + 2450 * std::sin(turn), 130, 2000, MARBLE,
                                    {.above = 420, .blocks = false}));
    }
}

RoomPlan _island() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceObservatory};
    begin(room, "verdance_observatory", "VerdanceObservatory");
    pourLake(room, {-17000, 17000, -12000, 26000});
    // The pyramid's island, the observatory's, and the ways between them
    put(room, {-7400, 7400, 9000, 21000}, WATER - 400, 700, GRASS);
    put(room, {-3600, 5200, -7600, 400}, WATER - 400, 700, GRASS);
    _addPyramid(room, 0, 15200);
    _addObservatory(room, 900, -3600);
    // Both ways overlap the land by 100, so no gap shows: this one begins at z 300 where the
    // observatory's island ends at 400, and ends at 9100 where the pyramid's begins at 9000.
    layDeck(room, {100, 1700, 300, 9100});
    layDeck(room, {5100, 17200, -4400, -2900});
    for (s32 tree = 0; tree != 34; tree++) {
        // 2.4 is nearly the golden angle, so neighbours in the count stand far apart and no rows
        // appear, while the distance grows from 5300 to 7115.
        const float turn = static_cast<float>(tree) * 2.4f, out = 5300 + 55 * static_cast<float>(tree);
        plantTree(room, {out * std::cos(turn) * 1.1f, 15000 + out * std::sin(turn) * 0.95f},
                  1500 + 260 * static_cast<float>(tree % 5), tree % 9 == 4 ? BLOSSOM : HEDGE, -250);
    }
    for (const auto& [x, z] :
         {PlanPoint{-2900, -6600}, {-2700, -900}, {4500, -6900}, {4600, -500}, {-3000, -3800}}) {
        plantTree(room, {x, z}, 2300, HEDGE, -250);
    }
    return room;
}

ViewCamera _cameraAt(s32 frame) {
    constexpr Point FROM = {-5200, -17500, -22500}, TO = {-2500, -6200, -13500}, AT = {200, -1500, 9000},
                    THEN = {700, -2300, -1800};
    // Expects no frame before FIRST_SEEN. The factor 0.94 keeps the way short of its end, even on
    // the last frame.
    const float share = eased(static_cast<float>(frame - FIRST_SEEN) / (FRAMES - FIRST_SEEN) * 0.94f, 0, 1);
    return roomCamera(
        {.number = 1, .from = between(FROM, TO, share), .at = between(AT, THEN, share), .zoom = 205});
}

PictureBytes _film() {
    const auto scene = std::make_shared<Scene>(roomScene(_island()));
    // The film counts from 0, the movie from FIRST_SEEN, hence the sum below. The scene is held by
    // reference, so this function can be called only while _film runs.
    return keptFilm("way_to_island_movie", FRAMES - FIRST_SEEN, [&scene](size_t number) {
        return FilmShot{scene, _cameraAt(static_cast<s32>(number) + FIRST_SEEN)};
    });
}

// --- The shaft before it

/// So many of its pixels have passed.
float _passed(float time) {
    // The speed is 90 + 92 * time, so the ride gathers pace: 136 pixels have passed after one
    // second, about 721 when the wall ends.
    return 90 * time + 46 * time * time;
}
float _noise(s32 x, s32 y) {
    // The same place gives the same value, from 0 to 1, so the grain travels with the wall and
    // does not flicker.
    const u32 hash = (static_cast<u32>(x) * 73856093u ^ static_cast<u32>(y) * 19349663u) * 0x9E3779B1u;
    return static_cast<float>(hash >> 24) / 255;
}

/// Up to where the wall reaches, from the picture's upper edge.
float _edge(float time) {
    return SCENERY_HEIGHT * (1 - eased(time, WALL_ENDS, OPEN));
}

u16 _wall(s32 x, s32 y, float time) {
    constexpr s32 SLAB = 170, LAMPS = 300, STRIPES = 13;
    const float edge = _edge(time), fromEdge = edge - static_cast<float>(y);
    const s32 along = static_cast<s32>(static_cast<float>(y) + _passed(time));
    // Distance to the nearest multiple of 300: for along = 290, 440 % 300 - 150 is -10, so 10.
    const float toLamp = std::abs(static_cast<float>((along + LAMPS / 2) % LAMPS - LAMPS / 2));
    // Zero at x = 64 and x = 256, which makes two columns of lamps.
    const float aside = std::abs(std::abs(static_cast<float>(x) - 160) - 96);
    float red = 0.21f + 0.03f * _noise(x / 2, along / 2), green = red * 1.03f, blue = red * 1.08f;
    if (along % SLAB < 3 || x % 107 < 2) {
        red *= 0.45f, green *= 0.45f, blue *= 0.45f;
    }
    const float glow = std::exp(-(toLamp * toLamp / 1500 + aside * aside / 900));
    red += 0.75f * glow, green += 0.66f * glow, blue += 0.46f * glow;
    if (toLamp < 26 && aside < 5) {
        red = 1, green = 0.95f, blue = 0.8f;
    }
    if (time > WALL_ENDS - 0.4f && fromEdge < 16) { // its lower end, and the day from below
        const bool isDark = (x + y) / STRIPES % 2 != 0;
        red = isDark ? 0.1f : 0.76f, green = isDark ? 0.1f : 0.58f, blue = 0.1f;
    }
    // Added after the shade below, so daylight reaches the dark sides too: 0.2 at most, and about
    // 0.07 at 40 rows from the edge.
    const float day = time > WALL_ENDS - 0.4f ? 0.5f * std::exp(-std::max(fromEdge, 0.0f) / 40) : 0;
    const float shade = 0.55f + 0.45f * std::sin(static_cast<float>(x) / 320 * std::numbers::pi_v<float>);
    u32 pixel = 0;
    for (s32 channel = 0; const float level : {red, green, blue}) {
        // Five bits a channel, red lowest. Glow can lift a level above 1, and without the clamp it
        // would spill into the next channel.
        pixel |= static_cast<u32>(std::clamp(level * shade + 0.4f * day, 0.0f, 1.0f) * 31) << 5 * channel++;
    }
    return static_cast<u16>(pixel);
}

std::vector<u16> _paint(s32 frame) {
    // Made once, at the first frame asked for, and kept for all later ones.
    static const PictureBytes film = _film();
    const float time = static_cast<float>(frame) / MOVIE_FRAMES_PER_SECOND;
    std::vector<u16> pixels = frame < FIRST_SEEN ? std::vector<u16>(SCENERY_WIDTH * SCENERY_HEIGHT)
                                                 : keptPixels(film, frame - FIRST_SEEN);
    const float seen = eased(time, 0, 0.7f) * eased(SECONDS - time, 0, 0.8f);
    for (s32 i = 0; i != SCENERY_WIDTH * SCENERY_HEIGHT; i++) {
        const s32 x = i % SCENERY_WIDTH, y = i / SCENERY_WIDTH;
        u16& pixel = pixels[static_cast<size_t>(i)];
        if (static_cast<float>(y) < _edge(time)) {
            pixel = _wall(x, y, time);
        }
        pixel = sceneryDimmed(pixel, seen);
    }
    return pixels;
}

/// Chains and a motor; then birds, which somebody has recorded.
double _listen(double seconds, bool isRight) {
    const double time = seconds + (isRight ? 0.004 : 0.0);
    // Full until 3.3 seconds, a quarter from 4.5 on: the motor stays faintly audible under the
    // sky.
    const double inside = std::clamp((OPEN - seconds) / 1.6, 0.25, 1.0);
    double level = inside * (0.16 * std::sin(TURN * 54 * time + std::sin(TURN * 3 * time)) +
                             0.06 * std::sin(TURN * 108.5 * time) + 0.05 * noiseAt(time, 300));
    level += 0.05 * std::clamp(seconds - WALL_ENDS, 0.0, 1.0) * noiseAt(time, 900);
    for (const double bird : {4.4, 4.62, 5.7, 5.84, 5.98, 7.2, 7.45}) {
        const double since = time - bird;
        if (since > 0 && since < 0.12) {
            // The half wave starts and ends each call at zero, so it doesn't click. The pitch
            // climbs from 2600 to 3800 within the 0.12 seconds.
            level += 0.09 * std::sin(since / 0.12 * std::numbers::pi) *
                     std::sin(TURN * (2600 + 5000 * since) * since);
        }
    }
    return level * std::clamp((SECONDS - seconds) / 0.8, 0.0, 1.0);
}

const RoomMovieContent
    _gMovie({STAGE_SHELTER, area::ShelterR49 * 100 + 1, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paint, _listen};
             }});

} // namespace
