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

void _addScene(DiscBuilder& discs, u8 area, u16 id, double seconds, double (*listen)(double, bool)) {
    constexpr u32 SILENT_SECTORS = 64; // as far as the drive looks for more
    SectorRun sound = soundSectors(seconds, listen);
    sound.addEmpty(SILENT_SECTORS);
    discs.addStream(4, area * 100 + 1, {.kind = 2, .group = 4, .id = id, .subId = 11}, sound);
}
void _addScenes(DiscBuilder& discs) {
    _addScene(discs, 1, 1, 5, _listenToMesa);
    _addScene(discs, 30, 13, 9, _listenToWalkway);
}
const DiscContent _gScenes(_addScenes);

} // namespace
