// Ways that things of scenes fly: a place and a turn for each frame.
#include "discmake/content/tables/array_content.h"

#include <cmath>
#include <numbers>

namespace {

/// As the console has them: the fourth number of each is nothing.
struct Key {
    s16 x, y, z, pad;
};

constexpr s32 TUNNEL_KEYS = 90;

/// Through the tunnel at the height of a head, faster and faster, in a slow roll.
std::vector<u8> _tunnelPlaces() {
    std::vector<Key> keys;
    for (s32 i = 0; i != TUNNEL_KEYS; i++) {
        const float way = static_cast<float>(i) / (TUNNEL_KEYS - 1);
        const float sway = std::sin(way * 2 * std::numbers::pi_v<float>);
        keys.push_back({static_cast<s16>(120 * sway), static_cast<s16>(-900 - 80 * way),
                        static_cast<s16>(7000 * way * way), 0});
    }
    return bytesOf(keys);
}
std::vector<u8> _tunnelTurns() {
    std::vector<Key> keys;
    for (s32 i = 0; i != TUNNEL_KEYS; i++) {
        keys.push_back({0, 0, static_cast<s16>(4096 * i / TUNNEL_KEYS), 0});
    }
    return bytesOf(keys);
}

constexpr s32 SHAFT_CAMERA_KEYS = 570, SHAFT_FIGURE_TURNS = 700;

/// Down the shaft after the boss: the camera looks down and turns round it, farther away in the end.
std::vector<u8> _shaftCamera() {
    constexpr float ONE = 4096;
    std::vector<s16> keys;
    for (s32 i = 0; i != SHAFT_CAMERA_KEYS; i++) {
        const float way = static_cast<float>(i) / (SHAFT_CAMERA_KEYS - 1);
        const float turn = way * std::numbers::pi_v<float>;
        const s16 sine = static_cast<s16>(ONE * std::sin(turn)),
                  cosine = static_cast<s16>(ONE * std::cos(turn));
        keys.insert(keys.end(),
                    {cosine, 0, sine, sine, 0, static_cast<s16>(-cosine), 0, static_cast<s16>(ONE), 0});
        keys.insert(keys.end(), {0, 0, static_cast<s16>(2400 + 3600 * way)});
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
