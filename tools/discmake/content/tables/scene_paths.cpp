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

const ArrayContent _gPaths[] = {
    {"actor_141000/_gActor141000FlightPositions", _tunnelPlaces},
    {"actor_141000/_gActor141000FlightRotations", _tunnelTurns},
};

} // namespace
