// Ways that things of scenes fly: a place and a turn for each frame.
#include "discmake/content/tables/array_content.h"
#include "vantic/gte_types.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr s32 TUNNEL_KEYS = 90;

/// From the tunnel's far end past whoever stands there and past the camera, at the height of a head, faster
/// and faster, in a slow roll.
std::vector<u8> _tunnelPlaces() {
    std::vector<SVECTOR> keys;
    for (s32 i = 0; i != TUNNEL_KEYS; i++) {
        const float way = static_cast<float>(i) / (TUNNEL_KEYS - 1);
        const float sway = std::sin(way * 2 * std::numbers::pi_v<float>);
        keys.push_back(shortVector(2300 + 60 * sway, -1100 - 80 * way, -1000 - 5400 * way * way));
    }
    return bytesOf(keys);
}
std::vector<u8> _tunnelTurns() {
    std::vector<SVECTOR> keys;
    for (s32 i = 0; i != TUNNEL_KEYS; i++) {
        keys.push_back({0, 0, static_cast<s16>(4096 * i / TUNNEL_KEYS), 0});
    }
    return bytesOf(keys);
}

constexpr s32 SHAFT_CAMERA_KEYS = 570, SHAFT_FIGURE_TURNS = 700;

/// Down the shaft after the boss: the camera turns round it, and looks down until the shaft runs the other
/// way, then up. It stays where there is a wall however far that has run.
std::vector<u8> _shaftCamera() {
    constexpr float ONE = 4096, PI = std::numbers::pi_v<float>, TILTS_FROM = 320, TILTS_FOR = 60;
    constexpr float DISTANCE = 3600 / ONE;
    std::vector<s16> keys;
    const auto add = [&keys](float x, float y, float z) {
        for (const float value : {x, y, z}) {
            keys.push_back(static_cast<s16>(ONE * value));
        }
    };
    for (s32 i = 0; i != SHAFT_CAMERA_KEYS; i++) {
        const float frame = static_cast<float>(i), turn = PI * frame / (SHAFT_CAMERA_KEYS - 1);
        const float tilt = PI * std::clamp((frame - TILTS_FROM) / TILTS_FOR, 0.0f, 1.0f);
        const float sine = std::sin(turn), cosine = std::cos(turn);
        add(cosine, 0, sine);
        add(sine * std::cos(tilt), -std::sin(tilt), -cosine * std::cos(tilt));
        const float ahead[] = {sine * std::sin(tilt), std::cos(tilt), -cosine * std::sin(tilt)};
        add(ahead[0], ahead[1], ahead[2]);
        add(DISTANCE * ahead[0], DISTANCE * ahead[1], DISTANCE * ahead[2]); // the world's way before the turn
    }
    return bytesOf(keys);
}
/// The boss tumbles.
std::vector<u8> _shaftFigureTurns() {
    std::vector<s16> turns;
    for (s32 i = 0; i != SHAFT_FIGURE_TURNS; i++) {
        turns.insert(turns.end(), {static_cast<s16>(24 * i & 4095), static_cast<s16>(10 * i & 4095)});
    }
    return bytesOf(turns);
}

const ArrayContent _gPaths[] = {
    {"actor_303600/gActor303600SceneCameraKeys", _shaftCamera},
    {"actor_303600/gActor303600SceneFigureRotationSamples", _shaftFigureTurns},
    {"actor_141000/_gActor141000FlightPositions", _tunnelPlaces},
    {"actor_141000/_gActor141000FlightRotations", _tunnelTurns},
};

} // namespace
