// Over the town and round to the railing, where a bottle stands, until somebody hits it.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/rooms/saltreach_water_tank/water_tank_scenery.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "stages/saltreach/saltreach_areas.h"

#include <cmath>

namespace {

// The bottle stands for the first four of the six seconds; the last two show it burst and then the
// railing without it.
constexpr s32 FRAMES = 6 * MOVIE_FRAMES_PER_SECOND, HIT = 4 * MOVIE_FRAMES_PER_SECOND;
// Here y grows downwards, so -RAILING puts the foot on top of the rail; the props below give the
// same height as a positive .above.
constexpr Point BOTTLE = {3960, -RAILING, 250};
constexpr Finish GREEN_GLASS = {.color = color(52, 112, 70), .gloss = 0.5f},
                 LABEL = {.color = color(214, 200, 160)};

/// Where the camera is and what it looks at; it glides from one to the next.
constexpr struct {
    Point from, at;
} _gShots[] = {
    {{-3300, -2600, -2600}, {-15000, 9000, 2000}},
    {{-1000, -2700, -3300}, {-3000, 8000, -15000}},
    {{2300, -2500, -2900}, {15000, 9000, -9000}},
    {{2700, -1500, -700}, {4600, -950, 700}},
    {{3250, -1280, 40}, {BOTTLE.x, BOTTLE.y - 120, BOTTLE.z}},
};

// Eases twice, over the whole way and again between neighbouring shots, so the camera slows down
// at each shot it passes. Halfway, share 0.5 gives time 2, which is exactly the third shot.
// Dividing by HIT - 12 lets it arrive twelve frames before the hit and rest from then on.
ViewCamera _cameraAt(s32 frame) {
    constexpr s32 LAST = std::size(_gShots) - 1;
    const float share = std::min(1.0f, static_cast<float>(frame) / (HIT - 12));
    const float time = share * share * (3 - 2 * share) * LAST;
    // At the end time is 4, and shot + 1 would lie past the table. Held at 3, the last pair gets
    // part 1, which is the last shot itself.
    const s32 shot = std::min(static_cast<s32>(time), LAST - 1);
    const float part = time - static_cast<float>(shot);
    const float eased = part * part * (3 - 2 * part);
    const auto glide = [eased](Point a, Point b) { return a + (b - a) * eased; };
    return roomCamera({.number = 1,
                       .from = glide(_gShots[shot].from, _gShots[shot + 1].from),
                       .at = glide(_gShots[shot].at, _gShots[shot + 1].at),
                       .zoom = 215});
}

std::shared_ptr<const Scene> _sceneAt(s32 frame) {
    RoomPlan room = {.stage = STAGE_SALTREACH, .area = area::SaltreachWaterTank};
    addDeck(room);
    addSun(room);
    addTown(room);
    const s32 since = frame - HIT;
    if (since < 0) {
        constexpr float BODY = 38, SHOULDERS = 150;
        const auto add = [&room](float radius, float above, float high, const Finish& finish) {
            room.props.push_back(pillar(BOTTLE.x, BOTTLE.z, radius, high, finish,
                                        {.above = RAILING + above, .blocks = false}));
        };
        add(BODY, 0, SHOULDERS, GREEN_GLASS);
        // Slightly wider than the glass, so that the two surfaces do not coincide.
        add(BODY + 0.7f, 40, 74, LABEL);
        room.props.push_back(
            globe(BOTTLE.x, BOTTLE.z, BODY, GREEN_GLASS, {.above = RAILING + SHOULDERS, .blocks = false}));
        for (s32 ring = 0; ring != 6; ring++) { // from the shoulders into the neck
            const float up = static_cast<float>(ring);
            // Each ring is 8 high but starts 7 above the one before, so no slit opens while the
            // radius shrinks from 26 to 15.
            add(26 - 2.2f * up, SHOULDERS + 24 + 7 * up, 8, GREEN_GLASS);
        }
        add(13, SHOULDERS + 60, 62, GREEN_GLASS);
        add(17, SHOULDERS + 112, 12, GREEN_GLASS);
    }
    // Then it flies off in pieces.
    for (s32 piece = 0; since >= 0 && piece != 14; piece++) {
        const float time = static_cast<float>(since + 1), turn = static_cast<float>(piece) * 2.4f;
        // The remainder scatters the speeds between 14 and 39 without chance, so a frame comes out
        // the same whenever it is built.
        const float speed = 14 + static_cast<float>(piece * 7 % 11) * 2.5f;
        const float above = RAILING + 130 + time * (30 - speed * 0.5f) - time * time * 4.5f;
        room.props.push_back(block(BOTTLE.x + time * (18 + speed * std::cos(turn)),
                                   BOTTLE.z + time * speed * std::sin(turn), 34, 26, 12, GREEN_GLASS,
                                   {.above = above, .yaw = piece * 300 + since * 400, .blocks = false}));
    }
    return std::make_shared<Scene>(roomScene(room));
}

// Builds separate scenes for just the 18 frames with flying pieces; the others share the whole
// bottle or the last scene. By then time is 19, and even the piece that rises fastest is at 1170 +
// 19 * 23 - 361 * 4.5, about 17 below the deck.
PictureBytes _film() {
    constexpr s32 GONE = 18; // no piece is seen any more
    const auto before = _sceneAt(0), after = _sceneAt(HIT + GONE);
    return keptFilm("saltreach_water_tank_movie", FRAMES, [&](size_t number) {
        const s32 frame = static_cast<s32>(number);
        const bool hasPieces = frame >= HIT && frame < HIT + GONE;
        return FilmShot{hasPieces ? _sceneAt(frame) : frame < HIT ? before : after, _cameraAt(frame)};
    });
}

std::vector<u16> _paint(s32 frame) {
    static const PictureBytes film = _film();
    return keptPixels(film, frame % FRAMES);
}

/// The wind; shot and glass are the room's.
double _listen(double seconds, bool isRight) {
    // The right ear hears the same wind 0.3 seconds ahead, which makes it sound wide.
    const double time = seconds + (isRight ? 0.3 : 0.0);
    return (0.10 + 0.05 * std::sin(time * 1.3)) * noiseAt(time, 420);
}
const RoomMovieContent
    _gMovie({2, 2101, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paint, _listen};
             }});

} // namespace
