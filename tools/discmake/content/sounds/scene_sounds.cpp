// What is heard in streamed scenes. Their captions give the cues, so here is only sound.
#include "discmake/content/content.h"
#include "discmake/movie.h"

#include <cmath>
#include <numbers>

namespace {

constexpr double TURN = 2 * std::numbers::pi;

/// Noise of about this pitch, from a tone that trembles too fast to be one.
double _noise(double seconds, double pitch) {
    return std::sin(TURN * pitch * seconds + 11 * std::sin(TURN * pitch * 0.37 * seconds) +
                    7 * std::sin(TURN * pitch * 0.113 * seconds));
}
/// How loud something is that began at `start` and dies away by half in so many seconds.
double _since(double seconds, double start, double half) {
    return seconds < start ? 0 : std::exp2((start - seconds) / half);
}

/// Something heavy comes down on the mesa, and stones after it. The pad shakes from the second second on.
double _listenToMesa(double seconds, bool isRight) {
    const double time = seconds + (isRight ? 0.003 : 0.0);
    double level = 0.5 * std::sin(TURN * (44 - 4 * std::min(time, 4.0)) * time) * _since(seconds, 2, 0.35) +
                   0.35 * _noise(time, 90) * _since(seconds, 2, 0.5) +
                   0.12 * _noise(time, 300) * std::min(seconds / 2, 1.0) * (seconds < 2);
    for (const double stone : {2.5, 2.8, 3.0, 3.3, 3.35, 3.7}) {
        level += 0.2 * _noise(time, 220 + 90 * stone) * _since(seconds, stone, 0.03);
    }
    return level;
}

/// What hangs under the walkway's ceiling strikes, and then it breathes.
double _listenToWalkway(double seconds, bool isRight) {
    const double time = seconds + (isRight ? 0.002 : 0.0);
    const double breath = std::max(std::sin(TURN * 0.45 * seconds), 0.0);
    return 0.5 * _noise(time, 420) * _since(seconds, 0.1, 0.08) +
           0.4 * std::sin(TURN * 70 * time) * _since(seconds, 0.15, 0.12) +
           (seconds > 1 ? 0.16 * breath * _noise(time, 160) : 0.0);
}

/// The hall over the pod hums, and chains strike against one another.
double _listenToGantry(double seconds, bool isRight) {
    const double time = seconds + (isRight ? 0.004 : 0.0);
    double level = 0.1 * std::sin(TURN * 49 * time) + 0.04 * std::sin(TURN * 98.7 * time);
    for (const double chain : {1.3, 1.5, 2.2, 4.1, 4.2, 4.6, 7.0, 7.9, 8.1}) {
        level += 0.07 * _noise(time, 900 + 130 * chain) * _since(std::fmod(seconds, 10), chain, 0.05);
    }
    return level;
}

struct SceneOnDisc {
    u8 area;
    u16 group, id, subId = 11;
};
void _addScene(DiscBuilder& discs, const SceneOnDisc& scene, double seconds, double (*listen)(double, bool)) {
    constexpr u32 SILENT_SECTORS = 64; // as far as the drive looks for more
    SectorRun sound = soundSectors(seconds, listen);
    sound.addEmpty(SILENT_SECTORS);
    discs.addStream(4, scene.area * 100 + 1,
                    {.kind = 2, .group = scene.group, .id = scene.id, .subId = scene.subId}, sound);
}
void _addScenes(DiscBuilder& discs) {
    _addScene(discs, {1, 4, 1}, 5, _listenToMesa);
    _addScene(discs, {30, 4, 13}, 9, _listenToWalkway);
    for (const u16 part : {11, 21, 31}) {
        _addScene(discs, {23, 6, 8, part}, 60, _listenToGantry);
    }
    _addScene(discs, {23, 6, 9}, 30, _listenToGantry); // Darro above the pod
}
const DiscContent _gScenes(_addScenes);

} // namespace
